#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

/// A filter that makes bytes ready for PostScript. A source that is to stay with its owner goes into an EmbedStream.
class Encoder : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;
};

}  // namespace folioport::pdfreader
