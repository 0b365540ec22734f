/*
 * Spoils a correct content in known places and compares what checkReferences says with what is
 * expected. SmallGameTest writes a tiny game and tries one mistake at a time, with whole errors
 * and their lines. The other tests copy the sample content and put in many mistakes, or a whole
 * machine, before a single check. Both ways go through make, which edits a source on disk, and
 * errors, which reads the folder anew, so a mistake stays until the test writes the source back.
 */
#include "packer/References.h"

#include "packer/SourceFolder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <regex>

using namespace packer;
using testing::ElementsAre;
using testing::StartsWith;
using testing::UnorderedElementsAreArray;

namespace {

/// Some configurations of a game, which say of each other what is true.
class ReferencesTest : public SourceFolder {
protected:
    /// The first place of the right text in a source gets the wrong one.
    struct Mistake {
        const char* source;
        // Has to be long enough that its first place is the one meant: 'plum' alone would be found
        // in the symbolSet, before the symbolId of the strip.
        const char* right;
        // Replaces the whole of the right text, so it repeats what stays. An empty one takes the
        // text out, such as a row of levels.part.
        const char* wrong;
        // For the small game this is the whole error with source and line, for a release only the
        // beginning of the message without either.
        std::string error;
    };

    /// What is wrong there, without the folder.
    std::vector<std::string> errors() const {
        std::vector<std::string> errors = checkReferences(Content(folder));
        // The + 1 takes away the slash behind the folder too. An error that begins otherwise is
        // left as it is.
        for (std::string& error : errors)
            if (error.starts_with(folder.string()))
                error.erase(0, folder.string().size() + 1);
        return errors;
    }

    /// The sample content, with the store and the tournaments that tests know.
    void copyContent() const {
        using enum std::filesystem::copy_options;
        copy(CONTENT_FOLDER, folder, recursive);
        // Without overwrite_existing, copying throws at a file that is there already. The order
        // matters as well, since the files of the tests have to win over those of the sample.
        copy(CONTENT_FOLDER "/../tests/content", folder, recursive | overwrite_existing);
    }

    // Each call reads the source again, so mistakes in the same source add up. When the right text
    // is no longer in the content, ASSERT_NE ends only this method: the source stays as it is, and
    // the test goes on but has failed.
    void make(const Mistake& mistake) const {
        std::string text = readFile(folder / mistake.source);
        const std::size_t place = text.find(mistake.right);
        ASSERT_NE(place, std::string::npos) << mistake.right;
        write(mistake.source, text.replace(place, std::string_view(mistake.right).size(), mistake.wrong));
    }
};

class SmallGameTest : public ReferencesTest {
protected:
    // The expected errors count the lines of these texts, so a line added here moves the numbers
    // in them. Each test gets an object of its own and thus begins with the untouched game.
    SmallGameTest() {
        // The names that the code knows, by kind. A kind or name with spaces is in quotes. A
        // setting may carry its type, so 'price (number)' is another name than price.
        write("code.names", "class Lobby Loader\ncondition spin quest_completed\naward coins\n"
                            "\"reward of a quest\" coins\n'currency of the store' diamonds\n"
                            "setting id reward conditions type value iconName rewards 'price (number)'\n"
                            "setting 'target (number)' 'steps (number)' 'hidden (true or false)'\n");
        write("levels.part", "define levels {\n  $level\n  1\n  2\n  3\n}\n");
        write("downloads/brisnel_config.message", "# proto-message: BrisnelConfig\ninclude '../levels.part'\n"
                                                  "each $level in levels { xpLevels { level: $level } }\n"
                                                  "topBets { level: 1 coins: 4000 }\n"
                                                  "figures { id: 'mole' unlockLevel: 1 }\n"
                                                  "figures { id: 'owl' unlockLevel: 1 }\n"
                                                  "topBets { level: 2 coins: 8000 }\n");
        write("downloads/nav.message", "# proto-message: NavigationContextConfig\nhome: 'lobby'\n"
                                       "templateKeys { key: 'lobby' content: 'Lobby' }\n");
        // The strip has a single symbol, so a weight of 0 there leaves the list without one above
        // 0.
        write("downloads/m_math.message", "# proto-message: MachineModeDescription\nid: 'm'\n"
                                          "costToCover { awardId: 'coins' delta: 1 }\n"
                                          "symbolSet { id: 'plum' }\n"
                                          "reels { id: 'r' windowIds: 'w' strip {\n"
                                          "  symbolId: 'plum' weight: 1 }\n"
                                          "}\n");
        write("downloads/m_outcomes.message", "# proto-message: OutcomeMapping\nid: 'm'\n"
                                              "outcomes { type: 'win'\n  outcomes { reelPositions: 0 }\n}\n");
        // A second machine with a symbol of its own: pear exists in the content, but a strip of m
        // can't use it.
        write("downloads/n_math.message", "# proto-message: MachineModeDescription\nid: 'n'\n"
                                          "costToCover { awardId: 'coins' delta: 1 }\n"
                                          "symbolSet { id: 'pear' }\n");
        write("application/quests.json", R"([
            {"id": "walk", "target": 20, "reward": {"conditions": [{"type": "spin", "value": "m"}], "iconName": "boot",
                                                    "rewards": [{"type": "coins", "value": "2 topBets"}]}},
            {"id": "run", "reward": {"conditions": [{"type": "quest_completed", "value": "walk"}]}}
        ])");
        write("application/questIcons.pak/icons.layout", "container boot\n");
        write("application/achievements.json", R"([{"id": "far", "steps": 25, "hidden": true}])");
        write("application/products.json", R"({"purse": {"price": 1.99}})");
        write("downloads/store.message", "# proto-message: StoreConfig\n"
                                         "offers { id: 'purse' product: 'purse' currency: 'diamonds' value: '50' }\n");
        write("application/store.pak/store.layout", "container _Components_purse\n");
    }
};

} // namespace

