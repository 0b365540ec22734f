#pragma once

#include "sorbel/assets/BitmapAsset.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A place on the board for the picture of a friend who is about as far as that. An empty one invites friends.
class LobbyFriendEntryView : public platform::Described<LobbyFriendEntryView, sorbel::UIButton> {
public:
    static inline const platform::EventType LOBBY_FRIEND_BUTTON_PRESS = "LOBBY_FRIEND_BUTTON_PRESS";

    explicit LobbyFriendEntryView(std::shared_ptr<sorbel::IDisplayElement> place);

    /// Shows the picture from that address once it is there. If it can't be had, the place stays empty.
    void loadImage(const std::string& url);

    void dispose() override;

private:
    void showImage();

    std::shared_ptr<sorbel::BitmapAsset> _image;
};

} // namespace brisnel
