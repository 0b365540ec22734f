#include "brisnel/lobby/LobbyFriendEntryView.h"

#include "platform/core/Log.h"
#include "platform/display/Image.h"
#include "sorbel/assets/URLResourceLoader.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

using namespace sorbel;
using platform::bound;
using platform::create;

namespace brisnel {
namespace {

/// In bytes. No portrait comes near it.
constexpr double largestPicture = 512 * 1024;
/// The share of the place that the picture fills.
constexpr double imageShare = 0.83;

} // namespace

LobbyFriendEntryView::LobbyFriendEntryView(std::shared_ptr<IDisplayElement> place) : Described(std::move(place)) {
    setClickEvent(LOBBY_FRIEND_BUTTON_PRESS);
}

void LobbyFriendEntryView::loadImage(const std::string& url) {
    if (_image)
        return;
    _image = create<BitmapAsset>(url);
    _image->setResourceLoader(create<URLResourceLoader>(url, URLResourceLoader::defaultTimeout, largestPicture));
    _image->assetReadySignal.addOnce(bound<&LobbyFriendEntryView::showImage>(this));
    _image->loadingFailureSignal.addOnce(
        bound(this, [this] { platform::logWarn("Failed to load friend image: {}", _image->name()); }));
    _image->retain();
}

void LobbyFriendEntryView::showImage() {
    const auto frame =
        std::dynamic_pointer_cast<IDisplayElementContainer>(element()->getChildElementByName("anchorFriend"));
    const auto face = elementAsContainer()->getChildElementAt(0);
    if (!frame || !face)
        return;
    const double side = imageShare * face->width();
    VitrelDisplayElement image(create<platform::Image>(_image->texture()));
    image.setWidth(side);
    image.setHeight(side);
    image.setX(-side / 2);
    image.setY(-side / 2);
    frame->addChild(image);
    setEnabled(false);
}

void LobbyFriendEntryView::dispose() {
    if (const auto image = std::exchange(_image, nullptr))
        image->release();
    Described::dispose();
}

} // namespace brisnel
