#pragma once

#include <functional>
#include <stdexcept>
#include <string>

#include "interfaces/IKwLastError.h"
#include "platform/object/Result.h"
#include "platform/object/create.h"

// What the measurements against mutool share. Failures are thrown.

namespace folioport::tools {

template <class Interface>
Ref<Interface> required(const std::string& className) {
    Ref<Interface> object = create<Interface>(className);
    if (!object) throw std::runtime_error(className + " is missing");
    return object;
}

template <class Interface>
void requireDone(HRESULT result, const Ref<Interface>& object) {
    if (result != S_OK) throw std::runtime_error(object.template as<IKwLastError>()->LastError());
}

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
