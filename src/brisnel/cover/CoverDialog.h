#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/display/view/UIDialogView.h"

namespace brisnel {

namespace CoverContextEvents {

/// Keeps the player from touching anything until the other event comes. Nothing is seen of it but a darker screen.
inline constexpr const char* OPEN = "CoverContextEvents_OPEN";
/// However often it was opened.
inline constexpr const char* CLOSE = "CoverContextEvents_CLOSE";

} // namespace CoverContextEvents

class CoverDialogView
    : public platform::Described<CoverDialogView, sorbel::UIDialogView, IViewBlocksAndroidBackButton> {
public:
    CoverDialogView() : Described(nullptr, "cover_dialog") {}
};

} // namespace brisnel
