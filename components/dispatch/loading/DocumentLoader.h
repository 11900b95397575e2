#pragma once

#include <filesystem>
#include <string>

#include "components/common/formats/Options.h"
#include "components/dispatch/Document.h"
#include "components/dispatch/Operation.h"
#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::dispatch {

/// Reads one source through the component of its format, on one of three roads: into the pivot folder, into recorded
/// pages, or from a spreadsheet through HTML.
class DocumentLoader {
public:
    DocumentLoader(Operation& operation, std::filesystem::path sourceFile, const std::string& xmlOptions);

    /// Whether the source's pages are to be recorded.
    bool recordsPages() const;
    /// Fills the document's folder, or `pages` for a source that is recorded; throws Failure or Cancelled.
    void load(Document& document, Ref<IKwDocumentRenderer>& pages, const std::filesystem::path& temporaryFolder);

private:
    void loadPages(IKwOfficeFileTemplate& component, const Document& document, Ref<IKwDocumentRenderer>& pages);
    void loadSpreadsheet(IKwOfficeFileTemplate& component, const Document& document,
                         const std::filesystem::path& temporaryFolder);

    Operation& operation_;
    std::filesystem::path sourceFile_;
    const std::string& xmlOptions_;  // for the component
    common::Options options_;
    OfficeFileType type_;
};

}  // namespace folioport::dispatch
