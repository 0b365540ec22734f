#pragma once

#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/store/purchase/PurchaseSaveObject.h"
#include "platform/core/Signal.h"
#include "proto/Award.h"
#include "proto/Store.h"

namespace brisnel {

/// How a purchase has ended.
struct PurchaseEnd {
    PurchaseOutcome outcome;
    /// As the device's store calls the product; empty for the one that the player was being asked about.
    std::string productId;
    /// The coins and diamonds that the game server has credited.
    std::vector<proto::Award> money;
};

/// Has the game server verify a payment of any player, and credit what was paid for. It asks until the server has
/// decided: some times at once, and then with growing pauses for as long as the game runs.
class ReceiptVerification : public Described<ReceiptVerification, Object> {
public:
    ReceiptVerification(PurchaseSaveObject purchase, std::shared_ptr<Record> request)
        : _purchase(std::move(purchase)), _request(std::move(request)) {}

    /// Tells that the payment waits when the first attempts have come to nothing, and later how it was decided.
    Signal<const PurchaseSaveObject&, const PurchaseEnd&> ended;

    void ask();
    const PurchaseSaveObject& purchase() const { return _purchase; }
    bool isDecided() const { return _isDecided; }

private:
    void onVerified(const proto::RewardList& rewards);
    void onFailure(const RestAnswer& refusal);
    void askAgain();
    bool isWalletSame() const;
    void end(PurchaseOutcome outcome, std::vector<proto::Award> money = {});

    Shared<AuthService> _session;
    Shared<BasePlayerModel> _wallet;

    PurchaseSaveObject _purchase;
    std::shared_ptr<Record> _request;
    /// Whether the wallet is still the one that was there when the server was asked.
    PlayersOwn<bool> _isWalletSame;
    bool _isDecided = false;
    int _failures = 0;
    double _pause = 5000;
};

} // namespace brisnel
