#include "components/fo/FoWriter.h"

#include "components/fo/elements/declarations.h"
#include "components/fo/elements/writeNote.h"

namespace folioport::fo {

void FoWriter::beginSection(const document::RtfSectionProperty& section) {
    const bool isFirst = !body_;
    if (!isFirst) sections_.end();
    if (take_ && !isFirst) take_(std::exchange(writing_.xml, {}));
    writing_.noteNumbers.beginSection(writing_.document.Property, section);
    sections_.begin(section);
    if (take_) writing_.xml.insert(0, isFirst ? head() : sections_.takeMasters());
    body_.emplace(writing_, Frames::floating);
    if (isFirst) body_->addAnchor("_top");  // links may lead there without a bookmark
}

void FoWriter::item(document::TextItem item) {
    constexpr std::size_t pieceSize = 64 << 10;
    if (body_) body_->write(item);
    if (take_ && writing_.xml.size() > pieceSize) take_(std::exchange(writing_.xml, {}));
}

// The sequence stays open: endnotes may follow.
void FoWriter::endSection(document::RtfSectionProperty) {
    body_->finish();
    if (writing_.document.Property.EndnotePosition == document::RtfDocumentProperty::SectionEnd)
        writeEndnotes(writing_);
}

std::string FoWriter::finish() {
    body_->finish();
    writeEndnotes(writing_);
    sections_.end();
    writing_.xml += "</fo:root>";
    if (!take_) writing_.xml.insert(0, head());  // only now all page masters are known
    return std::move(writing_.xml);
}

std::string FoWriter::head() {
    std::string head;
    startTag(head, "fo:root")
        .text("xmlns:fo", "http://www.w3.org/1999/XSL/Format")
        .text("xmlns:x", "urn:folioport:layout")
        .text("white-space-collapse", "false")
        .text("white-space-treatment", "preserve")
        .markup(writing_.textAttributes.ofRoot())
        .beginContent();
    head += sections_.takeMasters();
    writeDeclarations(head, writing_.document);
    return head;
}

}  // namespace folioport::fo
