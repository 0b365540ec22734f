#pragma once

#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/view/UIDialogViewManager.h"

namespace sorbel {

/// What fills the main window: its content, above that its controls, and above those its own dialogs. It is announced
/// when all of these are initialised, so that a screen is never seen half loaded. When one of them fails, so does the
/// screen.
///
/// While a dialog of the screen is open, the content and the controls stand still.
class ScreenView : public Described<ScreenView, LayerView, IPauseHandler> {
public:
    explicit ScreenView(std::string name, std::shared_ptr<ScreenLayerView> contentLayer = nullptr,
                        std::shared_ptr<ScreenLayerView> uiLayer = nullptr);

    ~ScreenView() override;

    void dispose() override;
    void onTick(std::uint32_t deltaMs) override;

    ScreenLayerView& contentLayer() const { return *_contentLayer; }
    ScreenLayerView& uiLayer() const { return *_uiLayer; }
    UIDialogViewManager& dialogManager() const { return *_dialogManager; }

    /// "ScreenView_pause" and "ScreenView_resume" set it, too. A screen with a visible dialog doesn't go on.
    bool isPaused() const override { return _isPaused; }
    void setPaused(bool isPaused) override;

protected:
    void onCreated() override;
    void onInitialize() override;

    /// Each may refuse.
    virtual bool pause() { return true; }
    virtual bool resume() { return true; }

private:
    void onLayerInitialized();
    void onDialogsChanged(IDataEvent& event);

    std::shared_ptr<ScreenLayerView> _contentLayer;
    std::shared_ptr<ScreenLayerView> _uiLayer;
    std::shared_ptr<UIDialogViewManager> _dialogManager;
    int _layersToInitialize = 3;
    bool _isPaused = false;
};

} // namespace sorbel
