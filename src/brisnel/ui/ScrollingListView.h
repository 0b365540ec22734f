#pragma once

#include "platform/display/MomentumController.h"
#include "sorbel/display/widget/ClipRectView.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// A list that is dragged up and down when it is longer than its window. Its symbol has the list as "layoutMenu", from
/// the top of the "window" on.
class ScrollingListView : public platform::Described<ScrollingListView, sorbel::View> {
public:
    using MadeAround = sorbel::IDisplayElementContainer;

    explicit ScrollingListView(std::shared_ptr<sorbel::IDisplayElementContainer> element)
        : Described(std::move(element)) {}

    static void describe(platform::Description<ScrollingListView>& list) {
        list.assets<&ScrollingListView::_window, &ScrollingListView::_layoutMenu>();
    }

    /// The entries. Whoever removes one calls scrollToTop().
    sorbel::UIGridView& list() const { return *_layoutMenu; }
    void scrollToTop();

    /// Tells where the seen part of the list begins and how long it is, both as a share of the whole list.
    platform::Signal<double, double> scrolled;

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    void tellPlace();

    std::shared_ptr<sorbel::ClipRectView> _window;
    std::shared_ptr<sorbel::UIGridView> _layoutMenu;
    std::shared_ptr<platform::MomentumController> _momentum =
        platform::create<platform::MomentumController>(&platform::Point::y);
    std::shared_ptr<platform::PanGesture> _finger;
    double _top = 0;
    double _contentHeight = 0;
    std::size_t _numEntries = 0;
};

} // namespace brisnel
