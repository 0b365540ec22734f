/*
 * Builds and runs the dialog that celebrates a level. ShowLevelUp reaches the command at the end,
 * which merges a dialog still waiting in the queue, works out the next machine, the bet and the
 * coins, and queues a new view with the result. The view hides its texts until the star's intro
 * has played, then rolls up the amounts. The mediator handles the buttons, and on closing passes
 * the range of levels on so that new machines can be announced.
 */
#include "brisnel/progression/LevelUpDialogView.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "sorbel/display/view/ViewEvents.h"

namespace brisnel {

// ---- What the level brings

void LevelUpAwardEntryView::setUp() {
    // Starts from zero and out of sight, so that nothing shows before rollTo() is called.
    _amount->setCurrentValue(0);
    hide();
}

void LevelUpAwardEntryView::rollTo(double amount, double seconds) {
    _amount->setNextValue(amount, seconds);
    show();
}

void LevelUpCurrencyAwardEntryView::onInitialize() {
    _awardsIcon->startAnimation("coins");
}

// ---- The dialog

LevelUpDialogView::LevelUpDialogView(LevelUp levelUp)
    : Described(nullptr, "popupsLevelUp"), _levelUp(std::move(levelUp)) {}

void LevelUpDialogView::onInitialize() {
    _btnClose->setClickEvent(CLOSE_BUTTON_PRESSED);
    _btnShare->setClickEvent(SHARE_BUTTON_PRESSED);
    _labelXp->setCurrentValue(_levelUp.level);
    // At level 12 with the next machine at 15, levels_left is 3. Without a next machine the
    // numbers mean nothing, but then the label is taken out below.
    _labelNextslot->setTextParameters(record({{"levels_left", _levelUp.nextSlotLevel - _levelUp.level},
                                              {"level", _levelUp.nextSlotLevel},
                                              {"slot_name", _levelUp.nextSlotTitle}}));
    if (_levelUp.nextSlotLevel == 0) {
        // Hidden alone, they would be seen again on the way out.
        elementAsContainer()->removeChild(*_labelNextslot);
        elementAsContainer()->removeChild(*_arrow);
    }
    addAwards();
}

// An entry is made just for an amount above zero. The pointers of the others stay null, which
// onStarArrived() relies on.
void LevelUpDialogView::addAwards() {
    if (_levelUp.maxBet > 0)
        _awards->addEntry(_maxBetEntry = create<LevelUpMaxBetUnlockedEntryView>());
    if (_levelUp.coins > 0)
        _awards->addEntry(_coinEntry = create<LevelUpCurrencyAwardEntryView>());
}

void LevelUpDialogView::showNextSlot(bool isShown) {
    _labelNextslot->setVisible(isShown);
    _arrow->setVisible(isShown);
}

// Sets the stage for the intro: whatever is hidden here comes back in onStarArrived(), which runs
// as the callback of the star's "intro" state. A text added to the dialog has to be handled in
// both places.
void LevelUpDialogView::onPlacedInFront() {
    Described::onPlacedInFront();
    _title->setVisible(false);
    _labelXp->hide();
    _labelSubtitle->setVisible(false);
    showNextSlot(false);
    triggerNodeEvent("level_up_celebration", UINodeClassifications::VIEW);
    _animXPStar->playDisplayState("intro", bound<&LevelUpDialogView::onStarArrived>(this));
    _animLightRadial->playDisplayState("spin", {}, endless);
}

void LevelUpDialogView::onStarArrived() {
    constexpr double betSeconds = 0.25;
    // The coins roll for 4 * 0.25 = 1 second, four times as long as the bet.
    constexpr double coinSeconds = 4 * betSeconds;
    _title->setVisible(true);
    _labelXp->show();
    showNextSlot(true);
    if (_coinEntry)
        _coinEntry->rollTo(_levelUp.coins, coinSeconds);
    if (_maxBetEntry)
        _maxBetEntry->rollTo(_levelUp.maxBet, betSeconds);
    // The subtitle belongs to the list of awards, so it stays away when the list is empty.
    _labelSubtitle->setVisible(_awards->numEntries() > 0);
    _panel->playDisplayState("idle");
    _animXPStar->playDisplayState("loop", {}, endless);
}

// ---- What its buttons do

void LevelUpDialogMediator::onRegister() {
    _share = create<FacebookShare>(view().shareButton());
    view().bindEvent(LevelUpDialogView::CLOSE_BUTTON_PRESSED, bound<&LevelUpDialogMediator::onContinue>(this));
    view().bindEvent(LevelUpDialogView::SHARE_BUTTON_PRESSED, bound<&LevelUpDialogMediator::onShare>(this));
    // The level counts as seen once the dialog is in front, not when it is queued. Until then
    // UntoldLevels can still tell of it later.
    view().bindEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT,
                     bound(this, [this] { _untold->onLevelSeen(view().levelUp().level); }));
    view().bindEvent(UIViewEvents::DIALOG_CLOSED, bound<&LevelUpDialogMediator::onClosed>(this));
}

