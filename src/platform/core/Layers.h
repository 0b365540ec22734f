#pragma once

// A layer takes the names of those below it for its own.

namespace platform {}

namespace sorbel {
using namespace platform;
}

namespace brisnel {
using namespace sorbel;
}
