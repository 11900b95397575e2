#pragma once

#include <cstdint>

namespace folioport::html {

/// What matching may still cost, in looks at a node, an attribute or a few bytes. Rules times elements times depth can
/// be huge in a small file; this keeps the time linear.
class Effort {
public:
    explicit Effort(std::int64_t allowed) : left_(allowed) {}

    void allow(std::int64_t more) { left_ += more; }
    void spend(std::int64_t amount = 1) { left_ -= amount; }
    void spendOnText(std::size_t size) { spend(size / bytesPerLook); }
    bool isUsedUp() const { return left_ <= 0; }

private:
    static constexpr std::size_t bytesPerLook = 4;

    std::int64_t left_;
};

}  // namespace folioport::html
