/*
 * Fetches a file over HTTP into a part beside it and moves it into place only once it has passed
 * its check. start() asks for the bytes after those already on the disk. Each second, and again
 * when the transfer ends, keep() gives the new bytes to a Work in the background, whose outcome
 * returns through onKept(). One Work runs at a time, guarded by _isKeeping, so the pieces reach
 * the part in order. An attempt ends in onKept() alone, after which start() works again.
 */
#include "sorbel/assets/PackDownload.h"

#include "platform/runtime/Loop.h"
#include "sorbel/assets/ZipFile.h"

#include <zlib.h>

#include <algorithm>
#include <sstream>

namespace sorbel {
namespace {

constexpr int wholeFile = 200, restOfFile = 206, notFound = 404, nothingLeft = 416;

std::uint32_t crcOf(const std::string& bytes) {
    return static_cast<std::uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

/// Empty when the archive is whole. The checksum is that of one that has come in parts; 0 for others.
std::string damageOf(const files::Path& file, std::uint32_t crc) {
    try {
        std::string archive = files::read(file);
        if (crc != 0 && crcOf(archive) != crc)
            return "Its parts don't belong together";
        std::istringstream stream(std::move(archive));
        checkZip(stream);
        return {};
    } catch (const files::Unreadable&) {
        // Failing to read the part says nothing about its bytes, so it isn't removed, and the
        // attempt counts as failed instead of damaged.
        throw;
    } catch (const std::exception& error) {
        return error.what();
    }
}

} // namespace

// Holds copies of all it needs, so the other thread touches no member of the PackDownload.
struct PackDownload::Work {
    files::Path file;
    std::string piece;
    /// Whether the piece begins the file, and whether it completes it.
    bool isFirst;
    bool isLast;
    std::uint32_t crc;
    /// Why nothing more comes, unless it completes the file.
    Outcome failure;

    Outcome operator()() const {
        const files::Path part = partOf(file);
        try {
            if (isFirst)
                files::write(part, piece, files::Durable::soon);
            else if (!piece.empty())
                files::append(part, piece);
            if (!isLast)
                return failure;
            if (const std::string damage = damageOf(part, crc); !damage.empty()) {
                files::remove(part);
                return {End::damaged, damage};
            }
            // An older file stays untouched until its successor has passed the check.
            files::move(part, file, files::Existing::replace);
            return {End::stored, {}};
        } catch (const files::Unreadable& error) {
            return {End::failed, error.what()};
        } catch (const std::exception& error) {
            return {End::notStored, error.what()};
        }
    }
};

PackDownload::PackDownload(files::Path file, DownloadSource source)
    : _file(std::move(file)), _source(std::move(source)) {}

void PackDownload::start() {
    if (std::exchange(_isRunning, true))
        return;
    // The listeners are added once, however often start() is called.
    if (!_clock)
        prepare();
    // Nothing could tell whether the parts of a file without a checksum belong together.
    const files::Path part = partOf(_file);
    _foundBytes = _source.crc != 0 && exists(part) ? file_size(part) : 0;
    _keptBytes = 0;
    _mostBytes = std::max(_mostBytes, _foundBytes);
    _status = 0;
    _isStopped = false;
    _transferEnd.reset();
    _transport->start({.url = _source.url, .firstByte = _foundBytes});
    _clock->start();
}

void PackDownload::stop() {
    // The transport stays open until onKept(), since keep() may still have to read what it
    // received.
    if (!_isRunning || _transferEnd)
        return;
    _isStopped = true;
    onTransferEnded("It was stopped");
}

void PackDownload::prepare() {
    constexpr double msBetweenPieces = 1000;
    _clock = create<Timer>(msBetweenPieces);
    _clock->fired.add(bound<&PackDownload::keep>(this));
    _transport->responded.add(bound<&PackDownload::onResponded>(this));
    _transport->progressed.add(bound<&PackDownload::onProgressed>(this));
    _transport->completed.add(bound(this, [this] { onTransferEnded({}); }));
    _transport->failed.add(bound<&PackDownload::onTransferEnded>(this));
}

void PackDownload::onResponded(int status, const HttpFields&) {
    _status = status;
    // Such an answer begins at the first byte even if a later one was asked for, so the first
    // piece has to overwrite the part.
    if (status == wholeFile)
        _foundBytes = 0;
}

std::string_view PackDownload::received() const {
    // What comes with another status is no part of the file.
    return _status == wholeFile || _status == restOfFile ? _transport->received() : "";
}

void PackDownload::onProgressed() {
    const std::uint64_t bytes = _foundBytes + received().size();
    // If 1000 bytes were there before and the file starts over, nothing is reported until the
    // 1001st.
    if (bytes <= _mostBytes)
        return;
    _mostBytes = bytes;
    progressed.dispatch();
}

void PackDownload::onTransferEnded(const std::string& failure) {
    _clock->stop();
    // All had come before, and only has to be looked at.
    _transferEnd = _status == nothingLeft ? "" : failure;
    keep();
}

void PackDownload::keep() {
    const std::string_view all = received();
    const bool isEnd = _transferEnd.has_value();
    // At the end it goes on even without new bytes, because the outcome comes only from a Work. If
    // one is still running, onKept() calls this again.
    if (_isKeeping || (all.size() == _keptBytes && !isEnd))
        return;
    _isKeeping = true;
    const bool isLast = isEnd && _transferEnd->empty();
    const End shortEnd = _isStopped ? End::stopped : _status == notFound ? End::gone : End::failed;
    // With 1000 bytes found and 300 received, the first piece is those 300, appended because 1000
    // + 0 isn't 0. At 500 received, the next piece is the 200 after them. A failure that brought
    // nothing leaves isFirst false, so no empty part is written. The checksum is needed only when
    // the file was resumed.
    const Work work{.file = _file,
                    .piece = std::string(all.substr(_keptBytes)),
                    .isFirst = _foundBytes + _keptBytes == 0 && (isLast || !all.empty()),
                    .isLast = isLast,
                    .crc = _foundBytes > 0 ? _source.crc : 0,
                    .failure = {shortEnd, _transferEnd.value_or("")}};
    _keptBytes = all.size();
    const Callback<void(const Outcome&)> kept =
        bound(this, [this, isEnd](const Outcome& outcome) { onKept(outcome, isEnd); });
    Loop::current().background([work, kept] { return [outcome = work(), kept] { kept(outcome); }; });
}

void PackDownload::onKept(const Outcome& outcome, bool isEnd) {
    _isKeeping = false;
    // A piece that couldn't be stored ends the attempt even while the transfer runs.
    if (!isEnd && outcome.end != End::notStored) {
        // It may have ended meanwhile.
        if (_transferEnd)
            keep();
        return;
    }
    _transport->close();
    _clock->stop();
    _isRunning = false;
    ended.dispatch(outcome.end, outcome.why);
}

} // namespace sorbel
