#pragma once

#include "brisnel/config/ConfigService.h"
#include "brisnel/slots/paytable/PayTablePages.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIRadioGridManager.h"

namespace brisnel {

/// The player wants to know what a machine pays.
struct ShowPayTable {
    static constexpr const char* TYPE = "PayTableContextEvents_SHOW_PAYTABLE";
    PayTableMachine machine;
};

/// The pay table: tabs for what the symbols pay, for what else there is, and for the lines.
class PayTableView : public Described<PayTableView, UIDialogView> {
public:
    PayTableView(PayTableMachine machine, std::shared_ptr<const proto::PayTableConfig> config);

    static void describe(Description<PayTableView>& table) {
        table.asset("element", {"payTable", "ScreenPaytable"})
            .assets<&PayTableView::_btnClose, &PayTableView::_anchorPage>();
    }

    /// An index that has no page changes nothing.
    void setPage(std::size_t index);

    void dispose() override;

protected:
    void onInitialize() override;

private:
    void addTabs();

    PayTableMachine _machine;
    std::shared_ptr<const proto::PayTableConfig> _config;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<AnchorView> _anchorPage;
    std::shared_ptr<UIRadioGridManager> _tabs;
    std::vector<std::shared_ptr<View>> _pages;
};

class PayTableShowViewCommand : public CommandOn<PayTableShowViewCommand, ShowPayTable> {
public:
    void execute(const ShowPayTable& event) override;

private:
    Shared<ConfigService> _configurations;
    Shared<MainViewManager> _views;
};

} // namespace brisnel
