#include "components/engine/conversion/Folioport.h"

#include "components/common/failureOf.h"
#include "components/engine/conversion/TaskConversion.h"

namespace folioport::engine {

void Folioport::Execute() {
    while (const ConversionTask* task = manager_.takeTask()) {
        // A cancelled task too is news, unless the batch was stopped: a shared document has other users.
        if (const auto failure = common::failureOf([&] { TaskConversion(manager_, *task).run(); })) {
            manager_.fileFailed({failure->code(), task->id, failure->text()});
        }
    }
}

}  // namespace folioport::engine
