#pragma once

#include "proto/MachineMode.h"

// Accounts of other networks, and which account of the game they open.

namespace proto {

struct AccountLinkDefinition : Message<AccountLinkDefinition> {
    enum Network : int32 { FACEBOOK = 0, GOOGLE_PLAY = 1, ANONYMOUS = 2 };

    /// Who the player is there.
    OPTIONAL(string, externalId, 1);
    OPTIONAL(Network, networkName, 2);
    /// The account of the game; none when they aren't linked.
    OPTIONAL(string, orxId, 3);
};

struct AccountLinkDefinitions : Message<AccountLinkDefinitions> {
    REPEATED(AccountLinkDefinition, accountLinkDefinitions, 1);
};

struct CreateLinkRequest : Message<CreateLinkRequest> {
    /// What proves who the player is there.
    OPTIONAL(string, accountToken, 1);
};

/// What players choose by when they have two games.
struct GameSummary : Message<GameSummary> {
    OPTIONAL(uint32, level, 1);
    /// In hundredths.
    OPTIONAL(int64, coins, 2);
};

/// What a player gets for the first link: hundredths of a coin, or "topBets".
struct IncentivizedConnectConfig : Message<IncentivizedConnectConfig> {
    REQUIRED(AwardDescription, award, 1);
};

} // namespace proto
