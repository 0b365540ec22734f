/*
 * Compares the REST client with bare libcurl on the same endpoint of a local server. Each side
 * sends 500 requests, one after the other, so the ratio shows what the client adds to a single
 * request. The endpoint's description makes the client send the same header that the bare version
 * writes by hand.
 */
#include "Measure.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Loop.h"
#include "server/Server.h"
#include "sorbel/rest/RESTServiceManager.h"

#include <curl/curl.h>
#include <fmt/format.h>

namespace {

constexpr int requests = 500;

/// Requests one after the other through the whole client.
void request(sorbel::RESTServiceManager& client) {
    for (int count = 0; count < requests; ++count) {
        bool hasEnded = false;
        const auto end = [&](const sorbel::RestAnswer&) { hasEnded = true; };
        // The same callback is passed for both outcomes, so the wait ends with either.
        client.callEndpoint("bootstrap", platform::record({{"id", "token"}}), end, end);
        platform::Loop::current().runUntil([&] { return hasEnded; }, 1000);
    }
}

// libcurl takes any other number than the one it passed for a failure and breaks off the transfer.
// Its second argument is always 1.
std::size_t append(const char* bytes, std::size_t, std::size_t size, std::string* body) {
    body->append(bytes, size);
    return size;
}

/// The same requests with what libcurl needs for them, and no more.
void requestBare(CURLM* connections, const std::string& url) {
    // Each request has a handle of its own, but the multi handle keeps the connection open for the
    // next.
    for (int count = 0; count < requests; ++count) {
        std::string body;
        CURL* handle = curl_easy_init();
        curl_slist* headers = curl_slist_append(nullptr, "x-id: token");
        curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, append);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, &body);
        curl_multi_add_handle(connections, handle);
        // Starting at 1 makes sure of a first perform; the poll then sleeps until something
        // happens, for a second at most.
        for (int running = 1; running > 0;) {
            curl_multi_perform(connections, &running);
            if (running > 0)
                curl_multi_poll(connections, nullptr, 0, 1000, nullptr);
        }
        // The handle leaves the multi handle before it is cleaned up. The headers go last, since
        // libcurl doesn't copy that list.
        curl_multi_remove_handle(connections, handle);
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
}

double compareRequests() {
    server::Server server(".");
    // The address needs the port that start() returns, so the server comes before the description.
    const std::string url = fmt::format("http://127.0.0.1:{}/rest/bootstrap", server.start());
    platform::Loop loop;
    const pugi::xml_document description = platform::parseXml(fmt::format(R"(<rest><endpoints>
          <endpoint id="bootstrap" url="{}">
            <request_vars><request_var id="id" maps_to="x-id" http_header_var="true"/></request_vars>
            <parser responseParserClass="ProtobufResponseParser" responseTypeClass="BootStrapConfig"/>
          </endpoint></endpoints></rest>)",
                                                                          url));
    const auto client =
        platform::create<sorbel::RESTServiceManager>(sorbel::RESTServiceModel(description.document_element()));
    CURLM* connections = curl_multi_init();
    const double ratio = bench::ratio([&] { request(*client); }, [&] { requestBare(connections, url); });
    curl_multi_cleanup(connections);
    return ratio;
}

const bool isRequestRegistered = bench::add({"http_request", "x", 1.3, compareRequests});

} // namespace
