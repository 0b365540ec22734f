/*
 * Tests how the store service treats the wallet and a billing service that is slow to cooperate.
 * The first test sends ends of purchases straight to the service's controller and looks at the
 * wallet. The second starts the whole program on an Android profile, with ReluctantBilling in
 * place of Google Play, and counts how often prices are asked for. The fake and the test talk
 * through static members, as the program makes the instance itself.
 */
#include "brisnel/store/purchase/MTXService.h"

#include "brisnel/DrivenGame.h"
#include "brisnel/FeatureFixture.h"
#include "brisnel/Program.h"
#include "brisnel/common/Features.h"
#include "platform/billing/Stores.h"
#include "server/Server.h"

#include <nlohmann/json.hpp>
#include <pugixml.hpp>

using namespace brisnel;

namespace {

/// Google Play, which isn't there at first. Then it can't tell any price, and then only one. Later it has forgotten one
/// for good.
class ReluctantBilling : public platform::Described<ReluctantBilling, platform::GooglePlayBilling> {
public:
    static constexpr const char* id = "com.ombrix.sorbel.mtx";

    ReluctantBilling() {
        // The first call finds the service unavailable and sets the flag, so only a second "init"
        // succeeds.
        add("init", [this] { report(std::exchange(_isThere, true) ? "Initialized" : "BillingServiceUnavailable"); });
        // Request 1 fails, request 2 brings a single price, and from the third on all products
        // come, less the last one while isOneForgotten is set.
        add("getProductInfo", [this](const std::string& ids) {
            std::vector<Product> products = find(ids);
            if (++numRequests == 1)
                return report("DeviceCatalogLoadError", "6");
            if (numRequests == 2)
                products.resize(1);
            if (isOneForgotten)
                products.pop_back();
            auto prices = nlohmann::json::array();
            for (const Product& product : products)
                prices.push_back({{"itemId", product.id}, {"price", product.priceText()}});
            report("DeviceCatalogUpdated", prices.dump());
        });
    }

    // Static, because the factory given to Extension::provide() creates the object out of the
    // test's reach. The values belong to the process, not to one instance.
    static inline bool isOneForgotten = false;
    static inline int numRequests = 0;

private:
    bool _isThere = false;
};

} // namespace

using MTXServiceTest = FeatureFixture;

TEST_F(MTXServiceTest, AddsToTheWalletWhatItLacks) {
    setUp<ServerAccessSetupCommand>();
    injector().mapSingleton<BuildConfigModel>();
    injector().mapSingleton<MTXService>();
    const BasePlayerModel& wallet = get<BasePlayerModel>();
    const double coins = wallet.coins(), diamonds = wallet.diamonds();
    // Both ends carry the same money, but the wallet may grow by it only once: what was credited
    // before is in there already.
    for (const PurchaseOutcome outcome : {PurchaseOutcome::credited, PurchaseOutcome::creditedBefore})
        get<MTXService>().mtxController().purchaseEnded.dispatch(
            {outcome, "unknown", {proto::coins(250), proto::diamonds(3)}});
    EXPECT_EQ(wallet.coins(), coins + 250);
    EXPECT_EQ(wallet.diamonds(), diamonds + 3);
}

TEST(StoreStartTest, WhatTheDevicesStoreRefusesIsAskedForUntilItComes) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads");
    // Has to be in place before the program starts and looks for its billing service.
    platform::Extension::provide(ReluctantBilling::id, "", [] { return platform::create<ReluctantBilling>(); });
    {
        Options options = drivenGame(server.start());
        options.profile = Device::Profile::android;
        Program program(options);
        Driver driver(program);
        play(driver, "expect txt_SuiteName", std::source_location::current());
        const platform::Shared<MTXService> store;
        // More than one product is required, since the second answer, with its single price, would
        // otherwise pass for the whole catalogue.
        const auto isWhole = [&] {
            const StoreCatalog::Products& products = store->catalog().allProducts();
            return products.size() > 1 && std::ranges::none_of(products, [](const StoreCatalog::Product& product) {
                       return product->price.formatted.empty();
                   });
        };
        EXPECT_TRUE(program.loop().runUntil(isWhole, 60'000));

        constexpr double untilGivenUpMs = 200'000, longestPauseMs = 300'000;
        ReluctantBilling::isOneForgotten = true;
        store->mtxController().requestProductsCatalog();
        // Gives the service time to stop asking for the missing price. Then a still longer stretch
        // must pass without one more request.
        program.loop().advance(untilGivenUpMs);
        const int requests = ReluctantBilling::numRequests;
        program.loop().advance(longestPauseMs);
        EXPECT_EQ(ReluctantBilling::numRequests, requests) << "What it doesn't know, it doesn't sell";
        EXPECT_EQ(store->catalog().allProducts().size(), 10);
    }
    // The program and the store are gone by now, as their block has ended, so nothing uses the
    // extension any longer.
    platform::Extension::withdraw(ReluctantBilling::id, "");
}
