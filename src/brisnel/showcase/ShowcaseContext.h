#pragma once

#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/PackHold.h"
#include "sorbel/game/VitrelGameContext.h"

namespace brisnel {

/// Shows what the framework can do, until there is a lobby to show.
class ShowcaseContext : public platform::Described<ShowcaseContext, sorbel::VitrelGameContext> {
public:
    using Described::Described;

protected:
    void startup() override;
    void mapMediators() override;
    void mapEvents() override;

private:
    void addScreens();
    void loadAssets();
    void loadPictures();

    std::shared_ptr<sorbel::AssetManager> _assets;
    /// The packs that are shown all the time.
    std::vector<std::shared_ptr<sorbel::PackHold>> _pictures;
};

} // namespace brisnel
