/*
 * Works out which packs and configurations a machine's screen needs, from its slot and the suite
 * that the player's stats name for it. The download runs as the first load step. The machine's own
 * math model, reels and actions are put into the machine model as they arrive, and unload takes
 * them out again; everything else is loaded without going into that model.
 */
#include "brisnel/slots/machine/MachineModeLoader.h"

#include "brisnel/slots/machine/MachineModeConstants.h"
#include "proto/ATWPickerModes.h"
#include "proto/Gamble.h"
#include "proto/PayTable.h"
#include "proto/Picker.h"
#include "proto/RainingMoney.h"

using namespace brisnel::MachineModeConstants;

namespace brisnel {

std::deque<MachineModeLoader::Step> MachineModeLoader::getLoadSteps() {
    std::deque<Step> steps = Described::getLoadSteps();
    // In front of the inherited steps, so that the machine's download is dealt with before its
    // packs are asked for.
    steps.push_front([this] { downloadMachine(); });
    return steps;
}

void MachineModeLoader::downloadMachine() {
    const auto download = _downloads->startAndGetSlotDownloadingQueue(screenKey());
    // With no queue, or one that is not running, there is nothing to wait for and the step is
    // done.
    if (download && download->isRunning())
        waitFor(download);
}

std::vector<std::string> MachineModeLoader::getAssetPackNames() {
    // The slot must be in the player's stats, and its suite in the catalogue; neither is checked
    // here.
    const proto::SuiteConfig& suite = *_catalogue->getSuiteConfigById(_stats->getSlot(slot().id)->suiteId);
    std::vector<std::string> names{
        "ui", slot().layoutPack, slot().betcontrolsPack, slot().resourcesPack, suite.avatarPack, "gamble"};
    // A bonus is announced at once.
    const proto::SlotConfig& ofFreeSpins = slot().freespinSlotConfig.has() ? *slot().freespinSlotConfig : slot();
    // A slot with free spins takes the panels of its free-spin slot, any other slot its own.
    if (ofFreeSpins.bonusPanelsPack.has())
        names.push_back(ofFreeSpins.bonusPanelsPack);
    names.insert(names.end(), suite.cachedResources.begin(), suite.cachedResources.end());
    addLoginPack(names);
    return names;
}

/// The sounds that all machines have in common come with their layout.
std::vector<std::string> MachineModeLoader::getAudioPackNames() {
    return {slot().layoutPack, slot().audioPack, "gamble"};
}

// The names are built from the slot's id: a slot "abc" loads "abc_math", "abc_reels" and
// "abc_actions".
void MachineModeLoader::loadConfigurations() {
    const std::string& id = slot().id;
    loadConfiguration<proto::MachineModeDescription>(
        id + MATH_MODEL_SUFFIX, [this](auto config) { _model->evaluator().setModel(std::move(config)); });
    loadConfiguration<proto::ReelConfigs>(id + REELS_CONFIG_SUFFIX,
                                          [this](auto config) { _model->reelConfigs = std::move(config); });
    loadConfiguration<proto::ResultActions>(id + ACTION_CONFIG_SUFFIX,
                                            [this](auto config) { _model->resultActions = std::move(config); });
    loadAdditionalConfigurations();
}

void MachineModeLoader::loadAdditionalConfigurations() {
    loadConfiguration<proto::PayTableConfig>(slot().id + PAY_TABLE_CONFIG_SUFFIX);
    loadConfiguration<proto::GambleConfig>("gamble_config");
    // The free-spin slot has a math model, reels and actions of its own. They must not go into the
    // machine model, which holds those of the slot being played.
    if (slot().freespinSlotConfig.has()) {
        const std::string& id = slot().freespinSlotConfig->id;
        loadConfiguration<proto::MachineModeDescription>(id + MATH_MODEL_SUFFIX);
        loadConfiguration<proto::ReelConfigs>(id + REELS_CONFIG_SUFFIX);
        loadConfiguration<proto::ResultActions>(id + ACTION_CONFIG_SUFFIX);
    }
    // One configuration for each mode, named by the picker's id and the mode: "wheel" and "gold"
    // make "wheel_gold".
    if (slot().atwPickerConfig.has())
        for (const std::string& mode : proto::ATWPickerModes::modesOf(*slot().atwPickerConfig))
            loadConfiguration<proto::PickerConfig>(slot().atwPickerConfig->id + "_" + mode);
    if (slot().rainingMoneyConfig.has()) {
        const std::string& id = slot().rainingMoneyConfig->id;
        loadConfiguration<proto::PickerConfig>(id + RainingMoneyConstants::PICKER_SUFFIX);
        loadConfiguration<proto::RainingMoneyBonusViewConfig>(id + RainingMoneyConstants::UI_CONFIG_SUFFIX);
    }
}

// Lets go of the configurations before the base class unloads.
void MachineModeLoader::unload() {
    _model->evaluator().setModel(nullptr);
    _model->reelConfigs = nullptr;
    _model->resultActions = nullptr;
    Described::unload();
}

} // namespace brisnel
