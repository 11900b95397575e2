/*
 * Creates the three components by class name, gives the engine the folder and the cache that the
 * desk also gets, and then builds the desk and the run.
 */
#include "app/shell/Workspace.h"

#include "platform/object/create.h"

namespace folioport::window {

Workspace::Workspace()
    : folder_(std::filesystem::path()),
      checker_(create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker")),
      cache_(create<IKwOfficeFilesCache>("CKwOfficeFilesCache")) {
    const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    // Leaving here keeps run_ null, which isReady() reports.
    if (!checker_ || !cache_ || !engine) return;
    engine->SetTempDirectory(folder_.path());
    engine->SetOfficeFilesCache(cache_);
    desk_ = std::make_unique<DocumentDesk>(notices_, checker_, cache_, folder_.path());
    run_ = std::make_unique<ConversionRun>(notices_, engine);
}

Workspace::~Workspace() = default;

}  // namespace folioport::window
