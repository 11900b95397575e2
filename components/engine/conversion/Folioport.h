#pragma once

#include "components/engine/batch/FolioportManager.h"
#include "interfaces/IKwOfficeFormatChecker.h"
#include "platform/object/Ref.h"

namespace folioport {

/// A worker: converts one task of the batch after another on its own thread.
class Folioport {
public:
    explicit Folioport(FolioportManager& manager);

    void Execute();

private:
    void convert(const ConversionTask& task);

    FolioportManager& manager_;
    const Ref<IKwOfficeFormatChecker> checker_;
};

}  // namespace folioport
