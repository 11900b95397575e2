#pragma once

#include <atomic>
#include <memory>

namespace folioport {

/// An object that is made at its first use, by whichever thread comes first, and is read without a lock. A copy begins
/// without it.
template <class T>
class Lazy {
public:
    Lazy() = default;
    Lazy(const Lazy&) {}
    Lazy& operator=(const Lazy&) {
        delete object_.exchange(nullptr);
        return *this;
    }
    ~Lazy() { delete object_.load(); }

    /// `make` answers a unique_ptr. Threads that race may each call it; all get the object of the first.
    template <class Make>
    T& get(Make&& make) const {
        T* object = ifMade();
        return object ? *object : keep(make());
    }
    T& get() const {
        return get([] { return std::make_unique<T>(); });
    }
    /// Null before the first use.
    T* ifMade() const { return object_.load(std::memory_order_acquire); }

private:
    T& keep(std::unique_ptr<T> made) const {
        T* first = nullptr;
        return object_.compare_exchange_strong(first, made.get()) ? *made.release() : *first;
    }

    mutable std::atomic<T*> object_ = nullptr;
};

}  // namespace folioport
