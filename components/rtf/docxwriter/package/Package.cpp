#include "components/rtf/docxwriter/package/Package.h"

#include "components/rtf/docxwriter/package/partFiles.h"

namespace folioport {

Part::Part(Package& owner) : package(owner), relationships(owner.ids) {}

Package::Package(const RtfDocument& rtfDocument, const std::filesystem::path& folder)
    : document(rtfDocument), root(folder), word(folder / "word") {
    makeFolder(word);
}

}  // namespace folioport
