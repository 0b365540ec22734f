#pragma once

#include "platform/context/Command.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The last part of the start, from when there are texts and fonts: waits for the player, switches the sound on, and
/// then everything is ready for the home screen. The splash goes when that is seen.
class BrisnelStartupCommand : public platform::Described<BrisnelStartupCommand, platform::Command> {
public:
    static constexpr const char* COMPLETE = "BrisnelStartupCommand_COMPLETE";

    explicit BrisnelStartupCommand(std::shared_ptr<sorbel::ScreenNavigationContext> navigation)
        : _navigation(std::move(navigation)) {}

    void execute() override;

private:
    std::shared_ptr<sorbel::ScreenNavigationContext> _navigation;
};

} // namespace brisnel
