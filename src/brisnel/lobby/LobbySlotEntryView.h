#pragma once

#include "brisnel/common/model/SlotModel.h"
#include "brisnel/ui/AvatarView.h"
#include "brisnel/ui/SlotMachineViews.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A machine on the board of its suite: the way into it, or a lock. The newest one has the mascot on it.
class LobbySlotEntryView : public platform::Described<LobbySlotEntryView, SlotMachineWidget> {
public:
    /// The data of both has the machine as `slotId`.
    static inline const platform::EventType LOBBY_GAME_BUTTON_PRESS = "LobbySlotEntryView_GameButtonPress";
    static inline const platform::EventType LOBBY_SLOT_INFO_BUTTON_PRESS = "LobbySlotEntryView_InfoButtonPress";

    explicit LobbySlotEntryView(std::shared_ptr<const SlotModel> model);

    static void describe(platform::Description<LobbySlotEntryView>& entry) {
        using Self = LobbySlotEntryView;
        entry.asset<&Self::_playButton>({.name = "componentHitArea"})
            .asset<&Self::_lockedButton>({.name = "lockedArea"})
            .asset<&Self::_lockedHint>({.name = "lockedHint"})
            .asset<&Self::_infoButton>({.name = "btnInfo"})
            .asset<&Self::_coloredIconPlace>({.name = "anchorGameWidgetOn"})
            .asset<&Self::_lock>({.name = "animLock"})
            .asset<&Self::_lockSparks>({.name = "animLockFB"})
            .asset<&Self::_flash>({.name = "componentGameBackerAnim"});
    }

    const SlotModel& model() const { return *_model; }

    /// Locks the machine until all stars on the way to it are lit.
    void updateSlotState();
    /// Opens the lock before the player's eyes, and then calls back.
    void playLockAnimation(platform::Callback<void()> onOpen);

    /// Has the mascot arrive here, and then calls back. Does nothing when it is here already.
    void setAvatar(const std::shared_ptr<AvatarView>& avatar, platform::Callback<void()> onArrived = {});
    /// The mascot leaves, if it is here.
    void playAvatarDuckingAnimation();

protected:
    void onInitialize() override;

private:
    std::shared_ptr<AvatarView> avatar() const;
    void sinkWhilePressed(sorbel::UIButton& button);
    void tellWhenItOpens();

    std::shared_ptr<const SlotModel> _model;
    std::shared_ptr<sorbel::UIButton> _playButton;
    /// In place of the way in, for who wants to know when it opens.
    std::shared_ptr<sorbel::UIButton> _lockedButton;
    std::shared_ptr<sorbel::IDisplayElementContainer> _lockedHint;
    std::shared_ptr<sorbel::UIButton> _infoButton;
    /// Below the grey icon of a locked machine.
    std::shared_ptr<sorbel::AnchorView> _coloredIconPlace;
    std::shared_ptr<sorbel::IDisplayElementContainer> _lock;
    std::shared_ptr<sorbel::IAnimatedDisplayElement> _lockSparks;
    std::shared_ptr<sorbel::IDisplayElementContainer> _flash;
};

} // namespace brisnel
