/*
 * Carries HTTP transfers on a single libcurl multi handle: `start` takes a transfer in, `poll`
 * moves all of them on and lets them report, and `stop` takes one out. The callbacks write the
 * status, headers and body straight into the HttpTransfer, to which libcurl holds a plain pointer.
 * Files of the application bypass libcurl but fill the same fields, and a refused address ends its
 * transfer at once; `poll` reports these too. A simulated slow network leaves libcurl at full
 * speed and instead counts in `carriedBytes` how much of a body may be seen.
 */
#include "platform/http/HttpSource.h"

#include "platform/files/Files.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <strings.h>

#include <algorithm>
#include <cmath>

namespace platform {
namespace {

// In milliseconds since the last sign of life, not since the start, so a long download that keeps
// coming isn't cut off.
constexpr double longestSilence = 30'000;
/// How long a stepped clock really waits for an answer.
constexpr std::chrono::milliseconds patience(500);
constexpr int lowestLoopback = 127;

/// A text that libcurl made.
struct CurlText {
    CurlText() = default;
    // Takes over the text and frees it in the end. A copy would free it a second time, hence there
    // is none.
    explicit CurlText(char* own) : text(own) {}
    ~CurlText() { curl_free(text); }
    CurlText(const CurlText&) = delete;
    CurlText& operator=(const CurlText&) = delete;
    // The pointer stays null when libcurl has no such part or a call fails; that reads as an empty
    // text.
    std::string_view view() const { return text ? text : ""; }
    char* text = nullptr;
};

bool isLoopback(std::string_view host) {
    in_addr address{};
    // The highest byte decides, so the whole loopback block counts and not just its first address.
    // A name that merely begins with such a number isn't read as an address and goes on to the
    // comparison below.
    if (inet_pton(AF_INET, std::string(host).c_str(), &address) == 1)
        return ntohl(address.s_addr) >> 24 == lowestLoopback;
    return host == "localhost" || host == "[::1]";
}

using Address = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

/// What speaks against asking that address; nothing for one that is encrypted or on this machine.
std::string faultOf(const std::string& url) {
    const Address parts(curl_url(), &curl_url_cleanup);
    // This is libcurl's own parser, so the host that is checked is the one that the transfer will
    // ask. Without flags, it also refuses an address that has no scheme.
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK)
        return "The address can't be read";
    CurlText scheme, host;
    curl_url_get(parts.get(), CURLUPART_SCHEME, &scheme.text, 0);
    curl_url_get(parts.get(), CURLUPART_HOST, &host.text, 0);
    const bool isAllowed = scheme.view() == "https" || (scheme.view() == "http" && isLoopback(host.view()));
    return isAllowed ? "" : "Only encrypted connections leave this machine";
}

/// A line break in a header would begin another one.
bool hasLineBreak(std::string_view text) {
    // The length has to be given, because the null byte would otherwise end the set and not be
    // looked for.
    return text.find_first_of(std::string_view("\r\n\0", 3)) != std::string_view::npos;
}

std::string faultOf(const HttpRequest& request) {
    // The method and the address count as well, as they are part of the request's first line.
    bool isBroken = hasLineBreak(request.url) || hasLineBreak(request.method) || hasLineBreak(request.contentType);
    for (const auto& [name, value] : request.headers)
        isBroken |= hasLineBreak(name) || hasLineBreak(value);
    return isBroken ? "The request has a line break in a header" : faultOf(request.url);
}

std::string encoded(const HttpFields& variables) {
    std::string all;
    // Two variables become "a=1&b=2"; no variables give an empty text.
    for (const auto& [name, value] : variables)
        all += (all.empty() ? "" : "&") + percentEncoded(name) + "=" + percentEncoded(value);
    return all;
}

int onOpen(void* target, char*, char*, int, int) {
    auto& transfer = *static_cast<HttpTransfer*>(target);
    // libcurl calls this when the connection is made and the request is about to go out.
    transfer.isOpen = true;
    transfer.touch();
    return CURL_PREREQFUNC_OK;
}

std::size_t onHeader(const char* bytes, std::size_t, std::size_t size, void* target) {
    auto& transfer = *static_cast<HttpTransfer*>(target);
    transfer.touch();
    // libcurl hands over one whole line at a time, with its line break. Returning anything but
    // `size` would abort the transfer.
    const std::string_view line(bytes, size);
    const std::size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) {
        // What came before was an interim answer.
        transfer.headers.clear();
    } else if (colon != std::string_view::npos) {
        const std::string_view value = line.substr(colon + 1);
        const std::size_t start = std::min(value.find_first_not_of(" \t"), value.size());
        // If nothing but blanks is there, npos + 1 wraps round to 0, and the maximum below keeps
        // the length from going under zero: for " \r\n", `start` is 1 and `end` is 0, which gives
        // an empty value.
        const std::size_t end = value.find_last_not_of(" \t\r\n") + 1;
        transfer.headers.emplace_back(line.substr(0, colon), value.substr(start, std::max(start, end) - start));
    }
    return size;
}

