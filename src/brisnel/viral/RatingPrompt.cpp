/*
 * Chooses which rating dialog comes next, opens it and stores the player's answer. An AskForRating
 * event fetches the config, nextQuestion weighs it against the stored answer, and ask opens the
 * dialog chosen. A yes to the liking dialog returns as a second AskForRating with hasLiked set.
 * SaveUserRatingChangeCommand writes the answer that the next choice reads.
 */
#include "brisnel/viral/RatingPrompt.h"

#include "brisnel/viral/ViralDialogs.h"
#include "brisnel/viral/ViralModel.h"
#include "proto/SaveChange.h"

#include <algorithm>

namespace brisnel {

RatingPrompt::RatingPrompt() {
    _bus->on(bound<&RatingPrompt::onOccasion>(this));
}

void RatingPrompt::onOccasion(const AskForRating& event) {
    // The config comes through a callback, so the screen is noted now and compared then: a player
    // who has moved on isn't asked. When the config can't be had, nothing happens.
    const Callback<void(std::shared_ptr<const proto::ViralConfig>)> decide =
        bound(this, [this, occasion = event,
                     screen = _screens->getCurrentScreenKey()](std::shared_ptr<const proto::ViralConfig> config) {
            if (screen == _screens->getCurrentScreenKey())
                ask(occasion, *config);
        });
    _configs->getConfig<proto::ViralConfig>("viral_config", decide, [] {});
}

// The order of the checks matters: a forced occasion goes before a stored no, which otherwise ends
// the asking.
RatingPrompt::Question RatingPrompt::nextQuestion(const AskForRating& occasion,
                                                  const proto::ViralConfig& config) const {
    const proto::UserRating& answer = *_player->userRating;
    if (occasion.isForced)
        return Question::liking;
    if (answer.isLiked.has() && !answer.isLiked)
        return Question::none;
    if (answer.isRated && *answer.appVersion == _build->clientVersion())
        return Question::none;
    // isLiked is still unset at this point, since a yes to the liking dialog saves nothing by
    // itself.
    if (occasion.hasLiked && !answer.isLiked.has())
        return Question::rating;
    if (!answer.isLiked.has() && isLikingDue(config))
        return Question::liking;
    // With a timestamp of 1000 and a duration of 500, the reminder is due from 1500 on.
    const bool isDue = answer.timestamp.has() && hasElapsed(config.rateReminderDuration, answer.timestamp);
    return isDue ? Question::rating : Question::none;
}

bool RatingPrompt::isLikingDue(const proto::ViralConfig& config) const {
    constexpr const char* usualSlotOfInterest = "s1BluePlumes3x3x2up";
    const auto slot = _player->getSlot(config.slotOfInterest.has() ? *config.slotOfInterest : usualSlotOfInterest);
    // A slot that the player doesn't have counts as not due.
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
    const bool isAnswerToTouch = occasion.isForced || occasion.hasLiked;
    if (isAnswerToTouch)
        _views->dialogManager().openDialogInFront(dialog);
    else
        _dialogs->show(DialogQueue::Place::prompt, dialog);
}

void SaveUserRatingChangeCommand::execute(const SaveUserRating& answer) {
    proto::UserRating& rating = _player->userRating.set();
    // A no to the liking dialog leaves isRated out, and the earlier value then stays.
    if (answer.isRated)
        rating.isRated = *answer.isRated;
    rating.isLiked = answer.isLiked;
    rating.appVersion = _build->clientVersion();
    // Each answer starts the wait for the reminder anew.
    rating.timestamp = deviceTime();
    _changes->record(proto::UserRatingChange{.isRated = *rating.isRated,
                                             .appVersion = rating.appVersion,
                                             .timestamp = rating.timestamp,
                                             .isLiked = rating.isLiked});
    _changes->flush();
}

} // namespace brisnel
