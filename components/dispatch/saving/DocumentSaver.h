#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "components/dispatch/Operation.h"
#include "components/dispatch/saving/SaveOptions.h"
#include "interfaces/IKwDocumentRenderer.h"

namespace folioport::dispatch {

/// Writes one target through the component of its format, on one of three roads: straight from the pivot folder, from
/// pages, or from a pivot folder that is rebuilt from pages.
class DocumentSaver {
public:
    /// Without a given format the target's extension decides. `usualType` is what the client set for the converter.
    DocumentSaver(Operation& operation, std::filesystem::path targetFile, const std::string& xmlOptions,
                  OfficeFileType usualType);

    bool needsPages() const;

    /// `sourceType` is the format that the folder was loaded from, as far as it is known.
    void saveFolder(const std::filesystem::path& sourceFolder, OfficeFileType sourceType);

    /// `layOut` makes the pages when none are recorded yet.
    void savePages(Ref<IKwDocumentRenderer> pages, const std::function<Ref<IKwDocumentRenderer>()>& layOut,
                   const std::filesystem::path& sourceFolder, const std::filesystem::path& temporaryFolder);

private:
    void saveRebuilt(IKwOfficeFileTemplate& component, IKwDocumentRenderer& pages,
                     const std::vector<std::int32_t>& selection, const std::filesystem::path& temporaryFolder,
                     double begin);

    Operation& operation_;
    std::filesystem::path targetFile_;
    SaveOptions options_;
    OfficeFileType type_;
};

}  // namespace folioport::dispatch
