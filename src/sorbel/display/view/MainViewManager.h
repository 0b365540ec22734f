#pragma once

#include "sorbel/display/view/ScreenView.h"

namespace sorbel {

/// The layers of the application. From the bottom to the top: the current screen, the controls that stay over all
/// screens, the dialogs, the error dialogs, and the loading screen.
///
/// While one of the dialogs is open, the screen stands still; an error dialog leaves it running.
class MainViewManager : public Described<MainViewManager, ViewManager> {
public:
    MainViewManager();

    UIDialogViewManager& dialogManager() const { return *_dialogManager; }
    UIDialogViewManager& errorDialogManager() const { return *_errorDialogManager; }
    /// From now on they also lie over the loading screen, as one has to that offers a way out of waiting.
    void bringErrorDialogsToFront();

    void addUIView(std::shared_ptr<UIView> view) { _uiLayer->addChildView(std::move(view)); }
    void removeUIView(UIView& view) { _uiLayer->removeChildView(view); }
    std::shared_ptr<UIView> getUIViewByName(std::string_view name) const;

    const std::shared_ptr<ScreenView>& currentScreenView() const { return _currentScreenView; }
    /// The dialogs of the current screen; none while there is no screen.
    UIDialogViewManager* currentScreenDialogManager() const;
    /// Whoever shows something over the game asks this first. When the first dialog of any stack has come, or the last
    /// has gone, the rootView() hears it.
    bool hasDialog() const;
    /// Events from every screen can be bound here.
    View& screenRoot() const { return *_screenRoot; }

    /// Shows the loading screen, and disposes of the current one.
    void exitCurrentScreen();
    /// Puts a screen over the current one.
    void addScreen(std::shared_ptr<ScreenView> screen) { _screenRoot->addChildView(std::move(screen)); }
    /// Makes a screen that was added the current one. The former goes, and so does the loading screen.
    void enterScreen(std::shared_ptr<ScreenView> screen);

    const std::shared_ptr<ScreenLayerView>& loadingScreen() const { return _loadingScreen; }
    void setLoadingScreen(std::shared_ptr<ScreenLayerView> loadingScreen);

private:
    void onDialogsChanged(IDataEvent& event);
    void updateScreen();

    std::shared_ptr<LayerView> _screenRoot;
    std::shared_ptr<ScreenLayerView> _uiLayer;
    std::shared_ptr<UIDialogViewManager> _dialogManager;
    std::shared_ptr<UIDialogViewManager> _errorDialogManager;
    std::shared_ptr<ScreenLayerView> _loadingScreen;
    std::shared_ptr<ScreenView> _currentScreenView;
};

} // namespace sorbel
