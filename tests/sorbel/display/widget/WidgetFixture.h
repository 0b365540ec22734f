/*
 * Sets up the global display context, a layout builder and the injection of new views, so that
 * tests can make widgets from symbols written as a string. A test calls startLayout() first and
 * then uses build() or makeFirstChildOf(); makeContainer() needs no layout. From startLayout() on,
 * newly constructed views are announced by View::signalViewConstructed and passed to the view
 * injector. The destructor clears this global state, which would otherwise outlive the fixture.
 */
#pragma once

#include "platform/context/Injector.h"
#include "sorbel/assets/injector/ViewAssetInjector.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"
#include "sorbel/display/layout/LayoutFixture.h"
#include "sorbel/display/view/UIView.h"

namespace sorbel {

/// Makes widgets from the layout "demo" that a test writes. Its pictures are a "box" of 100 by 50 and a "face" of 10 by
/// 10.
class WidgetFixture : public LayoutFixture {
protected:
    WidgetFixture() {
        DisplayGlobalContext::setup(platform::create<VitrelDisplayElementFactory>(),
                                    platform::create<VitrelDisplayInputManagerFactory>(), nullptr);
    }
    ~WidgetFixture() override {
        // The signal is static and was given a raw pointer to views, so it is cleared here, before
        // the members are destroyed.
        View::signalViewConstructed.removeAll();
        DisplayGlobalContext::tearDown();
    }

    // Call it once per test: a second call would replace views while the signal still points to
    // the first. The symbols may refer to "box" and "face", which are written ahead of them.
    void startLayout(const std::string& symbols) {
        writeLayout("demo",
                    "<image name='box' width='100' height='50'><texture name='box'/></image>"
                    "<image name='face' width='10' height='10'><texture name='face'/></image>" +
                        symbols,
                    {{"box", {100, 50}}, {"face", {10, 10}}});
        // The builder has to be started before it is mapped and handed to the view injector below.
        startBuilder();
        load("demo");
        injector->mapValue(builder);
        injector->serveApplication();
        views = platform::create<ViewAssetInjector>(manager, builder, components);
        View::signalViewConstructed.add(platform::bound<&ViewAssetInjector::inject>(views.get()));
    }

    std::shared_ptr<IDisplayElement> build(const std::string& symbol) {
        return builder->build(AssetReference("demo", symbol));
    }
    /// The widget around what a symbol places first, with the settings that it has there.
    template <class Widget>
    std::shared_ptr<Widget> makeFirstChildOf(const std::string& symbol) {
        // The widget is given just a child element, so the root of the symbol is kept for as long
        // as the fixture lives.
        _placed.push_back(build(symbol));
        return platform::create<Widget>(
            _placed.back()->getChildElementByClass<typename Widget::MadeAround>(Search::children));
    }
    static std::shared_ptr<IDisplayElementContainer> makeContainer() {
        return DisplayGlobalContext::elementFactory().createDisplayElementContainer();
    }

    std::shared_ptr<platform::Injector> injector = platform::create<platform::Injector>();
    std::shared_ptr<ViewComponentBuilderDirector> components = platform::create<ViewComponentBuilderDirector>();
    std::shared_ptr<ViewAssetInjector> views;

private:
    std::vector<std::shared_ptr<IDisplayElement>> _placed;
};

} // namespace sorbel
