/*
 * Takes pieces in a thread that ends and gives them back in another, round after round, and checks
 * that memory in use does not grow.
 */
#include "platform/core/Pool.h"

#include <gtest/gtest.h>
#include <malloc.h>

#include <thread>
#include <vector>

TEST(Pool, DoesNotGatherWhatOtherThreadsTake) {
    constexpr std::size_t size = 64;
    std::vector<void*> pieces(1000);
    const auto bytesInUse = [&] {
        std::thread([&] {
            for (void*& piece : pieces)
                piece = platform::pool::take(size);
        }).join();
        for (void* piece : pieces)
            platform::pool::give(piece, size);
        return mallinfo2().uordblks;
    };
    for (int round = 0; round < 10; ++round)
        bytesInUse();
    const std::size_t before = bytesInUse();
    for (int round = 0; round < 100; ++round)
        bytesInUse();
    // A hundred rounds may add less than a single one takes: 1000 * 64 = 64,000 bytes.
    EXPECT_LT(bytesInUse(), before + pieces.size() * size);
}