TEST_F(SmallGameTest, TellsWhereANameStandsForNothing) {
    // An error in the untouched game would turn up in each comparison below, so this comes first.
    EXPECT_THAT(checkReferences(Content(folder)), ElementsAre());
    // The settings of both lines in code.names, sorted. Four of the errors end with this list.
    const std::string settings = " among conditions, hidden (true or false), iconName, id, price (number), reward, "
                                 "rewards, steps (number), target (number), type, value";
    // An error may belong to another source than the one spoilt: boot renamed in icons.layout is
    // missed in quests.json, where it is used. Quotes around a number make it a text, so "20" asks
    // for a setting target, while code.names has only target (number). Amounts are read strictly:
    // +2, 0x2 and a space before 50 are refused, and topbets isn't topBets.
    const Mistake mistakes[]{
        {"downloads/nav.message", "'Lobby'", "'Loby'",
         "downloads/nav.message:3: error: there is no class \"Loby\" among Loader, Lobby"},
        {"downloads/nav.message", "home: 'lobby'", "home: 'hall'",
         "downloads/nav.message:2: error: there is no screen \"hall\""},
        {"downloads/brisnel_config.message", "'owl'", "'mole'",
         "downloads/brisnel_config.message:6: error: there is another id \"mole\""},
        {"levels.part", "  2\n", "", "levels.part:4: error: 2 comes next, not 3"},
        // That of the other machine.
        {"downloads/m_math.message", "symbolId: 'plum'", "symbolId: 'pear'",
         "downloads/m_math.message:6: error: there is no symbol \"pear\""},
        {"downloads/m_math.message", "weight: 1", "weight: 0",
         "downloads/m_math.message:6: error: one weight of the list has to be more than 0"},
        {"downloads/m_outcomes.message", "0 }\n", "0 }\n  outcomes { }\n",
         "downloads/m_outcomes.message:4: error: 0 stops for 1 reels"},
        {"application/quests.json", "\"spin\"", "\"spinn\"",
         "application/quests.json:2: error: there is no condition \"spinn\" among quest_completed, spin"},
        {"application/quests.json", "\"value\": \"walk\"", "\"value\": \"wlak\"",
         "application/quests.json:4: error: there is no quest \"wlak\""},
        {"application/questIcons.pak/icons.layout", "boot", "shoe",
         "application/quests.json:2: error: there is no symbol \"boot\" in \"questIcons\""},
        {"application/quests.json", "2 topBets", "2 topbets",
         "application/quests.json:3: error: \"2 topbets\" is neither an amount nor a number of top bets"},
        {"application/quests.json", "2 topBets", "+2 topBets",
         "application/quests.json:3: error: \"+2 topBets\" is neither an amount nor a number of top bets"},
        {"application/quests.json", "2 topBets", "0x2",
         "application/quests.json:3: error: \"0x2\" is neither an amount nor a number of top bets"},
        {"downloads/store.message", "'50'", "' 50'",
         "downloads/store.message:2: error: \" 50\" is no number from 1 on"},
        {"application/products.json", "1.99", "\"1.99\"",
         "application/products.json:1: error: there is no setting \"price\"" + settings},
        {"application/quests.json", "20", "\"20\"",
         "application/quests.json:2: error: there is no setting \"target\"" + settings},
        {"application/achievements.json", "steps", "step",
         "application/achievements.json:1: error: there is no setting \"step (number)\"" + settings},
        {"application/achievements.json", "true", "\"true\"",
         "application/achievements.json:1: error: there is no setting \"hidden\"" + settings},
        {"downloads/brisnel_config.message", "topBets { level: 1", "topBets { level: 2",
         "downloads/brisnel_config.message:4: error: 1 comes first, not 2"},
        {"downloads/brisnel_config.message", "8000", "800",
         "downloads/brisnel_config.message:7: error: 800 comes after 4000"},
    };
    for (const auto& mistake : mistakes) {
        const std::string text = readFile(folder / mistake.source);
        make(mistake);
        // One mistake has to bring exactly one error. A second one that merely follows from it
        // fails here too.
        EXPECT_THAT(errors(), ElementsAre(mistake.error));
        // Without this the next mistake would come on top of this one, and both errors would be
        // found.
        write(mistake.source, text);
    }
}

