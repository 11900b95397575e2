#pragma once

#include <functional>
#include <string>

#include "tools/required.h"

// What the measurements against mutool share. Failures are thrown.

namespace folioport::tools {

/// The least processor time, in milliseconds, of a few runs. Each has a new process, so no cache is warm.
double processorTime(const std::function<void()>& work);
/// The same for a call of mutool.
double timeOfMutool(const std::string& arguments);
/// The time on the clock until all threads have done their work.
double secondsOnThreads(int threads, const std::function<void(int thread)>& work);

/// A line with both figures and their ratio.
void printComparison(const std::string& name, double ours, double theirs);
void printFigure(const std::string& name, double figure);
/// A line with the peak memory of a new process that does the work.
void printPeak(const std::string& name, const std::function<void()>& work);

}  // namespace folioport::tools
