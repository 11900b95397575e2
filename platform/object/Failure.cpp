#include "platform/object/Failure.h"

#include <system_error>

namespace folioport {

Failure fileFailure(const std::filesystem::path& path, int error) {
    return {errorFileAccess, path.string() + ": " + std::generic_category().message(error)};
}

}  // namespace folioport
