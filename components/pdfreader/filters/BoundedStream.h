#pragma once

#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// Passes the bytes of one filter on to the next, and fails when they get too many. A filter can swallow any number of
/// bytes without giving one, so that its reader's own limit would never end the work.
class BoundedStream final : public FilterStream {
public:
    BoundedStream(std::unique_ptr<Stream> source, std::size_t bound) : FilterStream(std::move(source)), bound_(bound) {}

private:
    Bytes nextBlock() override {
        if (passed_ > bound_) {
            markFailed();
            return {};
        }
        const Bytes block = source().window();
        source().consume(block.size());
        passed_ += block.size();
        return block;
    }
    void reset() override { passed_ = 0; }

    std::size_t bound_;
    std::size_t passed_ = 0;
};

}  // namespace folioport::pdfreader
