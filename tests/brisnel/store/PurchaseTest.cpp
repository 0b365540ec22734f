#include "brisnel/access/PlayerFixture.h"
#include "brisnel/store/purchase/MTXController.h"
#include "brisnel/store/purchase/StoreServices.h"
#include "platform/billing/Billing.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/ServerTime.h"

using namespace brisnel;
using platform::Billing;
using platform::Device;

namespace {

/// The game with its store on a device, and the real server. As the game does, it adds to the wallet what the server
/// has credited. No sale of coins is on, or has just been.
class PurchaseTest : public PlayerFixture {
protected:
    PurchaseTest() {
        setenv("XDG_DATA_HOME", storage.directory().c_str(), 1);
        server.date().set("2030-01-01T01:30");
    }
    ~PurchaseTest() override {
        store.reset();
        Device::current() = Device::of(Device::Profile::desktop);
        unsetenv("XDG_DATA_HOME");
    }

    void open(Device::Profile profile = Device::Profile::android) {
        Device::current() = Device::of(profile);
        store.reset();
        play();
        store = platform::create<MTXController>();
        store->extensionConstruct.add([this] { store->initialize(); });
        store->extensionInit.add([this] { store->requestProductsCatalog(); });
        store->storeCatalogUpdated.add([this] { hasCatalogue = true; });
        store->purchaseComplete.add([this](const PurchaseSaveObject&, const proto::RewardList& rewards) {
            ++completed;
            for (const proto::Reward& reward : rewards.rewards)
                player().credit(
                    {.name = reward.walletReward->currencyType, .value = std::to_string(reward.walletReward->amount)});
        });
        store->purchaseFailed.add([this](const std::string& message) { failures.push_back(message); });
        store->purchaseCancelled.add([this] { ++cancelled; });
        hasCatalogue = false;
        ASSERT_TRUE(waitFor([this] { return hasCatalogue; }));
        completed = 0;
    }
    void buy(Billing::Course course = {}) {
        Billing::nextCourse = course;
        price = store->storeCatalog().getProductWithId("coins_1")->terms.reward->amount * 100;
        store->requestPurchaseItem("coins_1");
        Billing::asking()->buy();
    }
    /// As the store does when it opens.
    void resume() {
        if (const std::string waiting = store->getUnconsumedPurchases(); !waiting.empty())
            store->consumeReceiptAndPurchase(waiting);
        else if (store->getSavedPurchaseData())
            store->performPurchaseFromDisk();
        loop.advance(5000);
    }
    /// The coins that the player has bought, by the game and by the server.
    void expectBought(double coins) {
        loop.advance(5000);
        EXPECT_EQ(playerOnServer().coins - start, coins);
        EXPECT_EQ(player().coins() - start, coins);
        EXPECT_EQ(store->getUnconsumedPurchases(), "");
        EXPECT_FALSE(store->getSavedPurchaseData());
    }
    void signInAs(const std::string& secret) {
        AnonAuthSecret().setValue(secret);
        open();
    }

    std::shared_ptr<MTXController> store;
    bool hasCatalogue = false;
    int completed = 0;
    int cancelled = 0;
    std::vector<std::string> failures;
    double start = 2'000'000;
    double price = 0;
};

} // namespace

TEST_F(PurchaseTest, SellsOnEveryDevice) {
    double bought = 0;
    for (const Device::Profile profile : {Device::Profile::android, Device::Profile::amazon, Device::Profile::ios}) {
        open(profile);
        EXPECT_EQ(store->storeCatalog().allProducts().size(), 11);
        EXPECT_EQ(store->storeCatalog().getProductWithId("coins_1")->price.amount, 1.99);
        buy();
        EXPECT_EQ(completed, 0);
        expectBought(bought += price);
        EXPECT_EQ(completed, 1);
        store->requestPurchaseItem("diamonds_1");
        Billing::asking()->cancel();
        expectBought(bought);
    }
    EXPECT_EQ(cancelled, 2);
    EXPECT_EQ(failures.size(), 1);

    open(Device::Profile::desktop);
    EXPECT_EQ(store->storeCatalog().getProductWithId("coins_1")->price.formatted, "$$$$1.99");
    EXPECT_THROW(store->requestPurchaseItem("coins_1"), platform::Error);
}

