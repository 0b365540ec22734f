/*
 * Feeds navigation texts to the command that builds the screens, through a configuration service
 * that answers at once. Faulty entries end up in the log, and loading is still reported as
 * complete.
 */
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/init/ScreenCommands.h"
#include "sorbel/GameFixture.h"
#include "sorbel/LogRecorder.h"

#include <gmock/gmock.h>

using namespace brisnel;
using namespace platform;
using testing::Contains;

namespace {

class Shelf : public Described<Shelf, sorbel::ScreenLayerView> {};

/// Has one configuration, as its source.
class Configuration : public Described<Configuration, Object, ConfigService> {
public:
    explicit Configuration(std::string text) : _text(std::move(text)) {}

protected:
    void request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                 platform::Callback<void()>) override {
        // Parsed as whatever type the command asks for, and delivered before request() returns.
        // The failure callback is never called.
        proto::AnyMessage message(type);
        message.parse(_text, name);
        onSuccess(message);
    }

private:
    std::string _text;
};

class LoadNavigationConfigTest : public GameFixture {
protected:
    void load(const char* text) {
        injector().mapValue<ConfigService>(create<Configuration>(text));
        // The text names its classes, and "Shelf" can be found only after this.
        injector().get<sorbel::ClassMap>()->map<Shelf>();
        bus().on<NavigationLoaded>([this] { ++completed; });
        game->context()->commandMap()->execute<LoadNavigationConfigCommand>();
    }

    LogRecorder log;
    int completed = 0;
};

} // namespace

TEST_F(LoadNavigationConfigTest, HasAllScreensThatCanBeMade) {
    // Just the last template is sound: "wrong" has no ui, "empty" names an unknown class, and the
    // connection starts at a screen that isn't there.
    load(R"(home: "a"
            connections { origin: "nowhere" direction: "up" destination: "a" }
            templateKeys { key: "wrong" content: "Shelf" loader: "Shelf" }
            templateKeys { key: "empty" ui: "Missing" }
            templateKeys { key: "a" ui: "Shelf" })");
    EXPECT_EQ(completed, 1);
    EXPECT_THAT(log.lines, Contains("There is no class Missing for the screen empty"));
    EXPECT_THAT(log.lines, Contains("content or ui must be non-null for key empty"));
    const auto navigation = injector().get<sorbel::ScreenNavigationContext>();
    // Leaves no screen for "a", which proves that this screen was made despite its neighbours.
    navigation->onLeaveScreen("", "a");
    advance(100);
    EXPECT_EQ(navigation->getCurrentScreenKey(), "a");
}

TEST_F(LoadNavigationConfigTest, GoesOnWithoutAnyScreen) {
    load(R"(home: "a")");
    // The home screen has no template here, and that doesn't stop the start either.
    EXPECT_EQ(completed, 1);
}
