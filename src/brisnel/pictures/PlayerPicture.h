#pragma once

#include "brisnel/pictures/ProfilePicLoader.h"
#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// Shows who plays in a place of the pack "tournamentsHud": by the picture that the player has at Facebook, once it is
/// there, and otherwise by one of ours, always the same for a player.
class PlayerPicture : public Described<PlayerPicture, Object> {
public:
    explicit PlayerPicture(std::shared_ptr<AnchorView> place) : _place(std::move(place)) {}

    /// The id at Facebook is empty for a player without an account there.
    void show(const std::string& playerId, const std::string& facebookId);

private:
    void showPhoto();

    std::shared_ptr<AnchorView> _place;
    std::string _playerId;
    std::string _facebookId;
    std::shared_ptr<FacebookProfilePicLoader> _photo;
    Shared<ProfilePicLoaderCache> _photos;
};

} // namespace brisnel
