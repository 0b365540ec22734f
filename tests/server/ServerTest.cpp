/*
 * Tests an HTTP server over real loopback connections: what it serves, what it refuses, and which
 * faults and dates it produces on order. The first fixture writes a content folder and talks to
 * the started server through httplib's client; its tests add files, handlers and orders while the
 * server runs. The second starts the bare HTTP layer, and its tests mostly use plain sockets, so
 * that they can be slow, stop reading or watch a connection end. The replaced accept shares its
 * counter with the whole process, so a test that leaves it above 0 costs later ones their
 * connections.
 */
#include "server/Server.h"

#include "server/LimitedHttpServer.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <fstream>

namespace {

namespace fs = std::filesystem;

/// How many connections the system refuses next.
std::atomic<int> refusedConnections = 0;

// The members are initialized before the constructor's body runs, in the order of their
// declaration: the folder's name, the server on it, then the client, whose port comes from
// start(). So the server already listens when the first file is written, and it has to cope with
// content that appears and changes later. The process id in the name keeps test processes that run
// side by side apart.
class ServerTest : public testing::Test {
protected:
    ServerTest() {
        create_directories(folder / "content/packs");
        std::ofstream(folder / "secret") << "secret";
        release("{}");
        // The tests count on exactly 100000 bytes, all of them the same letter: a changed byte,
        // half a body or the rest of a range can then be told by counting.
        std::ofstream(folder / "content/packs/a-all-r1.pak") << std::string(100000, 'a');
    }
    ~ServerTest() override { remove_all(folder); }

    // Replaces the whole file, and tests call it again while the server runs. The argument goes
    // into the text as it is, so it has to be a complete JSON object, "{}" when nothing is
    // configured.
    void release(const char* configurations) {
        std::ofstream(folder / "content/release.json")
            << R"({"DlcIndex": [], "configuration-index": )" << configurations << '}';
    }

    const fs::path folder = fs::temp_directory_path() / ("server-" + std::to_string(getpid()));
    server::Server server{folder / "content"};
    httplib::Client client{"127.0.0.1", server.start()};
    const char* pack = "/content/packs/a-all-r1.pak";
};

} // namespace

/// Stands in for the system's.
extern "C" int accept(int socket, sockaddr* address, socklen_t* length) {
    // With 0 for its flags, accept4 does what accept does. Calling accept here would call this
    // function again without end.
    const int connection = accept4(socket, address, length, 0);
    if (connection < 0 || refusedConnections == 0)
        return connection;
    // The connection is really taken and closed, so the client sees it end instead of waiting in
    // the queue. errno is set after close, which could change it.
    --refusedConnections;
    close(connection);
    errno = ECONNABORTED;
    return -1;
}

TEST_F(ServerTest, ServesTheContentAndNothingElse) {
    const auto index = client.Get("/rest/dlc_index");
    EXPECT_EQ(index->body, R"({"DlcIndex":[]})");
    // 20 characters are the length of a date like 2031-12-24T18:00:00Z.
    EXPECT_EQ(index->get_header_value("x-sorbel-date").size(), 20);
    EXPECT_EQ(client.Get(pack)->body.size(), 100000);
    // In turn a folder, a step upwards from the root, one from a folder that exists, the same with
    // encoded dots, and a second slash that would leave an absolute path, which replaces the
    // folder when it is appended to one. The file "secret" does lie next to the content, so a 404
    // doesn't just mean that there is nothing.
    for (const char* path : {"/content/packs", "/content/../secret", "/content/packs/../../secret",
                             "/content/%2e%2e/secret", "/content//etc/hostname"})
        EXPECT_EQ(client.Get(path)->status, 404) << path;
}

