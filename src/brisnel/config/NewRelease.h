#pragma once

#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/config/ConfigIndex.h"
#include "platform/context/Command.h"
#include "sorbel/assets/DlcIndex.h"

#include <optional>

namespace brisnel {

/// A new release of the content comes while the game runs, which reads the indexes once a run. When a file that they
/// name is gone, it has them read again, and all goes on with what the new release has. What is here already stays as
/// it is until the next start. Who is on the way to something that there is no more is led home.
class NewRelease : public Described<NewRelease, Actor> {
public:
    NewRelease() { bus().on<ListedFileMissing>(bound<&NewRelease::readIndexes>(this)); }

private:
    void readIndexes();
    void apply();
    void checkVersion();

    /// When that was last done.
    std::optional<double> _lastReading;
    std::optional<DlcIndex> _packs;
    std::optional<ConfigIndex> _configurations;
};

} // namespace brisnel
