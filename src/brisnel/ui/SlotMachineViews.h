#pragma once

#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// The pictures of a suite's machines lie in a pack of that name.
inline std::string slotIconsPackOf(const std::string& suiteId) {
    return suiteId + "SlotMachineIcons";
}

/// The picture of a machine.
class SlotMachineIconView : public Described<SlotMachineIconView, View> {
public:
    SlotMachineIconView(const std::string& suiteId, const std::string& slotId);

    static void describe(Description<SlotMachineIconView>& icon) {
        icon.property<&SlotMachineIconView::_symbol>("symbol").asset("element", {.reference = "symbol"});
    }

private:
    std::shared_ptr<AssetReference> _symbol;
};

/// A machine as it stands on the board of its suite, with its name. Whatever else belongs to it there is hidden.
class SlotMachineWidget : public Described<SlotMachineWidget, View> {
public:
    static void describe(Description<SlotMachineWidget>& widget) {
        widget.property<&SlotMachineWidget::_symbol>("symbol")
            .asset("element", {.reference = "symbol"})
            .asset<&SlotMachineWidget::_name>({.name = "txtGameName"})
            .assets<&SlotMachineWidget::_anchorGameWidgetOff, &SlotMachineWidget::_anchor>()
            .setUp<&SlotMachineWidget::setUp>();
    }

protected:
    SlotMachineWidget(const std::string& suiteId, std::string slotId);

    const std::string& slotId() const { return _slotId; }
    AnchorView& iconPlace() const { return *_anchorGameWidgetOff; }
    AnchorView& mascotPlace() const { return *_anchor; }

private:
    void setUp();

    std::string _slotId;
    std::shared_ptr<AssetReference> _symbol;
    std::shared_ptr<TextView> _name;
    std::shared_ptr<AnchorView> _anchorGameWidgetOff;
    std::shared_ptr<AnchorView> _anchor;
};

/// A machine that is about to be played, with the mascot on it.
class SlotMachineEntryView : public Described<SlotMachineEntryView, SlotMachineWidget> {
public:
    SlotMachineEntryView(const std::string& suiteId, const std::string& slotId);

protected:
    void onInitialize() override;

private:
    std::string _suiteId;
};

} // namespace brisnel
