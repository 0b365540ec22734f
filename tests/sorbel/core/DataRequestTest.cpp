/*
 * Answers a request several times and checks that an answer drops the listeners of both signals,
 * so they must be added again before the next one.
 */
#include "sorbel/core/DataRequest.h"

#include "platform/core/Value.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

TEST(DataRequest, DropsItsListenersWithEachAnswer) {
    auto request = create<DataRequest>(record({{"groupName", "reels"}}));
    std::string heard;
    const auto listen = [&] {
        request->signalCompleted.add([&](DataRequest& done) { heard += done.data().text(); });
        request->signalFailed.add([&](DataRequest& failed, const std::string& reason) {
            heard += reason + (failed.data().isNone() ? "" : "!");
        });
    };
    listen();
    request->dispatchSuccess("loaded ");
    request->dispatchFailure("unheard");
    listen();
    request->dispatchFailure("gone");
    EXPECT_EQ(heard, "loaded gone");

    // The listener gives up the request's pointer while dispatchSuccess is still running, and the
    // dispatch must survive that.
    request->signalCompleted.add([&] { request.reset(); });
    request->dispatchSuccess({});
    EXPECT_EQ(request, nullptr);
}
