/*
 * Joins content, controls and dialogs into one screen and holds back the base class's onCreated()
 * until the three layers are initialised. From then on, dialog events decide whether content and
 * controls are seen, and each tick goes either to the dialogs alone or through the base class.
 */
#include "sorbel/display/view/ScreenView.h"

#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

ScreenView::ScreenView(std::string name, std::shared_ptr<ScreenLayerView> contentLayer,
                       std::shared_ptr<ScreenLayerView> uiLayer)
    : Described(std::move(name)), _contentLayer(contentLayer ? contentLayer : create<ScreenLayerView>("content")),
      _uiLayer(uiLayer ? uiLayer : create<ScreenLayerView>("UI")), _dialogManager(create<UIDialogViewManager>()) {}

ScreenView::~ScreenView() {
    // The layers are shared and can outlive the screen, so their plain pointers to it are cleared.
    _contentLayer->_screen = _uiLayer->_screen = nullptr;
}

void ScreenView::onCreated() {
    _contentLayer->setScreen(*this);
    _uiLayer->setScreen(*this);
    const std::shared_ptr<LayerView> layers[] = {_contentLayer, _uiLayer, _dialogManager->rootView()};
    for (const auto& layer : layers)
        addChildView(layer);
    for (const auto& layer : layers)
        layer->callWhenInitialized(bound<&ScreenView::onLayerInitialized>(this), bound<&ScreenView::dispose>(this));
}

void ScreenView::onLayerInitialized() {
    // The count starts at 3, so the third layer to report goes on with the creation.
    if (--_layersToInitialize == 0)
        LayerView::onCreated();
}

void ScreenView::dispose() {
    // Dialogs that are still loading needn't be child views yet, so the manager disposes of them.
    _dialogManager->dispose();
    LayerView::dispose();
}

void ScreenView::onInitialize() {
    bindEvent(ScreenViewEvents::PAUSE, bound(this, [this] { setPaused(true); }));
    bindEvent(ScreenViewEvents::RESUME, bound(this, [this] { setPaused(false); }));
    bindEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT, bound<&ScreenView::onDialogsChanged>(this));
    bindEvent(UIViewEvents::DIALOG_ARRIVED, bound<&ScreenView::onDialogsChanged>(this));
    bindEvent(UIViewEvents::DIALOG_CLOSED, bound<&ScreenView::onDialogsChanged>(this));
}

void ScreenView::onDialogsChanged(IDataEvent& event) {
    event.stopPropagation();
    const bool isSeen = !_dialogManager->coversScreen();
    _contentLayer->element()->setVisible(isSeen);
    _uiLayer->element()->setVisible(isSeen);
}

void ScreenView::onTick(std::uint32_t deltaMs) {
    if (isTickable() && _dialogManager->numDialogs() > 0)
        _dialogManager->rootView()->onTick(deltaMs);
    else
        LayerView::onTick(deltaMs);
}

void ScreenView::setPaused(bool isPaused) {
    if (isPaused == _isPaused)
        return;
    // The flag changes only when pause() or resume() agrees. With a visible dialog, resume() isn't
    // asked and the screen stays paused.
    if (isPaused ? pause() : _dialogManager->numVisibleDialogs() == 0 && resume())
        _isPaused = isPaused;
}

} // namespace sorbel
