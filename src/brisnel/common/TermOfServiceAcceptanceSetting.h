#pragma once

#include "brisnel/common/PersistentKeyStringValue.h"

namespace brisnel {

/// Whether the player has accepted the terms of service on this device: none before that.
class TermOfServiceAcceptanceSetting : public Described<TermOfServiceAcceptanceSetting, PersistentKeyStringValue> {
public:
    TermOfServiceAcceptanceSetting() : Described("TermOfServiceAcceptance") {}

    /// Without them there is no way into a machine.
    bool isMissing() const { return isAsked && !value(); }

    /// Whether there is somebody who asks for them.
    bool isAsked = false;
};

} // namespace brisnel
