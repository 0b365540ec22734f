#include "brisnel/screens/upsell/BonusUpsellView.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "brisnel/common/events/BonusUpsellEvents.h"
#include "brisnel/common/events/StoreEvents.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

using namespace CommonIdentifiers;

BonusUpsellModel offerOf(const IDataEvent& request) {
    constexpr double usualCost = 10;
    const std::string& type = request.get("type").text();
    return {.retryCost = request.get("cost").number(usualCost),
            .retryCostType = type.empty() ? std::string(AWARD_DIAMONDS) : type,
            .pickerLevel = static_cast<std::uint32_t>(request.get("picker_level").integer()),
            .mode = request.get("mode").text()};
}

} // namespace

BonusUpsellView::BonusUpsellView(const IDataEvent& request)
    : Described(nullptr, "BonusUpsellView"), _offer(offerOf(request)),
      _symbol(create<AssetReference>(request.get("library").text(), "ScreenBonusRainingMoneyUpsell")) {}

void BonusUpsellView::onInitialize() {
    _acceptButton->setClickEvent(ACCEPT_BUTTON_HIT);
    _declineButton->setClickEvent(DECLINE_BUTTON_HIT);
    _amount->setTextLocalizationEnabled(false);
    _amount->setText(std::to_string(static_cast<std::int64_t>(_offer.retryCost)));
    _iconPlace->setFit({.alignment = {-0.5, -0.5}});
    if (_offer.retryCostType == AWARD_DIAMONDS)
        _iconPlace->setAsset(_symbol->library, "_Components_componentDiamond");
    if (_offer.retryCostType == AWARD_COINS)
        _iconPlace->setAsset(_symbol->library, "_Components_componentCoin");
}

void BonusUpsellMediator::onRegister() {
    view().bindEvent(BonusUpsellView::ACCEPT_BUTTON_HIT, bound<&BonusUpsellMediator::onAccept>(this));
    view().bindEvent(BonusUpsellView::DECLINE_BUTTON_HIT, bound<&BonusUpsellMediator::onDecline>(this));
}

void BonusUpsellMediator::onAccept() {
    const BonusUpsellModel& offer = view().offer();
    const bool isInDiamonds = offer.retryCostType == AWARD_DIAMONDS;
    if (!isInDiamonds && offer.retryCostType != AWARD_COINS)
        return;
    if ((isInDiamonds ? _wallet->diamonds() : _wallet->coins()) < offer.retryCost) {
        bus().dispatchEvent(EventOf(ShowStore{.tab = isInDiamonds ? ShowStore::DIAMONDS : ShowStore::COINS}));
        return;
    }
    constexpr int errorId = 2;
    const double cost =
        CurrencyVerifier::validateCurrencyDelta(-offer.retryCost, CurrencyVerifier::Delta::pickerAward, errorId);
    _changes->record(proto::PickerBonusRetryChange{.modeId = offer.mode,
                                                   .pickerLevel = offer.pickerLevel,
                                                   .retryAccepted = true,
                                                   .cost = {toAward(offer.retryCostType, cost)}});
    bus().dispatchEvent(TarnelDataEvent(BonusUpsellEvents::ACCEPT_BONUS_UPSELL_RETRY));
    view().close();
}

void BonusUpsellMediator::onDecline() {
    bus().dispatchEvent(TarnelDataEvent(BonusUpsellEvents::DECLINE_BONUS_UPSELL_RETRY));
    view().close();
}

} // namespace brisnel
