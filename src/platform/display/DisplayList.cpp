#include "platform/display/DisplayList.h"

#include "platform/display/NativeStage.h"
#include "platform/runtime/Timer.h"

namespace platform {
namespace {

DisplayList* currentList = nullptr;

} // namespace

DisplayList::DisplayList(std::function<std::shared_ptr<Node>()> makeRoot, std::shared_ptr<NativeStage> nativeStage,
                         const Rect& viewport)
    : _makeRoot(std::move(makeRoot)), _nativeStage(std::move(nativeStage)), _stage(create<GpuStage>(viewport)) {
    _nativeStage->_displayList = this;
    currentList = this;
}

DisplayList::~DisplayList() {
    _nativeStage->_displayList = nullptr;
    currentList = nullptr;
}

void DisplayList::onCreated() {
    _nativeStage->addEventListener(NativeStage::resize, bound<&DisplayList::onResize>(this));
    after(0, bound<&DisplayList::makeRoot>(this));
}

void DisplayList::makeRoot() {
    _root = _makeRoot();
    _stage->addChild(_root);
    _nativeStage->contextCreated.add(bound<&DisplayList::onContextCreated>(this));
    onContextCreated();
}

void DisplayList::onContextCreated() {
    contextCreated.dispatch();
}

void DisplayList::onResize() {
    Event event(Stage::resize);
    _stage->dispatchEvent(event);
}

void DisplayList::stop() {
    _isRunning = false;
    _nativeStage->touchInput().interrupt(*_stage);
}

DisplayList* DisplayList::current() {
    return currentList;
}

double DisplayList::contentScale() {
    return currentList ? currentList->stage()->toPixels().a : 1;
}

} // namespace platform