TEST_F(ServerTest, ServesPagesToEveryoneAndConfigurationsToPlayers) {
    create_directory(folder / "content/images");
    std::ofstream(folder / "content/images/feed-1.png") << "picture";
    std::ofstream(folder / "content/help-1.html") << "<p>Help";
    std::ofstream(folder / "content/fans-1.html") << "<p>Fans";
    std::ofstream(folder / "content/math-1.pb") << "math";
    std::ofstream(folder / "content/outcome_events-1.pb") << "events";
    // An address needn't name a file: the index leads from "feed" to images/feed-1.png, which is
    // then served as images/feed.png. Two entries may share one file, as help-en and en-1001 do.
    release(R"({"help-en": {"cdn-url": "help-1.html"}, "math": {"cdn-url": "math-1.pb"},
                "en-1001": {"cdn-url": "help-1.html"}, "de-1001": {"cdn-url": "fans-1.html"},
                "feed": {"cdn-url": "images/feed-1.png"}, "outcome_events": {"cdn-url": "outcome_events-1.pb"}})");
    // A language without a page of its own, or no language at all, gets the English one. "1001"
    // finds en-1001 in the same way, as this request has no Accept-Language.
    for (const char* path : {"/pages/help-en", "/pages/help-fr", "/pages/help", "/pages/1001"})
        EXPECT_EQ(client.Get(path)->body, "<p>Help") << path;
    EXPECT_EQ(client.Get("/pages/1001", {{"Accept-Language", "de-AT,en;q=0.5"}})->body, "<p>Fans");
    EXPECT_EQ(client.Get("/content/images/feed.png")->body, "picture");
    EXPECT_EQ(client.Get("/content/math-1.pb")->body, "math");
    // Being in the index is not enough for a page, as math shows, nor is lying in the content
    // folder enough for a download: outcome_events-1.pb exists and is refused, while math-1.pb is
    // served.
    for (const char* path : {"/pages/math", "/pages/other", "/pages/terms-fr", "/content/outcome_events-1.pb"})
        EXPECT_EQ(client.Get(path)->status, 404) << path;
    EXPECT_EQ(client.Get("/rest/config/resource?resource=outcome_events")->status, 401);
}

TEST_F(ServerTest, ThePageForSupportShowsOnlyWhatTheGameTells) {
    std::ofstream(folder / "content/support-1.html") << "%details%";
    release(R"({"support-ENG": {"cdn-url": "support-1.html"}})");
    // httplib keeps parameters sorted by name, so device is sent first. The expected list begins
    // with orxId, which shows that the page has an order of its own.
    const httplib::Params told{
        {"orxId", "0a9f"}, {"locale", "ENG_US"}, {"device", "Brisnel iOS_iPhone OS 12.4 iPhone10,1"}};
    // Names that the page doesn't know are left out, even with a harmless value like that of hint.
    // A known name with an unfitting value is left out as a whole rather than stripped of some
    // characters, so nothing remains of the list.
    const httplib::Params others{
        {"platform", "call 0900"}, {"device", "http://a_b"}, {"orxId", "<b>"}, {"hint", "0a9f"}};
    const auto page = [&](const httplib::Params& details) {
        return client.Get("/web/customer-service/support-ticket", details, httplib::Headers())->body;
    };
    EXPECT_EQ(page(told), "<li>orxId: 0a9f</li><li>locale: ENG_US</li>"
                          "<li>device: Brisnel iOS_iPhone OS 12.4 iPhone10,1</li>");
    EXPECT_EQ(page(others), "");
}

TEST_F(ServerTest, AnswersNoPageThatSomebodyVisits) {
    server.takeOrders();
    const std::string here = "localhost:" + std::to_string(server.port());
    for (const auto& [headers, status] : {std::pair{httplib::Headers{{"Host", here}}, 200},
                                          {{{"Host", here}, {"Origin", "https://example.com"}}, 403},
                                          {{{"Host", "example.com"}}, 403}}) {
        EXPECT_EQ(client.Post("/date", headers, "now", "text/plain")->status, status);
        EXPECT_EQ(client.Get("/rest/dlc_index", headers)->status, status);
    }
}

