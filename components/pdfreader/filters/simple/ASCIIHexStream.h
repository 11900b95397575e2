/*
 * Declares the decoder for hexadecimal text, which can also name the PostScript filter that does
 * the same work.
 */
#pragma once

#include "components/pdfreader/filters/PiecewiseFilter.h"
#include "components/pdfreader/filters/postScriptText.h"

namespace folioport::pdfreader {

/// Decodes pairs of hexadecimal digits up to ">"; any other character counts as 0.
class ASCIIHexStream final : public PiecewiseFilter {
public:
    using PiecewiseFilter::PiecewiseFilter;

    StreamKind streamKind() const override { return streamASCIIHex; }
    std::optional<std::string> postScriptFilterText(int level, std::string_view indent) const override {
        // The lines for the filters below come first; without them, or below level 2, there is no
        // text.
        return postScriptText(source(), level, indent, "/ASCIIHexDecode");
    }
    // The digits it reads are text, so an unfiltered source answers false.
    bool producesBinary(bool) const override { return source().producesBinary(false); }

private:
    bool appendPiece(std::string& block) override;
    int nextCharacter();
};

}  // namespace folioport::pdfreader
