/*
 * Sets up the shared state of a package and makes its word folder; `folder` must exist, since
 * makeFolder creates one level.
 */
#include "document/docxwriter/package/Package.h"

#include "document/docxwriter/package/partFiles.h"

namespace folioport::document {

Part::Part(Package& owner) : package(owner), relationships(owner.ids) {}

Package::Package(const RtfDocument& rtfDocument, const std::filesystem::path& folder)
    : document(rtfDocument), root(folder), word(folder / "word") {
    makeFolder(word);
}

}  // namespace folioport::document
