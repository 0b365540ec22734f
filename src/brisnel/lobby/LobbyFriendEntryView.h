#pragma once

#include "brisnel/pictures/ProfilePicLoader.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A place on the board for the picture of a friend who is about as far as that. An empty one invites friends.
class LobbyFriendEntryView : public Described<LobbyFriendEntryView, UIButton> {
public:
    static inline const EventType LOBBY_FRIEND_BUTTON_PRESS = "LOBBY_FRIEND_BUTTON_PRESS";

    explicit LobbyFriendEntryView(std::shared_ptr<IDisplayElement> place);

    /// Shows the picture once it is there. If it can't be had, the place stays empty.
    void setFriend(std::shared_ptr<FacebookProfilePicLoader> picture);
    /// Invites friends again.
    void clear();

private:
    void showPicture();
    std::shared_ptr<IDisplayElementContainer> frame() const;

    std::shared_ptr<FacebookProfilePicLoader> _picture;
};

} // namespace brisnel
