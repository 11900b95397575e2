#pragma once

#include <cerrno>
#include <cstddef>
#include <functional>
#include <future>
#include <vector>

#include <fcntl.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/syscall.h>

namespace folioport {

enum class OddDrive {
    alien,  // network drives and USB sticks
    shared  // folders like /tmp, with files of others: those can be written, but not by a call that may create them
};

/// From now on this thread, and all that it starts, can't rename a file or change its mode.
inline bool refuseRenameAndChmod(OddDrive drive = OddDrive::alien) {
    std::vector<sock_filter> rules{BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr))};
    const auto refuse = [&](long call, int error) {
        rules.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, static_cast<unsigned>(call), 0, 1));
        rules.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | static_cast<unsigned>(error)));
    };
#ifdef SYS_rename
    refuse(SYS_rename, ENOSYS);
    refuse(SYS_chmod, EPERM);
#endif
#ifdef SYS_renameat
    refuse(SYS_renameat, ENOSYS);
#endif
    refuse(SYS_renameat2, ENOSYS);
    refuse(SYS_fchmod, EPERM);
    refuse(SYS_fchmodat, EPERM);
    if (drive == OddDrive::shared) {
        rules.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_openat, 0, 4));
        rules.push_back(BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, args[2])));
        rules.push_back(BPF_STMT(BPF_ALU | BPF_AND | BPF_K, O_CREAT | O_EXCL));
        rules.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, O_CREAT, 0, 1));
        rules.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | EACCES));
    }
    rules.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW));
    const sock_fprog program{static_cast<unsigned short>(rules.size()), rules.data()};
    return prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 && prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program) == 0;
}

/// Does the work as if all files were on a drive that knows neither. False when this machine can't play that.
inline bool onOddDrive(const std::function<void()>& work, OddDrive drive = OddDrive::alien) {
    const auto play = [&] {
        if (!refuseRenameAndChmod(drive)) return false;
        work();
        return true;
    };
    return std::async(std::launch::async, play).get();
}

}  // namespace folioport
