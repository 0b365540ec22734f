/*
 * Measures whether texts stay readable in the fields of the game's layouts, in its different
 * languages, and whether some of them agree with the configurations. The fixture's constructor
 * reads the packs: texts go to the shared TextLocalizer, layouts to _libraries, fonts to
 * BitmapFont, and _places then records which children show which symbol. A test sets the
 * localizer's language, check fills in a text's parameters, and expectReadable multiplies the size
 * in the field by the least scale of the symbols around it. The last test works without the
 * fixture and compares the ids in the sources of the texts.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/NumberUtils.h"
#include "packer/Source.h"
#include "platform/display/BitmapFont.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Device.h"
#include "proto/CollectiblesConfig.h"
#include "proto/TournamentsConfig.h"
#include "sorbel/Languages.h"
#include "sorbel/assets/ZipFile.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/FontsManager.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>
#include <unicode/rbnf.h>

#include <cmath>
#include <fstream>
#include <limits>
#include <regex>

using namespace brisnel;
using platform::files::Path;

namespace {

/// As in "twenty".
std::string spelledOut(std::uint32_t number, const std::string& language) {
    // The rules follow the language code: 20 gives "twenty" for en and "zwanzig" for de.
    UErrorCode problem = U_ZERO_ERROR;
    const icu::RuleBasedNumberFormat format(icu::URBNF_SPELLOUT, icu::Locale(language.c_str()), problem);
    icu::UnicodeString words;
    std::string text;
    return format.format(static_cast<std::int32_t>(number), words).toUTF8String(text);
}

/// The documents of all packs. A layout library is known by its name.
class TextsFitTest : public FeatureFixture {
protected:
    // _deviceLanguage is initialised before this body, so the device already has "ja" when the
    // packs are read. If several packs have the same library, the one read last stays, so
    // downloads win. _places comes at the end, as its nodes point into the documents kept in
    // _libraries.
    TextsFitTest() {
        for (const Path& file : platform::files::list(PACKED_CONTENT "/application/assets"))
            if (file.extension() == ".pak")
                read(file);
        // Former packs lie beside them.
        const auto index = nlohmann::json::parse(platform::files::read(PACKED_CONTENT "/downloads/release.json"));
        for (const nlohmann::json& group : index["DlcIndex"])
            for (const nlohmann::json& pack : group["Package"]["assetPacks"])
                read(Path(PACKED_CONTENT "/downloads") / pack["assetPack"]["src"].get<std::string>());
        for (const auto& [name, document] : _libraries)
            for (const auto& child : document.select_nodes("//child[@reference]")) {
                // Without a library attribute, the child means its own library. In "store", a
                // child with the reference "X" is filed under {"store", "X"}, and with
                // library="common" under {"common", "X"}.
                const char* const other = child.node().attribute("library").value();
                _places.emplace(std::pair(*other ? other : name, child.node().attribute("reference").value()),
                                child.node());
            }
    }

    // The device outlives the fixture, so without this a later test would start with "ja".
    ~TextsFitTest() override { platform::Device::current().language = _deviceLanguage; }

    /// Complains about each text that nobody can read in its field.
    void check(pugi::xml_node library, pugi::xml_node field, const std::string& id) {
        // Plain text that is no id is passed over and not counted. An id in the tables of the
        // tests that the localizer doesn't know is passed over as well.
        if (!_texts.isIDValid(id))
            return;
        std::string text = _texts.getText(id);
        // Each round replaces the first parameter left: "%amount% of %cost%" becomes "100 of
        // %cost%", then "100 of 100". The loop ends because no value from longestFor contains a
        // percent sign. The new string is complete before it is assigned, as found still points
        // into the old one.
        for (std::smatch found; std::regex_search(text, found, std::regex("%(\\w+)%"));)
            text = found.prefix().str() + longestFor(id, found[1]) + found.suffix().str();
        ++_count;
        expectReadable(library, field, text);
    }

    void expectReadable(pugi::xml_node library, pugi::xml_node field, const std::string& text) {
        // 1.8 mm on a phone whose screen is 65 mm high.
        constexpr double smallest = 10.65;
        // The size is in units of the field's symbol, so it counts only after scaling: 20 in a
        // symbol shown at 0.5 is 10 and fails, at 0.6 it is 12 and passes.
        EXPECT_GE(sizeOf(library, field, text) * scaleOf(library, field), smallest)
            << _texts.currentLanguage() << ": \"" << text << "\" in " << library.attribute("name").value() << ' '
            << field.attribute("name").value();
    }

    /// What can stand there at the last level. A parameter can mean something else in one text than in others.
    std::string longestFor(const std::string& id, const std::string& parameter) const {
        // A key is a parameter's name, or a text's id, a space and that name. Values have their
        // separators, since their width is what counts.
        static const std::map<std::string, const char*> longest{
            {"amount", "100"},
            {"paytable_bet amount", "100,000"},
            {"award", "100,000,000"},
            {"combo_spins", "60"},
            {"cost", "100"},
            {"current_count", "10"},
            {"days", "30"},
            {"diamond_cost", "100"},
            {"expandNumSlots", "7"},
            {"highRank", "11"},
            {"hours", "23"},
            {"item", "Diamanten"},
            {"level", "100"},
            {"levels_left", "10"},
            {"login_type", "Facebook"},
            {"lowRank", "20"},
            {"minutes", "59"},
            {"num_packs", "100"},
            {"paylines", "50"},
            {"pickerLevel", "10"},
            {"pickers", "10"},
            {"points", "50"},
            {"rank", "1,000"},
            {"rankValue", "50"},
            {"req_count", "10"},
            {"seconds", "59"},
            {"slot_name", "Butterfly Meadow"},
            {"time", "23:59"},
            {"times", "10"},
            {"totalPicks", "20"},
            {"tournament", "Butterfly Marathon"},
        };
        static const std::set<std::string> experience{"xp_next_level", "lobby_next_level", "max_xp", "max_level"};
        if (experience.contains(id))
            return "27,856,000";
        // The key with the id goes first, or the general one would hide it: amount is "100,000" in
        // paytable_bet and "100" elsewhere.
        for (const std::string& key : {id + ' ' + parameter, parameter})
            if (const auto known = longest.find(key); known != longest.end())
                return known->second;
        // This doesn't stop the test. The empty string still removes the parameter, so the loop in
        // check comes to its end and the other texts are measured too.
        ADD_FAILURE() << fmt::format("The text \"{}\" has %{}%. Add the longest that it can be to longestFor().", id,
                                     parameter);
        return "";
    }

    /// The least that the symbols around it leave of it.
    double scaleOf(pugi::xml_node library, pugi::xml_node symbol) {
        // Goes up from the symbol to the children that show it, and from each to the symbol around
        // it, multiplying the scales. If it is shown at 0.8 and 0.5 in a symbol that is itself
        // shown at 0.5, the products are 0.4 and 0.25, and 0.25 is returned. No symbol may contain
        // itself, or this would not end.
        const auto& [places, end] =
            _places.equal_range({library.attribute("name").value(), symbol.attribute("name").value()});
        // A symbol that no child shows is at the top and keeps the scale 1.
        double least = places == end ? 1 : std::numeric_limits<double>::max();
        for (auto place = places; place != end; ++place) {
            const pugi::xml_node shape = place->second.child("transform");
            // The length of the transformed horizontal unit, so a rotation isn't taken for
            // shrinking: a = 0.6 and b = 0.8 give 1. Without a transform, the defaults 1 and 0
            // give 1 too.
            const double scale = std::hypot(shape.attribute("a").as_double(1), shape.attribute("b").as_double());
            // The root's first child is the library of the place, which can be another than the
            // symbol's. Two levels above the child, past the list of children, is the symbol that
            // holds it.
            least =
                std::min(least, scale * scaleOf(place->second.root().first_child(), place->second.parent().parent()));
        }
        return least;
    }

    static pugi::xml_node fontOf(pugi::xml_node library, pugi::xml_node field) {
        return library.find_child_by_attribute("font", "name", field.attribute("font").value());
    }

    static platform::BitmapFont& lettersOf(pugi::xml_node font) {
        // The layout's font name is only an alias, which the FontsManager turns into the name that
        // BitmapFont knows.
        const auto* letters = sorbel::FontsManager::current()->indirection(font.attribute("fontName").value());
        if (!letters)
            throw std::runtime_error("There is no font " + std::string(font.attribute("fontName").value()));
        return *platform::BitmapFont::named(letters->fontName);
    }

    // An unknown library ends in the same exception as an unknown field: operator[] adds an empty
    // document, and in pugixml a search below a null node gives a null node.
    pugi::xml_node fieldOf(const std::string& library, const std::string& name) {
        const pugi::xml_node field = _libraries[library].first_child().find_child_by_attribute("name", name.c_str());
        if (!field)
            throw std::runtime_error("There is no " + name);
        return field;
    }

    /// In which size the field shows a text.
    static double sizeOf(pugi::xml_node library, pugi::xml_node field, const std::string& text) {
        const pugi::xml_node font = fontOf(library, field);
        return lettersOf(font).sizeIn(field.attribute("width").as_double(), field.attribute("height").as_double(), text,
                                      {.size = font.attribute("size").as_double(), .isAutoScaled = true});
    }

    /// What a button writes on the text "label" of its symbol.
    void checkLabel(pugi::xml_node library, pugi::xml_node label) {
        // From the parameter, two levels up is the button. Its reference leads to its symbol, and
        // the symbol's child "label" leads to the text field, where the parameter's value is
        // checked as the id of a text.
        const pugi::xml_node button = label.parent().parent();
        // The button's symbol can be in another library, and its field and font are then looked up
        // there too. If operator[] has to add an entry, that doesn't disturb the test's loop over
        // the map.
        if (const char* other = button.attribute("library").value(); *other)
            library = _libraries[other].first_child();
        const pugi::xml_node symbol = symbolOf(library, button);
        const pugi::xml_node child = symbol.child("children").find_child_by_attribute("child", "name", "label");
        if (child)
            check(library, symbolOf(library, child), label.attribute("value").value());
    }

    const std::map<std::string, std::string> _languages = contentLanguages();
    /// On such a device, there are letters for all languages.
    const std::string _deviceLanguage = std::exchange(platform::Device::current().language, "ja");
    // By the library's name. The documents own the nodes in _places, so they are declared before
    // it and destroyed after it.
    std::map<std::string, pugi::xml_document> _libraries;
    /// By a symbol's library and name, the children that show it.
    std::multimap<std::pair<std::string, std::string>, pugi::xml_node> _places;
    // Not a copy: after setCurrentLanguage, getText answers in that language, so the tests set it
    // before they call check.
    sorbel::TextLocalizer& _texts = *sorbel::TextLocalizer::current();
    int _count = 0;

private:
    void read(const Path& pack) {
        std::ifstream archive(pack, std::ios::binary);
        for (const sorbel::ZipEntry& entry : sorbel::listZip(archive)) {
            if (pack.filename().string().starts_with("fonts-xdpi") && entry.name.ends_with(".fnt"))
                addFont(sorbel::readZip(archive, entry));
            if (!entry.name.ends_with(".xml"))
                continue;
            pugi::xml_document document = platform::parseXml(sorbel::readZip(archive, entry));
            // Has to come before the move below, which leaves document empty. A file whose root
            // isn't a library gives texts only.
            _texts.registerTextLanguageData(document);
            if (const pugi::xml_node library = document.child("library"))
                _libraries[library.attribute("name").value()] = std::move(document);
        }
    }

    /// Its measures, from the art that is four times as fine. The game itself has no letters of languages that aren't
    /// the player's.
    static void addFont(const std::string& description) {
        const auto texture = create<platform::Texture>(create<platform::Bitmap>(1, 1), 4);
        platform::BitmapFont::add(
            create<platform::BitmapFont>(texture, platform::parseXml(description).document_element()));
    }

    // Looks in the given library only, so the caller has to follow the child's library attribute
    // first. The result is a null node if nothing has that name.
    static pugi::xml_node symbolOf(pugi::xml_node library, pugi::xml_node child) {
        return library.find_child_by_attribute("name", child.attribute("reference").value());
    }
};

} // namespace

// Covers two sources of ids: those that text fields carry themselves, and those that buttons hand
// to the label of their symbol as txtLabel.
TEST_F(TextsFitTest, IntoTheirFieldsInEachLanguage) {
    for (const auto& [language, code] : _languages) {
        _texts.setCurrentLanguage(language);
        for (const auto& [name, document] : _libraries) {
            const pugi::xml_node library = document.first_child();
            for (const pugi::xml_node field : library.children("textField"))
                check(library, field, field.attribute("textString").value());
            for (const auto& label : library.select_nodes("//param[@name='txtLabel']"))
                checkLabel(library, label.node());
        }
    }
    // If the queries matched nothing, all of the above would pass without measuring a single text.
    // The count runs over all languages together.
    EXPECT_GT(_count, 500);
}

/// In place of what the layouts have there.
TEST_F(TextsFitTest, AlsoWhereTheGameWritesThem) {
    const std::tuple<const char*, const char*, std::vector<const char*>> written[] = {
        {"betControls", "experience_txtNextLevel", {"max_level", "max_xp"}},
        {"betControls", "bubble_label", {"machine_next_bet", "mascot_win_1", "mascot_win_2", "mascot_win_3"}},
        {"betControls", "stopButton_label", {"machine_auto_spin"}},
        {"lobbyHud", "playerLevel_txtNextLevel", {"max_level", "max_xp"}},
        {"popupsTournaments", "end_info", {"tournament_missed_info", "tournament_place_info", "tournament_late_info"}},
        {"store", "ComponentOffer_labelText", {"store_best_value"}},
        {"tournaments", "PanelTrnMenu_ComponentTrnNoEntry", {"tournaments_awaited", "tournaments_unreachable"}},
        {"tournamentsHud", "_Components_Component_Prize_txtPlace", {"tournaments_prizeTable_ranking"}},
        {"tournamentsHud", "timer_txt_Timer", {"tournaments_timer_more_than_a_day"}},
    };
    // At the last levels.
    constexpr std::tuple<const char*, const char*, const char*> fullNumbers[] = {
        {"betControls", "experience_txt_XPLevelAmt", "69,640,000"},
        {"payTable", "pays_txtAmtA1", "14,000,000"},
        {"tournamentsHud", "body_txtPrizeAmount", "@ 28,000,000"},
        {"tournamentsHud", "_Components_Component_Prize_txtPrize", "@ 28,000,000"},
    };
    for (const auto& [language, code] : _languages) {
        _texts.setCurrentLanguage(language);
        for (const auto& [library, name, ids] : written)
            for (const char* id : ids)
                check(_libraries[library].first_child(), fieldOf(library, name), id);
        expectReadable(_libraries["tournamentsHud"].first_child(), fieldOf("tournamentsHud", "player_txt_pointsAmount"),
                       BigNumberFormatter::format(999'999));
        for (const auto& [library, name, number] : fullNumbers)
            expectReadable(_libraries[library].first_child(), fieldOf(library, name), number);
    }
}

TEST_F(TextsFitTest, AlsoTheStoriesOfQuests) {
    // The tests have quests of their own.
    const auto parse = [](const char* file) {
        return nlohmann::json::parse(platform::files::read(Path(SCRIPTS) / "../../../content/application" / file));
    };
    const nlohmann::json translations = parse("config/translations.json");
    for (const nlohmann::json& quest : parse("googlegames/quests.json")) {
        // The English description is also the key of its translations. A language without an
        // entry, as English itself, falls back to the description, while a quest that has no key
        // there makes at() throw.
        const std::string written = quest.at("description");
        for (const auto& [language, code] : _languages)
            for (const char* name : {"task", "missed", "story"})
                expectReadable(_libraries["popupsQuests"].first_child(),
                               fieldOf("popupsQuests", name + std::string("_labelQuestDescription")),
                               translations.at(written).value(code, written));
    }
}

/// Below it is the button.
TEST_F(TextsFitTest, ThanksForAPurchaseTakeOneLine) {
    const pugi::xml_node store = _libraries["store"].first_child();
    const pugi::xml_node field = fieldOf("store", "ScreenPurchaseConfirmation_labelSubtitle");
    const pugi::xml_node font = fontOf(store, field);
    const auto heightOf = [&](const std::string& text) {
        return lettersOf(font).heightOf(text, field.attribute("width").as_double(), font.attribute("size").as_double());
    };
    for (const auto& [language, code] : _languages) {
        _texts.setCurrentLanguage(language);
        for (const char* currency : {"coins", "diamonds"}) {
            const std::string text = std::regex_replace(_texts.getTextRaw("purchase_complete_message"),
                                                        std::regex("%item%"), _texts.getText(currency));
            // One letter takes one line, so a text of the same height takes one too. The heights
            // are those at the font's full size, without auto scaling, so a long text can't pass
            // by being shrunk.
            EXPECT_EQ(heightOf(text), heightOf("A")) << text;
        }
    }
}

/// Of who has played for years.
TEST_F(TextsFitTest, SumsOfCoinsCanBeReadWithTwelveDigits) {
    constexpr std::pair<const char*, const char*> sums[] = {
        {"globalHud", "wallets_txt_Currency_Primary"},
        {"betControls", "winBox_txtLastWinAmt"},
        {"machine", "prize_txtAmount"},
        {"freeSpins", "resultsPanel_labelCoinAmt"},
        {"gamble", "amounts_labelWinningsAmount"},
        {"gamble", "amounts_labelLowriskAmount"},
        {"gamble", "amounts_labelHighriskAmount"},
        {"gamble", "floatingCoins_txtCoinAmt"},
        {"atwPicker", "total_txt"},
        {"atwPicker", "_Rewards_Rewards_coins_txt"},
        {"rainMoney", "_Panels_PanelHUDWinnings_txtCurrencyPrimaryAmt"},
        {"rainMoney", "ScreenBonusRainingMoneyResults_txtRewardCoins"},
        {"store", "ComponentOffer_labelAmt"},
        {"store", "ScreenPurchaseConfirmation_labelAmt"},
        {"popupsLevelUp", "_Container_ItemsUnlocked_CurrencyAward_labelAmount"},
        {"popupsTournaments", "_Rewards_Rewards_coins_txt"},
        {"popupsQuests", "task_labelRewardAmt"},
        {"collectibles", "PanelCollectibles_txtRewardCoin"},
        {"collectibles", "_Components_ComponentRewardCoinsAnim_rewardAmt"},
        {"timedBonus", "floatingCoins_txtCoinAmt"},
        {"login", "game_labelCoins"},
        {"login", "PanelSuccess_labelReward"},
    };
    // The sum is written the same in each language, so one pass is enough.
    for (const auto& [library, name] : sums)
        expectReadable(_libraries[library].first_child(), fieldOf(library, name), "999,999,999,999");
}

/// What a text says of a rule has to be so.
TEST_F(TextsFitTest, NameTheNumbersThatTheConfigurationsHave) {
    const server::Release release = server::readRelease(PACKED_CONTENT "/downloads");
    // The tests have tournaments of their own.
    const Path tournaments = Path(SCRIPTS) / "../../../content/downloads/config/tournaments.message";
    const auto plan = proto::parse<proto::TournamentsConfig>(platform::files::read(tournaments), tournaments.string());
    // Takes the prizes to be in the order of their ranks: if they reach to the ranks 1, 5 and 20,
    // there are 20 winners.
    const std::uint32_t winners = plan.series.front().prizes.back().maxRank;
    const auto albums = proto::read<proto::CollectiblesConfig>(release.files.at("collectibles_config").bytes);
    const auto cards = static_cast<std::uint32_t>(albums.slotConfigs.front().setConfig.front().reqs.size());

    for (const auto& [id, number] :
         {std::pair("tournaments_about_3", winners), {"tutorial_tournament", winners}, {"tutorial_album_body", cards}})
        for (const auto& [language, code] : _languages) {
            _texts.setCurrentLanguage(language);
            std::string text = _texts.getText(id);
            // The number can begin a sentence, as in "Twenty players", while the spelled-out word
            // is in lower case. The parameter is unsigned because tolower is undefined for
            // negative values, which bytes of UTF-8 can be as char.
            std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
            EXPECT_THAT(text, testing::AnyOf(testing::HasSubstr(std::to_string(number)),
                                             testing::HasSubstr(spelledOut(number, code))));
        }
}

/// Also the alerts that come before any pack: nobody is to read half a game in another language.
TEST(TextsTest, EachLanguageOfTheGameHasEachText) {
    std::map<std::string, std::set<std::string>> idsByLanguage;
    std::set<std::string> ids;
    for (const auto& source : std::filesystem::recursive_directory_iterator(Path(SCRIPTS) / "../../../content")) {
        if (source.path().extension() != ".texts")
            continue;
        // The head of a block lists languages, and each line below it begins with an id. A block
        // "en de" with the line "yes Yes" adds "yes" to both languages.
        for (const packer::Line& block : packer::readLines(source.path()))
            for (const packer::Line& text : block.children) {
                const std::string id = packer::split(text.text, ' ').front();
                ids.insert(id);
                for (const std::string& language : packer::split(block.text, ' '))
                    idsByLanguage[language].insert(id);
            }
    }
    EXPECT_GT(ids.size(), 300u);
    // An id that only one language has is in ids as well, so all the others fail. The languages
    // are those that the blocks name.
    for (const auto& [language, known] : idsByLanguage)
        EXPECT_EQ(known, ids) << language;
}
