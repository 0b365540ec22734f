#pragma once

#include "brisnel/common/events/ServerEvents.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Timer.h"

namespace brisnel {

/// Notices when the server hasn't answered for some seconds, and when it is back. Meanwhile it is asked now and then,
/// since nothing else may need it.
class OutageWatch : public Described<OutageWatch, Object> {
public:
    OutageWatch();

    Signal<bool> changed;

private:
    void onAnswer(const ServerAnswered& answer);
    void set(bool isOut);

    bool _isOut = false;
    /// Each is only there while the server doesn't answer.
    std::shared_ptr<Timer> _patience, _nextLook;
    Shared<Bus> _bus;
};

} // namespace brisnel
