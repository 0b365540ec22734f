/*
 * Checks configuration files against each other and against what the packs and the code define,
 * and returns whatever doesn't fit as a list of errors. Each file is flattened into values that
 * carry the way to their field, their text and their place. One table says what the values of a
 * field mean, another within which numbers they have to lie. Check::run goes through the meanings
 * in turn and hands each step the matching values of one file at a time. Definitions are gathered
 * from all files before anything is looked up. Boards and machines of the catalogue are compared
 * with the packs last.
 */
#include "packer/References.h"

#include "packer/Values.h"
#include "proto/ATWPickerModes.h"
#include "proto/BrisnelConfig.h"
#include "proto/MachineMode.h"
#include "proto/Reward.h"
#include "proto/Ride.h"
#include "proto/StoreConfig.h"
#include "proto/TournamentsConfig.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <limits>
#include <ranges>

namespace packer {

namespace {

using Value = proto::SourceValue;

// A meaning takes effect through its line in Check::run, which ties it to a method. A rule whose
// meaning has no such line would be passed over without a word.
enum class Means {
    /// The value is the name of something that is described there. Nothing else of its kind in the file has it.
    definition,
    /// Something of that name has to be defined anywhere.
    reference,
    /// Something of that name has to be defined in the same file.
    member,
    /// The file is called after the value.
    ofFile,
    /// A page of ours has to be there.
    page,
    /// The values of the list count up from 1, without a gap.
    count,
    /// The values of the file never fall.
    rising,
    /// They begin with 1, too.
    order,
    /// The value is more than 0, and can be a number of top bets.
    amount,
    /// The value is the name of a symbol. The kind is the pack that has it.
    symbol,
    /// The values of the list say how likely each is, so one of them has to be more than 0.
    weight,
    /// The value is written as "0x3f7d3a".
    color,
    /// The values are where parts begin and end, which cover all from 0 to 100 percent.
    parts,
    /// As many prizes have to be set out as there are items to pick.
    prizes,
    /// A spin of the machine that the file belongs to stops there: once on each reel.
    stops,
    /// The values of a list are symbols of one reel each.
    combination,
    /// What the levels give is worth no fortune of bets.
    gifts,
    /// The values are the properties of actions. A popup that one names has to be there, with its text.
    popup,
    /// The values are the ids of sales. Each is over before it comes back.
    sales,
    /// The values are the ids of series of tournaments. Each tournament is over before the next one begins.
    series,
    /// The values are where the prizes of tournaments begin: each where the one before ends. They aren't more than all.
    ranks
};

/// What may refer to what.
struct Rule {
    /// The way to a field. A star stands for any part of it.
    std::string_view field;
    Means means;
    /// Such as "machine". Packs, files and texts have their names, too, and "code.names" lists what the code defines.
    std::string_view kind = "value";
    /// What is looked for, with the value in the place of "$".
    std::string_view pattern = "$";

