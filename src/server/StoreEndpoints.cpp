#include "exchange/Signature.h"
#include "server/Catalogue.h"
#include "server/Endpoints.h"

#include <chrono>
#include <ctime>

namespace server {

namespace {

Catalogue catalogueAt(const Release& release, std::uint32_t level) {
    return {release.store, release.catalogue, level};
}

/// As the receipts of the platforms' stores have it.
std::int64_t timeOfStores() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

/// A date that the stores know nothing of may have been set.
std::int64_t toPlayersTime(std::int64_t time, const Date& date) {
    return time + (date.now() - std::time(nullptr)) * 1000;
}

std::uint32_t levelOf(State& state, const std::string& account) {
    return state.players.find(account).stats.xp->level;
}

void sendCatalogue(Server& server, State& state, const std::string& account, const Request&, Response& response) {
    const std::uint32_t level = levelOf(state, account);
    const Catalogue catalogue = catalogueAt(*state.release, level);
    state.purchases.onCatalogueSent(account, level, catalogue, timeOfStores());
    sendJson(catalogue.document(server.date().now() * 1000), response);
}

/// For games that don't say what they have shown.
std::optional<proto::RewardList> soldThen(Server& server, State& state, const std::string& buyer,
                                          const exchange::Sale& sale) {
    const auto shown = state.purchases.levelShown(buyer, sale.purchaseTime);
    return catalogueAt(*state.release, shown ? *shown : levelOf(state, buyer))
        .rewardsOf(sale.productId, toPlayersTime(sale.purchaseTime, server.date()));
}

/// Reads what the game has from the store of that platform: "ANDROID_GOOGLE", "ANDROID_AMAZON" or "IOS". None when it
/// isn't signed by the key of the stores. Throws when that key can't be read.
std::optional<exchange::Sale> readReceipt(const std::string& platform, const std::string& text) try {
    using nlohmann::json;
    std::optional<std::string> sale;
    if (platform == "ANDROID_GOOGLE")
        sale = exchange::openSigned(json::parse(text).at("receipt"), json::parse(text).at("receiptSignature"));
    else
        sale = exchange::openSigned(platform == "ANDROID_AMAZON" ? json::parse(text).at("purchaseToken") : json(text));
    return sale ? json::parse(*sale).get<exchange::Sale>() : std::optional<exchange::Sale>();
} catch (const nlohmann::json::exception&) {
    return {};
}

/// Credits whoever has paid with what the store showed then, also when another player hands the receipt in. The client
/// gives a purchase up when it is refused, so only that of a forger or of another player is. What the platforms' stores
/// have sold and this one doesn't know waits until it does.
void verifyReceipt(Server& server, State& state, const std::string& account, const Request& request,
                   Response& response) {
    const auto sale = readReceipt(request.get_param_value("platform"), request.get_param_value("receipt"));
    if (!sale) {
        response.status = 400;
        return;
    }
    const std::string& buyer = sale->account.empty() ? account : sale->account;
    auto rewards = state.purchases.promised(buyer, *sale);
    if (!rewards)
        rewards = soldThen(server, state, buyer, *sale);
    if (!rewards) {
        response.status = 503;
        return;
    }
    const auto credited = state.purchases.credit(buyer, sale->orderId, *rewards, state.accounts.deviceOf(account));
    if (credited && buyer == account)
        sendMessage(*credited, response);
    else
        response.status = 403;
}

} // namespace

void addStoreEndpoints(Server& server) {
    server.get("store_catalogue", "/rest/store/catalogue",
               server.forPlayer(std::bind_front(sendCatalogue, std::ref(server))));
    server.post("verify_receipt", "/rest/store/receipt",
                Server::withForm(server.forPlayer(std::bind_front(verifyReceipt, std::ref(server)))));
}

} // namespace server
