#include "packer/References.h"

#include "packer/Values.h"
#include "proto/BrisnelConfig.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>

namespace packer {

namespace {

using Value = proto::SourceValue;

enum class Means {
    /// The value is the name of something that is described there. Nothing else of its kind in the file has it.
    definition,
    /// Something of that name has to be defined anywhere.
    reference,
    /// The values of the list count up from 1, without a gap.
    count,
    /// The values of the file begin with 1, and never fall.
    order,
    /// The value is more than 0, and can be a number of top bets. Where something else can be won, that has a name.
    amount,
    /// The value is the name of a symbol. The kind is the pack that has it.
    symbol,
    /// The values of the list say how likely each is, so one of them has to be more than 0.
    weight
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

    std::string nameFor(const Value& value) const {
        std::string name(pattern);
        return name.replace(name.find('$'), 1, value.text);
    }
};

using enum Means;
constexpr Rule rules[]{
    // The catalogue.
    {"BrisnelConfig.xpLevels.level", count},
    {"BrisnelConfig.xpLevels.xpToNextLevel", amount},
    // Players' progress is kept by them.
    {"BrisnelConfig.*.id", definition, "id"},
    {"BrisnelConfig.suites.id", definition, "suite"},
    {"BrisnelConfig.suites.id", reference, "screen"},
    {"BrisnelConfig.suites.id", reference, "text outside the packs", "$_title"},
    {"BrisnelConfig.suites.id", reference, "pack"},
    {"BrisnelConfig.suites.id", reference, "pack", "$SlotMachineIcons"},
    {"BrisnelConfig.topBets.level", order},
    {"BrisnelConfig.suites.slots.unlockLevel", order},
    {"BrisnelConfig.suites.slots.id", definition, "machine"},
    {"BrisnelConfig.suites.slots.id", reference, "screen"},
    {"BrisnelConfig.suites.slots.id", reference, "text outside the packs", "$_title"},
    {"BrisnelConfig.suites.slots.id", reference, "text", "$_loading_1"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_math"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_outcomes"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_reels"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_actions"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "$_paytable"},
    {"BrisnelConfig.suites.slots.id", reference, "file", "brisnel-feed-slot-$"},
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

    // The screens.
    {"*.templateKeys.key", definition, "screen"},
    {"*.templateKeys.content", reference, "class"},
    {"*.templateKeys.ui", reference, "class"},
    {"*.templateKeys.loader", reference, "class"},
    {"NavigationContextConfig.home", reference, "screen"},
    {"MachineLobbyConfig.locationIds", reference, "suite"},

    // Machines.
    {"*.symbolSet.id", definition, "symbol"},
    {"*.symbolSet.substitutions", reference, "symbol"},
    {"*.strip.symbolId", reference, "symbol"},
    {"*.strip.weight", weight},
    {"*.reels.windowIds", definition, "window"},
    {"*.patterns.id", definition, "pattern"},
    {"*.patterns.windowIds", reference, "window"},
    {"*.symbolCombos.id", definition, "combination"},
    {"*.symbolCombos.symbols", reference, "symbol"},
    {"*.evaluation.patterns", reference, "pattern"},
    {"*.paysPage.symbolComboIds", reference, "combination"},
    {"*.symbolIds", reference, "symbol"},
    {"*.textId", reference, "text"},
    {"*.prePatternActions.name", reference, "class"},
    {"*.patternActions.name", reference, "class"},
    {"*.postPatternActions.name", reference, "class"},
    {"*.pickers.weight", weight},

    // What can be won.
    {"*.awardId", reference, "award"},
    {"*.award.name", reference, "award"},
    {"*.award.value", amount},
    {"*.currencyType", reference, "currency"},

    // Rides.
    {"OutcomeMapping.outcomes.type", definition, "outcome"},
    {"RideConfig.id", definition, "ride"},
    {"RideConfig.id", reference, "file", "$_config"},
    {"RideConfig.phases.id", definition, "phase"},
    {"RideConfig.phaseSequence", reference, "phase"},
    {"RideConfig.phases.outcomeSequences", reference, "outcome"},
    {"OutcomeEventMappings.mappings.rideId", reference, "ride"},

    // Collections.
    {"CollectiblesConfig.cardConfigs.cardId", definition, "card"},
    {"CollectiblesConfig.slotConfigs.slotId", definition, "collection"},
    {"CollectiblesConfig.slotConfigs.slotId", reference, "machine"},
    {"CollectiblesConfig.slotConfigs.awards.cardId", reference, "card"},
    {"CollectiblesConfig.slotConfigs.packConfigs.weight", weight},
    {"*.reqs.collectibleId", reference, "item"},
    {"CollectiblesUIConfig.slots.slotId", reference, "collection"},
    {"CollectiblesUIConfig.items.itemId", definition, "item"},
    {"*.assetPack", reference, "pack"},

    // What players meet for the first time, achieve and are asked for.
    {"*.enumMap.enumValue", definition, "number"},
    {"*.enumMap.eventType", definition, "first time"},
    {"FirstTimeConfig.events.type", reference, "first time"},
    {"AchievementConfig.achievements.id", definition, "achievement"},
    {"achievements.id", definition, "registered achievement"},
    {"*.googlePlayIdNA", reference, "registered achievement"},
    {"*.googlePlayIdROW", reference, "registered achievement"},
    {"*.slotOfInterest", reference, "machine"},
    {"quests.id", definition, "quest"},
    {"quests.reward.conditions.type", reference, "condition"},
    {"quests.reward.updateCondition", reference, "condition"},
    {"quests.reward.conditions.slot.value", reference, "machine"},
    {"quests.reward.conditions.quest_completed.value", reference, "quest"},
    {"quests.target", amount},
    {"quests.reward.iconName", symbol, "questIcons"},
    {"quests.reward.rewards.type", reference, "reward of a quest"},
    {"quests.reward.rewards.coins.value", amount},
    {"quests.reward.rewards.diamonds.value", amount},
    {"quests.reward.rewards.xp.value", amount},
    {"quests.reward.rewards.collectible_pack.value", reference, "machine"},

    // The store and the tournaments.
    {"products{}", definition, "product"},
    {"store_catalogue.offers.id", definition, "offer"},
    {"store_catalogue.offers.id", symbol, "store", "_Components_$"},
    {"store_catalogue.offers.product", reference, "product"},
    {"store_catalogue.offers.highlight", reference, "text"},
    {"store_catalogue.sales.id", definition, "sale"},
    {"tournaments.series.id", definition, "series"},
    {"tournaments.series.id", reference, "text", "tournament_$"},
    {"tournaments.series.slots", reference, "machine"},
    {"tournaments.people", reference, "file"},
};

bool isFor(const Rule& rule, std::string_view field) {
    const size_t star = rule.field.find('*');
    if (star == std::string_view::npos)
        return field == rule.field;
    const std::string_view end = rule.field.substr(star + 1);
    return field.size() >= star + end.size() && field.starts_with(rule.field.substr(0, star)) && field.ends_with(end);
}

using Values = std::vector<Value>;

Values valuesOf(const std::filesystem::path& source) {
    Values values;
    if (source.extension() == ".message")
        proto::encodeSource(readFile(source), source.string(), [&](const Value& value) { values.push_back(value); });
    else if (source.extension() == ".json")
        values = JsonValues(source, readFile(source)).all;
    return values;
}

/// What has a name, by its kind.
using Names = std::map<std::string, std::set<std::string>>;

class Check {
public:
    explicit Check(const Content& content);

