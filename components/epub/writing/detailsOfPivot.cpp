#include "components/epub/writing/detailsOfPivot.h"

#include "document/docxreader/OOXReader.h"
#include "platform/files/PackageFolder.h"

namespace folioport::epub {

namespace {

class IgnoredBody : public document::ItemReceiver {
    void item(document::TextItem) override {}
    void endSection(document::RtfSectionProperty) override {}
};

}  // namespace

BookDetails detailsOfPivot(const std::filesystem::path& pivotFolder) {
    if (pivotFolder.empty() || !PackageFolder(pivotFolder).mainPart()) return {};
    document::RtfDocument source;
    IgnoredBody body;
    document::OOXReader(pivotFolder, source).Parse(body);
    return {source.Information.Title, source.Information.Author, source.Information.Language};
}

}  // namespace folioport::epub
