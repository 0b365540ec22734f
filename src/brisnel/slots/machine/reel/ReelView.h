#pragma once

#include "brisnel/slots/machine/reel/SymbolHolderView.h"
#include "platform/core/Signal.h"
#include "proto/MachineMode.h"
#include "proto/Reels.h"
#include "sorbel/core/TickingTimer.h"

namespace platform {
class Tween;
}

namespace brisnel {

/// A reel: a strip of symbols that turns and stops where it is told to.
///
/// The strip moves by one symbol each time that the layout plays the display state "spin", as fast as the reel is just
/// then. Before it goes it pulls back ("intro"), and when it has landed it springs back ("exit").
class ReelView : public Described<ReelView, View> {
public:
    /// The reel has landed, and may still spring back. The data has its number as `index`.
    static inline const EventType REEL_DONE = "reelDone";

    enum class Phase {
        /// Also before a delayed start, and from the landing until the reel is at rest.
        stopped,
        spinUp,
        spinning,
        spinDown,
    };

    using Described::Described;

    static void describe(Description<ReelView>& reel);

    /// Makes the symbols of the strip, which are drawn in the layer that all reels share. Reels are counted from 1.
    void setup(const proto::ReelDescription& description, proto::ReelConfig config, const std::string& symbolLibrary,
               int reelIndex, IClippableDisplayElementContainer& symbolsLayer);

    /// What a reel has to offer, as far as the player knows when the others have landed.
    enum class Chance { none, bringsWhatIsMissing };

    /// Turns until the strip stops at that position. One that can bring what is missing keeps the player waiting, and
    /// comes slowly. Does nothing while the reel turns.
    void startSpin(std::uint32_t position, Chance chance = Chance::none);
    /// Stops as soon as the reel can. One that waits for its delayed start turns as long as ever.
    void stopSpin();
    /// At rest after a spin, with the reel's number.
    Signal<int> spinDoneSignal;

    /// Has the reel turn as the configuration says for auto-spin.
    void setAutoSpinOn(bool isOn) { _isAutoSpinOn = isOn; }
    Phase spinPhase() const { return _phase; }
    int reelIndex() const { return _reelIndex; }
    /// Whether its last spin had the player wait.
    bool isAnticipated() const { return _isAnticipated; }
    SymbolHolderView& symbolHolder() const { return *_symbolHolder; }

    void onTick(std::uint32_t deltaMs) override;
    void dispose() override;

private:
    using Quantity = proto::Optional<float> proto::ReelConfig::*;

    /// What the configuration says, while auto-spin is on or not.
    double now(Quantity manual, Quantity automatic) const { return get(_isAutoSpinOn ? automatic : manual); }
    double get(Quantity quantity) const;
    void clipSymbols(IClippableDisplayElementContainer& symbolsLayer);
    void putSymbolsOnReel();

    void begin();
    void goOn();
    void onStepped();
    void land();
    void rest();
    void beginSpinDown();
    int spinDownDistance() const;
    int stepsToGo() const;
    void onFullSpeed();
    void onSpinTimeOver();
    void triggerStop() { _isStopTriggered = true; }

    /// The display state that moves the strip, at that speed.
    void play(const char* state, double speed, IDisplayElementContainer::StateCallback onComplete);
    void waitFor(double seconds, Callback<void()> callback);
    void changeSpeed(double speed, double seconds, Callback<void()> onComplete = {});
    void stopChanging();

    std::shared_ptr<SymbolHolderView> _symbolHolder;
    proto::ReelConfig _config;
    int _reelIndex = 0;
    std::uint32_t _height = 0;
    int _direction = 1;
    int _stripLength = 0;

    Phase _phase = Phase::stopped;
    /// The position at which the strip is, and the one where it stops.
    int _currentIndex = 0;
    int _target = 0;
    double _currentSpeed = 0;
    bool _isAutoSpinOn = false;
    /// From the start of a spin until the reel is at rest.
    bool _isUnderWay = false;
    bool _isStopTriggered = false;
    bool _isSlamStopped = false;
    bool _isAnticipated = false;
    std::shared_ptr<Tween> _speedTween;
    TickingTimer _timer{0, 1};
};

/// Lights up a reel that can still bring what is missing.
class HighlightView : public Described<HighlightView, View> {
public:
    using Described::Described;

    void showHighlight();
    void hideHighlight();
    void clearHighlight();
};

} // namespace brisnel