void LevelUpDialogMediator::submit(const char* event) {
    _analytics->submitEventWithPlayer(event);
}

void LevelUpDialogMediator::onContinue() {
    submit(AnalyticsEvents::FACEBOOK_LEVEL_UP_CONTINUE);
    // Closing leads on to onClosed() through DIALOG_CLOSED, so the machines needn't be announced
    // here.
    view().close();
}

void LevelUpDialogMediator::onShare() {
    // Asked before posting, so that the event reflects the connection as it was when the button
    // was pressed.
    const bool isPosted = _share->isConnected();
    _share->post(PostNewLevel{view().levelUp().level});
    if (isPosted)
        submit(AnalyticsEvents::FACEBOOK_LEVEL_UP_SHARE);
}

void LevelUpDialogMediator::onClosed() {
    bus().tell(ShowNewMachines{view().levelUp()});
}

// ---- How it comes up

void ShowLevelUpDialogCommand::execute(const ShowLevelUp& event) {
    // Replaces all that an earlier run has left. findNextSlot() writes nothing when no machine is
    // left to unlock, so an old title and level would otherwise remain.
    _levelUp = {event};
    // Has to come before the amounts: it can move formerLevel back, and both newMaxBet() and
    // coinsOfLevels() go by that range.
    includeUntold();
    findNextSlot();
    _levelUp.maxBet = newMaxBet();
    _levelUp.coins = coinsOfLevels();
    _dialogs->show(DialogQueue::Place::levelUp, create<LevelUpDialogView>(_levelUp));
    _analytics->submitEventWithPlayer(AnalyticsEvents::FACEBOOK_LEVEL_UP_PROMPT,
                                      {{std::to_string(std::llround(_levelUp.coins)), "award"}});
}

/// A level that nobody has seen yet, as of a spin that has also fulfilled a quest.
void ShowLevelUpDialogCommand::includeUntold() {
    const auto dialog = std::dynamic_pointer_cast<LevelUpDialogView>(_dialogs->withdraw(DialogQueue::Place::levelUp));
    if (!dialog)
        return;
    // A waiting dialog for 4 to 5 and a new event for 5 to 6 become a single one for 4 to 6.
    _levelUp.formerLevel = dialog->levelUp().formerLevel;
    // A bonus game that either of the two knew of still counts.
    _levelUp.isBonusPending |= dialog->levelUp().isBonusPending;
    dialog->dispose();
}

// Finds the lowest unlock level above the new one, across all suites. At level 12, machines at 15,
// 14 and 14 give the first of those at 14, as an equal level doesn't replace the one found.
void ShowLevelUpDialogCommand::findNextSlot() {
    const proto::SlotConfig* next = nullptr;
    for (const proto::SuiteConfig& suite : _catalogue->config()->suites)
        for (const proto::SlotConfig& slot : suite.slots)
            if (slot.unlockLevel > _levelUp.level && (!next || slot.unlockLevel < *next->unlockLevel))
                next = &slot;
    if (!next)
        return;
    _levelUp.nextSlotLevel = next->unlockLevel;
    _levelUp.nextSlotTitle = TextLocalizer::current()->getText(next->id + "_title");
}

/// Of the machine that the player is in.
double ShowLevelUpDialogCommand::newMaxBet() const {
    const proto::MachineModeDescription* const mode = _machine->model();
    if (!mode)
        return 0;
    std::int64_t highest = 0;
    // The last step whose level lies in the range wins, without comparing amounts. The result is
    // the highest bet as long as the amounts rise with the steps.
    for (std::uint32_t step = 0; step < mode->betMultipliers.size(); ++step)
        if (_levelUp.contain(mode->betMultipliers[step].level))
            highest = getBetAmountAtLevel(*mode, step);
    return static_cast<double>(highest);
}

// Adds up the awards of all levels in the range, so 1000 and 1500 show as 2500. This sum is for
// the dialog and analytics; the awards themselves are recorded on LevelGained.
double ShowLevelUpDialogCommand::coinsOfLevels() const {
    double coins = 0;
    for (const proto::XPLevelConfig& level : _catalogue->config()->xpLevels)
        if (_levelUp.contain(level.level))
            coins += static_cast<double>(*level.coinsToAward);
    return coins;
}

} // namespace brisnel
