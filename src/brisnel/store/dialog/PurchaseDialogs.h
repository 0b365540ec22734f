#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Command.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/TextMeterView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Tells how a purchase goes. Its button closes it.
class PurchaseDialogView : public platform::Described<PurchaseDialogView, sorbel::UIDialogView> {
public:
    static void describe(platform::Description<PurchaseDialogView>& dialog) {
        dialog.asset("element", {"store", "ScreenPurchaseConfirmation"})
            .assets<&PurchaseDialogView::_btnOK>()
            .asset<&PurchaseDialogView::_title>({.name = "labelTitle"})
            .asset<&PurchaseDialogView::_message>({.name = "labelSubtitle"});
    }

protected:
    explicit PurchaseDialogView(std::string name) : Described(nullptr, std::move(name)) {}

    void onInitialize() override;

    sorbel::UIButton& button() { return *_btnOK; }
    sorbel::ITextDisplayElement& title() { return *_title; }
    sorbel::ITextDisplayElement& message() { return *_message; }

private:
    std::shared_ptr<sorbel::UIButton> _btnOK;
    std::shared_ptr<sorbel::ITextDisplayElement> _title;
    std::shared_ptr<sorbel::ITextDisplayElement> _message;
};

/// Counts up what was bought, beside its picture; or says why there is nothing yet.
class PurchaseConfirmationDialogView : public platform::Described<PurchaseConfirmationDialogView, PurchaseDialogView> {
public:
    explicit PurchaseConfirmationDialogView(ShowPurchaseConfirmation purchase)
        : Described("purchaseConfirmation"), _purchase(std::move(purchase)) {}

    static void describe(platform::Description<PurchaseConfirmationDialogView>& dialog) {
        dialog.asset<&PurchaseConfirmationDialogView::_picture>({.name = "anchorCurrency"})
            .asset<&PurchaseConfirmationDialogView::_amount>({.name = "labelAmt"});
    }

    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    bool isBought() const;

    ShowPurchaseConfirmation _purchase;
    platform::Shared<sorbel::TextLocalizer> _texts;
    std::shared_ptr<sorbel::AnchorView> _picture;
    std::shared_ptr<sorbel::TextMeterView> _amount;
};

/// Tells whoever waits for a purchase at once how it has ended. Who does something else by now is told when that is
/// over.
class ShowPurchaseConfirmationCommand
    : public platform::CommandOn<ShowPurchaseConfirmationCommand, ShowPurchaseConfirmation> {
public:
    void execute(const ShowPurchaseConfirmation& purchase) override;

private:
    platform::Shared<sorbel::MainViewManager> _views;
    platform::Shared<DialogQueue> _dialogs;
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
