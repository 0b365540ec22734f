#pragma once

namespace brisnel {

/// A page lies over the game for as long as it lives, such as an advertisement. The player looks at it, so nobody waits
/// for the game meanwhile.
class OpenPage {
public:
    OpenPage() { ++_count; }
    ~OpenPage() { --_count; }
    OpenPage(const OpenPage&) = delete;
    OpenPage& operator=(const OpenPage&) = delete;

    static bool isAny() { return _count > 0; }

private:
    static inline int _count = 0;
};

} // namespace brisnel
