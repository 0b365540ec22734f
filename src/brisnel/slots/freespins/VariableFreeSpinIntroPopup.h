#pragma once

#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/BonusModeStateData.h"
#include "brisnel/slots/freespins/FreeSpinPopups.h"
#include "brisnel/ui/AvatarView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Draws two dice, whose sum is the number of free spins.
void rollDice(FreeSpinModeTypeData& freeSpins);

/// Two dice say how many free spins there are. They are thrown and saved already when the dialog opens, and roll until
/// the player stops them. Then the player takes them, or pays for other ones. Once a free spin has been played, they
/// stay as they are, and the dialog says how many are left.
class VariableFreeSpinIntroPopup : public Described<VariableFreeSpinIntroPopup, FreeSpinPopup> {
public:
    static inline const EventType ROLL_BUTTON_HIT = "VariableFreeSpinIntroPopup_RollButtonHit";
    static inline const EventType REROLL_BUTTON_HIT = "VariableFreeSpinIntroPopup_RerollButtonHit";
    static inline const EventType GO_BUTTON_HIT = "VariableFreeSpinIntroPopup_GoButtonHit";
    static constexpr std::uint32_t DIAMOND_COST_TO_REROLL = 2;

    VariableFreeSpinIntroPopup(const std::string& bonusPanelsPack, std::shared_ptr<BonusModeStateData> state);

    static void describe(Description<VariableFreeSpinIntroPopup>& popup);

    /// The state that the free spins begin with. It has the dice.
    BonusModeStateData& state() const { return *_state; }

    void transitionIn(Callback<void()> callback) override;
    /// The dice come to rest.
    void finishRoll();
    /// They roll again, for what the state says now.
    void rollAgain();
    /// Lets the free spins begin.
    void go();

protected:
    void onInitialize() override;

private:
    void roll();
    void startDice();
    void offerChoice();
    void disableChoice();

    std::shared_ptr<BonusModeStateData> _state;
    bool _isNewRoll;
    Callback<void()> _goOn;
    std::shared_ptr<UIButton> _rollButton;
    std::shared_ptr<UIButton> _rerollButton;
    std::shared_ptr<UIButton> _goButton;
    std::shared_ptr<ITextDisplayElement> _labelSpinsWon;
    std::shared_ptr<AnchorView> _anchorA;
    std::shared_ptr<AnchorView> _anchorB;
    std::shared_ptr<AssetReference> _dieSymbol;
    std::shared_ptr<AvatarView> _die1;
    std::shared_ptr<AvatarView> _die2;
};

class VariableFreeSpinIntroMediator
    : public Described<VariableFreeSpinIntroMediator, ViewMediator<VariableFreeSpinIntroPopup>> {
public:
    void onRegister() override;

private:
    void onRoll();
    void onReroll();

    Shared<BasePlayerModel> _wallet;
};

} // namespace brisnel
