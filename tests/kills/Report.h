#pragma once

#include <unistd.h>

// What a client tells the test goes through a pipe, as plain structs. So it is heard also when the client is killed
// right afterwards.

template <class Report>
void tell(int pipe, const Report& report) {
    if (write(pipe, &report, sizeof report) != sizeof report)
        _exit(1);
}

/// Calls with each report that has come. False when there is none.
template <class Report, class Take>
bool hear(int pipe, const Take& take) {
    bool hasHeard = false;
    for (Report report; read(pipe, &report, sizeof report) == sizeof report; hasHeard = true)
        take(report);
    return hasHeard;
}
