#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

/// Decodes groups of five digits to the base 85, up to "~>".
class ASCII85Stream final : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;

    StreamKind streamKind() const override { return streamASCII85; }

private:
    bool appendPiece(std::string& block) override;
    int nextDigit();
    void skipWhiteSpace();
};

}  // namespace folioport::pdfreader
