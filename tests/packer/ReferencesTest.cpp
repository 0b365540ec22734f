#include "packer/References.h"

#include "packer/SourceFolder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace packer;
using testing::ElementsAre;

namespace {

/// Some configurations of a game, which say of each other what is true.
class ReferencesTest : public SourceFolder {
protected:
    ReferencesTest() {
        write("code.names", "class Lobby Loader\ncondition spin quest_completed\naward coins\n"
                            "\"reward of a quest\" coins\n");
        write("levels.part", "define levels {\n  $level\n  1\n  2\n  3\n}\n");
        write("downloads/brisnel_config.message", "# proto-message: BrisnelConfig\ninclude '../levels.part'\n"
                                                  "each $level in levels { xpLevels { level: $level } }\n"
                                                  "topBets { level: 1 coins: 4000 }\n"
                                                  "figures { id: 'mole' unlockLevel: 1 }\n"
                                                  "figures { id: 'owl' unlockLevel: 1 }\n");
        write("downloads/nav.message", "# proto-message: NavigationContextConfig\nhome: 'lobby'\n"
                                       "templateKeys { key: 'lobby' content: 'Lobby' }\n");
        write("downloads/m_math.message", "# proto-message: MachineModeDescription\nid: 'm'\n"
                                          "costToCover { awardId: 'coins' delta: 1 }\n"
                                          "symbolSet { id: 'plum' }\n"
                                          "reels { id: 'r' windowIds: 'w' strip {\n"
                                          "  symbolId: 'plum' weight: 1 }\n"
                                          "}\n");
        write("application/quests.json", R"([
            {"id": "walk", "reward": {"conditions": [{"type": "spin", "value": "m"}], "iconName": "boot",
                                      "rewards": [{"type": "coins", "value": "2 topBets"}]}},
            {"id": "run", "reward": {"conditions": [{"type": "quest_completed", "value": "walk"}]}}
        ])");
        write("application/questIcons.pak/icons.layout", "container boot\n");
    }

    /// What is wrong after that change, without the folder.
    std::vector<std::string> errorsWith(const std::string& source, const std::string& right, const std::string& wrong) {
        const std::string text = readFile(folder / source);
        std::string changed = text;
        EXPECT_NE(text.find(right), std::string::npos) << right;
        changed.replace(changed.find(right), right.size(), wrong);
        write(source, changed);
        std::vector<std::string> errors = checkReferences(Content(folder));
        for (std::string& error : errors)
            error.erase(0, folder.string().size() + 1);
        write(source, text);
        return errors;
    }
};

} // namespace

TEST_F(ReferencesTest, TellsWhereANameStandsForNothing) {
    EXPECT_THAT(checkReferences(Content(folder)), ElementsAre());
    const struct {
        const char* source;
        const char* right;
        const char* wrong;
        const char* error;
    } mistakes[]{
        {"downloads/nav.message", "'Lobby'", "'Loby'", "downloads/nav.message:3: error: there is no class \"Loby\""},
        {"downloads/nav.message", "home: 'lobby'", "home: 'hall'",
         "downloads/nav.message:2: error: there is no screen \"hall\""},
        {"downloads/brisnel_config.message", "'owl'", "'mole'",
         "downloads/brisnel_config.message:6: error: there is another id \"mole\""},
        {"levels.part", "  2\n", "", "levels.part:4: error: 2 comes next, not 3"},
        {"downloads/m_math.message", "symbolId: 'plum'", "symbolId: 'plumb'",
         "downloads/m_math.message:6: error: there is no symbol \"plumb\""},
        {"downloads/m_math.message", "weight: 1", "weight: 0",
         "downloads/m_math.message:6: error: one weight of the list has to be more than 0"},
        {"application/quests.json", "\"spin\"", "\"spinn\"",
         "application/quests.json:2: error: there is no condition \"spinn\""},
        {"application/quests.json", "\"value\": \"walk\"", "\"value\": \"wlak\"",
         "application/quests.json:4: error: there is no quest \"wlak\""},
        {"application/questIcons.pak/icons.layout", "boot", "shoe",
         "application/quests.json:2: error: there is no symbol \"boot\" in \"questIcons\""},
        {"application/quests.json", "2 topBets", "2 topbets",
         "application/quests.json:3: error: \"2 topbets\" is neither an amount nor a number of top bets"},
        {"downloads/brisnel_config.message", "topBets { level: 1", "topBets { level: 2",
         "downloads/brisnel_config.message:4: error: 1 comes first, not 2"},
    };
    for (const auto& mistake : mistakes)
        EXPECT_THAT(errorsWith(mistake.source, mistake.right, mistake.wrong), ElementsAre(mistake.error));
}
