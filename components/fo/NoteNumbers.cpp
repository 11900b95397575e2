#include "components/fo/NoteNumbers.h"

#include "components/fo/Attributes.h"
#include "document/model/formatNumber.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::fo {

void NoteNumbers::beginSection(const document::RtfDocumentProperty& settings,
                               const document::RtfSectionProperty& section) {
    using document::Number;
    using Section = document::RtfSectionProperty;
    const auto chosen = [](Number own, Number ofDocument, Number usual) {
        return own.has_value() ? own : ofDocument.has_value() ? ofDocument : usual;
    };

    const Number restart = chosen(section.FootnoteRestart, settings.FootnoteRestart, {});
    restartsOnEachPage_ = restart == Section::FootnotesEachPage;
    footnotes_.format = chosen(section.FootnoteFormat, settings.FootnoteFormat, NumberFormat::Decimal);
    if (!footnotes_.next.has_value() || restart == Section::FootnotesEachSection)
        footnotes_.next = chosen(section.FootnoteStart, settings.FootnoteStart, 1);

    endnotes_.format = chosen(section.EndnoteFormat, settings.EndnoteFormat, NumberFormat::LowerRoman);
    if (!endnotes_.next.has_value() ||
        chosen(section.EndnoteRestart, settings.EndnoteRestart, {}) == Section::EndnotesEachSection)
        endnotes_.next = chosen(section.EndnoteStart, settings.EndnoteStart, 1);
}

std::string NoteNumbers::next(const document::RtfFootnote& note) {
    std::string markup;
    if (note.HasOwnMark) return markup;
    Counter& counter = note.Endnote ? endnotes_ : footnotes_;
    const std::int64_t number = counter.next.value_or(1);
    counter.next = number + 1;
    if (restartsOnEachPage_ && !note.Endnote) {
        startTag(markup, "x:note-number").number("x:number-format", counter.format).endElement();
    } else {
        appendXml(markup, document::formatNumber(number, counter.format));
    }
    return markup;
}

}  // namespace folioport::fo
