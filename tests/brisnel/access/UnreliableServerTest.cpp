/*
 * Checks that random server failures change neither the player who is loaded nor let a secret into
 * the log or the storage. A first start without faults gives the text to compare with. Each run
 * then orders faults, restarts, signs in and loads, and collects the tokens, codes and secrets in
 * use. Only at the end are all log lines and files searched for them.
 */
#include "brisnel/access/AccessFixture.h"
#include "proto/Player.h"

#include <random>

using namespace brisnel;

namespace {

struct GetPlayer {
    static constexpr const char* endpoint = "get_player_proto";
    // The request is repeated until it succeeds, so load() needs no callback for a refusal.
    static constexpr bool holdsGame = true;
    using Answer = proto::BasePlayer;

    static void write(platform::Record& values) { values.set("player_fields", "WALLET.DIAMONDS,WALLET.COINS"); }
};

/// Signs in, loads the player and starts anew, again and again, while the server fails at random. The runs are divided
/// among several seeds, so that they can go on side by side.
class UnreliableServerTest : public AccessFixture, public testing::WithParamInterface<int> {
protected:
    static constexpr int runs = 125;

    // Gives 0 to count - 1, as the distribution includes both ends: chance(4) is 0, 1, 2 or 3. The
    // count must be at least 1.
    int chance(int count) { return std::uniform_int_distribution(0, count - 1)(random); }

    void spoilSomething() {
        constexpr const char* endpoints[] = {"orx_oauth_anon", "authorize_proto", "get_player_proto"};
        constexpr const char* faults[] = {"status=500", "status=503", "status=401",
                                          "status=404", "delay=10",   "body=cut"};
        std::string fault = faults[chance(std::size(faults))];
        // To wait for nothing takes a while, even for a stepped clock.
        if (chance(40) == 0)
            fault = chance(2) == 0 ? "delay=600000" : "body=stalled";
        server.faults().order(
            fmt::format("{} times={} {}", endpoints[chance(std::size(endpoints))], 1 + chance(3), fault));
    }

    /// The account and what it owns.
    std::string load() {
        std::string player;
        get<Server>().ask(GetPlayer{}, [&](const proto::BasePlayer& answer) { player = proto::print(answer); });
        waitFor(
            [&] {
                // A press hurries the next try, so long failures take fewer steps. The limit of an
                // hour is six times the longest delay, and on timeout the text stays empty.
                if (auto* alert = platform::NativeAlert::visible())
                    alert->press();
                return isAuthorized() && !player.empty();
            },
            3'600'000);
        return player;
    }

    void noteSecrets() {
        secrets.insert(auth().sessionToken());
        secrets.insert(auth().anonymousSecret());
    }

    std::mt19937 random{static_cast<unsigned>(GetParam())};
    std::set<std::string> secrets;
};

} // namespace

TEST_P(UnreliableServerTest, EndsAtTheSamePlayerAndTellsNoSecret) {
    // The code is used up within the sign-in, so it is read from the request on its way.
    const auto noteCode = [&](const platform::Record& values) {
        secrets.insert(*proto::read<proto::AuthRequest>(values.get("authRequest").text()).accessCode);
    };
    onAsked("authorize_proto", noteCode);
    auth().beginAuth();
    const std::string player = load();
    noteSecrets();
    ASSERT_NE(player, "");
    for (int run = 0; run < runs; ++run) {
        for (int faults = chance(4); faults > 0; --faults)
            spoilSomething();
        restart();
        // The restart drops the handler, and without it the codes of this run would go unsearched.
        onAsked("authorize_proto", noteCode);
        auth().beginAuth();
        ASSERT_EQ(load(), player) << "seed " << GetParam() << ", run " << run;
        noteSecrets();
    }

    // If each of the 126 starts brings a token and a code, that makes 252. Fewer would mean that
    // the search below misses some.
    ASSERT_GT(secrets.size(), 2 * runs);
    const auto expectNone = [&](const std::string& text, const std::string& place) {
        // A failed assertion leaves only this lambda, so the remaining lines and files are still
        // searched.
        for (const std::string& secret : secrets)
            ASSERT_EQ(text.find(secret), std::string::npos) << place;
    };
    ASSERT_GT(log.lines.size(), runs);
    for (const std::string& line : log.lines)
        expectNone(line, line);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(storage.directory()))
        if (entry.is_regular_file())
            expectNone(platform::files::read(entry.path()), entry.path());
}

// Range leaves out its end: seeds 1 to 8 with 125 runs each make 1,000.
INSTANTIATE_TEST_SUITE_P(Seeds, UnreliableServerTest, testing::Range(1, 9));
