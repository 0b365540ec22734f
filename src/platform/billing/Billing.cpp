/*
 * Sells products without money and keeps a ledger of what was sold. ask() notes the product and
 * shows through the shared _asking that a store waits; buy() or cancel() ends that. A confirmed
 * purchase is signed and written to the ledger before the derived store tells the game of it, and
 * it stays there until finish() removes it. What is left over can be told again through
 * redeliver().
 */
#include "platform/billing/Billing.h"

#include "platform/core/Log.h"
#include "platform/extension/PlatformSignature.h"
#include "platform/files/OwnFiles.h"
#include "platform/runtime/Currency.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Timer.h"
#include "platform/runtime/Translation.h"

#include <nlohmann/json.hpp>
#include <sodium.h>

#include <chrono>
#include <sstream>

namespace platform {
namespace {

using nlohmann::json;

/// What was sold and isn't finished: for each order the text that says so, and its signature.
files::Path ledgerFile() {
    return files::storageDirectory() / "simulated-store/undelivered.json";
}

/// As the servers of a platform would, this goes by the real time, also when the device's stands still.
std::int64_t realTime() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

std::string randomId() {
    unsigned char bytes[16];
    randombytes_buf(bytes, sizeof bytes);
    // Two digits for each byte and one place for the closing zero: 16 bytes need 33.
    char digits[2 * sizeof bytes + 1];
    return sodium_bin2hex(digits, sizeof digits, bytes, sizeof bytes);
}

} // namespace

std::string Billing::Product::priceText() const {
    return formatPrice(price, Device::current().formatLocale);
}

Billing::Course Billing::nextCourse;

// A store that goes while it asks must clear the shared pointer, or the sheet would go on to use
// an object that is gone. The signal lets listeners know.
Billing::~Billing() {
    if (_asking == this)
        endAsking();
}

std::vector<Billing::Product> Billing::find(std::string_view ids) {
    const json registered = json::parse(files::read(files::applicationDirectory() / "store/products.json"));
    std::vector<Product> found;
    std::istringstream stream{std::string(ids)};
    // Results follow the order of the ids asked for, not that of the file, and an id given twice
    // is found twice. An empty text gives no products.
    for (std::string id; std::getline(stream, id, ',');)
        if (const auto product = registered.find(id); product != registered.end())
            found.push_back({id, translated(product->at("title")), product->at("price")});
    return found;
}

void Billing::ask(const std::string& productId, Note note) {
    const std::vector<Product> found = find(productId);
    // The pointer is shared by all stores, so a question from one also blocks the others. The
    // failure is told at once, and the question that is open stays as it is.
    if (found.empty() || _asking)
        return tellOfFailure(productId);
    _wanted = found.front();
    _note = std::move(note);
    _askedAt = realTime();
    // Product, note and time are set before this and the signal, because listeners may read
    // wanted() as soon as they hear of it.
    _asking = this;
    changed.dispatch();
}

std::string Billing::endAsking() {
    // Cleared before the signal, so that listeners find no store asking. _wanted keeps its value,
    // from which the id is still read.
    _asking = nullptr;
    changed.dispatch();
    return _wanted->id;
}

void Billing::buy() {
    const std::string productId = endAsking();
    // Taken out and set back to the default, which is paid, told once and without delay. So a
    // special course holds for one purchase.
    const Course course = std::exchange(nextCourse, {});
    // The sale is in the ledger before any delay begins. With no answers at all the game hears
    // nothing now, but the purchase is still among the unfinished ones.
    const std::optional<Purchase> purchase = course.isPaid && !isOffline ? sell(productId) : std::nullopt;
    if (!purchase)
        after(course.delayMs, bound(this, [this, productId] { tellOfFailure(productId); }));
    // Two answers tell of the same purchase twice, with the same order id and receipt.
    for (int answer = 0; purchase && answer < course.answers; ++answer)
        after(course.delayMs, bound(this, [this, purchase] { tellOfPurchase(*purchase); }));
}

// The try covers the whole body: an exception while reading, signing or writing becomes an empty
// result, which buy() tells as a failure.
std::optional<Billing::Purchase> Billing::sell(const std::string& productId) const try {
    const exchange::Sale sale{.orderId = randomId(),
                              .productId = productId,
                              .account = _note.account,
                              .promise = _note.promise,
                              .purchaseTime = _askedAt,
                              .purchaseToken = randomId()};
    // The signature holds for exactly this text, so the text itself is kept and passed on rather
    // than made again from the fields.
    const std::string data = json(sale).dump();
    std::vector<Purchase> purchases = unfinished();
    purchases.push_back({sale, data, signReceipt(data)});
    writeLedger(purchases);
    return purchases.back();
} catch (const std::exception& error) {
    logWarn("Nothing is sold: {}", error.what());
    return std::nullopt;
}

std::vector<Billing::Purchase> Billing::unfinished() {
    return files::readUndamaged(ledgerFile(), [](const std::string& text) {
        std::vector<Purchase> purchases;
        for (const json& entry : json::parse(text)) {
            const std::string data = entry.at("data");
            // The sale's fields come from the signed text, which is the one place where the ledger
            // has them.
            purchases.push_back({json::parse(data), data, entry.at("signature")});
        }
        return purchases;
    });
}

void Billing::writeLedger(const std::vector<Purchase>& purchases) {
    json entries = json::array();
    for (const Purchase& purchase : purchases)
        entries.push_back({{"data", purchase.data}, {"signature", purchase.signature}});
    files::write(ledgerFile(), entries.dump(), files::Durable::soon);
    files::syncLater(ledgerFile());
}

void Billing::redeliver() {
    // Begins the wish after the delay; the wish then calls tellOfUnfinished().
    after(redeliveryMs, bound<&Wish::begin>(_redelivery.get()));
}

void Billing::tellOfUnfinished() {
    // Read before the wish is granted: if reading throws, it isn't marked as granted. The list is
    // a copy, so the game may finish purchases while it is being told of them.
    const std::vector<Purchase> purchases = unfinished();
    _redelivery->granted();
    for (const Purchase& purchase : purchases)
        tellOfPurchase(purchase);
}

void Billing::finish(const std::string& id) try {
    std::vector<Purchase> purchases = unfinished();
    // Google Play and the App Store name the order here, Amazon the whole receipt.
    const auto isMeant = [&](const Purchase& purchase) { return purchase.orderId == id || purchase.receipt() == id; };
    // An id that matches nothing, such as that of a purchase finished before, leaves the file
    // untouched.
    if (std::erase_if(purchases, isMeant) > 0)
        writeLedger(purchases);
} catch (const std::exception& error) {
    logWarn("A purchase will be told again: {}", error.what());
}

} // namespace platform
