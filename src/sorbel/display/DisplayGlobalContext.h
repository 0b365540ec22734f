#pragma once

#include <memory>

namespace sorbel {

class IDisplayElementFactory;
class IDisplayInputManagerFactory;
class ScreenManager;

/// Where views find what makes elements and input managers, and the screen. Filled once, before there are views.
class DisplayGlobalContext {
public:
    /// Fills what is still empty, and replaces nothing.
    static void setup(std::shared_ptr<IDisplayElementFactory> elementFactory,
                      std::shared_ptr<IDisplayInputManagerFactory> inputManagerFactory,
                      std::shared_ptr<ScreenManager> screenManager);
    static bool isSetup();
    static void tearDown();

    /// Each throws while it is missing.
    static IDisplayElementFactory& elementFactory();
    static IDisplayInputManagerFactory& inputManagerFactory();
    static ScreenManager& screenManager();
};

} // namespace sorbel
