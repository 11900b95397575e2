#pragma once

#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// A filter that makes its bytes in small pieces, such as runs or rows, which are gathered into blocks here.
class PiecewiseFilter : public FilterStream {
public:
    using FilterStream::FilterStream;

protected:
    /// Answers whether more may follow.
    virtual bool appendPiece(std::string& block) = 0;
    void reset() override {}
    /// For appendPiece to answer on damage.
    bool fail() {
        markFailed();
        return false;
    }

private:
    Bytes nextBlock() final;
    void restart() final;

    std::string block_;
    bool hasMore_ = true;
};

}  // namespace folioport::pdfreader
