#pragma once

#include "brisnel/Options.h"
#include "platform/files/Files.h"

namespace brisnel {

/// The options of a game that a test plays: without a screen, in steps of time, with the sample content and the server
/// at that port of this machine. Nobody looks, and most of the time would go into large pictures: a test that needs a
/// larger screen says so.
inline Options drivenGame(int port) {
    platform::files::setApplicationDirectory(PACKED_CONTENT "/installed");
    Options options;
    options.width = 480;
    options.height = 270;
    options.visibility = platform::NativeStage::Visibility::headless;
    options.isDriven = true;
    options.server = "http://127.0.0.1:" + std::to_string(port) + "/";
    return options;
}

} // namespace brisnel
