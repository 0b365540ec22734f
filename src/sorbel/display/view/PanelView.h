#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// A view that covers the whole screen with its element.
class PanelView : public Described<PanelView, View> {
public:
    explicit PanelView(std::shared_ptr<IDisplayElement> element = nullptr) : Described(std::move(element)) {}

    void onStageResize() override {
        View::onStageResize();
        element()->setWidth(viewport().width);
        element()->setHeight(viewport().height);
    }
};

} // namespace sorbel
