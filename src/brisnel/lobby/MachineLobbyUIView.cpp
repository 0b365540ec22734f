#include "brisnel/lobby/MachineLobbyUIView.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/common/events/TournamentsContextEvent.h"
#include "brisnel/login/LoginEvents.h"
#include "brisnel/ui/LevelProgress.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

using namespace sorbel;
using platform::bound;
using platform::record;

namespace brisnel {
namespace {

constexpr const char* noSale = "-1";
/// An empty meter would look broken.
constexpr double leastProgress = 0.1;

} // namespace

void MachineLobbyUIView::describe(platform::Description<MachineLobbyUIView>& hud) {
    using Self = MachineLobbyUIView;
    const auto apart = [](const char* symbol) {
        return platform::AssetSource{.library = "lobbyHud", .name = symbol, .isAddedByHand = true};
    };
    hud.asset("element", {"lobbyHud", "ScreenLobbyHud"})
        .asset<&Self::_title>({.name = "txt_SuiteName"})
        .asset<&Self::_saleMessage>({.name = "txt_sale_lobby_message"})
        .asset<&Self::_xpMeter>({.name = "componentMeterXP"})
        .asset<&Self::_level>({.name = "txt_XPLevel"})
        .asset<&Self::_xp>({.name = "txt_XPLevelAmt"})
        .asset<&Self::_nextLevel>({.name = "txtNextLevel"})
        .asset<&Self::_tournamentsButton>({.name = "btnTournaments"})
        .asset<&Self::_promoButton>({.name = "btnPromo"})
        .asset<&Self::_menu>({.name = "layoutMenu"})
        .asset<&Self::_friendsButton>(apart("_Buttons_BtnFacebook"))
        .asset<&Self::_googleButton>(apart("_Buttons_BtnGoogle"))
        .asset<&Self::_achievementsButton>(apart("_Buttons_BtnAchievements"))
        .asset<&Self::_questsButton>(apart("_Buttons_BtnQuests"));
}

void MachineLobbyUIView::onInitialize() {
    _title->setText(_path->destination + "_title");
    _saleMessage->element()->setVisible(_saleMessage->text() != noSale);
    _promoButton->setVisible(false);
    _tournamentsButton->element()->setVisible(false);
    _tournamentsButton->setClickEvent(EVENT_TOURNAMENTS_CLICK);
    _friendsButton->setClickEvent(EVENT_FACEBOOK_CLICK);
    _googleButton->setClickEvent(EVENT_GOOGLE_CLICK);
    _achievementsButton->setClickEvent(EVENT_GOOGLE_ACHIEVEMENTS_CLICK);
    _questsButton->setClickEvent(EVENT_GOOGLE_QUESTS_CLICK);
}

void MachineLobbyUIView::setPlayerXpProgress(const XPModel& xp, std::uint32_t xpToNextLevel) {
    const double share = showLevelProgress(xp, xpToNextLevel, *_xp, *_nextLevel);
    // A new level begins at the start.
    if (std::max(share, leastProgress) < _xpMeter->progress())
        _xpMeter->setProgress(0);
    _xpMeter->setNextValue(std::max(share, leastProgress));
}

UIButton& MachineLobbyUIView::buttonOf(Way way) const {
    switch (way) {
    case Way::friends:
        return *_friendsButton;
    case Way::google:
        return *_googleButton;
    case Way::achievements:
        return *_achievementsButton;
    case Way::quests:
        break;
    }
    return *_questsButton;
}

void MachineLobbyUIView::setOpen(Way way, bool isOpen) {
    UIButton& button = buttonOf(way);
    if (isOpen && !button.parentView())
        _menu->addEntry(std::static_pointer_cast<View>(button.shared_from_this()));
    button.element()->setVisible(isOpen);
}

void MachineLobbyUIMediator::onRegister() {
    const std::shared_ptr<XPModel>& xp = _playerStats->xp();
    xp->pointsUpdated.add(bound<&MachineLobbyUIMediator::showProgress>(this));
    xp->levelUpdated.add(bound<&MachineLobbyUIMediator::showProgress>(this));
    showProgress();

    GameAudioViewEvents::triggerPlayMusic(view(), "Music_lobby_loop_" + view().suiteId());
    const auto request = [this](platform::EventType type) { bus().dispatchEvent(TarnelDataEvent(type)); };
    const auto answer = [&](platform::EventType click, platform::EventType wish) {
        view().bindEvent(click, bound(this, [request, wish] { request(wish); }));
    };
    answer(MachineLobbyUIView::EVENT_GOOGLE_ACHIEVEMENTS_CLICK, GoogleContextEvent::SHOW_ACHIEVEMENTS);
    answer(MachineLobbyUIView::EVENT_GOOGLE_QUESTS_CLICK, QuestEvent::OPEN_QUEST_UI);
    answer(MachineLobbyUIView::EVENT_TOURNAMENTS_CLICK, TournamentsContextEvent::OPEN_TOURNAMENTS_DIALOG);
    answer(MachineLobbyUIView::EVENT_FACEBOOK_CLICK, InviteFriends::TYPE);
    view().bindEvent(MachineLobbyUIView::EVENT_GOOGLE_CLICK,
                     bound(this, [this] { bus().dispatchEvent(EventOf(OfferLogin{LoginEndpointType::GOOGLE})); }));
    bus().dispatchEvent(EventOf(EnableReturnToLobby{.isEnabled = false}));

    // Whatever the screen before has left of them.
    request(TopHUDEvents::ENABLE);
    request(ShowAgeGate::TYPE);
    view().setOpen(MachineLobbyUIView::Way::friends, true);
    verifyGoogle();
    bus().addEventListener(GameEvents::RESUMED, bound<&MachineLobbyUIMediator::verifyGoogle>(this));
    view().setTournamentsOpen(_switches->tournamentsEnabled);
    request(QuestEvent::SHOW_FAILED_QUESTS);
}

void MachineLobbyUIMediator::showProgress() {
    const XPModel& xp = *_playerStats->xp();
    view().setPlayerXpLevel(xp.level());
    if (const proto::XPLevelConfig* const level = _catalogue->getXPLevelConfig(xp.level()))
        view().setPlayerXpProgress(xp, level->xpToNextLevel);
}

/// The player may have signed in elsewhere while the game was in the background.
void MachineLobbyUIMediator::verifyGoogle() {
    using Way = MachineLobbyUIView::Way;
    if (!_logins->endpoint(LoginEndpointType::GOOGLE))
        return;
    const bool isSignedIn = _logins->isEndpointLoggedIn(LoginEndpointType::GOOGLE);
    const bool canSignIn = _switches->googleGamesBrowserLoginEnabled;
    view().setOpen(Way::google, canSignIn && !isSignedIn);
    view().setOpen(Way::achievements, canSignIn || isSignedIn);
    view().setOpen(Way::quests, (canSignIn || isSignedIn) && _switches->questsEnabled);
}

} // namespace brisnel
