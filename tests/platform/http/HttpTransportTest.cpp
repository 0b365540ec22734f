/*
 * Runs HttpTransport against a server in the same process and writes down each signal as it comes.
 * The fixture's listeners add to heard, so one string holds the whole course of a transfer:
 * opened, responded, progressed, ended, and at last completed or failed with the body. fetch()
 * starts a request and runs the loop until the transport is idle. The tests then vary the server's
 * answer, the address, or what a listener does in the middle. A status of 0 in ended means that no
 * answer came.
 */
#include "platform/http/HttpTransport.h"

#include "platform/TemporaryStorage.h"
#include "platform/http/RunningServer.h"
#include "platform/runtime/Loop.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <future>

using namespace platform;

namespace {

class HttpTransportTest : public testing::Test {
protected:
    HttpTransportTest() {
        server.Get("/hello", [](const httplib::Request&, httplib::Response& response) {
            response.set_header("x-Date", "today");
            response.set_content("Hello", "text/plain");
        });
        server.Get("/gone", [](const httplib::Request&, httplib::Response& response) {
            response.status = 410;
            response.set_content("update", "text/plain");
        });
        server.Get("/cut", [](const httplib::Request&, httplib::Response& response) {
            // It announces 10 bytes, sends 3 and gives up, so that the transfer breaks off after a
            // good status.
            response.set_content_provider(10, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
                sink.write("cut", 3);
                return false;
            });
        });
        server.Get("/silent", [this](const httplib::Request&, httplib::Response&) { silence.wait(); });
        // The answer repeats what arrived, with brackets around the parts that may be empty, so
        // that a test sees the request as the server got it.
        const auto echo = [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(fmt::format("{} {} [{}] {} [{}]", request.method, request.target, request.body,
                                             request.get_header_value("Content-Type"),
                                             request.get_header_value("x-id")),
                                 "text/plain");
        };
        server.Get("/echo", echo);
        server.Post("/echo", echo);
        server.Delete("/echo", echo);
        server.begin();

        transport->opened.add([this] { heard += "opened "; });
        transport->responded.add([this](int status, const HttpFields& headers) {
            heard += fmt::format("responded:{} ", status);
            // The server may add headers of its own, so just the one set above is noted.
            for (const auto& [name, value] : headers)
                if (name == "x-Date")
                    heard += name + "=" + value + " ";
        });
        transport->progressed.add(
            [this](double loaded, double total) { heard += fmt::format("{}/{} ", loaded, total); });
        transport->ended.add([this](int status) { heard += fmt::format("ended:{} ", status); });
        transport->completed.add([this] { heard += "completed:" + transport->body(); });
        transport->failed.add([this](const std::string& why) {
            heard += "failed:" + transport->body();
            reason = why;
        });
    }
    // A handler may still be waiting in /silent. It has to be released before the server, which
    // goes after this body, can end its threads.
    ~HttpTransportTest() override { endSilence.set_value(); }

    std::string at(const char* path) const { return fmt::format("http://127.0.0.1:{}{}", server.port(), path); }

