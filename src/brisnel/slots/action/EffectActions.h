#pragma once

#include "brisnel/slots/action/WinCyclerActionBase.h"

namespace brisnel {

class EffectView;

/// Only takes its time.
class WinCyclerPauseAction : public Described<WinCyclerPauseAction, WinCyclerActionBase> {};

/// Adds the highest multiplier of the award "awardId" to the bet that the panel shows, behind "prefix".
class ShowMultiplierAction : public Described<ShowMultiplierAction, WinCyclerActionBase> {
public:
    void start() override;
};

/// Plays one of the animations "animation" of a flipbook symbol over the machine, or at an "anchor" of it.
class PlayAnimationAction : public Described<PlayAnimationAction, WinCyclerActionBase> {
public:
    void start() override;
    void dispose() override;

private:
    std::shared_ptr<EffectView> _effect;
};

/// The sound that the reels have for "eventName".
class PlaySoundAction : public Described<PlaySoundAction, WinCyclerActionBase> {
public:
    void start() override;
};

/// Has the bet panel celebrate, too, by its display state "animation".
class TriggerBetControlsNotificationAction
    : public Described<TriggerBetControlsNotificationAction, WinCyclerActionBase> {
public:
    void start() override;
};

} // namespace brisnel
