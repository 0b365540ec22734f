/*
 * Shows the chests of a gamble and plays its rounds. The view brings the chests in, opens them and
 * sends events; the mediator hears those, has the model play the round and tells the view which
 * outcome to show. The view then sends the event that begins the next round or ends the gamble, so
 * a round runs as a loop through both classes. The wallet gets the balance of all rounds when the
 * gamble ends, or on removal if it has not got it by then.
 */
#include "brisnel/slots/gamble/GambleView.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

#include <cmath>

namespace brisnel {
namespace {

constexpr auto low = proto::GamblePick::PICK_2, high = proto::GamblePick::PICK_4;

// The callers use the result as an index without a check, so the group must not be empty.
std::size_t drawIndex(std::size_t size) {
    return static_cast<std::size_t>(RandomNumberGeneratorUtil::getNextInt(static_cast<std::int32_t>(size)));
}

} // namespace

void GambleView::describe(Description<GambleView>& gamble) {
    gamble.asset("element", {"gamble", "ScreenGamble"})
        .assets<&GambleView::_labelWinningsAmount, &GambleView::_labelLowriskAmount, &GambleView::_labelHighriskAmount,
                &GambleView::_btnCollect, &GambleView::_panelGambleMainNavLeft, &GambleView::_componentCoinFloat,
                &GambleView::_txtCoinAmt>()
        .extras<&GambleView::_gain>();
}

void GambleView::onInitialize() {
    // The order here is the order in which the chests come in. The names must be those in the
    // layout, and they also tell the chests apart later.
    struct {
        const char* name;
        GambleType type;
    } constexpr chests[] = {{"ComponentGambleLowRisk01", low},   {"ComponentGambleLowRisk02", low},
                            {"ComponentGambleHighRisk01", high}, {"ComponentGambleHighRisk02", high},
                            {"ComponentGambleHighRisk03", high}, {"ComponentGambleHighRisk04", high}};
    for (const auto& [name, type] : chests) {
        const auto button = create<UIButton>(elementAsContainer()->getChildElementByName(name));
        addChildView(button);
        // The mediator gets the type as an integer for the model, and the name to hand back to the
        // view, which finds the chest by it.
        button->setClickEvent(CHEST_BUTTON_PRESS, record({{"name", name}, {"pickType", static_cast<int>(type)}}));
        button->hide();
        _chests.push_back({button, type});
    }
    _btnCollect->setClickEvent(GO_BACK);
    // One click is all it takes: each GO_BACK runs the mediator's end(), which adds the balance to
    // the wallet, and a second click would add it again.
    _btnCollect->setDisableOnClick(true);
    enableChests(false);
    _txtCoinAmt->textElement().setTextLocalizationEnabled(false);
    // The first amounts stand there at once; after a round they roll, in updateCurrentBalance.
    for (const auto& [meter, amount] : amounts()) {
        meter->setPrefix("@ ");
        meter->setCurrentValue(amount);
    }
}

// ---- The chests

void GambleView::enableChests(bool isEnabled) {
    for (const Chest& chest : _chests)
        chest.button->setEnabled(isEnabled);
    _btnCollect->setEnabled(isEnabled);
}

// Hides the chests that the last round has left open, so that each can come in anew.
void GambleView::loadChests() {
    for (const Chest& chest : _chests)
        chest.button->hide();
    bringInChest(0);
}

// Calls itself when an intro ends, so the chests follow one another. With six chests, indices 0 to
// 5 each show one; index 6 equals the count, ends the chain and enables the buttons.
void GambleView::bringInChest(std::size_t index) {
    constexpr double speed = 2;
    if (index == _chests.size()) {
        enableChests(true);
        return;
    }
    UIButton& chest = *_chests[index].button;
    chest.show();
    chest.elementAsContainer()->playDisplayState("intro", bound(this, [this, index] { bringInChest(index + 1); }), 1,
                                                 speed);
}

// The name must be one from onInitialize, as the search result is used without a check. The
// reference stays valid, since _chests does not change after that.
const GambleView::Chest& GambleView::chestOf(std::string_view name) const {
    return *std::ranges::find(_chests, name, [](const Chest& chest) { return chest.button->name(); });
}

GambleView::Group GambleView::chestsOf(GambleType type) const {
    Group group;
    for (const Chest& chest : _chests)
        if (chest.type == type)
            group.push_back(&chest);
    return group;
}

void GambleView::open(const Chest& chest, Outcome outcome, IDisplayElementContainer::StateCallback onOpen) {
    chest.button->elementAsContainer()->playDisplayState(outcome == Outcome::win ? "result_win" : "result_lose",
                                                         std::move(onOpen));
}

// Without a winner, all of them open as lost.
void GambleView::openAll(const Group& chests, const Chest* winner) {
    for (const Chest* const chest : chests)
        open(*chest, chest == winner ? Outcome::win : Outcome::loss);
}

/// One of each kind wins, so a player who has lost sees which one it would have been.
void GambleView::openOthers(const Chest& picked, Outcome outcome) {
    // The picked chest is still among them while the winner is drawn. After a win the winner stays
    // null, since the picked chest was the one of its kind.
    Group same = chestsOf(picked.type);
    const Chest* winner = nullptr;
    if (outcome == Outcome::loss) {
        // When the draw hits the picked chest, which has already opened as lost, the next one
        // wins, going round at the end. With four chests and the picked one at index 3, a draw of
        // 3 gives (3 + 1) % 4 = 0.
        const std::size_t index = drawIndex(same.size());
        winner = same[index] == &picked ? same[(index + 1) % same.size()] : same[index];
    }
    std::erase(same, &picked);
    openAll(same, winner);
    // None of the other kind was picked, so one of them is drawn to win whatever the outcome.
    const Group other = chestsOf(picked.type == low ? high : low);
    openAll(other, other[drawIndex(other.size())]);
}

void GambleView::showWinningChest(std::string_view name) {
    constexpr double seenMs = 1500;
    const Chest& picked = chestOf(name);
    // The time for looking starts when the picked chest has opened and the others begin to.
    open(picked, Outcome::win, bound(this, [this, &picked] {
             openOthers(picked, Outcome::win);
             _next.set(seenMs, bound(this, [this] { triggerEvent(GO_TO_NEXT_ROUND); }));
         }));
    _gain->playDisplayState("shine");
    triggerNodeEvent("gamble_win", "reel");
}

void GambleView::showLosingChest(std::string_view name) {
    constexpr double seenMs = 3000;
    const Chest& picked = chestOf(name);
    open(picked, Outcome::loss, bound(this, [this, &picked] { openOthers(picked, Outcome::loss); }));
    triggerNodeEvent("gamble_lose", "reel");
    // Here the time counts from the start of the opening, not from its end as after a win, and is
    // longer for that.
    _next.set(seenMs, bound(this, [this] { triggerEvent(GO_BACK); }));
}

// ---- The amounts

std::array<std::pair<CoinTextMeterView*, double>, 3> GambleView::amounts() const {
    // With 500 at stake the meters show 500, 1000 and 2000.
    return {{{_labelWinningsAmount.get(), _model->visualCoinsWin()},
             {_labelLowriskAmount.get(), _model->amountFor(low)},
             {_labelHighriskAmount.get(), _model->amountFor(high)}}};
}

void GambleView::updateCurrentBalance() {
    // Amounts are hundredths: 1250 leaves 50 and shows fractions, 1200 leaves 0 and shows none.
    for (const auto& [meter, amount] : amounts()) {
        // Rolling to whole coins, it shows no others on the way.
        meter->setFractions(std::fmod(amount, 100) != 0);
        meter->setNextValue(amount);
    }
    _panelGambleMainNavLeft->playDisplayState("win");
}

void GambleView::playFloatingText(double amount, Callback<void()> onDone) {
    _txtCoinAmt->setText("+" + CoinNumberConverterFormatter().format(amount));
    _componentCoinFloat->playDisplayState("anim", std::move(onDone));
}

// ---- How it is played

void GambleMediator::onRegister() {
    bus().tell(SuppressTournamentUpdates{true});
    view().bindEvent(GambleView::CHEST_BUTTON_PRESS, bound<&GambleMediator::onChestPress>(this));
    view().bindEvent(GambleView::GO_TO_NEXT_ROUND, bound<&GambleMediator::prepareRound>(this));
    view().bindEvent(GambleView::GO_BACK, bound<&GambleMediator::end>(this));
    prepareRound();
}

// Begins the first round and, by GO_TO_NEXT_ROUND, each later one. After the last round the
// buttons stay disabled, and the gamble ends by itself with what has been won.
void GambleMediator::prepareRound() {
    constexpr double seenMs = 1500;
    if (view().model().hasNextRound()) {
        GameAudioViewEvents::triggerPlayMusic(view(), "Gamble_loop");
        view().loadChests();
    } else {
        _next.set(seenMs, bound<&GambleMediator::end>(this));
    }
}

void GambleMediator::onChestPress(const IDataEvent& event) {
    GambleModel& model = view().model();
    GameAudioViewEvents::triggerStopMusic(view());
    // Comes before the round is played, so that no second chest can be pressed while this one
    // opens.
    view().enableChests(false);
    // From here on the model has the new stake, and all that follows reads the outcome from it:
    // above zero the round is won.
    proto::GambleResult result =
        model.evaluateResult(static_cast<GambleModel::GambleType>(event.get("pickType").integer()));
    view().updateCurrentBalance();
    if (model.visualCoinsWin() > 0) {
        view().showWinningChest(event.get("name").text());
        bus().tell(TriggerAchievementCategory{"gambleWin"});
    } else {
        view().showLosingChest(event.get("name").text());
    }
    // The result is moved into the message, so this must be its last use.
    bus().tell(GambleRound{std::move(result), model.visualCoinsWin()});
}

// The wallet changes before GambleDone goes out, so whoever hears it finds the new balance there.
void GambleMediator::end() {
    const GambleModel& model = view().model();
    view().enableChests(false);
    adjustBalance();
    bus().tell(GambleDone{.slotId = view().machineId(), .balanceChange = model.accumulatedCoinsBalance()});
    // Collecting before the first round, or having lost, brings nothing to show, and the view
    // closes at once.
    if (model.visualCoinsWin() > 0 && model.currentRound() > 0)
        view().playFloatingText(model.visualCoinsWin(), bound<&GambleMediator::close>(this));
    else
        close();
}

void GambleMediator::close() {
    // The machine plays on.
    GameAudioViewEvents::triggerPlayMusic(view(), "Music_machine_loop");
    view().close();
}

// The flag keeps onRemove from adding the same balance again. What is added is the change that the
// rounds made, not the whole win.
void GambleMediator::adjustBalance() {
    _isBalanceAdjusted = true;
    _wallet->setCoins(_wallet->coins() + view().model().accumulatedCoinsBalance());
}

void GambleMediator::onRemove() {
    // The alarm would otherwise end a gamble whose view is gone.
    _next.stop();
    if (_isBalanceAdjusted)
        return;
    // Another screen has taken the place of the machine.
    adjustBalance();
    bus().tell(SuppressTournamentUpdates{false});
}

} // namespace brisnel
