#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/display/view/UIDialogView.h"

namespace brisnel {

class CoverDialogView : public Described<CoverDialogView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    CoverDialogView() : Described(nullptr, "cover_dialog") {}
};

} // namespace brisnel
