/*
 * Shows the suite's title, the player's level and the progress towards the next one over the
 * lobby. The mediator feeds the view from the player's XP model, once on registering and again
 * whenever points or level change. It also starts the music and announces on the bus that the
 * lobby was entered.
 */
#include "brisnel/lobby/MachineLobbyUIView.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/ui/LevelProgress.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace brisnel {
namespace {

constexpr const char* noSale = "-1";
/// An empty meter would look broken.
constexpr double leastProgress = 0.1;

} // namespace

void MachineLobbyUIView::describe(Description<MachineLobbyUIView>& hud) {
    using Self = MachineLobbyUIView;
    hud.asset("element", {"lobbyHud", "ScreenLobbyHud"})
        .asset<&Self::_title>({.name = "txt_SuiteName"})
        .asset<&Self::_saleMessage>({.name = "txt_sale_lobby_message"})
        .assets<&Self::_componentMeterXP>()
        .asset<&Self::_level>({.name = "txt_XPLevel"})
        .asset<&Self::_xp>({.name = "txt_XPLevelAmt"})
        .assets<&Self::_txtNextLevel>();
}

void MachineLobbyUIView::onInitialize() {
    _title->setText(_path->destination + "_title");
    // The text itself decides: when it reads "-1", the message is hidden.
    _saleMessage->element()->setVisible(_saleMessage->text() != noSale);
}

// The meter is set back to 0 before it would have to run backwards. If it stands at 0.8 and the
// new share is 0.05, the target is 0.1, so it drops to 0 and then goes up to 0.1.
void MachineLobbyUIView::setPlayerXpProgress(const XPModel& xp, std::uint32_t xpToNextLevel) {
    const double share = showLevelProgress(xp, xpToNextLevel, *_xp, *_txtNextLevel);
    // A new level begins at the start.
    if (std::max(share, leastProgress) < _componentMeterXP->progress())
        _componentMeterXP->setProgress(0);
    _componentMeterXP->setNextValue(std::max(share, leastProgress));
}

void MachineLobbyUIMediator::onRegister() {
    const std::shared_ptr<XPModel>& xp = _playerStats->xp();
    xp->pointsUpdated.add(bound<&MachineLobbyUIMediator::showProgress>(this));
    xp->levelUpdated.add(bound<&MachineLobbyUIMediator::showProgress>(this));
    // The signals tell only of later changes, so the first values are shown by hand.
    showProgress();

    const std::string ownMusic = "Music_lobby_loop_" + view().suiteId();
    // A suite without music of its own gets the common loop.
    GameAudioViewEvents::triggerPlayMusic(view(), _audio->createAudio(ownMusic) ? ownMusic : "Music_lobby_loop");
    bus().tell(EnableReturnToLobby{.isEnabled = false});
    bus().tell(LobbyEntered{view().suiteId()});
}

void MachineLobbyUIMediator::showProgress() {
    const XPModel& xp = *_playerStats->xp();
    view().setPlayerXpLevel(xp.level());
    // For a level that the catalogue doesn't know, the number is still shown but the meter stays
    // as it was.
    if (const proto::XPLevelConfig* const level = _catalogue->getXPLevelConfig(xp.level()))
        view().setPlayerXpProgress(xp, level->xpToNextLevel);
}

} // namespace brisnel
