/*
 * Runs the REST client against a real HTTP server on this machine, under a stepped clock, so that
 * retries and timeouts cost little real time. The fixture gives the server four fixed answers and
 * builds a client for its port; a test orders faults by endpoint name, makes a call and compares
 * the answer, the clock and the request count. The tests of server time share the one ServerTime
 * instance and call onResume on it before they order a date.
 */
#include "sorbel/rest/RESTServiceManager.h"

#include "platform/files/Xml.h"
#include "platform/runtime/Loop.h"
#include "proto/Award.h"
#include "server/Server.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/core/ServerTime.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <httplib.h>
#include <nlohmann/json.hpp>

using namespace platform;
using namespace sorbel;
using testing::AllOf;
using testing::ElementsAre;
using testing::Gt;
using testing::HasSubstr;
using testing::Lt;

namespace {

class RESTServiceManagerTest : public testing::Test {
protected:
    RESTServiceManagerTest() {
        const auto answer = [&](const char* name, std::string body) {
            server.get(name, std::string("/") + name, [this, body](const server::Request&, server::Response& response) {
                // Counts the requests that get this far. One that is answered by an ordered status
                // 500 doesn't, as the retry test relies on.
                ++requests;
                response.set_content(body, "text/plain");
            });
        };
        answer("json", R"({"id": "a"})");
        answer("text", "");
        answer("award", proto::write(proto::Award{.name = "coins", .value = "5"}));
        answer("retried", "[]");
        // The port is known once the server has started, so the client comes last.
        client = clientFor(server.start());
    }

    std::shared_ptr<RESTServiceManager> clientFor(int port) {
        const pugi::xml_document document = parseXml(fmt::format(R"(<rest>
          <environments><env><server url="http://127.0.0.1:{}/"/></env></environments>
          <endpoints>
            <endpoint id="json" url="json" timeout="15"/>
            <endpoint id="text" url="text"><parser responseParserClass="PassthroughTextResponseParser"/></endpoint>
            <endpoint id="award" url="award">
              <parser responseParserClass="ProtobufResponseParser" responseTypeClass="Award"/>
            </endpoint>
            <endpoint id="retried" url="retried" retry="true" retryCount="2">
              <request_vars><request_var id="id" source="values"/></request_vars>
            </endpoint>
          </endpoints></rest>)",
                                                                 port));
        return create<RESTServiceManager>(RESTServiceModel(document.document_element()));
    }

