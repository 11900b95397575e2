#pragma once

#include "components/common/FormatComponent.h"
#include "interfaces/IOfficeHtmlFile.h"

namespace folioport {

/// Web pages and their archives (MHT) to and from the pivot folder, and the chapters of books.
class COfficeHtmlFile : public common::FormatComponent {
public:
    HRESULT SaveChapter(const std::filesystem::path& chapterFile, const std::filesystem::path& pivotFolder,
                        BookDetails& details);

private:
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const std::string& xmlOptions) override;
};

}  // namespace folioport
