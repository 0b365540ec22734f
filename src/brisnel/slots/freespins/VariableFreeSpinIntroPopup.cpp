/*
 * Lets two dice decide the number of free spins and leads the player through roll, reroll and go.
 * The result stands in the shared bonus state before the animation shows it; the popup only reads
 * it. transitionIn starts the looping dice and leads to roll, finishRoll lands them, and
 * offerChoice opens the buttons. The mediator turns button events into these calls and draws new
 * dice for a reroll. If a free spin has been played already, the same path runs without waiting
 * for a roll and offers no reroll.
 */
#include "brisnel/slots/freespins/VariableFreeSpinIntroPopup.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace brisnel {
namespace {

constexpr const char* rollingMusic = "Music_freespins_loop";

FreeSpinModeTypeData& freeSpinsOf(BonusModeStateData& state) {
    return std::get<FreeSpinModeTypeData>(state.data);
}

} // namespace

void rollDice(FreeSpinModeTypeData& freeSpins) {
    freeSpins.die1Result = RandomNumberGeneratorUtil::getRandomIntInRange(1, 6);
    freeSpins.die2Result = RandomNumberGeneratorUtil::getRandomIntInRange(1, 6);
    // The sum replaces the spins left, so this may run only before the first free spin is played.
    // Dice of 4 and 3 give 7.
    freeSpins.remainingSpins = freeSpins.die1Result + freeSpins.die2Result;
}

// Whether this is a new roll is decided once, from the spins played so far. It is read through
// _state, which is declared first and already holds the pointer, since the parameter has been
// moved from.
VariableFreeSpinIntroPopup::VariableFreeSpinIntroPopup(const std::string& bonusPanelsPack,
                                                       std::shared_ptr<BonusModeStateData> state)
    : Described(bonusPanelsPack, "PositionFreespinsIntro"), _state(std::move(state)),
      _isNewRoll(freeSpinsOf(*_state).playedSpins == 0),
      _dieSymbol(create<AssetReference>(bonusPanelsPack, "_MovieClips_Dice")) {}

void VariableFreeSpinIntroPopup::describe(Description<VariableFreeSpinIntroPopup>& popup) {
    using Self = VariableFreeSpinIntroPopup;
    popup.assets<&Self::_labelSpinsWon, &Self::_anchorA, &Self::_anchorB>()
        .asset<&Self::_rollButton>({.name = "btn_shoot"})
        .asset<&Self::_rerollButton>({.name = "btn_reroll"})
        .asset<&Self::_goButton>({.name = "btn_go"})
        .property<&Self::_dieSymbol>("dieSymbol")
        .asset<&Self::_die1>({.reference = "dieSymbol", .isAddedByHand = true})
        .asset<&Self::_die2>({.reference = "dieSymbol", .isAddedByHand = true});
}

void VariableFreeSpinIntroPopup::onInitialize() {
    for (const char* state : {"outro_roll", "intro_reroll", "outro_reroll"})
        elementAsContainer()->setUpDisplayState(state);
    _rollButton->setClickEvent(ROLL_BUTTON_HIT);
    _rerollButton->setClickEvent(REROLL_BUTTON_HIT);
    _goButton->setClickEvent(GO_BUTTON_HIT);
    // The button stays off until the intro has played and roll turns it on, so the dice can't be
    // stopped too early.
    _rollButton->setEnabled(false);
    disableChoice();
    if (TextView* const label = _rerollButton->label())
        label->textElement().setTextWithParameters("btn_Reroll", record({{"cost", DIAMOND_COST_TO_REROLL}}));
    _anchorA->setView(_die1);
    _anchorB->setView(_die2);
}

void VariableFreeSpinIntroPopup::transitionIn(Callback<void()> callback) {
    // Kept until the player chooses to go, not called when the intro ends.
    _goOn = std::move(callback);
    if (!_isNewRoll)
        _rollButton->hide();
    startDice();
    greet();
    play("intro", bound<&VariableFreeSpinIntroPopup::roll>(this));
}

void VariableFreeSpinIntroPopup::startDice() {
    _die1->changePose("FlipBk_DiceRoll_LoopA", "anim");
    _die2->changePose("FlipBk_DiceRoll_LoopB", "anim");
}

