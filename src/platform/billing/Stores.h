#pragma once

#include "platform/billing/Billing.h"

// The stores of the simulated devices, each as its platform's extension talks to the game. What status events list
// is a JSON text; the ids of products are separated by commas.

namespace platform {

/// Google Play, by the framework's own extension; an Amazon device has that one, too, and says so.
///
/// A purchase that isn't finished is not told again by itself. The game asks for it with "getUnconsumedPurchases".
class GooglePlayBilling : public Described<GooglePlayBilling, Billing> {
public:
    GooglePlayBilling();

protected:
    void tellOfPurchase(const Purchase& purchase) override;
    void tellOfFailure(const std::string&) override { report("PurchaseFailed"); }
    void tellOfCancel(const std::string&) override { report("PurchaseCancelled"); }
};

/// The App Store. It tells of a transaction at every start until the game finishes it.
class AppStoreBilling : public Described<AppStoreBilling, Billing> {
public:
    AppStoreBilling();

protected:
    void tellOfPurchase(const Purchase& purchase) override;
    void tellOfFailure(const std::string& productId) override;
    void tellOfCancel(const std::string& productId) override;
};

/// The Amazon Appstore. It tells of a purchase at every start until the game finishes it. To cancel one is a
/// failure like any other.
class AmazonBilling : public Described<AmazonBilling, Billing> {
public:
    AmazonBilling();

protected:
    void tellOfPurchase(const Purchase& purchase) override;
    void tellOfFailure(const std::string& productId) override { report("PurchaseFailed", productId); }
    void tellOfCancel(const std::string& productId) override { tellOfFailure(productId); }
};

} // namespace platform
