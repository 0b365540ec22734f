/*
 * Builds the screen of a machine and shows its spins. The constructor turns the slot's packs into
 * symbols that the described assets refer to; setUp then arranges the scenery, the panel, the
 * layers and the reels. startSpin gives each reel its position, and the reels report to
 * onReelAtRest, which counts them and announces the end. The count, the spin number and the
 * anticipation index are the state of one spin, and the last spin must be cleared before they are
 * set. A bar at the edge makes the reels move aside, while the panel and landscape stay.
 */
#include "brisnel/slots/machine/MachineModeView.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/machine/DefaultedConfig.h"
#include "brisnel/slots/machine/pattern/PatternsManager.h"
#include "brisnel/ui/LevelProgress.h"
#include "platform/core/Find.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace brisnel {

// The destination of the navigation becomes the view's name, and all is looked up by it. Throws
// when the catalogue has no such slot, or when no suite is found by way of the player's stats.
MachineModeView::MachineModeView() : Described(Shared<ScreenNavigationPath>()->destination) {
    _loadingContext = Shared<ScreenNavigationPath>()->direction;
    const Shared<BrisnelConfigModel> catalogue;
    _slotConfig = catalogue->getSlotConfigById(name());
    _isOfFreeSpins = !catalogue->getParentSlotIdForBonusMode(name()).empty();
    const auto slot = Shared<PlayerStatsModel>()->getSlot(name());
    _suiteConfig = slot ? catalogue->getSuiteConfigById(slot->suiteId) : nullptr;
    if (!_slotConfig || !_suiteConfig)
        throw Error("The catalogue has no machine " + name());
    // The layouts take pieces from each other, and from those that all screens share.
    const std::string shared = _slotConfig->layoutPack + ",ui";
    const auto symbol = [&](const std::string& pack, const std::string& symbolName) {
        return create<AssetReference>(pack, symbolName, shared);
    };
    _layoutSymbol = symbol(_slotConfig->layoutPack, "screen_" + _slotConfig->layoutPack);
    _betPanelSymbol = symbol(_slotConfig->betcontrolsPack, "PanelBetControls");
    _backgroundSymbol = symbol(_slotConfig->resourcesPack, "background");
    _lifeSymbol = symbol(_slotConfig->resourcesPack, _isOfFreeSpins ? "lifeFreeSpins" : "life");
    _foregroundSymbol = symbol(_slotConfig->resourcesPack, "foreground");
    _avatarSymbol = symbol(_suiteConfig->avatarPack, "MrQuandrel");
}

void MachineModeView::describe(Description<MachineModeView>& view) {
    using Self = MachineModeView;
    // These pieces are looked for inside the bet panel, not in the layout itself.
    const auto inPanel = [](const char* name) { return AssetSource{.name = name, .parent = "betPanel"}; };
    view.property<&Self::_layoutSymbol>("layoutSymbol")
        .property<&Self::_betPanelSymbol>("betPanelSymbol")
        .property<&Self::_backgroundSymbol>("backgroundSymbol")
        .property<&Self::_lifeSymbol>("lifeSymbol")
        .property<&Self::_foregroundSymbol>("foregroundSymbol")
        .property<&Self::_avatarSymbol>("avatarSymbol");
    // The life and the foreground are optional, so both can be null after this; the methods that
    // place them check for it.
    view.asset("element", {.reference = "layoutSymbol"})
        .asset<&Self::_background>({.reference = "backgroundSymbol"})
        .asset<&Self::_life>({.reference = "lifeSymbol", .isOptional = true})
        .asset<&Self::_foreground>({.reference = "foregroundSymbol", .isOptional = true})
        .asset<&Self::_symbolContainer>({.name = "winSymbolName"})
        .asset<&Self::_avatar>({.reference = "avatarSymbol", .isAddedByHand = true})
        .asset<&Self::_betPanel>({.reference = "betPanelSymbol"})
        .asset<&Self::_avatarAnchor>(inPanel("anchorMrQuandrelBetControls"))
        .asset<&Self::_tournamentsAnchor>(inPanel("anchorTournaments"))
        .asset<&Self::_caption>(inPanel("caption"))
        .asset<&Self::_spinBtn>(inPanel("btn_spin"))
        .asset<&Self::_stopBtn>(inPanel("btn_stop"))
        .asset<&Self::_maxBetBtn>(inPanel("btnMaxBet"))
        .asset<&Self::_plusBtn>(inPanel("btnIncreaseBet"))
        .asset<&Self::_minusBtn>(inPanel("btnDecreaseBet"))
        .asset<&Self::_payTablesBtn>(inPanel("btnPaytables"))
        .asset<&Self::_gambleButton>(inPanel("componentGamble"))
        .asset<&Self::_lastWinAmt>(inPanel("txtLastWinAmt"))
        .asset<&Self::_betAmt>(inPanel("txtBetAmt"))
        .asset<&Self::_linesPlaying>(inPanel("txtLine"))
        .asset<&Self::_playerXpText>(inPanel("txt_XPLevel"))
        .asset<&Self::_playerXpAmountText>(inPanel("txt_XPLevelAmt"))
        .asset<&Self::_playerNextLevelXpAmountText>(inPanel("txtNextLevel"))
        .asset<&Self::_xpMeter>(inPanel("componentMeterXP"))
        .asset<&Self::_xpAnim>(inPanel("componentXPFloat"))
        .asset<&Self::_xpAmount>({.name = "txtXPAmt", .parent = "xpAnim"})
        .asset<&Self::_betDisplay>(inPanel("containerBetControlsLeft"))
        .asset<&Self::_winColorCycle>(inPanel("winColorCycle"))
        .setUp<&Self::setUp>();
}

