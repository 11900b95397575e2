#include "components/pdfreader/CPDFReader.h"

#include "components/common/singleSpaced.h"
#include "components/pdfreader/DrawingContexts.h"
#include "components/pdfreader/devices/ExtractImageOutputDev.h"
#include "components/pdfreader/devices/displayPage.h"
#include "components/pdfreader/document/PdfDocument.h"
#include "components/pdfreader/objects/textString.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/IKwDocxRenderer.h"
#include "platform/object/Failure.h"

namespace folioport {

using namespace pdfreader;

namespace {

HRESULT resultOfOpening(const PdfDocument& document) {
    switch (document.errorCode()) {
        case pdfOk: return S_OK;
        case pdfBadCatalog: return IPDFReader::errorNoPage;
        case pdfDamaged: return IPDFReader::errorDamaged;
        case pdfEncrypted: return document.needsPassword() ? IPDFReader::errorEncrypted : errorFileFormat;
        default: return IPDFReader::errorOpen;
    }
}

bool isPageSide(double points) {
    constexpr double largestNumberOfPdf = 2'147'483'647;
    return points > 0 && points <= largestNumberOfPdf;
}

std::shared_ptr<DrawingContext::Shared> sharedFor(const std::filesystem::path& file, int pageCount,
                                                  std::shared_ptr<WorkFolder> workFolder) {
    std::error_code unreadable;
    const auto bytes = static_cast<double>(std::filesystem::file_size(file, unreadable));
    auto shared = std::make_shared<DrawingContext::Shared>();
    shared->workFolder = std::move(workFolder);
    shared->allowance = graphics::WorkOfPages::Allowance::forFile(bytes, pageCount);
    return shared;
}

void sendInformation(const PdfDocument& document, IKwRenderer& taker) {
    const auto send = [&](const char* name, const PdfObject& text) {
        taker.SetAddParam(name, common::singleSpaced(decodeTextString(text.asString())));
    };
    const PdfObject& information = document.xrefTable().docInfo();
    send(IKwDocxRenderer::title, information.dictGet("Title"));
    send(IKwDocxRenderer::author, information.dictGet("Author"));
    send(IKwDocxRenderer::language, document.catalog().catalogDict().dictGet("Lang"));
}

}  // namespace

struct CPDFReader::OpenFile {
    OpenFile(const std::filesystem::path& file, const Passwords& passwords, FileReading reading,
             const std::filesystem::path& baseFolder)
        : document(file, passwords, reading),
          workFolder(std::make_shared<WorkFolder>(baseFolder)),
          contexts(sharedFor(file, document.pageCount(), workFolder)) {}

    const PdfDocument document;
    const std::shared_ptr<WorkFolder> workFolder;
    DrawingContexts contexts;
};

CPDFReader::CPDFReader() = default;
CPDFReader::~CPDFReader() = default;

HRESULT CPDFReader::LoadPDF(const std::filesystem::path& sourceFile, const std::optional<std::string>& ownerPassword,
                            const std::optional<std::string>& userPassword, const std::string& options) {
    return answer([&] {
        Close();
        const auto reading = options == "CheckPassword" ? FileReading::asNeeded : FileReading::whole;
        auto file =
            std::make_unique<OpenFile>(sourceFile, Passwords{ownerPassword, userPassword}, reading, baseTempFolder_);
        if (const HRESULT code = resultOfOpening(file->document); code != S_OK)
            throw Failure(code, file->document.errorText());
        file_ = std::move(file);
    });
}

HRESULT CPDFReader::Close() {
    file_ = nullptr;
    return S_OK;
}

HRESULT CPDFReader::GetPagesCount(std::int32_t& count) const {
    count = file_ ? file_->document.pageCount() : 0;
    return S_OK;
}

HRESULT CPDFReader::GetPDFVersion(double& version) const {
    version = file_ ? file_->document.pdfVersion() : 0;
    return S_OK;
}

HRESULT CPDFReader::GetPDFPermissions(std::int32_t& permissions) const {
    permissions = 0;
    if (!file_) return S_FALSE;
    if (file_->document.mayPrint()) permissions |= mayPrint;
    if (file_->document.mayChange()) permissions |= mayChange;
    if (file_->document.mayCopy()) permissions |= mayCopy;
    return S_OK;
}

HRESULT CPDFReader::GetPDFInfo(std::string& info) const {
    info.clear();
    return S_OK;
}

HRESULT CPDFReader::SetTempFolder(const std::filesystem::path& folder) {
    baseTempFolder_ = folder;
    return S_OK;
}

HRESULT CPDFReader::GetTempFolder(std::filesystem::path& folder) {
    folder.clear();
    return answer([&] {
        if (file_) folder = file_->workFolder->path();
    });
}

HRESULT CPDFReader::ExtractImages(const std::filesystem::path& folder, const std::string& prefix,
                                  std::stop_token stop) {
    return answer([&] {
        DrawingContexts::Loan loan(openFile().contexts, nullptr);
        extractImages(file_->document, loan.context(), folder, prefix, stop);
    });
}

HRESULT CPDFReader::DisplayPage(std::int32_t page, const std::string& xmlOptions, double& width, double& height,
                                std::stop_token stop) {
    return answer([&] {
        if (xmlOptions != onlyMeasure) return draw(commandRenderer_.get(), page, stop);
        measure(page, width, height);
    });
}

HRESULT CPDFReader::DisplayPage2(IKwRenderer* renderer, std::int32_t page, const std::string& xmlOptions, double& width,
                                 double& height, std::stop_token stop) {
    return answer([&] {
        if (xmlOptions != onlyMeasure) return draw(renderer, page, stop);
        measure(page, width, height);
        const auto rotation = file_->document.pageRotation(page);
        if (rotation == 90 || rotation == 270) std::swap(width, height);
    });
}

HRESULT CPDFReader::DisplayAllPages() {
    return answer([] { throw Failure(errorUnexpected, "pages are drawn one at a time"); });
}

HRESULT CPDFReader::SetCommandRenderer(const Ref<IKwRenderer>& renderer) {
    commandRenderer_ = renderer;
    return S_OK;
}

CPDFReader::OpenFile& CPDFReader::openFile() const {
    if (!file_) throw Failure(errorUnexpected, "no document is open");
    return *file_;
}

void CPDFReader::requirePage(std::int32_t page) const {
    if (!openFile().document.page(page)) throw Failure(E_INVALIDARG, "there is no page " + std::to_string(page));
}

void CPDFReader::measure(std::int32_t page, double& width, double& height) const {
    requirePage(page);
    const double pointsWide = *file_->document.cropBoxWidth(page), pointsHigh = *file_->document.cropBoxHeight(page);
    if (!isPageSide(pointsWide) || !isPageSide(pointsHigh))
        throw Failure(errorFileFormat, "page " + std::to_string(page) + " has no usable size");
    width = pointsWide * graphics::millimetresPerPoint;
    height = pointsHigh * graphics::millimetresPerPoint;
}

void CPDFReader::draw(IKwRenderer* renderer, std::int32_t page, std::stop_token stop) const {
    requirePage(page);
    if (!renderer) throw Failure(errorUnexpected, "there is no renderer to draw on");
    if (renderer->Type() == IKwRenderer::docxRenderer) sendInformation(file_->document, *renderer);
    DrawingContexts::Loan loan(file_->contexts, renderer->Type() == IKwRenderer::painter ? nullptr : renderer);
    displayPage(file_->document, page, loan.context(), *renderer, std::move(stop));
}

}  // namespace folioport
