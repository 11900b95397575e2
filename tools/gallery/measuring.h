#pragma once

#include <QString>
#include <functional>

namespace folioport::tools {

/// Turns false with the first aim that is missed.
inline bool areAllMet = true;

/// Prints a value beside the aim for it.
void report(const QString& what, double value, const char* unit, double limit, const QString& reason);

double milliseconds(const std::function<void()>& act);
/// The median of many runs; `act` gets the number of its run.
double typical(const std::function<void(int)>& act);

/// In bytes.
double usedMemory();

}  // namespace folioport::tools
