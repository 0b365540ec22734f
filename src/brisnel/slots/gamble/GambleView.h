#pragma once

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/slots/gamble/GambleModel.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

#include <array>

namespace brisnel {

/// Two chests that may double a win, and four that may make it four times as much.
class GambleView : public Described<GambleView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    /// The data has the chest's `name` and its `pickType`.
    static inline const EventType CHEST_BUTTON_PRESS = "chestButtonPress";
    /// The player has seen the outcome of a round, and goes on.
    static inline const EventType GO_TO_NEXT_ROUND = "goToNextRound";
    /// The player collects, or has lost.
    static inline const EventType GO_BACK = "goBack";

    GambleView(std::shared_ptr<GambleModel> model, std::string machineId)
        : Described(nullptr, "gambleview", Cover::fullScreen), _model(std::move(model)),
          _machineId(std::move(machineId)) {}

    static void describe(Description<GambleView>& gamble);

    GambleModel& model() const { return *_model; }
    /// Where the win comes from.
    const std::string& machineId() const { return _machineId; }

    /// Has the chests come in, one after the other. Then the player can choose.
    void loadChests();
    /// The collect button goes with them.
    void enableChests(bool isEnabled);
    /// Opens the chest that was picked, and then the others, with what could have been.
    void showWinningChest(std::string_view name);
    void showLosingChest(std::string_view name);
    /// Rolls to what is at stake now.
    void updateCurrentBalance();
    void playFloatingText(double amount, Callback<void()> onDone);

protected:
    void onInitialize() override;

private:
    using GambleType = GambleModel::GambleType;
    enum class Outcome { win, loss };
    struct Chest {
        std::shared_ptr<UIButton> button;
        GambleType type;
    };
    using Group = std::vector<const Chest*>;

    void bringInChest(std::size_t index);
    const Chest& chestOf(std::string_view name) const;
    Group chestsOf(GambleType type) const;
    static void open(const Chest& chest, Outcome outcome, IDisplayElementContainer::StateCallback onOpen = {});
    /// Opens chests, of which none or one wins.
    static void openAll(const Group& chests, const Chest* winner);
    void openOthers(const Chest& picked, Outcome outcome);

    /// What each meter has to show.
    std::array<std::pair<CoinTextMeterView*, double>, 3> amounts() const;

    std::shared_ptr<GambleModel> _model;
    std::string _machineId;
    std::vector<Chest> _chests;
    std::shared_ptr<CoinTextMeterView> _labelWinningsAmount;
    std::shared_ptr<CoinTextMeterView> _labelLowriskAmount;
    std::shared_ptr<CoinTextMeterView> _labelHighriskAmount;
    std::shared_ptr<UIButton> _btnCollect;
    std::shared_ptr<IDisplayElementContainer> _panelGambleMainNavLeft;
    std::shared_ptr<IDisplayElementContainer> _gain;
    std::shared_ptr<IDisplayElementContainer> _componentCoinFloat;
    std::shared_ptr<TextView> _txtCoinAmt;
    Alarm _next;
};

/// Plays a gamble, round by round, until the player collects or loses. Each round is saved at once; the wallet follows
/// when the gamble ends, whoever ends it.
class GambleMediator : public Described<GambleMediator, ViewMediator<GambleView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    void prepareRound();
    void onChestPress(const IDataEvent& event);
    void end();
    void close();
    void adjustBalance();

    Shared<BasePlayerModel> _wallet;
    TopHUDHold _hudHold;
    DialogQueue::Hold _dialogHold;
    Alarm _next;
    bool _isBalanceAdjusted = false;
};

} // namespace brisnel
