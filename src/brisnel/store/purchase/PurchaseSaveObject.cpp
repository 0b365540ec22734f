#include "brisnel/store/purchase/PurchaseSaveObject.h"

#include "platform/core/Bytes.h"
#include "platform/core/Log.h"
#include "platform/files/OwnFiles.h"
#include "platform/http/HttpRequest.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace brisnel {
namespace {

using nlohmann::json;

const std::string beginning = "saveData_", ending = ".txt";
constexpr const char* withoutAccount = "none";

std::string nameFor(const std::string& account) {
    return beginning + (account.empty() ? withoutAccount : percentEncoded(account)) + ending;
}

/// The first purchase of an account is in the file of that name, and the others have a number behind it.
std::string withoutNumber(const files::Path& file) {
    std::string name = file.filename();
    name.erase(name.find_last_not_of("0123456789") + 1);
    return name;
}

/// The length of a JSON text, and the text.
std::string encode(const PurchaseSaveObject& purchase) {
    const json fields{{"jsonReceipt", purchase.jsonReceipt},
                      {"orderId", purchase.orderId},
                      {"productId", purchase.productId},
                      {"account", purchase.account},
                      {"promise", purchase.promise}};
    const std::string text = fields.dump();
    std::string bytes;
    appendNumber(bytes, static_cast<std::uint32_t>(text.size()));
    return bytes + text;
}

std::optional<PurchaseSaveObject> decodePurchase(const std::string& bytes) {
    ByteInput in(bytes);
    const json purchase = json::parse(in.take(in.number<std::uint32_t>()));
    return PurchaseSaveObject{.jsonReceipt = purchase.at("jsonReceipt"),
                              .orderId = purchase.at("orderId"),
                              .productId = purchase.at("productId"),
                              .account = purchase.value("account", ""),
                              .promise = purchase.value("promise", "")};
}

} // namespace

PendingPurchases::PendingPurchases(files::Path directory, const std::string& account)
    : _directory(std::move(directory)), _account(account), _name(nameFor(account)) {
    if (!account.empty())
        adopt(PendingPurchases(_directory, ""));
}

void PendingPurchases::adopt(const PendingPurchases& ownerless) const {
    try {
        for (const files::Path& file : ownerless.files())
            if (const auto purchase = ownerless.load(file))
                files::move(file, fileFor(purchase->orderId), files::Existing::replace);
    } catch (const std::exception& error) {
        logError("save purchase error {}", error.what());
    }
}

std::optional<files::Path> PendingPurchases::savePurchase(const PurchaseSaveObject& purchase) const {
    try {
        files::Path file = fileFor(purchase.orderId);
        files::write(file, encode(purchase), files::Durable::soon);
        return file;
    } catch (const std::exception& error) {
        logError("save purchase error {}", error.what());
        return {};
    }
}

std::vector<PurchaseSaveObject> PendingPurchases::loadPurchases() const {
    std::vector<PurchaseSaveObject> purchases;
    for (const files::Path& file : files())
        if (auto purchase = load(file)) {
            purchase->isNameless = purchase->account.empty();
            purchase->account = _account;
            purchases.push_back(std::move(*purchase));
        }
    return purchases;
}

std::vector<PurchaseSaveObject> PendingPurchases::loadNamed(const files::Path& directory) {
    std::vector<PurchaseSaveObject> purchases;
    for (const files::Path& file : files::list(directory)) {
        const std::string name = withoutNumber(file);
        auto purchase = name.starts_with(beginning) && name.ends_with(ending) ? load(file) : std::nullopt;
        // Somebody may have put another player's receipt among the own ones.
        if (purchase && !purchase->account.empty() && nameFor(purchase->account) == name)
            purchases.push_back(std::move(*purchase));
    }
    return purchases;
}

std::optional<PurchaseSaveObject> PendingPurchases::load(const files::Path& file) {
    return files::readUndamaged(file, decodePurchase);
}

void PendingPurchases::deletePurchase(const std::string& orderId) const {
    try {
        files::remove(fileFor(orderId));
    } catch (const std::exception& error) {
        logWarn("A purchase stays on the disk: {}", error.what());
    }
}

std::vector<files::Path> PendingPurchases::files() const {
    std::vector<files::Path> own = files::list(_directory);
    std::erase_if(own, [this](const files::Path& file) { return withoutNumber(file) != _name; });
    return own;
}

files::Path PendingPurchases::fileFor(const std::string& orderId) const {
    const std::vector<files::Path> taken = files();
    for (const files::Path& file : taken)
        if (const auto purchase = load(file); purchase && purchase->orderId == orderId)
            return file;
    files::Path free = _directory / _name;
    for (int number = 2; std::ranges::count(taken, free) > 0; ++number)
        free = _directory / (_name + std::to_string(number));
    return free;
}

} // namespace brisnel
