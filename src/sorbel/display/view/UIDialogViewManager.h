#pragma once

#include "sorbel/display/view/CoverView.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewManager.h"

namespace sorbel {

/// A stack of dialogs over a cover. One is in front; the others wait behind it, hidden, until it closes. Then the next
/// one comes at once, while the closed one still leaves.
///
/// A dialog that is opened comes to the front as soon as it is initialised; so long, the former one stays. What happens
/// to the dialogs can be heard on the rootView().
class UIDialogViewManager : public Described<UIDialogViewManager, ViewManager> {
public:
    static inline const EventType EVENT_FIRST_DIALOG_OPENED = "UIDialog_FIRST_OPENED";
    static inline const EventType EVENT_LAST_DIALOG_CLOSED = "UIDialog_LAST_CLOSED";

    UIDialogViewManager();

    void dispose() override;

    void openDialogInFront(std::shared_ptr<UIDialogView> dialog);
    /// Opens a dialog that comes to the front when all others have closed.
    void openDialogInBack(std::shared_ptr<UIDialogView> dialog);

    /// Takes a dialog out, without closing or disposing of it.
    void removeDialog(UIDialogView& dialog);
    void removeAllDialogs();
    void closeDialogInFront();

    /// Also one that still loads.
    bool hasDialog() const { return numDialogs() > 0 || !_awaited.empty(); }
    /// Those that still wait to be initialised don't count.
    std::size_t numDialogs() const { return _behind->numChildViews() + (_frontMostDialog ? 1 : 0); }
    std::size_t numVisibleDialogs() const { return _isSuppressed ? 0 : numDialogs(); }
    const std::shared_ptr<UIDialogView>& frontMostDialog() const { return _frontMostDialog; }
    /// Whether nothing behind the dialogs can be seen.
    bool coversScreen() const {
        return _frontMostDialog && _frontMostDialog->isFullScreen() && _frontMostDialog->hasArrived();
    }

    /// Hides the whole stack for a time.
    void suppressDialogs(bool isSuppressed);
    /// Until the next dialog comes.
    void setCoverViewAlpha(double alpha) { _cover->setAlpha(alpha); }

private:
    void onFrontMostDialogInitialized(UIDialogView& dialog);
    void onDialogArrived();
    void onDialogClosed(IDataEvent& event);
    void goOnWithout(const UIDialogView& dialog);
    void onViewDisposed(View& view);
    void moveFrontDialogBehind();
    void bringNextDialogForward();
    std::shared_ptr<UIDialogView> stopAwaiting(const View& dialog);

    std::shared_ptr<LayerView> _behind;
    std::shared_ptr<CoverView> _cover;
    std::shared_ptr<LayerView> _front;
    std::shared_ptr<UIDialogView> _frontMostDialog;
    /// Opened in front, and not yet initialised.
    std::vector<std::shared_ptr<UIDialogView>> _awaited;
    bool _isSuppressed = false;
};

} // namespace sorbel
