/*
 * Keeps the layers of the application in step with the dialogs and with the change of screens.
 * Events from the dialog stack lead to updateScreen(), which reads the stack's state afresh; the
 * error dialogs have no such bindings and so don't stop the screen. A change of screens runs
 * through exitCurrentScreen(), addScreen() and enterScreen(), in this order.
 */
#include "sorbel/display/view/MainViewManager.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

MainViewManager::MainViewManager()
    : Described(create<MainRootView>("MainViewManager")), _screenRoot(create<LayerView>()),
      _uiLayer(create<ScreenLayerView>("main_ui")), _dialogManager(create<UIDialogViewManager>()),
      _errorDialogManager(create<UIDialogViewManager>()) {
    rootView()->addChildView(_screenRoot);
    rootView()->addChildView(_uiLayer);
    rootView()->addChildView(_dialogManager->rootView());
    rootView()->addChildView(_errorDialogManager->rootView());
    View& dialogs = *_dialogManager->rootView();
    dialogs.bindEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT, bound<&MainViewManager::onDialogsChanged>(this));
    dialogs.bindEvent(UIViewEvents::DIALOG_ARRIVED, bound<&MainViewManager::onDialogsChanged>(this));
    dialogs.bindEvent(UIViewEvents::DIALOG_CLOSED, bound<&MainViewManager::onDialogsChanged>(this));
    // Also when the last one was taken out without having been closed.
    dialogs.bindEvent(UIDialogViewManager::EVENT_LAST_DIALOG_CLOSED, bound<&MainViewManager::updateScreen>(this));
}

void MainViewManager::onDialogsChanged(IDataEvent& event) {
    event.stopPropagation();
    updateScreen();
}

// Hiding and standing still are separate: behind a dialog that doesn't cover the screen, the
// layers stay visible while the screen is set not to tick. _uiLayer is hidden along with the
// screen, but its ticking isn't changed.
void MainViewManager::updateScreen() {
    const bool isSeen = !_dialogManager->coversScreen();
    _screenRoot->element()->setVisible(isSeen);
    _uiLayer->element()->setVisible(isSeen);
    _screenRoot->setTickable(_dialogManager->numDialogs() == 0);
}

std::shared_ptr<UIView> MainViewManager::getUIViewByName(std::string_view name) const {
    // Null also when the child of that name is no UIView.
    return std::dynamic_pointer_cast<UIView>(_uiLayer->getChildViewByName(name));
}

UIDialogViewManager* MainViewManager::currentScreenDialogManager() const {
    return _currentScreenView ? &_currentScreenView->dialogManager() : nullptr;
}

bool MainViewManager::hasDialog() const {
    const UIDialogViewManager* const ofScreen = currentScreenDialogManager();
    return _dialogManager->hasDialog() || _errorDialogManager->hasDialog() || (ofScreen && ofScreen->hasDialog());
}

void MainViewManager::bringErrorDialogsToFront() {
    // Moves the display element alone; the order of the views in rootView() stays as it was.
    rootView()->elementAsContainer()->addChild(*_errorDialogManager->rootView()->element());
}

void MainViewManager::exitCurrentScreen() {
    if (_loadingScreen) {
        _loadingScreen->show();
        DisplayGlobalContext::screenManager().stage().touchInput().interrupt();
    }
    // Cleared before the disposal, so that code run by it finds no current screen.
    if (const auto former = std::exchange(_currentScreenView, nullptr))
        former->dispose();
}

// The screen must be neither null nor the current one, as the former is disposed of at the end.
void MainViewManager::enterScreen(std::shared_ptr<ScreenView> screen) {
    const auto former = std::exchange(_currentScreenView, std::move(screen));
    // Its buttons close ranks, also where it stands still behind a dialog.
    _currentScreenView->uiLayer().onTick(0);
    if (_loadingScreen)
        _loadingScreen->hide();
    if (former)
        former->dispose();
}

void MainViewManager::setLoadingScreen(std::shared_ptr<ScreenLayerView> loadingScreen) {
    _loadingScreen = std::move(loadingScreen);
    rootView()->addChildView(_loadingScreen);
}

} // namespace sorbel
