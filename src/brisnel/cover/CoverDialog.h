#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/display/view/UIDialogView.h"

namespace brisnel {

class CoverDialogView
    : public platform::Described<CoverDialogView, sorbel::UIDialogView, IViewBlocksAndroidBackButton> {
public:
    CoverDialogView() : Described(nullptr, "cover_dialog") {}
};

} // namespace brisnel
