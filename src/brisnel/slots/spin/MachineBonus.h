#pragma once

#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// The bonus games of a machine. What a spin has won is saved together with it, and begins when the player has seen
/// how it was won. It stays until it has begun: when its screen can't be opened, the next tap on the spin button tries
/// again. Whoever leaves one in the middle goes on with it here.
class MachineBonus : public Described<MachineBonus, Object> {
public:
    explicit MachineBonus(const MachineModeView& view);

    /// None begins now, so that the machine goes on.
    Signal<> putOff;

    /// From the spin that wins one until it begins.
    bool isPending() const { return _pending != nullptr; }
    /// Takes up what a spin has won, if anything.
    void expect(const AwardSummary& awards);
    void save();

    /// When the presentation has come to them. Its event says which and how many.
    void beginFreeSpins(const IDataEvent& event);
    /// Does nothing when another bonus, or none, is pending.
    void beginPickerGame();
    /// Lets the player put the last win at stake.
    void gamble();

    /// Takes up the one that the player has left, or that was put off. False when there is none.
    bool takeUp();
    void resume();
    /// Of the one that is pending.
    std::uint32_t betLevel() const { return _pending->betLevel; }

protected:
    void onCreated() override;

private:
    BonusRequest requestFor(const BonusModeStateData& bonus) const;
    template <class Begin>
    void begin(BonusRequest request);
    void putOffPending();
    void giveUp();
    void clearSpentFreeSpins();

    const proto::SlotConfig& _config;
    std::string _suiteId;
    std::shared_ptr<SlotModel> _slot;
    std::shared_ptr<BonusModeStateData> _pending;
    /// The one that the machine has can't be played, whatever the player does. The next visit tries again.
    bool _isGivenUp = false;
    Shared<MachineModeModel> _machine;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<Bus> _bus;
};

} // namespace brisnel
