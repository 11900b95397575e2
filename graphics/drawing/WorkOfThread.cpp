/*
 * Keeps one Workload for each thread: constructing an object swaps its work in and holds the
 * previous one, which the destructor puts back, so nested objects must end in reverse order.
 */
#include "graphics/drawing/WorkOfThread.h"

#include <ctime>
#include <utility>

namespace folioport::graphics {

WorkOfThread::WorkOfThread(const Workload& work) : outer_(std::exchange(current(), work)) {}

WorkOfThread::~WorkOfThread() { current() = std::move(outer_); }

Workload& WorkOfThread::current() {
    static thread_local Workload work;
    return work;
}

double WorkOfThread::processorTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1e9 * time.tv_sec + time.tv_nsec;
}

}  // namespace folioport::graphics
