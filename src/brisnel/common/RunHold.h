#pragma once

namespace brisnel {

/// Keeps the game from beginning anew for as long as it lives. Whoever shows how a payment or a sign-in goes, or a page
/// that the player looks at, has one as a member.
class RunHold {
public:
    RunHold() { ++_count; }
    ~RunHold() { --_count; }
    RunHold(const RunHold&) = delete;
    RunHold& operator=(const RunHold&) = delete;

    /// Whether anything is under way that the player would miss.
    static bool isAny() { return _count > 0; }

private:
    static inline int _count = 0;
};

} // namespace brisnel
