#include "components/epub/writing/detailsOfPivot.h"

#include "document/docxreader/OOXReader.h"
#include "platform/files/PackageFolder.h"

namespace folioport::epub {

std::optional<BookDetails> detailsOfPivot(const std::filesystem::path& pivotFolder) {
    if (pivotFolder.empty() || !PackageFolder(pivotFolder).mainPart()) return std::nullopt;
    document::RtfDocument source;
    document::OOXReader(pivotFolder, source).ParseTables();
    return BookDetails{source.Information.Title, source.Information.Author, source.Information.Language};
}

}  // namespace folioport::epub
