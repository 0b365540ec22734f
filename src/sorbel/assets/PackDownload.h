#pragma once

#include "platform/files/Files.h"
#include "platform/http/HttpTransport.h"
#include "platform/runtime/Timer.h"

namespace sorbel {

/// Where a file can be fetched, and what is known of it.
struct DownloadSource {
    /// Empty when nobody has it.
    std::string url;
    /// The CRC-32 of the whole file; 0 when nobody knows it.
    std::uint32_t crc = 0;
    /// What the index says of its length. It tells how far a download is, and nothing else.
    std::uint32_t size = 0;
};

/// Fetches a file of a pack. What has arrived is kept beside it, and the next attempt goes on from there, also in
/// another run of the game: a connection that breaks every minute still brings a file of any size.
class PackDownload : public Described<PackDownload, Object> {
public:
    enum class End {
        stored,
        /// By stop().
        stopped,
        /// The connection or the server has failed, or has answered with something else.
        failed,
        /// All of it has come, and is no good.
        damaged,
        /// The server has no such file.
        gone,
        /// There is no room on the disk.
        notStored
    };

    PackDownload(files::Path file, DownloadSource source);

    /// Where the beginning of a file is kept.
    static files::Path partOf(const files::Path& file) { return file.string() + partExtension; }
    static constexpr const char* partExtension = ".part";

    /// Does nothing while it runs. Can be called again after each end.
    void start();
    /// Leaves the network to others. The attempt ends as soon as the disk has what has arrived.
    void stop();
    bool isRunning() const { return _isRunning; }
    /// How much of the file there was at the most. What is damaged comes once more, and isn't counted again.
    std::uint64_t bytes() const { return _mostBytes; }

    /// More is there than ever before.
    Signal<> progressed;
    /// Tells why, unless the file is there. Never raised inside start().
    Signal<End, const std::string&> ended;

private:
    struct Outcome {
        End end;
        std::string why;
    };
    /// What another thread does with the bytes that have arrived.
    struct Work;

    void prepare();
    void onResponded(int status, const HttpFields& headers);
    void onProgressed();
    void onTransferEnded(const std::string& failure);
    /// Has the disk take what has arrived since the last time, and ends when that was all.
    void keep();
    void onKept(const Outcome& outcome, bool isEnd);
    /// What this attempt has brought of the file.
    std::string_view received() const;

    files::Path _file;
    DownloadSource _source;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();
    std::shared_ptr<Timer> _clock;

    bool _isRunning = false;
    bool _isStopped = false;
    /// Of the answer; 0 before there is one.
    int _status = 0;
    /// How much of the file this attempt has found, and how much of what it brings has been handed on to the disk.
    std::uint64_t _foundBytes = 0;
    std::size_t _keptBytes = 0;
    std::uint64_t _mostBytes = 0;
    bool _isKeeping = false;
    /// Why the transfer has ended: empty when everything is there, and none while it runs.
    std::optional<std::string> _transferEnd;
};

} // namespace sorbel
