/*
 * Runs the simulated Facebook and games services on files in a temporary folder and checks what
 * several devices and players see of each other. The tests write people and achievements into an
 * application directory, and each device is a storage directory of its own. Further tests have the
 * opening of certain files refused, or damage a file, to see that neither passes for an empty
 * account.
 */
#include "Refusals.h"
#include "platform/TemporaryStorage.h"
#include "platform/facebook/FacebookPeople.h"
#include "platform/googlegames/GoogleGames.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>

using namespace platform;
using nlohmann::json;

namespace {

/// Two devices of one user, which are on at the same time.
class SimulatedNetworksTest : public testing::Test {
protected:
    SimulatedNetworksTest() {
        files::setApplicationDirectory(storage / "application");
        for (const auto& [id, friendId] : {std::pair("mira", "otis"), {"otis", "mira"}})
            install("facebook", id, {{"id", id}, {"name", id}, {"friends", json::array({friendId})}});
        const json achievement{{"id", "spins"}, {"name", "Spins"}, {"description", ""}, {"steps", 25}};
        install("googlegames", "achievements", json::array({achievement}));
    }

    static void install(const std::string& network, const std::string& name, const json& content) {
        files::write(files::applicationDirectory() / network / (name + ".json"), content.dump());
    }
    template <class Network>
    Network openOn(const char* device) const {
        // The directory is global and has to be set before the service is made. Objects opened
        // earlier keep their player: phone goes on as mira after tablet was opened.
        files::setStorageDirectory(storage / device);
        return Network();
    }
    template <class Network>
    Network signInOn(const char* device, const char* person) const {
        Network network = openOn<Network>(device);
        network.signIn(person);
        return network;
    }

    TemporaryStorage storage;
};

json scoresIn(const FacebookPeople& people) {
    // Stays null, not an empty object, when the answer has no entries.
    json scores;
    const json answer = people.get("/me/scores", {});
    for (const json& entry : answer.at("data"))
        scores[entry.at("user").at("id")] = entry.at("score");
    return scores;
}

} // namespace

TEST_F(SimulatedNetworksTest, FriendsSeeHowFarEachOtherIs) {
    auto phone = signInOn<FacebookPeople>("phone", "mira");
    auto tablet = signInOn<FacebookPeople>("tablet", "otis");
    phone.post("/me/scores", {{"score", "20"}});
    tablet.post("/me/scores", {{"score", "30"}});
    // Pairs that begin with a string make a JSON object, so the order of the entries does not
    // matter. The scores were posted as text and come back as numbers.
    const json expected{{"mira", 20}, {"otis", 30}};
    EXPECT_EQ(scoresIn(phone), expected);
    EXPECT_EQ(scoresIn(tablet), expected);
    // A new object on the same directory finds the player still signed in.
    EXPECT_EQ(openOn<FacebookPeople>("phone").player(), "mira");
    EXPECT_EQ(openOn<FacebookPeople>("tablet").player(), "otis");

    // A friend's file that cannot be opened has to raise an error, since leaving the friend out
    // would look like a true answer.
    const Refusals slowCard(Refusals::Call::openFile, Refusals::all, "otis.json");
    EXPECT_THROW(phone.get("/me/scores", {}), FacebookError);
}

TEST_F(SimulatedNetworksTest, StepsCountOnAllDevicesOfAPlayer) {
    auto phone = signInOn<GamesRecord>("phone", "Robin");
    auto tablet = signInOn<GamesRecord>("tablet", "Robin");
    // Three times 2 steps make 6, and tablet sees them all although phone wrote last.
    for (GamesRecord* device : {&phone, &tablet, &phone})
        EXPECT_TRUE(device->addSteps("spins", 2));
    EXPECT_EQ(tablet.achievements().front().steps, 6);
    tablet.signIn("Kim");
    EXPECT_EQ(tablet.achievements().front().steps, 0);
}

/// Otherwise the game would go on without the player's account there.
TEST_F(SimulatedNetworksTest, TheGamesServiceWaitsUntilTheDiskTellsWhoPlays) {
    SteppedClock clock;
    const Clock::Replacement replacement(clock);
    Loop loop(&clock);
    // The object is dropped at once. What matters is the sign-in it leaves on the disk, in the
    // directory that stays set for the service below.
    signInOn<GamesRecord>("phone", "Robin");
    // Optional, so that the refusal can be lifted in the middle of the test.
    std::optional<Refusals> slowCard(std::in_place, Refusals::Call::openFile, Refusals::all, "signed-in");
    const auto games = create<GoogleGames>();
    games->call("AttemptAutoSignIn");
    // Three seconds of refusals leave the service connecting, not signed out. Once the file opens,
    // it gets through within the next two.
    loop.advance(3000);
    EXPECT_TRUE(games->call("IsConnecting").boolean());
    slowCard.reset();
    loop.advance(2000);
    EXPECT_TRUE(games->call("IsSignedIn").boolean());
    EXPECT_EQ(games->call("GetCurrentPlayerId").text(), "Robin");
}

/// Somebody may still find out what the player had done.
TEST_F(SimulatedNetworksTest, ADamagedAccountIsSetAside) {
    auto phone = signInOn<GamesRecord>("phone", "Robin");
    const files::Path account = storage / "simulated-games/Robin.json";
    // JSON that breaks off in the middle. The next steps start a new account at 2, and the old
    // text is kept beside it under a longer name.
    files::write(account, "{\"achieve");
    EXPECT_TRUE(phone.addSteps("spins", 2));
    EXPECT_EQ(phone.achievements().front().steps, 2);
    EXPECT_EQ(files::read(account.string() + ".damaged"), "{\"achieve");
}
