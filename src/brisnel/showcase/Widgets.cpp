/*
 * Runs a list that scrolls with momentum, and the layer around it, where tabs pick the fruit and
 * an event steps a meter and a bar. A pan gesture feeds the momentum controller, whose movement
 * each tick applies to the list within limits. The entries must exist before the first tick, since
 * the last one sets how far the list can go.
 */
#include "brisnel/showcase/Widgets.h"

#include "sorbel/core/MathUtils.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

constexpr double entryHeight = 60;

} // namespace

void FruitList::onInitialize() {
    UIContainerView::onInitialize();
    _top = _list->element()->y();
    _pan = element()->addGesture<PanGesture>();
    _momentum->follow(*_pan);
    for (int count = 0; count < 12; ++count) {
        const AnchorFit fit{entryHeight, entryHeight, {-0.5, -0.5}};
        _list->addEntry(
            create<AnchorView>(DisplayGlobalContext::elementFactory().createDisplayElementContainer(), fit));
    }
    inputManager()->setTouchable(true);
}

void FruitList::show(const std::string& fruit) {
    for (std::size_t index = 0; index < _list->numEntries(); ++index)
        static_cast<AnchorView&>(*_list->getEntryByIndex(index)).setAsset("showcase", fruit);
}

void FruitList::onTick(std::uint32_t deltaMs) {
    UIContainerView::onTick(deltaMs);
    const ScreenManager& screen = DisplayGlobalContext::screenManager();
    // Converts stage pixels to viewport units: 800 units on a stage 1600 high turn a movement of
    // 10 into 5.
    const double unitsPerPixel = screen.viewport().height / screen.stageBounds().height;
    const double way = _momentum->update(deltaMs) * unitsPerPixel;
    const double room = element()->getChildElementByName("frame")->height() - 2 * _top;
    const double length = _list->getEntryByIndex(_list->numEntries() - 1)->element()->y();
    // Keeps the same margin at both ends. With a frame of 400, a top of 40 and the last entry at
    // 660, room is 320 and y stays between -300 and 40; at -300 the last entry lies at 360, which
    // is 40 above the frame's end.
    _list->element()->setY(sorbel::clamp(_list->element()->y() + way, _top + room - length, _top));
}

void WidgetsLayer::onInitialize() {
    addTabs();
    _amount->setRollingSpeed(400);
    bindEvent("Widgets_MORE", bound<&WidgetsLayer::onMore>(this));
}

void WidgetsLayer::addTabs() {
    // A toggle can be found as a tab button, too. In this group it would be taken for a fruit, so
    // it is left out.
    for (const auto& tab : getChildViewsByClass<UITabButton>(Search::children))
        if (!std::dynamic_pointer_cast<UIToggleButton>(tab))
            _tabs->addRadioButton(tab);
    _tabs->signalSelected.add(bound<&WidgetsLayer::choose>(this));
    _tabs->setSelectedButton(0);
    // Called directly as well, so the first fruit appears whether or not selecting the button
    // signals.
    choose(0);
}

void WidgetsLayer::choose(int fruit) {
    const std::string& name = _tabs->radioButtons()[fruit]->name();
    _fruits->show(name);
    _chosen->setAsset("showcase", name);
}

void WidgetsLayer::onMore() {
    constexpr double most = 1000;
    // Goes 0, 250, 500, 750, 1000 and back to 0. It counts from the target and not from the number
    // on display, so a second press while the meter still rolls adds a full step.
    const double next = _amount->targetValue() >= most ? 0 : _amount->targetValue() + most / 4;
    _amount->setNextValue(next);
    _bar->setNextValue(next / most, 0.6);
}

} // namespace brisnel
