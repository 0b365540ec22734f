/*
 * Declares a dialog that is filled through its add methods and then opened by its owner. The add
 * methods end in one common step that puts a line into the menu. The avatar and the callback are
 * given at construction, and the callback is used when the dialog has closed.
 */
#pragma once

#include "brisnel/slots/atw/ATWAwardItemView.h"
#include "brisnel/slots/atw/PickerMrQuandrelController.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// Tells what was won in a pick-a-prize game, line by line, and goes by itself.
class ATWPickerResultsDialogView
    : public Described<ATWPickerResultsDialogView, MadeOfSymbol<UIDialogView>, IViewBlocksAndroidBackButton> {
public:
    /// Calls back when it is closed.
    ATWPickerResultsDialogView(const std::string& pack, const std::string& avatarPack, Callback<void()> callback);

    static void describe(Description<ATWPickerResultsDialogView>& dialog) {
        using Self = ATWPickerResultsDialogView;
        // The avatar's symbol comes from another pack than the dialog, hence the reference held in
        // a property.
        dialog.property<&Self::_avatarSymbol>("avatarRef")
            .asset<&Self::_avatar>({.reference = "avatarRef", .isAddedByHand = true})
            .assets<&Self::_panelBonusPickerResults, &Self::_layoutMenu, &Self::_anchorMrQ>();
    }

    // Each adds a line below the others.
    /// In hundredths.
    void addCoins(double amount);
    // Shown as a plain number, unlike the coins.
    void addDiamonds(double amount);
    void addPicks(std::uint32_t picks);
    // Writes the product only; the resulting amount needs a call of addCoins.
    void addMultipliers(double betMultiplier, const std::vector<PickerAward>& awards);

protected:
    void onInitialize() override;
    void onArrived() override;
    void onClosed() override;

private:
    void addText(const std::string& kind, std::string text);
    void addLine(std::shared_ptr<View> line);

    std::string _pack;
    // Made in the constructor, as the description reads it to find the avatar.
    std::shared_ptr<AssetReference> _avatarSymbol;
    Callback<void()> _callback;
    std::shared_ptr<AvatarView> _avatar;
    std::shared_ptr<IDisplayElementContainer> _panelBonusPickerResults;
    std::shared_ptr<UIGridView> _layoutMenu;
    std::shared_ptr<AnchorView> _anchorMrQ;
};

} // namespace brisnel
