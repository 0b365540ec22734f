#pragma once

#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/config/ConfigService.h"
#include "platform/context/Command.h"
#include "proto/ViralConfig.h"

namespace brisnel {

/// Opens the game's page in the store that the device has.
class OpenAppStoreCommand : public Described<OpenAppStoreCommand, Command> {
public:
    void execute() override;

private:
    void open(const proto::ViralConfig& config) const;

    Shared<DevicePlatformService> _platform;
};

} // namespace brisnel