// The machine model must be filled by now: makeReels reads the math model and the reel
// configurations without checking that they are there.
void MachineModeView::setUp() {
    placeScenery();
    setUpPanel();
    makeLayers();
    addTickHandler(_actionQueue);
}

/// Behind everything, and in front of the symbols. What the mascot says reaches over the frame.
void MachineModeView::placeScenery() {
    // Moves pictures out of the background, so it has to come before the background is flattened.
    placeLandscape();
    _background->flatten();
    const auto container = elementAsContainer();
    container->addChildAt(*_landscape, 0);
    container->addChildAt(*_background, 1);
    // Added last, the panel lies over the frame.
    container->addChild(*_betPanel->element());
    if (!_foreground)
        return;
    _foreground->flatten();
    // Right after the symbols' container, and so just in front of it. The index is read now
    // because the children added above have moved it.
    container->addChildAt(*_foreground, container->getChildIndex(*_symbolContainer->element()) + 1);
}

void MachineModeView::placeLandscape() {
    _landscape = DisplayGlobalContext::elementFactory().createDisplayElementContainer();
    // Both pictures are looked up before either moves, since taking one out changes which child is
    // at index 0.
    const auto ofFreeSpins = _background->getChildElementByName("freespinbg");
    const auto usual = _background->getChildElementAt(0);
    _landscape->addChild(*usual);
    if (ofFreeSpins) {
        // Added after the usual picture, this one lies over it, and is seen in free spins only.
        ofFreeSpins->setVisible(_isOfFreeSpins);
        _landscape->addChild(*ofFreeSpins);
    }
    // The strips stay in the background; only whether they are seen changes.
    if (const auto strips = _background->getChildElementByName("freespinstrips"))
        strips->setVisible(_isOfFreeSpins);
    // Without life nothing in the landscape is animated, so it can be flattened. With life it must
    // stay as it is for the animation to play.
    if (!_life)
        return _landscape->flatten();
    // What falls from the sky falls behind the panel, which lies over the first picture of an outlook.
    if (const auto outlook =
            std::dynamic_pointer_cast<IDisplayElementContainer>(_isOfFreeSpins && ofFreeSpins ? ofFreeSpins : usual))
        outlook->addChildAt(*_life, 1);
    else
        _landscape->addChild(*_life);
    _life->playDisplayState("anim", {}, endless);
}

