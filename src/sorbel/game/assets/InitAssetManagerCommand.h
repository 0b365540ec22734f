#pragma once

#include "platform/context/Command.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/display/FontsManager.h"

namespace sorbel {

/// Switches on what needs assets, as soon as there is an asset manager: fonts, layouts, and views that fill themselves.
/// AssetManagerReady::TYPE tells when that is done.
class InitAssetManagerCommand : public Described<InitAssetManagerCommand, Command> {
public:
    void execute() override;

private:
    void onFontsLoaded();

    Shared<AssetManager> _assetManager;
};

} // namespace sorbel
