/*
 * Turns a "w:p" or a free-standing equation into a paragraph of the model. Parse first settles the
 * format, the list number and the waiting bookmarks, then parseContent walks the children in order
 * and hands runs and equations to their readers. Links and simple fields become an RtfField, whose
 * result is read by parseContent again, one level deeper. List numbers, bookmarks and the
 * allowance of paragraphs are shared through the reading, so paragraphs have to be read once and
 * in document order.
 */
#include "document/docxreader/text/OOXParagraphReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/text/OOXMathReader.h"
#include "document/docxreader/text/OOXRunReader.h"
#include "document/model/fields/FieldInstruction.h"
#include "document/model/formatNumber.h"
#include "platform/object/Failure.h"

namespace folioport::document {
namespace {

TextItemContainer storyOf(RtfParagraph paragraph) {
    TextItemContainer story;
    story.push_back(std::move(paragraph));
    return story;
}

// The code of a link's field; empty for a link that leads nowhere.
std::string linkCode(const OOXReaderParameter& parameter, pugi::xml_node node) {
    // An id without a relationship counts as an empty target, so that a link with just an anchor
    // still gets its code.
    const std::string* target = parameter.relationships.GetTargetById(valueOf(node, "r:id"));
    return HyperlinkInstruction{target ? *target : "", std::string(valueOf(node, "w:anchor"))}.code();
}

// Adds a field whose result is the content of its element.
void addField(const OOXReaderParameter& parameter, pugi::xml_node node, std::string code,
              const Shared<RtfCharProperty>& runs, RtfParagraph& paragraph) {
    auto field = std::make_unique<RtfField>();
    RtfParagraph instruction;
    instruction.AddItem(RtfChar{std::move(code), {}});
    field->Instruction = storyOf(std::move(instruction));
    RtfParagraph result;
    OOXParagraphReader::parseContent(parameter.deeper(), node, runs, result);
    if (result.Items.empty() && node.child("w:r")) {  // an empty run still tells how a computed result looks
        result.CharProperty = parameter.reading.formats.run(runs, node.child("w:r").child("w:rPr")).latin();
    }
    field->Result = storyOf(std::move(result));
    if (hasFlag(node, "w:fldLock")) field->Mode = RtfField::Locked;
    // Mode holds a single value: a field that is both locked and dirty ends up as Dirty.
    if (hasFlag(node, "w:dirty")) field->Mode = RtfField::Dirty;
    paragraph.AddItem(std::move(field));
}

// The language set on the paragraph's own mark decides. Without one, the mark counts as English
// unless the inherited formatting has OtherLanguage on.
bool hasEnglishMark(pugi::xml_node node, const RtfCharProperty& inherited) {
    const pugi::xml_attribute language = node.child("w:pPr").child("w:rPr").child("w:lang").attribute("w:val");
    return language ? isEnglish(language.value()) : !inherited.OtherLanguage.isOn();
}

}  // namespace

RtfParagraph OOXParagraphReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node) {
    DocxReading& reading = parameter.reading;
    // With one paragraph left the count drops to 0 and the paragraph is still read; the next one
    // throws. Empty paragraphs that callers add by passing an empty node count too.
    if (--reading.options.paragraphsLeft < 0) throw Failure(errorFileFormat, "the text has too many paragraphs");
    const ParagraphFormat format = reading.formats.paragraph(parameter, node.child("w:pPr"));
    RtfParagraph paragraph;
    paragraph.Property = format.property;
    paragraph.CharProperty = format.mark;
    // A paragraph whose mark was deleted runs on into the next one, so it must not use up a number
    // of the list.
    if (format.property->ListOverride.has_value() && !hasDeletedMark(node))
        paragraph.ListText = reading.listNumbers.next(reading.document, *format.property, format.mark,
                                                      hasEnglishMark(node, *format.runs));
    // The paragraph has no items yet, so bookmarks that waited come ahead of its content.
    reading.bookmarks.takeWaiting(paragraph);
    // An empty node has an empty name and takes the second branch. It gives a bare paragraph
    // because no equation comes back for it.
    if (std::string_view(node.name()) == "w:p") {
        parseContent(parameter, node, format.runs, paragraph);
    } else if (auto math = OOXMathReader::Parse(parameter, node, format.runs)) {
        paragraph.AddItem(std::move(math));
    }
    return paragraph;
}

bool OOXParagraphReader::hasDeletedMark(pugi::xml_node node) {
    const pugi::xml_node mark = node.child("w:pPr").child("w:rPr");
    return mark.child("w:del") || mark.child("w:moveFrom");
}

void OOXParagraphReader::parseContent(const OOXReaderParameter& parameter, pugi::xml_node parent,
                                      const Shared<RtfCharProperty>& runs, RtfParagraph& paragraph) {
    // Content below the depth limit is left out; the paragraph keeps what was added before.
    if (parameter.isTooDeep()) return;
    for (const pugi::xml_node child : contentOf(parent, parameter.reading.options)) {
        switch (xmlName(child)) {
            case "w:r"_xml: OOXRunReader::Parse(parameter, child, runs, paragraph); break;
            case "w:fldSimple"_xml:
                addField(parameter, child, std::string(valueOf(child, "w:instr")), runs, paragraph);
                break;
            case "w:hyperlink"_xml:
                if (std::string code = linkCode(parameter, child); !code.empty()) {
                    addField(parameter, child, std::move(code), runs, paragraph);
                } else {
                    // The text of a link that leads nowhere stays, as plain runs of the paragraph.
                    parseContent(parameter.deeper(), child, runs, paragraph);
                }
                break;
            case "w:bookmarkStart"_xml:
            case "w:bookmarkEnd"_xml:
                if (auto mark = parameter.reading.bookmarks.read(child)) paragraph.AddItem(std::move(*mark));
                break;
            case "m:oMathPara"_xml:
            case "m:oMath"_xml:
                if (auto math = OOXMathReader::Parse(parameter, child, runs)) paragraph.AddItem(std::move(math));
                break;
            default: break;
        }
    }
}

}  // namespace folioport::document
