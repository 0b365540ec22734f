#pragma once

#include "brisnel/config/ConfigIndex.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/download/DownloadService.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "platform/core/Named.h"
#include "platform/files/Files.h"

namespace brisnel {

struct ConfigServiceInitialized : Named<"ConfigServiceEvents_INITIALIZED"> {};

/// Keeps every configuration that was asked for in memory, and those of the content server on the disk too. There they
/// are good for as long as the index names the same file, whose name tells what it has to hold.
class ProtobufConfigService : public Described<ProtobufConfigService, Actor, ConfigService> {
public:
    /// The base URL goes right before the paths of the index. Files that it names no longer are deleted.
    void initialize(std::string configCdnBaseUrl, ConfigIndex index, files::Path targetConfigStorage);
    bool isInitialized() const { return _isInitialized; }
    /// There is a new release: whoever asks from now on gets what that one has.
    void renew(ConfigIndex index);

protected:
    void request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                 Callback<void()> onFailure) override;

private:
    /// What someone waits for.
    struct Request : Described<Request, Awaited> {
        Request(std::string name, const proto::Type& type, Delivery onSuccess, Callback<void()> onFailure)
            : name(std::move(name)), type(type), onSuccess(std::move(onSuccess)), onFailure(std::move(onFailure)) {}

        std::string name;
        const proto::Type& type;
        Delivery onSuccess;
        Callback<void()> onFailure;
    };
    using RequestPointer = std::shared_ptr<Request>;

    void removeFormerFiles() const;
    void load(const RequestPointer& request);
    void loadFromContentServer(const RequestPointer& request, const std::string& path);
    void loadFromGameServer(const RequestPointer& request, const std::string& resource);
    /// A folder that can't be read any more makes room for another.
    bool isStored(const files::Path& file) const;
    /// False when the bytes are no such message, or can't be read.
    bool deliver(const Request& request, const std::string& bytes);
    /// It may have failed before, and come for somebody else who had asked.
    void deliver(const Request& request, const proto::AnyMessage& message);
    bool deliverFile(const Request& request, const files::Path& file);
    /// There is no such configuration, now or later. If there may have been one before a new release, whoever still
    /// needs it is led home.
    void refuse(const Request& request, const std::string& why);
    /// The address didn't answer, or had nothing of use. It may be better another time.
    void fail(const RequestPointer& request, const std::string& address);

    Shared<DownloadService> _downloads;
    Shared<ErrorHandlingService> _errors;
    bool _isInitialized = false;
    bool _isRenewed = false;
    std::string _baseUrl;
    ConfigIndex _index;
    files::Path _directory;
    std::map<std::string, proto::AnyMessage> _messages;
};

} // namespace brisnel
