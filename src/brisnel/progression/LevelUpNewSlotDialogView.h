#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/ui/FacebookShare.h"
#include "brisnel/ui/SlotMachineViews.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Announces the machine that a new level has unlocked. The player can go there at once, unless a bonus game is about
/// to begin.
class LevelUpNewSlotDialogView : public platform::Described<LevelUpNewSlotDialogView, sorbel::UIDialogView> {
public:
    static inline const platform::EventType CLOSE = "LevelUpNewSlotDialogEvents_CLOSE";
    /// The data of both has the machine as `slotId`.
    static inline const platform::EventType PLAY = "LevelUpNewSlotDialogEvents_PLAY";
    static inline const platform::EventType SHARE = "LevelUpNewSlotDialogEvents_SHARE";

    enum class PlayButton { shown, hidden };

    LevelUpNewSlotDialogView(const std::string& suiteId, std::string slotId, PlayButton playButton);

    static void describe(platform::Description<LevelUpNewSlotDialogView>& dialog) {
        using Self = LevelUpNewSlotDialogView;
        dialog.asset("element", {"popupsLevelUp", "PanelNewSlot"})
            .assets<&Self::_btnContinue, &Self::_btnPlay, &Self::_btnShare, &Self::_anchorGameIcon>();
    }

    const std::string& slotId() const { return _slotId; }
    const std::shared_ptr<sorbel::UIButton>& shareButton() const { return _btnShare; }

protected:
    void onInitialize() override;

private:
    std::string _slotId;
    PlayButton _playButtonState;
    std::shared_ptr<SlotMachineEntryView> _icon;
    std::shared_ptr<sorbel::UIButton> _btnContinue;
    std::shared_ptr<sorbel::UIButton> _btnPlay;
    std::shared_ptr<sorbel::UIButton> _btnShare;
    std::shared_ptr<sorbel::AnchorView> _anchorGameIcon;
};

class LevelUpNewSlotMediator
    : public platform::Described<LevelUpNewSlotMediator, sorbel::ViewMediator<LevelUpNewSlotDialogView>> {
public:
    void onRegister() override;

private:
    void onOpenedInFront();
    void onPlay();
    void onShare();

    std::shared_ptr<FacebookShare> _share;
    bool _wasSeen = false;
};

/// Looks for the machine that is unlocked at exactly this level.
class LevelUpCheckNewSlotCommand : public platform::CommandOn<LevelUpCheckNewSlotCommand, ShowNewMachine> {
public:
    void execute(const ShowNewMachine& levelUp) override;

private:
    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