/// Each would go to the players without a word, such as a hint that never ends, or a sale that takes something away.
TEST_F(ReferencesTest, FindsWhatIsMistypedForARelease) {
    copyContent();
    // All of these are in the content at the same time, so none may hide another or alter the text
    // that a later one looks for. Some clash with what is right: 2881 minutes run into the
    // tournament at 2880. From hour 2, 5 hours last until 7, beyond the 4. Without the spaces
    // between them, 100 and 200 become 100200. The 9 goes before the digits that stand there, so
    // that error leaves the end of the number open.
    const Mistake mistakes[]{
        {"downloads/config/firsttime_events.message", "collectiblesButtonHit", "collectibleButtonHit",
         "there is no end of a hint \"TopHUDView_collectibleButtonHitEvent\""},
        {"downloads/config/firsttime_events.message", "\"Tournament\"", "\"Turnament\"",
         "there is no symbol \"ScreenTurnament\" in \"tutorial\""},
        {"downloads/config/brisnel_config.message", "0x3f7d3a", "0x3f7d3", "\"0x3f7d3\" is no colour such as 0x3f7d3a"},
        {"downloads/config/brisnel_config.message", "\"s2_soon\" unlockLevel: ", "\"s2_soon\" unlockLevel: 9",
         "there is no level \"9"},
        {"downloads/config/gamble_config.message", "pick2: 50", "pick2: 500", "\"500\" is no number from 1 to 100"},
        {"downloads/config/gamble_config.message", "min: 10", "min: 20", "the part before ends at 10, not 20"},
        {"downloads/config/support_config.message", "help-", "halp-", "there is no page \"halp-en\""},
        {"downloads/config/s1g1m1_atw_standard.message", "numChoices: 15", "numChoices: 16", "15 prizes for 16 items"},
        {"downloads/config/brisnel_config.message", "modes: MATCH", "modes: SURVIVAL",
         "there are no rules \"s1g3m1_atw_strike\""},
        {"machines/prizes.part", "delta: 5", "delta: 0", "\"0\" is no number from 1 on"},
        {"downloads/config/s1g1m1_outcomes.message", "\"s1g1m1\"", "\"s1g2m1\"",
         "\"s1g2m1\" belongs in the file \"s1g2m1_outcomes\""},
        {"downloads/config/s1g1m1_actions.message", "\"s1g1m1_freespins\"", "\"s1g1m1_freespin\"",
         "there is no screen \"s1g1m1_freespin\""},
        {"downloads/config/s1g1m1_outcomes.message", "[1, 25, 1, 15, 27]", "[1, 25, 1, 15]", "4 stops for 5 reels"},
        {"downloads/config/s1g1m1_outcomes.message", "[19, 25, 7, 28, 26]", "[19, 25, 7, 28, 260]",
         "reel 5 has no stop 260"},
        {"machines/s1g1m1.part", "\"5_s01\" symbols: [", "\"5_s01\" symbols: [\"s01\", ", "6 symbols for 5 reels"},
        {"economy.part", "255     100      200", "255     100200", "level 20 gives 100200 top bets"},
        {"downloads/config/age_check_config.message", "minimumAge: 18", "minimumAge: 180",
         "\"180\" is no number from 0 to 21"},
        {"downloads/config/options_config.message", "volume: 0.8", "volume: 8", "\"8\" is no number from 0 to 1"},
        {"downloads/config/new_player.message", "balance: 50", "balance: -50", "\"-50\" is no number from 0 on"},
        {"downloads/config/store_catalogue.message", "morePercent: 25", "morePercent: -25",
         "\"-25\" is no number from 1 to 1000"},
        {"downloads/config/store_catalogue.message", "100105", "100106",
         "there is another offer of \"com.ombrix.mtx.100106\""},
        {"downloads/config/store_catalogue.message", "3600 topBets", "3600 bets",
         "\"3600 bets\" is neither an amount nor a number of top bets"},
        {"downloads/config/store_catalogue.message", "\"660\"", "\"660 topBets\"",
         "\"660 topBets\" is no number from 1 on"},
        {"downloads/config/store_catalogue.message", "\"more_coins\" currency: \"coins\"",
         "\"more_coins\" currency: \"coin\"", "there is no currency of the store \"coin\""},
        {"downloads/config/store_catalogue.message", "fromHour: 2 hours: 1", "fromHour: 2 hours: 5",
         "fromHour and hours don't fit into 4 hours"},
        {"downloads/config/tournaments.message", "players: 60", "players: 60000000",
         "\"60000000\" is no number from 0 to 10000"},
        {"downloads/config/tournaments.message", "minutes: 2880", "minutes: 2881",
         "one ends at 2881, and the next begins at 2880"},
        {"downloads/config/tournaments.message", "minRank: 11", "minRank: 12", "the prize of rank 11 comes next"},
        {"downloads/config/push_messages.message", "SPA_CO", "SPA_OC", "there is no language \"SPA_OC\""},
        {"machines/prizes.part", "betMultiplierAwards: \"coins\"", "betMultiplierAwards: \"coin\"",
         "there is no award \"coin\""},
        {"machines/presentation.part", "\"winHuge\"", "\"winHug\"",
         "machine.pak: there is no picture or symbol \"winHug\" in \"machine\""},
    };
    // What the code defines is listed behind an error.
    std::vector<testing::Matcher<std::string>> expected;
    for (const auto& mistake : mistakes) {
        make(mistake);
        expected.emplace_back(StartsWith(mistake.source + std::string(": ") + mistake.error));
    }
    // The lines change with the content.
    std::vector<std::string> found = errors();
    // Turns "a.message:3: error: there is" into "a.message: there is", which is the form of the
    // expected texts.
    for (std::string& error : found)
        error = std::regex_replace(error, std::regex(":\\d+: error"), "");
    // Pairs errors with mistakes one to one in whatever order, so an error too many fails as well
    // as one too few.
    EXPECT_THAT(found, UnorderedElementsAreArray(expected));
}

