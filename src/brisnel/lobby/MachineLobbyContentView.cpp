/*
 * Puts up the board of the suite that the player goes to, and turns what is pressed on it into
 * messages on the bus or a change of screen. Friends make a round trip: the wish calls
 * askForFriends, which sends FindLobbyFriends; LobbyFriendsFound grants the wish and fills the
 * places on the board, while LobbyFriendsFailed refuses it. Signing in to Facebook begins the wish
 * anew, and signing out ends it and empties the places.
 */
#include "brisnel/lobby/MachineLobbyContentView.h"

#include "brisnel/common/events/DeepLinkEvents.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/core/AutoProfiler.h"

namespace brisnel {
namespace {

constexpr const char* lobbyProfile = "Lobby";

} // namespace

void MachineLobbyContentView::onInitialize() {
    _board = create<MachineLobbyAreaView>(currentLocation(), _lobby->config());
    addChildView(_board, 0);
    // A new level may have earned stars while the lobby is open, so the board is told to reveal
    // them at once.
    _playerStats->xp()->levelUpdated.add(bound(_board.get(), [this] { _board->revealProgress(); }));
}

void MachineLobbyContentView::showFriends(const FriendsByLevel& friends, ProfilePicLoaderCache& pictures) {
    const auto& rows = _board->friendRows();
    // Both ends are bounded, since a band can lie beyond the last row and can hold more friends
    // than there are places. With three rows, band 5 is passed over; a row of two places with five
    // ids shows the first two, which have the lowest levels.
    for (const auto& [band, ids] : friends.bands)
        for (std::size_t place = 0; band < std::ssize(rows) && place < std::min(rows[band].size(), ids.size()); ++place)
            rows[band][place]->setFriend(pictures.getLoaderForFacebookId(ids[place]));
}

void MachineLobbyContentView::forgetFriends() {
    for (const auto& row : _board->friendRows())
        for (const auto& place : row)
            place->clear();
}

// ---- The mediator

void MachineLobbyContentMediator::onRegister() {
    view().bindEvent(LobbySlotEntryView::LOBBY_GAME_BUTTON_PRESS, bound<&MachineLobbyContentMediator::play>(this));
    view().bindEvent(LobbySlotEntryView::LOBBY_SLOT_INFO_BUTTON_PRESS,
                     bound<&MachineLobbyContentMediator::showInfo>(this));
    view().bindEvent(MachineLobbyAreaView::GOTO_SUITE, bound<&MachineLobbyContentMediator::goToSuite>(this));
    view().bindEvent(LobbyFriendEntryView::LOBBY_FRIEND_BUTTON_PRESS,
                     bound(this, [this] { bus().tell(InviteFriends{}); }));
    followFriends();
    _lobby->setCurrentLocation(view().currentLocation());
    bus().tell(EnableDeepLinks{});
    bus().tell(EndProfile{"InitLoading", AutoProfilerEnum::LOADING_TIME});
    bus().tell(BeginProfile{lobbyProfile, AutoProfilerEnum::FPS});
    // Only now does it know whose machines are wanted.
    bus().tell(DownloadMachines{});
}

void MachineLobbyContentMediator::onRemove() {
    // Name and kind must be the same as in the BeginProfile of onRegister.
    bus().tell(EndProfile{lobbyProfile, AutoProfilerEnum::FPS});
}

void MachineLobbyContentMediator::followFriends() {
    bus().on(bound(this, [this](const LobbyFriendsFound& event) {
        _friends->granted();
        view().showFriends(event.friends, *_pictures);
    }));
    bus().on<LobbyFriendsFailed>(bound<&Wish::refused>(_friends.get()));
    bus().on<FacebookLoggedIn>(bound<&Wish::beginAnew>(_friends.get()));
    bus().on<FacebookLoggedOut>(bound(this, [this] {
        _friends->end();
        view().forgetFriends();
    }));
    // This comes last, so that the listeners above are in place before any answer can arrive.
    _friends->begin();
}

/// Nobody has any until FacebookLoggedIn.
void MachineLobbyContentMediator::askForFriends() const {
    if (_logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        bus().tell(FindLobbyFriends{});
    else
        _friends->end();
}

void MachineLobbyContentMediator::play(const IDataEvent& event) {
    bus().tell(EnterMachine{event.get("slotId").text(), DirectionConstants::FROM_LOBBY_TO_BASE_MODE});
}

void MachineLobbyContentMediator::showInfo(const IDataEvent& event) {
    bus().tell(ShowMachineInfo{.suiteId = _lobby->currentLocation(), .slotId = event.get("slotId").text()});
}

void MachineLobbyContentMediator::goToSuite(const IDataEvent& event) {
    _navigation->goToScreen(
        {view().currentLocation(), DirectionConstants::FROM_LOBBY_TO_SUITE, event.get("suiteId").text()});
}

} // namespace brisnel
