#pragma once

#include <optional>

#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/fonts/entries/CidMetrics.h"

namespace folioport::pdfreader {

class CMapTable;

/// A composite font: its CMap cuts strings into codes and gives their CIDs, which its descendant has glyphs for.
class GrCIDFont : public GrFont {
public:
    GrCIDFont(const PdfObject& dictionary, FontCache& cache);

    bool isComposite() const override { return true; }
    int writingMode() const override;
    DecodedChar decodeNextChar(std::string_view bytes) const override;
    std::u32string textOf(const DecodedChar& character) const override;

    const PdfObject& descendant() const { return descendant_; }
    /// Such as "Adobe-Japan1".
    const std::string& collection() const { return collection_; }
    /// Else Identity-H stands for its "Encoding".
    bool hasKnownCMap() const { return hasKnownCMap_; }
    /// What a CID means in the collection; empty when that isn't known.
    std::u32string textOfCid(std::uint32_t cid) const;
    /// By "CIDToGIDMap"; without one, the CID.
    std::uint32_t glyphOfCid(std::uint32_t cid) const;

private:
    const PdfObject& descendant_;
    std::string collection_;
    std::shared_ptr<const CMapTable> cmap_;
    bool hasKnownCMap_;
    CidMetrics metrics_;
    mutable std::optional<std::string> cidToGid_;  // two bytes for each CID
};

}  // namespace folioport::pdfreader
