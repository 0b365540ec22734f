#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// What a player has to be asked before the first machine, and where the answers are written down that the player
/// gives.
struct AgeCheckConfig : Message<AgeCheckConfig> {
    /// Whoever is younger can't play.
    OPTIONAL(uint32, minimumAge, 1);
    /// The first %locale% and %platform% of each address are filled in.
    REPEATED(string, ombrixPrivacyPolicyUrl, 2);
    REPEATED(string, ombrixTermsOfServiceUrl, 3);
    REPEATED(string, ombrixEndUserLicenceAgreementUrl, 4);
    /// How long it takes until somebody who is too young can answer again.
    OPTIONAL(uint32, checkMinutesDelta, 5);
    OPTIONAL(bool, ageGateDisabled, 6);
    OPTIONAL(bool, simpleGateDisabled, 7);
};

} // namespace proto
