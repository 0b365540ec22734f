/*
 * Finds a named configuration through the index and delivers it as a parsed message, from the game
 * server, from memory, from the disk or from the content server. request() packs the call into a
 * Request and load() chooses the source; the outcome goes through deliver(), refuse() or fail().
 * Parsed messages are kept in _messages for later requests. initialize() has to come first, as it
 * sets the index, the address and the folder that the others use.
 */
#include "brisnel/config/ProtobufConfigService.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/files/OwnFiles.h"
#include "proto/ReleasedFile.h"

#include <algorithm>
#include <set>

namespace brisnel {
namespace {

using platform::files::Path;

/// Asks the game server for a configuration that it has itself.
struct GetConfiguration {
    static constexpr const char* endpoint = "get_configuration";
    using Answer = std::string;
    std::string resource;

    void write(Record& values) const { values.set("resource", resource); }
    static Answer read(const RestAnswer& answer) {
        // In protobuf, no bytes at all can be read as a message with nothing but defaults, so an
        // empty body is refused before it is parsed.
        if (answer.body.empty())
            throw Error("The configuration is empty");
        return answer.body;
    }
};

} // namespace

void ProtobufConfigService::initialize(std::string configCdnBaseUrl, ConfigIndex index, Path targetConfigStorage) {
    _baseUrl = std::move(configCdnBaseUrl);
    _index = std::move(index);
    _directory = std::move(targetConfigStorage);
    _isInitialized = true;
    // Works from the new index and folder, so both have to be set before.
    removeFormerFiles();
    bus().tell(ConfigServiceInitialized{});
}

void ProtobufConfigService::renew(ConfigIndex index) {
    // Only messages whose path differs between the two indexes are dropped. One that moves from
    // "a/1" to "a/2" is loaded anew when next asked for, while one with the same path stays. The
    // old index is needed for this and is replaced afterwards.
    std::erase_if(_messages, [&](const auto& message) {
        const std::string& name = message.first;
        return valueIn(_index, name).cdnUrl != valueIn(index, name).cdnUrl;
    });
    _index = std::move(index);
    // From now on refuse() leads the player home where it would have thrown, since a name can
    // vanish with a new index.
    _isRenewed = true;
}

void ProtobufConfigService::removeFormerFiles() const try {
    if (!exists(_directory))
        return;
    std::set<Path> current;
    for (const auto& [name, entry] : _index)
        if (const auto file = FileUtils::fileWithin(_directory, entry.cdnUrl.value_or("")))
            current.insert(*file);
    // Collected first and removed afterwards, because it is unspecified whether a directory
    // iterator notices files that are deleted while it runs.
    std::vector<Path> former;
    // Paths are compared as they are spelled, so those in the set have to begin with _directory in
    // the same form as the iterator's.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_directory))
        if (entry.is_regular_file() && !current.contains(entry.path()))
            former.push_back(entry.path());
    std::ranges::for_each(former, files::remove);
} catch (const std::filesystem::filesystem_error& error) {
    logWarn("Former configurations stay until the next start: {}", error.what());
}

void ProtobufConfigService::request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                                    Callback<void()> onFailure) {
    load(create<Request>(name, type, std::move(onSuccess), std::move(onFailure)));
}

// Also runs for each new attempt, so it looks the name up again and follows an index that was
// renewed meanwhile. A message in memory is delivered only when its type is the very object that
// the request names.
void ProtobufConfigService::load(const RequestPointer& request) {
    const auto entry = _index.find(request->name);
    if (entry == _index.end())
        return refuse(*request, "Config not found in index: " + request->name);
    // The game server goes first even when the entry has a path too. Its configurations are asked
    // for each time, without a look into _messages.
    if (entry->second.serverUrl)
        loadFromGameServer(request, *entry->second.serverUrl);
    else if (const auto message = _messages.find(request->name); message == _messages.end())
        loadFromContentServer(request, entry->second.cdnUrl.value_or(""));
    else if (&message->second.type() == &request->type)
        deliver(*request, message->second);
    else
        refuse(*request, fmt::format("{} is a {}", request->name, message->second.type().name()));
}

