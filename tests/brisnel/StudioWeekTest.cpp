/*
 * Changes a copy of the game's content while a server is serving it, and checks both a game that
 * was running before and games that start afterwards. The constructor copies sources and packed
 * content into temporary storage and starts the server there; edits go to the sources and reach
 * players only when release() packs them again. start() makes a new game on a named device, and
 * play() drives it. Only one game exists at a time, as program and driver are replaced together.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "brisnel/lobby/LobbySlotEntryView.h"
#include "brisnel/store/purchase/MTXService.h"
#include "packer/Build.h"
#include "packer/Source.h"
#include "platform/TemporaryStorage.h"
#include "server/Release.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"

#include <nlohmann/json.hpp>

#include <regex>

using namespace brisnel;
using nlohmann::json;
using platform::files::Path;

namespace {

/// A studio that changes its content while people play. It goes by what it finds there, which changes each week.
class StudioWeekTest : public testing::Test {
protected:
    StudioWeekTest() {
        using enum std::filesystem::copy_options;
        for (const char* folder : {"../../../content", "../../content"})
            copy(Path(SCRIPTS) / folder, sources, recursive | overwrite_existing);
        // What doesn't change is made already.
        copy(PACKED_CONTENT, packed, recursive | copy_symlinks);
        // Serves the folder that release() writes to, so new content arrives without a restart.
        // The date is fixed before the start because the sale label depends on it.
        server.emplace(packed / "downloads", storage / "server.db");
        server->date().set(saturday);
        port = server->start();
    }

    // ---- The sources

    void edit(const Path& source, const std::string& former, const std::string& now) {
        const std::string text = platform::files::read(sources / source);
        // now is a format string: $1 and $& stand for parts of the match, and a plain dollar has
        // to be doubled. Just the first match changes, and an edit that changes nothing fails the
        // check below.
        const std::string edited =
            std::regex_replace(text, std::regex(former), now, std::regex_constants::format_first_only);
        EXPECT_NE(edited, text) << source;
        platform::files::write(sources / source, edited);
    }
    void append(const Path& source, const std::string& lines) {
        platform::files::write(sources / source, platform::files::read(sources / source) + lines);
    }
    template <class Change>
    void editJson(const Path& source, Change change) {
        json document = json::parse(platform::files::read(sources / source));
        change(document);
        platform::files::write(sources / source, document.dump(1));
    }
    /// Whatever is said there of one machine in a line holds for the other, too.
    void addLines(const Path& source, const std::string& machine, const std::string& added) {
        std::istringstream lines(platform::files::read(sources / source));
        std::string text;
        for (std::string line; std::getline(lines, line);) {
            text += line + '\n';
            if (line.find(machine) != std::string::npos)
                text += std::regex_replace(line, std::regex(machine), added) + '\n';
        }
        platform::files::write(sources / source, text);
    }
    void addMachine(const std::string& machine, const std::string& added);
    void addLanguage(const std::string& name, const std::string& code);
    void release() { EXPECT_EQ(packer::build(sources, packed), std::vector<std::string>()); }

    // ---- The players

    void start(const char* device, const char* language = "en_US.UTF-8") {
        // The old game goes first, the driver before the program that it refers to, so that
        // language and storage don't change under them.
        end();
        setenv("LC_ALL", language, 1);
        // Each device name has a folder of its own, so a new name starts without the progress of
        // the others.
        platform::files::setStorageDirectory(storage / device);
        Options options = drivenGame(port);
        platform::files::setApplicationDirectory(packed / "installed");
        options.profile = Device::Profile::android;
        program.emplace(options);
        driver.emplace(*program);
        play("expect txt_SuiteName");
    }
    void end() {
        driver.reset();
        program.reset();
    }
    void play(const std::string& command, std::source_location line = std::source_location::current()) {
        brisnel::play(*driver, command, line);
    }
    bool isOpen(const std::string& machine) {
        const auto lobby = platform::Shared<sorbel::MainViewManager>()->currentScreenView();
        return lobby && std::ranges::any_of(lobby->getChildViewsByClass<LobbySlotEntryView>(), [&](const auto& entry) {
                   return entry->model().id == machine && entry->isOpen();
               });
    }

    static constexpr const char* saturday = "2026-05-02T10:10";
    // Members go in reverse order: driver, program, server, and last the storage whose files they
    // use.
    const TemporaryStorage storage;
    const Path sources = storage / "content";
    const Path packed = storage / "packed";
    std::optional<server::Server> server;
    int port = 0;
    std::optional<Program> program;
    std::optional<Driver> driver;
};

void StudioWeekTest::addMachine(const std::string& machine, const std::string& added) {
    std::vector<Path> own;
    // Finds the topmost files and folders named after the machine; what lies inside such a folder
    // comes along when that is copied. The list is complete before copying starts, because copies
    // must not turn up during the walk.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources))
        if (entry.path().filename().string().find(machine) != std::string::npos &&
            entry.path().parent_path().string().find(machine) == std::string::npos)
            own.push_back(entry.path().lexically_relative(sources));
    const std::regex name(machine);
    for (const Path& file : own) {
        // Only the found path is renamed. Files within a copied pack keep their names and
        // contents, which is why the cards are edited below.
        const Path copied = std::regex_replace(file.string(), name, added);
        copy(sources / file, sources / copied, std::filesystem::copy_options::recursive);
        if (file.extension() == ".message" || file.extension() == ".part")
            platform::files::write(sources / copied,
                                   std::regex_replace(platform::files::read(sources / file), name, added));
    }

    const Path configurations = "downloads/config", assets = "application/assets";
    std::smatch block;
    const std::string catalogue = platform::files::read(sources / configurations / "brisnel_config.message");
    // Matches up to the first closing brace that is indented by two spaces, so nested blocks stay
    // inside. On failure ASSERT_TRUE leaves this method only, and the test goes on.
    ASSERT_TRUE(
        std::regex_search(catalogue, block, std::regex("  slots \\{\n    id: \"" + machine + "\"[\\s\\S]*?\n  \\}\n")));
    // The new machine goes before s2_soon and takes over its level. $$1 writes a literal $1 into
    // the copied block, which edit() then reads as the captured level: were that 30, the block
    // would say unlockLevel: 30. $& puts the matched text back.
    edit(configurations / "brisnel_config.message", "  transitionElement \\{ id: \"s2_soon\" unlockLevel: (\\d+)",
         std::regex_replace(std::regex_replace(block.str(), name, added), std::regex("unlockLevel: \\d+"),
                            "unlockLevel: $$1") +
             "$&");
    for (const Path& file : {configurations / "nav.message", Path("application/config/localization_base.texts"),
                             assets / "localization.pak/lobby.texts"})
        addLines(file, machine, added);

    // Its cards look like those of the other, and have names of their own.
    std::string cards;
    std::istringstream words(platform::files::read(sources / assets / (machine + "Cards.pak") / "cards.layout"));
    // Takes the rest of the line after collectibles:collection, which lists the cards; without
    // that word no card would be renamed.
    for (std::string word; words >> word;)
        if (word == "collectibles:collection")
            std::getline(words, cards);
    std::istringstream names(cards);
    std::string row = fmt::format("  \"{}\"", added),
                items = fmt::format("slots {{ slotId: \"{0}\" assetPack: \"{0}Cards\" art }}\n", added);
    for (std::string card; names >> card;) {
        const Path pack = assets / (added + "Cards.pak");
        // Layout and drawing must agree on the new name, so a card x becomes x2 in both, and also
        // in the row and items gathered for the configurations.
        edit(pack / "cards.layout", " " + card, " " + card + "2");
        edit(pack / "cards.svg", "<svg id=\"" + card + "\"", "<svg id=\"" + card + "2\"");
        row += fmt::format(" \"{}2\"", card);
        items += fmt::format("items {{ itemId: \"{}2\" assetPack: \"{}Cards\" }}\n", card, added);
    }
    edit(configurations / "collectibles_config.message", "  \"" + machine + "\" .*\n", "$&" + row + "\n");
    append(configurations / "collectibles_ui_config.message", items);

    const auto container = [&](const std::string& symbol, const char* look) {
        return fmt::format("\ncontainer {}\n    s2SlotMachineIcons:{}{}\n", symbol, machine, look);
    };
    append(assets / "s2SlotMachineIcons.pak/machines.layout",
           fmt::format("\ncontainer _MovieClips_Component_{}_BackerOn_mc\n    {}Icon\n", added, machine));
    append(assets / "tournaments.pak/tournaments.layout", container("_SlotsIcons_" + added, "Face"));
    for (const char* part : {"Main", "Bonus"})
        append(assets / "s2.pak/lobby.layout", container("_Lobby_Component_" + added + '_' + part, "Icon"));
    edit(assets / "s2.pak/lobby.layout", "    lobbyHud:friend  lobbyFriend_1_1",
         "    slot  anchorGame4  at=720,3  scale=1.3\n        AnchorComponent  anchorAlignDisplayObject=false\n"
         "    lobbyHud:garland3  componentProgressionContainer4  at=860,-4\n$&");
}

/// English for now, but for the name of a suite.
void StudioWeekTest::addLanguage(const std::string& name, const std::string& code) {
    edit("application/config/localizer.xml", "  </languages>",
         fmt::format("    <language name=\"{}\" languageCode=\"{}\"/>\n$&", name, code));
    edit("application/assets/fonts.pak/brisnel.fonts", "\nlanguages", "$& " + name);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        if (entry.path().extension() != ".texts")
            continue;
        std::string english;
        for (const packer::Line& block : packer::readLines(entry.path()))
            if (std::ranges::count(packer::split(block.text, ' '), "ENG_US") > 0)
                for (const packer::Line& text : block.children)
                    english += "    " + text.text + '\n';
        // Every file of texts gets a block, even an empty one. Only the line of s1_title differs
        // from the English, which lets the last game prove its language by Soldalen.
        append(entry.path().lexically_relative(sources),
               '\n' + name + '\n' + std::regex_replace(english, std::regex("( s1_title +).*"), "$1Soldalen"));
    }
}

} // namespace

TEST_F(StudioWeekTest, WhoPlaysGoesOnAndWhoComesFindsWhatIsNew) {
    const Path catalogue = "downloads/config/brisnel_config.message";
    // Read before the edits, so the ids and the level below come from the content that the phone
    // starts with.
    const server::Release before = server::readRelease(packed / "downloads");
    const auto& machines = before.catalogue.suites[0].slots;
    const std::uint32_t level = machines[3].unlockLevel;
    start("phone");

    editJson("application/store/products.json",
             [&](json& products) { products[before.store.offers[0].product]["price"] = 7.77; });
    // Hour 48 of a 168-hour week counted from the start of Unix time, a Thursday, is Saturday
    // 00:00, and the sale ends on Monday 00:00. At Saturday 10:10 that leaves 37:50, and the 301
    // seconds of the pause take it to just under 37:45, hence the label 37: below.
    append("downloads/config/store_catalogue.message", "sales { id: 'weekend' currency: 'coins' morePercent: 900 "
                                                       "everyHours: 168 fromHour: 48 hours: 48 }\n");
    editJson("application/googlegames/quests.json", [](json& quests) {
        json quest = quests[0];
        quest["id"] = quest["event"] = "spring";
        quest["name"] = "Spring Cleaning";
        quests.insert(quests.begin(), quest);
    });
    // Gives the third machine the level of the fourth. The space after $1 keeps the digits of the
    // level apart from the group number.
    edit(catalogue, "(\"" + machines[2].id + "\" unlockLevel:) \\d+", fmt::format("$1 {}", level));
    edit("application/assets/store.pak/store.svg", "#[0-9A-F]{6}", "#123456");
    addMachine("s2g2m1", "s2g9m1");
    addLanguage("NOR_NO", "nb");
    // The phone is still running here, so it meets the new release in the middle of its game.
    release();

    // The store has the pictures that this game has begun with, and the sale of the whole weekend.
    for (const char* command : {"pause", "advance 301000", "resume", "expect salelabel/label 37:", "tap btn_add"})
        play(command);
    play("expect coins_1");
    EXPECT_TRUE(platform::Shared<MTXService>()->catalog().getProductWithId("coins_1")->onSale());
    play("tap btnClose");
    play("go " + machines[0].id);
    play("expect btn_spin");

    start("tablet");
    play("tap btn_add");
    play("expect coins_1/btnAmt $7.77");
    play("tap btnClose");
    play("gone btnClose");
    // One level short, the machine must stay closed for the same 30,000 that it later gets to
    // open, so closed doesn't just mean late.
    play(fmt::format("level {}", level - 1));
    play("go s1");
    play("advance 30000");
    EXPECT_FALSE(isOpen(machines[2].id)) << "Its garland has fewer stars than levels";
    play(fmt::format("level {}", level));
    play("go s1");
    EXPECT_TRUE(program->loop().runUntil([&] { return isOpen(machines[2].id); }, 30'000));
    // Has to reach the level that s2g9m1 took over from s2_soon.
    play("level 40");
    play("go s2g9m1");
    play("expect btn_spin");
    play("tap btn_spin");
    play("wait MachineEvents_SpinEnded");

    start("other", "nb_NO.UTF-8");
    play("expect txt_SuiteName Soldalen");
    play("tap btn_close");
    play("tap btnAbout");
    play("tap btnTOS");
    play("expect webViewTitle Terms of service");
    // The variable belongs to the process and would reach the tests that follow.
    unsetenv("LC_ALL");
}
