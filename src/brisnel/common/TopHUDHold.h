#pragma once

#include "platform/context/Injector.h"
#include "platform/core/Signal.h"

#include <algorithm>
#include <string>
#include <vector>

namespace brisnel {

/// Who holds the bar over all screens now.
class TopHUDHolds : public Described<TopHUDHolds, Object> {
public:
    /// Whether the player can press that button of the bar.
    bool isFree(std::string_view button) const {
        return std::ranges::count(_freeButtons, button) == std::ssize(_freeButtons);
    }

    Signal<> changed;

private:
    friend class TopHUDHold;

    /// The one that each hold leaves free; empty for none.
    std::vector<std::string> _freeButtons;
};

/// Keeps the buttons of the bar over all screens off for as long as it lives. Whoever needs the player's attention has
/// one as a member; when nobody has, the bar is on.
class TopHUDHold {
public:
    /// A button can stay free: the one that the player is to press next.
    explicit TopHUDHold(std::string freeButton = {}) : _freeButton(std::move(freeButton)) {
        _all->_freeButtons.push_back(_freeButton);
        _all->changed.dispatch();
    }
    ~TopHUDHold() {
        _all->_freeButtons.erase(std::ranges::find(_all->_freeButtons, _freeButton));
        _all->changed.dispatch();
    }
    TopHUDHold(const TopHUDHold&) = delete;
    TopHUDHold& operator=(const TopHUDHold&) = delete;

private:
    Shared<TopHUDHolds> _all;
    std::string _freeButton;
};

} // namespace brisnel