void MachineModeView::setUpPanel() {
    constexpr double coinsPerSecond = 30;
    // They have sounds of their own.
    _spinBtn->appendToNodeName("spin");
    _maxBetBtn->appendToNodeName("max_bet");
    _spinBtn->setPressEvent(SPIN_BUTTON_PRESS);
    _spinBtn->setReleaseEvent(SPIN_BUTTON_RELEASE);
    _spinBtn->setGiveUpEvent(SPIN_BUTTON_GIVEN_UP);
    _stopBtn->setPressEvent(STOP_BUTTON_HIT);
    _maxBetBtn->setClickEvent(MAX_BET_BUTTON_HIT);
    _plusBtn->setClickEvent(PLUS_BET_BUTTON_HIT);
    _minusBtn->setClickEvent(MINUS_BET_BUTTON_HIT);
    // Both buttons send the same event when refused, as it does not matter which way the bet could
    // not go.
    _plusBtn->setRefusalEvent(REFUSED_BET_HIT);
    _minusBtn->setRefusalEvent(REFUSED_BET_HIT);
    _payTablesBtn->setClickEvent(PAY_TABLES_BUTTON_HIT);
    _gambleButton->setClickEvent(GAMBLE_BUTTON_PRESS);
    // So that the first win costs no more than others.
    for (const char* state : {"win_small", "win_medium"})
        _betDisplay->setUpDisplayState(state);
    _gambleButton->elementAsContainer()->setUpDisplayState("intro");
    // Nothing can be played yet; enableBtns or enableBetBtns opens the panel.
    _spinBtn->setEnabled(false);
    _maxBetBtn->setEnabled(false);
    _stopBtn->hide();
    _gambleButton->hide();
    _lastWinAmt->setRollingSpeed(coinsPerSecond);
    _lastWinAmt->setText("");
    _betAmt->setText("");
    // The text is an amount with a plus, not the id of a text.
    _xpAmount->textElement().setTextLocalizationEnabled(false);
}

void MachineModeView::makeLayers() {
    const auto container = elementAsContainer();
    // Each layer goes in just behind the symbols' container, so a later one lies over an earlier
    // one. With the container at 5, the lines take 5 and push it to 6; the symbols take 6 and push
    // it to 7.
    const auto addLayer = [&](const char* layerName) {
        const auto layer = create<ContainerView>(layerName);
        container->addChildAt(*layer->element(), container->getChildIndex(*_symbolContainer->element()));
        addChildView(layer);
        return layer;
    };
    const auto lines = addLayer("linesContainer");
    lines->setTickable(false);
    const auto symbols = addLayer("symbolsContainer");
    // The cast throws if the layer cannot clip, which the reels need of it.
    makeReels(dynamic_cast<IClippableDisplayElementContainer&>(*symbols->element()));
    _patterns = create<PatternsManager>(*this, _model, *lines);
}

void MachineModeView::makeReels(IClippableDisplayElementContainer& symbolsLayer) {
    const auto& described = _model->description()->reels;
    _reels = getChildViewsByClass<ReelView>();
    _highlights = getChildViewsByClass<HighlightView>();
    if (_reels.size() != described.size())
        logError("layout has {} reels defined and math model has {} reels", _reels.size(), described.size());
    // Only reels that both sides know can be used: with six in the layout and five in the math
    // model, the sixth is left out. From here on an index is valid for both.
    _reels.resize(std::min(_reels.size(), described.size()));
    for (std::size_t index = 0; index < _reels.size(); ++index) {
        // What a reel's configuration leaves open comes from the default one. The number passed is
        // the index plus one, so reels count from 1.
        _reels[index]->setup(described[index],
                             getDefaultedConfig(_reelConfigs->reelConfig, described[index].id, "reel"),
                             _slotConfig->resourcesPack, static_cast<int>(index) + 1, symbolsLayer);
        _reels[index]->spinDoneSignal.add(bound<&MachineModeView::onReelAtRest>(this));
    }
    if (auto* const layer = dynamic_cast<VitrelDisplayElementContainer*>(&symbolsLayer))
        layer->sortChildrenByAtlas();
}

// ---- A spin

void MachineModeView::startSpin(std::shared_ptr<const Result> result, int anticipationIndex) {
    // Has to come first: it sets the anticipation index back to -1, and would undo the new one if
    // it came later.
    clearLastSpin();
    activateStopButtonState();
    // Lets onReelAtRest notice that another spin has begun in the meantime.
    ++_numSpins;
    _anticipationIndex = anticipationIndex;
    _reelsStopped = 0;
    // chanceOf reads the anticipation index, so that must be set by now. The result needs a
    // position for each reel.
    for (std::size_t index = 0; index < _reels.size(); ++index)
        _reels[index]->startSpin(result->reelPositions[index], chanceOf(index, *result));
    // The result is moved away here, so the reels must have been started before.
    _patterns->addWinAnimations(std::move(result));
}

