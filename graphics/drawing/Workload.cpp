#include "graphics/drawing/Workload.h"

#include "platform/object/Failure.h"

namespace folioport::graphics {

void Workload::restart(double most, std::string failure) {
    if (!sum_) sum_ = std::make_shared<Sum>();
    *sum_ = {most, std::move(failure)};
}

void Workload::refuse() const { throw Failure(errorFileFormat, sum_ ? sum_->failure : "it is too complex"); }

}  // namespace folioport::graphics
