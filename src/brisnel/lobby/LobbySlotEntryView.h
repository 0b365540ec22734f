#pragma once

#include "brisnel/common/model/SlotModel.h"
#include "brisnel/ui/AvatarView.h"
#include "brisnel/ui/SlotMachineViews.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A machine on the board of its suite: the way into it, or a lock. The newest one has the mascot on it.
class LobbySlotEntryView : public Described<LobbySlotEntryView, SlotMachineWidget> {
public:
    /// The data of both has the machine as `slotId`.
    static inline const EventType LOBBY_GAME_BUTTON_PRESS = "LobbySlotEntryView_GameButtonPress";
    static inline const EventType LOBBY_SLOT_INFO_BUTTON_PRESS = "LobbySlotEntryView_InfoButtonPress";

    explicit LobbySlotEntryView(std::shared_ptr<const SlotModel> model);

    static void describe(Description<LobbySlotEntryView>& entry) {
        using Self = LobbySlotEntryView;
        entry
            .assets<&Self::_componentHitArea, &Self::_btnInfo, &Self::_anchorGameWidgetOn, &Self::_animLock,
                    &Self::_animLockFB, &Self::_componentGameBackerAnim>()
            .extras<&Self::_lockedArea, &Self::_lockedHint>()
            .asset<&Self::_opensAt>({.name = "txtOpensAt", .parent = "lockedHint", .isExtra = true})
            .asset<&Self::_level>({.name = "txtLevel", .parent = "animLock", .isExtra = true});
    }

    const SlotModel& model() const { return *_model; }

    /// Whether the player has reached its level, and has seen the stars on the way to it light up.
    bool isOpen() const { return _model->isUnlocked() && _model->isStarsProgressComplete(); }
    /// Locks the machine unless it is open.
    void updateSlotState();
    /// Opens the lock before the player's eyes, and then calls back.
    void playLockAnimation(Callback<void()> onOpen);

    /// Has the mascot arrive here, and then calls back. Does nothing when it is here already.
    void setAvatar(const std::shared_ptr<AvatarView>& avatar, Callback<void()> onArrived = {});
    /// The mascot leaves, if it is here.
    void playAvatarDuckingAnimation();

protected:
    void onInitialize() override;

private:
    std::shared_ptr<AvatarView> avatar() const;
    void sinkWhilePressed(UIButton& button);
    void tellWhenItOpens();

    std::shared_ptr<const SlotModel> _model;
    std::shared_ptr<UIButton> _componentHitArea;
    /// In place of the way in, with a veil over the picture, for who wants to know when it opens. The hint tells it.
    std::shared_ptr<UIButton> _lockedArea;
    std::shared_ptr<IDisplayElementContainer> _lockedHint;
    std::shared_ptr<ITextDisplayElement> _opensAt;
    std::shared_ptr<UIButton> _btnInfo;
    std::shared_ptr<AnchorView> _anchorGameWidgetOn;
    std::shared_ptr<IDisplayElementContainer> _animLock;
    std::shared_ptr<ITextDisplayElement> _level;
    std::shared_ptr<IAnimatedDisplayElement> _animLockFB;
    std::shared_ptr<IDisplayElementContainer> _componentGameBackerAnim;
};

} // namespace brisnel
