#include "brisnel/pictures/PlayerPicture.h"

#include "brisnel/ui/AnonymousPicture.h"

namespace brisnel {

void PlayerPicture::show(const std::string& playerId, const std::string& facebookId) {
    if (_playerId == playerId && _facebookId == facebookId)
        return;
    _playerId = playerId;
    _facebookId = facebookId;
    _place->setAsset("tournamentsHud", anonymousPictureOf(playerId));
    _photo = facebookId.empty() ? nullptr : _photos->getLoaderForFacebookId(facebookId);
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
