#include "components/common/ResultKeeper.h"

#include <new>

#include "platform/object/Failure.h"

namespace folioport {

std::string ResultKeeper::LastError() const {
    std::lock_guard lock(mutex_);
    return lastError_;
}

HRESULT ResultKeeper::answer(const std::function<void()>& work) {
    HRESULT result = S_OK;
    std::string text;
    try {
        work();
    } catch (const Cancelled& cancelled) {
        result = E_ABORT;
        text = cancelled.what();
    } catch (const Failure& failure) {
        result = failure.code();
        text = failure.text();
    } catch (const std::filesystem::filesystem_error& error) {
        const Failure failure = fileFailure(error.path1(), error.code().value());
        result = failure.code();
        text = failure.text();
    } catch (const std::bad_alloc&) {
        result = errorUnexpected;
        text = "not enough memory";
    } catch (const std::exception& error) {
        result = errorUnexpected;
        text = error.what();
    }
    std::lock_guard lock(mutex_);
    lastError_ = std::move(text);
    return result;
}

}  // namespace folioport
