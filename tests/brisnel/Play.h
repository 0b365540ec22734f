#pragma once

#include "brisnel/driver/Driver.h"
#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>

#include <source_location>

namespace brisnel {

/// Has the driver carry out a command, which has to succeed. A failure is that of the test's line.
inline void play(Driver& driver, const std::string& command,
                 std::source_location line = std::source_location::current()) {
    const Driver::Answer answer = driver.execute(command);
    if (answer.contains("error") || answer.contains("errors"))
        ADD_FAILURE_AT(line.file_name(), static_cast<int>(line.line())) << command << ": " << answer;
}

/// What a callback throws only gets into the log, and the game goes on. A test fails then.
inline void failOnErrors(platform::Loop& loop) {
    loop.uncaughtError.add([](const platform::UncaughtError& error) {
        try {
            std::rethrow_exception(error.thrown);
        } catch (const std::exception& thrown) {
            ADD_FAILURE() << "A callback has thrown: " << thrown.what();
        }
    });
}

} // namespace brisnel
