#pragma once

#include "brisnel/agegate/AgeGateDialogs.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/TermOfServiceAcceptanceSetting.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "proto/AgeCheckConfig.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Asks what has to be known before the first machine: whether the player accepts the terms, and is old enough. Each
/// time that the player comes to a lobby it looks what is missing, and asks for one thing after the other.
class AgeGate : public Described<AgeGate, Object> {
public:
    AgeGate();

private:
    void loadConfig();
    void look();
    void askNext();
    void askForTerms();
    void askForAge();
    void judge(int age);
    void tellOfDecline();
    void admit();

    bool isOldEnough() const;
    /// Whoever was too young can't try another age at once. 0 for who can.
    double lockedMs() const;
    bool isPlayerHere() const;
    void open(std::shared_ptr<GateDialogView> dialog, Callback<void()> onClosed);

    /// Of the last look at it. Until it can be had, everybody is asked.
    proto::AgeCheckConfig _config{.minimumAge = 18, .checkMinutesDelta = 60, .simpleGateDisabled = true};
    /// The one that the player has to answer first.
    std::shared_ptr<GateDialogView> _open;
    /// Where the player has left the slider.
    PlayersOwn<int> _chosenAge;
    PlayersOwn<bool> _hasAnswered;
    /// Nothing else asks before the player is admitted.
    std::optional<DialogQueue::Hold> _hold;

    Shared<Bus> _bus;
    Shared<MainViewManager> _views;
    Shared<ConfigService> _configs;
    Shared<PlayerStatsModel> _player;
    Shared<SaveDeltaHelper> _changes;
    Shared<TermOfServiceAcceptanceSetting> _terms;
    Shared<PlayerAdmission> _admission;
    Shared<AuthService> _session;
};

} // namespace brisnel
