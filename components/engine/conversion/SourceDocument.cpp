/*
 * Gives the steps of a conversion one opened source document, whether the client's cache supplied
 * it or it was opened here. Callers first load() it and then save() as many destinations as they
 * like from its pivot folder or a changed copy. Pauses, stops and progress are passed through to
 * the batch's manager and the task's progress.
 */
#include "components/engine/conversion/SourceDocument.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"

namespace folioport::engine {

SourceDocument::SourceDocument(FolioportManager& manager, TaskProgress& progress, const ConversionTask& task,
                               OfficeFileType type)
    : manager_(manager), progress_(progress), file_(task.fileName), type_(type) {
    // The cache is asked by the task's id, not by its file name. A document found there is used as
    // it is: the temporary folder and the task's options below apply only to one opened here.
    if (const auto& cache = manager.settings().cache) document_ = cache->GetFile(task.id);
    if (document_) {
        progress_.listenToThisThread();
        return;
    }
    document_ = common::createOrFail<IKwOfficeFile>("CKwOfficeFile");
    if (!temporaryFolder().empty()) document_->SetTempDirectory(temporaryFolder());
    common::Options options(type);
    options.addAll(task.options);
    common::requireSuccess(document_->OpenFile(file_, options.xml()), *document_, "the document can't be opened");
}

TemporaryFolder SourceDocument::makeWorkFolder(HRESULT code) const {
    return withCode(code, [&] { return TemporaryFolder(temporaryFolder()); });
}

void SourceDocument::load(HRESULT code) {
    // Has to be asked before Load(), as it decides how progress is divided. A document still to be
    // read uses the first half for that and leaves 0.5 to 1 for what follows; a loaded one leaves
    // the whole range.
    const bool isLoaded = document_->GetInternalInterface()->IsLoadComplete();
    progress_.setWindow(0, isLoaded ? 1 : 0.5);
    common::requireSuccess(document_->Load(&progress_, stopToken()), *document_, "the document can't be read", code);
    if (!isLoaded) progress_.setWindow(0.5, 1);
}

void SourceDocument::save(const ConversionDestination& destination, const std::filesystem::path& pivotFolder,
                          HRESULT code) {
    common::Options options = saveOptions(destination);
    if (fileType::isPaged(type_) || fileType::isPresentation(type_)) options.add("LoadInCommandRenderer");
    const auto converter = document_->GetInternalInterface();
    // Kept in a variable so that it lasts through SaveToFile(); as an unnamed temporary it would
    // be gone before the saving begins.
    const Subscription subscription = converter->Subscribe(progress_);
    common::requireSuccess(converter->SaveToFile(destination.fileName, pivotFolder, options.xml(), stopToken()),
                           *converter, "the document can't be written", code);
}

common::Options saveOptions(const ConversionDestination& destination) {
    common::Options options(destination.type);
    // The default applies only if the destination has no such element. One of its own replaces it
    // as a whole, even without a list2list attribute, and the two never stand side by side.
    if (!destination.options.child("ConvertListOptions")) {
        options.add("ConvertListOptions").append_attribute("list2list") = false;
    }
    options.addAll(destination.options);
    return options;
}

}  // namespace folioport::engine
