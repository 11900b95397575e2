#pragma once

#include "components/pdfreader/file/FileBody.h"
#include "components/pdfreader/file/table/XrefEntry.h"

namespace folioport::pdfreader {

/// What a search through a whole file finds outside the data of its streams, each in the order of the file.
struct ScannedFile {
    std::vector<XrefEntry> objects;
    std::vector<std::int64_t> objectStreamOffsets;
    std::vector<PdfObject> trailers;  // also the dictionaries of cross-reference streams
    bool hasEncryptDict = false;
};

/// The trailers' references are looked up in `xref`.
ScannedFile scanFile(const FileBody& file, const XrefTable& xref);

}  // namespace folioport::pdfreader
