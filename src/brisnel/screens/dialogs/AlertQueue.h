#pragma once

#include "brisnel/common/events/AlertEvents.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

#include <deque>

namespace brisnel {

/// The alerts of the operating system, one after the other. Devices differ in how they show one.
class AlertQueue : public Described<AlertQueue, Object> {
public:
    void add(const Alert& alert);

protected:
    void onCreated() override;

    virtual void show(const Alert& alert) = 0;
    /// False when the player has just answered the alert, which will be told.
    virtual bool hide() = 0;

    const Alert& shown() const { return _alerts.front(); }
    /// The alert that was shown has gone.
    void showNext();

private:
    void withdraw(const WithdrawNativeAlert& event);

    Shared<Bus> _bus;
    /// The first one is on the screen.
    std::deque<Alert> _alerts;
};

} // namespace brisnel
