#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/view/UIDialogView.h"

namespace brisnel {

class ActionQueue;

/// Celebrates something that a spin has won. While it is open, the machine stands still behind it, so it keeps the
/// machine's presentation going. A tap anywhere tells its action to end; only that closes it, and what is still seen of
/// it fades.
class WinCyclerPopup : public Described<WinCyclerPopup, UIDialogView, IClickHandler, IViewBlocksAndroidBackButton> {
public:
    static inline const EventType CLICKED = "WinCyclerPopup_CLICKED";

    WinCyclerPopup(std::shared_ptr<AssetReference> symbol, ActionQueue& queue);

    static void describe(Description<WinCyclerPopup>& popup) {
        popup.property<&WinCyclerPopup::_symbol>("contentRef")
            .asset("element", {.reference = "contentRef"})
            .setUp<&WinCyclerPopup::setUp>();
    }

    /// Plays "intro", and a flipbook in it, if one is named: its "intro", and then "loop" for as long as the popup is
    /// open.
    virtual void animateIntro(double speed, const std::string& flipbook);
    /// Has a text element roll up to an amount.
    virtual void setAmountText(const std::string& elementName, double amount);
    /// Has a text element show its text in the player's language.
    void setupTextView(const std::string& elementName);

    /// Whether it has been seen to its end, or tapped away.
    bool isDone() const { return _isDone || isDisposed(); }
    void forceFinish() { _isDone = true; }

    void onClick() override { triggerEvent(CLICKED); }
    void onTick(std::uint32_t deltaMs) override;
    void dispose() override;

protected:
    void move(const char* state, Callback<void()> onMoved) override;
    virtual void onIntroComplete() { _isDone = true; }
    /// None, and a warning, when the popup has no such text.
    std::shared_ptr<ITextDisplayElement> findText(const std::string& elementName);

private:
    void setUp();

    std::shared_ptr<AssetReference> _symbol;
    ActionQueue& _queue;
    Alarm _amountAlarm;
    bool _isDone = false;
};

/// Tells how many free spins there are besides, amid stars.
class FreeSpinsRetriggerPopup : public Described<FreeSpinsRetriggerPopup, WinCyclerPopup> {
public:
    using Described::Described;

    void animateIntro(double speed, const std::string& flipbook) override;
    void setAmountText(const std::string& elementName, double amount) override;

protected:
    void onInitialize() override;
    void onIntroComplete() override;

private:
    double _speed = 1;
};

} // namespace brisnel
