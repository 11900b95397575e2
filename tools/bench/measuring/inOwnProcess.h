#pragma once

#include <functional>

namespace folioport::tools {

/// Runs the work in a process of its own, which has its own peak of memory. False when the process fails.
bool inOwnProcess(const std::function<void()>& work);

/// The most memory that this process has used so far, in MB.
double peakMemory();

}  // namespace folioport::tools
