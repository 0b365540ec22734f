/*
 * Shows a page of the game server inside a dialog. The command joins the server's URL, "pages/"
 * and the name from the event, and opens the dialog with the result. The dialog then makes and
 * drops its web view as it moves to the front and back, and fits it to the frame when the stage
 * changes size.
 */
#pragma once

#include "brisnel/ui/SlotsWebView.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {

/// Shows a web page while it is in front.
class PageDialog : public platform::Described<PageDialog, sorbel::UIDialogView> {
public:
    explicit PageDialog(std::string url) : Described(nullptr, "page"), _url(std::move(url)) {}

    static void describe(platform::Description<PageDialog>& dialog) {
        dialog.asset("element", {"showcase", "pageDialog"}).assets<&PageDialog::_frame>();
    }

    void onPlacedInFront() override;
    void onPlacedBehindFrontDialog() override;
    void onStageResize() override;
    // Lets go of the page too, since a dialog may end while still in front.
    void dispose() override;

protected:
    void onInitialize() override;

private:
    /// The pixels that the frame covers.
    platform::Rect place() const;

    std::string _url;
    std::shared_ptr<sorbel::IDisplayElement> _frame;
    // Null until the dialog is first in front and whenever it is behind another, so users have to
    // check it.
    std::shared_ptr<SlotsWebView> _page;
};

/// Opens the "page" of that name on the game server.
class ShowPageCommand : public platform::Described<ShowPageCommand, platform::Command> {
public:
    static inline const platform::EventType SHOW_PAGE = "ShowPage";

    ShowPageCommand(const sorbel::IDataEvent& event, std::shared_ptr<sorbel::RESTServiceManager> servers,
                    std::shared_ptr<sorbel::MainViewManager> views)
        : _page(event.get("page").text()), _servers(std::move(servers)), _views(std::move(views)) {}
    void execute() override;

private:
    std::string _page;
    std::shared_ptr<sorbel::RESTServiceManager> _servers;
    std::shared_ptr<sorbel::MainViewManager> _views;
};

} // namespace brisnel
