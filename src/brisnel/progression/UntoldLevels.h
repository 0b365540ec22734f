#pragma once

#include "brisnel/common/PersistentKeyStringValue.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Keeps which new levels and machines the player is still to see. Their dialogs wait for the end of a spin, and the
/// game may end before. The next run shows them in its lobby.
class UntoldLevels : public Described<UntoldLevels, Object> {
public:
    UntoldLevels();

    /// The player has been told of that level, or of its machine, and before it of all levels below.
    void onLevelSeen(std::uint32_t level) { shorten(_levels, level); }
    void onMachineSeen(std::uint32_t level) { shorten(_machines, level); }

private:
    using Stored = std::shared_ptr<PersistentKeyStringValue>;

    static GainedLevels read(const Stored& stored);
    static void write(const Stored& stored, const GainedLevels& levels);
    static void extend(const Stored& stored, const GainedLevels& levels);
    static void shorten(const Stored& stored, std::uint32_t seenLevel);
    void onPlayerLoaded();
    Stored open(const char* name) const;
    void tell();

    Shared<Bus> _bus;
    Shared<PlayerStatsModel> _player;
    Stored _levels;
    Stored _machines;
    /// Whether what was left is still to be told here.
    bool _isDue = true;
};

} // namespace brisnel
