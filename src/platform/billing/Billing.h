#pragma once

#include "exchange/Signature.h"
#include "platform/extension/Extension.h"
#include "platform/runtime/Wish.h"

#include <optional>

namespace platform {

/// A simulated store of a platform. It asks the player to confirm each purchase, takes no money, and signs a receipt,
/// which has what the game has noted on the purchase. What was sold is kept on the device until the game says that it
/// is finished, whatever happens meanwhile.
///
/// This is what the platforms' stores have in common. How each talks to the game is up to the classes derived from it.
class Billing : public Described<Billing, Extension> {
public:
    ~Billing() override;

    /// What the developer has registered, in the application's file "store/products.json".
    struct Product {
        std::string id;
        std::string title;
        double price;

        /// As people here write it.
        std::string priceText() const;
    };

    /// The store that waits for the player to confirm; none when none does.
    static Billing* asking() { return _asking; }
    /// A store has begun to ask, or has its answer.
    static inline Signal<> changed;
    const Product& wanted() const { return *_wanted; }
    void buy();
    void cancel() { tellOfCancel(endAsking()); }

    /// What becomes of a purchase that the player confirms.
    struct Course {
        bool isPaid = true;
        /// How often the game is told that it was paid.
        int answers = 1;
        double delayMs = 0;
    };
    /// For the next purchase only.
    static Course nextCourse;
    /// How long a store that tells at its start of what isn't finished takes for that.
    static inline double redeliveryMs = 0;

protected:
    /// What the game says of a purchase when it asks for it.
    struct Note {
        /// That of the game's that it is for.
        std::string account;
        /// What the player was shown to get for it.
        std::string promise;
    };
    struct Purchase : exchange::Sale {
        /// The JSON text of that, and its signature.
        std::string data;
        std::string signature;

        /// Both in one text.
        std::string receipt() const { return exchange::withSignature(data, signature); }
    };

    /// The products of these ids, which are separated by commas. Unknown ones are left out.
    static std::vector<Product> find(std::string_view ids);
    /// Has the player asked. It is a failure when there is no such product, or when another one is asked about already.
    void ask(const std::string& productId, Note note);

    /// What was sold and isn't finished, in the order of the purchases.
    static std::vector<Purchase> unfinished();
    /// Tells of all that, as soon as it can be read.
    void redeliver();
    /// The game has the purchase safe, which it names by its order or by its receipt.
    static void finish(const std::string& id);

    virtual void tellOfPurchase(const Purchase& purchase) = 0;
    virtual void tellOfFailure(const std::string& productId) = 0;
    virtual void tellOfCancel(const std::string& productId) = 0;

private:
    void tellOfUnfinished();
    std::string endAsking();
    /// Nothing is sold that the store can't write down.
    std::optional<Purchase> sell(const std::string& productId) const;
    static void writeLedger(const std::vector<Purchase>& purchases);

    static inline Billing* _asking = nullptr;
    std::optional<Product> _wanted;
    Note _note;
    std::int64_t _askedAt = 0;
    const std::shared_ptr<Wish> _redelivery = create<Wish>(bound<&Billing::tellOfUnfinished>(this));
};

} // namespace platform
