#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "platform/files/Files.h"
#include "platform/http/HttpTransport.h"

#include <functional>

namespace brisnel {

/// What has become of a download.
struct DownloadReport {
    enum class Type { SUCCESS, FAILED, PROGRESS };

    Type type;
    const files::Path& file;
    /// Why it failed.
    std::string reason = {};
    /// The share that is there; 0 when the server doesn't tell how much there is.
    double progress = 0;
    double bytesTotal = 0;
};

/// Fetches an address into a file. The file is replaced when everything is there, and left alone when that fails.
class DownloadService : public Described<DownloadService, Object> {
public:
    using Success = std::function<void(const files::Path& file)>;
    /// The status is the server's; 0 when there was no answer.
    using Failure = std::function<void(const std::string& reason, int status)>;

    /// Calls one of the two back later, right before downloadSignal tells the end.
    void download(const std::string& url, const files::Path& targetFile, Success onSuccess, Failure onFailure);

    /// Tells of every download.
    Signal<const DownloadReport&> downloadSignal;

private:
    std::vector<std::shared_ptr<HttpTransport>> _transports;
};

} // namespace brisnel
