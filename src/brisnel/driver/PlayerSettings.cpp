/*
 * Gives the driver the commands "coins", "level" and "date", and can mark a player as no newcomer.
 * The commands first wait for what they need by running the loop, then change the game's models,
 * its save data or its clock. Whatever goes wrong is thrown, which the driver turns into its
 * answer.
 */
#include "brisnel/driver/PlayerSettings.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/TermOfServiceAcceptanceSetting.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Injector.h"
#include "platform/http/HttpTransport.h"
#include "platform/runtime/Loop.h"
#include "platform/runtime/SetClock.h"
#include "proto/SaveChange.h"
#include "sorbel/core/DateUtils.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/rest/RESTServiceManager.h"

#include <fmt/format.h>

namespace brisnel {
namespace {

constexpr double longestLoad = 20'000;

// Runs the loop from within the command, so the game goes on while it waits. After 20 seconds it
// gives up with a message such as "The player hasn't come".
void waitFor(const std::function<bool()>& isThere, const char* what) {
    if (!Loop::current().runUntil(isThere, longestLoad))
        throw std::runtime_error(fmt::format("{} hasn't come", what));
}

void setCoins(double coins) {
    const Shared<BasePlayerModel> wallet;
    waitFor([&] { return wallet->isInitialized(); }, "The player");
    // What is recorded is a difference, not a total, hence the wait for the loaded player. Asking
    // for 100 with 40 in the wallet awards 60; asking for fewer than there are awards a negative
    // amount.
    Shared<SaveDeltaHelper>()->record(proto::AwardUserChange{
        .awards = {toAward(CommonIdentifiers::AWARD_COINS, coins * proto::coin - wallet->coins())}});
}

/// With the machines that the level opens, but without its coins and dialogs.
void setLevel(std::uint32_t level) {
    const Shared<PlayerStatsModel> stats;
    waitFor([&] { return stats->isInitialized(); }, "The player");
    // Both checks come before the first change, so a refused level leaves the player as it was. At
    // level 10, 9 is refused, while 10 passes and sets the points back to 0.
    if (!Shared<BrisnelConfigModel>()->getXPLevelConfig(level))
        throw std::invalid_argument(fmt::format("There is no level {}", level));
    if (level < stats->xp()->level())
        throw std::invalid_argument("No player loses a level");
    stats->xp()->setLevel(level);
    stats->xp()->setPoints(0);
    const Shared<SaveDeltaHelper> changes;
    changes->record(proto::LevelUpChange{.xp = proto::XP{.level = level, .points = 0}});
    changes->flush();
    // Told last, when the model already has the new level.
    Shared<Bus>()->tell(CheckForUnlocks{});
}

/// The development server's date, as it is after it was set.
std::string setServerDate(const std::string& date) {
    const auto server = create<HttpTransport>();
    std::string problem;
    server->failed.add([&](const std::string& why) { problem = why; });
    server->start({.url = joinPath(Shared<RESTServiceManager>()->services().gameServerUrl(), "date"),
                   .method = "POST",
                   .body = date,
                   .contentType = "text/plain"});
    waitFor([&] { return !server->isRunning(); }, "The server's answer");
    // The server's own words say more than the transport's reason, so they take precedence when
    // there are any.
    if (!problem.empty())
        throw std::runtime_error(server->body().empty() ? problem : server->body());
    return server->body();
}

void introduce(PlayerStatsModel& player, const FirstTimeConfigModel& firstTimes) {
    constexpr std::uint32_t grownUp = 30;
    player.ageCheck = proto::AgeCheck{.age = grownUp, .timestamp = 0};
    for (const std::string& type : firstTimes.explainedTypes())
        player.firstTimeFlagModel()->setSeenFlag(firstTimes.getConfigMapping(type));
}

} // namespace

void addPlayerSettings(Driver& driver) {
    driver.add("coins", 1, [](const Driver::Words& words) { setCoins(std::stod(words[0])); });
    driver.add("level", 1,
               [](const Driver::Words& words) { setLevel(static_cast<std::uint32_t>(std::stoul(words[0]))); });
    // The clock is held by a shared pointer in the command, so it stays set between calls, and
    // copies of the command share it.
    driver.add("date", 1, [clock = std::make_shared<std::optional<SetClock>>()](const Driver::Words& words) {
        // A refused date throws here, before the game's clock is touched. From here on the
        // server's answer counts, not the word that was typed, so the clock, ServerTime and the
        // driver's answer agree.
        const std::string date = setServerDate(words[0]);
        clock->reset();
        clock->emplace(parseW3CDTF(date));
        // The game takes a date only when it needs one.
        ServerTime::instance().onResume();
        ServerTime::instance().setTime(date);
        return Driver::Answer{{"date", date}};
    });
}

void introducePlayer() {
    Shared<TermOfServiceAcceptanceSetting>()->setValue("true");
    // Each load brings what the server knows of the player.
    const Shared<PlayerStatsModel> stats;
    // The handler outlives this function and its Shared handles, and holds only plain pointers, so
    // both models have to live for as long as loads can come.
    stats->onEachLoad([player = stats.get(), firstTimes = Shared<FirstTimeConfigModel>().get()] {
        firstTimes->whenInitialized([player, firstTimes] { introduce(*player, *firstTimes); });
    });
}

} // namespace brisnel
