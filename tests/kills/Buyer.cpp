/*
 * Plays players who buy diamonds on one shared device until the process is killed, or, in a calm
 * run, until nothing bought is waiting any more. A run prepares the device's storage and the
 * secret of its first buyer, signs in, loads the catalogue and then mixes purchases, changes of
 * buyer and receipts handed in again. Secrets and copies of receipts lie beside the device's
 * storage and outlive a killed process, so later runs can go on with the same players. Reports
 * around each payment let the reader compare what was paid with what the wallet holds in the end.
 */
#include "kills/Buyer.h"

#include "brisnel/store/purchase/MTXService.h"
#include "kills/ArenaClient.h"
#include "platform/billing/Billing.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"

#include <nlohmann/json.hpp>
using namespace brisnel;
using platform::Billing;
using platform::files::Path;

namespace {

// The game's own storage. What belongs to the test, such as secrets and copied receipts, stays
// outside it.
Path deviceOf(const Path& folder) {
    return folder / "device";
}

/// What a buyer signs in with; empty before the first time.
Path secretFile(const Path& folder, int buyer) {
    return folder / ("secret-" + std::to_string(buyer));
}
std::string secretOf(const Path& folder, int buyer) {
    const Path file = secretFile(folder, buyer);
    return exists(file) ? platform::files::read(file) : "";
}

class Buyer : public ArenaClient {
public:
    // The clock counts milliseconds, so the date in seconds is multiplied by 1000. The delay of
    // the store's own redelivery is 0 in at least half of the runs and 4999 ms at most.
    Buyer(const BuyerSettings& settings, int port, int pipe, unsigned seed)
        : ArenaClient(port, pipe, seed, 1000. * hourWithoutSale), _folder(settings.folder), _buyer(settings.buyer) {
        // The store of some devices tells of earlier purchases by itself: before anybody has signed in, or much later.
        Billing::redeliveryMs = upTo(2) * upTo(5000);
        injector().mapSingleton<sorbel::MainViewManager>();
        injector().mapSingleton<MTXService>();
        // A dialog that closes tells the window.
        const auto stage =
            platform::create<platform::NativeStage>(800, 480, platform::NativeStage::Visibility::headless);
        // Only the screen manager is given here, because it needs the root view from this client's
        // injector. The factories were set up in buyUntilKilled().
        sorbel::DisplayGlobalContext::setup(nullptr, nullptr,
                                            platform::create<sorbel::ScreenManager>(
                                                stage, *get<sorbel::MainViewManager>().rootView(), platform::Point{}));
    }

    void load() {
        // Asked for only so that the service exists before the player is loaded.
        store();
        signIn();
        // Asks again after each second of game time until the catalogue is there, as the server
        // may be down for a while.
        for (; !store().catalog().isLoaded(); passTime(1000))
            store().readyCatalog();
        onSignedIn();
    }

    void play() {
        // Of ten rounds, about one cheats, one only opens the store, one changes the buyer and
        // seven buy.
        switch (upTo(10)) {
        case 0:
            cheat();
            break;
        case 1:
            openStore();
            break;
        case 2:
            changeBuyer();
            break;
        default:
            buy();
        }
        passTime(upTo(50));
        rememberReceipts();
    }

    void settle() {
        constexpr int rounds = 5;
        // Runs at least five rounds of a second each, no less than the longest redelivery delay,
        // and goes on while receipts are pending. With none left it ends after the fifth.
        for (int round = 0; round < rounds || store().pendingPurchasesReceiptsExists(); ++round) {
            openStore();
            passTime(1000);
            if (const auto dialog = store().purchaseInProgressDialog())
                dialog->cancelled.dispatch();
        }
        report(BuyerReport{
            .kind = BuyerReport::Kind::settled, .buyer = _buyer, .diamonds = get<BasePlayerModel>().diamonds()});
    }

private:
    MTXService& store() { return get<MTXService>(); }

    void onSignedIn() {
        // The first secret is kept for good. It is written before the report, so that a player
        // reported as loaded can be signed in again by a later run.
        if (const Path file = secretFile(_folder, _buyer); !exists(file))
            platform::files::write(file, get<AuthService>().anonymousSecret());
        report(BuyerReport{.kind = BuyerReport::Kind::loaded, .buyer = _buyer});
    }

    /// While payments may still be on their way.
    void changeBuyer() {
        _buyer = (_buyer + 1) % numBuyers;
        // The secret has to be in place before the account changes. It is empty for a buyer who
        // was never here, and onSignedIn() then stores the new one.
        get<AnonAuthSecret>().setValue(secretOf(_folder, _buyer));
        get<AuthService>().changeAccount();
        waitForPlayer();
        onSignedIn();
    }

    void openStore() {
        store().readyCatalog();
        store().processUnconsumedPurchase();
    }