TEST_F(ServerTest, TellsOfItsFailuresHereAndNobodyElse) {
    // The first argument is the name under which the failure is reported, the second the path.
    server.get("broken", "/broken", [](const auto&, auto&) { throw std::runtime_error("the cellar is full"); });
    testing::internal::CaptureStderr();
    const auto answer = client.Get("/broken");
    // This is read as soon as the answer is there, so the server has to write its message before
    // it sends the answer.
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "brisnel_server: broken fails. the cellar is full\n");
    EXPECT_EQ(answer->status, 500);
    EXPECT_EQ(answer->body, "");
    // An exception's text could also get out in a header, so each value is searched and not just
    // the body.
    for (const auto& [name, value] : answer->headers)
        EXPECT_EQ(value.find("cellar"), std::string::npos) << name;
}

TEST_F(ServerTest, TakesOrdersOnlyWhenItWasStartedForThat) {
    EXPECT_EQ(client.Post("/fail", "dlc_index", "text/plain")->status, 404);
    EXPECT_EQ(client.Post("/date", "now", "text/plain")->status, 404);
}

TEST_F(ServerTest, FailsAsOftenAsTold) {
    server.takeOrders();
    EXPECT_EQ(client.Post("/fail", "dlc_index times=2 status=503 date=", "text/plain")->status, 200);
    // times=2 is used up by the first two answers, and the third is whole again. The pack fetched
    // in between belongs to another endpoint: it neither fails nor uses up one of the two.
    for (const int status : {503, 503, 200}) {
        const auto answer = client.Get("/rest/dlc_index");
        EXPECT_EQ(answer->status, status);
        EXPECT_EQ(answer->has_header("x-sorbel-date"), status == 200);
        EXPECT_EQ(client.Get(pack)->status, 200);
    }
    // A misspelt order is answered with the very word that was wrong, so that a typing error
    // doesn't pass for a fault that was ordered.
    EXPECT_EQ(client.Post("/fail", "dlc_index sttaus=503", "text/plain")->body, "\"sttaus=503\" is not understood");
    EXPECT_EQ(client.Post("/fail", "dlc_idnex status=503", "text/plain")->body, "there is no endpoint \"dlc_idnex\"");
}

TEST_F(ServerTest, HasTheDateThatItIsGiven) {
    server.takeOrders();
    const auto date = [&] { return client.Get("/rest/dlc_index")->get_header_value("x-sorbel-date"); };
    const std::string today = date().substr(0, 10);
    EXPECT_EQ(client.Post("/date", "2031-12-24T18:00", "text/plain")->status, 200);
    // The clock goes on from the date it was given, so the comparison stops at the minute, which
    // is the first 16 characters.
    EXPECT_EQ(date().substr(0, 16), "2031-12-24T18:00");
    // A date that breaks off is refused, and the one set before stays in force.
    EXPECT_EQ(client.Post("/date", "2031-12-24T", "text/plain")->status, 400);
    EXPECT_EQ(date().substr(0, 16), "2031-12-24T18:00");
    client.Post("/date", "now", "text/plain");
    EXPECT_EQ(date().substr(0, 10), today);
}

TEST_F(ServerTest, HasGamesUpdatedThatCannotReadThePacks) {
    const auto statusOf = [this](const char* path, const char* version) {
        return client.Get(path, {{"x-sorbel-version", version}})->status;
    };
    // The oldest version that will do lies above 1.1.0 and is at most 1.2.0. A version of two
    // parts is compared as well, and an empty one doesn't count as too old.
    for (const auto& [version, isTooOld] : {std::pair("1.1.0", true), {"1.2.0", false}, {"2.0", false}, {"", false}}) {
        EXPECT_EQ(statusOf("/rest/version", version), isTooOld ? 410 : 201) << version;
        EXPECT_EQ(statusOf("/rest/config_index", version), isTooOld ? 404 : 200)
            << "It asks for the version only when it gets to the lobby, or nothing here";
    }
    EXPECT_EQ(client.Get("/rest/version", {{"x-sorbel-version", "0.9"}})->body, R"({"force-upgrade":true})");
}

