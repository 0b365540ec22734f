#pragma once

#include "platform/files/Files.h"

namespace brisnel {

/// A purchase that the device's store has completed.
struct PurchaseSaveObject {
    /// As the store's service tells it, for the game server to verify.
    std::string jsonReceipt;
    std::string orderId;
    /// As the device's store calls the product.
    std::string productId;
};

/// Keeps the purchases of an account that were paid and that the game server has yet to verify, each in a file of its
/// own. So they outlast the game's end.
class PendingPurchases {
public:
    /// What was paid before the device had an account belongs to the first one that asks.
    PendingPurchases(platform::files::Path directory, const std::string& account);

    /// Takes the place of what there is of the same order.
    void savePurchase(const PurchaseSaveObject& purchase) const;
    /// A file that can't be read is deleted.
    std::vector<PurchaseSaveObject> loadPurchases() const;
    void deletePurchase(const std::string& orderId) const;

private:
    void adopt(const PendingPurchases& ownerless) const;
    /// The first is called as the account, and the others have a number behind that.
    std::vector<platform::files::Path> files() const;
    platform::files::Path fileFor(const std::string& orderId) const;

    platform::files::Path _directory;
    std::string _name;
};

} // namespace brisnel
