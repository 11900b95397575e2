#pragma once

#include "components/pdfreader/file/FileBody.h"
#include "components/pdfreader/file/table/XrefEntry.h"

namespace folioport::pdfreader {

/// What the cross-reference sections of a file say.
struct XrefSections {
    std::vector<XrefEntry> entries;  // the newest first
    PdfObject trailer;               // the newest
};

/// Follows "startxref" through tables and cross-reference streams; nothing when one of them is damaged. The trailer's
/// references are looked up in `xref`.
std::optional<XrefSections> readSections(const FileBody& file, const XrefTable& xref);

}  // namespace folioport::pdfreader
