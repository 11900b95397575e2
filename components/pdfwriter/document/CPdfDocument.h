#pragma once

#include <filesystem>
#include <string>

#include "components/pdfwriter/document/CPdfCatalog.h"
#include "components/pdfwriter/document/CPdfEncryptDict.h"
#include "components/pdfwriter/document/DocumentInfo.h"
#include "components/pdfwriter/fonts/RunFonts.h"
#include "components/pdfwriter/fonts/exported/FontCache.h"
#include "components/pdfwriter/navigation/Navigation.h"
#include "components/pdfwriter/page/PageTree.h"
#include "components/pdfwriter/pictures/DocumentImages.h"

namespace folioport::pdfwriter {

/// One PDF file in the making. A save leaves it as it was, so that more can be drawn and saved.
class CPdfDocument {
public:
    CPdfDocument() = default;
    CPdfDocument(const CPdfDocument&) = delete;
    CPdfDocument& operator=(const CPdfDocument&) = delete;

    CPdfXref& objects() { return objects_; }
    PageTree& pages() { return pages_; }
    DocumentImages& images() { return images_; }
    RunFonts& runFonts() { return runFonts_; }
    FontCache& exportedFonts() { return exportedFonts_; }
    Navigation& navigation() { return navigation_; }
    CPdfCatalog& catalog() { return catalog_; }
    DocumentInfo& info() { return info_; }
    CPdfEncryptDict& encryption() { return encryption_; }

    /// Throws the failure by which data was lost, if there was one.
    void requireIntact() const { objects_.spool().requireIntact(); }

    /// Throws fileWrite when the file can't be made, fileIo when it can't be written; the older file then stays.
    void SaveToFile(const std::filesystem::path& file);
    std::string SaveToMemory();

private:
    void write(ByteSink sink);
    Reference writeCatalog(FileWriter& file);

    CPdfXref objects_;
    PageTree pages_{objects_};
    DocumentImages images_{objects_};
    RunFonts runFonts_{objects_};
    FontCache exportedFonts_{objects_};
    Navigation navigation_;
    CPdfCatalog catalog_;
    DocumentInfo info_;
    CPdfEncryptDict encryption_{objects_};
};

}  // namespace folioport::pdfwriter
