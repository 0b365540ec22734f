#pragma once

#include "platform/core/EventDispatcher.h"
#include "platform/core/Signal.h"

#include <limits>
#include <string>
#include <vector>

namespace platform {

/// What the device tells the game as a whole, as plain events: that it comes to the foreground or leaves it, and that
/// it is being closed. The window raises them; a test or the driver may.
class Application : public Described<Application, EventDispatcher> {
public:
    static inline const EventType activate = "activate";
    static inline const EventType deactivate = "deactivate";
    static inline const EventType closing = "closing";

    /// From the event that says so. Whoever is made meanwhile hasn't heard it.
    bool isInBackground() const { return _isInBackground; }

    /// Somebody has followed a link to the application, which may have started it or bring it back. Whoever hears of
    /// links gets those, too, that came before, and none before the application is in the foreground.
    void openLink(std::string link) {
        _links.push_back(std::move(link));
        tellLinks();
    }
    void hearLinks(Callback<void(const std::string&)> listener) {
        _linkOpened.removeAll();
        _linkOpened.add(std::move(listener));
        tellLinks();
    }

    static Application& current() {
        static const std::shared_ptr<Application> application = create<Application>();
        return *application;
    }

protected:
    void onCreated() override {
        constexpr int first = std::numeric_limits<int>::max(), last = std::numeric_limits<int>::min();
        addEventListener(activate, bound(this, [this] { _isInBackground = false; }), first);
        addEventListener(deactivate, bound(this, [this] { _isInBackground = true; }), first);
        addEventListener(activate, bound<&Application::tellLinks>(this), last);
    }

private:
    void tellLinks() {
        if (_isInBackground || !_linkOpened.hasListeners())
            return;
        for (const std::string& link : std::exchange(_links, {}))
            _linkOpened.dispatch(link);
    }

    bool _isInBackground = false;
    std::vector<std::string> _links;
    Signal<const std::string&> _linkOpened;
};

} // namespace platform
