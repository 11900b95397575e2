/*
 * Opens a PDF from a path or a stream and answers questions about it. Both constructors lead to
 * prepare, which builds the file body and lets openWith build the cross-reference table, settle
 * the encryption and build the catalog, first from the file's own sections, then from a scan.
 * xref_ and catalog_ are set together as the last step of success, so testing either tells whether
 * the document opened. Errors go through fail, where a later note replaces an earlier one.
 */
#include "components/pdfreader/document/PdfDocument.h"

#include <fstream>

#include "components/pdfreader/file/FileBody.h"
#include "components/pdfreader/file/security/SecurityHandler.h"
#include "components/pdfreader/file/table/objectHeader.h"
#include "platform/files/TargetFile.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {

PdfDocument::PdfDocument(const std::filesystem::path& file, const Passwords& passwords, FileReading reading) {
    try {
        prepare(openFileStream(file, reading), passwords);
    } catch (...) {
        // prepare catches its own exceptions, so what arrives here comes from opening the stream.
        fail(pdfCannotOpen, currentFailure().text());
    }
}

PdfDocument::PdfDocument(std::unique_ptr<BaseStream> bytes, const Passwords& passwords) {
    prepare(std::move(bytes), passwords);
}

PdfDocument::~PdfDocument() = default;

void PdfDocument::prepare(std::unique_ptr<BaseStream> bytes, const Passwords& passwords) try {
    if (bytes->startOffset() == bytes->endOffset()) return fail(pdfCannotOpen, "the file is empty");
    file_ = std::make_unique<FileBody>(std::move(bytes));
    // Noted in advance for a failure that openWith doesn't explain; a more exact error replaces
    // it, and success clears it.
    fail(pdfDamaged, "the PDF file is damaged beyond repair");
    // A scan can stand in for a broken table but not for a password, so pdfEncrypted ends the
    // attempts. Another error of the first attempt, such as pdfBadCatalog, remains the answer if
    // the scan fails without a note of its own.
    if (openWith(XrefTable::Origin::sections, passwords) ||
        (errorCode_ != pdfEncrypted && openWith(XrefTable::Origin::scan, passwords))) {
        errorCode_ = pdfOk;
        errorText_.clear();
    }
} catch (...) {
    fail(pdfDamaged, currentFailure().text());
}

// Where it knows more than that the file is damaged, it notes the error.
bool PdfDocument::openWith(XrefTable::Origin origin, const Passwords& passwords) {
    auto xref = std::make_unique<XrefTable>(*file_, origin);
    auto encryption = xref->isOk() ? openSecurity(xref->trailerDict(), passwords) : std::nullopt;
    if (!encryption) return false;
    // Has to come before root() and the catalog, which ask the table for objects that may be
    // encrypted.
    xref->setEncryption(std::move(*encryption));
    if (!xref->root().isDict()) return false;
    auto catalog = std::make_unique<PdfCatalog>(*xref);
    if (!catalog->isOk()) {
        fail(pdfBadCatalog, "the PDF file has no page");
        return false;
    }
    // Both were local until here, so a failed attempt leaves the members null. Moving the pointers
    // doesn't move the table, so a reference to it stays good.
    xref_ = std::move(xref);
    catalog_ = std::move(catalog);
    return true;
}

std::optional<Encryption> PdfDocument::openSecurity(const PdfObject& trailer, const Passwords& passwords) {
    if (trailer.dictGetRaw("Encrypt").isNull()) return Encryption();
    // An entry that is there but yields no dictionary is an error, not a sign of an unencrypted
    // file.
    if (!trailer.dictGet("Encrypt").isDict()) {
        fail(pdfDamaged, "the PDF file is encrypted, and what tells how is damaged");
        return std::nullopt;
    }
    const auto handler = SecurityHandler::create(trailer);
    if (!handler) {
        fail(pdfEncrypted, "the PDF file has a kind of encryption that isn't supported");
        return std::nullopt;
    }
    auto encryption = handler->tryPasswords(passwords);
    if (!encryption) {
        // An empty password counts as none, so the text then asks for one instead of calling it
        // wrong.
        const bool isGiven = !passwords.owner.value_or("").empty() || !passwords.user.value_or("").empty();
        fail(pdfEncrypted, isGiven ? "the password of the PDF file is wrong" : "the PDF file needs a password");
        needsPassword_ = true;
    }
    return encryption;
}

void PdfDocument::fail(PdfErrorCode code, std::string text) {
    errorCode_ = code;
    errorText_ = std::move(text);
}

// Tests catalog_ because file_ is also set in a document that failed to open.
double PdfDocument::pdfVersion() const { return catalog_ ? file_->version() : 0; }

std::optional<double> PdfDocument::cropBoxWidth(int number) const {
    return page(number) ? std::optional(page(number)->cropBoxWidth()) : std::nullopt;
}

std::optional<double> PdfDocument::cropBoxHeight(int number) const {
    return page(number) ? std::optional(page(number)->cropBoxHeight()) : std::nullopt;
}

std::optional<int> PdfDocument::pageRotation(int number) const {
    return page(number) ? std::optional(page(number)->rotation()) : std::nullopt;
}

std::optional<PdfLinkList> PdfDocument::pageLinks(int number) const {
    const PdfPage* found = page(number);
    return found ? std::optional(found->links(*catalog_)) : std::nullopt;
}

bool PdfDocument::probeLinearized() const {
    if (!xref_) return false;
    const auto bytes = file_->from(file_->start());
    // The parser goes on in the same stream, right behind the object header.
    return readObjectHeader(*bytes) &&
           PdfParser(*bytes, xref_.get()).parseObject().dictGet("Linearized").asNumber() > 0;
}

bool PdfDocument::copyToFile(const std::filesystem::path& target) const try {
    if (!file_) return false;
    TargetFile copy(target);
    std::ofstream out(copy.path(), std::ios::binary);
    const auto bytes = file_->from(file_->start());
    for (Bytes block; !(block = bytes->window()).empty(); bytes->consume(block.size())) out << textOf(block);
    // Closing writes out what is still buffered, so a late write error shows in `out` before the
    // commit.
    out.close();
    // Reading may also stop early; a copy that doesn't reach the end of the file isn't committed.
    if (!out || bytes->tell() < file_->end()) return false;
    copy.commit();
    return true;
} catch (const Failure&) {
    return false;
}

}  // namespace folioport::pdfreader
