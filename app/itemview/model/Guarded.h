#pragma once

#include <memory>

namespace folioport::itemview {

/// An object that others can see go, as a QPointer sees a QObject go: a handler that they call may destroy it.
class Guarded {
public:
    /// Expires with the object. Don't lock it, only ask whether it has expired.
    std::weak_ptr<void> guard() const {
        if (!guard_) guard_ = std::make_shared<char>();
        return guard_;
    }

protected:
    Guarded() = default;
    Guarded(const Guarded&) = delete;
    Guarded& operator=(const Guarded&) = delete;
    ~Guarded() = default;

    /// For a destructor that lets handlers run.
    void expire() { guard_.reset(); }

private:
    mutable std::shared_ptr<void> guard_;
};

}  // namespace folioport::itemview
