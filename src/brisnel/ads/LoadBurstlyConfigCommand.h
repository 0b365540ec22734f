#pragma once

#include "brisnel/ads/OfferRewards.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Starts the network of advertisements with what is configured for this device. The game doesn't need it, and plays on
/// when that fails.
class LoadBurstlyConfigCommand : public Described<LoadBurstlyConfigCommand, Command> {
public:
    void execute() override;

private:
    proto::BurstlyConfig::AppPlatform detectPlatform() const;
    void onConfigured(const proto::BurstlyConfigs& configs);

    Shared<BrisnelConfigModel> _catalogue;
    Shared<BurstlySystemModel> _system;
    Shared<OfferRewards> _rewards;
    Shared<DevicePlatformService> _device;
};

} // namespace brisnel
