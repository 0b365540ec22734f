/*
 * Puts the simulated network's banners and its full page on the native stage. A change in the
 * network or a resize of the stage leads to update(), which hands the network the screen's size
 * and then builds the banners anew. The page is a panel that follows the same signal and is filled
 * by fillAdPage. Taps hold no state here: they go back to the current network, by a banner's id or
 * an offer's index.
 */
#include "platform/ads/AdViews.h"

#include "platform/ads/AdNetwork.h"
#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/runtime/Translation.h"

namespace platform {
namespace {

constexpr double pageWidth = 800, pageHeight = 580;
constexpr std::uint32_t pageColor = 0x24536B, noteColor = 0xF2C14E;

/// Marked as the pages are.
std::shared_ptr<Container> makeBanner(std::int64_t id, double width, double height) {
    // The note takes 0.28 of the height and the text the rest: a banner 100 high has a band of 28
    // and 72 below it.
    constexpr double noteShare = 0.28, textSize = 20;
    const double noteHeight = noteShare * height;
    // Keeps the id alone and looks the network up at the tap.
    auto banner = native::makePressable([id] { AdNetwork::current()->tapBanner(id); });
    native::add(*banner, create<Rectangle>(width, height, pageColor), 0, 0);
    native::add(*banner, create<Rectangle>(width, noteHeight, noteColor), 0, 0);
    native::add(*banner, native::makeCentredText(width, noteHeight, translated("Sample ad"), textSize), 0, 0);
    native::add(
        *banner,
        native::makeCentredText(width, height - noteHeight, translated("Free gifts"), textSize, Rectangle::white), 0,
        noteHeight);
    return banner;
}

// Needs a network that has a page, since neither pointer is checked here; the panel's condition in
// the constructor tests both.
void fillAdPage(Container& panel) {
    constexpr double noteHeight = 56, closeWidth = 120, titleTop = 90, textTop = 190, margin = 40;
    constexpr double offersTop = 250, offerHeight = 90, takeWidth = 230, takeHeight = 60;
    constexpr double inner = pageWidth - 2 * margin;
    const AdNetwork::Page& page = *AdNetwork::current()->page();

    native::add(panel, create<Rectangle>(pageWidth, pageHeight, pageColor), 0, 0);
    native::add(panel, create<Rectangle>(pageWidth, noteHeight, noteColor), 0, 0);
    native::add(panel,
                native::makeCentredText(pageWidth - closeWidth, noteHeight, translated("Sample advertisement"), 20), 0,
                0);
    native::add(
        panel,
        native::makeButton(closeWidth, noteHeight, translated("Close"), [] { AdNetwork::current()->closePage(); }),
        pageWidth - closeWidth, 0, "adClose");
    native::add(panel, native::makeCentredText(inner, 80, translated(page.title), 44, Rectangle::white), margin,
                titleTop, "adTitle");
    // With offers the text must end above them: it spans 190 to 230, and they begin at 250.
    // Without offers it may use the room down to 450.
    native::add(
        panel,
        native::makeCentredText(inner, page.offers.empty() ? 260 : 40, translated(page.text), 26, Rectangle::white),
        margin, textTop, "adText");
    double top = offersTop;
    // Rows start at 250, 340, 430 and so on. A fourth one spans 520 to 580, which is just the
    // page's bottom edge.
    for (std::size_t index = 0; index < page.offers.size(); ++index, top += offerHeight) {
        const AdNetwork::Offer& offer = page.offers[index];
        // The title is 720 - 230 = 490 wide and so ends at 530, where the button begins.
        native::add(
            panel,
            native::makeCentredText(inner - takeWidth, takeHeight, translated(offer.title), 24, Rectangle::white),
            margin, top);
        // The index is captured by value, as the loop's own variable is gone by the time of the
        // tap. Names count from one: index 0 is "adOffer1".
        native::add(panel,
                    native::makeButton(takeWidth, takeHeight, translated("Get {}", translated(offer.reward)),
                                       [index] { AdNetwork::current()->takeOffer(index); }),
                    pageWidth - margin - takeWidth, top, fmt::format("adOffer{}", index + 1).c_str());
    }
}

} // namespace

AdViews::AdViews(std::shared_ptr<NativeStage> stage) : _stage(std::move(stage)) {
    AdNetwork::changed.add(bound<&AdViews::update>(this));
    _stage->addEventListener(Stage::resize, bound<&AdViews::update>(this));
    // Shows banners that the network has already, for which no signal may come any more.
    update();
    // It hears of a change after the banners are there, and so covers them.
    _page = create<NativePanel>(
        _stage, NativePanel::Content{"adPage", pageWidth, pageHeight, AdNetwork::changed,
                                     [] { return AdNetwork::current() && AdNetwork::current()->page(); }, fillAdPage,
                                     [] { AdNetwork::current()->closePage(); }});
}

void AdViews::update() {
    constexpr double pointsPerDesignPixel = 2;
    // Comes before the check for a network, so the screen is known even while there is none.
    AdNetwork::setScreen({_stage->stageWidth(), _stage->stageHeight()},
                         pointsPerDesignPixel * native::scaleFor(*_stage));
    // Takes the old list out of the member, which leaves it empty for the new banners. This also
    // runs when there is no network, so that the old ones don't stay on the stage.
    for (const auto& banner : std::exchange(_shown, {}))
        banner->removeFromParent();
    if (!AdNetwork::current())
        return;
    for (const auto& [id, box] : AdNetwork::current()->banners()) {
        const auto banner = makeBanner(id, box.width, box.height);
        native::add(*_stage, banner, box.x, box.y, "adBanner");
        _shown.push_back(banner);
    }
}

} // namespace platform
