#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/FirstTimeConfigModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// The last part of the start, behind the loading screen: when the player is there, it downloads what the first lobby
/// needs, switches the sound on and has the screens read. Then everything is ready for the home screen.
class BrisnelStartupCommand : public Described<BrisnelStartupCommand, Command> {
public:
    void execute() override;

private:
    void downloadResources();
    void startSoundAndScreens();

    Shared<BrisnelConfigModel> _catalogue;
    Shared<FirstTimeConfigModel> _firstTimeEvents;
};

} // namespace brisnel
