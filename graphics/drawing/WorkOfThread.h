#pragma once

#include "graphics/drawing/Workload.h"

namespace folioport::graphics {

/// While it lives, the work for the page that this thread draws is known to those whom nobody hands a Workload, such as
/// the programs of glyphs.
class WorkOfThread {
public:
    explicit WorkOfThread(const Workload& work);
    WorkOfThread(const WorkOfThread&) = delete;
    WorkOfThread& operator=(const WorkOfThread&) = delete;
    ~WorkOfThread();

    /// Runs what can't be reckoned, and counts the processor time that it took. Throws as Workload::count() does.
    template <class Run>
    static auto measure(Run&& run) {
        const double start = processorTime();
        const auto result = run();
        current().count(processorTime() - start);
        return result;
    }

private:
    static Workload& current();
    /// In nanoseconds.
    static double processorTime();

    Workload outer_;
};

}  // namespace folioport::graphics
