#pragma once

#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Whether the player may play: every question that comes before is answered, and no update is demanded. What a link, a
/// message or the game itself opens waits for that, and hears it by PlayerAdmitted.
class PlayerAdmission : public Described<PlayerAdmission, Actor> {
public:
    bool isGiven() const { return *_isAnswered && !_isUpdateDemanded; }

    /// The player is in a lobby, and nothing is left to ask.
    void give() {
        _isAnswered = true;
        if (isGiven())
            bus().tell(PlayerAdmitted{});
    }
    /// The answers of whoever plays now aren't known yet.
    void withdraw() { _isAnswered = false; }
    /// Until the end of this run.
    void demandUpdate() { _isUpdateDemanded = true; }

private:
    PlayersOwn<bool> _isAnswered;
    bool _isUpdateDemanded = false;
};

} // namespace brisnel
