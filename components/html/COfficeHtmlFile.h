#pragma once

#include "components/common/formats/FormatComponent.h"
#include "interfaces/IOfficeHtmlFile.h"

namespace folioport {

/// Web pages and their archives (MHT) to and from the pivot folder, and the chapters of books.
class COfficeHtmlFile : public common::FormatComponent, public IOfficeHtmlFile {
public:
    HRESULT LoadBook(const std::filesystem::path& bookFolder, const std::vector<BookItem>& items,
                     const BookDetails& details, const std::filesystem::path& pivotFolder) override;
    HRESULT SaveChapter(const std::filesystem::path& chapterFile, const std::filesystem::path& pivotFolder,
                        BookDetails& details) override;

private:
    /// With the option "NoStandartOpen" for MHT it packs the page to the path named there, and makes no pivot folder.
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;
};

}  // namespace folioport
