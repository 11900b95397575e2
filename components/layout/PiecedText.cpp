/*
 * Joins the pieces that a callback hands over into one stream of bytes, read through the caller's
 * buffer; an empty piece marks the end.
 */
#include "components/layout/PiecedText.h"

namespace folioport::layout {

std::size_t PiecedText::read(char* buffer, std::size_t size) {
    std::size_t filled = 0;
    while (filled < size && !isComplete_) {
        if (used_ == piece_.text.size()) {
            piece_ = next_();
            used_ = 0;
            // Ends the loop for good: next_ isn't called again after this.
            isComplete_ = piece_.text.empty();
        }
        const std::size_t count = piece_.text.copy(buffer + filled, size - filled, used_);
        filled += count;
        used_ += count;
    }
    return filled;
}

}  // namespace folioport::layout