void readStatus(HttpTransfer& transfer) {
    long status = 0;
    curl_off_t total = 0;
    curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(transfer.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    transfer.status = static_cast<int>(status);
    // libcurl says -1 when the server doesn't tell the length; that becomes 0.
    transfer.total = static_cast<double>(std::max<curl_off_t>(total, 0));
}

std::size_t onBody(const char* bytes, std::size_t, std::size_t size, void* target) {
    auto& transfer = *static_cast<HttpTransfer*>(target);
    transfer.touch();
    // With the first piece of the body the status is final, so it can be known before the transfer
    // ends. An answer without a body gets it in `endCompleted`.
    if (transfer.status == 0)
        readStatus(transfer);
    transfer.body.append(bytes, size);
    return size;
}

#ifdef HTTPS_ONLY
// In such a build, libcurl refuses plain http even to this machine, which `faultOf` lets pass.
constexpr const char* protocols = "https";
#else
constexpr const char* protocols = "https,http";
#endif

void setContent(CURL* handle, HttpRequest& request) {
    // Decides where the variables go: into the address for a GET without a body, otherwise into
    // the body as a form. If a body is given, they aren't sent at all.
    const bool hasBody = request.body || request.method != "GET";
    if (!request.variables.empty() && !hasBody)
        request.url += (request.url.find('?') == std::string::npos ? "?" : "&") + encoded(request.variables);
    if (hasBody) {
        if (!request.body)
            request.body = encoded(request.variables);
        // libcurl doesn't copy the body but keeps the pointer, so the text must stay unchanged in
        // the request while the handle lives. The size is given because the body may contain null
        // bytes.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body->data());
    }
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    // Must be said for a body too, since setting one makes libcurl send a POST, whatever the
    // request's method is.
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    // "500-" asks for everything from byte 500 on. The temporary text will do, as libcurl copies
    // options of this kind.
    if (request.firstByte > 0)
        curl_easy_setopt(handle, CURLOPT_RANGE, fmt::format("{}-", request.firstByte).c_str());

    // Headers carry tokens, which must not follow a redirection to someone else.
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, request.headers.empty() && !hasBody ? 1L : 0L);
    // A redirection is followed only to https, so it can't lead to an unencrypted address that
    // `faultOf` has never seen.
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, protocols);
    // Plain http is only for this machine. The empty text overrules a proxy from the environment,
    // which would look for the address on its own side.
    if (request.url.starts_with("http:"))
        curl_easy_setopt(handle, CURLOPT_PROXY, "");
}

curl_slist* headersOf(const HttpRequest& request) {
    curl_slist* headers = nullptr;
    const auto add = [&](const std::string& line) { headers = curl_slist_append(headers, line.c_str()); };
    // Without it, a large body would wait for the server's leave.
    add("Expect:");
    if (!request.contentType.empty())
        add("Content-Type: " + request.contentType);
    // To libcurl, "name:" with nothing behind it means leaving that header out; "name;" sends it
    // with an empty value.
    for (const auto& [name, value] : request.headers)
        add(value.empty() ? name + ";" : name + ": " + value);
    return headers;
}

/// The request as libcurl takes it. What it points to stays in the transfer.
void prepare(HttpTransfer& transfer) {
    CURL* handle = transfer.handle = curl_easy_init();
    setContent(handle, transfer.request);
    transfer.headerList = headersOf(transfer.request);
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headerList);

    // Keeps libcurl from using signals for its timeouts, which would affect the other threads of
    // the process.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // Cleaning up needn't wait for a name lookup that still runs in a thread of its own.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer.error);
    // Lets `endCompleted` find the transfer again from the handle that libcurl reports.
    curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(handle, CURLOPT_PREREQFUNCTION, onOpen);
    curl_easy_setopt(handle, CURLOPT_PREREQDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, onHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, onBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
}

