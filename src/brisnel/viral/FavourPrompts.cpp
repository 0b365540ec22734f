/*
 * Decides when to ask players for a rating or a like, and records what they answer. FavourMoments
 * raises AskForRating and AskForLike on the bus; RatingPrompt and LikePrompt take them up there.
 * An unforced like waits for viral_config and then for FacebookLikes, while a rating needs the
 * configuration and the player's stored answer. SaveUserRatingChangeCommand writes that answer,
 * which nextQuestion reads at the next occasion.
 */
#include "brisnel/viral/FavourPrompts.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/viral/OwnPages.h"
#include "brisnel/viral/ViralDialogs.h"
#include "proto/SaveChange.h"

#include <algorithm>

namespace brisnel {

FavourMoments::FavourMoments() {
    _bus->on<PlayerAdmitted>(bound<&FavourMoments::onLobby>(this));
}

void FavourMoments::onLobby() {
    // Stored before the check, so a loss sets the new measure: with 500, 400 and 400 coins, the
    // second visit asks nothing and the third does.
    const double before = std::exchange(*_coins, _wallet->coins());
    if (*_coins < before)
        return;
    _bus->tell(AskForRating{});
    _bus->tell(AskForLike{});
}

LikePrompt::LikePrompt() {
    _bus->on(bound<&LikePrompt::onOccasion>(this));
    _bus->on(bound<&LikePrompt::onLikes>(this));
    _bus->on<PostponeLike>(bound<&ViralModel::postponeLike>(_settings.get()));
    // An answer that comes too late would disturb a game.
    _screens->signalScreenLeft.add(bound(this, [this] { _config = nullptr; }));
}

void LikePrompt::onOccasion(const AskForLike& event) {
    if (!_logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        return;
    // A forced request skips the configuration, the likes and the reminder time, but not the login
    // check above.
    if (event.isForced)
        return _views->dialogManager().openDialogInFront(create<LikeOnFacebookDialogView>());
    askForLikes(bound(this, [this](std::shared_ptr<const proto::ViralConfig> config) { _config = std::move(config); }));
}

/// Where something else has to be said, one question is too many.
void LikePrompt::onLikes(const FacebookLikes& likes) {
    // Taking the configuration out closes the question, so one request shows at most one dialog.
    // Likes that arrive while none is open find null and are ignored.
    const auto config = std::exchange(_config, nullptr);
    if (config && likes.entries.empty() && _settings->isLikeDue(config->likeReminderDuration) && !_dialogs->isBusy())
        _dialogs->show(DialogQueue::Place::prompt, create<LikeOnFacebookDialogView>());
}

RatingPrompt::RatingPrompt() {
    _bus->on(bound<&RatingPrompt::onOccasion>(this));
}

void RatingPrompt::onOccasion(const AskForRating& event) {
    // The configuration may come later, so the event is copied and the screen noted. If the player
    // is on another screen by then, the question is dropped.
    const auto decide = [this, occasion = event, screen = _screens->getCurrentScreenKey()](const auto& config) {
        if (screen == _screens->getCurrentScreenKey())
            ask(occasion, *config);
    };
    _configs->getConfig<proto::ViralConfig>("viral_config", bound(this, decide), [] {});
}

// The rules are tried from top to bottom and the first that fits decides, so their order is part
// of the logic.
RatingPrompt::Question RatingPrompt::nextQuestion(const AskForRating& occasion,
                                                  const proto::ViralConfig& config) const {
    const proto::UserRating& answer = *_player->userRating;
    if (occasion.isForced)
        return Question::liking;
    // A stored "no" ends unforced questions, whatever the version.
    if (answer.isLiked.has() && !answer.isLiked)
        return Question::none;
    // Holds for the rated version only: a rating given in 1.0 no longer stops the rules below in
    // 1.1.
    if (answer.isRated && *answer.appVersion == _build->clientVersion())
        return Question::none;
    if (occasion.hasLiked && !answer.isLiked.has())
        return Question::rating;
    if (!answer.isLiked.has() && isLikingDue(config))
        return Question::liking;
    // The time counts from the last saved answer; without one there is nothing to remind of.
    const bool isDue = answer.timestamp.has() && hasElapsed(config.rateReminderDuration, answer.timestamp);
    return isDue ? Question::rating : Question::none;
}

bool RatingPrompt::isLikingDue(const proto::ViralConfig& config) const {
    constexpr const char* usualSlotOfInterest = "s1BluePlumes3x3x2up";
    const auto slot = _player->getSlot(config.slotOfInterest.has() ? *config.slotOfInterest : usualSlotOfInterest);
    // A machine that the player's data doesn't have counts as locked.
    return slot && slot->persisted;
}

void RatingPrompt::ask(const AskForRating& occasion, const proto::ViralConfig& config) {
    std::shared_ptr<StarsDialogView> dialog;
    switch (nextQuestion(occasion, config)) {
    case Question::none:
        return;
    case Question::liking:
        dialog = create<DoYouLikeMeDialogView>();
        break;
    case Question::rating:
        dialog = create<RateThisAppDialogViewIos>();
        break;
    }
    // Players who have just done something get the dialog in front at once; otherwise it goes
    // through the queue.
    const bool isAnswerToTouch = occasion.isForced || occasion.hasLiked;
    if (isAnswerToTouch)
        _views->dialogManager().openDialogInFront(dialog);
    else
        _dialogs->show(DialogQueue::Place::prompt, dialog);
}

void SaveUserRatingChangeCommand::execute(const SaveUserRating& answer) {
    proto::UserRating& rating = _player->userRating.set();
    // An answer without isRated keeps the earlier value, while the other fields are overwritten.
    if (answer.isRated)
        rating.isRated = *answer.isRated;
    rating.isLiked = answer.isLiked;
    rating.appVersion = _build->clientVersion();
    rating.timestamp = deviceTime();
    // Built from the stored rating, not from the answer, so that an isRated kept from before is
    // recorded too.
    _changes->record(proto::UserRatingChange{.isRated = *rating.isRated,
                                             .appVersion = rating.appVersion,
                                             .timestamp = rating.timestamp,
                                             .isLiked = rating.isLiked});
    _changes->flush();
}

} // namespace brisnel
