/*
 * Decides at start whether this run follows an installation, an update or neither. The set of
 * versions that ran before is read from a file, and the current one is inserted. Only a new
 * version can count as an update and has the file written again. Both flags stay false until
 * appStartedWithVersion() has run, so whoever asks must come after it.
 */
#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"

#include "platform/core/Log.h"
#include "platform/files/Amf.h"

#include <chrono>

namespace brisnel {
namespace {

/// The first run writes its marker right at its start, and so is known by a young one.
bool isFirstRun() {
    // A marker written two minutes ago still means the first run, one from yesterday does not. No
    // marker at all counts as a first run, too.
    constexpr std::chrono::minutes young{5};
    std::error_code missing;
    const auto written = last_write_time(files::storageDirectory() / "FirstTimePlay.bin", missing);
    return missing || written >= std::filesystem::file_time_type::clock::now() - young;
}

} // namespace

void ApplicationInstallOrUpdateChecker::appStartedWithVersion(const std::string& version) {
    std::set<std::string> versions = readVersions();
    // The versions must be read before this, as readVersions() also sets _isFreshInstall, which
    // the next line needs. With 1.0 in the file, a start of 1.1 is an update, and the next start
    // of 1.1 is neither.
    const bool isNew = versions.insert(version).second;
    _isUpdate = isNew && !_isFreshInstall;
    if (!isNew)
        return;
    try {
        files::write(_versionsFile, amfDictionaryOf(versions), files::Durable::soon);
    } catch (const std::exception&) {
        logWarn("Unable to write to versions object file {0}", _versionsFile.string());
    }
}

std::set<std::string> ApplicationInstallOrUpdateChecker::readVersions() {
    try {
        if (exists(_versionsFile))
            return keysOfAmfDictionary(files::read(_versionsFile));
    } catch (const std::exception&) {
        logWarn("Unable to read versions object file from {0}", _versionsFile.string());
    }
    // Reached when the file is absent or can't be read. The marker then tells a new installation
    // from an older one that merely has no list of versions.
    _isFreshInstall = isFirstRun();
    return {};
}

} // namespace brisnel
