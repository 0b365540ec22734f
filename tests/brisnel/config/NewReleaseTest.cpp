#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/screens/dialogs/AlertDialogs.h"
#include "platform/TemporaryStorage.h"
#include "platform/context/Injector.h"
#include "platform/extension/NativeAlert.h"
#include "server/Server.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <regex>

using namespace brisnel;

namespace {

/// A player in the lobby, while the server gets new content.
class NewReleaseTest : public testing::Test {
protected:
    NewReleaseTest() {
        copy(PACKED_CONTENT "/downloads", content, std::filesystem::copy_options::recursive);
        game.emplace(drivenGame(server.start()));
        EXPECT_TRUE(comeTo("s1"));
    }

    /// From now on all has another address, but for the pack and the configuration of these names, which are no more.
    void release(const std::string& pack = "", const std::string& configuration = "") {
        for (const char* const folder : {"packs", "config"})
            rename(content / folder, content / (std::string("new_") + folder));
        const std::string former = platform::files::read(content / "release.json");
        auto index = nlohmann::json::parse(std::regex_replace(former, std::regex("\"(packs|config)/"), "\"new_$1/"));
        auto packs = nlohmann::json::array();
        for (const auto& known : index["DlcIndex"])
            if (known["Package"]["name"] != pack)
                packs.push_back(known);
        index["DlcIndex"] = packs;
        index["configuration-index"].erase(configuration);
        platform::files::write(content / "release.json", index.dump());
    }

    void goTo(const std::string& screen) {
        platform::Shared<sorbel::ScreenNavigationContext>()->goToScreen({"", "", screen});
    }
    /// Without a word to the player.
    bool comeTo(const std::string& screen) {
        const platform::Shared<sorbel::ScreenNavigationContext> screens;
        const auto isThere = [&] {
            EXPECT_EQ(platform::NativeAlert::visible(), nullptr);
            return screens->getCurrentScreenKey() == screen;
        };
        return game->loop().runUntil(isThere, 10'000);
    }

    const TemporaryStorage storage;
    const platform::files::Path content = storage / "content";
    server::Server server{content};
    std::optional<Program> game;
};

} // namespace

/// Its configurations are gone, and so are the pictures of the machine that hasn't been downloaded yet.
TEST_F(NewReleaseTest, IsWhatThePlayerGoesOnWith) {
    release();
    for (const char* const machine : {"s1g1m1", "s1g3m1"}) {
        goTo(machine);
        EXPECT_TRUE(comeTo(machine));
    }
}

TEST_F(NewReleaseTest, LeadsHomeFromWhatIsNoMore) {
    release("s1g4m1", "s1g2m1_math");
    for (const char* const gone : {"s1g4m1", "s1g2m1"}) {
        goTo("s1g1m1");
        EXPECT_TRUE(comeTo("s1g1m1"));
        game->loop().advance(60'000);
        goTo(gone);
        EXPECT_TRUE(comeTo("s1")) << gone;
    }
}

/// A game that has been in memory for long, and whose own files are gone by then.
TEST_F(NewReleaseTest, TellsWhoIsTooOldForIt) {
    goTo("s1g1m1");
    EXPECT_TRUE(comeTo("s1g1m1"));
    release();
    platform::Shared<BuildConfigModel>()->init({{"client.version", "1.1"}});
    goTo("s1g4m1");
    EXPECT_TRUE(comeTo("s1"));
    EXPECT_NE(VersionCheckErrorDialogView::current(), nullptr);
}
