#include "server/Catalogue.h"
#include "server/Endpoints.h"
#include "server/Receipt.h"

#include <ctime>
#include <fstream>

namespace server {

namespace {

Catalogue readCatalogue(const Server& server) {
    return Catalogue(nlohmann::json::parse(std::ifstream(server.findConfiguration("store_catalogue"))));
}

/// The client gives a purchase up when it is refused, so only that of a forger or of another player is. What the
/// platforms' stores have sold and this one doesn't know waits until it does.
void verifyReceipt(const Catalogue& catalogue, State& state, const std::string& account, const Request& request,
                   Response& response) {
    const auto receipt = Receipt::verify(request.get_param_value("platform"), request.get_param_value("receipt"));
    if (!receipt) {
        response.status = 400;
        return;
    }
    const auto rewards = catalogue.rewardsOf(receipt->productId, receipt->time);
    if (!rewards) {
        response.status = 503;
        return;
    }
    if (const auto credited = state.purchases.credit(account, receipt->orderId, *rewards))
        sendMessage(*credited, response);
    else
        response.status = 403;
}

} // namespace

void addStoreEndpoints(Server& server) {
    server.get("store_catalogue", "/rest/store/catalogue", [&server](const Request&, Response& response) {
        sendJson(readCatalogue(server).document(std::time(nullptr) * std::int64_t(1000)), response);
    });
    server.post("verify_receipt", "/rest/store/receipt",
                server.forPlayer(
                    [&server](State& state, const std::string& account, const Request& request, Response& response) {
                        verifyReceipt(readCatalogue(server), state, account, request, response);
                    }));
}

} // namespace server
