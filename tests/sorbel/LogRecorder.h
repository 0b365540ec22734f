#pragma once

#include "platform/core/Log.h"

#include <string>
#include <vector>

/// Keeps the lines that are logged while it lives.
class LogRecorder : private platform::LogTarget {
public:
    LogRecorder() { install(this); }
    ~LogRecorder() override { install(nullptr); }

    std::vector<std::string> lines;

private:
    void log(const platform::LogEntry& entry) override { lines.emplace_back(entry.message); }
};