    /// The store opens first, and goes on with what waits.
    void buy() {
        openStore();
        // A purchase that is still going on blocks a new one. Half of the time its dialog is
        // cancelled, otherwise it is left waiting.
        if (const auto dialog = store().purchaseInProgressDialog()) {
            if (upTo(2) == 0)
                dialog->cancelled.dispatch();
            return;
        }
        const auto product = store().catalog().getProductWithId("diamonds_1");
        // The catalogue is still on its way.
        if (!product)
            return;
        store().requestPurchase(product);
        Billing* const sheet = Billing::asking();
        if (!sheet)
            return;
        if (upTo(10) == 0)
            return sheet->cancel();
        // Applies to the next purchase, so it is set before buy(). Nine in ten are paid, the store
        // answers zero to two times, and the delay is below two seconds.
        Billing::nextCourse = {
            .isPaid = upTo(10) > 0, .answers = upTo(3), .delayMs = static_cast<double>(upTo(2) * upTo(2000))};
        // The sheet doesn't hand back an order, so the new one is found by comparing the ledger
        // before and after. If none was added, the report goes out with an empty orderId.
        const std::set<std::string> before = unfinishedOrders(_folder);
        // Sent before the payment, because a death inside buy() leaves open whether it was made.
        report(BuyerReport{.kind = BuyerReport::Kind::paying, .buyer = _buyer});
        sheet->buy();
        BuyerReport paid{.kind = BuyerReport::Kind::paid, .buyer = _buyer};
        for (const std::string& order : unfinishedOrders(_folder))
            if (!before.contains(order))
                order.copy(paid.orderId, sizeof paid.orderId - 1);
        report(paid);
    }

    // Made anew for each call, since the id differs after a change of buyer.
    PendingPurchases pending() { return {get<BrisnelFilePaths>().appDataDirectory(), get<AuthService>().orxId()}; }
    void rememberReceipts() {
        constexpr std::size_t enough = 5;
        const PendingPurchases known = receiptsOf(_buyer);
        // Copies receipts while they are still pending, for cheat() to use later. The count is
        // read again for each one, so no more than five are kept per buyer.
        for (const PurchaseSaveObject& purchase : pending().loadPurchases())
            if (known.loadPurchases().size() < enough)
                known.savePurchase(purchase);
    }
    PendingPurchases receiptsOf(int buyer) const { return {_folder / "receipts", std::to_string(buyer)}; }

    /// Hands in a receipt once more, be it this player's or the other's, or what nobody has sold.
    void cheat() {
        const std::vector<PurchaseSaveObject> known = receiptsOf(upTo(numBuyers)).loadPurchases();
        if (known.empty())
            return;
        PurchaseSaveObject purchase = known[upTo(static_cast<int>(known.size()))];
        // Half of the receipts go in unchanged, as repeats. The others get an unknown order id and
        // one flipped bit in the middle, at index 50 of 101 characters for instance.
        if (upTo(2) == 0) {
            purchase.orderId = "forged";
            purchase.jsonReceipt[purchase.jsonReceipt.size() / 2] ^= 1;
        }
        // Filed under whoever is signed in now, and so treated like a purchase of their own when
        // the store next looks.
        pending().savePurchase(purchase);
    }

    Path _folder;
    int _buyer;
};

} // namespace

std::set<std::string> unfinishedOrders(const Path& folder) {
    const Path ledger = deviceOf(folder) / "simulated-store/undelivered.json";
    std::set<std::string> orders;
    // No ledger means that nothing is undelivered. Each entry holds its data as JSON text inside
    // JSON, hence the second parse.
    if (exists(ledger))
        for (const nlohmann::json& entry : nlohmann::json::parse(platform::files::read(ledger)))
            orders.insert(nlohmann::json::parse(entry.at("data").get<std::string>()).at("orderId"));
    return orders;
}

void buyUntilKilled(const BuyerSettings& settings, int port, int pipe, unsigned seed) {
    // The store is seen, at least by itself.
    platform::files::setApplicationDirectory(PACKED_CONTENT "/application");
    platform::files::setStorageDirectory(deviceOf(settings.folder));
    platform::Device::current() = platform::Device::of(settings.profile);
    sorbel::DisplayGlobalContext::setup(platform::create<sorbel::VitrelDisplayElementFactory>(),
                                        platform::create<sorbel::VitrelDisplayInputManagerFactory>(), nullptr);
    // The session of the other one wouldn't be this one's.
    platform::KeyStore().remove("session-token");
    // Both keys are set before the client is made, so that it signs in as this buyer and not with
    // what the last run left.
    platform::KeyStore().set("anon-secret", secretOf(settings.folder, settings.buyer));
    Buyer buyer(settings, port, pipe, seed);
    // A calm run has no death arranged, neither here nor below, because it must reach the final
    // report.
    if (!settings.isCalm)
        buyer.dieEarly();
    buyer.load();
    if (settings.isCalm)
        return buyer.settle();
    // From here on, two in three runs die at one of the next 400 file operations; the others play
    // until they are killed from outside.
    buyer.dieLater(400);
    while (true)
        buyer.play();
}
