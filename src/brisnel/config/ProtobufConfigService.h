#pragma once

#include "brisnel/config/ConfigIndex.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/download/DownloadService.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "platform/files/Files.h"

namespace brisnel {

/// Keeps every configuration that was asked for in memory, and those of the content server on the disk too. There they
/// are good for as long as the index names the same path.
class ProtobufConfigService : public platform::Described<ProtobufConfigService, platform::Actor, ConfigService> {
public:
    static constexpr const char* INITIALIZED = "ConfigServiceEvents_INITIALIZED";

    ProtobufConfigService(std::shared_ptr<DownloadService> downloads, std::shared_ptr<ErrorHandlingService> errors)
        : _downloads(std::move(downloads)), _errors(std::move(errors)) {}

    /// The base URL goes right before the paths of the index.
    void initialize(std::string configCdnBaseUrl, ConfigIndex index, platform::files::Path targetConfigStorage);
    bool isInitialized() const { return _isInitialized; }

protected:
    void request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                 std::function<void()> onFailure) override;

private:
    /// What someone waits for.
    struct Request {
        std::string name;
        const proto::Type& type;
        Delivery onSuccess;
        std::function<void()> onFailure;
    };

    void load(const Request& request);
    void loadFromContentServer(const Request& request, const std::string& path);
    void loadFromGameServer(const Request& request, const std::string& resource);
    /// False when the bytes are no such message, or can't be read.
    bool deliver(const Request& request, const std::string& bytes);
    bool deliverFile(const Request& request, const platform::files::Path& file);
    /// There is no such configuration, now or later.
    void refuse(const Request& request, const std::string& why);
    /// The address didn't answer, or had nothing of use. It may be better another time.
    void fail(const Request& request, const std::string& address);

    std::shared_ptr<DownloadService> _downloads;
    std::shared_ptr<ErrorHandlingService> _errors;
    bool _isInitialized = false;
    std::string _baseUrl;
    ConfigIndex _index;
    platform::files::Path _directory;
    std::map<std::string, proto::AnyMessage> _messages;
    /// By the addresses that couldn't be read, or held nothing of use.
    std::map<std::string, int> _failures;
};

} // namespace brisnel
