#include "brisnel/viral/LikePrompt.h"

#include "brisnel/viral/FanPage.h"
#include "brisnel/viral/ViralDialogs.h"

namespace brisnel {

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
    if (event.isForced)
        return _views->dialogManager().openDialogInFront(create<LikeOnFacebookDialogView>());
    askForLikes(bound(this, [this](std::shared_ptr<const proto::ViralConfig> config) { _config = std::move(config); }));
}

/// Where something else has to be said, one question is too many.
void LikePrompt::onLikes(const FacebookLikes& likes) {
    const auto config = std::exchange(_config, nullptr);
    if (config && likes.entries.empty() && _settings->isLikeDue(config->likeReminderDuration) && !_dialogs->isBusy())
        _dialogs->show(DialogQueue::Place::prompt, create<LikeOnFacebookDialogView>());
}

} // namespace brisnel
