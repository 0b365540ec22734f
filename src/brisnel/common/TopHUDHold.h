#pragma once

#include "platform/context/Injector.h"
#include "platform/core/Signal.h"

#include <string>
#include <vector>

namespace brisnel {

class TopHUDHold;

/// Who holds the bar over all screens now.
class TopHUDHolds : public Described<TopHUDHolds, Object> {
public:
    /// Whether the player can press that button of the bar.
    bool isFree(std::string_view button) const;

    Signal<> changed;

private:
    friend TopHUDHold;

    std::vector<const TopHUDHold*> _holds;
};

/// Keeps the buttons of the bar over all screens off for as long as it lives. Whoever needs the player's attention has
/// one as a member; when nobody has, the bar is on.
class TopHUDHold {
public:
    /// A button can stay free: the one that the player is to press next.
    explicit TopHUDHold(std::string freeButton = {});
    ~TopHUDHold();
    TopHUDHold(const TopHUDHold&) = delete;
    TopHUDHold& operator=(const TopHUDHold&) = delete;

private:
    friend TopHUDHolds;

    Shared<TopHUDHolds> _all;
    std::string _freeButton;
};

} // namespace brisnel
