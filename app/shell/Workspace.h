#pragma once

#include <memory>

#include "app/conversion/ConversionRun.h"
#include "app/documents/DocumentDesk.h"
#include "app/documents/Notices.h"
#include "interfaces/IKwOfficeFilesCache.h"
#include "interfaces/IKwOfficeFormatChecker.h"
#include "interfaces/IKwOfficeUniversalConverter.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::window {

/// What works behind the window: the engine, the open documents and the folder for their temporary files. At its end
/// everything is stopped and waited for, then the documents are closed, then the folder is removed.
class Workspace {
public:
    Workspace();
    ~Workspace();

    /// False when a component is missing; then there are neither desk nor run.
    bool isReady() const { return run_ != nullptr; }

    Notices& notices() { return notices_; }
    IKwOfficeFormatChecker& checker() { return *checker_; }
    DocumentDesk& desk() { return *desk_; }
    ConversionRun& run() { return *run_; }

private:
    TemporaryFolder folder_;
    Notices notices_;
    Ref<IKwOfficeFormatChecker> checker_;
    Ref<IKwOfficeFilesCache> cache_;
    std::unique_ptr<DocumentDesk> desk_;
    std::unique_ptr<ConversionRun> run_;
};

}  // namespace folioport::window
