#pragma once

#include <sys/resource.h>

#include <csignal>

/// While it stands, no file of this process can grow beyond that size.
class FullDisk {
public:
    explicit FullDisk(std::size_t largestFile = 0) {
        getrlimit(RLIMIT_FSIZE, &_former);
        const rlimit limit{largestFile, _former.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &_former);
        std::signal(SIGXFSZ, _formerHandler);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    rlimit _former = {};
    void (*_formerHandler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};
