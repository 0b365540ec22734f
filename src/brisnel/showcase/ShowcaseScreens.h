#pragma once

#include "platform/context/MediatorMap.h"
#include "sorbel/display/view/ScreenLayerView.h"

namespace brisnel {

class Showcase;

/// The content of the first screen: what the display list can show.
class PicturesLayer : public platform::Described<PicturesLayer, sorbel::ScreenLayerView> {
public:
    using Described::Described;

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<Showcase> _showcase;
};

/// The content of the second screen: what views can do.
class ViewsLayer : public platform::Described<ViewsLayer, sorbel::ScreenLayerView> {
public:
    using Described::Described;

protected:
    void onInitialize() override;
};

/// The controls of both screens.
class NavigationLayer : public platform::Described<NavigationLayer, sorbel::ScreenLayerView> {
public:
    static inline const platform::EventType GO_BEHIND_CURTAIN = "GoBehindCurtain";

    using Described::Described;

protected:
    void onInitialize() override;
};

} // namespace brisnel
