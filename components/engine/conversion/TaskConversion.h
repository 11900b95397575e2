#pragma once

#include <vector>

#include "components/engine/batch/ConversionTask.h"
#include "components/engine/batch/FolioportManager.h"
#include "components/engine/conversion/TaskProgress.h"
#include "interfaces/IKwOfficeFormatChecker.h"

namespace folioport::engine {

/// Makes all destinations of one task, each on the road that its format and options need.
class TaskConversion {
public:
    TaskConversion(FolioportManager& manager, const ConversionTask& task);

    /// Throws Failure or Cancelled.
    void run();

private:
    void resolveFormats();
    void copySameFormat();
    void convertOthers();

    FolioportManager& manager_;
    const ConversionTask& task_;
    TaskProgress progress_;
    const Ref<IKwOfficeFormatChecker> checker_;
    OfficeFileType type_;                              // of the source
    std::vector<ConversionDestination> destinations_;  // still to be made
};

}  // namespace folioport::engine
