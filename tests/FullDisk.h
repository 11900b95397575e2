#pragma once

#include <csignal>

#include <sys/resource.h>

namespace folioport {

/// No file can grow beyond `largest` bytes while this lives: a full disk, also for root.
class FullDisk {
public:
    explicit FullDisk(rlim_t largest) {
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit small{largest, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before_);
        std::signal(SIGXFSZ, handler_);
    }

private:
    rlimit before_{};
    void (*handler_)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

}  // namespace folioport