ReelView::Chance MachineModeView::chanceOf(std::size_t reel, const Result& result) const {
    // With an anticipation index of 2, the reels at 0 and 1 have no chance to show, and the check
    // goes on from the reel at 2. An index of -1 means that there is nothing to wait for.
    if (_anticipationIndex == -1 || static_cast<int>(reel) < _anticipationIndex)
        return ReelView::Chance::none;
    const auto& strip = _model->description()->reels[reel].strip;
    const auto isOnReel = [&](const std::string& symbol) {
        return findIn(strip, symbol, &proto::ReelPositionDescription::symbolId) != nullptr;
    };
    // The chance needs a win with the anticipation award, and this reel's strip must have at least
    // one symbol of that win's combination. A reel that cannot bring any of them is not waited
    // for.
    const bool isChance = std::ranges::any_of(result.wins, [&](const WinningCombination& win) {
        return findIn(win.awards, CommonIdentifiers::AWARD_ANTICIPATION, &ActualAward::awardId) &&
               std::ranges::any_of(win.symbolCombination->symbols, isOnReel);
    });
    return isChance ? ReelView::Chance::bringsWhatIsMissing : ReelView::Chance::none;
}

void MachineModeView::clearLastSpin() {
    // The queue goes first, so that no waiting step of the old presentation begins after its
    // pictures and sounds have been cleared.
    _actionQueue.clearQueue();
    if (_patterns)
        _patterns->clear();
    for (const char* sound : {"Small_Win", "Medium_Win", "Great_Win", "Big_Win", "Huge_Win"})
        GameAudioViewEvents::triggerStopByName(*this, sound);
    endAnticipation();
    _gambleButton->hide();
    resetAvatar();
}

// The trigger pose is left to stand, and idle needs no change; any other pose goes back to idle.
void MachineModeView::resetAvatar() {
    if (_avatar->currentPoseName() != AVATAR_TRIGGER_STATE && _avatar->currentPoseName() != AVATAR_IDLE_STATE)
        _avatar->changePose(AVATAR_IDLE_STATE);
}

void MachineModeView::onReelAtRest(int reelNumber) {
    // Kept for the comparison below. A listener to SPIN_DONE can call startSpin, which raises the
    // number and sets the count back to 0, or it can dispose of the view.
    const std::uint64_t spin = _numSpins;
    // Counts landings, whatever their order: of five reels, the fifth to land ends the spin.
    if (++_reelsStopped == _reels.size())
        triggerEvent(SPIN_DONE);
    // Whoever hears that may have begun the next one.
    if (isDisposed() || spin != _numSpins)
        return;
    // With a start of 2 and an end of 4, the lights come on when reel 2 lands and go out when reel
    // 4 does. Once the anticipation has ended, the index is -1 and landings leave the lights
    // alone.
    if (_anticipationIndex != -1) {
        const auto number = static_cast<std::uint32_t>(reelNumber);
        if (number == _reelConfigs->anticipationReelStart)
            showAnticipation(true);
        else if (number == _reelConfigs->anticipationReelEnd)
            showAnticipation(false);
    }
    _patterns->animateSymbolsOnReelLanding(reelNumber);
}

/// The light over each reel that the player waits for. The layout numbers them like the reels; one without a number is
/// for them all.
void MachineModeView::showAnticipation(bool isShown) {
    for (const auto& highlight : _highlights) {
        const std::string name = highlight->name();
        const bool isForAll = name.find_first_of("0123456789") == std::string::npos;
        // A light named "glow3" answers to reel 3 only, and one named "glow" to any reel that is
        // anticipated.
        const auto isAwaitedBelow = [&](const auto& reel) {
            return reel->isAnticipated() && (isForAll || name.ends_with(std::to_string(reel->reelIndex())));
        };
        // A light with no anticipated reel below it is left as it is, both when showing and when
        // hiding.
        if (std::ranges::none_of(_reels, isAwaitedBelow))
            continue;
        if (isShown)
            highlight->showHighlight();
        else
            highlight->hideHighlight();
    }
    if (!isShown)
        GameAudioViewEvents::triggerStopByName(*this, "anticipation");
}

// Clears every light, whichever reel it belongs to. The index of -1 keeps later landings of this
// spin from lighting them again.
void MachineModeView::endAnticipation() {
    _anticipationIndex = -1;
    GameAudioViewEvents::triggerStopByName(*this, "anticipation");
    for (const auto& highlight : _highlights)
        highlight->clearHighlight();
}

void MachineModeView::forceStop() {
    // Before the reels are stopped, so that their landings show no anticipation.
    endAnticipation();
    for (const auto& reel : _reels)
        reel->stopSpin();
}

