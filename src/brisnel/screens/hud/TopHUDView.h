#pragma once

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/TopHUDHold.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/view/UIView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// The bar over all screens: what the player has, and the ways to the store, the collection and the options.
class TopHUDView : public platform::Described<TopHUDView, sorbel::UIView> {
public:
    static constexpr const char* NAME = "TopHUDView";

    // What the player presses.
    static inline const platform::EventType ADD_PRIMARY_CURRENCY = "TopHUDView_AddPrimaryCurrency";
    static inline const platform::EventType ADD_SECONDARY_CURRENCY = "TopHUDView_AddSecondaryCurrency";
    static inline const platform::EventType OPTIONS_BUTTON_HIT = "TopHUDView_optionsButtonHit";
    static inline const platform::EventType COLLECTIBLES_BUTTON_HIT = "TopHUDView_collectiblesButtonHit";

    TopHUDView() : Described(nullptr, NAME) {}

    static void describe(platform::Description<TopHUDView>& hud);

    /// Rolls the meter to an amount. It appears with the first one.
    void setPlayerCoinBalance(double hundredths);
    void setPlayerDiamondBalance(double diamonds);

    void showCollectibles(bool isVisible);
    void setCollectiblesLuckyPackCount(std::uint32_t count);
    std::uint32_t collectiblesLuckyPackCount() const { return _luckyPackCount; }
    void playCollectiblesAttract();
    void stopCollectiblesAttract();

protected:
    void onInitialize() override;

private:
    void enableFreeButtons();

    platform::Shared<TopHUDHolds> _holds;
    std::shared_ptr<CoinTextMeterView> _playerCoinBalanceText;
    std::shared_ptr<sorbel::TextMeterView> _playerDiamondBalanceText;
    std::shared_ptr<sorbel::UIButton> _addPrimaryCurrencyBtn, _addSecondaryCurrencyBtn, _optionsBtn, _collectiblesBtn;
    std::shared_ptr<sorbel::IDisplayElementContainer> _collectionButtonContainer, _collectiblesAttract;
    std::shared_ptr<sorbel::IDisplayElement> _saleLabelCoins, _saleLabelDiamonds;
    std::uint32_t _luckyPackCount = 0;
};

} // namespace brisnel
