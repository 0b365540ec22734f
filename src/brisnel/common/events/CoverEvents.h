#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// Keeps the player from touching anything until the other event comes. Nothing is seen of it but a darker screen.
struct OpenCover : Named<"CoverContextEvents_OPEN"> {};
/// However often it was opened.
struct CloseCover : Named<"CoverContextEvents_CLOSE"> {};

} // namespace brisnel
