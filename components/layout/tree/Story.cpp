#include "components/layout/tree/Story.h"

namespace folioport::layout {

// A paragraph looks at the one before it, past any floats.
void SectionText::letGoBefore(std::size_t index) {
    if (index <= gone_ + 1 || std::holds_alternative<std::shared_ptr<const Float>>((*this)[index - 1])) return;
    blocks_.erase(blocks_.begin(), blocks_.begin() + static_cast<std::ptrdiff_t>(index - 1 - gone_));
    gone_ = index - 1;
}

}  // namespace folioport::layout
