/*
 * Switches the computer off or restarts it through systemctl, run by a function that the caller
 * can exchange.
 */
#include "app/util/shutdown.h"

#include <QProcess>

namespace folioport::DorvUTILS {

bool runProgram(const QString& program, const QStringList& arguments) {
    // A program that can't start or crashes gives a negative number, so it counts as failure too.
    return QProcess::execute(program, arguments) == 0;
}

bool ShutdownWindows(bool reboot, bool force, const std::function<bool(const QString&, const QStringList&)>& run) {
    QStringList arguments{reboot ? "reboot" : "poweroff"};
    if (force) arguments += "--check-inhibitors=no";
    return run("systemctl", arguments);
}

}  // namespace folioport::DorvUTILS
