#pragma once

#include "brisnel/account/AccountSwitch.h"
#include "brisnel/common/events/PlayerEvents.h"

/// Which game the player has chosen last, through all restarts. No other may come.
class ChosenGame {
public:
    void follow(platform::Bus& bus) {
        using namespace brisnel;
        bus.on<ReplaceAccount, StartLogout, LeaveLinkedGame>([this] { _isChoosing = true; });
        bus.on<PlayerReady>([this] { look(); });
    }

    int numChanges() const { return _numChanges; }
    /// Whether the player has asked for another one since the last has come.
    bool isAwaited() const { return _isChoosing; }
    /// Whether another one has come without having been asked for.
    bool isLost() const { return _isLost; }

private:
    void look() {
        const std::string& account = platform::Shared<brisnel::PlayerStatsModel>()->id;
        const bool isWanted = std::exchange(_isChoosing, false);
        if (account == _account)
            return;
        _isLost |= !isWanted;
        _numChanges += !_account.empty();
        _account = account;
    }

    std::string _account;
    bool _isChoosing = true;
    bool _isLost = false;
    int _numChanges = 0;
};
