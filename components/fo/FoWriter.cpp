#include "components/fo/FoWriter.h"

#include "components/fo/elements/declarations.h"
#include "components/fo/elements/note.h"

namespace folioport::fo {

void FoWriter::beginSection(const document::RtfSectionProperty& section) {
    const bool isFirst = !body_;
    if (!isFirst) sections_.end();
    writing_.noteNumbers.beginSection(writing_.document.Property, section);
    sections_.begin(section);
    body_.emplace(writing_, Frames::floating);
    if (isFirst) body_->addAnchor("_top");  // links may lead there without a bookmark
}

void FoWriter::item(document::TextItem item) {
    if (body_) body_->write(item);
}

// The sequence stays open: endnotes may follow.
void FoWriter::endSection(document::RtfSectionProperty) {
    body_->finish();
    if (writing_.document.Property.EndnotePosition == document::RtfDocumentProperty::SectionEnd)
        writeEndnotes(writing_);
}

// Only now all page masters and fonts are known, and they stand in front.
std::string FoWriter::finish() {
    body_->finish();
    writeEndnotes(writing_);
    sections_.end();
    writing_.xml += "</fo:root>";

    std::string head;
    startTag(head, "fo:root")
        .text("xmlns:fo", "http://www.w3.org/1999/XSL/Format")
        .text("xmlns:x", "urn:folioport:layout")
        .text("white-space-collapse", "false")
        .text("white-space-treatment", "preserve")
        .markup(writing_.textAttributes.ofRoot())
        .beginContent();
    head += "<fo:layout-master-set>" + sections_.masters() + "</fo:layout-master-set>";
    writeDeclarations(head, writing_.document);
    writing_.xml.insert(0, head);
    return std::move(writing_.xml);
}

}  // namespace folioport::fo
