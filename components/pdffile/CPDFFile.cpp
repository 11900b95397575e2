#include "components/pdffile/CPDFFile.h"

#include <algorithm>
#include <utility>

#include "components/common/createOrFail.h"
#include "components/common/requireSuccess.h"
#include "components/pdffile/NewPdf.h"
#include "components/pdffile/addDescribedPage.h"
#include "components/pdffile/applyPdfOptions.h"
#include "graphics/drawing/geometry.h"
#include "platform/files/XmlFileNames.h"

namespace folioport {

namespace {

constexpr PageSize letterSize{215.9, 279.4};

std::int32_t progressOf(std::int64_t done, std::int64_t count) {
    return static_cast<std::int32_t>(wholeProgress * done / count);
}

}  // namespace

HRESULT CPDFFile::SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    renderer_ = renderer;
    return S_OK;
}

HRESULT CPDFFile::GetAddParam(const std::string& name, AddParam& value) {
    if (name == "Permissions") value = permissions_;
    if (name == "ImagesCount") value = 1;  // counting would read every page
    return S_OK;
}

void CPDFFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                    const common::Options& options) {
    // The renderer is going to hold this component, so it must not be held in turn.
    const Ref<IKwDocumentRenderer> renderer = std::exchange(renderer_, nullptr);
    reader_ = nullptr;
    pageSizes_.clear();

    const Ref<IPDFReader> reader = open(sourceFile, destinationFolder, options);
    if (const pugi::xml_node images = options["ExtractOption"].child("Images")) {
        const pugi::xml_attribute folder = images.attribute("path");
        extractImages(*reader, folder ? XmlFileNames::fileFor(folder.value()) : destinationFolder);
    }
    const bool displays = !options["Display"].empty();
    if (displays) pageSizes_ = measurePages(*reader);
    reader_ = reader;
    if (displays && renderer) {
        common::requireSuccess(renderer->SetPages(Ref<IKwOfficePages>(this), pageSizes_), *renderer,
                               "the pages can't be handed over");
    }
}

Ref<IPDFReader> CPDFFile::open(const std::filesystem::path& file, const std::filesystem::path& temporaryFolder,
                               const common::Options& options) {
    auto reader = common::createOrFail<IPDFReader>("CPDFReader");
    reader->SetTempFolder(temporaryFolder);
    const std::string text = textOf(options["Password"]);
    const auto password = text.empty() ? std::nullopt : std::optional(text);
    const HRESULT code = reader->LoadPDF(file, password, password, options["CheckPassword"].name());
    common::requireSuccess(code, *reader, "the document can't be opened",
                           code == IPDFReader::errorEncrypted ? errorPassword : code);
    reader->GetPDFPermissions(permissions_);
    return reader;
}

void CPDFFile::extractImages(IPDFReader& reader, const std::filesystem::path& folder) {
    runStoppable([&](std::stop_token stop) {
        common::requireSuccess(reader.ExtractImages(folder, "", stop), reader, "the pictures can't be taken out");
    });
}

std::vector<PageSize> CPDFFile::measurePages(IPDFReader& reader) {
    report(0);
    std::int32_t count = 0;
    reader.GetPagesCount(count);
    std::vector<PageSize> sizes;
    for (std::int32_t page = 1; page <= count; ++page) {
        PageSize size;
        if (reader.DisplayPage2(nullptr, page, IPDFReader::onlyMeasure, size.width, size.height) != S_OK)
            size = sizes.empty() ? letterSize : sizes.back();
        sizes.push_back(size);
        report(progressOf(page, count));
    }
    return sizes;
}

HRESULT CPDFFile::GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) {
    if (pageSizes_.empty()) return E_INVALIDARG;
    const PageSize& size = pageSizes_[std::clamp(page, 0, PagesCount() - 1)];
    width = size.width;
    height = size.height;
    dpiX = dpiY = graphics::pointsPerInch;
    return S_OK;
}

HRESULT CPDFFile::DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) {
    // Any thread may be here, so the progress of a load or save is left alone.
    return ResultKeeper::answer([&] {
        if (!reader_) throw Failure(errorUnexpected, "no document is loaded");
        double width = 0, height = 0;
        common::requireSuccess(reader_->DisplayPage2(&renderer, page + 1, "", width, height, stop), *reader_,
                               "the page can't be drawn");
    });
}

void CPDFFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path&,
                    const common::Options& options) {
    const std::int32_t count = renderer_ ? renderer_->PagesCount() : 0;
    if (count == 0) throw Failure(errorNothingToSave, "there is no page to save");
    pdffile::NewPdf pdf;
    for (std::int32_t page = 0; page < count; ++page) {
        pdf.addPage(*renderer_, page, stop());
        reportOrAsk(progressOf(page + 1, count));
    }
    pdffile::applyPdfOptions(pdf, options["PDFOptions"]);
    pdf.check(pdf->SaveToFile(destinationFile));
}

HRESULT CPDFFile::PDFFromXml(const std::filesystem::path& destinationFile, const std::string& sourceXml,
                             const std::string&) {
    return answer([&] {
        pdffile::NewPdf pdf;
        tell(0);
        const auto description = pdffile::readDescription(sourceXml);
        const pugi::xml_node root = description ? description->root() : pugi::xml_node();
        const auto pages = root.child("Pages").children("Page");
        const std::int64_t count = std::distance(pages.begin(), pages.end());
        for (std::int64_t done = 0; const pugi::xml_node page : pages) {
            tell(progressOf(done++, count));
            pdffile::addDescribedPage(pdf, page);
        }
        pdffile::addOutline(pdf, root);
        tell(wholeProgress);
        pdf.check(pdf->SaveToFile(destinationFile));
    });
}

void CPDFFile::tell(std::int32_t progress) {
    try {
        report(progress);
    } catch (const Cancelled&) {
    }
}

}  // namespace folioport
