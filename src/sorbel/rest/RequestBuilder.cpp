/*
 * Turns an endpoint's description and the values at hand into an HTTP request. buildRequest goes
 * through the endpoint's variables, has valueOf look for a value, and puts it where the variable
 * belongs: in the path, in a header, among the request's variables or as the whole body. Path
 * values wait in a PathFiller until the URL is made. Nothing is sent here, and nothing is kept
 * between calls.
 */
#include "sorbel/rest/RequestBuilder.h"

#include "platform/core/Log.h"
#include "sorbel/core/ObjectUtils.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>

namespace sorbel {
namespace {

// Searches from the back, so of two sources with the same name the later one counts. The record
// belongs to the source, so the pointer is good only while somebody holds that.
const Record* findSource(const std::vector<RequestDataSource>& sources, const std::string& name) {
    const auto found =
        std::find_if(sources.rbegin(), sources.rend(), [&](const auto& source) { return source.name == name; });
    return found == sources.rend() ? nullptr : found->values.get();
}

/// An empty text from the caller is a value, but one from a source isn't.
std::optional<std::string> valueOf(const RequestVariable& variable, const Record& data,
                                   const std::vector<RequestDataSource>& sources) {
    std::optional<std::string> value;
    if (const Record* source = findSource(sources, variable.source)) {
        const Value own = getPropertyValue(*source, variable.name);
        if (own.isNone() && variable.isOptional)
            return {};
        if (!own.isNone() && own != Value(""))
            value = own.toText();
    }
    if (const Value& given = data.get(variable.name); !given.isNone())
        value = given.toText();
    return value;
}

/// A value that can't lead to another place: neither with a slash in it nor as a folder's parent.
std::string pathSegment(const std::string& value) {
    return value == "." ? "%2E" : value == ".." ? "%2E%2E" : percentEncoded(value);
}

/// The path with values in place of names. It goes from back to front, so that no value is taken for a name.
class PathFiller {
public:
    explicit PathFiller(const std::string& path) : _path(path) {}

    void put(const std::string& name, const std::string& value) {
        if (const std::size_t place = _path.find(name); place != std::string::npos)
            _values[place] = {name.size(), pathSegment(value)};
    }
    std::string filled() const {
        std::string path = _path;
        // In "/users/ID/items/KEY", KEY at 16 is replaced before ID at 7. The other way round, a
        // value for ID of another length would move KEY away from 16.
        for (const auto& [place, value] : _values)
            path.replace(place, value.first, value.second);
        return path;
    }

private:
    const std::string& _path;
    std::map<std::size_t, std::pair<std::size_t, std::string>, std::greater<>> _values;
};

} // namespace

std::optional<HttpRequest> buildRequest(const RESTServiceEndpoint& endpoint, const Record& data,
                                        const std::vector<RequestDataSource>& sources) {
    HttpRequest request{.method = endpoint.method};
    const bool hasPayload = endpoint.method == "POST" && !endpoint.payloadVar.empty();
    if (hasPayload) {
        // The body exists from here on, so a payload variable without a value leads to an empty
        // body and not to none.
        request.body.emplace();
        request.contentType = endpoint.payloadType;
    }
    PathFiller path(endpoint.path);
    std::string missing;
    for (const RequestVariable& variable : endpoint.variables) {
        std::optional<std::string> value = valueOf(variable, data, sources);
        const bool isInBody = !variable.isInPath && !variable.isHeader;
        if (!value) {
            // The names are gathered, not returned at the first, so that one line in the log tells
            // them together, such as "id, token".
            if (isInBody && !variable.isOptional && !hasPayload)
                missing += (missing.empty() ? "" : ", ") + variable.name;
            continue;
        }
        if (variable.isInPath)
            path.put(variable.mappedName, *value);
        if (variable.isHeader)
            request.headers.emplace_back(variable.mappedName, *value);
        // The value may be moved, since a variable in the body is in neither the path nor a
        // header. With a payload, the body is that one variable's value, and other variables meant
        // for the body are dropped.
        if (isInBody && !hasPayload)
            request.variables.emplace_back(variable.mappedName, std::move(*value));
        else if (isInBody && variable.mappedName == endpoint.payloadVar)
            request.body = std::move(*value);
    }
    request.url = joinPath(endpoint.serverUrl, path.filled());
    if (missing.empty())
        return request;
    logError("Validate: Service Request Validation Failed: missing required request variable: {}", missing);
    return {};
}

} // namespace sorbel
