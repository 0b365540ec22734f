#include "brisnel/ads/LoadBurstlyConfigCommand.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "kills/Arena.h"
#include "kills/ArenaClient.h"
#include "platform/runtime/Device.h"

#include <nlohmann/json.hpp>

// A player does what offers ask for, while the game and the server are killed again and again. In the end the player
// must have exactly what the network of advertisements has paid.

using namespace brisnel;

namespace {

/// The client tells it when the player is there, and again when nothing waits any more.
struct Balance {
    double coins = 0;
    double diamonds = 0;

    bool operator==(const Balance&) const = default;
};

class OfferTaker : public ArenaClient {
public:
    using ArenaClient::ArenaClient;

    /// False when the network can't be reached, which this run can do nothing without.
    bool load() {
        injector().mapSingleton<BurstlySystemModel>();
        injector().mapSingleton<StoreModel>();
        injector().mapSingleton<OfferRewards>();
        commands().map<LoadBurstlyConfigCommand, ConfigIndexLoaded>();
        get<OfferRewards>();
        bus().tell(ServersFound{});
        signIn();
        passTime(1000);
        if (!get<BurstlySystemModel>().isReady())
            return false;
        tellBalance();
        return true;
    }

    void play() {
        if (upTo(2) == 0) {
            const char* const currency = upTo(2) == 0 ? "coins" : "diamonds";
            Burstly::context()->call("BurstlyCurrency::IncreaseBalance", {1 + upTo(100), currency});
        }
        if (upTo(3) == 0)
            get<OfferRewards>().poll();
        passTime(upTo(100));
    }

    void settle() {
        get<OfferRewards>().poll();
        passTime(30'000);
        tellBalance();
    }

private:
    void tellBalance() { report(Balance{get<BasePlayerModel>().coins(), get<BasePlayerModel>().diamonds()}); }
};

class OfferKillTest : public Arena {
public:
    explicit OfferKillTest(unsigned seed) : Arena(seed, std::time(nullptr), 0) {
        using Profile = platform::Device::Profile;
        platform::files::setStorageDirectory(folder() / "device");
        platform::Device::current() = platform::Device::of(seed % 2 == 0 ? Profile::android : Profile::ios);
    }

    /// Throws when a reward was lost, or came twice.
    void run(int mostKills) {
        // On a slow machine nobody may come to an offer for long.
        while (kills() < mostKills || !exists(books()))
            runClient();
        const int allKills = kills();
        calmDown();
        // The second time, the wallet comes from the server.
        for (int round = 0; round < 2; ++round) {
            for (_settled.reset(); !_settled;)
                runClient();
            check();
        }
        fmt::print("{} kills, {} coins and {} diamonds\n", allKills, earned("coins"), earned("diamonds"));
    }

private:
    void runClient() {
        Arena::runClient<Balance>([this](int pipe, unsigned seed) { work(pipe, seed); },
                                  [this](const Balance& balance) {
                                      _settled = balance;
                                      if (!_first)
                                          _first = balance;
                                  });
    }

    void work(int pipe, unsigned seed) const {
        OfferTaker player(port(), pipe, seed);
        if (!isCalm())
            player.dieEarly();
        if (!player.load())
            return;
        if (isCalm())
            return player.settle();
        player.dieLater(100);
        while (true)
            player.play();
    }

    void check() const {
        const Balance expected{_first->coins + proto::coin * earned("coins"), _first->diamonds + earned("diamonds")};
        if (_settled != expected)
            throw std::runtime_error(fmt::format("the player has {} coins and {} diamonds, and not {} and {}",
                                                 _settled->coins, _settled->diamonds, expected.coins,
                                                 expected.diamonds));
    }

    platform::files::Path books() const { return folder() / "device/simulated-ads/accounts.json"; }
    /// By the books of the network.
    double earned(const char* currency) const {
        const auto accounts = nlohmann::json::parse(platform::files::read(books()));
        return accounts.front().at("earned").value(currency, 0.0);
    }

    /// What the player had before the first offer, and has now.
    std::optional<Balance> _first;
    std::optional<Balance> _settled;
};

} // namespace

int main(int count, char** arguments) {
    return runKills<OfferKillTest>(count, arguments);
}
