#pragma once

#include "platform/context/Command.h"

namespace brisnel {

// What the start finds on the device, before it needs a server.

/// Marks the first run of an installation. Secrets can outlive the game's storage, and those of an earlier installation
/// are not for this one: so they go then, before anybody asks for them.
class FlagFirstTimeRunCommand : public Described<FlagFirstTimeRunCommand, Command> {
public:
    void execute() override;
};

/// Begins the start as soon as the disk has the room that the game needs, and the mark of the first run: without it,
/// the next run would forget the account that this one is about to get.
class CheckMinSpaceCommand : public Described<CheckMinSpaceCommand, Command> {
public:
    void execute() override;
};

/// Reads the build's properties into the model, and tells so. The start-up goes on from there.
class LoadBuildConfigCommand : public Described<LoadBuildConfigCommand, Command> {
public:
    static constexpr const char* BUILD_CONFIG_PATH = "config/build-config.properties";

    void execute() override;
};

} // namespace brisnel
