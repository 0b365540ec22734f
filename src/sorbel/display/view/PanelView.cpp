/*
 * Stretches the view's element to the viewport again at every stage resize.
 */
#include "sorbel/display/view/PanelView.h"

namespace sorbel {

void PanelView::onStageResize() {
    View::onStageResize();
    element()->setWidth(viewport().width);
    element()->setHeight(viewport().height);
}

} // namespace sorbel
