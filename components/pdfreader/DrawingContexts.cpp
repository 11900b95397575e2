/*
 * Lends drawing contexts by moving list nodes between the lender's idle list and the one-entry
 * list of a loan, with the lender's mutex held. Splicing copies and allocates nothing, so a
 * context keeps its address and its state from loan to loan. The lender must outlive its loans,
 * since each gives its entry back on destruction.
 */
#include "components/pdfreader/DrawingContexts.h"

#include <algorithm>

namespace folioport::pdfreader {

DrawingContexts::Loan::Loan(DrawingContexts& lender, const void* taker) : lender_(lender) {
    const std::lock_guard lock(lender.mutex_);
    if (const auto idle = lender.idleFor(taker); idle != lender.idle_.end())
        borrowed_.splice(borrowed_.begin(), lender.idle_, idle);
    else
        borrowed_.emplace_front(lender.shared_);
    // Stays on the entry after its return, so idleFor() can match it to the same taker later.
    borrowed_.front().taker = taker;
}

DrawingContexts::Loan::~Loan() {
    const std::lock_guard lock(lender_.mutex_);
    // Returned entries go to the front, which keeps the longest unused one at the back for
    // idleFor().
    lender_.idle_.splice(lender_.idle_.begin(), borrowed_);
}

std::list<DrawingContexts::Entry>::iterator DrawingContexts::idleFor(const void* taker) {
    // No taker says when it has drawn its last page; so many may be between two pages.
    constexpr std::ptrdiff_t mostWaitingTakers = 8;
    // The taker's own context comes first, then one that nobody has claimed.
    for (const void* last : {taker, static_cast<const void*>(nullptr)}) {
        if (const auto entry = std::ranges::find(idle_, last, &Entry::taker); entry != idle_.end()) return entry;
    }
    // With nine idle entries the one at the back changes its taker; with eight or fewer the end
    // iterator makes the loan create a new context.
    return std::ssize(idle_) > mostWaitingTakers ? std::prev(idle_.end()) : idle_.end();
}

}  // namespace folioport::pdfreader
