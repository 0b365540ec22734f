#pragma once

#include "platform/files/Files.h"

#include <map>
#include <optional>

namespace brisnel {

/// A purchase that the device's store has completed.
struct PurchaseSaveObject {
    /// As the store's service tells it, for the game server to verify.
    std::string jsonReceipt;
    std::string orderId;
    /// As the device's store calls the product.
    std::string productId;
    /// Who has paid; empty when the store doesn't know, and until an account has taken it over.
    std::string account;
    /// What the offer has shown, as a ProductReward has it; empty for what was bought before games said so.
    std::string promise;
    /// Whether the receipt doesn't say who has paid. Then the game server credits whoever hands it in.
    bool isNameless = false;
};

/// Keeps the purchases of an account that were paid and that the game server has yet to verify, each in a file of its
/// own. So they outlast the game's end.
class PendingPurchases {
public:
    /// What was paid before the device had an account belongs to the first one that asks.
    PendingPurchases(files::Path directory, const std::string& account);

    /// Takes the place of what there is of the same order. Answers with its file, which the disk itself has yet to
    /// take; none when it can't be written now.
    std::optional<files::Path> savePurchase(const PurchaseSaveObject& purchase) const;
    /// What can be read now. The rest waits where it is, unless it is damaged: then it is set aside. Throws Unreadable
    /// when the folder can't be listed now.
    std::vector<PurchaseSaveObject> loadPurchases() const;
    /// The same of all accounts in the directory whose receipts say who has paid.
    static std::vector<PurchaseSaveObject> loadNamed(const files::Path& directory);
    /// One that can't be deleted is verified again in another run, and credited once.
    void deletePurchase(const std::string& orderId) const;

private:
    void adopt(const PendingPurchases& ownerless) const;
    /// By their files.
    std::map<files::Path, PurchaseSaveObject> loadOwn() const;
    /// The one that has the order, or a new one.
    files::Path fileFor(const std::string& orderId) const;

    files::Path _directory;
    std::string _account;
    std::string _name;
};

} // namespace brisnel
