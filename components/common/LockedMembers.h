#pragma once

#include <mutex>
#include <type_traits>
#include <utility>

#include "platform/object/Result.h"

namespace folioport::common {

/// An object whose members are shared by threads: reads and replaces single ones under its lock.
class LockedMembers {
protected:
    template <class T>
    T get(const T& member) const {
        std::lock_guard lock(mutex_);
        return member;
    }
    /// Answers S_OK, as the setters of interfaces do. The former value goes after the lock.
    template <class T>
    HRESULT set(T& member, std::type_identity_t<T> value) {
        std::lock_guard lock(mutex_);
        std::swap(member, value);
        return S_OK;
    }

    mutable std::mutex mutex_;
};

}  // namespace folioport::common
