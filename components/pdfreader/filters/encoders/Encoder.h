#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

/// A filter that makes bytes ready for PostScript. A source that is to stay with its owner goes into an EmbedStream.
class Encoder : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;

    std::optional<std::string> postScriptFilterText(int, std::string_view) const final { return std::nullopt; }
    bool encodes() const final { return true; }
};

}  // namespace folioport::pdfreader
