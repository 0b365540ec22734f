#pragma once

#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/store/purchase/MTXService.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/widget/UIButton.h"

// What the store has in the bar over all screens.

namespace brisnel {

/// Opens the store at the "tab" that its layout sets.
class StoreButtonView : public Described<StoreButtonView, UIButton> {
public:
    explicit StoreButtonView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
        setClickEvent(ShowStore::TYPE, record({{"tab", layoutParams()->get("tab")}}));
    }
};

/// Counts down to the end of the sale at a "tab" of the store. Without one it isn't there.
class SaleBadgeView : public Described<SaleBadgeView, View> {
public:
    explicit SaleBadgeView(std::shared_ptr<IDisplayElement> element)
        : Described(std::move(element)), _isForDiamonds(layoutParams()->get("tab").integer() == ShowStore::DIAMONDS) {}

    static void describe(Description<SaleBadgeView>& badge) { badge.assets<&SaleBadgeView::_label>(); }

protected:
    void onInitialize() override;

private:
    void update();

    bool _isForDiamonds;
    std::shared_ptr<ITextDisplayElement> _label;
    TickingTimer _second{1000, endless, bound<&SaleBadgeView::update>(this)};
};

} // namespace brisnel
