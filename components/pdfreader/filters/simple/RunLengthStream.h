/*
 * Declares the decoder for run-length records, which can also name the PostScript filter that does
 * the same work.
 */
#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"
#include "components/pdfreader/filters/postScriptText.h"

namespace folioport::pdfreader {

/// Decodes records that hold up to 128 bytes, or repeat one.
class RunLengthStream final : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;

    StreamKind streamKind() const override { return streamRunLength; }
    std::optional<std::string> postScriptFilterText(int level, std::string_view indent) const override {
        // Needs level 2 and a source whose own filters PostScript can express.
        return postScriptText(source(), level, indent, "/RunLengthDecode");
    }
    // Length bytes can take any value, so an unfiltered source below counts as binary.
    bool producesBinary(bool) const override { return source().producesBinary(true); }

private:
    bool appendPiece(std::string& block) override;
};

}  // namespace folioport::pdfreader
