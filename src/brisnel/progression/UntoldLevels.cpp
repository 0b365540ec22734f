/*
 * Remembers, per player, which levels and machines haven't been shown yet, and tells of them again
 * later. Two stored ranges, one for levels and one for machines, grow with each ShowLevelUp and
 * shrink as dialogs are seen. After a player is replaced, the next admission tells what is left,
 * once.
 */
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
    // The player may have been loaded before this object began to listen.
    if (_player->isInitialized())
        onPlayerLoaded();
}

void UntoldLevels::onPlayerLoaded() {
    _levels = open("untoldLevels_");
    _machines = open("untoldMachines_");
}

/// Levels that were gained on another device since were told there, and so were those before.
UntoldLevels::Stored UntoldLevels::open(const char* name) const {
    // The id in the key keeps players on the same device apart.
    auto stored = create<PersistentKeyStringValue>(name + _player->id);
    if (stored->value() && read(stored).level != _player->xp()->level())
        stored->clear();
    return stored;
}

void UntoldLevels::tell() {
    if (!std::exchange(_isDue, false))
        return;
    const GainedLevels levels = read(_levels), machines = read(_machines);
    // The dialog of a level leads to those of its machines.
    const std::uint32_t lastMachines = levels.level > 0 ? levels.formerLevel : machines.level;
    if (machines.formerLevel < lastMachines)
        _bus->tell(ShowNewMachines{{machines.formerLevel, lastMachines}});
    if (levels.level > 0)
        _bus->tell(ShowLevelUp{levels});
}

// From "5 8", seeing level 6 leaves "6 8", and seeing 8 clears it. A level below the range doesn't
// widen it.
void UntoldLevels::shorten(const Stored& stored, std::uint32_t seenLevel) {
    const GainedLevels known = read(stored);
    if (seenLevel < known.level)
        write(stored, {std::max(seenLevel, known.formerLevel), known.level});
    else
        stored->clear();
}

// Joins both ranges: "5 6" and 6 to 7 give "5 7". Telling a stored range again changes nothing,
// which matters as tell() sends ShowLevelUp back to this object.
void UntoldLevels::extend(const Stored& stored, const GainedLevels& levels) {
    const GainedLevels known = read(stored);
    write(stored, {known.level > 0 ? std::min(known.formerLevel, levels.formerLevel) : levels.formerLevel,
                   std::max(known.level, levels.level)});
}

// Must match the order in write(). Callers take level 0 as nothing stored; a pending bonus isn't
// kept.
GainedLevels UntoldLevels::read(const Stored& stored) {
    GainedLevels levels;
    std::istringstream(stored->text()) >> levels.formerLevel >> levels.level;
    return levels;
}

void UntoldLevels::write(const Stored& stored, const GainedLevels& levels) {
    stored->setValue(fmt::format("{} {}", levels.formerLevel, levels.level));
}

} // namespace brisnel
