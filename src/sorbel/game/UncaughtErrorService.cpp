/*
 * Turns an error that reached the loop into a text of three lines, and tells it on the bus before
 * the profiler gets it. The constructor registers with the loop that is current at that moment.
 * Without a profiler, isHandled stays as it came.
 */
#include "sorbel/game/UncaughtErrorService.h"

#include "platform/runtime/Error.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/format.h>

#include <regex>

namespace sorbel {
namespace {

/// The number in texts such as "Error #2032: Stream error"; -1 when there is none.
std::string numberIn(const std::string& text) {
    std::string number = "-1";
    const std::regex pattern("#([0-9]+):");
    // Each match overwrites the one before, so the last one wins: "Error #12: after #7: closed"
    // gives 7.
    for (std::sregex_iterator match(text.begin(), text.end(), pattern); match != std::sregex_iterator(); ++match)
        number = (*match)[1];
    return number;
}

std::string reportOf(const std::exception_ptr& thrown) {
    const auto report = [](std::string_view name, std::string_view number, std::string_view message) {
        return fmt::format("Uncaught: {}\nID: {}\nMessage: {}", name, number, message);
    };
    // Throwing it again is how the kind of error is found. Error has to come before
    // std::exception, which would catch it too; what is neither gets the number 0 and no message.
    try {
        std::rethrow_exception(thrown);
    } catch (const Error& error) {
        return report(error.kind(), std::to_string(error.number()), error.what());
    } catch (const std::exception& error) {
        return report("", numberIn(error.what()), error.what());
    } catch (...) {
        return report("", "0", "");
    }
}

} // namespace

UncaughtErrorService::UncaughtErrorService() {
    Loop::current().uncaughtError.add(bound<&UncaughtErrorService::onUncaughtError>(this));
}

void UncaughtErrorService::onUncaughtError(UncaughtError& error) {
    const std::string report = reportOf(error.thrown);
    bus().tell(UncaughtErrorReported{report});

    if (IAutoProfiler* profiler = IAutoProfiler::instance()) {
        // A development build leaves the platform's own report to be seen, too.
        error.isHandled = !BuildGlobalProperties::isDevelopment();
        profiler->addException(report);
        if (profiler->isMessageQueueFull())
            profiler->sendAll();
    }
}

} // namespace sorbel
