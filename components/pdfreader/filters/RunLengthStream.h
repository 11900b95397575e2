#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

/// Decodes records that hold up to 128 bytes, or repeat one.
class RunLengthStream final : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;

    StreamKind streamKind() const override { return streamRunLength; }

private:
    bool appendPiece(std::string& block) override;
};

}  // namespace folioport::pdfreader
