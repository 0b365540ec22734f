#pragma once

#include "brisnel/showcase/MascotPanel.h"
#include "brisnel/showcase/PlayerPanel.h"
#include "sorbel/display/view/ScreenLayerView.h"

namespace brisnel {

class Showcase;

/// The content of the first screen: what the display list can show, and who plays.
class PicturesLayer : public platform::Described<PicturesLayer, sorbel::ScreenLayerView> {
public:
    using Described::Described;

    static void describe(platform::Description<PicturesLayer>& layer) {
        layer.asset("element", {"showcase", "pictures"}).assets<&PicturesLayer::_player>();
    }

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<PlayerPanel> _player;
    std::shared_ptr<Showcase> _showcase;
};

/// The content of the second screen: what views can do, and the mascot.
class ViewsLayer : public platform::Described<ViewsLayer, sorbel::ScreenLayerView> {
public:
    using Described::Described;

    static void describe(platform::Description<ViewsLayer>& layer) {
        layer.asset("element", {"showcase", "views"}).asset<&ViewsLayer::_mascot>({.name = "mascotPanel"});
    }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<MascotPanel> _mascot;
};

/// The controls of all screens.
class NavigationLayer : public platform::Described<NavigationLayer, sorbel::ScreenLayerView> {
public:
    static inline const platform::EventType GO_BEHIND_CURTAIN = "GoBehindCurtain";

    using Described::Described;

    static void describe(platform::Description<NavigationLayer>& layer) {
        layer.asset("element", {"showcase", "navigation"});
    }
};

} // namespace brisnel
