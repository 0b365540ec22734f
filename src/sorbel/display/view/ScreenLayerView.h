#pragma once

#include "sorbel/display/view/ContainerView.h"

namespace sorbel {

/// A layer of a screen, or of the main view manager. It may bind events of its screen before it belongs to one.
class ScreenLayerView : public Described<ScreenLayerView, LayerView> {
public:
    using Described::Described;

    // For a layer that has more to do when it comes and goes.
    virtual void show() { View::show(); }
    virtual void hide() { View::hide(); }

    void bindScreenEvent(EventType type, Listener listener);
    void unbindScreenEvent(EventType type, const Listener& listener);

private:
    friend class ScreenView;

    void setScreen(View& screen);

    View* _screen = nullptr;
    std::vector<std::pair<EventType, Listener>> _screenBindings;
};

} // namespace sorbel
