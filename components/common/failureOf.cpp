#include "components/common/failureOf.h"

namespace folioport::common {

std::optional<Failure> failureOf(const std::function<void()>& work) try {
    work();
    return std::nullopt;
} catch (const std::exception&) {
    return currentFailure();
}

}  // namespace folioport::common
