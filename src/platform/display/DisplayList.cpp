/*
 * Passes window resizes on to the stage and makes the root in a delayed call.
 */
#include "platform/display/DisplayList.h"

#include "platform/display/NativeStage.h"
#include "platform/runtime/Timer.h"

namespace platform {

void DisplayList::onCreated() {
    _nativeStage->addEventListener(NativeStage::resize,
                                   bound(this, [this] { _stage->dispatchEvent(Event(Stage::resize)); }));
    after(0, bound<&DisplayList::makeRoot>(this));
}

void DisplayList::makeRoot() {
    _root = _makeRoot();
    _stage->addChild(_root);
    // Connected once the root is on the stage, so that whoever hears `contextCreated` finds root()
    // set.
    _nativeStage->contextCreated.add(bound(this, [this] { contextCreated.dispatch(); }));
    contextCreated.dispatch();
}

void DisplayList::stop() {
    _isRunning = false;
    _nativeStage->touchInput().interrupt(*_stage);
}

} // namespace platform
