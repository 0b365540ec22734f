#pragma once

#include "brisnel/common/events/BrisnelDialogEvent.h"
#include "platform/context/Injector.h"

#include <deque>

namespace brisnel {

/// The alerts of the operating system, one after the other. Devices differ in how they show one.
class AlertQueue : public platform::Described<AlertQueue, platform::Object> {
public:
    void handleNativeDialogEvent(const BrisnelDialogEvent& event);

protected:
    void onCreated() override;

    virtual void show(const BrisnelDialogEvent::Content& alert) = 0;
    /// False when the player has just answered the alert, which will be told.
    virtual bool hide() = 0;

    const BrisnelDialogEvent::Content& shown() const { return _alerts.front(); }
    /// The alert that was shown has gone.
    void showNext();

private:
    void withdraw(const sorbel::EventOf<WithdrawNativeAlert>& event);

    platform::Shared<platform::Bus> _bus;
    /// The first one is on the screen.
    std::deque<BrisnelDialogEvent::Content> _alerts;
};

} // namespace brisnel
