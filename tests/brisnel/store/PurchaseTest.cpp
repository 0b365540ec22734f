/*
 * Buys coins through the whole chain: the controller, the billing of the posed device and a real
 * server, with loop time moved on by hand. Most tests choose an offer, let something go wrong on
 * the way, and then compare the coins in the game and on the server with the sum of all purchases
 * so far. A restart of the game is played by open(), which makes a new controller, followed by
 * resume(), which verifies what was left waiting. The last test reads amounts from price texts
 * without any of this.
 */
#include "Refusals.h"
#include "brisnel/access/PlayerFixture.h"
#include "brisnel/store/purchase/MTXController.h"
#include "brisnel/store/purchase/StoreServices.h"
#include "platform/FullDisk.h"
#include "platform/billing/Billing.h"
#include "platform/extension/PlatformSignature.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"
#include "proto/StoreConfig.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/ServerTime.h"

#include <nlohmann/json.hpp>

#include <random>

using namespace brisnel;
using nlohmann::json;
using platform::Billing;
using platform::Device;
using platform::files::Path;
using testing::ElementsAre;

namespace {

/// The game with its store on a device, and the real server. As the game does, it adds to the wallet what the server
/// has credited. No sale of coins is on, or has just been.
class PurchaseTest : public PlayerFixture {
protected:
    using Outcome = PurchaseOutcome;

    PurchaseTest() { server.date().set("2030-01-01T01:30"); }
    // The store goes first, while the device that it was made for is still posed. The desktop is
    // then put back because the current device is shared by all tests in the process.
    ~PurchaseTest() override {
        store.reset();
        pose(Device::Profile::desktop);
    }

    static void pose(Device::Profile profile) {
        Device::current() = Device::of(profile);
        sorbel::BuildGlobalProperties::setup(false, false);
    }

