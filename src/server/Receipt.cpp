/*
 * Opens the signed text that a platform's store gave the game, and reads the sale from its JSON
 * only if opening succeeds.
 */
#include "server/Receipt.h"

#include "server/PlatformSignature.h"

#include <nlohmann/json.hpp>

namespace server {

namespace {

using nlohmann::json;

// Google's JSON holds the signed text beside its signature, Amazon's holds it as the purchase
// token, and for other platforms the text itself is opened.
std::optional<std::string> open(const std::string& platform, const std::string& text) {
    if (platform == "ANDROID_GOOGLE") {
        const json receipt = json::parse(text);
        return openSigned(receipt.at("receipt"), receipt.at("receiptSignature"));
    }
    return openSigned(platform == "ANDROID_AMAZON" ? json::parse(text).at("purchaseToken").get<std::string>() : text);
}

} // namespace

std::optional<Receipt> Receipt::verify(const std::string& platform, const std::string& text) {
    try {
        const auto receipt = open(platform, text);
        if (!receipt)
            return {};
        const json sold = json::parse(*receipt);
        return Receipt{.orderId = sold.at("orderId"),
                       .productId = sold.at("productId"),
                       .account = sold.value("account", ""),
                       .promise = sold.value("promise", ""),
                       .time = sold.at("purchaseTime")};
    } catch (const json::exception&) {
        // Also reached when a required field is missing or has the wrong type.
        return {};
    }
}

} // namespace server
