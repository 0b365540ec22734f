/*
 * Turns one reel by playing a "spin" step again and again, moving the strip by one symbol after
 * each. startSpin leads through begin to goOn, which is called between steps and decides whether
 * to step again, to slow down or to land. Beside that loop, a tween changes _currentSpeed and a
 * single timer waits for the end of the spin. Both only prepare: a stop takes effect in goOn.
 * After landing, the reel may bounce, and only rest makes it ready for another spin.
 */
#include "brisnel/slots/machine/reel/ReelView.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/slots/evaluator/MachineModeRules.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Error.h"
#include "platform/tween/Tween.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"

namespace brisnel {
namespace {

/// A reel that begins from a standstill still has to make its first step.
constexpr double slowest = 0.1;
/// Three symbols in a second. Faster ones would flicker.
constexpr double rushingFrom = 0.3;

// The remainder of a negative number is negative in C++, hence the second step: for a strip of 20,
// -1 becomes 19. The length must not be 0, which setup makes sure of.
int wrap(int position, int length) {
    return (position % length + length) % length;
}

} // namespace

void ReelView::describe(Description<ReelView>& reel) {
    // changeSpeed tweens the speed by this name, so the two have to agree.
    reel.property<&ReelView::_currentSpeed>("currentSpeed").assets<&ReelView::_symbolHolder>();
}

/// What nobody has configured takes no time, and speeds are as drawn.
double ReelView::get(Quantity quantity) const {
    const auto& value = _config.*quantity;
    if (value.has())
        return *value;
    const bool isTime = quantity == &proto::ReelConfig::spinTime || quantity == &proto::ReelConfig::spinUpTime ||
                        quantity == &proto::ReelConfig::spinDownTime || quantity == &proto::ReelConfig::delaySpin;
    return isTime ? 0 : 1;
}

void ReelView::setup(const proto::ReelDescription& description, proto::ReelConfig config,
                     const std::string& symbolLibrary, int reelIndex, IClippableDisplayElementContainer& symbolsLayer) {
    // Checked here, so that a reel lacking one fails at once and not in the middle of a spin.
    for (const char* state : {"intro", "spin", "exit"})
        if (!elementAsContainer()->setUpDisplayState(state))
            throw Error(std::string("A reel has no display state ") + state);
    _config = std::move(config);
    _reelIndex = reelIndex;
    _height = static_cast<std::uint32_t>(description.windowIds.size());
    // Only a configured value other than 1 reverses the reel.
    _direction = _config.spinDirection.has() && *_config.spinDirection != 1 ? -1 : 1;
    _stripLength = static_cast<int>(description.strip.size());
    if (!_stripLength)
        throw Error("The reel " + description.id + " has an empty strip");
    clipSymbols(symbolsLayer);

    SymbolHolderView::Symbols symbols;
    const Shared<VitrelDisplayObjectBuilder> builder;
    for (const proto::ReelPositionDescription& position : description.strip) {
        const AssetReference smear(symbolLibrary, "smear_" + position.symbolId);
        // One entry for each position of the strip, in its order. A symbol without a smear in the
        // library gets none.
        symbols.push_back({create<SymbolBasicView>(symbolLibrary, position.symbolId),
                           builder->has(smear) ? builder->build(smear) : nullptr});
    }
    _symbolHolder->setSymbols(std::move(symbols), _config.tallSymbols, symbolsLayer);
    _currentIndex = static_cast<int>(RandomNumberGeneratorUtil::getNextInt(_stripLength));
    putSymbolsOnReel();
    // They are seen before the screen begins to move.
    _symbolHolder->onTick(0);
}

/// The first reel that tells how high the reels are clips them all.
void ReelView::clipSymbols(IClippableDisplayElementContainer& symbolsLayer) {
    const auto bound = getChildViewByName("reelbound");
    if (!bound || symbolsLayer.clipRect())
        return;
    const auto machine = element()->parent();
    // Side to side the clip is as wide as the machine, and only its top and height come from this
    // reel. That way it suits the other reels too.
    Rect clip = machine->getBounds(*machine);
    const Rect reel = bound->element()->getBounds(*machine);
    clip.y = reel.y;
    clip.height = reel.height;
    symbolsLayer.setClipRect(clip);
}

void ReelView::putSymbolsOnReel() {
    const auto top = static_cast<int>(MachineModeRules::computeStartIndex(_currentIndex, _height, _stripLength));
    // The strip is laid out from above the first window. With a top of 0, one leading symbol and a
    // strip of 20, it begins at 19, or at 18 when the reel runs backwards.
    const int leading = static_cast<int>(*_config.numLeadingSymbols) + (_direction < 0 ? 1 : 0);
    _symbolHolder->putSymbols(wrap(top - leading, _stripLength));
}

void ReelView::startSpin(std::uint32_t position, Chance chance) {
    // Still set during the bounce, so a new spin can't begin before rest.
    if (_isUnderWay)
        return;
    _isUnderWay = true;
    _isStopTriggered = _isSlamStopped = false;
    _isAnticipated = chance == Chance::bringsWhatIsMissing;
    _target = static_cast<int>(position);
    if (const double delay = get(&proto::ReelConfig::delaySpin); delay > 0)
        waitFor(delay, bound<&ReelView::begin>(this));
    else
        begin();
}

void ReelView::begin() {
    _phase = Phase::spinUp;
    _currentSpeed = now(&proto::ReelConfig::initSpeed, &proto::ReelConfig::autoInitSpeed);
    // Runs alongside the steps: each one is played at the speed reached when it begins.
    changeSpeed(now(&proto::ReelConfig::maxSpeed, &proto::ReelConfig::autoMaxSpeed),
                now(&proto::ReelConfig::spinUpTime, &proto::ReelConfig::autoSpinUpTime),
                bound<&ReelView::onFullSpeed>(this));
    if (_config.showPrewind)
        play("intro", now(&proto::ReelConfig::prewindSpeed, &proto::ReelConfig::autoPrewindSpeed),
             bound<&ReelView::goOn>(this));
    else
        goOn();
}

void ReelView::onFullSpeed() {
    _phase = Phase::spinning;
    waitFor(now(&proto::ReelConfig::spinTime, &proto::ReelConfig::autoSpinTime),
            bound<&ReelView::onSpinTimeOver>(this));
}

void ReelView::onSpinTimeOver() {
    if (_isAnticipated)
        waitFor(get(&proto::ReelConfig::anticipationTimeAdded), bound<&ReelView::triggerStop>(this));
    else
        triggerStop();
}

/// The strip lies as it does between two steps.
void ReelView::goOn() {
    _symbolHolder->goHome();
    // The request is used up here, between two steps, so the strip is never exchanged halfway
    // through one.
    if (std::exchange(_isStopTriggered, false))
        beginSpinDown();
    const bool isStopping = _phase == Phase::spinDown;
    // The last step already shows what comes.
    _symbolHolder->setRushing(_currentSpeed > rushingFrom && !(isStopping && stepsToGo() <= 1));
    if (isStopping && stepsToGo() == 0)
        land();
    else
        play("spin", std::max(_currentSpeed, slowest), bound<&ReelView::onStepped>(this));
}

/// Nobody sees that the strip changes in full motion: from here it leads to the stop.
void ReelView::beginSpinDown() {
    constexpr double anticipatedShare = 0.17;
    constexpr double anticipatedSeconds = 0.8;
    // Has to be worked out before the phase changes, because it depends on whether the reel was
    // already slowing down.
    const int distance = spinDownDistance();
    _phase = Phase::spinDown;
    // With a target of 5, a distance of 3 and a strip of 20, the reel is put at 8 and steps
    // through 7 and 6 to 5. Running backwards, it is put at 2 and climbs to 5.
    _currentIndex = wrap(_target + _direction * distance, _stripLength);
    // No step will follow to bring the new symbols, so they are put there now.
    if (distance == 0)
        putSymbolsOnReel();
    // It keeps the full speed that stopSpin has set.
    if (_isSlamStopped)
        return;
    const double speed = now(&proto::ReelConfig::exitSpeed, &proto::ReelConfig::autoExitSpeed);
    if (_isAnticipated)
        changeSpeed(anticipatedShare * speed, anticipatedSeconds);
    else
        changeSpeed(speed, now(&proto::ReelConfig::spinDownTime, &proto::ReelConfig::autoSpinDownTime));
}

/// In symbols. A reel that is stopped while it slows down doesn't go back.
int ReelView::spinDownDistance() const {
    if (!_isSlamStopped)
        return static_cast<int>(_isAnticipated ? *_config.anticipationSpinDownStart : *_config.startSpindownFrom);
    const int distance = static_cast<int>(*_config.startSlamStopFrom);
    // If a slam stop begins four symbols away but only two are left, it stays at two.
    return _phase == Phase::spinDown ? std::min(distance, stepsToGo()) : distance;
}

/// As soon as the strip leads to the stop.
int ReelView::stepsToGo() const {
    // Distances have to be shorter than the strip: 20 on a strip of 20 would wrap to 0, and the
    // reel would land at once.
    return wrap(_direction * (_currentIndex - _target), _stripLength);
}

void ReelView::onStepped() {
    _currentIndex = wrap(_currentIndex - _direction, _stripLength);
    putSymbolsOnReel();
    goOn();
}

void ReelView::land() {
    // The steps can be done before the speed has finished changing.
    stopChanging();
    // Set before the event, so that a listener already finds the reel stopped. PatternsManager
    // hides reel symbols only in this phase.
    _phase = Phase::stopped;
    triggerEvent(REEL_DONE, record({{"index", _reelIndex}}));
    if (_config.showBounce)
        play("exit", now(&proto::ReelConfig::bounceSpeed, &proto::ReelConfig::autoBounceSpeed),
             bound<&ReelView::rest>(this));
    else
        rest();
}

void ReelView::rest() {
    _symbolHolder->goHome();
    // Cleared before the signal, so that a listener can start the next spin right away.
    _isUnderWay = false;
    spinDoneSignal.dispatch(_reelIndex);
}

void ReelView::stopSpin() {
    _isAutoSpinOn = false;
    // Also true while the reel bounces, which it is left to finish.
    if (_phase == Phase::stopped)
        return;
    // Drops the wait for the end of the spin as well as the tween, which would otherwise go on
    // changing the speed set next.
    stopChanging();
    _currentSpeed = get(&proto::ReelConfig::maxSpeed);
    // A step of a reel that comes slowly would take longer than all that follow.
    elementAsContainer()->setPlaybackSpeed(_currentSpeed);
    _isSlamStopped = true;
    triggerStop();
}

void ReelView::play(const char* state, double speed, IDisplayElementContainer::StateCallback onComplete) {
    elementAsContainer()->playDisplayState(state, std::move(onComplete), 1, speed);
}

void ReelView::waitFor(double seconds, Callback<void()> callback) {
    constexpr double msPerSecond = 1000;
    // A negative time counts as 0, as it could not be converted to an unsigned number; 0.25
    // seconds become 250. There is one timer, so a new wait replaces the one before.
    _timer.setDelayMs(static_cast<std::uint32_t>(std::max(seconds, 0.0) * msPerSecond));
    _timer.setTimerCallback(std::move(callback));
    _timer.restart();
}

void ReelView::changeSpeed(double speed, double seconds, Callback<void()> onComplete) {
    if (seconds > 0)
        _speedTween = Tween::to(this, seconds, {{"currentSpeed", speed}},
                                {.ease = ease::linear, .onComplete = std::move(onComplete)});
    else
        onComplete();
}

void ReelView::stopChanging() {
    _timer.reset();
    // The member is emptied before the tween is killed.
    if (_speedTween)
        std::exchange(_speedTween, nullptr)->kill();
}

void ReelView::onTick(std::uint32_t deltaMs) {
    _timer.onTick(deltaMs);
    Described::onTick(deltaMs);
}

void ReelView::dispose() {
    // Neither the timer nor the tween may call back into a reel that is disposed of.
    stopChanging();
    Described::dispose();
}

void HighlightView::showHighlight() {
    constexpr double introSpeed = 0.5;
    constexpr double animationSpeed = 2;
    element()->setVisible(true);
    // The intro plays once at half speed, and its end starts the animation, which repeats until
    // another state or clearHighlight ends it.
    elementAsContainer()->playDisplayState(
        "intro", bound(this, [this] { elementAsContainer()->playDisplayState("anim", {}, endless, animationSpeed); }),
        once, introSpeed);
}

void HighlightView::hideHighlight() {
    elementAsContainer()->playDisplayState("outro");
}

void HighlightView::clearHighlight() {
    // Without an outro, and gone at once, whereas hideHighlight leaves the element visible while
    // its state plays.
    elementAsContainer()->stopCurrentDisplayState();
    element()->setVisible(false);
}

} // namespace brisnel
