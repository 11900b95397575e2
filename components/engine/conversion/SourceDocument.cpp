#include "components/engine/conversion/SourceDocument.h"

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"

namespace folioport::engine {

namespace {

std::string fileTypeOption(OfficeFileType type) { return "<FileType>" + std::to_string(type) + "</FileType>"; }

}  // namespace

SourceDocument::SourceDocument(FolioportManager& manager, TaskProgress& progress, const ConversionTask& task,
                               OfficeFileType type)
    : manager_(manager), progress_(progress), file_(task.fileName), type_(type) {
    if (const auto& cache = manager.settings().cache) document_ = cache->GetFile(task.id);
    if (document_) {
        progress_.listenToThisThread();
        return;
    }
    document_ = common::createOrFail<IKwOfficeFile>("CKwOfficeFile");
    if (!temporaryFolder().empty()) document_->SetTempDirectory(temporaryFolder());
    common::requireSuccess(document_->OpenFile(file_, "<Options>" + fileTypeOption(type) + task.options + "</Options>"),
                           *document_, "the document can't be opened");
}

TemporaryFolder SourceDocument::makeWorkFolder(HRESULT code) const {
    return withCode(code, [&] { return TemporaryFolder(temporaryFolder()); });
}

void SourceDocument::load(HRESULT code) {
    const bool isLoaded = document_->GetInternalInterface()->IsLoadComplete();
    progress_.setWindow(0, isLoaded ? 1 : 0.5);
    common::requireSuccess(document_->Load(&progress_, stopToken()), *document_, "the document can't be read", code);
    if (!isLoaded) progress_.setWindow(0.5, 1);
}

void SourceDocument::save(const ConversionDestination& destination, const std::filesystem::path& pivotFolder,
                          HRESULT code) {
    const auto converter = document_->GetInternalInterface();
    const Subscription subscription = converter->Subscribe(progress_);
    common::requireSuccess(
        converter->SaveToFile(destination.fileName, pivotFolder, saveOptions(destination), stopToken()), *converter,
        "the document can't be written", code);
}

std::string SourceDocument::loadOptions(std::string_view more) const {
    std::string options = document_->LoadOptions();
    const std::size_t end = options.rfind("</Options>");
    if (end == std::string::npos) return "<Options>" + std::string(more) + "</Options>";
    return options.insert(end, more);
}

std::string saveOptions(const ConversionDestination& destination) {
    std::string options = "<Options>" + fileTypeOption(destination.type);
    if (destination.options.find("<ConvertListOptions") == std::string::npos) {
        options += R"(<ConvertListOptions list2list="false"/>)";
    }
    return options + destination.options + "</Options>";
}

}  // namespace folioport::engine
