#pragma once

#include "brisnel/slots/action/WinCyclerActionBase.h"
#include "platform/core/EventType.h"

namespace brisnel {

// Where the presentation hands over to the game. These happen even when it is cut short.

/// Tells of the experience that the spin has won: that of all wins, if "grandTotal" is on.
class UpdateXPBalanceAction : public Described<UpdateXPBalanceAction, WinCyclerActionBase> {
public:
    /// Of the view, with the `points`.
    static inline const EventType UPDATE_XP_BALANCE = "UpdateXPBalanceAction_UpdateXPBalance";

    void start() override;
};

/// Begins the free spins of the mode "freeSpinMode", behind the popup "freeSpinPopupMode".
class FreeSpinAwardAction : public Described<FreeSpinAwardAction, WinCyclerActionBase> {
public:
    /// Of the view, with both, and the number of spins as `freeSpinAwardCount`.
    static inline const EventType ACTION_EVENT = "FreeSpinAwardAction_Event";
    /// The popup in which dice tell how many spins there are.
    static constexpr const char* VARIABLE_FREESPIN_POPUP_MODE = "VariableFreeSpinPopupMode";

    void start() override;
};

class CancelAutospinAction : public Described<CancelAutospinAction, WinCyclerActionBase> {
public:
    void start() override;
};

/// The end of the presentation, once all wilds have grown: now a picker game or the next automatic spin can begin.
class PostSpinSequenceAction : public Described<PostSpinSequenceAction, WinCyclerActionBase> {
public:
    void start() override { onTick(0); }
    void onTick(std::uint32_t deltaMs) override;
    bool isDone() const override { return _hasEnded && Described::isDone(); }

private:
    bool _hasEnded = false;
};

/// Tells of a bonus game that the configuration describes.
class BonusModeTransitionAction : public Described<BonusModeTransitionAction, WinCyclerActionBase> {
public:
    static inline const EventType ACTION_EVENT = "BonusModeTransitionActionEvent";

    void start() override;
};

} // namespace brisnel
