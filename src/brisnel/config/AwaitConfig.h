#pragma once

#include "brisnel/config/ConfigService.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Timer.h"

#include <algorithm>

namespace brisnel {

/// Delivers a configuration that the game can do without for a while, but not for the whole run. It is asked for until
/// it can be had, later and later, and the player hears nothing of that.
template <class T>
void awaitConfig(const std::string& name, Callback<void(std::shared_ptr<const T>)> onLoaded, double pauseMs = 5000) {
    constexpr double longestPauseMs = 300'000;
    const auto askAgain = [=] { awaitConfig<T>(name, onLoaded, std::min(2 * pauseMs, longestPauseMs)); };
    Shared<ConfigService>()->getConfig<T>(name, onLoaded, [=] { after(pauseMs, bound(&*Shared<Bus>(), askAgain)); });
}

} // namespace brisnel