void MachineModeView::setAutoSpinOn(bool isOn) {
    for (const auto& reel : _reels)
        reel->setAutoSpinOn(isOn);
    // Nobody can stop free spins.
    _stopBtn->setLabelText(isOn && !_isOfFreeSpins ? "machine_auto_spin" : "");
}

// A width of 0 stands for no bar, so the width given is ignored when nothing is shifted.
void MachineModeView::handleReelShifting(bool isShifted, double barWidth) {
    _barWidth = isShifted ? barWidth : 0;
    makeRoom();
}

/// What keeps to the edges of the screen finds them from the machine's own place.
void MachineModeView::onStageResize() {
    // Without a bar makeRoom puts the machine back at scale 1 and offset 0. The base class then
    // lays out from there, and the second call moves the reels aside again for the new screen
    // size.
    const double barWidth = std::exchange(_barWidth, 0);
    makeRoom();
    Described::onStageResize();
    _barWidth = barWidth;
    makeRoom();
}

/// The reels move aside; where the screen is too narrow, they get smaller, too. All else stays where it is.
void MachineModeView::makeRoom() {
    // The width is taken from the distance between the first and last reel. With one reel there is
    // none, and the division by the count less one would be by zero.
    if (_reels.size() < 2)
        return;
    // The frame reaches a little beyond the reels.
    constexpr double frame = 0.77;
    // Around this height it gets smaller. So it still stands on the panel, and nothing there covers its corners.
    constexpr double foot = 75;
    const double first = _reels.front()->element()->x(), last = _reels.back()->element()->x();
    // Half the width of the reels with their frame. Five reels from -400 to 400 give 800 * (0.5 +
    // 0.77 / 4) = 554.
    const double half = (last - first) * (0.5 + frame / static_cast<double>(_reels.size() - 1));
    const Rect& screen = DisplayGlobalContext::screenManager().viewport();
    // Compares that half with half the room beside the bar, and never enlarges. A screen 1200 wide
    // with a bar of 200 leaves 500, and 500 / 554 gives a scale of about 0.9.
    const double scale = _barWidth > 0 ? std::min(1.0, (screen.width - _barWidth) / 2 / half) : 1;
    // Puts the left edge of the frame at the bar. If that screen begins at -600, the middle moves
    // to -600 + 200 + 500 = 100. A negative value means that there is room enough already, and the
    // machine stays at 0.
    const double x = _barWidth > 0 ? std::max(0.0, screen.x + _barWidth + half * scale) : 0;
    // A point at this height lands on 75 * scale + 75 * (1 - scale) = 75, so it does not move.
    const double y = foot * (1 - scale);
    element()->setScale(scale);
    element()->setX(x);
    element()->setY(y);
    // Both are children of the element that has just been scaled and moved. The inverse scale and
    // offset cancel that, so they stay where they were on the screen.
    for (const std::shared_ptr<IDisplayElement>& kept :
         {_betPanel->element(), std::shared_ptr<IDisplayElement>(_landscape)}) {
        kept->setScale(1 / scale);
        kept->setX(-x / scale);
        kept->setY(-y / scale);
    }
}

// The second character is the reel's number, counted from 1: "w3" gives the reel at index 2. Null
// for an id that is too short or a number without a reel; a character below '0' wraps to a huge
// number and gives null, too.
const ReelView* MachineModeView::reelOfWindow(std::string_view windowId) const {
    const std::size_t number = windowId.size() > 1 ? windowId[1] - '0' : 0;
    return number >= 1 && number <= _reels.size() ? _reels[number - 1].get() : nullptr;
}

// ---- Buttons

void MachineModeView::activateStopButtonState() {
    // An alarm still waiting from the last spin would hide the stop button in the middle of this
    // one.
    _spinButtonAlarm.stop();
    _spinBtn->hide();
    _stopBtn->show();
}

void MachineModeView::activateSpinButtonState(MaxBet maxBet) {
    // The stop button stays for the configured time before the spin button takes its place. A new
    // spin within that time stops the alarm, and the change does not happen.
    _spinButtonAlarm.set(_reelConfigs->slamStopTimeout, bound(this, [this, maxBet] {
                             if (isDisposed())
                                 return;
                             _stopBtn->hide();
                             _spinBtn->show();
                             // Otherwise these two keep the state they have, and enableBtns can
                             // open them later.
                             if (maxBet == MaxBet::enable) {
                                 _maxBetBtn->setEnabled(true);
                                 _payTablesBtn->setEnabled(true);
                             }
                         }));
}

