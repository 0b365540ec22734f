#include "brisnel/store/purchase/ReceiptVerification.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"
#include "platform/runtime/Timer.h"

#include <algorithm>

namespace brisnel {
namespace {

/// The coins and diamonds in the server's answer.
std::vector<proto::Award> moneyIn(const proto::RewardList& rewards) {
    std::vector<proto::Award> money;
    for (const proto::Reward& reward : rewards.rewards) {
        const proto::WalletReward& sum = *reward.walletReward;
        if (sum.amount > 0 && sum.currencyType == "COINS")
            money.push_back(proto::coins(sum.amount));
        if (sum.amount > 0 && sum.currencyType == "DIAMONDS")
            money.push_back(proto::diamonds(sum.amount));
    }
    return money;
}

struct VerifyReceipt {
    static constexpr const char* endpoint = "verifyReceipt";
    static constexpr auto session = Server::Session::present;
    using Answer = proto::RewardList;
    const Record& payment;

    void write(Record& values) const {
        for (const auto& [name, value] : payment.entries())
            values.set(name, value);
    }
    static void check(const Answer& rewards) {
        if (moneyIn(rewards).empty())
            throw Error("Nobody knows what the player has got for the payment");
    }
};

/// It is forged, or somebody else's. Any other failure says nothing about the payment: the server has no time, doesn't
/// know the session, or lacks what it needs to answer.
bool isPaymentRefused(int status) {
    return status == HTTP_400_BAD_REQUEST || status == HTTP_403_FORBIDDEN;
}

} // namespace

void ReceiptVerification::ask() {
    // While a wallet is loaded, nobody knows whether that has it already.
    const bool canAsk = _wallet->isInitialized() && (!_purchase.isNameless || _session->isHere(_purchase.account));
    _isWalletSame = true;
    if (canAsk)
        server().ask(VerifyReceipt{*_request}, bound<&ReceiptVerification::onVerified>(this),
                     bound<&ReceiptVerification::onFailure>(this));
    else
        askAgain();
}

/// The server speaks to whoever has asked, of the wallet that it had sent last by then.
bool ReceiptVerification::isWalletSame() const {
    return *_isWalletSame && _wallet->isInitialized();
}

void ReceiptVerification::onVerified(const proto::RewardList& rewards) {
    if (!isWalletSame())
        return askAgain();
    end(rewards.isInWallet ? PurchaseOutcome::creditedBefore : PurchaseOutcome::credited, moneyIn(rewards));
}

void ReceiptVerification::onFailure(const RestAnswer& refusal) {
    if (isPaymentRefused(refusal.status) && isWalletSame())
        end(PurchaseOutcome::refused);
    else
        askAgain();
}

void ReceiptVerification::askAgain() {
    // These take long enough for a new session.
    constexpr int attemptsAtOnce = 5;
    constexpr double shortPause = 200, longestPause = 60'000;
    const bool isSoon = ++_failures < attemptsAtOnce;
    after(isSoon ? shortPause : _pause, bound<&ReceiptVerification::ask>(this));
    if (!isSoon)
        _pause = std::min(2 * _pause, longestPause);
    if (_failures == attemptsAtOnce)
        end(PurchaseOutcome::waiting);
}

void ReceiptVerification::end(PurchaseOutcome outcome, std::vector<proto::Award> money) {
    _isDecided = outcome != PurchaseOutcome::waiting;
    ended.dispatch(_purchase, {outcome, _purchase.productId, std::move(money)});
}

} // namespace brisnel
