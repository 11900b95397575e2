#pragma once

#include <filesystem>

#include "components/pdfreader/document/PdfCatalog.h"
#include "components/pdfreader/file/XrefTable.h"
#include "components/pdfreader/file/security/Passwords.h"
#include "components/pdfreader/streams/FileStream.h"

namespace folioport::pdfreader {

enum PdfErrorCode { pdfOk, pdfCannotOpen, pdfBadCatalog, pdfDamaged, pdfEncrypted };

/// An open PDF file, repaired where that was needed. It never changes, so any number of threads may use it. Opening
/// doesn't throw: a document that failed has an error code and no pages.
class PdfDocument {
public:
    explicit PdfDocument(const std::filesystem::path& file, const Passwords& passwords = {},
                         FileReading reading = FileReading::whole);
    explicit PdfDocument(std::unique_ptr<BaseStream> bytes, const Passwords& passwords = {});
    ~PdfDocument();

    PdfErrorCode errorCode() const { return errorCode_; }
    const std::string& errorText() const { return errorText_; }
    /// Whether the right password would open it; not so for an encryption that isn't supported.
    bool needsPassword() const { return needsPassword_; }

    /// Only of a document that opened.
    const XrefTable& xrefTable() const { return *xref_; }
    const PdfCatalog& catalog() const { return *catalog_; }

    /// 0 without a header.
    double pdfVersion() const;
    int pageCount() const { return catalog_ ? catalog_->pageCount() : 0; }
    /// From 1 on; null for another number.
    const PdfPage* page(int number) const { return catalog_ ? catalog_->page(number) : nullptr; }
    /// In points, before the page is turned.
    std::optional<double> cropBoxWidth(int number) const;
    std::optional<double> cropBoxHeight(int number) const;
    std::optional<int> pageRotation(int number) const;
    std::optional<PdfLinkList> pageLinks(int number) const;

    /// These do nothing for a number that is no page's.
    void drawPage(OutputDev& device, int number, const PageView& view, DrawingContext& context,
                  std::stop_token stop = {}) const;
    void drawPages(OutputDev& device, int first, int last, const PageView& view, DrawingContext& context,
                   std::stop_token stop = {}) const;
    void visitLinks(OutputDev& device, int number) const;

    bool mayPrint() const { return xref_ && xref_->mayPrint(); }
    bool mayChange() const { return xref_ && xref_->mayChange(); }
    bool mayCopy() const { return xref_ && xref_->mayCopy(); }

    bool probeLinearized() const;
    /// Writes the bytes from the header on; false, and the older file as it was, when that fails.
    bool copyToFile(const std::filesystem::path& target) const;

private:
    void prepare(std::unique_ptr<BaseStream> bytes, const Passwords& passwords);
    bool openWith(XrefTable::Origin origin, const Passwords& passwords);
    std::optional<Encryption> openSecurity(const PdfObject& trailer, const Passwords& passwords);
    void fail(PdfErrorCode code, std::string text);

    std::unique_ptr<FileBody> file_;
    std::unique_ptr<XrefTable> xref_;
    std::unique_ptr<PdfCatalog> catalog_;
    PdfErrorCode errorCode_ = pdfOk;
    std::string errorText_;
    bool needsPassword_ = false;
};

}  // namespace folioport::pdfreader
