/*
 * Clears the key store on the first run and leaves a marker file, whose mere existence makes later
 * runs return at once.
 */
#include "brisnel/init/FlagFirstTimeRunCommand.h"

#include "platform/core/Log.h"
#include "platform/files/KeyStore.h"

#include <ctime>

namespace brisnel {
namespace {

std::string dateAndTime() {
    const std::time_t time = std::time(nullptr);
    std::tm parts{};
    char text[64];
    std::strftime(text, sizeof text, "%x %X", localtime_r(&time, &parts));
    return text;
}

} // namespace

void FlagFirstTimeRunCommand::execute() {
    const files::Path marker = files::storageDirectory() / "FirstTimePlay.bin";
    if (exists(marker))
        return;
    try {
        // Cleared before the marker is written: if this throws, no marker exists and the next run
        // tries again.
        KeyStore().clear();
        files::write(marker, "First time play : " + dateAndTime());
    } catch (const std::exception& error) {
        logError("{}", error.what());
    }
}

} // namespace brisnel
