#pragma once

#include <atomic>

/// How often this program has allocated memory.
extern std::atomic<int> allocations;