    void run();
    std::vector<std::string> errors;

private:
    /// Checks what a rule says of a file, whose values are those that it is for.
    using Step = void (Check::*)(const Rule& rule, const Values& values);
    void forEachFile(Means means, Step step);
    void define(const Rule& rule, const Values& values);
    void lookUp(const Rule& rule, const Values& values);
    void count(const Rule&, const Values& values);
    void order(const Rule&, const Values& values);
    void measure(const Rule&, const Values& values);
    void findSymbols(const Rule& rule, const Values& values);
    void weigh(const Rule&, const Values& values);
    void checkBoards();
    void checkBoard(const proto::SuiteConfig& suite);
    void fail(const Value& value, const std::string& problem);

    const Content& _content;
    std::vector<Values> _files;
    Names _names;
};

Check::Check(const Content& content) : _content(content), _names(content.definedByCode()) {
    for (const auto& [name, pack] : content.packs()) {
        _names["pack"].insert(name);
        for (const auto& [id, place] : pack->texts())
            _names["text"].insert(id);
    }
    for (const auto& [id, place] : content.looseTexts()) {
        _names["text"].insert(id);
        _names["text outside the packs"].insert(id);
    }
    for (const auto& source : content.looseSources()) {
        _names["file"].insert(source.stem());
        _files.push_back(valuesOf(source));
    }
}

void Check::run() {
    forEachFile(Means::definition, &Check::define);
    forEachFile(Means::reference, &Check::lookUp);
    forEachFile(Means::count, &Check::count);
    forEachFile(Means::order, &Check::order);
    forEachFile(Means::amount, &Check::measure);
    forEachFile(Means::symbol, &Check::findSymbols);
    forEachFile(Means::weight, &Check::weigh);
    if (errors.empty())
        checkBoards();
}

void Check::forEachFile(Means means, Step step) {
    for (const Rule& rule : rules)
        for (const Values& file : _files) {
            if (rule.means != means)
                continue;
            Values values;
            std::ranges::copy_if(file, std::back_inserter(values),
                                 [&](const Value& value) { return isFor(rule, value.field); });
            (this->*step)(rule, values);
        }
}

void Check::define(const Rule& rule, const Values& values) {
    std::set<std::string> ofFile;
    for (const Value& value : values)
        if (!ofFile.insert(value.text).second)
            fail(value, fmt::format("there is another {} \"{}\"", rule.kind, value.text));
    _names[std::string(rule.kind)].merge(ofFile);
}

void Check::lookUp(const Rule& rule, const Values& values) {
    for (const Value& value : values) {
        const std::string name = rule.nameFor(value);
        if (!_names[std::string(rule.kind)].contains(name))
            fail(value, fmt::format("there is no {} \"{}\"", rule.kind, name));
    }
}

void Check::count(const Rule&, const Values& values) {
    for (int next = 1; const Value& value : values) {
        if (value.text != std::to_string(next))
            return fail(value, fmt::format("{} comes next, not {}", next, value.text));
        ++next;
    }
}

void Check::order(const Rule&, const Values& values) {
    if (!values.empty() && values.front().text != "1")
        fail(values.front(), fmt::format("1 comes first, not {}", values.front().text));
    for (size_t place = 1; place < values.size(); ++place)
        if (std::stod(values[place].text) < std::stod(values[place - 1].text))
            fail(values[place], fmt::format("{} comes after {}", values[place].text, values[place - 1].text));
}

void Check::measure(const Rule&, const Values& values) {
    for (const Value& value : values) {
        if (!value.text.empty() && std::isalpha(static_cast<unsigned char>(value.text[0])))
            continue;
        char* unit = nullptr;
        if (std::strtod(value.text.c_str(), &unit) <= 0 || (*unit && std::string_view(unit) != " topBets"))
            fail(value, fmt::format("\"{}\" is neither an amount nor a number of top bets", value.text));
    }
}

void Check::findSymbols(const Rule& rule, const Values& values) {
    const Pack* const pack = _content.pack(std::string(rule.kind));
    for (const Value& value : values)
        if (!pack || !pack->layout().has(rule.nameFor(value)))
            fail(value, fmt::format("there is no symbol \"{}\" in \"{}\"", rule.nameFor(value), rule.kind));
}

void Check::weigh(const Rule&, const Values& values) {
    std::map<int, double> sums;
    for (const Value& value : values)
        sums[value.list] += std::stod(value.text);
    for (const Value& value : values)
        if (sums[value.list] <= 0)
            fail(value, "one weight of the list has to be more than 0");
}

void Check::checkBoards() {
    for (const auto& source : _content.looseSources())
        if (source.filename() == "brisnel_config.message")
            for (const auto& suite : proto::parse<proto::BrisnelConfig>(readFile(source), source.string()).suites)
                checkBoard(suite);
}

/// A board has a place for each machine, and a garland that leads from there to the next.
void Check::checkBoard(const proto::SuiteConfig& suite) {
    std::vector<std::string> children{"topLeftScreenBound", "bottomRightScreenBound"};
    Layout& pictures = _content.pack(suite.id + "SlotMachineIcons")->layout();
    for (size_t number = 1; number <= suite.slots.size(); ++number) {
        children.push_back(fmt::format("anchorGame{}", number));
        if (number < suite.slots.size() || suite.transitionElement.has())
            children.push_back(fmt::format("componentProgressionContainer{}", number));
        pictures.expect(fmt::format("_MovieClips_Component_{}_BackerOn_mc", suite.slots[number - 1].id));
    }
    _content.pack(suite.id)->layout().expect("Screen", children);
}

/// All that use a part with a mistake have the same.
void Check::fail(const Value& value, const std::string& problem) {
    const std::string error = SourceError({value.file, value.line}, problem).what();
    if (std::ranges::find(errors, error) == errors.end())
        errors.push_back(error);
}

} // namespace

std::vector<std::string> checkReferences(const Content& content) {
    Check check(content);
    check.run();
    return std::move(check.errors);
}

} // namespace packer
