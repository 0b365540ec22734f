#pragma once

#include "sorbel/display/view/UIView.h"

namespace sorbel {

/// A popup. It is shown through a UIDialogViewManager, and goes when it is closed.
///
/// A dialog comes and goes before the player's eyes, by itself: as the display states "intro" and "outro" of its layout
/// say, or as all do whose layout says nothing. Until it has arrived, none of its buttons can be touched.
class UIDialogView : public Described<UIDialogView, UIContainerView> {
public:
    /// Behind a full-screen dialog, the layers below it are not drawn.
    enum class Cover { part, fullScreen };

    explicit UIDialogView(std::shared_ptr<IDisplayElement> element = nullptr, std::string name = {},
                          Cover cover = Cover::part);

    /// The dialog is over at once, and others can come. What is still seen of it leaves, and then it is disposed of.
    virtual void close();
    void dispose() override;
    bool isClosed() const { return _isClosed || isDisposed(); }
    /// False also while it is still seen.
    bool isInFront() const { return _stage != Stage::behind && !isClosed(); }
    bool isFullScreen() const { return _cover == Cover::fullScreen; }
    bool hasArrived() const { return _stage == Stage::arrived; }

    /// Called by the manager, once the dialog is initialised.
    virtual void onPlacedInFront();
    virtual void onPlacedBehindFrontDialog();
    /// The one that has taken its place is there.
    void makeWay();

protected:
    /// The dialog is in its place, each time that it comes to the front.
    virtual void onArrived() {}
    /// Tells that the dialog is over.
    virtual void onClosed();
    /// What the layout moves, if that isn't the whole.
    virtual std::shared_ptr<IDisplayElementContainer> movingPart() const { return elementAsContainer(); }
    /// Plays "intro" or "outro", and calls back at its end.
    virtual void move(const char* state, Callback<void()> onMoved);

private:
    enum class Stage { behind, arriving, arrived };

    void arrive();
    void leave();
    void tellOfEnd();

    Cover _cover;
    Stage _stage = Stage::behind;
    bool _wasShown = false;
    bool _isClosed = false;
};

/// A dialog that covers the change from one screen to the next.
class TransitionDialogView : public Described<TransitionDialogView, UIDialogView> {
public:
    using Described::Described;

    /// Each calls back when the screen may change behind the dialog, or be seen. One with an animation does so at its
    /// end.
    virtual void transitionIn(Callback<void()> callback) { callback(); }
    virtual void transitionOut(Callback<void()> callback) { callback(); }

protected:
    void move(const char*, Callback<void()> onMoved) override { onMoved(); }
};

} // namespace sorbel
