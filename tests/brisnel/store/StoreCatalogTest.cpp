/*
 * Builds store catalogs from one small JSON document and checks which products, rewards and prices
 * a client of a given platform, region and version gets from them. The sale dates in the document
 * count from a server time that the fixture reads once per test. A test therefore moves a sale
 * either by the minutes it hands to document() or by the time it hands to the product afterwards.
 */
#include "brisnel/store/purchase/StoreCatalog.h"

#include "sorbel/core/ServerTime.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace brisnel;
using nlohmann::json;

namespace {

constexpr double minute = 60'000;

class StoreCatalogTest : public testing::Test {
protected:
    /// A sale begins after that time and takes half an hour.
    json document(double minutesToSale = 1000) const {
        // The division drops the milliseconds, so a date can lie up to a second before the time
        // asked for. The cases below keep at least a minute away from the start and the end of a
        // sale.
        const auto date = [](double time) {
            const auto seconds = static_cast<std::time_t>(time / 1000);
            char text[32];
            std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", gmtime(&seconds));
            return std::string(text);
        };
        // Item d has no ROW_ID, and x has no platform ids at all and a type with a capital letter;
        // the tests rest on these gaps. Coins are written a hundredfold, so 250000 is read as
        // 2500, while 50 diamonds stay 50.
        json catalog = json::parse(R"({
            "purchasableItems": {"items": [
                {"id": "c", "rewards": [{"type": "coins", "value": 250000}], "icon": "few"},
                {"id": "d", "rewards": [{"type": "diamonds", "value": 50}]},
                {"id": "x", "rewards": [{"type": "Coins", "value": 100}]}]},
            "platformItemIds": {
                "c": {"IOS": {"NA_ID": "apple.na", "ROW_ID": "apple.row"}, "GOOGLE": {"NA_ID": "google.na", "ROW_ID": "google.row"}},
                "d": {"IOS": {"NA_ID": "apple.d"}, "GOOGLE": {"NA_ID": "google.d"}}},
            "sales": [{"client_versions": [{"platform": "all", "minVersion": "1.4.0", "maxVersion": "1.5.0"}],
                "items": [{"id": "c", "rewards": [{"type": "coins", "value": 500000}], "percentage_free": 100, "icon": "many"}]}]})");
        catalog["sales"][0]["startDate"] = date(now + minutesToSale * minute);
        catalog["sales"][0]["endDate"] = date(now + (minutesToSale + 30) * minute);
        return catalog;
    }

    StoreCatalog::Client client{ClientPlatform::ANDROID_GOOGLE, "US", "1.4.2"};
    const double now = sorbel::ServerTime::instance().time();
};

} // namespace

TEST_F(StoreCatalogTest, KnowsTheProductsOfItsPlatformAndRegion) {
    struct Case {
        ClientPlatform platform;
        const char* region;
        const char* id;
    };
    // A region that the document doesn't name, such as "elsewhere", gets the NA_ID.
    for (const Case& expected : {Case{ClientPlatform::ANDROID_GOOGLE, "US", "google.na"},
                                 {ClientPlatform::ANDROID_GOOGLE, "REST_OF_WORLD", "google.row"},
                                 {ClientPlatform::IOS, "elsewhere", "apple.na"}}) {
        const StoreCatalog catalog(document(), {expected.platform, expected.region, "1.0"});
        const auto product = catalog.getProductWithDevicePlatformId(expected.id);
        ASSERT_TRUE(product) << expected.id;
        EXPECT_EQ(product->terms.reward->amount, 2500);
    }
    const StoreCatalog catalog(document(), client);
    EXPECT_EQ(catalog.getProductWithId("d")->terms.reward->amount, 50);
    // Both c with "coins" and x with "Coins" match, as the case of a tag doesn't count.
    EXPECT_EQ(catalog.getProductsWithMatchingTag("COINS").size(), 2);
}

TEST_F(StoreCatalogTest, TakesTheTermsOfASaleInTime) {
    struct Case {
        double minutes;
        bool isOn;
        bool isOnLater;
    };
    // A sale that is 21 minutes away is not taken into the product, so it is not even on 25
    // minutes later. One that is 19 minutes away is taken and begins by itself. The last one began
    // 31 minutes ago and ended a minute ago.
    for (const Case& expected : {Case{21, false, false}, {19, false, true}, {-1, true, true}, {-31, false, false}}) {
        SCOPED_TRACE(expected.minutes);
        const StoreCatalog catalog(document(expected.minutes), client);
        const auto product = catalog.getProductWithId("c");
        const auto expectSale = [&](bool isOn) {
            EXPECT_EQ(product->onSale(), isOn);
            EXPECT_EQ(product->terms.reward->amount, isOn ? 5000 : 2500);
            EXPECT_EQ(product->terms.icon, isOn ? "many" : "few");
            EXPECT_EQ(product->terms.percentageFree, isOn ? 100 : 0);
        };
        EXPECT_EQ(catalog.findSaleEnd(now, false).has_value(), expected.isOn);
        EXPECT_FALSE(catalog.findSaleEnd(now, true));
        expectSale(expected.isOn);
        product->setSaleNow(now + 25 * minute);
        expectSale(expected.isOnLater);
        // After an hour even the sale that began in 19 minutes is over, as it ends at minute 49.
        product->setSaleNow(now + 60 * minute);
        expectSale(false);
    }
    // Both ends of the version range belong to it.
    for (const auto& [version, isMeant] :
         {std::pair("1.4.0", true), {"1.5.0", true}, {"1.3.9", false}, {"1.5.1", false}})
        EXPECT_EQ(StoreCatalog(document(-1), {client.platform, "US", version}).findSaleEnd(now, false).has_value(),
                  isMeant)
            << version;
}

TEST_F(StoreCatalogTest, DropsWhatTheDeviceStoreDoesNotKnow) {
    StoreCatalog catalog(document(), client);
    catalog.updateWithDevicePrices({{"google.na", {"$1.99", "USD", 1.99}}});
    ASSERT_EQ(catalog.allProducts().size(), 2);
    EXPECT_EQ(catalog.allProducts()[0]->price.formatted, "$1.99");
    // The device store has named no price for d, so d goes. x stays, as it has no platform id to
    // look up.
    EXPECT_EQ(catalog.allProducts()[1]->id, "x");
}

TEST_F(StoreCatalogTest, RefusesADocumentThatLacksSomething) {
    for (const char* missing : {"/platformItemIds", "/purchasableItems/items", "/platformItemIds/c/GOOGLE",
                                "/sales/0/startDate", "/sales/0/client_versions/0/platform"}) {
        json catalog = document();
        const json::json_pointer place(missing);
        // Each path ends in the key of an object, so its parent can erase it by name: "GOOGLE"
        // goes from "/platformItemIds/c".
        catalog[place.parent_pointer()].erase(place.back());
        EXPECT_ANY_THROW(StoreCatalog(catalog, client)) << missing;
    }
}