TEST_F(ReferencesTest, SaysAtOnceAllThatAMachineNeeds) {
    copyContent();
    // Puts a whole machine before s2_soon. The new text ends with the one it replaces, so that
    // element goes on as before. The mistake has no error of its own, as the loop below looks for
    // several.
    make({"downloads/config/brisnel_config.message", "  transitionElement { id: \"s2_soon\"",
          R"(  slots {
    id: "s2g9m1" unlockLevel: 25 themeColor: "0xb8552a"
    audioPack: "s2g9m1" resourcesPack: "s2g3m1" onEveryMachine
    atwPickerConfig { id: "s2g9m1_atw" modes: SURVIVAL resourcesPack: "s2g3m1" packsOfPicker }
  }
  transitionElement { id: "s2_soon")"});
    const std::vector<std::string> found = errors();
    // One check has to name all of these instead of stopping at the first, and other errors may be
    // there as well. The closing quote is part of what is sought: "s2g9m1" isn't met by
    // "s2g9m1_atw".
    for (const char* missing :
         {"pack \"s2g9m1\"", "screen \"s2g9m1\"", "text outside the packs \"s2g9m1_title\"", "text \"s2g9m1_infoText\"",
          "file \"s2g9m1_math\"", "music \"Music_machine_loop\" in \"s2g9m1\"", "collection \"s2g9m1\"",
          "look of a collection \"s2g9m1\"", "symbol \"_SlotsIcons_s2g9m1\"", "rules \"s2g9m1_atw_strike\"",
          "picture or symbol \"_Lobby_Component_s2g9m1_Main\"", "child \"anchorGame4\""})
        EXPECT_THAT(found, testing::Contains(testing::HasSubstr(missing)));
}
