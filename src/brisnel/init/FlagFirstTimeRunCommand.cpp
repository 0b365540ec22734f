#include "brisnel/init/FlagFirstTimeRunCommand.h"

#include "platform/core/Log.h"
#include "platform/files/KeyStore.h"

#include <ctime>

namespace brisnel {
namespace {

namespace files = platform::files;

constexpr platform::Logger logger("FlagFirstTimeRunCommand");

std::string now() {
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
        platform::KeyStore().clear();
        files::write(marker, "First time play : " + now());
    } catch (const std::exception& error) {
        logger.error("{}", error.what());
    }
}

} // namespace brisnel
