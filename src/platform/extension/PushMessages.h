#pragma once

#include "platform/core/Current.h"
#include "platform/extension/Extension.h"

#include <string>
#include <vector>

namespace platform {

/// The device's messages. "initialise" asks for them with an account at the service that sends them; the status
/// "registered" tells that they will come. A message is a status, too, whose level is what was sent with it as JSON:
/// "foreground" while the game is played, "resumed" as soon as the game is back that a tap brings there.
///
/// The development server leaves a message for the device where the user's simulated services have their data. One that
/// comes while the game is in the background waits there until the player does something about it.
class PushMessages : public Described<PushMessages, Extension>, public Current<PushMessages> {
public:
    PushMessages();

    /// By which the sender chooses devices, and who plays on this one.
    const std::vector<std::string>& tags() const { return _tags; }

    /// What the player reads on the device; empty for nothing.
    const std::string& shown() const { return _shown; }
    /// That has come, or gone.
    static inline Signal<> changed;
    /// The player taps it, or else puts it away.
    void answer(bool isTapped);

    /// A message has come to the device, and the player taps it or not.
    void receive(bool isTapped, std::string payload);

private:
    void look();
    void reportTapped();

    std::vector<std::string> _tags;
    std::string _alias;
    std::string _shown;
    /// What the player has tapped while the game was in the background.
    std::vector<std::string> _tapped;
};

} // namespace platform
