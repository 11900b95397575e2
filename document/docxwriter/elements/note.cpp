#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/text/plainText.h"
#include "platform/text/utf8.h"

namespace folioport::document {

void RenderToOOX(Part& part, const RtfFootnote& note) {
    Package& package = part.package;
    // Only the body may refer to notes, and not from its text boxes; elsewhere a note stands in the text.
    if (&part != &package.main || part.textBoxes > 0) {
        const std::string text = plainText(note.Content);
        return RenderToOOX(part, RtfChar{' ' + std::string(trim(text)), note.Property});
    }
    const int id = package.ids.next(note.Endnote ? IdGenerator::Endnote : IdGenerator::Footnote);
    (note.Endnote ? package.endnotes : package.footnotes).AddNote({}, id, note.Content);
    part.xml += "<w:r>";
    appendRunProperties(part, note.Property);
    part.xml += note.Endnote ? "<w:endnoteReference" : "<w:footnoteReference";
    if (note.HasOwnMark) appendAttribute(part.xml, "w:customMarkFollows", "true");
    appendAttribute(part.xml, "w:id", id);
    part.xml += "/></w:r>";
}

}  // namespace folioport::document
