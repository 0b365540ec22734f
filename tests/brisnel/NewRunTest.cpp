#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/rest/Server.h"
#include "platform/TemporaryStorage.h"
#include "platform/core/TypeName.h"
#include "server/Server.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/MainVitrelSprite.h"

using namespace brisnel;

namespace {

/// What a run is made of, while it is there.
class Parts {
public:
    Parts() {
        add<Injector, Bus, sorbel::MainVitrelSprite, PlayerStatsModel, Server, sorbel::AssetManager,
            sorbel::MainViewManager>();
        _parts["the screen"] = platform::Shared<sorbel::MainViewManager>()->currentScreenView();
        _parts["the display list"] = platform::sharedFrom(DisplayList::current());
    }

    std::vector<std::string> left() const {
        std::vector<std::string> left;
        for (const auto& [name, part] : _parts)
            if (!part.expired())
                left.push_back(name);
        return left;
    }

private:
    template <class... T>
    void add() {
        ((_parts[platform::typeName(typeid(T))] = platform::Shared<T>()), ...);
    }

    std::map<std::string, std::weak_ptr<void>> _parts;
};

} // namespace

/// A phone keeps the program in memory for weeks.
TEST(NewRunTest, NothingOfAnEndedRunStays) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads");
    Options options = drivenGame(server.start());
    // It has all that a run can wait for.
    options.profile = Device::Profile::android;
    Program program(options);
    Driver driver(program);
    const auto play = [&](const std::string& command, std::source_location line = std::source_location::current()) {
        brisnel::play(driver, command, line);
    };
    play("expect txt_SuiteName");
    for (const char* const way : {"tap btn_add", "go s1g1m1"}) {
        play(way);
        play("advance 2000");
        const Parts parts;
        program.bus()->tell(BeginAnew{});
        play(std::string("wait ") + StartEnded::TYPE);
        play("expect txt_SuiteName");
        EXPECT_EQ(parts.left(), std::vector<std::string>()) << "after " << way;
    }
}
