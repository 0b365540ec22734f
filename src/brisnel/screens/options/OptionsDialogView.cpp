/*
 * Runs the options menu: the view owns the controls, and the mediator fills them from the options
 * and acts on their events. A moved slider goes to the audio engine first and from there into the
 * options. The menu is left either by closing it or by returning to the lobby.
 */
#include "brisnel/screens/options/OptionsDialogView.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

void OptionsDialogView::onInitialize() {
    _btnClose->setClickEvent(CLOSE_BUTTON_HIT);
    _btnReturn->setClickEvent(RETURN_BUTTON_HIT);
    _musicSlider = create<SlotsSlider>("musicSlider");
    // The slider is made in code, so the layout only has an anchor that says where it goes.
    _anchorMusic->setView(_musicSlider);
}

void OptionsDialogView::enableReturnToLobbyButton(bool isEnabled) {
    constexpr double small = 0.7;
    _btnReturn->setEnabled(isEnabled);
    // A disabled button also shrinks, to 0.7 of its size.
    _btnReturn->element()->setScale(isEnabled ? 1 : small);
}

void OptionsDialogMediator::onRegister() {
    view().showVolume(_options->volume());
    view().showSound(_options->volume() > 0);
    view().enableReturnToLobbyButton(_options->returnToLobbyButtonEnabled);
    // Whoever signs in from the menu comes back to it in a lobby.
    bus().on(bound<&OptionsDialogMediator::followScreen>(this));
    submit(AnalyticsEvents::MENU_OPEN);
    view().bindEvent(OptionsDialogView::MUSIC_VALUE_CHANGED, bound<&OptionsDialogMediator::setVolume>(this));
    view().bindEvent(OptionsDialogView::RETURN_BUTTON_HIT, bound<&OptionsDialogMediator::returnToLobby>(this));
    view().bindEvent(OptionsDialogView::CLOSE_BUTTON_HIT, bound<&OptionsDialogMediator::close>(this));
    // The game may end with the menu open.
    bus().on<GamePaused>(bound<&OptionsModel::saveConfig>(_options.get()));
}

void OptionsDialogMediator::setVolume(const IDataEvent& event) {
    // The slider counts up to MAX_VALUE and the engine gets a share of that: half way is 0.5. The
    // options then take what the engine reports, so both agree.
    _audio->setGlobalVolume(event.get("value").number() / SlotsSlider::MAX_VALUE);
    _options->setVolume(_audio->globalVolume());
    view().showSound(_options->volume() > 0);
}

// Changes the button only. The options get the same event through a command of their own.
void OptionsDialogMediator::followScreen(const EnableReturnToLobby& button) {
    view().enableReturnToLobbyButton(button.isEnabled);
}

void OptionsDialogMediator::close() {
    view().close();
    submit(AnalyticsEvents::MENU_CLOSE);
}

void OptionsDialogMediator::returnToLobby() {
    view().close();
    // The tournament is told of the leaving before the navigation starts.
    bus().tell(LeaveTournament{});
    _navigation->onLeaveScreen("options", _options->currentSuiteId);
}

void OptionsDialogMediator::submit(const char* event) {
    using namespace AnalyticsParameter;
    _analytics->submitEventWithAutoParameters(event, {LEVEL, COINS, DIAMONDS, TIMESTAMP});
}

} // namespace brisnel
