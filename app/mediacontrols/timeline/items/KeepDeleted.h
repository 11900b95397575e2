#pragma once

#include <memory>
#include <vector>

namespace folioport::mediacontrols {

/// Handlers may delete what they are told of. Who goes on after a call keeps one of these: while any lives, deleted
/// objects stay alive. For the thread of the windows only.
class KeepDeleted {
public:
    KeepDeleted() { ++depth_; }
    ~KeepDeleted();
    KeepDeleted(const KeepDeleted&) = delete;
    KeepDeleted& operator=(const KeepDeleted&) = delete;

    /// Deletes the object now or when the last keeper has gone. All owners delete this way.
    static void release(std::shared_ptr<void> object);

private:
    static int depth_;
    static std::vector<std::shared_ptr<void>> deleted_;
};

}  // namespace folioport::mediacontrols
