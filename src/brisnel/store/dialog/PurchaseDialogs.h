#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/model/StoreModel.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Command.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/TextMeterView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Tells how a purchase goes.
class PurchaseDialogView : public Described<PurchaseDialogView, UIDialogView> {
public:
    static void describe(Description<PurchaseDialogView>& dialog) {
        dialog.asset("element", {"store", "ScreenPurchaseConfirmation"})
            .assets<&PurchaseDialogView::_btnOK>()
            .asset<&PurchaseDialogView::_title>({.name = "labelTitle"})
            .asset<&PurchaseDialogView::_message>({.name = "labelSubtitle"});
    }

protected:
    explicit PurchaseDialogView(std::string name) : Described(nullptr, std::move(name)) {}

    UIButton& button() { return *_btnOK; }
    ITextDisplayElement& title() { return *_title; }
    ITextDisplayElement& message() { return *_message; }

private:
    std::shared_ptr<UIButton> _btnOK;
    std::shared_ptr<ITextDisplayElement> _title;
    std::shared_ptr<ITextDisplayElement> _message;
};

/// Counts up what was bought, beside its picture; or says why there is nothing yet.
class PurchaseConfirmationDialogView : public Described<PurchaseConfirmationDialogView, PurchaseDialogView> {
public:
    explicit PurchaseConfirmationDialogView(ShowPurchaseConfirmation purchase)
        : Described("purchaseConfirmation"), _purchase(std::move(purchase)) {}

    static void describe(Description<PurchaseConfirmationDialogView>& dialog) {
        dialog.asset<&PurchaseConfirmationDialogView::_picture>({.name = "anchorCurrency", .isExtra = true})
            .asset<&PurchaseConfirmationDialogView::_amount>({.name = "labelAmt", .isOptional = true});
    }

    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    /// Ends the promise when that has come.
    void onLaterPurchase(const ShowPurchaseConfirmation& later);

    ShowPurchaseConfirmation _purchase;
    Shared<Bus> _bus;
    Shared<TextLocalizer> _texts;
    std::shared_ptr<AnchorView> _picture;
    std::shared_ptr<TextMeterView> _amount;
};

/// Tells whoever waits for a purchase, or is in the store, at once how it has ended. Who does something else by now is
/// told when that is over.
class ShowPurchaseConfirmationCommand : public CommandOn<ShowPurchaseConfirmationCommand, ShowPurchaseConfirmation> {
public:
    void execute(const ShowPurchaseConfirmation& purchase) override;

private:
    Shared<MainViewManager> _views;
    Shared<DialogQueue> _dialogs;
    Shared<StoreModel> _store;
};

class PurchaseFailedDialogView : public Described<PurchaseFailedDialogView, PurchaseDialogView> {
public:
    PurchaseFailedDialogView() : Described("purchaseFailed") {}

protected:
    void onInitialize() override;
};

/// Keeps the player from everything else while a purchase is under way. It stays until that has ended; only when it
/// takes very long, the player can give up waiting.
class PurchaseInProgressDialogView
    : public Described<PurchaseInProgressDialogView, PurchaseDialogView, IViewBlocksAndroidBackButton> {
public:
    PurchaseInProgressDialogView() : Described("purchaseInProgress") {}

    Signal<> cancelled;

protected:
    void onInitialize() override;

private:
    static constexpr std::uint32_t BUTTON_TIMER_TIME = 45'000;

    TickingTimer _patience{BUTTON_TIMER_TIME, 1, bound(this, [this] { button().setEnabled(true); })};
};

} // namespace brisnel
