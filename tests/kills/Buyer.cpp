#include "kills/Buyer.h"

#include "brisnel/store/purchase/MTXService.h"
#include "kills/ArenaClient.h"
#include "platform/billing/Billing.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"

#include <nlohmann/json.hpp>
using namespace brisnel;
using platform::Billing;
using platform::files::Path;

namespace {

Path deviceOf(const Path& folder) {
    return folder / "device";
}

/// What the buyer signs in with.
Path secretFile(const BuyerSettings& settings) {
    return settings.folder / ("secret-" + std::to_string(settings.buyer));
}

class Buyer : public ArenaClient {
public:
    Buyer(const BuyerSettings& settings, int port, int pipe, unsigned seed)
        : ArenaClient(port, pipe, seed), _settings(settings) {
        injector().mapSingleton<sorbel::MainViewManager>();
        injector().mapSingleton<MTXService>();
    }

    /// The store of some devices tells of earlier purchases before anybody has signed in.
    void load() {
        store();
        signIn();
        for (; !store().catalog().isLoaded(); passTime(1000))
            store().readyCatalog();
        if (!exists(secretFile(_settings)))
            platform::files::write(secretFile(_settings), get<AuthService>().anonymousSecret());
        store().mtxController().purchaseComplete.add(
            [this](const PurchaseSaveObject& purchase, const proto::RewardList&) {
                constexpr std::size_t enough = 5;
                const PendingPurchases known = verifiedOf(_settings.buyer);
                if (known.loadPurchases().size() < enough)
                    known.savePurchase(purchase);
            });
        report(BuyerReport{.kind = BuyerReport::Kind::loaded});
    }

    void play() {
        switch (upTo(8)) {
        case 0:
            cheat();
            break;
        case 1:
            openStore();
            break;
        default:
            buy();
        }
        passTime(upTo(50));
    }

    void settle() {
        constexpr int rounds = 5;
        for (int round = 0; round < rounds || store().pendingPurchasesReceiptsExists(); ++round) {
            openStore();
            passTime(1000);
            if (const auto dialog = store().purchaseInProgressDialog())
                dialog->cancelled.dispatch();
        }
        report(BuyerReport{.kind = BuyerReport::Kind::settled, .diamonds = get<BasePlayerModel>().diamonds()});
    }

private:
    MTXService& store() { return get<MTXService>(); }

    void openStore() {
        store().readyCatalog();
        store().processUnconsumedPurchase();
    }

    /// The store opens first, and goes on with what waits.
    void buy() {
        openStore();
        if (const auto dialog = store().purchaseInProgressDialog()) {
            if (upTo(2) == 0)
                dialog->cancelled.dispatch();
            return;
        }
        store().requestPurchase(store().catalog().getProductWithId("diamonds_1"));
        Billing* const sheet = Billing::asking();
        if (!sheet)
            return;
        if (upTo(10) == 0)
            return sheet->cancel();
        Billing::nextCourse = {
            .isPaid = upTo(10) > 0, .answers = upTo(3), .delayMs = static_cast<double>(upTo(2) * upTo(500))};
        const std::set<std::string> before = undeliveredOrders(_settings.folder);
        report(BuyerReport{.kind = BuyerReport::Kind::paying});
        sheet->buy();
        BuyerReport paid{.kind = BuyerReport::Kind::paid};
        for (const std::string& order : undeliveredOrders(_settings.folder))
            if (!before.contains(order))
                order.copy(paid.orderId, sizeof paid.orderId - 1);
        report(paid);
    }

    /// Hands in again what was credited already, be it to this player or to the other, or what nobody has sold.
    void cheat() {
        const PendingPurchases own(get<BrisnelFilePaths>().appDataDirectory(), get<AuthService>().orxId());
        const std::vector<PurchaseSaveObject> known = verifiedOf(upTo(numBuyers)).loadPurchases();
        if (known.empty())
            return;
        PurchaseSaveObject purchase = known[upTo(static_cast<int>(known.size()))];
        if (upTo(2) == 0) {
            purchase.orderId = "forged";
            purchase.jsonReceipt[purchase.jsonReceipt.size() / 2] ^= 1;
        }
        own.savePurchase(purchase);
    }
    PendingPurchases verifiedOf(int buyer) const { return {_settings.folder / "verified", std::to_string(buyer)}; }

    BuyerSettings _settings;
};

} // namespace

std::set<std::string> undeliveredOrders(const Path& folder) {
    const Path ledger = deviceOf(folder) / "simulated-store/undelivered.json";
    std::set<std::string> orders;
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
    AnonAuthSecret().setValue(exists(secretFile(settings)) ? platform::files::read(secretFile(settings)) : "");
    Buyer buyer(settings, port, pipe, seed);
    if (!settings.isCalm)
        buyer.dieEarly();
    buyer.load();
    if (settings.isCalm)
        return buyer.settle();
    buyer.dieLater(400);
    while (true)
        buyer.play();
}
