#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

#include <limits>

namespace brisnel {

/// The timed bonus in the bar: a countdown that can be bought off, and then the button that collects.
class CollectionsHudButtonView : public Described<CollectionsHudButtonView, View> {
public:
    static inline const EventType TIMER_BUTTON_PRESS = "CollectionsHudButtonView_timerButtonPress";
    static inline const EventType COLLECT_BUTTON_PRESS = "CollectionsHudButtonView_collectButtonPress";
    static inline const EventType MINOR_TIMER_COMPLETE = "CollectionsHudButtonView_minorTimerComplete";

    explicit CollectionsHudButtonView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(Description<CollectionsHudButtonView>& button) {
        using Self = CollectionsHudButtonView;
        button
            .assets<&Self::_collectionsButtonCollect, &Self::_collectionsButtonGo, &Self::_collectVFX,
                    &Self::_collectLightsVFX, &Self::_componentCoinFloat, &Self::_txtCoinAmt>()
            .extras<&Self::_gift>();
    }

    /// Counts the minutes since a time of the server's clock. Before the player is known, that isn't a number, and the
    /// countdown stands still.
    void initializeTimerSettings(double lastCollectTime, double minutes);
    /// In milliseconds.
    double calculateTimeLeft() const;

    void setTimerState() { enter(State::timer); }
    void setCollectState() { enter(State::collect); }

    /// Where the coins come from.
    const std::shared_ptr<IDisplayElement>& gift() const { return _gift; }
    /// Shows what was collected, in hundredths of a coin.
    void playFloatingTextAnim(double amount);
    void playCollectSound() { triggerNodeEvent("4_hour_award_collect", "view"); }

protected:
    void onInitialize() override;

private:
    enum class State { unset, timer, collect };
    void enter(State state);
    void showButtons();
    void refresh();
    void showTimeLeft(double ms);

    State _state = State::unset;
    double _lastCollectTime = std::numeric_limits<double>::quiet_NaN();
    double _duration = 0;
    TickingTimer _refresh{500, endless, bound<&CollectionsHudButtonView::refresh>(this)};
    Shared<TopHUDHolds> _holds;
    std::shared_ptr<UIButton> _collectionsButtonCollect;
    std::shared_ptr<UIButton> _collectionsButtonGo;
    std::shared_ptr<IDisplayElement> _gift;
    std::shared_ptr<IDisplayElementContainer> _collectVFX;
    std::shared_ptr<IDisplayElementContainer> _collectLightsVFX;
    std::shared_ptr<IDisplayElementContainer> _componentCoinFloat;
    std::shared_ptr<ITextDisplayElement> _txtCoinAmt;
};

/// Has the button count down from the last time that the bonus was collected.
class CollectionsHudButtonMediator
    : public Described<CollectionsHudButtonMediator, ViewMediator<CollectionsHudButtonView>> {
public:
    void onRegister() override;

private:
    void onConfigured(std::shared_ptr<const proto::CollectionsConfig> config);
    void countAnew();
    void updateTimerSettings();
    void onDue();
    void showDue();
    void offerToHurry();
    void onCollect();
    void onHurry();
    void onShortened();

    double lastCollectTime() const;
    double harvestMinutes() const;

    double _collectedAt = -std::numeric_limits<double>::infinity();
    Shared<CollectionsModel> _bonus;
    Shared<PlayerStatsModel> _stats;
    Shared<ConfigService> _configurations;
    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