TEST_F(ServerTest, BreaksBodies) {
    server.faults().order("content body=spoiled");
    const auto spoiled = client.Get(pack);
    // Just one of the 100000 bytes is something else now.
    EXPECT_EQ(std::count(spoiled->body.begin(), spoiled->body.end(), 'a'), 99999);

    server.faults().order("content body=cut");
    // A body that ends before its announced length gives no answer at all in httplib, so the
    // result itself is false.
    EXPECT_FALSE(client.Get(pack));

    server.faults().order("content body=stalled");
    // A stalled body leaves the connection open, so the client's patience is what ends the
    // request. It is short to keep the test quick.
    client.set_read_timeout(std::chrono::milliseconds(100));
    size_t received = 0;
    // The receiver counts what arrives before the failure and returns true to go on reading. Half
    // of the 100000 bytes come through.
    EXPECT_FALSE(client.Get(pack, [&](const char*, size_t length) { return received += length, true; }));
    EXPECT_EQ(received, 50000);
}

TEST_F(ServerTest, SendsTheRestOfAFileButNotItsPartsAtWill) {
    const auto expectAnswer = [&](const char* range, int status, std::size_t size) {
        const auto answer = client.Get(pack, {{"Range", range}});
        EXPECT_EQ(answer->status, status) << range;
        EXPECT_EQ(answer->body.size(), size) << range;
    };
    // 100000 - 99000 leaves 1000 bytes. The last byte has the number 99999, so a range from 100000
    // has nothing to begin with. Several ranges in one request are ignored and the file is sent
    // once, or these three would make the answer three times as large.
    expectAnswer("bytes=99000-", 206, 1000);
    expectAnswer("bytes=100000-", 416, 0);
    expectAnswer("bytes=0-,0-,0-", 200, 100000);

    server.faults().order("content body=cut");
    size_t received = 0;
    EXPECT_FALSE(client.Get(pack, {{"Range", "bytes=99000-"}},
                            [&](const char*, size_t length) { return received += length, true; }));
    // The cut halves what would have been sent, here 1000 bytes, and not the file.
    EXPECT_EQ(received, 500);
}

