#include "components/pdffile/CPDFFile.h"

#include "components/common/readOptions.h"
#include "components/pdffile/NewPdf.h"
#include "components/pdffile/addDescribedPage.h"
#include "components/pdffile/applyPdfOptions.h"

namespace folioport {

namespace {

std::int32_t progressOf(std::int64_t done, std::int64_t count) {
    return static_cast<std::int32_t>(wholeProgress * done / count);
}

}  // namespace

HRESULT CPDFFile::SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) {
    renderer_ = renderer;
    return S_OK;
}

/// The check of a password is asked of every PDF, also of one that is only copied.
void CPDFFile::load(const std::filesystem::path&, const std::filesystem::path&, const std::string& xmlOptions) {
    renderer_ = nullptr;
    const auto options = common::readOptions(xmlOptions);
    if (!options || !options->root().child("CheckPassword"))
        throw Failure(errorFileFormat, "PDF files can't be read yet");
}

void CPDFFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path&,
                    const std::string& xmlOptions) {
    const std::int32_t count = renderer_ ? renderer_->PagesCount() : 0;
    if (count == 0) throw Failure(errorNothingToSave, "there is no page to save");
    pdffile::NewPdf pdf;
    for (std::int32_t page = 0; page < count; ++page) {
        pdf.addPage(*renderer_, page);
        if (!report(progressOf(page + 1, count))) checkCancelled();
    }
    if (const auto options = common::readOptions(xmlOptions)) {
        pdffile::applyPdfOptions(pdf, options->root().child("PDFOptions"));
    }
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
