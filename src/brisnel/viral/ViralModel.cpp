/*
 * Keeps the time of the last invitation to like the page, in memory and in a file. The constructor
 * loads it, isLikeDue compares it with the device's clock, and postponeLike replaces it and writes
 * the file.
 */
#include "brisnel/viral/ViralModel.h"

#include "platform/core/Log.h"
#include "platform/files/OwnFiles.h"
#include "platform/runtime/Clock.h"

#include <algorithm>

namespace brisnel {

std::uint64_t deviceTime() {
    return static_cast<std::uint64_t>(Clock::current().wallTime());
}

bool hasElapsed(std::uint64_t duration, std::uint64_t since) {
    // Adding avoids an unsigned subtraction, which would wrap to a huge age if the clock was set
    // back before "since".
    return since + duration <= deviceTime();
}

ViralModel::ViralModel() {
    if (!exists(_file))
        return;
    try {
        _settings = proto::read<proto::ViralSettings>(files::read(_file));
    } catch (const std::exception& error) {
        // An unreadable file isn't fatal: the model goes on with empty settings.
        logWarn("It isn't known when the player was asked for a like: {}", error.what());
    }
}

bool ViralModel::isLikeDue(std::uint64_t reminderDuration) const {
    const auto last = std::ranges::find(_settings.fanPages, proto::ViralConfig::FACEBOOK,
                                        [](const FanPageSettings& page) { return *page.network; });
    return last != _settings.fanPages.end() && last->reminderTimestamp.has() &&
           hasElapsed(reminderDuration, last->reminderTimestamp);
}

void ViralModel::postponeLike() {
    const FanPageSettings now{
        .network = proto::ViralConfig::FACEBOOK, .region = proto::ViralConfig::US, .reminderTimestamp = deviceTime()};
    const auto last = std::ranges::find_if(_settings.fanPages, [&now](const FanPageSettings& page) {
        return *page.network == *now.network && *page.region == *now.region;
    });
    // One entry per network and region, so repeated calls don't make the list grow.
    if (last == _settings.fanPages.end())
        _settings.fanPages.push_back(now);
    else
        *last = now;
    files::writeIfPossible(_file, proto::write(_settings));
}

} // namespace brisnel
