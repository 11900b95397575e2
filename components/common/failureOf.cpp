#include "components/common/failureOf.h"

#include <new>

namespace folioport::common {

std::optional<Failure> failureOf(const std::function<void()>& work) try {
    work();
    return std::nullopt;
} catch (const Cancelled& cancelled) {
    return Failure(E_ABORT, cancelled.what());
} catch (const Failure& failure) {
    return failure;
} catch (const std::filesystem::filesystem_error& error) {
    return fileFailure(error.path1(), error.code().value());
} catch (const std::bad_alloc&) {
    return Failure(errorUnexpected, "not enough memory");
} catch (const std::exception& error) {
    return Failure(errorUnexpected, error.what());
}

}  // namespace folioport::common
