#pragma once

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/progression/UntoldLevels.h"
#include "brisnel/slots/evaluator/MachineModeEvaluator.h"
#include "brisnel/ui/FacebookShare.h"
#include "platform/context/Command.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// What there is to tell of a new level.
struct LevelUp : GainedLevels {
    /// The machine that the player can look forward to; its level is 0 when all are unlocked.
    std::uint32_t nextSlotLevel = 0;
    std::string nextSlotTitle;
    /// The bet that the current machine allows from now on, and what has come with all levels since the former one,
    /// both in hundredths of a coin; 0 for none.
    double maxBet = 0;
    double coins = 0;
};

/// A line of the dialog below, with an amount that rolls up. It shows itself when it's time.
class LevelUpAwardEntryView : public Described<LevelUpAwardEntryView, View> {
public:
    static void describe(Description<LevelUpAwardEntryView>& entry) {
        entry.asset<&LevelUpAwardEntryView::_amount>({.name = "labelAmount"}).setUp<&LevelUpAwardEntryView::setUp>();
    }

    void rollTo(double amount, double seconds);

protected:
    LevelUpAwardEntryView() = default;

private:
    void setUp();

    std::shared_ptr<CoinTextMeterView> _amount;
};

class LevelUpMaxBetUnlockedEntryView : public Described<LevelUpMaxBetUnlockedEntryView, LevelUpAwardEntryView> {
public:
    static void describe(Description<LevelUpMaxBetUnlockedEntryView>& entry) {
        entry.asset("element", {"popupsLevelUp", "_Container_ItemsUnlocked_MaxbetUnlocked"});
    }
};

class LevelUpCurrencyAwardEntryView : public Described<LevelUpCurrencyAwardEntryView, LevelUpAwardEntryView> {
public:
    static void describe(Description<LevelUpCurrencyAwardEntryView>& entry) {
        entry.asset("element", {"popupsLevelUp", "_Container_ItemsUnlocked_CurrencyAward"})
            .assets<&LevelUpCurrencyAwardEntryView::_awardsIcon>();
    }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<IAnimatedDisplayElement> _awardsIcon;
};

/// Celebrates a new level: first the star, then the number and what the level brings, and last the buttons.
class LevelUpDialogView : public Described<LevelUpDialogView, UIDialogView> {
public:
    static inline const EventType CLOSE_BUTTON_PRESSED = "LevelUpDialogView_CloseButtonPressed";
    static inline const EventType SHARE_BUTTON_PRESSED = "LevelUpDialogView_ShareButtonPressed";

    explicit LevelUpDialogView(LevelUp levelUp);

    static void describe(Description<LevelUpDialogView>& dialog) {
        using Self = LevelUpDialogView;
        dialog.asset("element", {"popupsLevelUp", "PositionLevelUp"})
            .assets<&Self::_panel, &Self::_btnClose, &Self::_btnShare, &Self::_labelXp>()
            .asset<&Self::_title>({.name = "labelLevel"})
            .assets<&Self::_labelNextslot, &Self::_labelSubtitle, &Self::_arrow, &Self::_animXPStar,
                    &Self::_animLightRadial>()
            .asset<&Self::_awards>({.name = "itemsUnlockedList"});
    }

    const LevelUp& levelUp() const { return _levelUp; }
    const std::shared_ptr<UIButton>& shareButton() const { return _btnShare; }

    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    void addAwards();
    void onStarArrived();
    void showNextSlot(bool isShown);

    LevelUp _levelUp;
    std::shared_ptr<LevelUpAwardEntryView> _maxBetEntry;
    std::shared_ptr<LevelUpAwardEntryView> _coinEntry;
    std::shared_ptr<IDisplayElementContainer> _panel;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnShare;
    std::shared_ptr<TextMeterView> _labelXp;
    std::shared_ptr<ITextDisplayElement> _title;
    std::shared_ptr<ITextDisplayElement> _labelNextslot;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<IDisplayElement> _arrow;
    std::shared_ptr<IDisplayElementContainer> _animXPStar;
    std::shared_ptr<IDisplayElementContainer> _animLightRadial;
    std::shared_ptr<UIGridView> _awards;
};

/// Shares the level, and goes on to the machine that it unlocks.
class LevelUpDialogMediator : public Described<LevelUpDialogMediator, ViewMediator<LevelUpDialogView>> {
public:
    void onRegister() override;

private:
    void onContinue();
    void onShare();
    void onClosed();
    void submit(const char* event);

    std::shared_ptr<FacebookShare> _share;
    Shared<AnalyticsService> _analytics;
    Shared<UntoldLevels> _untold;
};

/// Opens the dialog with all that the level brings, together with one that still waits.
class ShowLevelUpDialogCommand : public CommandOn<ShowLevelUpDialogCommand, ShowLevelUp> {
public:
    void execute(const ShowLevelUp& event) override;

private:
    void includeUntold();
    void findNextSlot();
    double newMaxBet() const;
    double coinsOfLevels() const;

    LevelUp _levelUp;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<MachineModeEvaluator> _machine;
    Shared<AnalyticsService> _analytics;
    Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
