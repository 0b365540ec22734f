/*
 * Declares the scrolling list and the screen layer that uses it beside tabs, meters and a sound
 * panel. The layer tells the list which fruit to show and otherwise leaves it alone; the list
 * moves by its own gesture and ticks.
 */
#pragma once

#include "brisnel/showcase/SoundPanel.h"
#include "platform/display/MomentumController.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/TextMeterView.h"
#include "sorbel/display/widget/UIGridView.h"
#include "sorbel/display/widget/UIProgressMeter.h"

namespace brisnel {

/// Pictures of fruit in a list that can be flicked.
class FruitList : public platform::Described<FruitList, sorbel::UIContainerView> {
public:
    explicit FruitList(std::shared_ptr<sorbel::IDisplayElement> element) : Described(std::move(element)) {
        setInteractive();
    }

    static void describe(platform::Description<FruitList>& list) { list.assets<&FruitList::_list>(); }

    // Gives all entries the same picture. They have to be AnchorViews, as the cast to that type
    // isn't checked.
    void show(const std::string& fruit);
    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<sorbel::UIGridView> _list;
    std::shared_ptr<platform::PanGesture> _pan;
    // Follows the vertical part of the pan alone, chosen by the pointer to the coordinate.
    std::shared_ptr<platform::MomentumController> _momentum =
        platform::create<platform::MomentumController>(&platform::Point::y);
    // The list's y as it was laid out, read once before anything scrolls. It is both the upper
    // limit of y and the margin kept at the far end.
    double _top = 0;
};

/// The content of the fourth screen: what a player can touch, and what it moves.
class WidgetsLayer : public platform::Described<WidgetsLayer, sorbel::ScreenLayerView> {
public:
    using Described::Described;

    static void describe(platform::Description<WidgetsLayer>& layer) {
        layer.asset("element", {"widgets", "widgets"})
            .assets<&WidgetsLayer::_fruits, &WidgetsLayer::_amount, &WidgetsLayer::_bar, &WidgetsLayer::_chosen,
                    &WidgetsLayer::_sound>();
    }

protected:
    void onInitialize() override;

private:
    void addTabs();
    // Takes the index of a radio button, which must exist in the group. That button's name serves
    // as the name of the asset.
    void choose(int fruit);
    void onMore();

    // Filled by addTabs() in the order in which the tabs are found, which fixes the index of each
    // fruit.
    std::shared_ptr<sorbel::UIRadioGridManager> _tabs = platform::create<sorbel::UIRadioGridManager>();
    std::shared_ptr<FruitList> _fruits;
    std::shared_ptr<sorbel::TextMeterView> _amount;
    std::shared_ptr<sorbel::UIProgressMeter> _bar;
    std::shared_ptr<sorbel::AnchorView> _chosen;
    std::shared_ptr<SoundPanel> _sound;
};

} // namespace brisnel
