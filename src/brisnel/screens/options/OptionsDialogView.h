#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "brisnel/ui/SlotsSlider.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The menu of the game: the volume, the way back to the lobby, and the ways to settings, help and legal texts. Other
/// features add buttons by a word in its layout.
class OptionsDialogView : public Described<OptionsDialogView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    static inline const EventType CLOSE_BUTTON_HIT = "OptionsDialogView_CloseButtonHit";
    static inline const EventType RETURN_BUTTON_HIT = "OptionsDialogView_ReturnButtonHit";
    /// The data has the `value`, from 0 to 100.
    static inline const EventType MUSIC_VALUE_CHANGED = SlotsSlider::newValueOf("musicSlider");

    OptionsDialogView() : Described(nullptr, "OptionsDialogView") {}

    static void describe(Description<OptionsDialogView>& dialog) {
        using Self = OptionsDialogView;
        dialog.asset("element", {"options", "PanelOptions"})
            .assets<&Self::_btnClose, &Self::_btnReturn, &Self::_anchorMusic>()
            .extras<&Self::_iconSound>();
    }

    void showVolume(double volume) { _musicSlider->setValue(volume * SlotsSlider::MAX_VALUE); }
    void showSound(bool isOn) { _iconSound->setVisible(isOn); }
    /// It is the biggest button only for those whom it leads somewhere.
    void enableReturnToLobbyButton(bool isEnabled);
    void onBackKey() override { triggerEvent(CLOSE_BUTTON_HIT); }

protected:
    void onInitialize() override;

private:
    TopHUDHold _hudHold;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnReturn;
    std::shared_ptr<IDisplayElement> _iconSound;
    std::shared_ptr<AnchorView> _anchorMusic;
    std::shared_ptr<SlotsSlider> _musicSlider;
};

class OptionsDialogMediator : public Described<OptionsDialogMediator, ViewMediator<OptionsDialogView>> {
public:
    void onRegister() override;
    void onRemove() override { _options->saveConfig(); }

private:
    void setVolume(const IDataEvent& event);
    void followScreen(const EnableReturnToLobby& button);
    void close();
    void returnToLobby();
    void submit(const char* event);

    Shared<OptionsModel> _options;
    Shared<AudioEngine> _audio;
    Shared<AnalyticsService> _analytics;
    Shared<ScreenNavigationContext> _navigation;
};

} // namespace brisnel
