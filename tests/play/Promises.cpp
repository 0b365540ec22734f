#include "play/Promises.h"

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/store/purchase/MTXService.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "brisnel/timedbonus/HurryUpDialogView.h"
#include "platform/billing/Billing.h"

#include <fmt/format.h>

#include <cctype>

using namespace brisnel;
using platform::Billing;
using platform::Shared;

namespace {

std::string digitsOf(std::string text) {
    std::erase_if(text, [](unsigned char letter) { return !std::isdigit(letter); });
    return text;
}

std::string wholeCoins(double hundredths) {
    return std::to_string(std::llround(hundredths / 100));
}

/// What is paid for and not decided yet: the device's store or the game has it.
std::set<std::string> openOrders() {
    std::set<std::string> orders;
    const platform::files::Path ledger = platform::files::storageDirectory() / "simulated-store/undelivered.json";
    if (exists(ledger))
        for (const nlohmann::json& entry : nlohmann::json::parse(platform::files::read(ledger)))
            orders.insert(nlohmann::json::parse(entry.at("data").get<std::string>()).at("orderId"));
    const PendingPurchases pending(Shared<BrisnelFilePaths>()->appDataDirectory(), Shared<AuthService>()->orxId());
    for (const PurchaseSaveObject& purchase : pending.loadPurchases())
        orders.insert(purchase.orderId);
    return orders;
}

std::string shownBy(Driver& driver, const Billing::Product& product) {
    const auto offer = Shared<MTXService>()->catalog().getProductWithDevicePlatformId(product.id);
    return offer ? digitsOf(driver.execute("text " + offer->id + "/labelAmt").value("text", "")) : "";
}

} // namespace

void Promises::follow(platform::Bus& bus) {
    _views = Shared<sorbel::MainViewManager>();
    _isAskedToPay = false;
    _timedBonus.clear();
    bus.on([this](const CollectTimedBonus& bonus) {
        const double coins = Shared<CollectionsModel>()->queryMinorBonus(Shared<PlayerStatsModel>()->xp()->level());
        if (!bonus.isHurried && !_timedBonus.empty() && _timedBonus != wholeCoins(coins))
            throw std::runtime_error(
                fmt::format("the timed bonus gives {} coins, and not {}", wholeCoins(coins), _timedBonus));
    });
}

void Promises::look(Driver& driver) {
    const auto views = _views.lock();
    if (!views)
        return;
    const auto dialog = views->dialogManager().frontMostDialog();
    const bool isOffered = dialog && dynamic_cast<const HurryUpDialogView*>(dialog.get()) && dialog->isInitialized();
    _timedBonus =
        isOffered ? digitsOf(dialog->elementAsContainer()->getTextChildElementByName("labelAmount")->text()) : "";

    const bool wasAskedToPay = std::exchange(_isAskedToPay, Billing::asking() != nullptr);
    if (_isAskedToPay && !wasAskedToPay) {
        _offered = shownBy(driver, Billing::asking()->wanted());
        _ordersBefore = openOrders();
    }
    if (wasAskedToPay && !_isAskedToPay && !_offered.empty())
        for (const std::string& order : openOrders())
            if (!_ordersBefore.contains(order))
                _offeredByOrder[order] = _offered;
}

void Promises::check(server::Server& server) const {
    server.use([this](server::State& state) {
        for (const auto& row : state.database.run("select orderId, rewards from purchase")) {
            const auto offered = _offeredByOrder.find(row[0]);
            if (offered == _offeredByOrder.end())
                continue;
            const proto::WalletReward given = *proto::read<proto::RewardList>(row[1]).rewards.at(0).walletReward;
            const auto amount = static_cast<double>(given.amount);
            const std::string came = given.currencyType == "COINS" ? wholeCoins(amount) : wholeCoins(100 * amount);
            if (came != offered->second)
                throw std::runtime_error(
                    fmt::format("an offer of {} {} has brought {}", offered->second, given.currencyType, came));
        }
    });
}
