/*
 * Declares the decoder for base 85 text, which reads its source by pieces and can also name the
 * PostScript filter that does the same work.
 */
#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"
#include "components/pdfreader/filters/postScriptText.h"

namespace folioport::pdfreader {

/// Decodes groups of five digits to the base 85, up to "~>".
class ASCII85Stream final : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;

    StreamKind streamKind() const override { return streamASCII85; }
    std::optional<std::string> postScriptFilterText(int level, std::string_view indent) const override {
        // Nothing below level 2, or when the source has no text of its own.
        return postScriptText(source(), level, indent, "/ASCII85Decode");
    }
    // What this filter reads is text, so an unfiltered source below it answers false.
    bool producesBinary(bool) const override { return source().producesBinary(false); }

private:
    bool appendPiece(std::string& block) override;
    int nextDigit();
    void skipWhiteSpace();
};

}  // namespace folioport::pdfreader
