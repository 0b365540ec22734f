#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/FirstTimeConfigModel.h"
#include "brisnel/loading/LoadingScreenContentView.h"
#include "platform/context/Command.h"

namespace brisnel {

// What comes while the player looks at the splash, and then at the loading screen.

/// The texts could not be loaded: tells the player, and tries again.
class ReloadTextsCommand : public Described<ReloadTextsCommand, Command> {
public:
    void execute() override;
};

/// Puts the loading screen in the place of the splash, and shares it.
class ShowLoadingScreenCommand : public Described<ShowLoadingScreenCommand, Command> {
public:
    void execute() override;

private:
    static void show(const CommandMap& commands);
};

/// Loads the catalogue, and what happens at first-time events.
class InitBrisnelConfigCommand : public Described<InitBrisnelConfigCommand, Command> {
public:
    void execute() override;

private:
    template <class T, class Use>
    void load(const std::string& name, Use use);

    Shared<BrisnelConfigModel> _catalogue;
    Shared<FirstTimeConfigModel> _firstTimeEvents;
    Barrier _barrier;
};

/// The last part of the start, behind the loading screen: when the player is there, it downloads what the first lobby
/// needs, switches the sound on and has the screens read. Then everything is ready for the home screen.
class BrisnelStartupCommand : public Described<BrisnelStartupCommand, Command> {
public:
    void execute() override;

private:
    void downloadResources();
    static void startSoundAndScreens(Bus& bus);

    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
