/*
 * Each hold enters the shared list when made and leaves it when destroyed, and listeners hear of
 * both.
 */
#include "brisnel/common/TopHUDHold.h"

#include <algorithm>

namespace brisnel {

bool TopHUDHolds::isFree(std::string_view button) const {
    // Holds that leave different buttons free block each other's; without holds every button is
    // free.
    return std::ranges::all_of(_holds, [&](const TopHUDHold* hold) { return hold->_freeButton == button; });
}

TopHUDHold::TopHUDHold(std::string freeButton) : _freeButton(std::move(freeButton)) {
    _all->_holds.push_back(this);
    _all->changed.dispatch();
}

TopHUDHold::~TopHUDHold() {
    std::erase(_all->_holds, this);
    _all->changed.dispatch();
}

} // namespace brisnel