void ProtobufConfigService::loadFromContentServer(const RequestPointer& request, const std::string& path) {
    const auto file = FileUtils::fileWithin(_directory, path);
    if (!file)
        return refuse(*request, "Config has no usable path in index: " + request->name);
    // When the stored file turns out to be unusable, deliverFile() returns false and the download
    // below takes over.
    if (isStored(*file) && deliverFile(*request, *file))
        return;
    const std::string url = _baseUrl + path;
    _downloads->download(
        url, *file,
        [this, request, url](const Path& downloaded) {
            if (!deliverFile(*request, downloaded))
                fail(request, url);
        },
        [this, request, url](const std::string&, int status) {
            // The index names a file that the server doesn't have. NewRelease answers this event
            // by reading the indexes again, while the request itself still fails as usual.
            if (status == HTTP_404_NOT_FOUND)
                bus().tell(ListedFileMissing{});
            fail(request, url);
        });
}

void ProtobufConfigService::loadFromGameServer(const RequestPointer& request, const std::string& resource) {
    // The lambda has the name of the method, so this-> is needed to call the method. Bytes that
    // can't be parsed end here just like a failed call.
    const auto fail = [this, request, resource] { this->fail(request, resource); };
    server().ask(
        GetConfiguration{resource},
        [this, request, fail](const std::string& bytes) {
            if (!deliver(*request, bytes))
                fail();
        },
        fail);
}

bool ProtobufConfigService::isStored(const Path& file) const try {
    // Makes the folder as well, so that it is there for a download. An error of the file system
    // counts as not stored.
    files::makeDirectory(_directory);
    return exists(file);
} catch (const std::filesystem::filesystem_error& error) {
    logWarn("{}", error.what());
    return false;
}

bool ProtobufConfigService::deliverFile(const Request& request, const Path& file) {
    std::optional<std::string> bytes;
    try {
        bytes = files::read(file);
    } catch (const files::Unreadable& error) {
        // A file that is Unreadable stays where it is. After the other exceptions caught here
        // bytes is empty, and the file is removed below.
        logWarn("{}", error.what());
        return false;
    } catch (const std::exception& error) {
        logWarn("{}", error.what());
    }
    if (bytes && proto::isWhole(file, *bytes) && deliver(request, *bytes))
        return true;
    logWarn("Could not get Message out of local config file: {0}. Deleting and retrying!", file.string());
    // Without the file, the next isStored() says no and a new copy is downloaded.
    files::remove(file);
    return false;
}

bool ProtobufConfigService::deliver(const Request& request, const std::string& bytes) {
    // Read into a message of its own first, so that bad bytes leave the one in _messages
    // untouched.
    proto::AnyMessage message(request.type);
    try {
        message.read(bytes);
    } catch (const proto::Error& error) {
        logWarn("Could not read Message: {} reason: {}", request.type.name(), error.what());
        return false;
    }
    // Stored before it is delivered, so the receiver gets the shared message and not a copy that
    // ends with this call.
    deliver(request, _messages.insert_or_assign(request.name, std::move(message)).first->second);
    return true;
}

void ProtobufConfigService::deliver(const Request& request, const proto::AnyMessage& message) {
    // Withdraws what fail() may have reported for this request in earlier attempts.
    _errors->withdraw(request);
    request.onSuccess(message);
}

void ProtobufConfigService::refuse(const Request& request, const std::string& why) {
    // Meant for what a new attempt wouldn't mend, such as an unknown name or the wrong type.
    // Before the first renewal that is an error of the caller, who gets an exception unless there
    // is an onFailure.
    if (!request.onFailure && !_isRenewed)
        throw std::invalid_argument(why);
    logWarn("{}", why);
    if (request.onFailure)
        request.onFailure();
    else
        _errors->leadHome();
}

void ProtobufConfigService::fail(const RequestPointer& request, const std::string& address) {
    if (request->onFailure)
        return request->onFailure();
    // The callback holds the request, which therefore lives on until the next attempt.
    _errors->tryAgain(request, ErrorHandlingService::Cause::network, "Got error trying to load: " + address,
                      [this, request] { load(request); });
}

} // namespace brisnel
