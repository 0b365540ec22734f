#include "server/Catalogue.h"
#include "server/Endpoints.h"
#include "server/Receipt.h"

#include <ctime>

namespace server {

namespace {

Catalogue readCatalogue(const Server& server) {
    return Catalogue(nlohmann::json::parse(server.readConfiguration("store_catalogue")));
}

/// A date that the stores know nothing of may have been set.
std::int64_t toPlayersTime(std::int64_t time, const Date& date) {
    return time + (date.now() - std::time(nullptr)) * 1000;
}

/// Credits whoever has paid, also when another player hands the receipt in. The client gives a purchase up when it is
/// refused, so only that of a forger or of another player is. What the platforms' stores have sold and this one doesn't
/// know waits until it does.
void verifyReceipt(Server& server, State& state, const std::string& account, const Request& request,
                   Response& response) {
    const auto receipt = Receipt::verify(request.get_param_value("platform"), request.get_param_value("receipt"));
    if (!receipt) {
        response.status = 400;
        return;
    }
    const auto rewards =
        readCatalogue(server).rewardsOf(receipt->productId, toPlayersTime(receipt->time, server.date()));
    if (!rewards) {
        response.status = 503;
        return;
    }
    const std::string& buyer = receipt->account.empty() ? account : receipt->account;
    const auto credited = state.purchases.credit(buyer, receipt->orderId, *rewards);
    if (credited && buyer == account)
        sendMessage(*credited, response);
    else
        response.status = 403;
}

} // namespace

void addStoreEndpoints(Server& server) {
    server.get("store_catalogue", "/rest/store/catalogue", [&server](const Request&, Response& response) {
        sendJson(readCatalogue(server).document(server.date().now() * 1000), response);
    });
    server.post(
        "verify_receipt", "/rest/store/receipt",
        server.forPlayer([&server](State& state, const std::string& account, const Request& request,
                                   Response& response) { verifyReceipt(server, state, account, request, response); }));
}

} // namespace server
