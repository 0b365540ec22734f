#pragma once

#include "brisnel/common/PersistentKeyStringValue.h"

namespace brisnel {

/// Whether the player has accepted the terms of service on this device: none before that.
class TermOfServiceAcceptanceSetting
    : public platform::Described<TermOfServiceAcceptanceSetting, PersistentKeyStringValue> {
public:
    TermOfServiceAcceptanceSetting() : Described("TermOfServiceAcceptance") {}
};

} // namespace brisnel
