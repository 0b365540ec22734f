#pragma once

#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// The lobby's way to more friends.
class FriendsButton : public Described<FriendsButton, UIButton> {
public:
    explicit FriendsButton(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
        setClickEvent(InviteFriends::TYPE);
    }
};

} // namespace brisnel
