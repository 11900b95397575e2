#pragma once

#include "components/pdfreader/fonts/FontCache.h"

namespace folioport::pdfreader {

/// The fonts of one "Font" dictionary by their tags.
class GrFontTable {
public:
    /// The cache must outlive it.
    GrFontTable(PdfObject fonts, FontCache& cache) : fonts_(std::move(fonts)), cache_(cache) {}

    /// Null for a tag that names no font.
    const GrFont* find(std::string_view tag) const { return cache_.find(fonts_.dictGet(tag)); }

private:
    PdfObject fonts_;
    FontCache& cache_;
};

}  // namespace folioport::pdfreader
