#pragma once

#include "platform/core/Event.h"
#include "proto/Gamble.h"

namespace brisnel {

/// The player has opened a chest of the gamble.
class GambleChangeEvent : public platform::Described<GambleChangeEvent, platform::Event> {
public:
    static constexpr const char* SEND_GAMBLE_CHANGE = "SendGambleChangeCommand";

    GambleChangeEvent(proto::GambleResult result, double visualWin)
        : Described(SEND_GAMBLE_CHANGE), result(std::move(result)), visualWin(visualWin) {}

    const proto::GambleResult result;
    /// What is at stake now, in hundredths of a coin.
    const double visualWin;

    std::shared_ptr<Event> clone() const override { return platform::create<GambleChangeEvent>(result, visualWin); }
};

} // namespace brisnel
