#pragma once

#include <filesystem>

#include "components/common/formats/Options.h"
#include "components/engine/batch/ConversionTask.h"
#include "components/engine/batch/FolioportManager.h"
#include "components/engine/conversion/TaskProgress.h"
#include "interfaces/IKwOfficeFile.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::engine {

/// The opened source of a task, from the client's documents when it is among them, with what all steps of its
/// conversion need.
class SourceDocument {
public:
    SourceDocument(FolioportManager& manager, TaskProgress& progress, const ConversionTask& task, OfficeFileType type);

    const std::filesystem::path& file() const { return file_; }
    OfficeFileType type() const { return type_; }
    const std::filesystem::path& temporaryFolder() const { return manager_.settings().temporaryFolder; }
    std::stop_token stopToken() const { return manager_.stopToken(); }
    TaskProgress& progress() { return progress_; }
    void checkpoint() { manager_.checkpoint(); }
    /// Throws Failure with `code` when none can be made.
    TemporaryFolder makeWorkFolder(HRESULT code) const;

    /// Loads the document unless that has happened. The rest of the task's progress is then left for the next steps. A
    /// failure gets `code`, or for S_OK the component's own.
    void load(HRESULT code = S_OK);
    /// Empty for a source that has only pages.
    std::filesystem::path pivotFolder() const { return document_->TempDirectory(); }
    /// Writes one file from the loaded document, or from a changed copy of its pivot folder.
    void save(const ConversionDestination& destination, const std::filesystem::path& pivotFolder, HRESULT code = S_OK);

    /// For a converter that reads the source file itself.
    common::Options loadOptions() const { return common::Options(document_->LoadOptions()); }

private:
    FolioportManager& manager_;
    TaskProgress& progress_;
    const std::filesystem::path file_;
    const OfficeFileType type_;
    Ref<IKwOfficeFile> document_;
};

/// For saving in a destination's format.
common::Options saveOptions(const ConversionDestination& destination);

}  // namespace folioport::engine
