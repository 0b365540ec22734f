/*
 * Plays the runtime's activate and deactivate notifications against focus reports of the window,
 * and checks which of them reach the game. The game's two callbacks write "on " and "off " into
 * one string, which `after` empties, fills by one happening and returns. Each expectation thus
 * covers one step, but the handler's state carries over from step to step, so their order matters.
 */
#include "sorbel/androidutils/ActivityHandler.h"

#include "platform/extension/ActivityFocus.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>

using namespace platform;
using sorbel::ActivityHandler;

namespace {

class ActivityHandlerTest : public testing::Test {
protected:
    static constexpr const char* id = "com.ombrix.androidutils";

    // Provided extensions are kept by id outside the test object, so this one is withdrawn before
    // the next test.
    ~ActivityHandlerTest() override { Extension::withdraw(id, "ActivityHandler"); }

    // A null extension stands for a device without one. The handler was created before this is
    // provided, so it can only find it from `initialize` on.
    void hook(std::shared_ptr<Extension> extension) {
        Extension::provide(id, "ActivityHandler", [=] { return extension; });
        handler->initialize();
        handler->hookAppActivateEvents([this] { heard += "on "; }, [this] { heard += "off "; });
    }
    /// What the game heard of a notification of the runtime, or of anything else.
    std::string after(const std::function<void()>& happening) {
        heard.clear();
        happening();
        // The handler may answer later than the call, so time has to pass before the text is read.
        loop.advance(100);
        return heard;
    }
    std::string after(const EventType& type) {
        return after([&] {
            Event event(type);
            Application::current().dispatchEvent(event);
        });
    }

    // The loop uses the clock and is declared after it, so it is destroyed first.
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<ActivityFocus> window = create<ActivityFocus>();
    std::shared_ptr<ActivityHandler> handler = create<ActivityHandler>();
    std::string heard;
};

} // namespace

TEST_F(ActivityHandlerTest, FollowsTheFocusOfTheWindow) {
    hook(window);
    EXPECT_EQ(after(Application::activate), "on ");
    EXPECT_EQ(after([&] { window->setFocused(false); }), "off ");
    EXPECT_EQ(after([&] { window->setFocused(true); }), "on ");

    // Back from the background, the game waits for the window.
    EXPECT_EQ(after(Application::deactivate), "off ");
    // The game is off already, so losing the focus must not tell it a second time, and activation
    // alone stays silent until the focus is back.
    EXPECT_EQ(after([&] { window->setFocused(false); }), "");
    EXPECT_EQ(after(Application::activate), "");
    EXPECT_EQ(after([&] { window->setFocused(true); }), "on ");

    handler->unhookAppActivateEvents();
    EXPECT_EQ(after(Application::deactivate), "");
}

TEST_F(ActivityHandlerTest, IgnoresAFocusReportedInTheBackground) {
    hook(window);
    after(Application::activate);
    // Both happen before the loop advances, so the game must hear a single "off ", not one for
    // each.
    EXPECT_EQ(after([&] {
                  window->setFocused(false);
                  Event event(Application::deactivate);
                  Application::current().dispatchEvent(event);
              }),
              "off ");
}

TEST_F(ActivityHandlerTest, WithoutTheExtensionPassesTheNotificationsOn) {
    hook(nullptr);
    EXPECT_EQ(after(Application::deactivate), "off ");
    EXPECT_EQ(after(Application::activate), "on ");
    EXPECT_EQ(after(Application::closing), "off ");
}
