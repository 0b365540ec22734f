/*
 * Checks that Releases goes on giving the last whole release while a newer one is missing files or
 * has broken ones. release() writes a complete set of files, and the gift of coins in it tells one
 * release from the next. A fault then spoils the set before current() is asked again.
 */
#include "server/Release.h"

#include <gtest/gtest.h>

#include <fstream>
#include <functional>

using namespace server;

namespace {

namespace fs = std::filesystem;

/// A content where each newcomer gets some coins.
class ReleaseTest : public testing::Test {
protected:
    ~ReleaseTest() override { remove_all(folder); }

    /// The files come first, then the list of them.
    void release(std::int64_t gift) {
        write("player.pb", proto::write(proto::BasePlayer{.wallets = {{.balance = gift, .currencyType = "COINS"}}}));
        write("catalogue.pb", proto::write(proto::BrisnelConfig{.topBets = {{.level = 1, .coins = 4000}}}));
        write("nothing.pb", "");
        write("help-r907060870.html", "hello");
        write("empty-r1.pb", "");
        write("slot.pak", "pack");
        const char* const index = R"({
            "DlcIndex": [{"Package": {"assetPacks": [{"assetPack": {"src": "slot.pak", "length": 4}}]}}],
            "configuration-index": {"new_player": {"cdn-url": "player.pb"},
                                    "brisnel_config": {"cdn-url": "catalogue.pb"},
                                    "store_catalogue": {"cdn-url": "nothing.pb"},
                                    "tournaments": {"cdn-url": "nothing.pb"},
                                    "push_messages": {"cdn-url": "nothing.pb"},
                                    "help": {"cdn-url": "help-r907060870.html"},
                                    "empty": {"cdn-url": "empty-r1.pb"}}})";
        // Each release has an index of its own.
        write("release.json", index + std::string(static_cast<std::size_t>(gift), ' '));
    }
    void write(const std::string& name, const std::string& bytes) {
        std::ofstream(folder / name, std::ios::binary) << bytes;
    }
    std::int64_t gift() { return *releases.current()->newPlayer.wallets.at(0).balance; }

    const fs::path folder = [] {
        std::string name = fs::temp_directory_path() / "release-XXXXXX";
        return fs::path(mkdtemp(name.data()));
    }();
    // Declared after folder, since members are made in that order and this one needs the path.
    Releases releases{folder};
};

} // namespace

TEST_F(ReleaseTest, TheFormerGoesOnUntilTheNewOneIsWhole) {
    releases.patience = std::chrono::milliseconds(0);
    // The folder is still empty and there is no former release to fall back on.
    EXPECT_THROW(releases.current(), std::runtime_error);
    // Files are missing, unreadable or changed in content. For slot.pak the index names a length
    // of 4, and "pa" has 2.
    const std::function<void()> faults[]{
        [&] { fs::remove(folder / "player.pb"); },
        [&] { fs::remove(folder / "release.json"); },
        [&] { write("player.pb", "\xFF"); },
        [&] { write("slot.pak", "pa"); },
        [&] { write("help-r907060870.html", "hell"); },
        [&] { write("release.json", R"({"configuration-index": {)"); },
    };
    std::int64_t former = 0;
    for (const auto& spoil : faults) {
        release(former + 1);
        EXPECT_EQ(gift(), former + 1);
        // Held to show later that the very same object is given, not an equal one read anew.
        const auto held = releases.current();
        release(former + 2);
        spoil();
        testing::internal::CaptureStderr();
        EXPECT_EQ(gift(), former + 1);
        EXPECT_EQ(gift(), former + 1);
        const std::string log = testing::internal::GetCapturedStderr();
        // Both calls above met the same fault, but it may be reported just once.
        EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
        EXPECT_EQ(releases.current(), held);
        // Each round uses up two gifts, 1 and 2, then 3 and 4, so no index has the length of an
        // earlier one.
        former += 2;
    }
}