    // Puts the value in the place of the first "$": with the pattern "$_title", the value "farm"
    // gives "farm_title". Each pattern needs a "$", since replace() throws when find() has found
    // none. Definitions don't come through here: they enter the value as it is written, whatever
    // the pattern says.
    std::string nameFor(const Value& value) const {
        std::string name(pattern);
        return name.replace(name.find('$'), 1, value.text);
    }
};

using enum Means;
// A field may have several rules, one for each demand, and each of them is applied on its own. A
// star can bring different fields together: "BrisnelConfig.suites.*unlockLevel" takes the levels
// of suites and of their slots as one sequence, in the order of the file, and that sequence as a
// whole mustn't fall. A kind is only a string that has to be spelled alike where it is defined and
// where it is referred to; with a misspelled one, every reference fails.
constexpr Rule rules[]{
    // The catalogue.
    {"BrisnelConfig.xpLevels.level", count},
    {"BrisnelConfig.xpLevels.level", definition, "level"},
    {"BrisnelConfig.xpLevels.xpToNextLevel", amount},
    {"BrisnelConfig.xpLevels.xpToNextLevel", rising},
    {"BrisnelConfig.*", gifts},
    // Players' progress is kept by them.
    {"BrisnelConfig.*.id", definition, "id"},
    {"BrisnelConfig.suites.id", definition, "suite"},
    {"BrisnelConfig.suites.id", reference, "screen"},
    {"BrisnelConfig.suites.id", reference, "text outside the packs", "$_title"},
    {"BrisnelConfig.suites.id", reference, "pack"},
    {"BrisnelConfig.suites.id", reference, "pack", "$SlotMachineIcons"},
    {"BrisnelConfig.topBets.level", order},
    {"BrisnelConfig.topBets.coins", rising},
    {"BrisnelConfig.suites.*unlockLevel", order},
    {"BrisnelConfig.suites.*unlockLevel", reference, "level"},
    {"BrisnelConfig.suites.slots.id", definition, "machine"},
    {"BrisnelConfig.suites.slots.id", reference, "screen"},
    {"BrisnelConfig.suites.slots.id", reference, "text outside the packs", "$_title"},
    {"BrisnelConfig.suites.slots.id", reference, "text", "$_infoText"},
    {"BrisnelConfig.suites.slots.id", reference, "text", "$_loading_1"},
    {"BrisnelConfig.suites.slots.id", symbol, "tournaments", "_SlotsIcons_$"},
    {"BrisnelConfig.suites.slots.id", reference, "collection"},
    {"BrisnelConfig.suites.slots.id", reference, "look of a collection"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_math"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_outcomes"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_reels"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_actions"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_paytable"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "brisnel-feed-slot-$"},
    {"*.themeColor", color},
    {"*.freeSpinType", reference, "way into free spins"},
    {"*.freespinSlotConfig.id", reference, "screen"},
    {"*.freespinSlotConfig.id", reference, "file", "$_math"},
    {"*.freespinSlotConfig.id", reference, "file", "$_outcomes"},
    {"*.freespinSlotConfig.id", reference, "file", "$_reels"},
    {"*.freespinSlotConfig.id", reference, "file", "$_actions"},
    {"*.rainingMoneyConfig.id", reference, "screen"},
    {"*.rainingMoneyConfig.id", reference, "file", "$_picker"},
    {"*.rainingMoneyConfig.id", reference, "file", "$_picker_ui"},
    {"*.atwPickerConfig.id", reference, "screen"},
    {"*.atwPickerConfig.id", reference, "file", "$_ui"},
    {"*.transitionElement.id", reference, "text"},
    {"*.audioPack", reference, "pack"},
    {"*.resourcesPack", reference, "pack"},
    {"*.betcontrolsPack", reference, "pack"},
    {"*.layoutPack", reference, "pack"},
    {"*.bonusPanelsPack", reference, "pack"},
    {"*.collectionsPack", reference, "pack"},
    {"*.avatarPack", reference, "pack"},
    {"*.cachedResources", reference, "pack"},
    {"*.dlcResources.name", reference, "pack"},
    {"*.globalResourceFiles.name", reference, "pack"},
    {"*.suite1ResourceFiles.name", reference, "pack"},
    {"*.dlcResources.type", reference, "kind of download"},
    {"*.globalResourceFiles.type", reference, "kind of download"},
    {"*.suite1ResourceFiles.type", reference, "kind of download"},

    // The screens.
    {"*.templateKeys.key", definition, "screen"},
    {"*.templateKeys.content", reference, "class"},
    {"*.templateKeys.ui", reference, "class"},
    {"*.templateKeys.loader", reference, "class"},
    {"NavigationContextConfig.home", reference, "screen"},
    {"MachineLobbyConfig.locationIds", reference, "suite"},

    // Machines.
    {"MachineModeDescription.id", ofFile, "file", "$_math"},
    {"OutcomeMapping.id", ofFile, "file", "$_outcomes"},
    {"*.symbolSet.id", definition, "symbol"},
    {"*.symbolSet.substitutions", member, "symbol"},
    {"*.strip.symbolId", member, "symbol"},
    {"*.strip.weight", weight},
    {"*.reels.windowIds", definition, "window"},
    {"*.patterns.id", definition, "pattern"},
    {"*.patterns.windowIds", member, "window"},
    {"*.symbolCombos.id", definition, "combination"},
    {"*.symbolCombos.symbols", member, "symbol"},
    {"*.symbolCombos.symbols", combination},
    {"*.evaluation.patterns", member, "pattern"},
    {"*.paysPage.symbolComboIds", reference, "combination"},
    {"*.symbolIds", reference, "symbol"},
    {"*.textId", reference, "text"},
    {"*.prePatternActions.name", reference, "class"},
    {"*.patternActions.name", reference, "class"},
    {"*.postPatternActions.name", reference, "class"},
    {"*.properties.name", reference, "property"},
    {"ResultActions.*.value", popup},
    {"*.properties.library.value", reference, "pack"},
    {"*.properties.freeSpinMode.value", reference, "screen"},
    {"*.properties.freeSpinPopupMode.value", reference, "way into free spins"},
    {"*.betMultiplierAwards.type", reference, "award"},
    {"*.tallSymbols", reference, "symbol"},
    {"*.pickers.weight", weight},
    {"PickerConfig.*Ids", reference, "award"},
    {"PickerConfig.betMultiplierAwards", reference, "award"},
    {"PickerConfig.retryCost.costType", reference, "award"},
    {"PickerConfig.pickerLevels.*", prizes},
    {"PickerUIConfig.mode.modeName", reference, "way to pick"},
    {"*.awardAction.assetName", reference, "sound"},
    {"*.mrQuandrelConfig.pack", reference, "pack"},
    {"*.mrQuandrelConfig.name", symbol, "rainMoney"},
    {"GambleConfig.buckets.m*", parts},

    // What can be won.
    {"*.awardId", reference, "award"},
    {"*.award.name", reference, "award"},
    {"*.coins.value", amount},
    {"*.xp.value", amount},
    {"*.award.collectible.value", reference, "item"},
    {"*.currencyType", reference, "currency"},

    // Rides.
    {"OutcomeMapping.outcomes.type", definition, "outcome"},
    {"OutcomeMapping.outcomes.outcomes.reelPositions", stops},
    {"RideConfig.id", definition, "ride"},
    {"RideConfig.id", ofFile, "file", "$_config"},
    {"RideConfig.phases.id", definition, "phase"},
    {"RideConfig.phaseSequence", member, "phase"},
    {"RideConfig.phases.outcomeSequences", reference, "outcome"},
    {"OutcomeEventMappings.mappings.eventType", reference, "start of a ride"},
    {"OutcomeEventMappings.mappings.rideId", reference, "ride"},

    // Collections, and the timed bonus.
    {"*.minorConfig.levelConfig.level", order},
    {"CollectiblesConfig.cardConfigs.cardId", definition, "card"},
    {"CollectiblesConfig.slotConfigs.slotId", definition, "collection"},
    {"CollectiblesConfig.slotConfigs.slotId", reference, "machine"},
    {"CollectiblesConfig.slotConfigs.awards.cardId", reference, "card"},
    {"CollectiblesConfig.slotConfigs.packConfigs.weight", weight},
    {"*.reqs.collectibleId", reference, "item"},
    {"CollectiblesUIConfig.slots.slotId", reference, "collection"},
    {"CollectiblesUIConfig.slots.slotId", definition, "look of a collection"},
    {"CollectiblesUIConfig.items.itemId", definition, "item"},
    {"*.assetPack", reference, "pack"},

    // What players meet for the first time, achieve and are asked for.
    {"*.enumMap.enumValue", definition, "number"},
    {"*.enumMap.eventType", definition, "first time"},
    {"FirstTimeConfig.events.type", reference, "first time"},
    {"*.results.resultType", reference, "result of a first time"},
    {"*.results.dialog.data", symbol, "tutorial", "Screen$"},
    {"*.results.genericDialog.data", reference, "text", "$_title"},
    {"*.results.genericDialog.data", reference, "text", "$_body"},
    {"*.results.goto.data", reference, "first time"},
    {"*.results.until.data", reference, "end of a hint"},
    {"*.results.ride.data", reference, "start of a ride"},
    {"AchievementConfig.achievements.id", definition, "achievement"},
    {"AchievementConfig.achievements.achievementType", reference, "kind of achievement"},
    {"achievements.id", definition, "registered achievement"},
    {"achievements*{}", reference, "setting"},
    {"*.googlePlayIdNA", reference, "registered achievement"},
    {"*.googlePlayIdROW", reference, "registered achievement"},
    {"*.slotOfInterest", reference, "machine"},
    {"*.fanPages.pageId", reference, "file", "en-$"},
    {"*.url", page},
    {"*Url", page},
    {"pages*{}", reference, "setting"},
    {"quests*{}", reference, "setting"},
    {"quests.id", definition, "quest"},
    {"quests.event", definition, "event of a quest"},
    {"quests.reward.conditions.type", reference, "condition"},
    {"quests.reward.updateCondition", reference, "condition"},
    {"quests.reward.conditions.slot.value", reference, "machine"},
    {"quests.reward.conditions.minigame.value", reference, "bonus game"},
    {"quests.reward.conditions.quest_completed.value", reference, "quest"},
    {"quests.target", amount},
    {"quests.reward.iconName", symbol, "questIcons"},
    {"quests.reward.rewards.type", reference, "reward of a quest"},
    {"quests.reward.rewards.collectible_pack.value", reference, "machine"},

    {"PushMessagesConfig.messages.name", reference, "push message"},
    {"PushMessagesConfig.messages.translations.language", reference, "language"},

    // The store and the tournaments.
    {"products{}", definition, "product"},
    {"products.*{}", reference, "setting"},
    {"StoreConfig.offers.id", definition, "offer"},
    {"StoreConfig.offers.id", symbol, "store", "_Components_$"},
    {"StoreConfig.offers.product", reference, "product"},
    {"StoreConfig.offers.product", definition, "offer of"},
    {"StoreConfig.offers.highlight", reference, "text"},
    {"StoreConfig.sales.id", definition, "sale"},
    {"StoreConfig.sales.id", sales},
    {"StoreConfig.*.currency", reference, "currency of the store"},
    {"TournamentsConfig.series.id", definition, "series"},
    {"TournamentsConfig.series.id", reference, "text", "tournament_$"},
    {"TournamentsConfig.series.id", series},
    {"TournamentsConfig.series.slots", reference, "machine"},
    {"TournamentsConfig.series.people", reference, "file"},
    {"TournamentsConfig.series.prizes.minRank", ranks},
};

constexpr double infinity = std::numeric_limits<double>::infinity();
/// Of hours or minutes, after which something comes back.
constexpr double longest = 1'000'000;

/// Between which a number makes sense.
struct Limits {
    // Matched by isFor, as the field of a rule is, so one star is possible here too.
    std::string_view field;
    // Both bounds belong to the range: with 0 and 21, "0" and "21" pass.
    double lowest;
    // Without an upper bound, the error reads "from 1 on" instead of "from 1 to 100".
    double highest = infinity;
};

// Each line is tried on every value, so a field that fits two lines has to satisfy both. Only
// values that are in a file are looked at: a limit doesn't demand that the field is there.
constexpr Limits limits[]{
    {"AgeCheckConfig.minimumAge", 0, 21},
    {"BasePlayer.wallets.balance", 0},
    {"CollectionsConfig.minorConfig.harvestDuration", 1},
    {"CollectiblesConfig.slotConfigs.setConfig.costToComplete", 1},
    {"CollectiblesConfig.slotConfigs.setConfig.reqs.count", 1},
    {"OptionsConfig.volume", 0, 1},
    {"RideConfig.triggerProbability", 0, 100},
    {"ReelConfigs.reelConfig.*Time", 0, 10},
    {"*.rounds.pick2", 1, 100},
    {"*.rounds.pick4", 1, 100},
    {"*.picksAvailable", 1},
    {"*.retryCost.delta", 1},
    {"*.award.delta", 1},
    {"*.awards.delta", 0},
    {"*.diamonds.value", 1},
    {"quests.days", 1},
    {"quests.reward.conditions.win_streak.value", 1},
    {"quests.reward.conditions.payline_simultaneous_win.value", 1},
    {"quests.reward.conditions.tournament_rank.value", 1},
    {"quests.reward.rewards.collection_frequency.value", 1},
    {"quests.reward.rewards.collection_frequency_end_time.value", 1},
    {"products.*.price", 0.01},
    {"StoreConfig.offers.percentFree", 0, 1000},
    {"StoreConfig.sales.morePercent", 1, 1000},
    {"StoreConfig.sales.everyHours", 1, longest},
    {"StoreConfig.sales.fromHour", 0},
    {"StoreConfig.sales.hours", 1},
    {"TournamentsConfig.series.everyMinutes", 1, longest},
    {"TournamentsConfig.series.minutes", 1},
    {"TournamentsConfig.series.players", 0, 10'000},
    {"TournamentsConfig.series.betsInPool", 0, 1},
    {"TournamentsConfig.series.prizes.share", 0, 1},
};

// Compares the whole way when there is no star. Otherwise the way has to begin with what is before
// the star and end with what is after it, and the star may stand for nothing, or for several parts
// with their dots. Only the first star counts; a second one would be taken literally.
bool isFor(std::string_view pattern, std::string_view field) {
    const size_t star = pattern.find('*');
    if (star == std::string_view::npos)
        return field == pattern;
    const std::string_view end = pattern.substr(star + 1);
    // The length keeps beginning and end from sharing characters. For "a.*.b", the way "a.b"
    // begins with "a." and ends with ".b", but has 3 characters where 4 are needed, so it doesn't
    // match.
    return field.size() >= star + end.size() && field.starts_with(pattern.substr(0, star)) && field.ends_with(end);
}

// Text that is no number is outside of any limits, so checkLimits reports it like a number that is
// too high or too low.
bool isWithin(const Limits& limits, const std::string& text) {
    const std::optional<double> number = toNumber(text);
    return number && *number >= limits.lowest && *number <= limits.highest;
}

using Values = std::vector<Value>;

/// What a message says behind a name goes by that, as it does in JSON behind a type: "award.coins.value".
void add(Values& values, Value value) {
    // The field that holds the name, and the one that is renamed after it.
    constexpr std::pair<std::string_view, std::string_view> pairs[]{
        {".name", ".value"}, {".currency", ".value"}, {".resultType", ".data"}};
    for (const auto& [name, behind] : pairs) {
        // The way without its last part, which both fields have to share. If "x.award.name" is
        // "coins", the "x.award.value" right behind it becomes "x.award.coins.value", which the
        // rule for "*.coins.value" then finds.
        const std::string message = value.field.substr(0, value.field.rfind('.'));
        // Only the value directly before is compared, so a name has to be written immediately
        // ahead of what it describes. With another field in between, the way stays as it is, and
        // rules that contain the name don't match.
        if (value.field.ends_with(behind) && !values.empty() && values.back().field == message + std::string(name))
            value.field.insert(message.size(), '.' + values.back().text);
    }
    values.push_back(std::move(value));
}

// Files with other extensions give no values. They still become a File, and their names still
// count when a rule asks for a file.
Values valuesOf(const std::filesystem::path& source) {
    Values values;
    if (source.extension() == ".message")
        proto::encodeSource(readFile(source), source.string(), [&](const Value& value) { add(values, value); });
    else if (source.extension() == ".json")
        values = jsonValues(source, readFile(source));
    // The values are in the order in which they were read. The steps that compare neighbours, or
    // walk along a parsed message, depend on that.
    return values;
}

/// What has a name, by its kind.
using Names = std::map<std::string, std::set<std::string>>;

/// A configuration, with the names that it defines.
struct File {
    // The members below are made from this one when only a source is given, so it has to stay
    // first: members are initialized in the order of their declaration.
    std::filesystem::path source;
    std::string name = source.stem();
    Values values = valuesOf(source);
    Names names = {};

    // Reads the file again, as a typed message. The flat values have the lines for the errors, but
    // don't show where one message ends and the next begins, so some steps need both.
    template <class T>
    T parse() const {
        return proto::parse<T>(readFile(source), source.string());
    }
};

// Good for one run, as names and errors pile up in it. The content is kept by reference and has to
// outlive the object.
class Check {
public:
    explicit Check(const Content& content);

    void run();
    // In the order in which they were found, each text once.
    std::vector<std::string> errors;

private:
    /// Checks what a rule says of a file that has values which it is for: these.
    using Step = void (Check::*)(const Rule& rule, const Values& values);
    // Calls the step once for each rule of that meaning and each file with matching values.
    void forEachFile(Means means, Step step);
    void define(const Rule& rule, const Values& values);
    void lookUp(const Rule& rule, const Values& values);
    void compareName(const Rule& rule, const Values& values);
    void findPages(const Rule&, const Values& values);
    void count(const Rule&, const Values& values);
    void rise(const Rule&, const Values& values);
    void order(const Rule& rule, const Values& values);
    void measure(const Rule&, const Values& values);
    void findSymbols(const Rule& rule, const Values& values);
    void weigh(const Rule&, const Values& values);
    void readColors(const Rule&, const Values& values);
    void fitParts(const Rule&, const Values& values);
    void countPrizes(const Rule&, const Values& values);
    void fitStops(const Rule&, const Values& values);
    void fitCombinations(const Rule&, const Values& values);
    void compareGifts(const Rule&, const Values& values);
    void findPopups(const Rule&, const Values& values);
    void fitSales(const Rule&, const Values& values);
    void fitTournaments(const Rule&, const Values& values);
    void fitRanks(const Rule&, const Values& values);
    // Gives an empty list when there is no file of that name, or no strip in it.
    std::vector<int> reelsOf(const std::string& math) const;
    void checkLimits();
    void checkMachines();
    void checkBoard(const proto::SuiteConfig& suite);
    void checkMachine(const std::string& suite, const proto::SlotConfig& machine, const Values& catalogue);
    void expect(const std::string& pack, const std::string& symbol, const std::string& child = "");
    void fail(const Value& value, const std::string& problem);
    void tell(const std::string& error);

    const Content& _content;
    // Filled by the constructor and not resized afterwards, so that _file can point into it.
    std::vector<File> _files;
    /// The one that is being checked.
    File* _file = nullptr;
    // The names of all files, packs and texts together, while File::names has those of one file.
    // References are looked up here, members there.
    Names _names;
};

// Starts from a copy of the names that the code defines, and adds those of packs, texts, sounds,
// languages and files. What the files define inside comes later, in run().
Check::Check(const Content& content) : _content(content), _names(content.definedByCode()) {
    for (const auto& [name, pack] : content.packs()) {
        _names["pack"].insert(name);
        for (const auto& [id, place] : pack->texts())
            _names["text"].insert(id);
        for (const auto& [id, place] : pack->sounds())
            _names["sound"].insert(id);
    }
    // This replaces the set instead of adding to it, so "language" is exactly what the content
    // lists.
    _names["language"] = content.languages();
    for (const auto& [id, place] : content.looseTexts()) {
        _names["text"].insert(id);
        // A loose text goes by two kinds. Any text satisfies a rule for "text", but a rule for
        // "text outside the packs" isn't satisfied by one that is only in a pack.
        _names["text outside the packs"].insert(id);
    }
    for (const auto& source : content.looseSources()) {
        // The name is without its extension, as in File::name, and that is how rules such as
        // "$_math" refer to it.
        _names["file"].insert(source.stem());
        _files.push_back({source});
    }
}

void Check::run() {
    // This has to be first: it goes through all files before the next line begins, so a reference
    // may point to a file that comes later in the list. None of the other steps adds names. The
    // meanings are written with "Means::" because methods such as count and order hide the
    // enumerators of the same name inside the class.
    forEachFile(Means::definition, &Check::define);
    forEachFile(Means::reference, &Check::lookUp);
    forEachFile(Means::member, &Check::lookUp);
    forEachFile(Means::ofFile, &Check::compareName);
    forEachFile(Means::page, &Check::findPages);
    forEachFile(Means::count, &Check::count);
    forEachFile(Means::rising, &Check::rise);
    forEachFile(Means::order, &Check::order);
    forEachFile(Means::amount, &Check::measure);
    forEachFile(Means::symbol, &Check::findSymbols);
    forEachFile(Means::weight, &Check::weigh);
    forEachFile(Means::color, &Check::readColors);
    forEachFile(Means::parts, &Check::fitParts);
    forEachFile(Means::prizes, &Check::countPrizes);
    forEachFile(Means::stops, &Check::fitStops);
    forEachFile(Means::combination, &Check::fitCombinations);
    forEachFile(Means::gifts, &Check::compareGifts);
    forEachFile(Means::popup, &Check::findPopups);
    forEachFile(Means::sales, &Check::fitSales);
    forEachFile(Means::series, &Check::fitTournaments);
    forEachFile(Means::ranks, &Check::fitRanks);
    checkLimits();
    checkMachines();
}

void Check::forEachFile(Means means, Step step) {
    for (const Rule& rule : rules)
        for (File& file : _files) {
            if (rule.means != means)
                continue;
            // The values keep the order of the file. Each rule gets its own selection, so two
            // rules for one field don't see each other's values.
            Values values;
            std::ranges::copy_if(file.values, std::back_inserter(values),
                                 [&](const Value& value) { return isFor(rule.field, value.field); });
            _file = &file;
            // A step can rely on at least one value, and some use front() or back() without
            // asking. It also means that a rule says nothing of a file in which its field doesn't
            // occur.
            if (!values.empty())
                (this->*step)(rule, values);
        }
}

// Reports a name that the same rule meets twice in one file, at its second place. The same name in
// two files is no error: both files have it, and the common set holds it once.
void Check::define(const Rule& rule, const Values& values) {
    std::set<std::string> ofFile;
    for (const Value& value : values)
        if (!ofFile.insert(value.text).second)
            fail(value, fmt::format("there is another {} \"{}\"", rule.kind, value.text));
    // The file's own names have to be copied before the next line, because merge() moves the
    // entries out of the set.
    _file->names[std::string(rule.kind)].insert(ofFile.begin(), ofFile.end());
    _names[std::string(rule.kind)].merge(ofFile);
}

// Serves references and members alike, which differ only in the set that is searched: that of all
// files, or that of the current one. A symbol that only another machine's file defines is
// therefore missing for a member, but found for a reference.
void Check::lookUp(const Rule& rule, const Values& values) {
    Names& names = rule.means == Means::member ? _file->names : _names;
    // If the code itself defines names of this kind, the error lists them all, as the right one
    // can't be found in a configuration. For other kinds nothing is added.
    const auto inCode = _content.definedByCode().find(std::string(rule.kind));
    const std::string choice =
        inCode == _content.definedByCode().end() ? "" : fmt::format(" among {}", fmt::join(inCode->second, ", "));
    for (const Value& value : values) {
        const std::string name = rule.nameFor(value);
        if (!names[std::string(rule.kind)].contains(name))
            fail(value, fmt::format("there is no {} \"{}\"{}", rule.kind, name, choice));
    }
}

// For the pattern "$_math", the id "farm" belongs in a file called "farm_math", whatever its
// extension.
void Check::compareName(const Rule& rule, const Values& values) {
    for (const Value& value : values)
        if (const std::string name = rule.nameFor(value); name != _file->name)
            fail(value, fmt::format("\"{}\" belongs in the file \"{}\"", value.text, name));
}

/// Other addresses are somebody else's. The English page stands for those in all languages.
void Check::findPages(const Rule&, const Values& values) {
    constexpr std::string_view pages = "pages/", locale = "%locale%";
    for (const Value& value : values) {
        if (!value.text.starts_with(pages))
            continue;
        // What is left is compared with the names of files: "pages/%locale%-help" becomes
        // "en-help". Only the first placeholder is replaced.
        std::string name = value.text.substr(pages.size());
        if (const size_t place = name.find(locale); place != std::string::npos)
            name.replace(place, locale.size(), "en");
        if (!_names["file"].contains(name))
            fail(value, fmt::format("there is no page \"{}\"", name));
    }
}

// Compares texts, so "02" isn't taken for 2. The values 1, 2, 4 give "3 comes next, not 4".
void Check::count(const Rule&, const Values& values) {
    for (int next = 1; const Value& value : values) {
        // Stops at the first gap, since most likely all that follows is shifted by it and would be
        // reported as well.
        if (value.text != std::to_string(next))
            return fail(value, fmt::format("{} comes next, not {}", next, value.text));
        ++next;
    }
}

// Equal neighbours are allowed here, other than in count: 1, 1, 3 passes, as several things may be
// unlocked at one level.
void Check::order(const Rule& rule, const Values& values) {
    if (values.front().text != "1")
        fail(values.front(), fmt::format("1 comes first, not {}", values.front().text));
    rise(rule, values);
}

void Check::rise(const Rule&, const Values& values) {
    // Each value is compared with the one before it, not with the highest so far: of 5, 3, 4 only
    // the 3 is reported. std::stod throws if a text doesn't begin with a number, so "rising" and
    // "order" belong on numeric fields.
    for (size_t place = 1; place < values.size(); ++place)
        if (std::stod(values[place].text) < std::stod(values[place - 1].text))
            fail(values[place], fmt::format("{} comes after {}", values[place].text, values[place - 1].text));
}

void Check::measure(const Rule&, const Values& values) {
    constexpr double most = 1e10;
    for (const Value& value : values) {
        // A number of top bets is tried first, then a plain number. What is neither becomes 0 and
        // fails with the test below. The upper bound of 1e10 holds for both ways of writing.
        const double amount = proto::topBetsIn(value.text).value_or(toNumber(value.text).value_or(0));
        if (amount <= 0 || amount > most)
            fail(value, fmt::format("\"{}\" is neither an amount nor a number of top bets", value.text));
    }
}

void Check::findSymbols(const Rule& rule, const Values& values) {
    // Here the kind names a pack, not a kind of name. If that pack is missing, every value is
    // reported.
    const Pack* const pack = _content.pack(std::string(rule.kind));
    for (const Value& value : values)
        if (!pack || !pack->layout().has(rule.nameFor(value)))
            fail(value, fmt::format("there is no symbol \"{}\" in \"{}\"", rule.nameFor(value), rule.kind));
}

void Check::weigh(const Rule&, const Values& values) {
    // A rule can match many lists of one file, so the sums are kept apart by the list that a value
    // belongs to. With a single sum, a list of zeros would be hidden by its neighbours.
    std::map<int, double> sums;
    for (const Value& value : values)
        sums[value.list] += std::stod(value.text);
    // A second pass, as a sum is complete only after the last value. In a list of zeros every
    // entry is reported, each at its own place.
    for (const Value& value : values)
        if (sums[value.list] <= 0)
            fail(value, "one weight of the list has to be more than 0");
}

void Check::readColors(const Rule&, const Values& values) {
    // Eight characters: "0x" and six digits. As the length is compared first, substr(2) below has
    // something to work on.
    constexpr size_t length = std::string_view("0x3f7d3a").size();
    for (const Value& value : values)
        if (value.text.size() != length || !value.text.starts_with("0x") || !isHexadecimal(value.text.substr(2)))
            fail(value, fmt::format("\"{}\" is no colour such as 0x3f7d3a", value.text));
}

void Check::fitParts(const Rule&, const Values& values) {
    std::string end = "0";
    // The values come in pairs, beginning and end, so each part has to be written in that order.
    // 0, 40, 40, 100 passes: the first part moves the end to 40, where the second begins, and that
    // one moves it to 100.
    for (size_t place = 0; place + 1 < values.size(); place += 2) {
        const Value& from = values[place];
        const Value& to = values[place + 1];
        // A gap and an overlap both fail here. Texts are compared, so a part that begins at "40.0"
        // doesn't follow one that ends at "40".
        if (from.text != end)
            return fail(from, fmt::format("the part before ends at {}, not {}", end, from.text));
        // A part can't be empty either: its end has to be above its beginning.
        if (std::stod(to.text) <= std::stod(from.text))
            return fail(to, fmt::format("{} is no end for what begins at {}", to.text, from.text));
        end = to.text;
    }
    if (end != "100")
        fail(values.back(), fmt::format("the last part ends at {}, not 100", end));
}

void Check::countPrizes(const Rule&, const Values& values) {
    // For each list of awards since the last number of items: its first value, which gives the
    // place for an error, and how many it has.
    std::map<int, std::pair<Value, int>> sets;
    const auto compare = [&](const std::string& items) {
        for (const auto& [list, set] : sets)
            if (std::to_string(set.second) != items)
                fail(set.first, fmt::format("{} prizes for {} items", set.second, items));
        // The lists of a level are done with once they are compared, and mustn't be held against
        // the number of the next one.
        sets.clear();
    };
    std::string items;
    for (const Value& value : values) {
        // This number opens a new level, so the lists collected until now belong to the one
        // before. It has to be written ahead of the awards of its level. At the very first one
        // there is nothing to compare yet.
        if (value.field.ends_with(".numChoices")) {
            compare(items);
            items = value.text;
        } else if (value.field.ends_with(".awards.awardId")) {
            // The value is kept only when the list is new, and the count then goes from 0 to 1.
            // For 12 items, a list with 11 awards gives "11 prizes for 12 items".
            ++sets.try_emplace(value.list, value, 0).first->second.second;
        }
    }
    // No other number follows the last level, so it is compared here.
    compare(items);
}

/// How many stops each reel has.
std::vector<int> Check::reelsOf(const std::string& math) const {
    // Keyed by the list that a symbol is in, so that each strip is counted on its own. The map
    // sorts by that key, which gives the order of the reels in the result.
    std::map<int, int> stops;
    if (const auto file = std::ranges::find(_files, math, &File::name); file != _files.end())
        for (const Value& value : file->values)
            if (value.field == "MachineModeDescription.reels.strip.symbolId")
                ++stops[value.list];
    const auto counts = std::views::values(stops);
    return {counts.begin(), counts.end()};
}

void Check::fitStops(const Rule&, const Values& values) {
    // The part behind the last underscore is exchanged: the stops in "farm_outcomes" are held
    // against the reels of "farm_math".
    const std::vector<int> reels = reelsOf(_file->name.substr(0, _file->name.rfind('_')) + "_math");
    // Without reels there is nothing to compare the stops with.
    if (reels.empty())
        return;
    // Walks along the flat values while the loops walk through the parsed message, so that each
    // stop has its line for an error. Both have to list the stops in the same order.
    auto stop = values.begin();
    for (const auto& mapping : _file->parse<proto::OutcomeMapping>().outcomes)
        for (const proto::Gaffe& spin : mapping.outcomes) {
            const std::vector<std::uint32_t>& stops = spin.reelPositions;
            if (stops.size() != reels.size())
                fail(*std::min(stop, values.end() - 1),
                     fmt::format("{} stops for {} reels", stops.size(), reels.size()));
            // Goes through all stops of the spin, also those beyond the last reel, or the iterator
            // would be out of step for the next one.
            for (size_t reel = 0; reel < stops.size(); ++reel, ++stop)
                if (reel < reels.size() && std::cmp_greater_equal(stops[reel], reels[reel]))
                    fail(*stop, fmt::format("reel {} has no stop {}", reel + 1, stops[reel]));
        }
}

void Check::fitCombinations(const Rule&, const Values& values) {
    const size_t reels = reelsOf(_file->name).size();
    auto symbol = values.begin();
    for (const auto& combination : _file->parse<proto::MachineModeDescription>().symbolCombos) {
        // A combination may be shorter than the number of reels, but not longer. One that fails
        // has at least one symbol, so the iterator has a value to point to.
        if (combination.symbols.size() > reels)
            fail(*symbol, fmt::format("{} symbols for {} reels", combination.symbols.size(), reels));
        // Moves on by the whole combination, to the first symbol of the next.
        symbol += static_cast<std::ptrdiff_t>(combination.symbols.size());
    }
}

/// In the table of levels, a number that has slipped into its neighbour's column looks like any other.
void Check::compareGifts(const Rule&, const Values& values) {
    constexpr double mostBets = 1000;
    // The top bet from a level on. It holds until the next level in the map.
    std::map<int, double> topBets;
    int level = 0;
    // A pass of its own, so that the table of bets may also come after that of the levels. In both
    // passes the level has to be written ahead of the numbers that belong to it.
    for (const Value& value : values)
        if (value.field.ends_with(".topBets.level"))
            level = std::stoi(value.text);
        else if (value.field.ends_with(".topBets.coins"))
            topBets[level] = std::stod(value.text);
    for (const Value& value : values)
        if (value.field.ends_with(".xpLevels.level"))
            level = std::stoi(value.text);
        else if (value.field.ends_with(".coinsToAward"))
            if (const auto next = topBets.upper_bound(level); next != topBets.begin())
                if (const double bets = std::stod(value.text) / std::prev(next)->second; bets > mostBets)
                    fail(value, fmt::format("level {} gives {:.0f} top bets", level, bets));
}

void Check::findPopups(const Rule&, const Values& values) {
    // The properties of each action, by name. Values with the same list belong to one action.
    std::map<int, std::map<std::string, Value>> actions;
    for (const Value& value : values) {
        const std::vector<std::string> path = split(value.field, '.');
        // add() has put the name of the property before the last part: in
        // "….properties.library.value" it is "library".
        actions[value.list][path[path.size() - 2]] = value;
    }
    for (auto& [list, properties] : actions) {
        const Pack* const pack = _content.pack(properties["library"].text);
        // Actions whose library is no known pack are left out. A wrong name has its own rule,
        // "*.properties.library.value".
        if (!pack)
            continue;
        std::vector<std::string> texts;
        // The text field is optional; without it only the popup itself has to be there.
        if (properties.contains("dynamicTextField"))
            texts.push_back(properties["dynamicTextField"].text);
        try {
            pack->layout().expect(properties["name"].text, texts);
        } catch (const SourceError& problem) {
            // The layout's complaint is reported at the line where the action names the popup.
            fail(properties["name"], problem.what());
        }
    }
}

void Check::fitSales(const Rule&, const Values& values) {
    // Goes along with the parsed sales to give each its line, so every sale needs its id written.
    auto id = values.begin();
    for (const auto& sale : _file->parse<proto::StoreConfig>().sales) {
        // With everyHours at 24, a sale can begin at hour 0 to 23 and last up to 24 hours. One of
        // 24 hours ends just as it comes back, which is allowed.
        if (sale.fromHour >= sale.everyHours || sale.hours > sale.everyHours)
            fail(*id, fmt::format("fromHour and hours don't fit into {} hours", sale.everyHours));
        ++id;
    }
}

void Check::fitTournaments(const Rule&, const Values& values) {
    // Moves on with each series, as the ids do in fitSales.
    auto id = values.begin();
    for (auto& series : _file->parse<proto::TournamentsConfig>().series) {
        if (series.slots.empty() || series.starts.empty())
            fail(*id, "it needs slots and starts");
        std::int64_t end = 0;
        // The beginning of the next period is added as one more start, so that the last tournament
        // has to end within its own. This changes only the parsed copy.
        series.starts.push_back(series.everyMinutes);
        for (const std::int64_t start : series.starts) {
            // With 60 minutes a period, 20 a tournament and starts at 0, 20 and 45, the last one
            // ends at 65, but the next period begins at 60: an error. Beginning at the very minute
            // when another ends is fine. The starts have to be in ascending order.
            if (start < end)
                fail(*id, fmt::format("one ends at {}, and the next begins at {}", end, start));
            end = start + series.minutes;
        }
        ++id;
    }
}

void Check::fitRanks(const Rule&, const Values& values) {
    constexpr double all = 1, rounding = 1e-6;
    // One step for each prize, so every prize needs its minRank written.
    auto rank = values.begin();
    for (const auto& series : _file->parse<proto::TournamentsConfig>().series) {
        double paid = 0;
        std::uint32_t next = 1;
        for (const proto::PrizeShare& prize : series.prizes) {
            // The share is for each rank, so it is multiplied by the number of ranks. Shares of
            // 0.5 for rank 1, 0.2 for 2 to 3 and 0.02 for 4 to 10 add up to 0.5 + 0.4 + 0.14 =
            // 1.04, which is too much. Beginning with 1. makes it a calculation in double;
            // unsigned numbers would wrap around if maxRank were below minRank.
            paid += prize.share * (1. + prize.maxRank - prize.minRank);
            // Catches gaps, overlaps and a prize that ends before it begins. The sum is judged
            // only for a prize whose ranks fit.
            if (prize.minRank != next || prize.maxRank < next)
                fail(*rank, fmt::format("the prize of rank {} comes next", next));
            else if (paid > all + rounding)
                fail(*rank, "the shares are more than all");
            next = prize.maxRank + 1;
            ++rank;
        }
    }
}

// Needs no step, as a limit looks at each value alone and not at those around it.
void Check::checkLimits() {
    for (const Limits& limit : limits)
        for (const File& file : _files)
            for (const Value& value : file.values)
                if (isFor(limit.field, value.field) && !isWithin(limit, value.text))
                    fail(value, fmt::format("\"{}\" is no number from {} {}", value.text, limit.lowest,
                                            limit.highest < infinity ? fmt::format("to {}", limit.highest) : "on"));
}

void Check::checkMachines() {
    // Only the catalogue knows which machines are on which board. Without it these checks are left
    // out.
    const auto catalogue = std::ranges::find(_files, "brisnel_config", &File::name);
    if (catalogue == _files.end())
        return;
    for (const auto& suite : catalogue->parse<proto::BrisnelConfig>().suites) {
        checkBoard(suite);
        // The flat values go along because the parsed machine has no lines for the errors.
        for (const auto& machine : suite.slots)
            checkMachine(suite.id, machine, catalogue->values);
    }
}

/// A board has a place for each machine, and a garland that leads from there to the next.
void Check::checkBoard(const proto::SuiteConfig& suite) {
    expect(suite.id, "Screen", "topLeftScreenBound");
    expect(suite.id, "Screen", "bottomRightScreenBound");
    for (size_t number = 1; number <= suite.slots.size(); ++number) {
        expect(suite.id, "Screen", fmt::format("anchorGame{}", number));
        // The last machine has a garland only if the suite has a transition element to lead to.
        // Three machines need anchorGame1 to 3 and containers 1 and 2, and with a transition
        // element container 3 as well.
        if (number < suite.slots.size() || suite.transitionElement.has())
            expect(suite.id, "Screen", fmt::format("componentProgressionContainer{}", number));
    }
}

void Check::checkMachine(const std::string& suite, const proto::SlotConfig& machine, const Values& catalogue) {
    expect(suite + "SlotMachineIcons", fmt::format("_MovieClips_Component_{}_BackerOn_mc", machine.id));
    for (const char* picture : {"Main", "Bonus"})
        expect(suite, fmt::format("_Lobby_Component_{}_{}", machine.id, picture));
    // A missing pack counts as missing music. The error is placed at the first value of the
    // catalogue that has the pack's name as its text, so machines that share a pack give the same
    // error, which is told once.
    const auto expectMusic = [&](const std::string& name, const char* music) {
        const Pack* const pack = _content.pack(name);
        if (!pack || !pack->soundFiles().contains(music))
            fail(*std::ranges::find(catalogue, name, &Value::text),
                 fmt::format("there is no music \"{}\" in \"{}\"", music, name));
    };
    expectMusic(machine.audioPack, "Music_machine_loop");
    if (machine.freespinSlotConfig.has())
        expectMusic(machine.freespinSlotConfig->audioPack, "Music_freespinloop");
    const std::string game = machine.atwPickerConfig->id;
    // Each mode of the picker has its rules in a file of its own, called after the game and the
    // mode with an underscore between them.
    if (machine.atwPickerConfig.has())
        for (const std::string& mode : proto::ATWPickerModes::modesOf(machine.atwPickerConfig))
            if (!_names["file"].contains(game + '_' + mode))
                fail(*std::ranges::find(catalogue, game, &Value::text),
                     fmt::format("there are no rules \"{}_{}\"", game, mode));
}

/// Whether there is such a pack has been looked up before.
void Check::expect(const std::string& pack, const std::string& symbol, const std::string& child) {
    if (!_content.pack(pack))
        return;
    try {
        // Without a child, only the symbol itself is looked for.
        _content.pack(pack)->layout().expect(symbol, child.empty() ? std::vector<std::string>() : std::vector{child});
    } catch (const SourceError& problem) {
        // The exception has its own text and place, so it is told as it is and the run goes on.
        tell(problem.what());
    }
}

/// All that use a part with a mistake have the same.
void Check::fail(const Value& value, const std::string& problem) {
    // The exception isn't thrown, only made for its text, so that these errors are written like
    // those that the layouts report.
    tell(SourceError({value.file, value.line}, problem).what());
}

void Check::tell(const std::string& error) {
    // A linear search keeps the errors in the order in which they were found, which a set
    // wouldn't.
    if (std::ranges::find(errors, error) == errors.end())
        errors.push_back(error);
}

} // namespace

std::vector<std::string> checkReferences(const Content& content) {
    Check check(content);
    check.run();
    // The errors are a member of a local object, which return wouldn't move by itself, so without
    // std::move the list would be copied.
    return std::move(check.errors);
}

} // namespace packer
