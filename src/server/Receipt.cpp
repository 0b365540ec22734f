#include "server/Receipt.h"

#include <nlohmann/json.hpp>
#include <sodium.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace server {

namespace {

using nlohmann::json;

/// Where the simulated stores of this user leave the public half of their key.
std::string storeKey() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    const std::filesystem::path folder =
        data && *data ? data : std::filesystem::path(home ? home : ".") / ".local/share";
    std::ifstream file(folder / "simulated-store/receipt-key.public", std::ios::binary);
    const std::string key(std::istreambuf_iterator<char>(file), {});
    if (key.size() != crypto_sign_PUBLICKEYBYTES)
        throw std::runtime_error("The stores' public key can't be read");
    return key;
}

const unsigned char* raw(const std::string& bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

/// Empty when the text isn't base64.
std::string decoded(const std::string& text) {
    std::string bytes(text.size(), '\0');
    size_t size = 0;
    if (sodium_base642bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), text.data(), text.size(),
                          nullptr, &size, nullptr, sodium_base64_VARIANT_ORIGINAL) != 0)
        return {};
    bytes.resize(size);
    return bytes;
}

struct Signed {
    std::string data;
    std::string signature;
};

Signed unpack(const std::string& platform, const std::string& text) {
    if (platform == "ANDROID_GOOGLE") {
        const json receipt = json::parse(text);
        return {decoded(receipt.at("receipt")), decoded(receipt.at("receiptSignature"))};
    }
    const std::string token = platform == "ANDROID_AMAZON" ? json::parse(text).at("purchaseToken") : json(text);
    const size_t end = std::min(token.find('.'), token.size());
    return {decoded(token.substr(0, end)), decoded(token.substr(std::min(end + 1, token.size())))};
}

} // namespace

std::optional<Receipt> Receipt::verify(const std::string& platform, const std::string& text) {
    const std::string key = storeKey();
    try {
        const auto [data, signature] = unpack(platform, text);
        if (signature.size() != crypto_sign_BYTES ||
            crypto_sign_verify_detached(raw(signature), raw(data), data.size(), raw(key)) != 0)
            return {};
        const json sold = json::parse(data);
        return Receipt{sold.at("orderId"), sold.at("productId"), sold.at("purchaseTime")};
    } catch (const json::exception&) {
        return {};
    }
}

} // namespace server
