#pragma once

#include "platform/context/Command.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// The content of the third screen: all of it comes from a layout.
class GiftsLayer : public platform::Described<GiftsLayer, sorbel::ScreenLayerView> {
public:
    using Described::Described;

    static void describe(platform::Description<GiftsLayer>& layer) { layer.asset("element", {"gifts", "shelf"}); }
};

/// Hands over some coins, out of the gift that was opened.
class GiftDialog : public platform::Described<GiftDialog, sorbel::UIDialogView> {
public:
    GiftDialog(std::int64_t coins, std::string gift)
        : Described(nullptr, "gift"), _coins(coins), _giftSymbol(std::move(gift)) {}

    static void describe(platform::Description<GiftDialog>& dialog) {
        dialog.asset("element", {"gifts", "giftDialog"}).assets<&GiftDialog::_gift, &GiftDialog::_message>();
    }

protected:
    void onInitialize() override;

private:
    void wait();
    void leave();

    std::int64_t _coins;
    std::string _giftSymbol;
    std::shared_ptr<sorbel::AnchorView> _gift;
    std::shared_ptr<sorbel::ITextDisplayElement> _message;
};

class OpenGiftCommand : public platform::Described<OpenGiftCommand, platform::Command> {
public:
    static inline const platform::EventType OPEN_GIFT = "OpenGift";

    OpenGiftCommand(const sorbel::IDataEvent& event, std::shared_ptr<sorbel::MainViewManager> views)
        : _coins(event.get("coins").integer()), _gift(event.get("gift").text()), _views(std::move(views)) {}
    void execute() override { _views->dialogManager().openDialogInFront(platform::create<GiftDialog>(_coins, _gift)); }

private:
    std::int64_t _coins;
    std::string _gift;
    std::shared_ptr<sorbel::MainViewManager> _views;
};

} // namespace brisnel