TEST_F(ServerTest, ReadsFormsOfAnyLength) {
    server.post("form", "/form", server::Server::withForm([](const auto& request, auto& response) {
                    response.set_content(request.get_param_value("receipt"), "text/plain");
                }));
    // The length is far above the 8192 bytes at which httplib by default stops accepting such a
    // form. A plus sign has to travel encoded, as a bare one means a space in a form, so the
    // comparison also checks the decoding.
    const std::string receipt(100'000, '+');
    EXPECT_EQ(client.Post("/form", httplib::Params{{"platform", "IOS"}, {"receipt", receipt}})->body, receipt);
}

TEST_F(ServerTest, UnpacksNothing) {
    server.takeOrders();
    client.set_compress(true);
    // The order is sent compressed. Had the server unpacked and obeyed it, the next answer would
    // have the status 503.
    client.Post("/fail", "dlc_index status=503", "text/plain");
    EXPECT_EQ(client.Get("/rest/dlc_index")->status, 200);
}

// The port is known after binding, and connections are taken from begin() on. Tests change limits
// and add handlers after that, but before they connect.
class LimitedHttpServerTest : public testing::Test {
protected:
    LimitedHttpServerTest() {
        server.Get("/", [](const httplib::Request&, httplib::Response& response) { response.status = 204; });
        port = server.bind_to_any_port("127.0.0.1");
        server.begin();
    }

    // Gives a bare connection, on which the test decides about each byte. The caller has to close
    // it. A failure is noted with EXPECT, because gtest's ASSERT can't be used in a function that
    // returns a value.
    int connectPlainly() const {
        const int client = socket(AF_INET, SOCK_STREAM, 0);
        const sockaddr_in address{.sin_family = AF_INET,
                                  .sin_port = htons(static_cast<std::uint16_t>(port)),
                                  .sin_addr = {htonl(INADDR_LOOPBACK)},
                                  .sin_zero = {}};
        EXPECT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        return client;
    }

    server::LimitedHttpServer server;
    int port = 0;
};

TEST_F(LimitedHttpServerTest, ASlowRequestLosesItsConnection) {
    server.longestRequest = std::chrono::milliseconds(100);
    const int slow = connectPlainly();
    constexpr int tooLong = 1000;
    int letters = 0;
    // A letter every 10 ms keeps the connection busy, so a limit on silence alone would not end
    // it; the 100 ms for the whole request do. Without MSG_NOSIGNAL, sending to a closed
    // connection would kill the test process. If the server never closes, the loop gives up after
    // 1000 letters, about 10 seconds.
    for (char letter = 'G'; letters < tooLong && send(slow, &letter, 1, MSG_NOSIGNAL) == 1; letter = 'E', ++letters)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_LT(letters, tooLong);
    close(slow);
}

TEST_F(LimitedHttpServerTest, EndsWithoutWaitingForWhoDoesNotRead) {
    constexpr std::size_t moreThanTheSystemKeeps = 50'000'000;
    server.set_write_timeout(std::chrono::milliseconds(200));
    server.Get("/large", [](const auto&, httplib::Response& response) {
        response.set_content(std::string(moreThanTheSystemKeeps, 'a'), "text/plain");
    });
    const int client = connectPlainly();
    const std::string_view request = "GET /large HTTP/1.1\r\n\r\n";
    send(client, request.data(), request.size(), 0);
    char first = 0;
    // Once the first byte is here, the server is in the middle of sending. The rest doesn't fit
    // into the system's buffers, so it is stuck there when end() is called.
    EXPECT_EQ(recv(client, &first, 1, 0), 1);
    const auto end = std::async(std::launch::async, [this] { server.end(); });
    // The result is only kept at first. The future of std::async waits for its task when it is
    // destroyed, so the client has to be closed before that, even if the server hangs.
    const bool hasEnded = end.wait_for(std::chrono::seconds(3)) == std::future_status::ready;
    // Whoever still waits goes on now.
    close(client);
    EXPECT_TRUE(hasEnded);
}

TEST_F(LimitedHttpServerTest, TellsTheClientWhenAnAnswerTakesTooMuchMemory) {
    // Throws what a failed allocation would throw, without using up any memory.
    server.set_logger([](const auto&, const auto&) { throw std::bad_alloc(); });
    const int client = connectPlainly();
    const std::string_view request = "GET / HTTP/1.1\r\n\r\n";
    send(client, request.data(), request.size(), 0);
    const timeval patience{.tv_sec = 5, .tv_usec = 0};
    setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    ssize_t length = 0;
    // Reads whatever comes until the connection ends. recv gives 0 when the server has closed it,
    // but -1 when the 5 seconds pass in silence, which would mean that the client is left waiting.
    for (char answer[100]; (length = recv(client, answer, sizeof answer, 0)) > 0;)
        ;
    EXPECT_EQ(length, 0);
    close(client);
}

TEST_F(LimitedHttpServerTest, GoesOnAfterARefusedConnection) {
    refusedConnections = 1;
    // This request meets the refusal, and its outcome doesn't matter. The counter then shows that
    // the server did go through the replaced accept. The second client opens a connection of its
    // own, which must be served.
    httplib::Client("127.0.0.1", port).Get("/");
    EXPECT_EQ(refusedConnections, 0);
    const auto answer = httplib::Client("127.0.0.1", port).Get("/");
    EXPECT_TRUE(answer && answer->status == 204);
}
