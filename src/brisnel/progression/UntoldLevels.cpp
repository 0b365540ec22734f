#include "brisnel/progression/UntoldLevels.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/PlayerEvents.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>

namespace brisnel {

UntoldLevels::UntoldLevels() {
    // No dialog waits any more.
    _bus->on<PlayerReplaced>(bound(this, [this] { _isDue = true; }));
    _bus->on<PlayerLoaded>(bound<&UntoldLevels::onPlayerLoaded>(this));
    _bus->on<PlayerAdmitted>(bound<&UntoldLevels::tell>(this));
    _bus->on(bound(this, [this](const ShowLevelUp& levelUp) {
        extend(_levels, levelUp);
        extend(_machines, levelUp);
    }));
    if (_player->isInitialized())
        onPlayerLoaded();
}

void UntoldLevels::onPlayerLoaded() {
    _levels = create<PersistentKeyStringValue>("untoldLevels_" + _player->id);
    _machines = create<PersistentKeyStringValue>("untoldMachines_" + _player->id);
}

void UntoldLevels::tell() {
    if (!std::exchange(_isDue, false))
        return;
    const Range levels = read(_levels), machines = read(_machines);
    // The dialog of a level leads to those of its machines.
    const std::uint32_t lastMachines = levels.level > 0 ? levels.formerLevel : machines.level;
    if (machines.formerLevel < lastMachines)
        _bus->tell(ShowNewMachines{machines.formerLevel, lastMachines});
    if (levels.level > 0)
        _bus->tell(ShowLevelUp{levels.formerLevel, levels.level});
}

void UntoldLevels::shorten(const Stored& stored, std::uint32_t seenLevel) {
    const Range known = read(stored);
    if (seenLevel < known.level)
        write(stored, {std::max(seenLevel, known.formerLevel), known.level});
    else
        stored->clear();
}

void UntoldLevels::extend(const Stored& stored, const ShowLevelUp& levelUp) {
    const Range known = read(stored);
    write(stored, {known.level > 0 ? std::min(known.formerLevel, levelUp.formerLevel) : levelUp.formerLevel,
                   std::max(known.level, levelUp.level)});
}

UntoldLevels::Range UntoldLevels::read(const Stored& stored) {
    Range range;
    std::istringstream(stored->text()) >> range.formerLevel >> range.level;
    return range;
}

void UntoldLevels::write(const Stored& stored, const Range& range) {
    stored->setValue(fmt::format("{} {}", range.formerLevel, range.level));
}

} // namespace brisnel
