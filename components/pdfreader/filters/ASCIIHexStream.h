#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

/// Decodes pairs of hexadecimal digits up to ">"; any other character counts as 0.
class ASCIIHexStream final : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;

    StreamKind streamKind() const override { return streamASCIIHex; }

private:
    bool appendPiece(std::string& block) override;
    int nextCharacter();
};

}  // namespace folioport::pdfreader
