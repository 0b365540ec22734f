#pragma once

#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A dialog that the menu leads to. Its layout has a button that closes it; what the others of it do can stand there,
/// too.
class MenuDialogView : public Described<MenuDialogView, UIDialogView> {
public:
    static void describe(Description<MenuDialogView>& dialog) {
        dialog.assets<&MenuDialogView::_btnClose>().setUp<&MenuDialogView::setUp>();
    }

protected:
    explicit MenuDialogView(std::string name) : Described(nullptr, std::move(name)) {}

private:
    void setUp() { _btnClose->clicked.add(bound<&MenuDialogView::close>(this)); }

    std::shared_ptr<UIButton> _btnClose;
};

/// Leads to the texts that go with the game.
class AboutDialogView : public Described<AboutDialogView, MenuDialogView> {
public:
    AboutDialogView() : Described("AboutDialogView") {}

    static void describe(Description<AboutDialogView>& dialog) { dialog.asset("element", {"options", "PanelAbout"}); }
};

} // namespace brisnel
