#pragma once

#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// The lobby's way to more friends.
class FriendsButton : public platform::Described<FriendsButton, sorbel::UIButton> {
public:
    explicit FriendsButton(std::shared_ptr<sorbel::IDisplayElement> element) : Described(std::move(element)) {
        setClickEvent(InviteFriends::TYPE);
    }
};

} // namespace brisnel
