#pragma once

#include "brisnel/Options.h"
#include "platform/files/Files.h"

namespace brisnel {

/// The options of a game that a test plays: without a screen, in steps of time, with the sample content and the server
/// at that port of this machine.
inline Options drivenGame(int port) {
    platform::files::setApplicationDirectory(PACKED_CONTENT "/installed");
    Options options;
    options.visibility = platform::NativeStage::Visibility::headless;
    options.isDriven = true;
    options.server = "http://127.0.0.1:" + std::to_string(port) + "/";
    return options;
}

} // namespace brisnel
