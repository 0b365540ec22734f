/*
 * Fills a place on the board with a friend's picture and empties it again. The button works only
 * while the place is empty: showPicture() disables it, clear() enables it.
 */
#include "brisnel/lobby/LobbyFriendEntryView.h"

#include "sorbel/display/element/DisplayElementUtils.h"

namespace brisnel {

LobbyFriendEntryView::LobbyFriendEntryView(std::shared_ptr<IDisplayElement> place) : Described(std::move(place)) {
    setClickEvent(LOBBY_FRIEND_BUTTON_PRESS);
}

void LobbyFriendEntryView::setFriend(std::shared_ptr<FacebookProfilePicLoader> picture) {
    _picture = std::move(picture);
    // The place stays a working button until the loader reports that the picture is ready.
    _picture->whenReady(*this, _picture, bound<&LobbyFriendEntryView::showPicture>(this));
}

void LobbyFriendEntryView::showPicture() {
    /// The share of the place that the picture fills.
    constexpr double pictureShare = 0.83;
    // The first child sets the measure: if it is 100 wide, the picture gets 83.
    const double side = elementAsContainer()->getChildElementAt(0)->width();
    frame()->addChild(*_picture->createDisplayElement(pictureShare * side));
    setEnabled(false);
}

void LobbyFriendEntryView::clear() {
    removeAllChildren(*frame());
    _picture = nullptr;
    setEnabled(true);
}

std::shared_ptr<IDisplayElementContainer> LobbyFriendEntryView::frame() const {
    return std::dynamic_pointer_cast<IDisplayElementContainer>(element()->getChildElementByName("anchorFriend"));
}

} // namespace brisnel
