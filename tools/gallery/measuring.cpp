#include "tools/gallery/measuring.h"

#include <QElapsedTimer>
#include <algorithm>
#include <array>
#include <cstdio>

#include <malloc.h>

namespace folioport::tools {

void report(const QString& what, double value, const char* unit, double limit, const QString& reason) {
    const bool isMet = value <= limit;
    areAllMet &= isMet;
    std::printf("%-52s %8.2f %s   aim %.2f%s%s   %s\n", qPrintable(what), value, unit, limit,
                reason.isEmpty() ? "" : ", ", qPrintable(reason), isMet ? "met" : "MISSED");
    std::fflush(stdout);
}

double milliseconds(const std::function<void()>& act) {
    QElapsedTimer timer;
    timer.start();
    act();
    return static_cast<double>(timer.nsecsElapsed()) / 1e6;
}

double typical(const std::function<void(int)>& act) {
    std::array<double, 41> times;
    for (int run = 0; double& time : times) time = milliseconds([&] { act(run++); });
    std::ranges::nth_element(times, times.begin() + times.size() / 2);
    return times[times.size() / 2];
}

double usedMemory() { return static_cast<double>(mallinfo2().uordblks); }

}  // namespace folioport::tools