    // Starts the game afresh on a device and returns when the catalogue is there. Nothing of the
    // old controller survives, so calling it in the middle of a purchase acts like killing the
    // game. A failed wait leaves only this method, not the test that called it.
    void open(Device::Profile profile = Device::Profile::android) {
        pose(profile);
        store.reset();
        play();
        store = platform::create<MTXController>();
        store->extensionConstruct.add([this] { store->initialize(); });
        store->extensionInit.add([this] { store->requestProductsCatalog(); });
        store->storeCatalogUpdated.add([this] { hasCatalogue = true; });
        store->purchaseEnded.add([this](const PurchaseEnd& end) {
            // Every outcome is noted, but money is added for credited alone. With creditedBefore
            // the loaded wallet holds it already, and adding it would count it twice.
            outcomes.push_back(end.outcome);
            if (end.outcome != Outcome::credited)
                return;
            for (const proto::Award& sum : end.money)
                player().credit(sum);
        });
        // Cleared just before the wait, or the catalogue of the previous controller would end it
        // at once.
        hasCatalogue = false;
        ASSERT_TRUE(waitFor([this] { return hasCatalogue; }));
        outcomes.clear();
    }
    // The course must be set before the offer is chosen, as it applies to the next purchase. The
    // answer isn't in yet on return: it comes when the loop moves on.
    void buy(Billing::Course course = {}) {
        Billing::nextCourse = course;
        choose("coins_1");
        Billing::asking()->buy();
    }
    /// Has the device's store ask the player about an offer, as that is shown now.
    void choose(const char* offer) {
        // What the offer shows now is remembered in price, and its promise goes along with the
        // request, so that a later change of offers or the end of a sale can't alter what is owed.
        const ProductReward shown = *store->storeCatalog().getProductWithId(offer)->terms.reward;
        price = shown.amount * proto::coin;
        store->requestPurchaseItem(offer, shown.promise);
    }
    /// Another server takes the place of this one, with the same players and with those offers in the store.
    void changeOffers(const std::vector<proto::StoreConfig::Offer>& offers) {
        // The temporary path is only wanted for its unused name: it is removed and made again as a
        // directory. All packed files are linked into it except release.json, which is rewritten
        // to point to the new offers.
        const Path packed = PACKED_CONTENT "/downloads", changed = platform::files::makeTemporary(storage.directory());
        platform::files::remove(changed);
        create_directory(changed);
        for (const Path& file : platform::files::list(packed))
            if (file.filename() != "release.json")
                create_symlink(file, changed / file.filename());
        json index = json::parse(platform::files::read(packed / "release.json"));
        index["configuration-index"]["store_catalogue"]["cdn-url"] = "offers.pb";
        platform::files::write(changed / "release.json", index.dump());
        platform::files::write(changed / "offers.pb", proto::write(proto::StoreConfig{.offers = offers}));
        // The earlier servers must have let go of the port and the database before the next one
        // opens them.
        server.stop();
        laterServer.reset();
        laterServer.emplace(changed, storage / "server.db");
        laterServer->start(port);
    }
    /// As the store does when it opens.
    void resume() {
        for (const PurchaseSaveObject& purchase : store->findWaitingPurchases())
            store->verify(purchase);
        loop.advance(10'000);
    }
    /// The coins that the player has bought, by the game and by the server.
    void expectBought(double coins) {
        // The amount is the total since the account began, not that of the last purchase, so
        // callers add up as they go. It also demands that no purchase is left waiting.
        loop.advance(5000);
        EXPECT_EQ(playerOnServer().coins - start, coins);
        EXPECT_EQ(player().coins() - start, coins);
        EXPECT_TRUE(store->findWaitingPurchases().empty());
    }
    // An empty secret gives a new account, a known one brings its player back. The secret must be
    // set before open() signs in.
    void signInAs(const std::string& secret, Device::Profile profile = Device::Profile::android) {
        AnonAuthSecret().setValue(secret);
        open(profile);
    }

    std::shared_ptr<MTXController> store;
    bool hasCatalogue = false;
    std::vector<Outcome> outcomes;
    // The coins that a new player owns.
    double start = 2'000'000;
    // Despite its name, the coins that the last chosen offer brings, not the money it costs. Each
    // choose() overwrites it, so it must be added to a sum before the next choice.
    double price = 0;
    std::optional<server::Server> laterServer;
};

} // namespace

TEST_F(PurchaseTest, SellsOnEveryDevice) {
    double bought = 0;
    // Makes the key that all devices share.
    platform::signReceipt("");
    // Counted from here, after the shared key has been made, so that only what the store does
    // itself is held against it.
    const int waitsForDisk = countWaitsForDisk();
    // The Amazon Appstore doesn't say why nothing was bought.
    for (const auto& [profile, changedMind] : {std::pair(Device::Profile::android, Outcome::cancelled),
                                               {Device::Profile::amazon, Outcome::refused},
                                               {Device::Profile::ios, Outcome::cancelled}}) {
        open(profile);
        EXPECT_EQ(store->storeCatalog().allProducts().size(), 11);
        EXPECT_EQ(store->storeCatalog().getProductWithId("coins_1")->price.amount, 1.99);
        buy();
        // The store's answer needs the loop, so right after buying there is no outcome yet.
        EXPECT_THAT(outcomes, ElementsAre());
        expectBought(bought += price);
        choose("diamonds_1");
        Billing::asking()->cancel();
        expectBought(bought);
        // An unknown offer is refused at once, without the loop having to run.
        store->requestPurchaseItem("unknown", "");
        EXPECT_THAT(outcomes, ElementsAre(Outcome::credited, changedMind, Outcome::refused));
    }

    EXPECT_EQ(countWaitsForDisk(), waitsForDisk) << "The frame has waited";

    // The desktop shows a catalogue with made-up prices but has no store that could sell.
    open(Device::Profile::desktop);
    EXPECT_EQ(store->storeCatalog().getProductWithId("coins_1")->price.formatted, "$$$$1.99");
    EXPECT_THROW(choose("coins_1"), platform::Error);
}

// Each trouble is met on each device in one long series of 36 purchases. As the sums are compared
// after every one, a purchase lost or credited twice shows up right away.
TEST_F(PurchaseTest, CreditsWhatWasPaidExactlyOnce) {
    struct Case {
        const char* name;
        Billing::Course course;
        const char* fault;
        /// Whether the game is killed when the time is over.
        double killedAfterMs;
    };
    constexpr double never = -1;
    // Neither 503, 404 nor this 403 may count as a final refusal of the receipt: each of these
    // purchases must still be credited in the end. The "never told" case needs the kill, as only
    // the next start finds the purchase.
    const Case troubles[] = {{"told twice", {.answers = 2}, "", never},
                             {"told late", {.delayMs = 3000}, "", never},
                             {"never told", {.answers = 0}, "", 1000},
                             {"killed before it is told", {.delayMs = 3000}, "", 1000},
                             {"answer lost", {}, "verify_receipt body=cut", never},
                             {"answers lost, and killed", {}, "verify_receipt times=5 body=cut", 4000},
                             {"answer without the rewards", {}, "verify_receipt times=5 body=empty", never},
                             {"server down", {}, "verify_receipt times=6 status=503", never},
                             {"server rolled back", {}, "verify_receipt times=6 status=404", never},
                             {"refused by a proxy", {}, "verify_receipt times=6 date= status=403", never},
                             {"killed while verifying", {}, "verify_receipt delay=2000", 100},
                             {"session over", {}, "verify_receipt status=401", never}};
    double bought = 0;
    for (const Device::Profile profile : {Device::Profile::android, Device::Profile::amazon, Device::Profile::ios}) {
        open(profile);
        for (const Case& trouble : troubles) {
            SCOPED_TRACE(fmt::format("{}, device {}", trouble.name, static_cast<int>(profile)));
            if (*trouble.fault)
                server.faults().order(trouble.fault);
            buy(trouble.course);
            // A trouble without a kill gets 30 seconds to sort itself out.
            loop.advance(trouble.killedAfterMs < 0 ? 30'000 : trouble.killedAfterMs);
            if (trouble.killedAfterMs >= 0) {
                open(profile);
                resume();
            }
            expectBought(bought += price);
        }
    }
}

/// Whichever comes first: the payment, or a wallet that has it already, or doesn't yet.
TEST_F(PurchaseTest, AddsNothingToAWalletThatIsReplaced) {
    open();
    // The default seed makes the sequence the same in each run.
    std::minstd_rand random;
    loop.onResultAwaited = [&] { return static_cast<double>(random() % 1000); };
    for (int purchases = 1; purchases <= 20; ++purchases) {
        buy();
        // The wallet is loaded anew between 0 and 1999 ms after the purchase, so sometimes before
        // the server has credited it and sometimes after. Both orders must give the same sum.
        loop.advance(static_cast<double>(random() % 2000));
        get<PlayerLoader>().load();
        loop.advance(20'000);
        expectBought(purchases * price);
        store->requestProductsCatalog();
        loop.advance(5000);
    }
}

TEST_F(PurchaseTest, LosesNothingWhileTheDiskIsFull) {
    double bought = 0;
    for (const Device::Profile profile : {Device::Profile::android, Device::Profile::amazon, Device::Profile::ios}) {
        open(profile);
        {
            // The device's store sells nothing that it can't write down.
            const FullDisk fullDisk;
            buy();
            loop.advance(100);
        }
        EXPECT_THAT(std::exchange(outcomes, {}), ElementsAre(Outcome::refused));
        // This time the choice is made while there is room, but the store's answer arrives 100 ms
        // later on a full disk. The player has paid, so the outcome is waiting instead of refused,
        // and the next start credits it.
        buy({.delayMs = 100});
        {
            const FullDisk fullDisk(10);
            loop.advance(2000);
        }
        EXPECT_THAT(outcomes, ElementsAre(Outcome::waiting));
        open(profile);
        resume();
        expectBought(bought += price);
    }
}

TEST_F(PurchaseTest, LosesNothingWhileTheStoreCantReadWhatItSold) {
    double bought = 0;
    for (const Device::Profile profile : {Device::Profile::android, Device::Profile::amazon, Device::Profile::ios}) {
        SCOPED_TRACE(static_cast<int>(profile));
        open(profile);
        // With no answers the game doesn't hear of the purchase, so only the store's own record of
        // it remains.
        buy({.answers = 0});
        {
            // While that record can't be opened, the purchase must look absent rather than
            // finished: once the block ends, resume() finds it again.
            const Refusals slowCard(Refusals::Call::openFile, Refusals::all, "undelivered");
            open(profile);
            EXPECT_TRUE(store->findWaitingPurchases().empty());
        }
        resume();
        expectBought(bought += price);
    }
}

TEST_F(PurchaseTest, GivesWhatTheSaleOfTheDayPromises) {
    double bought = 0;
    for (const auto& [date, isOn] : {std::pair("2030-01-01T00:30", true), {"2030-01-01T01:30", false}}) {
        server.date().set(date);
        // ServerTime is a single instance that outlives the controller, so it is told to resume
        // after the date has changed and before the offers are opened.
        sorbel::ServerTime::instance().onResume();
        open();
        EXPECT_EQ(store->storeCatalog().getProductWithId("coins_1")->onSale(), isOn);
        buy();
        // The sale makes the same offer a quarter larger.
        EXPECT_EQ(price, isOn ? 500'000 : 400'000);
        expectBought(bought += price);
    }
    sorbel::ServerTime::instance().onResume();
}

/// A password takes its time, and some ways to pay take days.
TEST_F(PurchaseTest, BringsWhatTheOfferShowedWhenItWasChosen) {
    double bought = 0;
    for (const Device::Profile profile : {Device::Profile::android, Device::Profile::amazon, Device::Profile::ios}) {
        server.date().set("2030-01-01T00:59");
        sorbel::ServerTime::instance().onResume();
        open(profile);
        choose("coins_1");
        // Chosen one minute before the sale ends and paid for two days later, the offer still
        // brings the 500,000 coins that it showed.
        server.date().set("2030-01-03T01:30");
        Billing::asking()->buy();
        EXPECT_EQ(price, 500'000);
        expectBought(bought += price);
    }
    sorbel::ServerTime::instance().onResume();
}

TEST_F(PurchaseTest, BringsWhatTheOfferShowedWhateverBecomesOfIt) {
    const std::vector<proto::StoreConfig::Offer> none,
        cheaper{{.id = "coins_1", .product = "com.ombrix.mtx.100106", .currency = "coins", .value = "10 topBets"}};
    open();
    double bought = 0;
    // First the offer becomes smaller, then it disappears. In both rounds the choice comes before
    // the change, so the promise made then counts.
    for (const auto& offers : {cheaper, none}) {
        SCOPED_TRACE(offers.size());
        choose("coins_1");
        changeOffers(offers);
        Billing::asking()->buy();
        expectBought(bought += price);
    }

    // A game that doesn't say what it has shown gets it as soon as the server knows what that sells.
    store->requestPurchaseItem("coins_1", "");
    Billing::asking()->buy();
    loop.advance(10'000);
    // Without a promise, and with no such offer on the server, nobody can tell yet what was
    // bought. The payment is kept waiting instead of being refused.
    EXPECT_EQ(outcomes.back(), Outcome::waiting);
    // Now the server knows the offer again, and the purchase brings what it is worth there: a
    // tenth of what was shown before.
    changeOffers(cheaper);
    loop.advance(30'000);
    expectBought(bought + price / 10);
}

TEST_F(PurchaseTest, SaysThatAPaymentWaitsAndGoesOnTrying) {
    open();
    // Four failures in a row are overcome without a word to the player. If they go on, waiting is
    // reported once, and not again with each further attempt.
    server.faults().order("verify_receipt times=4 status=503");
    buy();
    expectBought(price);
    EXPECT_THAT(outcomes, ElementsAre(Outcome::credited));

    outcomes.clear();
    server.faults().order("verify_receipt times=999 status=503");
    buy();
    loop.advance(1000);
    EXPECT_THAT(outcomes, ElementsAre(Outcome::waiting));
    loop.advance(600'000);
    // An order without any fault ends the one before it.
    server.faults().order("verify_receipt");
    loop.advance(60'000);
    EXPECT_THAT(outcomes, ElementsAre(Outcome::waiting, Outcome::credited));
    expectBought(2 * price);
}

TEST_F(PurchaseTest, SaysWhenTheWalletHasItAlready) {
    open();
    // The server has credited the purchase, but its answers arrive cut off, so the game doesn't
    // learn of it until it is started again.
    server.faults().order("verify_receipt times=5 body=cut");
    buy();
    loop.advance(1000);
    open();
    resume();
    EXPECT_THAT(outcomes, ElementsAre(Outcome::creditedBefore));
    expectBought(price);
}

TEST_F(PurchaseTest, CreditsWhoeverHasPaid) {
    open();
    const std::string annsSecret = auth().anonymousSecret();
    double bought = 0;
    for (const Device::Profile profile : {Device::Profile::android, Device::Profile::amazon, Device::Profile::ios}) {
        SCOPED_TRACE(static_cast<int>(profile));
        // The game hears of Ann's payment only when Bob is there, who chooses the same and changes his mind.
        signInAs(annsSecret, profile);
        const std::string ann = auth().orxId();
        // Ann pays, but her game isn't told before Bob signs in.
        buy({.answers = 0});
        signInAs("", profile);
        EXPECT_NE(auth().orxId(), ann);
        choose("coins_1");
        Billing::asking()->cancel();
        resume();
        open(profile);
        resume();
        // Bob's game hands in Ann's receipt, yet his own wallet must stay as it was. The server
        // credits the account that paid, as the check of its state shows.
        expectBought(0);
        EXPECT_FALSE(store->isVerifying("com.ombrix.mtx.100106"));
        onServer([&](server::State& state) {
            EXPECT_EQ(state.players.find(ann).coins - start, bought + price) << "Ann may never have this phone again";
        });
        signInAs(annsSecret, profile);
        resume();
        expectBought(bought += price);

        // The account changes while the store takes its time, and while the server does.
        const auto bobComes = [this] { get<OrxId>().value = "bob"; };
        // In the first round Bob appears while the store is still busy for 1000 ms, in the second
        // at the moment when the server is asked to verify.
        for (const bool isStoreDone : {false, true}) {
            if (isStoreDone)
                onAsked("verifyReceipt", bobComes);
            buy({.delayMs = isStoreDone ? 0. : 1000.});
            loop.advance(100);
            if (!isStoreDone)
                bobComes();
            loop.advance(5000);
            EXPECT_EQ(auth().orxId(), "bob");
            // The credit for Ann must not end up in the wallet that is shown now. Only the id was
            // changed, not the secret, so the next open() brings her back.
            EXPECT_EQ(player().coins(), start + bought);
            open(profile);
            resume();
            expectBought(bought += price);
        }
    }
}

TEST_F(PurchaseTest, RefusesForgedReceiptsAndThoseOfOthers) {
    open();
    // Keeps the server from verifying, so that Ann's genuine receipt stays on disk and can be
    // copied from there.
    server.faults().order("verify_receipt times=999 status=503");
    buy();
    loop.advance(1000);
    const std::string annsSecret = auth().anonymousSecret();
    const PendingPurchases anns(get<BrisnelFilePaths>().appDataDirectory(), auth().orxId());
    const PurchaseSaveObject own = anns.loadPurchases().at(0);
    server.faults().order("verify_receipt");

    signInAs("");
    const PendingPurchases pending(get<BrisnelFilePaths>().appDataDirectory(), auth().orxId());
    PurchaseSaveObject forged{own.jsonReceipt, "forged", own.productId};
    // One flipped bit is enough to spoil the receipt.
    forged.jsonReceipt[20] ^= 1;
    // In turn: an altered receipt, Ann's genuine one under another order number, and an empty one.
    // Each is refused for good and leaves nothing waiting.
    for (const PurchaseSaveObject& purchase :
         {forged, {own.jsonReceipt, "stolen", own.productId}, {"", "x", own.productId}}) {
        outcomes.clear();
        pending.savePurchase(purchase);
        resume();
        EXPECT_THAT(outcomes, ElementsAre(Outcome::refused));
        expectBought(0);
    }
    // Whoever has handed it in, it is hers.
    signInAs(annsSecret);
    resume();
    expectBought(price);
}

TEST_F(PurchaseTest, RefusesWhatTheStoreOfAnotherComputerHasSold) {
    open();
    server.faults().order("verify_receipt times=999 status=503");
    buy();
    loop.advance(1000);
    server.faults().order("verify_receipt");
    // Without the key that it was signed for, a genuine receipt can't be confirmed. That is a
    // refusal, unlike a server that is down, so the purchase isn't tried again.
    remove(exchange::publicKeyFile());
    outcomes.clear();
    resume();
    EXPECT_THAT(outcomes, ElementsAre(Outcome::refused));
    expectBought(0);
}

TEST_F(PurchaseTest, KeepsAPurchaseWhoseProductIsGone) {
    open();
    const PendingPurchases pending(get<BrisnelFilePaths>().appDataDirectory(), auth().orxId());
    pending.savePurchase({"receipt", "1", "unknown"});
    // A purchase whose product isn't in the catalogue is passed over, but its record stays on
    // disk.
    EXPECT_TRUE(store->findWaitingPurchases().empty());
    EXPECT_EQ(pending.loadPurchases().size(), 1);
}

TEST_F(PurchaseTest, KeepsTheCatalogueThatItHas) {
    open();
    for (const char* fault : {"store_catalogue status=503", "store_catalogue body=spoiled"}) {
        server.faults().order(fault);
        hasCatalogue = false;
        // The update is announced even though the server fails or sends spoiled data, and the 11
        // products loaded before are still there.
        store->requestProductCatalogNoRetry();
        EXPECT_TRUE(waitFor([this] { return hasCatalogue; }));
        EXPECT_EQ(store->storeCatalog().allProducts().size(), 11);
    }
}

// Either a comma or a point can be the decimal sign. In "$1,234.50" the point is, in "1.234,50 €"
// the comma, and in "¥1,980" the comma only groups thousands. A text without digits gives 0.
TEST(StoreServicesTest, ReadTheAmountInAPrice) {
    for (const auto& [price, amount] : {std::pair("$1.99", 1.99),
                                        {"1,99 €", 1.99},
                                        {"$1,234.50", 1234.5},
                                        {"1.234,50 €", 1234.5},
                                        {"¥1,980", 1980.},
                                        {"free", 0.}})
        EXPECT_EQ(amountInPrice(price), amount) << price;
}
