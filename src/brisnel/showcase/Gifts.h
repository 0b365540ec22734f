#pragma once

#include "brisnel/save/SaveDeltaHelper.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The content of the third screen: all of it comes from a layout.
class GiftsLayer : public platform::Described<GiftsLayer, sorbel::ScreenLayerView> {
public:
    using Described::Described;

    static void describe(platform::Description<GiftsLayer>& layer) { layer.asset("element", {"gifts", "shelf"}); }
};

/// Shows the coins in the gift that was opened, and asks for them when the player takes them.
class GiftDialog : public platform::Described<GiftDialog, sorbel::UIDialogView> {
public:
    static inline const platform::EventType OPEN = "Gift_OPEN", COLLECT = "Gift_COLLECT";

    explicit GiftDialog(const sorbel::IDataEvent& event)
        : Described(nullptr, "gift"), _coins(event.get("coins").integer()), _symbol(event.get("gift").text()) {}

    static void describe(platform::Description<GiftDialog>& dialog) {
        dialog.asset("element", {"gifts", "giftDialog"}).assets<&GiftDialog::_gift, &GiftDialog::_message>();
    }

protected:
    void onInitialize() override;

private:
    void collect();

    std::int64_t _coins;
    std::string _symbol;
    std::shared_ptr<sorbel::AnchorView> _gift;
    std::shared_ptr<sorbel::ITextDisplayElement> _message;
};

/// Gives the player the coins. They are saved, too.
class CollectGiftCommand : public platform::Described<CollectGiftCommand, platform::Command> {
public:
    explicit CollectGiftCommand(const sorbel::IDataEvent& event) : _coins(event.get("coins").integer()) {}

    void execute() override {
        _changes->beginDebugGiveCoinsChange(hundredths * _coins);
        _changes->batchChange();
    }

private:
    static constexpr double hundredths = 100;

    std::int64_t _coins;
    platform::Shared<SaveDeltaHelper> _changes;
};

class GiftsSetupCommand : public platform::Described<GiftsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override {
        hearViews({GiftDialog::OPEN, GiftDialog::COLLECT});
        openOn<GiftDialog>(GiftDialog::OPEN);
        on<CollectGiftCommand>(GiftDialog::COLLECT);
    }
};

} // namespace brisnel
