#pragma once

#include <QStringList>
#include <functional>

namespace folioport::DorvUTILS {

/// Runs a program to its end; false unless it reports success.
bool runProgram(const QString& program, const QStringList& arguments);

/// Switches the computer off or starts it again, with `force` also when a program asks to wait. False when the system
/// refuses.
bool ShutdownWindows(bool reboot, bool force,
                     const std::function<bool(const QString&, const QStringList&)>& run = runProgram);

}  // namespace folioport::DorvUTILS
