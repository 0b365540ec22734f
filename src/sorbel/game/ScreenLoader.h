#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "sorbel/game/ScreenNavigationPath.h"

namespace sorbel {

/// Loads what a screen needs, and gives it back. There is one for each screen, used at every visit.
class ScreenLoader : public Described<ScreenLoader, Object> {
public:
    void init(std::string screenKey) { _screenKey = std::move(screenKey); }
    const std::string& screenKey() const { return _screenKey; }

    /// The former screen is still there. What is held on to here stays loaded when both screens need it.
    virtual void beforeLoad() {}
    /// Starts to load. Ends with loadComplete() or loadFailed(), at once or later.
    virtual void load() = 0;
    /// Gives back what load() took. The next screen isn't loaded yet.
    virtual void unload() { _isLoaded = false; }
    /// The next screen is loaded: what beforeLoad() held on to can go.
    virtual void afterUnload() {}

    /// Calls back now, or when the screen is loaded the next time.
    void onLoadComplete(Callback<void()> callback) {
        if (_isLoaded)
            callback();
        else
            _completed.addOnce(std::move(callback));
    }

    /// Tells why the screen can't be loaded.
    Signal<const std::string&> signalLoadFailed;

protected:
    void loadComplete() {
        _isLoaded = true;
        _completed.dispatch();
    }
    void loadFailed(const std::string& why) { signalLoadFailed.dispatch(why); }

private:
    std::string _screenKey;
    bool _isLoaded = false;
    Signal<> _completed;
};

} // namespace sorbel
