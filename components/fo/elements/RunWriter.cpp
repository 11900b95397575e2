#include "components/fo/elements/RunWriter.h"

#include "components/fo/elements/writeDrawing.h"
#include "components/fo/elements/writeEquation.h"
#include "components/fo/elements/writeNote.h"
#include "components/fo/elements/writeParagraphAttributes.h"
#include "document/model/text/specialCharacters.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::fo {
namespace {

using document::RtfCharSpecial;

template <class Item>
const Item* held(const document::ParagraphItem& item) {
    const auto* pointer = std::get_if<std::unique_ptr<Item>>(&item);
    return pointer ? pointer->get() : nullptr;
}

/// Null for an item without a format of its own.
const CharFormat* formatOf(const document::ParagraphItem& item) {
    if (const auto* run = std::get_if<document::RtfChar>(&item)) return &run->Property;
    if (const auto* special = std::get_if<RtfCharSpecial>(&item)) return &special->Property;
    const auto* note = held<document::RtfFootnote>(item);
    return note ? &note->Property : nullptr;
}

void writePositionTab(Writing& writing, const document::RtfPositionTab& tab) {
    writing.tag("x:position-tab")
        .text("align", nameOf(document::positionTabPlaces, tab.Place))
        .flag("to-indents", tab.isToIndents())
        .text("leader", leaderName(tab.Leader))
        .endElement();
}

}  // namespace

bool isVisible(const document::ParagraphItem& item) {
    if (const CharFormat* format = formatOf(item)) return !(*format)->Hidden.isOn();
    return !std::holds_alternative<document::RtfBookmarkEnd>(item);
}

void RunWriter::write(const document::ParagraphItem& item, const std::string& destination) {
    const CharFormat* format = formatOf(item);
    enter(format ? *format : mark_, destination);
    if (const auto* run = std::get_if<document::RtfChar>(&item)) return writeText(run->Text);
    if (const auto* special = std::get_if<RtfCharSpecial>(&item)) return writeSpecial(*special);
    if (const auto* note = held<document::RtfFootnote>(item)) return writeNote(writing_, *note);
    if (const auto* shape = held<document::RtfShape>(item)) return writeDrawing(writing_, *shape);
    if (const auto* group = held<document::RtfShapeGroup>(item)) return writeDrawing(writing_, *group);
    if (const auto* object = held<document::RtfOle>(item)) return writeDrawing(writing_, *object);
    if (const auto* equation = held<document::RtfMath>(item)) return writeEquation(writing_, *equation, mark_);
}

void RunWriter::enter(const CharFormat& format, const std::string& destination) {
    if (destination != link_) {
        endInline();
        if (!link_.empty()) writing_.xml += "</fo:basic-link>";
        link_ = destination;
        if (!link_.empty()) writing_.tag("fo:basic-link").markup(link_).beginContent();
    }
    if (format.identity() == mark_.identity()) return endInline();
    const std::string& attributes = writing_.textAttributes.difference(format, mark_);
    if (attributes == inline_) return;
    endInline();
    inline_ = attributes;
    if (!inline_.empty()) writing_.tag("fo:inline").markup(inline_).beginContent();
}

void RunWriter::endInline() {
    if (!inline_.empty()) writing_.xml += "</fo:inline>";
    inline_.clear();
}

void RunWriter::writeText(std::string_view text) {
    for (std::size_t tab; (tab = text.find('\t')) != text.npos; text.remove_prefix(tab + 1)) {
        appendXml(writing_.xml, text.substr(0, tab));
        writing_.xml += "<x:tab/>";
    }
    appendXml(writing_.xml, text);
}

void RunWriter::writeSpecial(const RtfCharSpecial& special) {
    if (special.PositionTab.Place.has_value()) return writePositionTab(writing_, special.PositionTab);
    switch (special.Kind) {
        case RtfCharSpecial::LineBreak:
            return writing_.tag("x:break").text("clear", nameOf(document::breakClears, special.Clear)).endElement();
        case RtfCharSpecial::ColumnBreak: return writing_.tag("x:break").text("kind", "column").endElement();
        case RtfCharSpecial::PageBreak: return writing_.tag("x:break").text("kind", "page").endElement();
        case RtfCharSpecial::PageNumber: return writing_.tag("fo:page-number").endElement();
        case RtfCharSpecial::NoteSeparator: return writing_.tag("x:note-separator").endElement();
        case RtfCharSpecial::NoteContinuationSeparator:
            return writing_.tag("x:note-separator").flag("full-width", true).endElement();
        case RtfCharSpecial::FootnoteMark:
        case RtfCharSpecial::EndnoteMark: writing_.xml += writing_.noteNumber; return;
        case RtfCharSpecial::OptionalHyphen: return writeText("\u00AD");
        default: return writeText(document::specialCharacters[special.Kind].text);
    }
}

}  // namespace folioport::fo
