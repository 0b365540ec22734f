#include "kills/Arena.h"
#include "kills/Buyer.h"

#include <array>
#include <utility>

// Two players buy on one device, by turns in one run of the game, which is killed again and again, and so is the
// server. The device's store tells of payments late, twice or never, and receipts are handed in again, forged, or by
// the other player. In the end each player must have exactly what each has paid for.

namespace {

class PurchaseKillTest : public Arena {
public:
    explicit PurchaseKillTest(unsigned seed) : Arena(seed, hourWithoutSale, 0) {
        constexpr platform::Device::Profile profiles[] = {
            platform::Device::Profile::android, platform::Device::Profile::amazon, platform::Device::Profile::ios};
        _profile = profiles[seed % std::size(profiles)];
        beginVisits();
    }

    /// Throws when a purchase was lost, came twice, or to the wrong player.
    void run(int mostKills) {
        while (kills() < mostKills)
            runClient(upTo(numBuyers));
        const int allKills = kills();
        calmDown();
        // The first time, something can wait for the other player. The last time, the wallet comes from the server.
        for (int round = 0; round < 3; ++round)
            for (int buyer = 0; buyer < numBuyers; ++buyer) {
                _settled.reset();
                runClient(buyer);
                if (round > 0)
                    check(buyer);
            }
        fmt::print("{} kills and {} purchases\n", allKills, _purchases[0] + _purchases[1]);
    }

private:
    void runClient(int buyer) {
        constexpr int longEnoughToBuy = 2000;
        Arena::runClient<BuyerReport>(
            [&](int pipe, unsigned seed) { buyUntilKilled({folder(), _profile, buyer, isCalm()}, port(), pipe, seed); },
            [&](const BuyerReport& report) { take(report); }, longEnoughToBuy);
        // It was killed while it paid. The store knows whether it has sold.
        if (const auto paying = std::exchange(_paying, std::nullopt))
            for (const std::string& order : unfinishedOrders(folder()))
                count(order, *paying);
    }

    void take(const BuyerReport& report) {
        _paying = report.kind == BuyerReport::Kind::paying ? std::optional(report.buyer) : std::nullopt;
        if (report.kind == BuyerReport::Kind::paid && *report.orderId)
            count(report.orderId, report.buyer);
        if (report.kind == BuyerReport::Kind::settled)
            _settled = report.diamonds;
    }

    void count(const std::string& order, int buyer) { _purchases[buyer] += _orders.insert(order).second; }

    void check(int buyer) const {
        const double expected = startDiamonds + _purchases[buyer] * diamondsBought;
        if (_settled != expected)
            throw std::runtime_error(
                fmt::format("player {} has {} diamonds, and not {}", buyer, _settled.value_or(-1), expected));
    }

    platform::Device::Profile _profile;
    std::set<std::string> _orders;
    std::array<int, numBuyers> _purchases = {};
    std::optional<int> _paying;
    std::optional<double> _settled;
};

} // namespace

int main(int count, char** arguments) {
    return runKills<PurchaseKillTest>(count, arguments);
}
