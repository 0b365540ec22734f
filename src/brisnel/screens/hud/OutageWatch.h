#pragma once

#include "brisnel/common/events/ServerEvents.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Alarm.h"

namespace brisnel {

/// Notices when the server hasn't answered for some seconds, or takes no saves, and when all is well again. A silent
/// one is asked now and then, since nothing else may need it.
class OutageWatch : public Described<OutageWatch, Object> {
public:
    OutageWatch();

    Signal<bool> changed;

private:
    void onAnswer(const ServerAnswered& answer);
    void set(bool isSilent, int failedSaves);
    bool isOut() const { return _isSilent || _failedSaves > 1; }

    bool _isSilent = false;
    /// In a row.
    int _failedSaves = 0;
    /// Both are set only while the server doesn't answer.
    Alarm _patience, _nextLook;
    Shared<Bus> _bus;
};

} // namespace brisnel
