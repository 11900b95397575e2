#include "components/dispatch/saving/DocumentSaver.h"

#include "components/common/createOrFail.h"
#include "components/common/rebuildPivot.h"
#include "components/common/requireSuccess.h"
#include "components/dispatch/CreateFormatComponent.h"
#include "components/dispatch/SelectedPages.h"
#include "interfaces/IKwPagedFile.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/Failure.h"

namespace folioport::dispatch {

namespace {

OfficeFileType targetType(const SaveOptions& options, OfficeFileType usualType, const std::filesystem::path& target) {
    if (options.fileType) return *options.fileType;
    return usualType != fileType::unknown ? usualType : fileType::ofExtension(target.extension().string());
}

Ref<IKwEffectPainter> watermarkPainter(const std::string& watermarks) {
    if (watermarks.empty()) return {};
    auto painter = common::createOrFail<IKwEffectPainter>("CKwEffectPainter");
    common::requireSuccess(painter->SetWatermarks(watermarks), *painter, "the watermarks can't be drawn");
    return painter;
}

}  // namespace

DocumentSaver::DocumentSaver(Operation& operation, std::filesystem::path targetFile, const std::string& xmlOptions,
                             OfficeFileType usualType)
    : operation_(operation),
      targetFile_(std::move(targetFile)),
      options_(xmlOptions),
      type_(targetType(options_, usualType, targetFile_)) {}

bool DocumentSaver::needsPages() const {
    return fileType::isPaged(type_) || fileType::isPicture(type_) || (fileType::isText(type_) && options_.fromPages);
}

void DocumentSaver::saveFolder(const std::filesystem::path& sourceFolder, OfficeFileType sourceType) {
    // What its component packs is a spreadsheet only if the folder is one.
    if (type_ == fileType::xlsx && sourceType != fileType::unknown && !fileType::isSpreadsheet(sourceType)) {
        throw Failure(errorFileFormat, "only a spreadsheet can be saved as XLSX");
    }
    std::error_code error;
    if (!options_.withoutFolder && !std::filesystem::exists(sourceFolder, error)) {
        throw Failure(errorNothingToSave, "no document is loaded");
    }
    operation_.save(*CreateFormatComponent(type_), targetFile_, sourceFolder, options_.forFolder(type_));
}

void DocumentSaver::savePages(Ref<IKwDocumentRenderer> pages, const std::function<Ref<IKwDocumentRenderer>()>& layOut,
                              const std::filesystem::path& sourceFolder, const std::filesystem::path& temporaryFolder) {
    const auto component = CreateFormatComponent(type_);
    const bool rebuild = fileType::isText(type_) && type_ != fileType::epub;
    const auto watermarks = rebuild ? Ref<IKwEffectPainter>() : watermarkPainter(options_.watermarks);

    double begin = 0;
    if (!pages) {
        operation_.setPhase(0, 0.5);
        pages = layOut();
        begin = 0.5;
    }
    const std::vector<std::int32_t> selection = selectPages(*pages, options_.pages);
    if (selection.empty()) throw Failure(errorNothingToSave, "there is no page to save");
    if (rebuild) return saveRebuilt(*component, *pages, selection, temporaryFolder, begin);

    if (const auto pagedFile = component.as<IKwPagedFile>()) {
        const double dpi = type_ == fileType::pdf ? 72 : 96;
        pagedFile->SetCommandRenderer(make<SelectedPages>(pages, selection, dpi, watermarks));
    }
    operation_.setPhase(begin, 1);
    operation_.report(0);
    operation_.save(*component, targetFile_, sourceFolder, options_.forPages(type_, selection));
}

void DocumentSaver::saveRebuilt(IKwOfficeFileTemplate& component, IKwDocumentRenderer& pages,
                                const std::vector<std::int32_t>& selection,
                                const std::filesystem::path& temporaryFolder, double begin) {
    const TemporaryFolder rebuilt(temporaryFolder);
    const double middle = (begin + 1) / 2;
    operation_.setPhase(begin, middle);
    common::rebuildPivot(
        pages, selection, rebuilt.path(), options_.docxRendererMode.value_or(fileType::formatOf(type_).textOfPages),
        [&](std::int32_t progress) { operation_.report(progress); }, operation_.stop());
    operation_.setPhase(middle, 1);
    operation_.save(component, targetFile_, rebuilt.path(), options_.forPages(type_, selection));
}

}  // namespace folioport::dispatch