void readFile(const std::shared_ptr<HttpTransfer>& transfer, const files::Path& file) {
    // The callback shares ownership, so the transfer is still there when the bytes come, even if
    // it was stopped meanwhile.
    files::readLater(file, [transfer](std::optional<std::string> bytes) {
        if (!bytes)
            return transfer->end("The file can't be read");
        // Fills in what an answer from the web would have brought. The whole file comes even if
        // `firstByte` asks for the rest, and the status of 200 says so.
        transfer->isOpen = true;
        transfer->status = 200;
        transfer->total = static_cast<double>(bytes->size());
        transfer->body = std::move(*bytes);
        transfer->end();
    });
}

} // namespace

bool isWebAddress(std::string_view url) {
    const auto startsWith = [url](std::string_view scheme) {
        return url.size() > scheme.size() && strncasecmp(url.data(), scheme.data(), scheme.size()) == 0;
    };
    return startsWith("https://") || startsWith("http://");
}

std::string followLink(const std::string& page, const std::string& link) {
    const Address address(curl_url(), &curl_url_cleanup);
    CurlText url;
    // What is set second is relative to the first.
    for (const std::string& part : {page, link})
        if (curl_url_set(address.get(), CURLUPART_URL, part.c_str(), 0) != CURLUE_OK)
            return "";
    curl_url_get(address.get(), CURLUPART_URL, &url.text, 0);
    return std::string(url.view());
}

std::string percentEncoded(std::string_view text) {
    // For a length of 0, libcurl would look for the end by itself.
    return text.empty()
               ? ""
               : std::string(CurlText(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()))).view());
}

HttpTransfer::~HttpTransfer() {
    // The handle goes first, as it still refers to the header list. For a file both are null,
    // which libcurl accepts.
    curl_easy_cleanup(handle);
    curl_slist_free_all(headerList);
}

void HttpTransfer::touch() {
    // Two times are kept: the program's clock, which may be stepped, measures the silence in
    // `endSilent`, and the real one measures the patience in `isBusy`.
    lastHeard = Clock::current().sinceStart();
    lastReallyHeard = std::chrono::steady_clock::now();
}

void HttpTransfer::end(std::string why) {
    // Only takes a note; `poll` does the reporting. An empty `why` stands for success.
    hasEnded = true;
    failure = std::move(why);
}

HttpSource::HttpSource() {
    // Being static, the global setup happens once in the process, however many sources there are.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    _multi = ready == CURLE_OK ? curl_multi_init() : nullptr;
    if (!_multi)
        throw std::runtime_error("The network can't be used");
    // A server that gets more connections at once lets some of them wait for a second.
    constexpr long mostConnections = 6;
    curl_multi_setopt(_multi, CURLMOPT_MAX_HOST_CONNECTIONS, mostConnections);
}

HttpSource::~HttpSource() {
    // `stop` removes the transfer from the list, which ends the loop. The easy handles must be out
    // of the multi handle before that is cleaned up.
    while (!_transfers.empty())
        stop(*_transfers.back());
    curl_multi_cleanup(_multi);
}

void HttpSource::start(const std::shared_ptr<HttpTransfer>& transfer) {
    transfer->source = this;
    // The silence is measured from here, so a server that never answers runs into the limit too.
    transfer->touch();
    transfer->arrival = Loop::current().nextArrival();
    _transfers.push_back(transfer);
    // Has to come before `faultOf`, which would refuse the address of a file for its scheme.
    if (const auto file = files::applicationFile(transfer->request.url)) {
        readFile(transfer, *file);
    } else if (std::string fault = faultOf(transfer->request); !fault.empty()) {
        transfer->end(std::move(fault));
    } else {
        prepare(*transfer);
        curl_multi_add_handle(_multi, transfer->handle);
        if (_network) {
            // From 0 on, only what `carry` lets through counts. The delay is added to the arrival,
            // so that the answer is held back for longer.
            transfer->carriedBytes = 0;
            transfer->arrival += _network->delayMs;
        }
    }
}

void HttpSource::stop(HttpTransfer& transfer) {
    if (transfer.handle)
        curl_multi_remove_handle(_multi, transfer.handle);
    // Tells `poll`, which goes through a copy of the list, that this transfer must no longer
    // report. It has to be done before the erasure, which may destroy the transfer.
    transfer.source = nullptr;
    std::erase_if(_transfers, [&](const auto& known) { return known.get() == &transfer; });
}

void HttpSource::poll() {
    if (_transfers.empty())
        return;
    int running = 0;
    // The order matters: libcurl brings in what is new, then ends are noted, and the slow network
    // has its turn last, so that the reports show the state after all of this.
    curl_multi_perform(_multi, &running);
    endCompleted();
    endSilent();
    if (_network)
        carry();
    // Listeners may start and close transfers.
    for (const auto& transfer : std::vector(_transfers))
        if (transfer->source && !transfer->isHeldBack())
            Loop::current().guard([&] { transfer->report(); });
}

