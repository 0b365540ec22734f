/*
 * Runs a stack with at most one dialog in front. A dialog to be opened waits in _awaited until it
 * is initialised; then it goes into _front and becomes _frontMostDialog, while the one before it
 * has moved to the end of _behind. When the front dialog closes, is removed or is disposed of,
 * goOnWithout() empties its place, and bringNextDialogForward() opens the last child of _behind in
 * the same way. The cover takes touches from the moment of opening and fades out when no dialog is
 * left.
 */
#include "sorbel/display/view/UIDialogViewManager.h"

#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/view/ViewEvents.h"
#include "sorbel/display/widget/UnfinishedTap.h"

#include <algorithm>

namespace sorbel {

UIDialogViewManager::UIDialogViewManager()
    : Described(create<ScreenLayerView>("dialog_manager")), _behind(create<ScreenLayerView>()),
      _cover(create<CoverView>("DialogCoverLayer")), _front(create<ScreenLayerView>()) {
    // The cover lies lowest, so it darkens what is under the stack and not the dialogs in _behind.
    rootView()->addChildView(_cover);
    rootView()->addChildView(_behind);
    rootView()->addChildView(_front);
    _cover->callWhenInitialized(bound<&View::hide>(_cover.get()));
    // Heard here before it goes on to those who look at the stack, and whatever a dialog does with its own bindings.
    rootView()->bindEvent(UIViewEvents::DIALOG_ARRIVED, bound<&UIDialogViewManager::onDialogArrived>(this));
    rootView()->bindEvent(UIViewEvents::DIALOG_CLOSED, bound<&UIDialogViewManager::onDialogClosed>(this));
    View::signalViewDisposed.add(bound<&UIDialogViewManager::onViewDisposed>(this));
}

void UIDialogViewManager::dispose() {
    // Emptied first, since a disposal can come back through onViewDisposed() and search the list.
    for (const auto& dialog : std::exchange(_awaited, {}))
        dialog->dispose();
    ViewManager::dispose();
}

void UIDialogViewManager::openDialogInFront(std::shared_ptr<UIDialogView> dialog) {
    if (dialog->isDisposed() || std::find(_awaited.begin(), _awaited.end(), dialog) != _awaited.end())
        return;
    // A dialog that is ready sooner cuts this wait short: onFrontMostDialogInitialized() calls
    // block() or fadeIn() again without a delay.
    constexpr double untilMissed = 0.15;
    _cover->fadeIn(untilMissed);
    const bool isFirst = !_frontMostDialog && _awaited.empty();
    if (_frontMostDialog)
        moveFrontDialogBehind();
    _awaited.push_back(dialog);
    if (isFirst)
        rootView()->triggerEvent(EVENT_FIRST_DIALOG_OPENED);
    dialog->callWhenInitialized(
        bound(this, [this, &opened = *dialog, tap = UnfinishedTap::current] { onFrontMostDialogInitialized(opened); }));
}

void UIDialogViewManager::onFrontMostDialogInitialized(UIDialogView& dialog) {
    const auto opened = stopAwaiting(dialog);
    // It was closed, removed or disposed of while it loaded.
    if (!opened)
        return;
    if (_frontMostDialog)
        moveFrontDialogBehind();
    // Has to come before the look at _behind: a dialog brought forward is still its last child and
    // would be told to make way for itself.
    opened->removeFromParentView();
    if (_behind->numChildViews() > 0)
        std::static_pointer_cast<UIDialogView>(_behind->childViews().back())->makeWay();
    _frontMostDialog = opened;
    // Nothing has to be darkened that is about to be hidden.
    if (dialog.isFullScreen())
        _cover->block();
    else
        _cover->fadeIn();
    _front->addChildView(opened);
    // Some open another one as soon as they are there.
    if (_frontMostDialog == opened)
        opened->onPlacedInFront();
}

void UIDialogViewManager::onDialogArrived() {
    if (coversScreen())
        _cover->hide();
}

void UIDialogViewManager::openDialogInBack(std::shared_ptr<UIDialogView> dialog) {
    if (dialog->isDisposed())
        return;
    if (!hasDialog()) {
        openDialogInFront(std::move(dialog));
        return;
    }
    UIDialogView& opened = *dialog;
    // The next one is taken from the end, so index 0 comes up last: C put below A and B follows
    // after B and A.
    _behind->addChildView(std::move(dialog), 0);
    opened.callWhenInitialized(bound<&UIDialogView::onPlacedBehindFrontDialog>(&opened));
}

void UIDialogViewManager::moveFrontDialogBehind() {
    const auto dialog = std::exchange(_frontMostDialog, nullptr);
    // One that has led to the next leaves before the player's eyes.
    if (dialog->isClosed())
        return;
    // What it shows keeps its place: some are still seen while the next one comes.
    _behind->addChildView(dialog);
    dialog->onPlacedBehindFrontDialog();
}

void UIDialogViewManager::onDialogClosed(IDataEvent& event) {
    if (const auto dialog = event.get<UIDialogView>("targetView"))
        goOnWithout(*dialog);
}

void UIDialogViewManager::removeDialog(UIDialogView& dialog) {
    const Dispatch dispatch;
    dialog.removeFromParentView();
    goOnWithout(dialog);
}

// Only a loss that leaves the front place empty calls for the next dialog. One that merely lay in
// _behind, or was awaited while another is in front, changes nothing more.
void UIDialogViewManager::goOnWithout(const UIDialogView& dialog) {
    const Dispatch dispatch;
    const bool wasAwaited = stopAwaiting(dialog) != nullptr;
    if (_frontMostDialog.get() == &dialog)
        _frontMostDialog = nullptr;
    else if (!wasAwaited || _frontMostDialog)
        return;
    bringNextDialogForward();
}

void UIDialogViewManager::bringNextDialogForward() {
    if (_behind->numChildViews() > 0) {
        openDialogInFront(std::static_pointer_cast<UIDialogView>(_behind->childViews().back()));
    } else if (_awaited.empty()) {
        _cover->fadeOut();
        rootView()->triggerEvent(EVENT_LAST_DIALOG_CLOSED);
    }
}

/// A dialog may end without being closed.
void UIDialogViewManager::onViewDisposed(View& view) {
    auto* dialog = dynamic_cast<UIDialogView*>(&view);
    const bool isStackEnding = !rootView()->parentView();
    if (!dialog || isStackEnding)
        return;
    // Asked before removeDialog() clears it. After an ordinary close() the place was already
    // cleared, so DIALOG_CLOSED isn't sent twice.
    const bool wasInFront = _frontMostDialog.get() == dialog;
    removeDialog(*dialog);
    if (wasInFront)
        rootView()->triggerEvent(UIViewEvents::DIALOG_CLOSED);
}

std::shared_ptr<UIDialogView> UIDialogViewManager::stopAwaiting(const View& dialog) {
    const auto place =
        std::find_if(_awaited.begin(), _awaited.end(), [&](const auto& awaited) { return awaited.get() == &dialog; });
    if (place == _awaited.end())
        return nullptr;
    auto found = std::move(*place);
    _awaited.erase(place);
    return found;
}

void UIDialogViewManager::removeAllDialogs() {
    // Each removal can bring the next dialog forward, hence the loop.
    while (_frontMostDialog)
        removeDialog(*_frontMostDialog);
}

void UIDialogViewManager::closeDialogInFront() {
    if (_frontMostDialog)
        _frontMostDialog->close();
}

void UIDialogViewManager::suppressDialogs(bool isSuppressed) {
    _isSuppressed = isSuppressed;
    if (isSuppressed) {
        rootView()->hide();
        return;
    }
    rootView()->show();
    // Sends the front dialog through _behind and _awaited once more, so that it is placed in front
    // and covered anew.
    if (_frontMostDialog)
        openDialogInFront(_frontMostDialog);
}

} // namespace sorbel
