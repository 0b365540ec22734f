/*
 * Runs simulated stores through purchases and checks the status codes that they send back. A test
 * opens a store with start, buys with buy, and reads codes and levels, which the status listener
 * fills while the loop advances. Opening a store again plays the part of a restarted game, which
 * shows what outlives it. The currency tests at the end need no store and check the text of
 * prices.
 */
#include "platform/billing/Billing.h"

#include "platform/TemporaryStorage.h"
#include "platform/billing/PurchaseSheet.h"
#include "platform/display/BitmapFont.h"
#include "platform/display/NativePanel.h"
#include "platform/display/SimulatedInput.h"
#include "platform/runtime/Currency.h"
#include "platform/runtime/Device.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace platform;
using nlohmann::json;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

/// A device with its store, and what that has told.
class BillingTest : public testing::Test {
protected:
    // The directory is set before the product file is written below it, and both are done before a
    // test opens a store.
    BillingTest() {
        files::setApplicationDirectory(storage.directory() / "application");
        files::write(files::applicationDirectory() / "store/products.json",
                     R"({"coins": {"title": "Coins", "price": 1.99}})");
    }
    // The current device is shared by the whole process, so it goes back to desktop for the tests
    // that follow.
    ~BillingTest() override { Device::current() = Device::of(Device::Profile::desktop); }

    // Codes are cleared before the store opens, so what a test finds afterwards belongs to this
    // start. The loop then gets 20 ms in which the store can report. Levels are kept, and a level
    // is replaced when its code comes again.
    void start(Device::Profile profile, const char* id) {
        Device::current() = Device::of(profile);
        codes.clear();
        store = Extension::open(id);
        store->status.add([this](const std::string& code, const std::string& level) {
            codes.push_back(code);
            levels[code] = level;
        });
        loop.advance(20);
    }
    // Sets the course before the call, so that a purchase without one gets the default and not
    // what an earlier one left. No answer may come from within the call itself: codes must be
    // empty until the loop advances.
    void buy(const char* function, Billing::Course course = {}) {
        Billing::nextCourse = course;
        codes.clear();
        store->call(function, {"coins", "ann"});
        Billing::asking()->buy();
        EXPECT_TRUE(codes.empty());
        loop.advance(50);
    }

    TemporaryStorage storage;
    // The clock is declared before the replacement and the loop that refer to it, because members
    // are destroyed in reverse order.
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<Extension> store;
    std::vector<std::string> codes;
    std::map<std::string, std::string> levels;
};

} // namespace

TEST_F(BillingTest, AsksInASheetBeforeItSells) {
    const auto stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    const auto sheet = makePurchaseSheet(stage);
    start(Device::Profile::android, "com.ombrix.sorbel.mtx");
    // One tap takes 40 ms, as the loop runs for 20 ms after the press and again after the release.
    const auto touch = [&](Point pixel) {
        for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            simulated::mouse(phase, pixel);
            loop.advance(20);
        }
    };
    // One pixel lies on the answer that cancels, the other on the one that buys. Each is tapped
    // twice: right after the sheet opens, when it must have no effect, and again after 300 ms,
    // when it must answer. The tap between them hits neither answer and leaves the sheet open.
    for (const auto& [pixel, answer] :
         {std::pair(Point{440, 430}, "PurchaseCancelled"), {{700, 430}, "PurchaseComplete"}}) {
        codes.clear();
        store->call("purchaseItem", {"coins"});
        touch(pixel);
        EXPECT_TRUE(codes.empty()) << "the second tap of a double tap";
        loop.advance(300);
        touch({568, 200});
        EXPECT_TRUE(codes.empty());
        touch(pixel);
        loop.advance(50);
        // Asserted because the next line reads the first code.
        ASSERT_FALSE(codes.empty());
        EXPECT_EQ(codes[0], answer);
        EXPECT_EQ(stage->numChildren(), 0);
    }
}

TEST_F(BillingTest, TakesTheCourseThatItIsTold) {
    start(Device::Profile::android, "com.ombrix.sorbel.mtx");
    buy("purchaseItem", {.isPaid = false});
    EXPECT_THAT(codes, ElementsAre("PurchaseFailed"));
    buy("purchaseItem", {.answers = 2});
    EXPECT_THAT(codes, ElementsAre("PurchaseComplete", "PurchaseEnd", "PurchaseComplete", "PurchaseEnd"));
    // The 50 ms that buy waits are too short for this delay, so nothing is heard until another
    // 5000 have passed.
    buy("purchaseItem", {.delayMs = 5000});
    EXPECT_THAT(codes, ElementsAre());
    loop.advance(5000);
    EXPECT_THAT(codes, ElementsAre("PurchaseComplete", "PurchaseEnd"));
    buy("purchaseItem");
    EXPECT_THAT(codes, ElementsAre("PurchaseComplete", "PurchaseEnd"));
}

