#pragma once

#include "brisnel/common/events/ServerEvents.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Asks the server whether this version may still play, and tells the player when there is a newer one.
class CheckVersionCommand : public CommandOn<CheckVersionCommand, CheckVersion> {
public:
    void execute(const CheckVersion&) override;

private:
    void suggestUpdate();
    /// Never goes away.
    void demandUpdate();
    std::function<void()> openStore();
};

} // namespace brisnel
