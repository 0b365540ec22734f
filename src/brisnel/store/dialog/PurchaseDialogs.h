#pragma once

#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Tells how a purchase goes. Its button closes it.
class PurchaseDialogView : public platform::Described<PurchaseDialogView, sorbel::UIDialogView> {
public:
    static void describe(platform::Description<PurchaseDialogView>& dialog) {
        dialog.asset("element", {"store", "ScreenPurchaseConfirmation"})
            .asset<&PurchaseDialogView::_button>({.name = "btnOK"})
            .asset<&PurchaseDialogView::_title>({.name = "labelTitle"})
            .asset<&PurchaseDialogView::_message>({.name = "labelSubtitle"});
    }

protected:
    explicit PurchaseDialogView(std::string name) : Described(nullptr, std::move(name)) {}

    void onInitialize() override;

    sorbel::UIButton& button() { return *_button; }
    sorbel::ITextDisplayElement& title() { return *_title; }
    sorbel::ITextDisplayElement& message() { return *_message; }

private:
    std::shared_ptr<sorbel::UIButton> _button;
    std::shared_ptr<sorbel::ITextDisplayElement> _title;
    std::shared_ptr<sorbel::ITextDisplayElement> _message;
};

class PurchaseConfirmationDialogView : public platform::Described<PurchaseConfirmationDialogView, PurchaseDialogView> {
public:
    explicit PurchaseConfirmationDialogView(const ShowPurchaseConfirmation& event)
        : Described("purchaseConfirmation"), _outcome(event) {}

protected:
    void onInitialize() override;

private:
    ShowPurchaseConfirmation _outcome;
};

class PurchaseFailedDialogView : public platform::Described<PurchaseFailedDialogView, PurchaseDialogView> {
public:
    PurchaseFailedDialogView() : Described("purchaseFailed") {}

protected:
    void onInitialize() override;
};

/// Keeps the player from everything else while a purchase is under way. It stays until that has ended; only when it
/// takes very long, the player can give up waiting.
class PurchaseInProgressDialogView
    : public platform::Described<PurchaseInProgressDialogView, PurchaseDialogView, IViewBlocksAndroidBackButton> {
public:
    PurchaseInProgressDialogView() : Described("purchaseInProgress") {}

    platform::Signal<> cancelled;

protected:
    void onInitialize() override;

private:
    static constexpr std::uint32_t BUTTON_TIMER_TIME = 45'000;

    sorbel::TickingTimer _patience{BUTTON_TIMER_TIME, 1, platform::bound(this, [this] { button().setEnabled(true); })};
};

} // namespace brisnel
