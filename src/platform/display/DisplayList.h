#pragma once

#include "platform/core/Current.h"
#include "platform/core/Signal.h"
#include "platform/display/GpuStage.h"

#include <functional>

namespace platform {

class NativeStage;

/// The GPU display list in a window: it makes the root node, raises the frame event and shows what is on its stage.
///
/// In the turn after its creation the root is made and put on the stage, and then `contextCreated` tells.
class DisplayList : public Described<DisplayList, Object>, public Current<DisplayList> {
public:
    DisplayList(std::function<std::shared_ptr<Node>()> makeRoot, std::shared_ptr<NativeStage> nativeStage,
                const Rect& viewport)
        : _makeRoot(std::move(makeRoot)), _nativeStage(std::move(nativeStage)), _stage(create<GpuStage>(viewport)) {}

    const std::shared_ptr<GpuStage>& stage() const { return _stage; }
    const std::shared_ptr<NativeStage>& nativeStage() const { return _nativeStage; }
    /// None until `contextCreated`.
    const std::shared_ptr<Node>& root() const { return _root; }

    /// Raised when the root is there, and whenever the GPU context was lost and is back.
    Signal<> contextCreated;

    /// While stopped there are no frame events and no touches, and what changes is not drawn.
    void start() { _isRunning = true; }
    void stop();
    bool isRunning() const { return _isRunning; }

    /// The pixels of the window to a unit of the stage; 1 when there is no display list.
    static double contentScale() { return current() ? current()->stage()->toPixels().a : 1; }

protected:
    void onCreated() override;

private:
    void makeRoot();

    std::function<std::shared_ptr<Node>()> _makeRoot;
    std::shared_ptr<NativeStage> _nativeStage;
    std::shared_ptr<GpuStage> _stage;
    std::shared_ptr<Node> _root;
    bool _isRunning = false;
};

} // namespace platform
