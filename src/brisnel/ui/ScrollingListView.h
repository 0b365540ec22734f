#pragma once

#include "platform/display/MomentumController.h"
#include "sorbel/display/widget/ClipRectView.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// A list that is dragged up and down when it is longer than its window. Its symbol has the list as "layoutMenu", from
/// the top of the "window" on.
class ScrollingListView : public Described<ScrollingListView, View> {
public:
    using MadeAround = IDisplayElementContainer;

    explicit ScrollingListView(std::shared_ptr<IDisplayElementContainer> element) : Described(std::move(element)) {}

    static void describe(Description<ScrollingListView>& list) {
        list.assets<&ScrollingListView::_window, &ScrollingListView::_layoutMenu>();
    }

    /// The entries. Whoever removes one calls scrollToTop().
    UIGridView& list() const { return *_layoutMenu; }
    void scrollToTop();

    /// Tells where the seen part of the list begins and how long it is, both as a share of the whole list.
    Signal<double, double> scrolled;

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    void tellPlace();

    std::shared_ptr<ClipRectView> _window;
    std::shared_ptr<UIGridView> _layoutMenu;
    std::shared_ptr<MomentumController> _momentum = create<MomentumController>();
    std::shared_ptr<PanGesture> _finger;
    double _top = 0;
    double _contentHeight = 0;
    std::size_t _numEntries = 0;
};

} // namespace brisnel