    /// All that is heard of one transfer.
    std::string fetch(HttpRequest request) {
        heard.clear();
        transport->start(request);
        // start() returns before any listener is called, even for an address that is refused.
        EXPECT_EQ(heard, "");
        // The limit is twice the 30 s after which a silent server is given up.
        EXPECT_TRUE(loop.runUntil([&] { return !transport->isRunning(); }, 60'000));
        return heard;
    }

    // The promise and its future stand before the server and so outlive it, as its handlers wait
    // on them.
    std::promise<void> endSilence;
    std::shared_future<void> silence = endSilence.get_future();
    Running<> server;

    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<HttpTransport> transport = create<HttpTransport>();
    std::string heard;
    std::string reason;
};

/// A certificate that nobody vouches for.
class OwnCertificate {
public:
    // The certificate is its own issuer, is valid for an hour from now and names localhost. Name
    // and dates thus fit the address in the test, and what remains to object to is that nobody
    // trusts it. Signing comes last because the signature covers all the other fields.
    OwnCertificate() {
        X509_set_pubkey(certificate.get(), key.get());
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
        X509_NAME* name = X509_get_subject_name(certificate.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1,
                                   -1, 0);
        X509_set_issuer_name(certificate.get(), name);
        X509_sign(certificate.get(), key.get(), EVP_sha256());
    }

    // OpenSSL's objects need its own functions to free them, which the deleters call.
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{EVP_EC_gen("P-256"), &EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> certificate{X509_new(), &X509_free};
};

} // namespace

TEST_F(HttpTransportTest, TellsOfATransferInOrder) {
    EXPECT_EQ(fetch({at("/hello")}), "opened responded:200 x-Date=today 5/5 ended:200 completed:Hello");
    // An error status still brings its body, and that is complete before failed comes.
    EXPECT_EQ(fetch({at("/gone")}), "opened responded:410 6/6 ended:410 failed:update");
    // The status was 200, but 3 of 10 bytes make it a failure. What did arrive can be read.
    EXPECT_EQ(fetch({at("/cut")}), "opened responded:200 3/10 ended:200 failed:cut");
    // No server is expected on port 1, so opened doesn't come and the status is 0.
    EXPECT_EQ(fetch({"http://127.0.0.1:1/"}), "ended:0 failed:");
}

TEST_F(HttpTransportTest, SendsTheRequestAsItIsGiven) {
    const HttpFields variables{{"a", "1 &2"}, {"b", "ü"}};
    const std::string form = "application/x-www-form-urlencoded";
    // The space and the & inside a value are escaped so that they don't split it, and ü becomes
    // its two UTF-8 bytes.
    const std::string encoded = "a=1%20%262&b=%C3%BC";
    // Variables go into the address with GET, after a ? or after & if there is one already, and
    // into the body with POST. The form type goes along even with a DELETE that has no body, but
    // not with a GET.
    const std::pair<HttpRequest, std::string> cases[] = {
        {{.url = at("/echo"), .headers = {{"x-id", "7"}}, .variables = variables}, "GET /echo?" + encoded + " []  [7]"},
        {{.url = at("/echo?c"), .variables = variables}, "GET /echo?c&" + encoded + " []  []"},
        {{.url = at("/echo"), .method = "POST", .variables = variables},
         "POST /echo [" + encoded + "] " + form + " []"},
        {{.url = at("/echo"), .method = "POST", .headers = {{"x-id", ""}}, .body = "raw", .contentType = "x/y"},
         "POST /echo [raw] x/y []"},
        {{.url = at("/echo"), .method = "DELETE"}, "DELETE /echo [] " + form + " []"},
    };
    for (const auto& [request, answer] : cases) {
        fetch(request);
        EXPECT_EQ(transport->body(), answer);
    }
}

TEST_F(HttpTransportTest, RefusesWhatIsNotSafe) {
    EXPECT_EQ(fetch({"http://example.com/"}), "ended:0 failed:");
    EXPECT_EQ(reason, "Only encrypted connections leave this machine");
    // The first two look local at a glance, but the host is example.com: in one the number is part
    // of its name, in the other localhost is a user name.
    for (const char* url : {"http://127.0.0.1.example.com/", "http://localhost@example.com/", "file:///etc/passwd", ""})
        EXPECT_EQ(fetch({url}), "ended:0 failed:") << url;
    // The line break in the value would begin a second header, so the request isn't sent at all.
    EXPECT_EQ(fetch({.url = at("/echo"), .headers = {{"x-id", "1\r\nx-other: 2"}}}), "ended:0 failed:");

    const OwnCertificate own;
    Running<httplib::SSLServer> impostor(own.certificate.get(), own.key.get());
    impostor.begin();
    EXPECT_EQ(fetch({fmt::format("https://localhost:{}/", impostor.port())}), "ended:0 failed:");
    // The reason is checked too, since a server that can't be reached would give the same signals.
    EXPECT_NE(reason.find("certificate"), std::string::npos) << reason;
}

TEST_F(HttpTransportTest, GivesUpOnASilentServer) {
    const double start = clock.sinceStart();
    // The connection itself succeeds, so opened comes, and the wait for an answer ends after 30 s.
    EXPECT_EQ(fetch({at("/silent")}), "opened ended:0 failed:");
    EXPECT_NEAR(clock.sinceStart() - start, 30'000, 100);
}

TEST_F(HttpTransportTest, HearsNothingOfAClosedTransfer) {
    // The fixture's listener was added earlier and notes "opened " before this one closes the
    // transfer.
    transport->opened.add([&] { transport->close(); });
    EXPECT_EQ(fetch({at("/hello")}), "opened ");
    loop.advance(100);
    EXPECT_EQ(heard, "opened ");

    auto dropped = create<HttpTransport>();
    dropped->opened.add([&] { heard += "dropped"; });
    dropped->start({at("/hello")});
    dropped.reset();
    // The loop goes on for a while so that a late signal of the dropped transfer would be heard.
    loop.advance(100);
    EXPECT_EQ(heard, "opened ");
}

TEST_F(HttpTransportTest, AListenerMayThrowOrStartAnew) {
    loop.uncaughtError.add([&](UncaughtError& error) {
        heard += "error ";
        error.isHandled = true;
    });
    // The exception goes to the loop's uncaughtError, and the transfer goes on with its progress
    // and its end.
    transport->responded.add([&](int status, const HttpFields&) {
        if (status == 410)
            throw std::runtime_error("in a listener");
    });
    // The new transfer starts while the old one is still reporting its failure. The transport is
    // then running again, so fetch() waits for the second as well and returns both.
    transport->failed.add([&] { transport->start({at("/hello")}); });
    EXPECT_EQ(fetch({at("/gone")}), "opened responded:410 error 6/6 ended:410 failed:update"
                                    "opened responded:200 x-Date=today 5/5 ended:200 completed:Hello");
}

TEST_F(HttpTransportTest, ReadsTheApplicationsFiles) {
    const TemporaryStorage storage;
    const files::Path former = files::applicationDirectory();
    files::write(storage / "x.xml", "<x/>");
    files::setApplicationDirectory(storage.directory());
    // A file gives the same signals as a server would, with a made-up status of 200.
    EXPECT_EQ(fetch({"app:/x.xml"}), "opened responded:200 4/4 ended:200 completed:<x/>");
    // A missing file is reported like a server that can't be reached, not with a status of its
    // own.
    EXPECT_EQ(fetch({"app:/y.xml"}), "ended:0 failed:");
    // The folder is set for the whole process, and the temporary one is about to go.
    files::setApplicationDirectory(former);
}
