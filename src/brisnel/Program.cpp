#include "brisnel/Program.h"

#include "brisnel/showcase/Showcase.h"
#include "platform/files/Files.h"

using namespace platform;

namespace brisnel {

Program::Program(const Options& options) : _loop(options.isDriven ? &_clock : nullptr) {
    Device::current() = Device::of(options.profile);
    if (options.dataDirectory)
        files::setStorageDirectory(*options.dataDirectory);
    if (options.isDriven)
        _steppedTime.emplace(_clock);
    _stage = create<NativeStage>(options.width, options.height, options.visibility);
    _showcase = create<Showcase>(_stage);
}

const std::shared_ptr<EventDispatcher>& Program::bus() const {
    return _showcase->bus();
}

} // namespace brisnel
