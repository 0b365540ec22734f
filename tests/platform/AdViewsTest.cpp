/*
 * Shows a banner on a headless stage, taps it, and checks that the page which opens is placed
 * above the banner.
 */
#include "platform/ads/AdViews.h"

#include "platform/TemporaryStorage.h"
#include "platform/ads/AdNetwork.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(AdViews, APageCoversTheBannerThatItCameFrom) {
    const TemporaryStorage storage;
    files::setApplicationDirectory(storage / "application");
    // The pages are in place before the views and the network are created.
    files::write(files::applicationDirectory() / "ads/pages.json",
                 R"([{"title": "Free gifts", "text": ""}, {"title": "Offers", "text": ""}])");
    SteppedClock clock;
    const Clock::Replacement replacement{clock};
    Loop loop{&clock};
    const auto stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    const auto views = create<AdViews>(stage);
    const auto network = create<AdNetwork>();

    network->call("BurstlyBanner::Create", {1, "lobby", 0, 0, 320, 50});
    network->call("BurstlyBanner::Show", {1});
    loop.advance(20);
    network->tapBanner(1);
    // Asserted, not merely expected, because the next lines reach for both children. A later child
    // is drawn over an earlier one, so index 1 covers index 0.
    ASSERT_EQ(stage->numChildren(), 2);
    EXPECT_EQ(stage->childAt(0)->name(), "adBanner");
    EXPECT_EQ(stage->childAt(1)->name(), "adPage");
}