void VariableFreeSpinIntroPopup::roll() {
    elementAsContainer()->playDisplayState("roll");
    // A new roll waits here for the player's press. Otherwise the dice land at once on their old
    // faces.
    if (_isNewRoll)
        _rollButton->setEnabled(true);
    else
        finishRoll();
}

void VariableFreeSpinIntroPopup::finishRoll() {
    const FreeSpinModeTypeData& freeSpins = freeSpinsOf(*_state);
    const auto land = [](AvatarView& die, std::uint32_t face, const char* which) {
        const std::string pose = "FlipBk_DiceRoll_Outro" + std::to_string(face) + which;
        die.changePose(pose, "anim", once);
        die.nextPose(pose, "rest", once);
    };
    triggerNodeEvent("freespins_celebration", "freespins_dice");
    _rollButton->setEnabled(false);
    // This is the count left, not the sum of the dice: after dice of 4 and 3 and two spins played
    // without a retrigger, it shows 5.
    _labelSpinsWon->setTextWithInt(freeSpins.remainingSpins);
    elementAsContainer()->playDisplayState("outro_roll");
    // Only the first die is listened to, so the choice is offered once and not once per die. The
    // handler is set before land starts the pose whose end it waits for.
    _die1->animationComplete.addOnce(bound<&VariableFreeSpinIntroPopup::offerChoice>(this));
    // Face 4 of the first die gives the pose FlipBk_DiceRoll_Outro4A.
    land(*_die1, freeSpins.die1Result, "A");
    land(*_die2, freeSpins.die2Result, "B");
}

void VariableFreeSpinIntroPopup::offerChoice() {
    // It was silent while the dice fell.
    GameAudioViewEvents::triggerPlayMusic(*this, rollingMusic);
    elementAsContainer()->playDisplayState("intro_reroll");
    _rerollButton->setEnabled(_isNewRoll);
    _goButton->setEnabled(true);
}

void VariableFreeSpinIntroPopup::disableChoice() {
    _rerollButton->setEnabled(false);
    _goButton->setEnabled(false);
}

void VariableFreeSpinIntroPopup::rollAgain() {
    disableChoice();
    startDice();
    // The state must hold the new dice before this is called, because roll leads to finishRoll,
    // which reads the faces from there.
    play("outro_reroll", bound<&VariableFreeSpinIntroPopup::roll>(this));
}

void VariableFreeSpinIntroPopup::go() {
    disableChoice();
    // Taking the callback out leaves _goOn empty, so a second call can't begin the free spins
    // twice.
    if (const auto goOn = std::exchange(_goOn, {}))
        goOn();
}

void VariableFreeSpinIntroMediator::onRegister() {
    using Self = VariableFreeSpinIntroMediator;
    view().bindEvent(VariableFreeSpinIntroPopup::ROLL_BUTTON_HIT, bound<&Self::onRoll>(this));
    view().bindEvent(VariableFreeSpinIntroPopup::REROLL_BUTTON_HIT, bound<&Self::onReroll>(this));
    view().bindEvent(VariableFreeSpinIntroPopup::GO_BUTTON_HIT, bound<&VariableFreeSpinIntroPopup::go>(&view()));
    GameAudioViewEvents::triggerPlayMusic(view(), rollingMusic);
}

void VariableFreeSpinIntroMediator::onRoll() {
    // The music stops while the dice land; offerChoice starts it again.
    GameAudioViewEvents::triggerStopMusic(view());
    view().finishRoll();
}

/// The new dice are paid for and saved before anybody sees them.
void VariableFreeSpinIntroMediator::onReroll() {
    constexpr std::uint32_t cost = VariableFreeSpinIntroPopup::DIAMOND_COST_TO_REROLL;
    // If this fails, the old dice stay in the state and the choice stays open.
    if (!_wallet->ensure(CommonIdentifiers::AWARD_DIAMONDS, cost))
        return;
    // This is the same object that the popup reads, so rollAgain needs no values passed to it.
    FreeSpinModeTypeData& freeSpins = freeSpinsOf(view().state());
    rollDice(freeSpins);
    bus().tell(BonusDiceRoll{{.modeId = view().state().modeId,
                              .dieResult_1 = freeSpins.die1Result,
                              .dieResult_2 = freeSpins.die2Result,
                              .diamondCost = cost}});
    view().rollAgain();
}

} // namespace brisnel
