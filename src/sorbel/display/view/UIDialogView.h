#pragma once

#include "sorbel/display/view/UIView.h"

namespace sorbel {

/// A popup. It is shown through a UIDialogViewManager, and goes when it is closed.
class UIDialogView : public platform::Described<UIDialogView, UIContainerView> {
public:
    /// Behind a full-screen dialog, the layers below it are not drawn.
    enum class Cover { part, fullScreen };

    explicit UIDialogView(std::shared_ptr<IDisplayElement> element = nullptr, std::string name = {},
                          Cover cover = Cover::part);

    virtual void close();
    void dispose() override;
    bool isFullScreen() const { return _cover == Cover::fullScreen; }

    /// Called by the manager, once the dialog is initialised.
    virtual void onPlacedInFront();
    virtual void onPlacedBehindFrontDialog();

protected:
    /// Ends the closing: a dialog that plays an animation first calls this at the end of it.
    virtual void onClosed();

private:
    /// Of the two display lists, only the classic one needs it: there the dialog itself takes the mouse.
    void setMouseChildren(bool hasMouseChildren);
    void tellOfEnd();

    Cover _cover;
    bool _wasShown = false;
    bool _isClosing = false;
};

/// A dialog that covers the change from one screen to the next.
class TransitionDialogView : public platform::Described<TransitionDialogView, UIDialogView> {
public:
    using Described::Described;

    /// Each calls back when the screen may change behind the dialog, or be seen. One with an animation does so at its
    /// end.
    virtual void transitionIn(platform::Callback<void()> callback) { callback(); }
    virtual void transitionOut(platform::Callback<void()> callback) { callback(); }
};

} // namespace sorbel
