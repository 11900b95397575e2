#include "platform/object/Failure.h"

#include <cstring>
#include <system_error>

namespace folioport {

Failure currentFailure() try { throw; } catch (const Cancelled& cancelled) {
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

Failure fileFailure(const std::filesystem::path& path, int error) {
    // All sentences of components are English. Other ways to ask the system answer in the language of the user.
    const char* const reason = strerrordesc_np(error);
    return {errorFileAccess, path.string() + ": " + (reason ? reason : "error " + std::to_string(error))};
}

}  // namespace folioport
