#include "brisnel/config/ProtobufConfigService.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/rest/RestServiceCommand.h"
#include "platform/core/Log.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {
namespace {

using platform::files::Path;

constexpr int NUM_TIMES_TO_RETRY = 2;

} // namespace

void ProtobufConfigService::initialize(std::string configCdnBaseUrl, ConfigIndex index, Path targetConfigStorage) {
    _baseUrl = std::move(configCdnBaseUrl);
    _index = std::move(index);
    _directory = std::move(targetConfigStorage);
    _isInitialized = true;
    bus().dispatchEvent(sorbel::TarnelDataEvent(INITIALIZED));
}

void ProtobufConfigService::request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                                    std::function<void()> onFailure) {
    load({name, type, std::move(onSuccess), std::move(onFailure)});
}

void ProtobufConfigService::load(const Request& request) {
    const auto entry = _index.find(request.name);
    if (entry == _index.end())
        return refuse(request, "Config not found in index: " + request.name);
    if (entry->second.serverUrl)
        loadFromGameServer(request, *entry->second.serverUrl);
    else if (const auto message = _messages.find(request.name); message == _messages.end())
        loadFromContentServer(request, entry->second.cdnUrl.value_or(""));
    else if (&message->second.type() == &request.type)
        request.onSuccess(message->second);
    else
        refuse(request, fmt::format("{} is a {}", request.name, message->second.type().name()));
}

void ProtobufConfigService::loadFromContentServer(const Request& request, const std::string& path) {
    const auto file = FileUtils::fileWithin(_directory, path);
    if (!file)
        return refuse(request, "Config has no usable path in index: " + request.name);
    if (exists(*file)) {
        if (deliverFile(request, *file))
            return;
        platform::logWarn("Could not get Message out of local config file: {0}. Deleting and retrying!",
                          file->string());
        platform::files::remove(*file);
    }
    const std::string url = _baseUrl + path;
    _downloads->download(
        url, *file,
        [this, request, url](const Path& downloaded) {
            if (deliverFile(request, downloaded))
                return;
            platform::files::remove(downloaded);
            fail(request, url);
        },
        [this, request, url](const std::string&) { fail(request, url); });
}

void ProtobufConfigService::loadFromGameServer(const Request& request, const std::string& resource) {
    const auto onAnswer = [this, request, resource](const sorbel::RestAnswer& answer) {
        if (!answer.isSuccess() || answer.status != HTTP_200_OK || !deliver(request, answer.body))
            fail(request, resource);
    };
    bus().dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::GET_CONFIGURATION,
                                                platform::record({{"resource", resource}}), onAnswer, onAnswer));
}

bool ProtobufConfigService::deliverFile(const Request& request, const Path& file) {
    std::string bytes;
    try {
        bytes = platform::files::read(file);
    } catch (const std::exception& error) {
        platform::logWarn("{}", error.what());
        return false;
    }
    return deliver(request, bytes);
}

bool ProtobufConfigService::deliver(const Request& request, const std::string& bytes) {
    proto::AnyMessage message(request.type);
    try {
        message.read(bytes);
    } catch (const proto::Error& error) {
        platform::logWarn("Could not read Message: {} reason: {}", request.type.name(), error.what());
        return false;
    }
    request.onSuccess(_messages.insert_or_assign(request.name, std::move(message)).first->second);
    return true;
}

void ProtobufConfigService::refuse(const Request& request, const std::string& why) {
    if (!request.onFailure)
        throw std::invalid_argument(why);
    platform::logWarn("{}", why);
    request.onFailure();
}

void ProtobufConfigService::fail(const Request& request, const std::string& address) {
    if (request.onFailure)
        return request.onFailure();
    const int retries = _failures[address]++;
    if (retries <= NUM_TIMES_TO_RETRY)
        return load(request);
    _errors->displayNetworkError(
        fmt::format("Got error trying to load: {}, giving up after {} retries", address, retries),
        [this, request] { load(request); }, this);
}

} // namespace brisnel
