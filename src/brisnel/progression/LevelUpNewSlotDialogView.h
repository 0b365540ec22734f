#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/progression/UntoldLevels.h"
#include "brisnel/ui/FacebookShare.h"
#include "brisnel/ui/SlotMachineViews.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Announces the machine that a new level has unlocked. The player can go there at once, unless a bonus game is about
/// to begin.
class LevelUpNewSlotDialogView : public Described<LevelUpNewSlotDialogView, UIDialogView> {
public:
    static inline const EventType CLOSE = "LevelUpNewSlotDialogEvents_CLOSE";
    /// The data of both has the machine as `slotId`.
    static inline const EventType PLAY = "LevelUpNewSlotDialogEvents_PLAY";
    static inline const EventType SHARE = "LevelUpNewSlotDialogEvents_SHARE";

    enum class PlayButton { shown, hidden };

    LevelUpNewSlotDialogView(const std::string& suiteId, std::string slotId, PlayButton playButton);

    static void describe(Description<LevelUpNewSlotDialogView>& dialog) {
        using Self = LevelUpNewSlotDialogView;
        dialog.asset("element", {"popupsLevelUp", "PanelNewSlot"})
            .assets<&Self::_btnContinue, &Self::_btnPlay, &Self::_btnShare, &Self::_anchorGameIcon>();
    }

    const std::string& slotId() const { return _slotId; }
    const std::shared_ptr<UIButton>& shareButton() const { return _btnShare; }

protected:
    void onInitialize() override;

private:
    std::string _slotId;
    PlayButton _playButtonState;
    std::shared_ptr<SlotMachineEntryView> _icon;
    std::shared_ptr<UIButton> _btnContinue;
    std::shared_ptr<UIButton> _btnPlay;
    std::shared_ptr<UIButton> _btnShare;
    std::shared_ptr<AnchorView> _anchorGameIcon;
};

class LevelUpNewSlotMediator : public Described<LevelUpNewSlotMediator, ViewMediator<LevelUpNewSlotDialogView>> {
public:
    void onRegister() override;

private:
    void onOpenedInFront();
    void onPlay();

    std::shared_ptr<FacebookShare> _share;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<UntoldLevels> _untold;
    bool _wasSeen = false;
};

/// Looks for the machines that were unlocked on the way to a level.
class LevelUpCheckNewSlotCommand : public CommandOn<LevelUpCheckNewSlotCommand, ShowNewMachines> {
public:
    void execute(const ShowNewMachines& levelUp) override;

private:
    Shared<BrisnelConfigModel> _catalogue;
    Shared<PlayerStatsModel> _stats;
    Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
