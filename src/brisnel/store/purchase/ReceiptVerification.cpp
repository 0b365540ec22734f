#include "brisnel/store/purchase/ReceiptVerification.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "platform/core/Log.h"
#include "platform/runtime/Timer.h"
#include "proto/Store.h"

#include <algorithm>

namespace brisnel {
namespace {

using platform::bound;
using platform::Callback;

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

/// Any other failure says nothing about the payment: the server can't answer, has no time, or doesn't know the session.
bool isRefusal(int status) {
    constexpr int requestTimeout = 408, tooManyRequests = 429;
    return status >= HTTP_400_BAD_REQUEST && status < HTTP_500_INTERNAL_SERVER_ERROR &&
           status != HTTP_401_UNAUTHORIZED && status != HTTP_409_CONFLICT && status != requestTimeout &&
           status != tooManyRequests;
}

} // namespace

void ReceiptVerification::ask() {
    const bool isPlayerAway = _session->orxId() != _purchase.account;
    if (isPlayerAway)
        return askAgain();
    _request->set("accessToken", _session->sessionToken());
    const Callback<void(const sorbel::RestAnswer&)> onAnswer = bound<&ReceiptVerification::onAnswer>(this);
    _servers->callEndpoint("verifyReceipt", _request, onAnswer, onAnswer);
}

void ReceiptVerification::onAnswer(const sorbel::RestAnswer& answer) {
    constexpr int lastGoodStatus = 300;
    if (answer.isSuccess() && answer.status <= lastGoodStatus) {
        const auto rewards = answer.as<proto::RewardList>();
        // Without any, nobody knows what the player has got for the payment.
        if (const auto money = moneyIn(*rewards); !money.empty())
            return end(rewards->isInWallet ? PurchaseOutcome::creditedBefore : PurchaseOutcome::credited, money);
    }
    platform::logWarn("A payment isn't verified: status {}. {}", answer.status, answer.failure);
    if (isRefusal(answer.status))
        return end(PurchaseOutcome::refused);
    if (answer.status != HTTP_401_UNAUTHORIZED)
        return askAgain();
    constexpr double untilNextSession = 1000;
    _session->reauthenticate();
    platform::after(untilNextSession, bound<&ReceiptVerification::askAgain>(this));
}

void ReceiptVerification::askAgain() {
    constexpr int attemptsAtOnce = 5;
    constexpr double longestPause = 60'000;
    if (++_failures < attemptsAtOnce)
        return ask();
    platform::after(_pause, bound<&ReceiptVerification::ask>(this));
    _pause = std::min(2 * _pause, longestPause);
    if (_failures == attemptsAtOnce)
        end(PurchaseOutcome::waiting);
}

void ReceiptVerification::end(PurchaseOutcome outcome, std::vector<proto::Award> money) {
    _isDecided = outcome != PurchaseOutcome::waiting;
    ended.dispatch(_purchase, {outcome, _purchase.productId, std::move(money)});
}

} // namespace brisnel
