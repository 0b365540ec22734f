/*
 * Builds a machine's picture and its widget from symbols in the icon pack of its suite. The widget
 * sets the name and hides the children it has no use for, while the entry view fills the two
 * anchors with the icon and the mascot.
 */
#include "brisnel/ui/SlotMachineViews.h"

namespace brisnel {
namespace {

std::shared_ptr<AssetReference> symbolOf(const std::string& suiteId, const std::string& name) {
    // For the mascot on it.
    return create<AssetReference>(slotIconsPackOf(suiteId), name, "mascot");
}

} // namespace

SlotMachineIconView::SlotMachineIconView(const std::string& suiteId, const std::string& slotId)
    : Described(nullptr, slotIconsPackOf(suiteId)),
      _symbol(symbolOf(suiteId, "_MovieClips_Component_" + slotId + "_BackerOn_mc")) {}

// The base is constructed first, so it reads slotId before the member moves it away.
SlotMachineWidget::SlotMachineWidget(const std::string& suiteId, std::string slotId)
    : Described(nullptr, slotId), _slotId(std::move(slotId)), _symbol(symbolOf(suiteId, "ComponentGameWidget")) {}

void SlotMachineWidget::setUp() {
    _name->setText(_slotId + "_title");
    // A symbol may lack some of these children, which are then passed over.
    for (const char* child : {"txtDownload", "componentDownload", "btnInfo", "animLock", "animLockFB"})
        if (const auto found = element()->getChildElementByName(child))
            found->setVisible(false);
}

SlotMachineEntryView::SlotMachineEntryView(const std::string& suiteId, const std::string& slotId)
    : Described(suiteId, slotId), _suiteId(suiteId) {}

void SlotMachineEntryView::onInitialize() {
    iconPlace().setView(create<SlotMachineIconView>(_suiteId, slotId()));
    mascotPlace().setAsset(slotIconsPackOf(_suiteId), "_MovieClips_ComponentMrQuandrel");
}

} // namespace brisnel
