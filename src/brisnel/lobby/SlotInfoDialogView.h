/*
 * Declares the dialog that describes one machine. The constructor makes a reference to the suite's
 * own panel, and describe names it as the source of the dialog's element, so each suite can have
 * its own look. Texts and pictures are filled in by onInitialize.
 */
#pragma once

#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Tells what a machine is like, with a picture of it and one of a game that it leads to.
class SlotInfoDialogView : public Described<SlotInfoDialogView, UIDialogView> {
public:
    // Sent by the close button and bound by the dialog itself, which then closes.
    static inline const EventType CLOSE_BUTTON_PRESS = "SlotInfoDialogView_CloseButtonPress";

    explicit SlotInfoDialogView(const ShowMachineInfo& request);

    static void describe(Description<SlotInfoDialogView>& dialog) {
        using Self = SlotInfoDialogView;
        // The element is looked up through this property, so _symbol has to be set by the
        // constructor already.
        dialog.property<&Self::_symbol>("symbol")
            .asset("element", {.reference = "symbol"})
            .assets<&Self::_btnClose>()
            .asset<&Self::_title>({.name = "txtTitle"})
            .asset<&Self::_info>({.name = "txtInfo"})
            .assets<&Self::_anchorGameMain>()
            .extras<&Self::_anchorGameBonus>();
    }

protected:
    void onInitialize() override;

private:
    // Must stay declared before _symbol, whose initializer reads it; members are initialized in
    // the order of their declaration.
    std::string _suiteId;
    std::string _slotId;
    std::shared_ptr<AssetReference> _symbol;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<TextView> _title;
    std::shared_ptr<TextView> _info;
    std::shared_ptr<AnchorView> _anchorGameMain;
    std::shared_ptr<AnchorView> _anchorGameBonus;
};

} // namespace brisnel