TEST_F(PurchaseTest, CreditsWhatWasPaidExactlyOnce) {
    open();
    struct Case {
        const char* name;
        Billing::Course course;
        const char* fault;
        /// Whether the game is killed when the time is over.
        double killedAfterMs;
    };
    double bought = 0;
    constexpr double never = -1;
    for (const Case& trouble : {Case{"told twice", {.answers = 2}, "", never},
                                {"told late", {.delayMs = 3000}, "", never},
                                {"never told", {.answers = 0}, "", never},
                                {"killed before it is told", {.delayMs = 3000}, "", 1000},
                                {"answer lost", {}, "verify_receipt body=cut", never},
                                {"server down", {}, "verify_receipt times=5 status=503", never},
                                {"answers lost", {}, "verify_receipt times=5 body=cut", never},
                                {"answers lost, and killed", {}, "verify_receipt times=5 body=cut", 5000},
                                {"killed while verifying", {}, "verify_receipt delay=2000", 100},
                                {"session over", {}, "verify_receipt status=401", never}}) {
        SCOPED_TRACE(trouble.name);
        if (*trouble.fault)
            server.faults().order(trouble.fault);
        buy(trouble.course);
        loop.advance(trouble.killedAfterMs < 0 ? 20'000 : trouble.killedAfterMs);
        if (trouble.killedAfterMs >= 0)
            open();
        resume();
        expectBought(bought += price);
    }
}

TEST_F(PurchaseTest, GivesWhatTheSaleOfTheDayPromises) {
    double bought = 0;
    for (const auto& [date, isOn] : {std::pair("2030-01-01T00:30", true), {"2030-01-01T01:30", false}}) {
        server.date().set(date);
        sorbel::ServerTime::instance().onResume();
        open();
        EXPECT_EQ(store->storeCatalog().getProductWithId("coins_1")->onSale(), isOn);
        buy();
        EXPECT_EQ(price, isOn ? 12'500'000 : 10'000'000);
        expectBought(bought += price);
    }
    sorbel::ServerTime::instance().onResume();
}

TEST_F(PurchaseTest, SendsAReceiptFiveTimesAndThenWaits) {
    open();
    server.faults().order("verify_receipt times=4 status=503");
    buy();
    expectBought(price);
    server.faults().order("verify_receipt times=5 status=503");
    buy();
    loop.advance(5000);
    EXPECT_TRUE(store->getSavedPurchaseData());
    EXPECT_EQ(completed, 1);
    server.faults().order("verify_receipt times=1 status=503");
    store->setStopPurchase(true);
    resume();
    EXPECT_TRUE(store->getSavedPurchaseData());
    resume();
    EXPECT_EQ(completed, 2);
    EXPECT_TRUE(failures.empty());
}

TEST_F(PurchaseTest, CreditsWhoeverHasPaid) {
    open();
    const std::string ann = auth().orxId(), secret = auth().anonymousSecret();
    server.faults().order("verify_receipt times=5 status=503");
    buy();
    loop.advance(5000);
    signInAs("");
    EXPECT_NE(auth().orxId(), ann);
    resume();
    expectBought(0);
    signInAs(secret);
    EXPECT_EQ(auth().orxId(), ann);
    resume();
    expectBought(price);

    // The game has never heard of the payment when the account changes.
    buy({.answers = 0});
    loop.advance(5000);
    signInAs("");
    resume();
    expectBought(0);
    signInAs(secret);
    resume();
    expectBought(2 * price);

    // The account changes while the store takes its time.
    buy({.delayMs = 1000});
    get<OrxId>().value = "bob";
    loop.advance(5000);
    EXPECT_EQ(player().coins(), start + 2 * price);
    get<OrxId>().value = ann;
    EXPECT_EQ(playerOnServer().coins, start + 3 * price);
    open();
    expectBought(3 * price);
}

TEST_F(PurchaseTest, RefusesForgedReceiptsAndThoseOfOthers) {
    open();
    server.faults().order("verify_receipt times=5 status=503");
    buy();
    loop.advance(5000);
    const PurchaseSaveObject own = *store->getSavedPurchaseData();
    resume();
    expectBought(price);

    signInAs("");
    const PendingPurchases pending(get<BrisnelFilePaths>().appDataDirectory(), auth().orxId());
    PurchaseSaveObject forged = own;
    forged.jsonReceipt[20] ^= 1;
    for (const PurchaseSaveObject& purchase : {own, forged, PurchaseSaveObject{"", "x", own.productId}}) {
        failures.clear();
        pending.savePurchase(purchase);
        resume();
        EXPECT_THAT(failures, testing::ElementsAre(testing::StartsWith("receipt verification failed for item: ")));
        expectBought(0);
    }
}

TEST_F(PurchaseTest, KeepsAPurchaseWhoseProductIsGone) {
    open();
    const PendingPurchases pending(get<BrisnelFilePaths>().appDataDirectory(), auth().orxId());
    pending.savePurchase({"receipt", "1", "unknown"});
    EXPECT_FALSE(store->getSavedPurchaseData());
    EXPECT_EQ(pending.loadPurchases().size(), 1);
}

TEST_F(PurchaseTest, KeepsTheCatalogueThatItHas) {
    open();
    for (const char* fault : {"store_catalogue status=503", "store_catalogue body=spoiled"}) {
        server.faults().order(fault);
        hasCatalogue = false;
        store->requestProductCatalogNoRetry();
        EXPECT_TRUE(waitFor([this] { return hasCatalogue; }));
        EXPECT_EQ(store->storeCatalog().allProducts().size(), 11);
    }
}

TEST(StoreServicesTest, ReadTheAmountInAPrice) {
    for (const auto& [price, amount] : {std::pair("$1.99", 1.99),
                                        {"1,99 €", 1.99},
                                        {"$1,234.50", 1234.5},
                                        {"1.234,50 €", 1234.5},
                                        {"¥1,980", 1980.},
                                        {"free", 0.}})
        EXPECT_EQ(amountInPrice(price), amount) << price;
}