    // Makes one call and waits up to 120 seconds of the loop's time for its answer. Both callbacks
    // store into the same list, so an answer that came twice or by both ways would be noticed.
    RestAnswer call(const char* endpoint) {
        std::vector<RestAnswer> answers;
        const auto keep = [&](const RestAnswer& answer) { answers.push_back(answer); };
        client->callEndpoint(
            endpoint, nullptr,
            [&](const RestAnswer& answer) {
                EXPECT_TRUE(answer.isSuccess());
                keep(answer);
            },
            [&](const RestAnswer& answer) {
                EXPECT_FALSE(answer.isSuccess());
                keep(answer);
            },
            {{"values", values}});
        EXPECT_TRUE(loop.runUntil([&] { return !answers.empty(); }, 120'000));
        // Leaves time for a second answer to turn up. This adds 30 seconds to each call, which the
        // tests that measure time must take into account.
        loop.advance(30'000);
        EXPECT_EQ(answers.size(), 1);
        return answers.at(0);
    }

    std::atomic<int> requests = 0;
    /// Before the loop, whose end closes the connections that the server would wait for.
    server::Server server{"."};
    // Stands before the replacement and the loop, which refer to it: members are destroyed in
    // reverse order, so the clock outlives both.
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<RESTServiceManager> client;
    std::shared_ptr<Record> values = record({{"id", "a"}});
    LogRecorder log;
};

} // namespace

TEST_F(RESTServiceManagerTest, ReadsEachKindOfAnswer) {
    EXPECT_EQ((*call("json").json)["id"], "a");
    EXPECT_EQ(call("text").status, 200);
    EXPECT_EQ(call("award").as<proto::Award>()->value, "5");
    EXPECT_THROW(call("unknown"), std::exception);
}

TEST_F(RESTServiceManagerTest, TellsWhatWentWrong) {
    for (const auto& [fault, status] :
         {std::pair("json status=410", 410), std::pair("json body=spoiled", 200), std::pair("json body=cut", 200)}) {
        server.faults().order(fault);
        EXPECT_EQ(call("json").status, status) << fault;
    }
    // What the server said stays out of the log.
    EXPECT_THAT(log.lines, testing::Each(testing::Not(HasSubstr("\"id\""))));
    // The status is that of the last attempt, not of one before.
    client = clientFor(1);
    // The new client finds nobody at port 1. The status must be 0, not the 200 of the calls
    // before.
    EXPECT_EQ(call("json").status, 0);
}

TEST_F(RESTServiceManagerTest, TriesAgainLaterAndLater) {
    // With retryCount 2 there are three attempts: two get the ordered 500, and the third reaches
    // the handler.
    server.faults().order("retried times=2 status=500");
    const double start = clock.sinceStart();
    EXPECT_EQ(call("retried").status, 200);
    EXPECT_EQ(requests, 1);
    // 2 and 4 seconds, and the 30 after the call.
    EXPECT_NEAR(clock.sinceStart() - start, 36'000, 500);

    // Nine faults outlast the three attempts, so the caller gets the 500 of the last one.
    server.faults().order("retried times=9 status=500");
    EXPECT_EQ(call("retried").status, 500);
    server.faults().order("retried");
    EXPECT_EQ(requests, 1);
}

TEST_F(RESTServiceManagerTest, EndsWhenAValueIsGoneMeanwhile) {
    server.faults().order("retried times=9 status=500");
    // One second falls between the first attempt and the retry two seconds later. The retry then
    // lacks its required "id", and the call ends with status 0.
    after(1000, [&] { values->remove("id"); });
    EXPECT_EQ(call("retried").status, 0);
    EXPECT_FALSE(client->callEndpoint("retried", nullptr, nullptr, nullptr, {{"values", values}}));
}

TEST_F(RESTServiceManagerTest, GivesUpOnASilentServer) {
    server.faults().order("json delay=600000");
    const double start = clock.sinceStart();
    const RestAnswer answer = call("json");
    EXPECT_EQ(answer.status, 0);
    // The endpoint's timeout is 15 seconds. The 30 that call() adds are taken off first.
    EXPECT_THAT(clock.sinceStart() - start - 30'000, AllOf(Gt(14'900), Lt(25'000)));
}

TEST_F(RESTServiceManagerTest, TakesTheServersTimeWhenItIsWanted) {
    ServerTime& time = ServerTime::instance();
    time.onResume();
    server.faults().order("json date=2025-01-31T12:00:00Z");
    const double start = clock.sinceStart();
    for (int answer = 0; answer < 2; ++answer) {
        call("json");
        // The start stays the same for both rounds. After the second, about 60 seconds have
        // passed, and the time must be 12:01:00: a later answer may not set it back to 12:00.
        EXPECT_NEAR(time.time() - (clock.sinceStart() - start), 1'738'324'800'000, 1000);
    }
}

/// A device that was put away reads the answers of before first.
TEST_F(RESTServiceManagerTest, IgnoresWhatTheServerSaidBeforeTheDeviceSlept) {
    constexpr double hour = 3'600'000;
    ServerTime& time = ServerTime::instance();
    time.onResume();
    server.faults().order("json times=1 date=2025-01-31T12:00:00Z");
    int failures = 0;
    loop.onResultAwaited = [] { return 5000; };
    client->callEndpoint("json", nullptr, nullptr, [&](const RestAnswer&) { ++failures; }, {});
    loop.onResultAwaited = {};
    loop.advance(1000);
    // Moves the clock without running the loop, as when a device sleeps with a request under way.
    clock.advance(hour);
    loop.advance(1000);
    EXPECT_EQ(failures, 1);
    server.faults().order("json date=2025-01-31T13:00:00Z");
    const double start = clock.sinceStart();
    call("json");
    // An hour more than the first date: the 13:00 answer counts, and the 12:00 one has left no
    // trace.
    EXPECT_NEAR(time.time() - (clock.sinceStart() - start), 1'738'324'800'000 + hour, 1000);
}

TEST_F(RESTServiceManagerTest, KnowsWhoHasAnsweredInAServersPlace) {
    // A server that tells no date is as good as any.
    server.faults().order("json date= status=409");
    EXPECT_EQ(call("json").status, 409);

    // This answer carries a date. From here on, one without a date is taken for somebody else's,
    // and gives status 0 and no body whatever its own status was.
    EXPECT_EQ(call("text").status, 200);
    for (const int status : {200, 202, 302, 401, 403, 409, 410, 503}) {
        server.faults().order(fmt::format("json date= status={}", status));
        const RestAnswer answer = call("json");
        EXPECT_EQ(answer.status, 0) << status;
        EXPECT_EQ(answer.body, "") << status;
        server.faults().order(fmt::format("json status={}", status));
        EXPECT_EQ(call("json").status, status);
    }
    // It is asked again like one that doesn't answer.
    server.faults().order("retried times=2 date=");
    EXPECT_EQ(call("retried").status, 200);
}
