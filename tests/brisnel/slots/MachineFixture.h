#pragma once

#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "brisnel/slots/machine/MachineModeLoader.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <fmt/chrono.h>
#include <gtest/gtest.h>

namespace brisnel {

/// The whole game in stepped time, with a machine on the screen.
class MachineFixture : public testing::Test {
protected:
    MachineFixture() {
        beginWithATournament();
        _server.start();
        begin();
    }

    /// Ends the game and starts it anew on the same device. Nobody may hold anything of it.
    void restart() {
        view = nullptr;
        model = nullptr;
        screens = nullptr;
        _driver.reset();
        program.reset();
        begin();
    }

    void enter(const std::string& machine) {
        const auto former = std::exchange(view, nullptr);
        const platform::Shared<sorbel::MainViewManager> views;
        screens->goToScreen({"", "from_lobby_to_base_mode", machine});
        wait([&] {
            const auto screen = screens->getCurrentScreenKey() == machine ? views->currentScreenView() : nullptr;
            const auto shown = screen ? screen->getChildViewsByClass<MachineModeView>()
                                      : std::vector<std::shared_ptr<MachineModeView>>();
            view = shown.empty() || shown[0] == former ? nullptr : shown[0];
            return view != nullptr;
        });
    }

    Driver& driver() {
        if (!_driver)
            _driver.emplace(*program);
        return *_driver;
    }
    /// A command for the driver, which has to succeed.
    void play(const std::string& command, std::source_location line = std::source_location::current()) {
        brisnel::play(driver(), command, line);
    }

    /// The result of a spin that stops there.
    std::shared_ptr<const Result> resultAt(std::vector<std::uint32_t> stops) {
        EXPECT_TRUE(model->evaluator().compute(proto::Gaffe{.reelPositions = std::move(stops)}));
        return model->evaluator().lastResult();
    }

    void wait(const std::function<bool()>& isDone, double ms = 20'000) {
        ASSERT_TRUE(program->loop().runUntil(isDone, ms));
    }
    void advance(double ms) { program->loop().advance(ms); }
    void shoot(const std::string& file) { program->stage()->picture()->save(file); }

    /// They end at each quarter of an hour, which would come over whatever is played.
    void beginWithATournament() {
        constexpr std::time_t quarter = 15 * 60, minute = 60;
        const std::time_t now = std::time(nullptr), start = now - now % quarter + minute;
        _server.date().set(fmt::format("{:%FT%H:%M}", fmt::gmtime(start)));
    }

    const TemporaryStorage _storage;
    server::Server _server{PACKED_CONTENT "/downloads", _storage / "server.db"};
    std::optional<Program> program;
    // Shared objects of the game.
    std::shared_ptr<sorbel::ScreenNavigationContext> screens;
    std::shared_ptr<MachineModeModel> model;
    std::shared_ptr<MachineModeView> view;

private:
    void begin() {
        program.emplace(drivenGame(_server.port()));
        failOnErrors(program->loop());
        screens = platform::Shared<sorbel::ScreenNavigationContext>();
        model = platform::Shared<MachineModeModel>();
        wait([&] { return screens->hasScreen() && !screens->getCurrentScreenKey().empty(); });
    }

    std::optional<Driver> _driver;
};

} // namespace brisnel