TEST_F(BillingTest, KeepsWhatWasPaidUntilTheGameFinishesIt) {
    start(Device::Profile::android, "com.ombrix.sorbel.mtx");
    buy("purchaseItem");
    // Opening the store again without finishing the purchase stands for a game that was closed too
    // early. This store does not announce what is waiting; it has to be asked.
    start(Device::Profile::android, "com.ombrix.sorbel.mtx");
    EXPECT_THAT(codes, ElementsAre("Constructed"));
    // The purchase data is itself JSON inside a JSON string, so it is parsed twice.
    const json waiting = json::parse(store->call("getUnconsumedPurchases").text());
    const json data = json::parse(waiting["purchaseData"].get<std::string>());
    EXPECT_EQ(data["account"], "ann");
    store->call("finishPurchase", {data["orderId"].get<std::string>()});
    // With nothing left the answer is an empty string, not an empty list, and would not parse as
    // JSON.
    EXPECT_EQ(store->call("getUnconsumedPurchases"), Value(""));

    struct Case {
        Device::Profile profile;
        const char* id;
        const char* buy;
        const char* finish;
        const char* told;
        const char* key;
    };
    // These two stores announce unfinished purchases by themselves when they open. The level of
    // that code is a JSON list of sales, and each store names under another key the value that
    // finishes a sale.
    for (const Case& shop : {Case{Device::Profile::amazon, "com.ombrix.amazonstore", "purchase", "finishPurchase",
                                  "PurchaseSucceeded", "purchaseToken"},
                             {Device::Profile::ios, "com.ombrix.appstore", "startTransaction", "finishTransaction",
                              "TransactionsSucceeded", "identifier"}}) {
        start(shop.profile, shop.id);
        buy(shop.buy);
        start(shop.profile, shop.id);
        EXPECT_THAT(codes, Contains(shop.told));
        const json sold = json::parse(levels[shop.told])[0];
        EXPECT_EQ(sold["account"], "ann");
        store->call(shop.finish, {sold[shop.key].get<std::string>()});
        start(shop.profile, shop.id);
        // After the finish, a further start must no longer announce the sale.
        EXPECT_THAT(codes, Not(Contains(shop.told)));
    }
}

TEST_F(BillingTest, SellsOnWhenItsPurchasesAreDamaged) {
    const files::Path ledger = files::storageDirectory() / "simulated-store/undelivered.json";
    // Four kinds of damage: an empty file, one that is cut off, an entry without its fields, and
    // valid JSON with something after it. In each case the store has to sell as usual and keep the
    // old content in a file beside the ledger.
    for (const char* damaged : {"", "[{\"data\": ", "[{}]", "{}x"}) {
        files::write(ledger, damaged);
        start(Device::Profile::ios, "com.ombrix.appstore");
        buy("startTransaction");
        EXPECT_THAT(codes, ElementsAre("TransactionsSucceeded"));
        EXPECT_EQ(files::read(ledger.string() + ".damaged"), damaged);
        // Removed so that the next round cannot pass on the copy left by this one.
        files::remove(ledger.string() + ".damaged");
    }
}

TEST(CurrencyTest, IsThatOfTheCountry) {
    struct Case {
        const char* locale;
        const char* currency;
        const char* price;
    };
    // A locale without a country, such as "en", is priced in dollars.
    for (const Case& expected : {Case{"en-US", "USD", "$1.99"}, {"en-GB", "GBP", "£1.99"}, {"en", "USD", "$1.99"}}) {
        EXPECT_EQ(currencyOf(expected.locale), expected.currency);
        EXPECT_EQ(formatPrice(1.99, expected.locale), expected.price);
    }
}

TEST(CurrencyTest, HasLettersForEachSign) {
    // The currencies of these countries have signs beyond the usual dollar, pound and euro, and
    // the built-in font has to be able to write each price.
    for (const char* locale : {"en-IL", "es-CR", "fil-PH", "hi-IN", "kk-KZ", "ko-KR", "ru-RU", "th-TH", "tr-TR",
                               "uk-UA", "vi-VN", "yo-NG"}) {
        const std::string price = formatPrice(1.99, locale);
        EXPECT_TRUE(BitmapFont::builtIn()->canWrite(price)) << price;
    }
}
