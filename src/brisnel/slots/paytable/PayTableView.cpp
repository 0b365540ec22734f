/*
 * Opens the pay table as a dialog in front of the current screen and switches between its pages.
 * The command fetches the machine's configuration and creates the view, which builds its three
 * pages once, on initialization. A selected tab leads through setPage() to the page with the same
 * index, so the tabs of the layout and _pages have to keep the same order.
 */
#include "brisnel/slots/paytable/PayTableView.h"

#include "brisnel/slots/machine/MachineModeConstants.h"

namespace brisnel {

void PayTableShowViewCommand::execute(const ShowPayTable& event) {
    _configurations->getConfig<proto::PayTableConfig>(
        event.machine.slotId + MachineModeConstants::PAY_TABLE_CONFIG_SUFFIX,
        [machine = event.machine, views = _views](auto config) {
            if (UIDialogViewManager* const dialogs = views->currentScreenDialogManager())
                dialogs->openDialogInFront(create<PayTableView>(machine, std::move(config)));
        });
}

PayTableView::PayTableView(PayTableMachine machine, std::shared_ptr<const proto::PayTableConfig> config)
    : Described(nullptr, "PayTableView", Cover::fullScreen), _machine(std::move(machine)), _config(std::move(config)),
      _tabs(create<UIRadioGridManager>()) {}

void PayTableView::onInitialize() {
    _pages = {create<PayTablePagePaysView>(_machine, _config->paysPage),
              create<PayTablePageSpecialView>(_machine, _config->specialPage),
              create<PayTablePagePaylinesView>(_machine)};
    addTabs();
    setPage(0);
    _btnClose->setClickEvent("PayTableViewEvents_CLOSE");
    bindEvent("PayTableViewEvents_CLOSE", bound<&PayTableView::close>(this));
}

/// As many as there are in a row from "btnPage01" on.
void PayTableView::addTabs() {
    for (int number = 1;; ++number) {
        auto tab = std::dynamic_pointer_cast<UITabButton>(getChildViewByName("btnPage0" + std::to_string(number)));
        if (!tab)
            break;
        _tabs->addRadioButton(std::move(tab));
    }
    _tabs->setSelectedButton(0);
    // Connected only after the first button was selected, so the first page doesn't depend on this
    // signal: onInitialize() sets it itself.
    _tabs->signalSelected.add(bound(this, [this](int index) { setPage(index); }));
}

void PayTableView::setPage(std::size_t index) {
    // A negative index from the signal becomes a huge number here and is refused too.
    if (index < _pages.size())
        _anchorPage->setView(_pages[index], AnchorView::FormerView::keep);
}

void PayTableView::dispose() {
    Described::dispose();
    // The anchor shows one page at a time; the others are reached only through this list.
    for (const auto& page : _pages)
        page->dispose();
}

} // namespace brisnel
