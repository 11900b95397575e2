/*
 * Counts living keepers and holds released objects until the last one goes.
 */
#include "app/mediacontrols/timeline/items/KeepDeleted.h"

#include <utility>

namespace folioport::mediacontrols {

int KeepDeleted::depth_ = 0;
std::vector<std::shared_ptr<void>> KeepDeleted::deleted_;

KeepDeleted::~KeepDeleted() {
    // Destructors may delete more.
    if (--depth_ == 0) std::exchange(deleted_, {}).clear();
}

void KeepDeleted::release(std::shared_ptr<void> object) {
    // With no keeper the object stays in the parameter, which ends with this call.
    if (depth_ > 0) deleted_.push_back(std::move(object));
}

}  // namespace folioport::mediacontrols
