/*
 * Fills the dialog from the two ids of the request, by joining them with fixed endings: a machine
 * "abc" has the title "abc_title" and the main picture "_Lobby_Component_abc_Main" among the
 * assets of its suite.
 */
#include "brisnel/lobby/SlotInfoDialogView.h"

#include "brisnel/ui/SlotMachineViews.h"

namespace brisnel {

SlotInfoDialogView::SlotInfoDialogView(const ShowMachineInfo& request)
    : _suiteId(request.suiteId), _slotId(request.slotId),
      _symbol(create<AssetReference>(_suiteId, "PanelSlotInfo", slotIconsPackOf(_suiteId))) {
    setName("SlotInfo_" + _suiteId + "_" + _slotId);
}

void SlotInfoDialogView::onInitialize() {
    _title->setText(_slotId + "_title");
    _info->setText(_slotId + "_infoText");
    const std::string picture = "_Lobby_Component_" + _slotId;
    _anchorGameMain->setAsset(_suiteId, picture + "_Main");
    _anchorGameBonus->setAsset(_suiteId, picture + "_Bonus");
    _btnClose->setClickEvent(CLOSE_BUTTON_PRESS);
    bindEvent(CLOSE_BUTTON_PRESS, bound<&SlotInfoDialogView::close>(this));
}

} // namespace brisnel
