#pragma once

#include "brisnel/slots/freespins/FreeSpinModeView.h"
#include "brisnel/slots/freespins/FreeSpinStateLogic.h"
#include "brisnel/slots/spin/BasicSlotModeMediator.h"

namespace brisnel {

/// The spin loop of a machine's free spins. They cost nothing, follow each other by themselves, and lead back to the
/// machine. Each is saved with what it has won.
class FreeSpinModeMediator : public platform::Described<FreeSpinModeMediator, BasicSlotModeMediator> {
public:
    explicit FreeSpinModeMediator(std::shared_ptr<FreeSpinModeView> view);

    void onRegister() override;

protected:
    /// Nothing but their end stops them.
    void cancelAutoSpin() override {}
    /// They are played for the bet that has won them.
    void forceAcceptableBetLevel() override {}
    bool applySpinCost() override;
    void onSpinDone() override;
    void onCoinAward() override {}
    void sendSpinChange() override;
    void onSpinSequenceDone() override;

    bool isTransitioningToBonusMode() const override { return false; }
    void onFreeSpinsAwarded(const sorbel::IDataEvent&) override {}

    void checkCancelAutoSpinForTournaments() override {}
    void checkForUnclaimedTournamentWins() override {}

private:
    FreeSpinModeMediator(FreeSpinModeView& view, std::shared_ptr<FreeSpinStateLogic> counts);

    void begin();
    void end();
    FreeSpinModeView& freeSpinView() const { return static_cast<FreeSpinModeView&>(view()); }

    std::shared_ptr<FreeSpinStateLogic> _counts;
};

} // namespace brisnel
