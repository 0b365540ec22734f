#pragma once

#include "brisnel/ui/AvatarView.h"

namespace brisnel {

/// What the mascot does in the rain of money: on its way to the cloud that was picked, and when that shows what it has.
class RainingMoneyMrQuandrelController : public Described<RainingMoneyMrQuandrelController, Object> {
public:
    enum class Face { left, right };

    explicit RainingMoneyMrQuandrelController(std::shared_ptr<AvatarView> mascot) : _mascot(std::move(mascot)) {}

    void setFace(Face face);

    // The ways to a cloud.
    void standThereIdly();
    void doHalfStep();
    void startRun();
    /// The mascot is below the cloud, and looks up. It calls back once it has.
    void handleReachedDestination(Callback<void()> onReadyForReveal);

    /// What the mascot has picked it is glad of, or not, until it picks again.
    void handleRevealAnimations(bool isHappy);
    void doIdle();
    void handleNextRoundAnimations();

private:
    enum class Travel { alreadyThere, halfStep, running };

    std::shared_ptr<AvatarView> _mascot;
    Travel _travel = Travel::alreadyThere;
    bool _isHappy = false;
};

} // namespace brisnel
