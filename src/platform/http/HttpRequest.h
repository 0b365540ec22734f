#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

/// A text as a part of an address, where it then means nothing but itself.
std::string percentEncoded(std::string_view text);

/// Whether it leads to a page of the web, and not to a file or another program.
bool isWebAddress(std::string_view url);

/// The address that a link leads to from a page; empty when nobody can read it.
std::string followLink(const std::string& page, const std::string& link);

/// Names and values in order; the names as they are sent.
using HttpFields = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    /// "https://…", "app:/…" for a file of the application, or "http://…" for a server on this machine.
    std::string url;
    std::string method = "GET";
    HttpFields headers = {};

    /// Sent as the query of a GET, and otherwise as a form.
    HttpFields variables = {};
    /// Sent as it is, in place of the variables.
    std::optional<std::string> body = {};
    /// What the body is; a form when nothing is said.
    std::string contentType = {};

    /// Asks for the rest of a file. The status is 206 if that is what comes, and 200 for the whole.
    std::uint64_t firstByte = 0;
};

} // namespace platform
