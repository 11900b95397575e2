/*
 * Tells how PostScript can decode a stream by itself, so that its encoded bytes can be embedded as
 * they are. The methods of Stream walk down the chain of sources: one builds the text of the
 * filters, the other finds out whether the bytes at the bottom count as binary. A single filter
 * that PostScript lacks at the given level makes the whole text nothing. Subclasses such as
 * ASCII85Stream override both methods.
 */
#include "components/pdfreader/file/security/DecryptStream.h"
#include "components/pdfreader/filters/BoundedStream.h"
#include "components/pdfreader/filters/LZWStream.h"
#include "components/pdfreader/filters/LinePredictor.h"
#include "components/pdfreader/filters/fax/CCITTFaxStream.h"
#include "components/pdfreader/filters/postscript/Encoder.h"

namespace folioport::pdfreader {
namespace {

struct PostScriptFilter {
    std::string text;  // its parameters and name; empty when PostScript has none
    int leastLevel = 2;
};

// Leaves out what equals PostScript's default, except the columns. With k -1, 1728 columns and
// defaults elsewhere the text is "<< /K -1 /Columns 1728 >> /CCITTFaxDecode".
std::string faxFilter(const FaxParameters& fax) {
    std::string text = "<< ";
    if (fax.k != 0) text += "/K " + std::to_string(fax.k) + " ";
    if (fax.endOfLine) text += "/EndOfLine true ";
    if (fax.encodedByteAlign) text += "/EncodedByteAlign true ";
    text += "/Columns " + std::to_string(fax.columns) + " ";
    if (fax.rows != 0) text += "/Rows " + std::to_string(fax.rows) + " ";
    if (!fax.endOfBlock) text += "/EndOfBlock false ";
    if (fax.blackIs1) text += "/BlackIs1 true ";
    return text + ">> /CCITTFaxDecode";
}

PostScriptFilter postScriptFilterOf(const Stream& decoder) {
    // Comes before the look at the kind: a predictor gives an empty text whatever kind it reports.
    if (dynamic_cast<const LinePredictor*>(&decoder)) return {};
    switch (decoder.streamKind()) {
        case streamASCIIHex: return {"/ASCIIHexDecode"};
        case streamASCII85: return {"/ASCII85Decode"};
        case streamRunLength: return {"/RunLengthDecode"};
        case streamLZW:
            // PostScript assumes an early change, so only its absence is written.
            return {static_cast<const LZWStream&>(decoder).hasEarlyChange() ? "<< >> /LZWDecode"
                                                                            : "<< /EarlyChange 0 >> /LZWDecode"};
        case streamCCITTFax: return {faxFilter(static_cast<const CCITTFaxStream&>(decoder).parameters())};
        case streamDCT: return {"<< >> /DCTDecode"};
        case streamFlate: return {"<< >> /FlateDecode", 3};
        default: return {};
    }
}

/// No filter that a file names.
bool isTransparent(const Stream& stream) {
    return dynamic_cast<const BoundedStream*>(&stream) || dynamic_cast<const DecryptStream*>(&stream);
}

}  // namespace

std::optional<std::string> Stream::postScriptFilterText(int level, std::string_view indent) const {
    if (!sourceStream()) return std::string();
    // The source's text comes first because each "filter" wraps the file that the one before left
    // on the stack. Flate over ASCII85 gives "/ASCII85Decode filter", then "<< >> /FlateDecode
    // filter", and nothing below level 3.
    std::optional<std::string> text = sourceStream()->postScriptFilterText(level, indent);
    // A transparent stream adds no line. It must return here, since a filter without a name ends
    // in nullopt below.
    if (!text || isTransparent(*this)) return text;
    const auto [filter, leastLevel] = postScriptFilterOf(*this);
    if (filter.empty() || level < leastLevel) return std::nullopt;
    return text->append(indent).append(filter).append(" filter\n");
}

bool Stream::producesBinary(bool last) const {
    // The bottom of the chain answers with what the filter above it passed down: false from the
    // ASCII filters, true from other known ones.
    if (!sourceStream()) return last;
    switch (streamKind()) {
        case streamASCIIHex:
        case streamASCII85: return sourceStream()->producesBinary(false);
        case streamOther: return isTransparent(*this) && sourceStream()->producesBinary(last);
        default: return sourceStream()->producesBinary(true);
    }
}

bool Stream::encodes() const { return dynamic_cast<const Encoder*>(this); }

}  // namespace folioport::pdfreader
