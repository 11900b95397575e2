#pragma once

#include "components/engine/batch/FolioportManager.h"

namespace folioport::engine {

/// A worker: converts one task of the batch after another on its own thread.
class Folioport {
public:
    explicit Folioport(FolioportManager& manager) : manager_(manager) {}

    void Execute();

private:
    FolioportManager& manager_;
};

}  // namespace folioport::engine
