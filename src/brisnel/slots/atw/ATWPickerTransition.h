#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "brisnel/slots/bonus/BonusModeTransitionCommand.h"
#include "proto/MachineMode.h"
#include "proto/Picker.h"

namespace brisnel {

/// Brings the player into pick-a-prize: draws which of its games is played, and what is hidden in it.
class ATWPickerTransitionCommand : public BonusTransitionOn<ATWPickerTransitionCommand, BeginATWPicker> {
private:
    void begin() override;
    void choosePickerMode(double costToCover);
    void open(std::shared_ptr<const proto::PickerConfig> rules, double costToCover);

    std::string _layoutPack;
    std::vector<std::string> _modes;
    std::size_t _position = 0;
};

/// Loads pick-a-prize. The screen's key is the id of the bonus mode.
class ATWPickerLoader : public Described<ATWPickerLoader, BrisnelScreenLoaderBase> {
protected:
    std::vector<std::string> getAssetPackNames() override {
        return {*config().avatarPack, *config().layoutPack, *config().resourcesPack};
    }
    std::vector<std::string> getAudioPackNames() override { return {*config().audioPack}; }

private:
    const proto::ATWPickerConfig& config() const {
        return existing(_catalogue->getATWPickerConfigById(screenKey()), screenKey());
    }

    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
