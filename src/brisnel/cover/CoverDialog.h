#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/game/FeatureSetupCommand.h"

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

class CoverSetupCommand : public platform::Described<CoverSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