void HttpSource::endCompleted() {
    int left = 0;
    // The handle stays within the multi handle after its end; `stop` takes it out.
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        void* target = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &target);
        auto& transfer = *static_cast<HttpTransfer*>(target);
        const CURLcode result = message->data.result;
        if (result == CURLE_OK)
            readStatus(transfer);
        // The error buffer tells more than the general text for the code, but libcurl doesn't fill
        // it for every error.
        transfer.end(result == CURLE_OK ? "" : *transfer.error ? transfer.error : curl_easy_strerror(result));
    }
}

void HttpSource::endSilent() {
    for (const auto& transfer : _transfers) {
        curl_off_t sent = 0;
        if (transfer->handle)
            curl_easy_getinfo(transfer->handle, CURLINFO_SIZE_UPLOAD_T, &sent);
        // No callback runs while a body is being sent, so progress shows only in this count.
        // Without it, an upload of more than 30 seconds would be taken for silence.
        if (std::exchange(transfer->sentBytes, sent) != sent)
            transfer->touch();
        if (!transfer->hasEnded && Clock::current().sinceStart() - transfer->lastHeard >= longestSilence)
            transfer->end("The other side has fallen silent");
    }
}

void HttpSource::simulate(const std::optional<SlowNetwork>& network) {
    _network = network;
    // Counting begins now, so `carry` gives no bytes for the time before.
    _lastCarried = Clock::current().sinceStart();
    if (network)
        _nextBreak = _lastCarried + network->msBetweenBreaks;
    // The highest value means no limit: transfers that are already under way come at full speed,
    // and only those started later are slowed down.
    for (const auto& transfer : _transfers)
        transfer->carriedBytes = std::string::npos;
}

void HttpSource::carry() {
    const double now = Clock::current().sinceStart();
    // At 10 bytes per ms, 50 ms since the last call bring 500 bytes, of which four waiting
    // transfers get 125 each.
    const double bytes = (now - std::exchange(_lastCarried, now)) * _network->bytesPerMs;
    if (now >= _nextBreak) {
        _nextBreak = now + _network->msBetweenBreaks;
        return breakAll();
    }
    // Collected before anything is handed out, since the share depends on how many there are.
    std::vector<HttpTransfer*> coming;
    for (const auto& transfer : _transfers)
        if (!transfer->isHeldBack() && transfer->arrived().size() < transfer->body.size())
            coming.push_back(transfer.get());
    // Rounded up, so that a share of less than one byte still moves a transfer on.
    for (HttpTransfer* transfer : coming)
        transfer->carriedBytes += static_cast<std::size_t>(std::ceil(bytes / static_cast<double>(coming.size())));
}

void HttpSource::breakAll() {
    for (const auto& transfer : _transfers) {
        // A file has no connection that could break, and what has arrived in full is past it.
        if (!transfer->handle || transfer->hasAllArrived())
            continue;
        // Out of libcurl's hands, nothing more is appended after the cut. `stop` may remove the
        // handle once more, which libcurl allows.
        curl_multi_remove_handle(_multi, transfer->handle);
        // What libcurl has received but the simulated network hasn't carried yet is lost, as it
        // would be on a real line.
        transfer->body.resize(transfer->arrived().size());
        transfer->end("The connection is broken");
    }
}

bool HttpSource::isBusy() const {
    const auto now = std::chrono::steady_clock::now();
    return std::any_of(_transfers.begin(), _transfers.end(), [&](const auto& transfer) {
        // Waiting in real time helps only while an answer may still come from outside, and for 500
        // ms after the last sign of life at most. A transfer that has ended and is merely held
        // back by the simulated network needs the clock to go on instead, so it doesn't count.
        return now - transfer->lastReallyHeard < patience &&
               !(transfer->hasEnded && (transfer->isHeldBack() || !transfer->hasAllArrived()));
    });
}

bool HttpSource::wait(double ms) {
    if (_transfers.empty())
        return false;
    // Nobody watches the window meanwhile. While that shows frames, they come sooner.
    constexpr double longestWait = 100;
    // Returns earlier if something happens on a connection. Rounding up turns 0.3 ms into 1, since
    // a wait of 0 would return at once and keep the caller spinning.
    curl_multi_poll(_multi, nullptr, 0, static_cast<int>(std::ceil(std::min(ms, longestWait))), nullptr);
    return true;
}

} // namespace platform
