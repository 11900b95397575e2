#pragma once

#include <atomic>

namespace folioport {

/// The root of every interface: a count of the references held on an object.
class IUnknown {
public:
    IUnknown() = default;
    IUnknown(const IUnknown&) = delete;
    IUnknown& operator=(const IUnknown&) = delete;

    void addRef() const noexcept { references_.fetch_add(1, std::memory_order_relaxed); }
    void release() const noexcept {
        if (references_.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
    }

protected:
    virtual ~IUnknown() = default;

private:
    mutable std::atomic<int> references_{0};
};

}  // namespace folioport
