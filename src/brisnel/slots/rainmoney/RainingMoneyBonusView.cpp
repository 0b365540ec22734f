/*
 * Shows the rounds of the raining money: clouds come in, the mascot runs to the picked one, and
 * all clouds reveal what they had. The view reads the shared game but doesn't pick in it; it
 * reports the end of each stage by an event, and the mediator answers with the next call. Two
 * things can open a cloud for picking, the round's start and the cloud's arrival, and _isRoundOpen
 * ties them together. Amounts won gather in two totals, which the meters catch up with later.
 */
#include "brisnel/slots/rainmoney/RainingMoneyBonusView.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/slots/machine/MachineModeConstants.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Random.h"
#include "platform/tween/Tween.h"
#include "sorbel/game/ScreenNavigationPath.h"

#include <fmt/format.h>

namespace brisnel {
namespace {

// Spins without end, until putAway() stops it together with its panel.
void shine(View& light) {
    light.elementAsContainer()->playDisplayState("spin", {}, endless);
}

/// With the panel goes its light.
void putAway(View& panel, View& light) {
    light.elementAsContainer()->stopCurrentDisplayState();
    panel.hide();
}

} // namespace

// The name is the destination of the navigation, which is also the id of the mode, so
// configuration and catalogue entry are both found by it. The configuration has to arrive within
// the call, because it is checked right afterwards.
RainingMoneyBonusView::RainingMoneyBonusView() : Described(Shared<ScreenNavigationPath>()->destination) {
    // The loader has loaded it, so that it comes at once.
    Shared<ConfigService>()->getConfig<proto::RainingMoneyBonusViewConfig>(
        name() + RainingMoneyConstants::UI_CONFIG_SUFFIX, [this](auto config) { _config = std::move(config); });
    const proto::RainingMoneyConfig* const mode = Shared<BrisnelConfigModel>()->getRainMoneyConfigById(name());
    if (!_config || !mode)
        throw Error("The raining money " + name() + " isn't configured");
    const auto panel = [&](const char* symbol) { return create<AssetReference>(mode->bonusPanelsPack, symbol); };
    _screenSymbol = create<AssetReference>(mode->layoutPack, "ScreenBonusRainingMoneyGame");
    _tutorialSymbol = panel("_Panels_PanelTutText");
    _roundSymbol = panel("_Panels_PanelNextRound");
    _completeSymbol = panel("_Panels_PanelBonusComplete");
    _hudSymbol = panel("_Panels_PanelHUDWinnings");
    _resultsSymbol = panel("ScreenBonusRainingMoneyResults");
    const proto::RainMoneyMrQuandrelConfig& mascot = _config->mrQuandrelConfig;
    _mascotSymbol = create<AssetReference>(mascot.library, mascot.name, mascot.pack);
}

void RainingMoneyBonusView::describe(Description<RainingMoneyBonusView>& view) {
    using Self = RainingMoneyBonusView;
    // Three panels have a light of this name, so each asset below also names its parent.
    constexpr const char* light = "anim_LightRadial";
    // These symbols are created apart from the screen's layout; placePanels() puts them into their
    // anchors.
    const auto hosted = [](const char* symbol) { return AssetSource{.reference = symbol, .isAddedByHand = true}; };
    view.property<&Self::_screenSymbol>("screenSymbol")
        .property<&Self::_tutorialSymbol>("tutorialSymbol")
        .property<&Self::_roundSymbol>("roundSymbol")
        .property<&Self::_completeSymbol>("completeSymbol")
        .property<&Self::_hudSymbol>("hudSymbol")
        .property<&Self::_resultsSymbol>("resultsSymbol")
        .property<&Self::_mascotSymbol>("mascotSymbol");
    view.asset("element", {.reference = "screenSymbol"})
        .assets<&Self::_anchorTutorial, &Self::_anchorNextRound, &Self::_anchorBonusComplete, &Self::_anchorHUD,
                &Self::_anchorAward>()
        .asset<&Self::_tutorial>(hosted("tutorialSymbol"))
        .asset<&Self::_tutorialLight>({.name = light, .parent = "tutorial"})
        .asset<&Self::_tutorialText>({.name = "txtTutorial", .parent = "tutorial"})
        .asset<&Self::_round>(hosted("roundSymbol"))
        .asset<&Self::_roundLight>({.name = light, .parent = "round"})
        .asset<&Self::_roundText>({.name = "txtRoundXofX", .parent = "round"})
        .asset<&Self::_complete>(hosted("completeSymbol"))
        .asset<&Self::_completeLight>({.name = light, .parent = "complete"})
        .asset<&Self::_hud>(hosted("hudSymbol"))
        .asset<&Self::_coins>({.name = "txtCurrencyPrimaryAmt", .parent = "hud"})
        .asset<&Self::_diamonds>({.name = "txtCurrencySecondaryAmt", .parent = "hud"})
        .asset<&Self::_mascotView>(hosted("mascotSymbol"))
        .asset<&Self::_results>({.reference = "resultsSymbol"})
        .asset<&Self::_coinsWon>({.name = "txtRewardCoins", .parent = "results"})
        .asset<&Self::_diamondsWon>({.name = "txtRewardDiamonds", .parent = "results"});
}

// The clouds have to be found before reset() can bring them in, and the first round opens only
// when they have arrived.
void RainingMoneyBonusView::onInitialize() {
    findClouds();
    placePanels();
    _mascot = create<RainingMoneyMrQuandrelController>(_mascotView);
    _mascot->standThereIdly();
    reset([this] { openFirstRound(); });
}

/// A layout for several numbers of clouds says in the names which ones belong together.
void RainingMoneyBonusView::findClouds() {
    // For cloud 2 of 3 the name "CloudEffects_2" is tried first, then "CloudEffects_3up_2"; its
    // stop is "anchorPosition2" in both cases. Cloud and stop land at index 1 of their lists, the
    // same index as the result in the game.
    const std::size_t count = _game->pickerForLevel().awards.size();
    for (std::size_t number = 1; number <= count; ++number) {
        auto cloud = getChildViewByName(fmt::format("CloudEffects_{}", number));
        if (!cloud)
            cloud = getChildViewByName(fmt::format("CloudEffects_{}up_{}", count, number));
        const auto stop = element()->getChildElementByName(fmt::format("anchorPosition{}", number));
        _clouds.push_back(std::dynamic_pointer_cast<RainingMoneyCloudView>(cloud));
        // The cast gives null for a missing view as well as for one of another kind, so both end
        // here.
        if (!_clouds.back() || !stop)
            throw Error(fmt::format("The layout has no place for cloud {} of {}", number, count));
        // The x to which goTo() moves the mascot when this cloud is picked.
        _stops.push_back(stop->x());
    }
}

void RainingMoneyBonusView::placePanels() {
    _anchorTutorial->setView(_tutorial);
    _anchorNextRound->setView(_round);
    _anchorBonusComplete->setView(_complete);
    _anchorHUD->setView(_hud);
    _anchorAward->setView(_mascotView);
    elementAsContainer()->addChild(*_results->element());
    // The panel with the winnings isn't among them: it stays visible through all rounds.
    for (const auto& panel : {_tutorial, _round, _complete, _results})
        panel->hide();
    for (const auto& meter :
         std::initializer_list<std::shared_ptr<TextMeterView>>{_coins, _diamonds, _coinsWon, _diamondsWon})
        meter->setCurrentValue(0);
}

// ---- Rounds

/// Has all clouds come in that aren't closed, and calls back when they have.
void RainingMoneyBonusView::reset(std::function<void()> onComplete) {
    Clouds open = _clouds;
    std::erase_if(open, [](const auto& cloud) { return cloud->isIdle(); });
    playTogether(open, &RainingMoneyCloudView::playIntro, std::move(onComplete));
}

void RainingMoneyBonusView::playTogether(const Clouds& clouds, void (RainingMoneyCloudView::*play)(Callback<void()>),
                                         std::function<void()> onComplete) {
    const auto busy = std::make_shared<Barrier>();
    busy->onComplete = std::move(onComplete);
    // All tasks are registered before the first cloud starts. Otherwise a cloud that finishes at
    // once could complete the barrier while others aren't counted yet.
    for (const auto& cloud : clouds)
        busy->addPendingTask(cloud->name());
    for (const auto& cloud : clouds)
        std::invoke(play, cloud, bound(this, [busy, name = cloud->name()] { busy->completePendingTask(name); }));
}

/// A hand points at one of the clouds, as an example.
void RainingMoneyBonusView::openFirstRound() {
    _isRoundOpen = true;
    // The product is cut to a whole index: with 5 clouds, a draw of 0.5 gives 2.5 and so the cloud
    // at index 2.
    const auto example = static_cast<std::size_t>(Random::next() * static_cast<double>(_clouds.size()));
    for (std::size_t i = 0; i < _clouds.size(); ++i) {
        _clouds[i]->playButtonIntro(i == example ? RainingMoneyCloudView::Hand::shown
                                                 : RainingMoneyCloudView::Hand::hidden);
        _clouds[i]->enableButton(i);
    }
    showTutorial("rainingMoney_tutorialText");
}

void RainingMoneyBonusView::showStartNextRound() {
    // The level counts from 0, the text from 1: level 1 of 3 reads as round 2 of 3.
    _roundText->textElement().setTextWithParameters(
        "picker_round_x_n", record({{"pickerLevel", _game->pickerLevel + 1}, {"pickers", _game->pickers.size()}}));
    _round->show();
    shine(*_roundLight);
    // The panel's time and the arrival of the clouds run side by side, and either may end first.
    // If the panel does, openNextRound() opens the round and startIdleAnimations() enables the
    // clouds that came late. If the clouds do, they only idle until openNextRound() enables them.
    delayedCall(_config->nextRoundDisplayDuration, bound<&RainingMoneyBonusView::openNextRound>(this));
    reset([this] { startIdleAnimations(); });
}

void RainingMoneyBonusView::openNextRound() {
    _isRoundOpen = true;
    _mascot->handleNextRoundAnimations();
    putAway(*_round, *_roundLight);
    for (std::size_t i = 0; i < _clouds.size(); ++i)
        if (!_clouds[i]->isAnimating())
            _clouds[i]->enableButton(i);
    showTutorial("rainingMoney_tutorialNextRoundText");
}

void RainingMoneyBonusView::replayRound() {
    // Set before the clouds come in, as no panel precedes a repeated round: startIdleAnimations()
    // then enables them on arrival.
    _isRoundOpen = true;
    showTutorial("rainingMoney_tutorialNextRoundText");
    reset([this] { startIdleAnimations(); });
}

/// Clouds that come in after their round was opened can be picked from then on.
void RainingMoneyBonusView::startIdleAnimations() {
    for (std::size_t i = 0; i < _clouds.size(); ++i) {
        if (_isRoundOpen)
            _clouds[i]->enableButton(i);
        _clouds[i]->playIdle();
    }
    _mascot->doIdle();
}

// The light keeps spinning until startPickAnimation() puts the panel away.
void RainingMoneyBonusView::showTutorial(const char* textId) {
    _tutorialText->setText(textId);
    _tutorial->show();
    shine(*_tutorialLight);
}

// ---- A pick

void RainingMoneyBonusView::startPickAnimation(std::size_t pick,
                                               const std::vector<std::optional<PickerAward>>& awards) {
    // From now on a late startIdleAnimations() no longer enables any cloud, until the next round
    // opens or this one is replayed.
    _isRoundOpen = false;
    putAway(*_tutorial, *_tutorialLight);
    // Every cloud gets its content, not just the picked one, because reveal() opens them all.
    // There must be an entry for each cloud, or at() throws.
    for (std::size_t i = 0; i < _clouds.size(); ++i)
        _clouds[i]->setContent(awards.at(i), i == pick);
    // Kept for reveal(), which runs only after the mascot has arrived.
    _isHappy = awards[pick].has_value();
    goTo(pick);
}

// Sends the mascot to the cloud's stop; its arrival leads on to reveal(). From x 100 to a stop at
// 300 the way is 200, so it faces right, and with a side step distance of 50 it runs. A way of 30
// would be a half step, and at 0 it stands still, facing left.
void RainingMoneyBonusView::goTo(std::size_t cloud) {
    using Face = RainingMoneyMrQuandrelController::Face;
    const auto mascot = _anchorAward->element();
    const double way = _stops[cloud] - mascot->x();
    const double distance = std::abs(way);
    const std::uint32_t speed = _config->mrQuandrelConfig.moveSpeed;
    _mascot->setFace(way > 0 ? Face::right : Face::left);
    if (distance > _config->mrQuandrelConfig.sideStepDistance)
        _mascot->startRun();
    else if (distance > 0)
        _mascot->doHalfStep();
    else
        _mascot->standThereIdly();
    // The distance is a double, so 200 at speed 400 takes 0.5 and isn't cut to 0. Speed 0 gives a
    // duration of 0 instead of a division by zero.
    Tween::to(mascot, speed ? distance / speed : 0, {{"x", _stops[cloud]}},
              {.onComplete = bound(
                   this, [this] { _mascot->handleReachedDestination(bound<&RainingMoneyBonusView::reveal>(this)); })});
}

void RainingMoneyBonusView::reveal() {
    _mascot->handleRevealAnimations(_isHappy);
    playTogether(_clouds, &RainingMoneyCloudView::playAnimation, [this] { onPickAnimationsEnded(); });
}

// The meters start to roll first; the padding then delays the event by which the mediator chooses
// between next round, retry and end.
void RainingMoneyBonusView::onPickAnimationsEnded() {
    rollBalances();
    triggerLater(_config->pickerAnimationEndPadding, PICK_ANIMATION_COMPLETE);
}

void RainingMoneyBonusView::triggerLater(double seconds, EventType type) {
    delayedCall(seconds, bound(this, [this, type] { triggerEvent(type); }));
}

// ---- What was won

void RainingMoneyBonusView::awarded(const PickerAward& award) {
    if (award.name == CommonIdentifiers::AWARD_COINS)
        _accumulatedCoins += award.count;
    else if (award.name == CommonIdentifiers::AWARD_DIAMONDS)
        _accumulatedDiamonds += award.count;
}

void RainingMoneyBonusView::rollBalances() {
    // Compared before the new value is set, so that the sound plays only if the coins differ.
    // Diamonds alone roll without it.
    if (_coins->currentValue() != _accumulatedCoins)
        triggerNodeEvent("meter_rollup", SOUNDS);
    _coins->setNextValue(_accumulatedCoins);
    _diamonds->setNextValue(_accumulatedDiamonds);
}

// Reached after the last round as well as after a declined retry; the game tells which, and only a
// completed one gets the light.
void RainingMoneyBonusView::showPickerComplete() {
    _complete->show();
    if (_game->completedAllLevels()) {
        _complete->elementAsContainer()->playDisplayState("intro");
        shine(*_completeLight);
    } else {
        _complete->elementAsContainer()->playDisplayState("lost");
    }
    rollBalances();
    triggerLater(_config->pickerCompleteDuration, READY_TO_SHOW_RESULTS);
}

void RainingMoneyBonusView::showResults() {
    putAway(*_complete, *_completeLight);
    _results->show();
    // The state depends on the game's awards, the amounts on the view's own totals. With awards
    // that are neither coins nor diamonds it would be "won" with both meters at 0.
    _results->elementAsContainer()->playDisplayState(_game->awards.empty() ? "nothing" : "won");
    _coinsWon->setNextValue(_accumulatedCoins);
    _diamondsWon->setNextValue(_accumulatedDiamonds);
    if (_accumulatedCoins > 0)
        triggerNodeEvent("meter_rollup", SOUNDS);
    // The mediator answers this event by leaving the bonus, so the delay is how long the results
    // can be read.
    triggerLater(_config->resultsPanelDismissDelay, RESULTS_DISMISSED);
}

} // namespace brisnel
