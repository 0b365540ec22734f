/*
 * Runs a popup from its intro to the moment it counts as done, and hands time to the action queue
 * while it is open. animateIntro starts the show, and its end reaches onIntroComplete, which sets
 * the flag behind isDone. The retrigger popup overrides that step to put an outro in between.
 * Texts are looked up by configured names, so a missing one is logged and skipped.
 */
#include "brisnel/slots/action/WinCyclerPopup.h"

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/action/ActionQueue.h"
#include "platform/core/Log.h"
#include "platform/tween/Tween.h"

namespace brisnel {

WinCyclerPopup::WinCyclerPopup(std::shared_ptr<AssetReference> symbol, ActionQueue& queue)
    : Described(nullptr, symbol->name), _symbol(std::move(symbol)), _queue(queue) {
    setInteractive();
}

void WinCyclerPopup::setUp() {
    inputManager()->enableInputHandler<IClickHandler>();
    elementAsContainer()->setUpDisplayState("intro");
}

/// Its action says when it comes, and how fast.
void WinCyclerPopup::move(const char*, Callback<void()> onMoved) {
    // Only closing takes time. Any other move is reported as complete at once, and the popup
    // stands where it is.
    constexpr double fadeSeconds = 0.15;
    if (isClosed())
        Tween::to(element(), fadeSeconds, {{"alpha", 0}}, {.ease = ease::sineIn, .onComplete = std::move(onMoved)});
    else
        onMoved();
}

void WinCyclerPopup::onTick(std::uint32_t deltaMs) {
    // The queue gets its time from here only until the popup closes; the popup's own tick goes on.
    if (!isClosed())
        _queue.onTick(deltaMs);
    Described::onTick(deltaMs);
}

void WinCyclerPopup::animateIntro(double speed, const std::string& flipbook) {
    // Without an intro there is nothing to wait for.
    if (!elementAsContainer()->playDisplayState("intro", bound<&WinCyclerPopup::onIntroComplete>(this), once, speed)) {
        // onIntroComplete will not be called in this case, so the popup is marked done here.
        // Otherwise whoever waits for isDone would wait on. The flipbook below is still tried.
        logError("{} has no intro", _symbol->name);
        forceFinish();
    }
    if (flipbook.empty())
        return;
    if (const auto player = element()->getAnimatedChildElementByName(flipbook)) {
        // "loop" is started from the end of "intro", on the element handed to the callback. The
        // player is also added as a tick handler, which gives it the time to move.
        player->startAnimation("intro", once,
                               [](IAnimatedDisplayElement& played) { played.startAnimation("loop", endless); });
        addTickHandler(player);
    } else
        logError("{} has no flipbook {}", _symbol->name, flipbook);
}

std::shared_ptr<ITextDisplayElement> WinCyclerPopup::findText(const std::string& elementName) {
    auto text = elementAsContainer()->getTextChildElementByName(elementName);
    if (!text)
        logWarn("Text field {0} not found in {1}, check configuration in actions config", elementName, _symbol->name);
    return text;
}

void WinCyclerPopup::setAmountText(const std::string& elementName, double amount) {
    constexpr double delayMs = 1000;
    const auto text = findText(elementName);
    if (!text)
        return;
    const auto meter = create<CoinTextMeterView>(text);
    addChildView(meter);
    // Hidden for the first second, so that the text can't be seen before the count. The meter then
    // starts from 0 and rolls up to the amount.
    meter->hide();
    _amountAlarm.set(delayMs, bound(this, [this, meter, amount] {
                         meter->show();
                         meter->setCurrentValue(0);
                         meter->setNextValue(amount);
                         triggerNodeEvent("sum", "reel");
                     }));
}

void WinCyclerPopup::setupTextView(const std::string& elementName) {
    if (const auto text = findText(elementName))
        addChildView(create<TextView>(text));
}

void WinCyclerPopup::dispose() {
    // The pending callback uses this popup and its meter, so it must not fire once the popup is
    // gone.
    _amountAlarm.stop();
    Described::dispose();
}

void FreeSpinsRetriggerPopup::onInitialize() {
    elementAsContainer()->setUpDisplayState("outro");
}

void FreeSpinsRetriggerPopup::animateIntro(double speed, const std::string& flipbook) {
    // Set before the base starts the intro, because onIntroComplete plays the outro at this same
    // speed.
    _speed = speed;
    Described::animateIntro(speed, flipbook);
    // Each of these is optional: a missing child, or one that is no container, gives a null
    // pointer and is passed over.
    for (const char* name : {"StarShower1", "BlastSide1W", "BlastSide1E"})
        if (const auto stars =
                std::dynamic_pointer_cast<IDisplayElementContainer>(element()->getChildElementByName(name))) {
            stars->playDisplayState("anim");
            addTickHandler(stars);
        }
}

void FreeSpinsRetriggerPopup::setAmountText(const std::string& elementName, double amount) {
    // Written at once, without the delay and the roll-up of the base.
    if (const auto text = findText(elementName))
        text->setTextWithNumber(amount);
}

void FreeSpinsRetriggerPopup::onIntroComplete() {
    // Done comes only after the outro, or right away when there is none to play.
    if (!elementAsContainer()->playDisplayState("outro", bound<&FreeSpinsRetriggerPopup::forceFinish>(this), once,
                                                _speed))
        forceFinish();
}

} // namespace brisnel
