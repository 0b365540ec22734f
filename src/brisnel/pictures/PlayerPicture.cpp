/*
 * Shows a symbol derived from the player's id at once, and puts the photo in its place when that
 * has loaded. Asking again for the same two ids changes nothing.
 */
#include "brisnel/pictures/PlayerPicture.h"

#include <numeric>

namespace brisnel {
namespace {

/// The picture of a player who has none, a symbol of the pack "tournamentsHud". Everybody keeps the same one.
std::string anonymousPictureOf(const std::string& playerId) {
    constexpr int numPictures = 39;
    // For "ab" the sum is 97 + 98 = 195, and 195 % 40 leaves 35. A remainder of 0 becomes 1.
    const int number = std::accumulate(playerId.begin(), playerId.end(), 0) % (numPictures + 1);
    return "_AnonPics_anonPic" + std::to_string(number == 0 ? 1 : number);
}

} // namespace

void PlayerPicture::show(const std::string& playerId, const std::string& facebookId) {
    if (_playerId == playerId && _facebookId == facebookId)
        return;
    _playerId = playerId;
    _facebookId = facebookId;
    _place->setAsset("tournamentsHud", anonymousPictureOf(playerId));
    _photo = facebookId.empty() ? nullptr : _photos->getLoaderForFacebookId(facebookId);
    // Hands over the member itself, so that a later show, which replaces it, silences this wait.
    if (_photo)
        _photo->whenReady(*_place, _photo, bound<&PlayerPicture::showPhoto>(this));
}

void PlayerPicture::showPhoto() {
    constexpr double side = 23;
    _place->setAsset("tournamentsHud", "photo");
    const auto frame = _place->elementAsContainer()->getChildElementByName("picture");
    std::dynamic_pointer_cast<IDisplayElementContainer>(frame)->addChild(*_photo->createDisplayElement(side));
}

} // namespace brisnel
