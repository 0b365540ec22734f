#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// Keeps the player from touching anything until the other event comes. Nothing is seen of it but a darker screen.
struct OpenCover {
    static constexpr const char* TYPE = "CoverContextEvents_OPEN";
    bool isDarkAtOnce = false;
};
/// However often it was opened.
struct CloseCover : Named<"CoverContextEvents_CLOSE"> {};

/// What the cover is there for takes long: a button comes, by which the player can give that up.
struct OfferToCancel : Named<"CoverContextEvents_OFFER_TO_CANCEL"> {};
/// The player has pressed it. Whoever has opened the cover ends what it waits for, and closes it.
struct WaitingCancelled : Named<"CoverContextEvents_CANCELLED"> {};

} // namespace brisnel
