/*
 * Stores each paid purchase as a length and a JSON text in a file whose name comes from the
 * account. Every look-up lists the directory and decodes the files with a matching name, so the
 * disk is the only state and a change is seen by the next call. The order id tells purchases
 * apart: fileFor finds the file for it, and saving, adopting and deleting all go through that.
 */
#include "brisnel/store/purchase/PurchaseSaveObject.h"

#include "platform/core/Bytes.h"
#include "platform/core/Log.h"
#include "platform/files/OwnFiles.h"
#include "platform/http/HttpRequest.h"

#include <nlohmann/json.hpp>

namespace brisnel {
namespace {

using nlohmann::json;

const std::string beginning = "saveData_", ending = ".txt";
constexpr const char* withoutAccount = "none";

// Encoding lets an account with special characters serve as a file name. An empty account gives
// saveData_none.txt.
std::string nameFor(const std::string& account) {
    return beginning + (account.empty() ? withoutAccount : percentEncoded(account)) + ending;
}

/// The first purchase of an account is in the file of that name, and the others have a number behind it.
std::string withoutNumber(const files::Path& file) {
    std::string name = file.filename();
    // The number stands behind the ending, so saveData_none.txt2 becomes saveData_none.txt, while
    // digits within the account are kept by the .txt after them.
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

PurchaseSaveObject decodePurchase(const std::string& bytes) {
    ByteInput in(bytes);
    const json purchase = json::parse(in.take(in.number<std::uint32_t>()));
    // The first three fields must be there, or the file counts as damaged. The last two may be
    // missing and are then empty.
    return {.jsonReceipt = purchase.at("jsonReceipt"),
            .orderId = purchase.at("orderId"),
            .productId = purchase.at("productId"),
            .account = purchase.value("account", ""),
            .promise = purchase.value("promise", "")};
}

/// None when the file can't be read, and waits where it is, or when it is damaged, and is set aside.
std::optional<PurchaseSaveObject> loadPurchase(const files::Path& file) try {
    return decodePurchase(files::read(file));
} catch (const std::filesystem::filesystem_error& error) {
    // This handler has to stand before the general one, which would also catch a filesystem_error
    // and set aside a file that is merely unreadable for now.
    logWarn("What was paid waits for the next look at it: {}", error.what());
    return {};
} catch (const std::exception& error) {
    files::setAside(file, error.what());
    return {};
}

/// What can be read now, by its file. Names come without their numbers.
template <class IsWanted>
std::map<files::Path, PurchaseSaveObject> loadAll(const files::Path& directory, IsWanted isWanted) {
    std::map<files::Path, PurchaseSaveObject> purchases;
    // The name is checked before the file is opened, so files that aren't wanted are neither read
    // nor set aside.
    for (const files::Path& file : files::list(directory))
        if (auto purchase = isWanted(withoutNumber(file)) ? loadPurchase(file) : std::nullopt)
            purchases.emplace(file, std::move(*purchase));
    return purchases;
}

} // namespace

PendingPurchases::PendingPurchases(files::Path directory, const std::string& account)
    : _directory(std::move(directory)), _account(account), _name(nameFor(account)) {
    // The inner object has an empty account and therefore adopts nothing, which ends the recursion
    // after one step.
    if (!account.empty())
        adopt(PendingPurchases(_directory, ""));
}

void PendingPurchases::adopt(const PendingPurchases& ownerless) const try {
    // Moving changes the name but not the content: the stored account stays empty, by which
    // loadPurchases later knows the purchase as nameless. If the account already has that order,
    // its file is replaced.
    for (const auto& [file, purchase] : ownerless.loadOwn())
        files::move(file, fileFor(purchase.orderId), files::Existing::replace);
} catch (const std::exception& error) {
    logError("save purchase error {}", error.what());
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
    for (auto& [file, purchase] : loadOwn()) {
        // This must be read before the next line fills in the account.
        purchase.isNameless = purchase.account.empty();
        purchase.account = _account;
        purchases.push_back(std::move(purchase));
    }
    return purchases;
}

std::vector<PurchaseSaveObject> PendingPurchases::loadNamed(const files::Path& directory) {
    const auto isPurchase = [](const std::string& name) {
        return name.starts_with(beginning) && name.ends_with(ending);
    };
    std::vector<PurchaseSaveObject> purchases;
    for (auto& [file, purchase] : loadAll(directory, isPurchase))
        // Somebody may have put another player's receipt among the own ones.
        if (!purchase.account.empty() && nameFor(purchase.account) == withoutNumber(file))
            purchases.push_back(std::move(purchase));
    return purchases;
}

void PendingPurchases::deletePurchase(const std::string& orderId) const {
    try {
        // For an order that no file has, fileFor answers with an unused name, so no other purchase
        // is hit.
        files::remove(fileFor(orderId));
    } catch (const std::exception& error) {
        logWarn("A purchase stays on the disk: {}", error.what());
    }
}

std::map<files::Path, PurchaseSaveObject> PendingPurchases::loadOwn() const {
    return loadAll(_directory, [this](const std::string& name) { return name == _name; });
}

files::Path PendingPurchases::fileFor(const std::string& orderId) const {
    for (const auto& [file, purchase] : loadOwn())
        if (purchase.orderId == orderId)
            return file;
    // The first name that isn't taken is used: with saveData_none.txt and saveData_none.txt2
    // present it is saveData_none.txt3. A file that can't be read now isn't matched above, but it
    // exists, so its name is passed over and it isn't overwritten.
    files::Path free = _directory / _name;
    for (int number = 2; exists(free); ++number)
        free = _directory / (_name + std::to_string(number));
    return free;
}

} // namespace brisnel
