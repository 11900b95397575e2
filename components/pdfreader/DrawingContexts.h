#pragma once

#include <list>
#include <memory>
#include <mutex>

#include "components/pdfreader/content/DrawingContext.h"

namespace folioport::pdfreader {

/// The drawing contexts of one document. Each thread that draws borrows one, so none waits for another.
class DrawingContexts {
    struct Entry {
        explicit Entry(std::shared_ptr<DrawingContext::Shared> shared) : context(std::move(shared)) {}

        DrawingContext context;
        const void* taker = nullptr;
    };

public:
    /// Gives its context back when it ends.
    class Loan {
    public:
        /// A taker knows fonts and pictures again by their pointers, so it gets the context that it had before. Who
        /// keeps nothing from page to page names none.
        Loan(DrawingContexts& lender, const void* taker);
        Loan(const Loan&) = delete;
        Loan& operator=(const Loan&) = delete;
        ~Loan();

        DrawingContext& context() { return borrowed_.front().context; }

    private:
        DrawingContexts& lender_;
        std::list<Entry> borrowed_;  // one
    };

    explicit DrawingContexts(std::shared_ptr<DrawingContext::Shared> shared) : shared_(std::move(shared)) {}

private:
    std::list<Entry>::iterator idleFor(const void* taker);

    const std::shared_ptr<DrawingContext::Shared> shared_;
    std::mutex mutex_;
    std::list<Entry> idle_;  // the last used first
};

}  // namespace folioport::pdfreader