void MachineModeView::disableBtns() {
    for (const auto& button : {_spinBtn, _maxBetBtn, _minusBtn, _plusBtn, _payTablesBtn, _gambleButton})
        button->setEnabled(false);
    // One hold is enough however often this is called, and enableBtns lets go of it with a single
    // reset.
    if (!_hudHold)
        _hudHold.emplace();
}

void MachineModeView::enableBtns(BetSteps steps) {
    enableBetBtns(steps);
    _hudHold.reset();
}

// Leaves the hold on the HUD alone, so the bet can be changed while that is still held.
void MachineModeView::enableBetBtns(BetSteps steps) {
    for (const auto& button : {_spinBtn, _gambleButton, _maxBetBtn, _payTablesBtn})
        button->setEnabled(true);
    // A step that is not possible keeps its button disabled, as at the lowest or highest bet.
    _plusBtn->setEnabled(steps.up);
    _minusBtn->setEnabled(steps.down);
}

void MachineModeView::showGambleButton() {
    _gambleButton->show();
    _gambleButton->elementAsContainer()->playDisplayState("intro");
}

// ---- What the panel tells

void MachineModeView::updateLastWinAmount(double amount) {
    // The former win may still roll, and would end between the two.
    _lastWinAmt->cancelAnimation();
    // Each win rolls up from zero, not from the amount of the win before.
    _lastWinAmt->setCurrentValue(0);
    _lastWinAmt->setNextValue(amount);
}

void MachineModeView::updatePaylinesText(std::uint32_t value) {
    _linesPlaying->textElement().setTextParameters(record({{"paylines", value}}));
}

void MachineModeView::setPlayerXpLevel(std::uint32_t level) {
    _playerXpText->setText(std::to_string(level));
}

void MachineModeView::setPlayerXpProgress(const XPModel& xp, std::uint32_t xpToNextLevel) {
    // With the meter at 0.9, a share of 0.2 can only mean a new level: the meter jumps to 0 and
    // then fills to 0.2, instead of running backwards.
    const double share = showLevelProgress(xp, xpToNextLevel, *_playerXpAmountText, *_playerNextLevelXpAmountText);
    // A new level begins at the start.
    if (share < _xpMeter->progress())
        _xpMeter->setProgress(0);
    _xpMeter->setNextValue(share);
}

void MachineModeView::playXpAnim(std::uint32_t amount) {
    // Set as a number first and then read back, so that the plus goes in front of the formatted
    // digits.
    _xpAmount->textElement().setTextWithInt(amount);
    _xpAmount->setText("+" + _xpAmount->text());
    _xpAnim->playDisplayState("anim");
}

// ---- The presentation

void MachineModeView::showPattern(const WinningCombination& win, SymbolState::Ptr state, bool showWinSymbolFrame) {
    _patterns->showPattern(win.pattern->id, std::move(state), showWinSymbolFrame);
}

void MachineModeView::hidePattern(const WinningCombination& win) {
    _patterns->hidePattern(win.pattern->id);
}

void MachineModeView::showSplat() {
    _patterns->showSplat();
}

void MachineModeView::hideSplat() {
    _patterns->hideSplat();
}

bool MachineModeView::isWildGrowing() const {
    return _patterns->isWildGrowing();
}

void MachineModeView::playBetControlsAnimation(const std::string& animation) {
    _winColorCycle->startAnimation("anim");
    // The panel goes back to idle by itself when the animation ends.
    _betDisplay->playDisplayState(animation, bound(this, [this] { _betDisplay->playDisplayState("idle"); }));
}

void MachineModeView::dispose() {
    _hudHold.reset();
    // Clearing needs the avatar, the lights and the patterns, so it comes before the base class
    // disposes. The exchange leaves null behind, so a second call skips all this, as does a view
    // that never got its patterns.
    if (_patterns) {
        clearLastSpin();
        std::exchange(_patterns, nullptr)->dispose();
    }
    Described::dispose();
}

void BasicSlotModeView::setUp() {
    avatar().setName(suiteConfig().avatarPack);
    avatar().changePose(AVATAR_IDLE_STATE);
    hostAvatar();
}

// After the base class has finished the sequence, the avatar leaves the pose it took for the spin,
// unless that is the trigger pose.
void BasicSlotModeView::onSpinSequenceDone() {
    Described::onSpinSequenceDone();
    resetAvatar();
}

} // namespace brisnel
