#include "components/fo/elements/ParagraphWriter.h"

#include "components/fo/Attributes.h"
#include "components/fo/elements/writeDrawing.h"
#include "components/fo/elements/writeParagraphAttributes.h"
#include "components/fo/elements/writeTable.h"
#include "document/docxreader/text/ListNumbers.h"
#include "document/model/formatNumber.h"
#include "platform/text/NumberFormat.h"
#include "platform/text/utf8.h"

namespace folioport::fo {
namespace {

using document::RtfListLevelProperty;

const RtfListLevelProperty* listLevelOf(const document::RtfDocument& document,
                                        const document::RtfParagraphProperty& property) {
    const auto* list = document.ListOverrides.GetList(property.ListOverride);
    return list ? document::ListNumbers::levelOf(document, *list, property.ListLevel.value_or(0)) : nullptr;
}

std::string_view labelAlignOf(const RtfListLevelProperty& level) {
    if (level.Alignment == RtfListLevelProperty::Centre) return "center";
    return level.Alignment == RtfListLevelProperty::Right ? "right" : "";
}

/// A format that has capitals gives them when its name begins with one.
struct FormatSwitch {
    std::string_view name;
    NumberFormat small, capital;
};
constexpr FormatSwitch formatSwitches[] = {
    {"roman", NumberFormat::LowerRoman, NumberFormat::UpperRoman},
    {"alphabetic", NumberFormat::LowerLetter, NumberFormat::UpperLetter},
    {"arabic", NumberFormat::Decimal, NumberFormat::Decimal},
    {"arabicdash", NumberFormat::NumberInDash, NumberFormat::NumberInDash},
    {"ordinal", NumberFormat::Ordinal, NumberFormat::Ordinal},
    {"cardtext", NumberFormat::CardinalText, NumberFormat::CardinalText},
    {"ordtext", NumberFormat::OrdinalText, NumberFormat::OrdinalText},
    {"hex", NumberFormat::Hex, NumberFormat::Hex},
};

document::Number numberFormatOf(const document::FieldInstruction& field, bool isEnglish) {
    for (const auto& [sign, value] : field.switches) {
        for (const FormatSwitch& known : formatSwitches) {
            if (sign != '*' || !equalIgnoringCase(value, known.name)) continue;
            const document::Number format = value.front() == known.name.front() ? known.small : known.capital;
            return isEnglish ? format : document::formatOutsideEnglish(format);
        }
    }
    return {};
}

/// For a field that the layout computes, the start tag of its element without the end; nothing for other fields.
std::optional<std::string> pageFieldTag(const document::FieldInstruction& field, bool isEnglish) {
    std::string tag;
    if (field.is("PAGE")) {
        startTag(tag, "fo:page-number");
    } else if (field.is("NUMPAGES")) {
        startTag(tag, "x:page-count");
    } else if (field.is("SECTIONPAGES")) {
        startTag(tag, "x:section-page-count");
    } else if (field.is("PAGEREF") && !field.has('p')) {  // `\p` asks for words: "above", "on page 3"
        startTag(tag, "fo:page-number-citation").text("ref-id", field.argument);
    } else {
        return std::nullopt;
    }
    Attributes(tag).number("x:number-format", numberFormatOf(field, isEnglish));
    return tag;
}

/// The attribute of an `fo:basic-link` that says where it leads; empty without a link.
std::string destinationOf(const document::HyperlinkInstruction* link) {
    std::string attribute;
    if (link && link->address.empty()) {
        Attributes(attribute).text("internal-destination", link->anchor);
    } else if (link) {
        const std::string address = link->anchor.empty() ? link->address : link->address + '#' + link->anchor;
        Attributes(attribute).text("external-destination", "url('" + address + "')");
    }
    return attribute;
}

}  // namespace

void ParagraphWriter::addAnchor(std::string_view name) {
    startTag(isOpen_ ? writing_.xml : waitingAnchors_, "fo:inline").text("id", name).endElement();
}

void ParagraphWriter::write(const document::RtfParagraph& paragraph, bool isLast) {
    paragraph_ = &paragraph;
    fields_.walk(paragraph);
    writePageField();
    if (isLast || !paragraph.CharProperty->Hidden.isOn()) endParagraph(paragraph);
}

void ParagraphWriter::beginBlock() {
    if (std::exchange(isOpen_, true)) return;
    writing_.tag("fo:block").markup(writing_.textAttributes.ofBlock(paragraph_->CharProperty));
    writeParagraphAttributes(writing_, *paragraph_);
    writing_.xml += '>';
    runs_.begin(paragraph_->CharProperty);
    writeLabel();
    writing_.xml += std::exchange(waitingAnchors_, {});
}

void ParagraphWriter::endBlock() {
    if (!std::exchange(isOpen_, false)) return;
    runs_.end();
    writing_.xml += "</fo:block>";
}

// A level without a sign still has its tab.
void ParagraphWriter::writeLabel() {
    const RtfListLevelProperty* level = listLevelOf(writing_.document, *paragraph_->Property);
    if (!level) return;
    const std::vector<document::RtfShape>& pictures = writing_.document.Lists.Pictures;
    const bool hasPicture = level->Picture >= 0 && level->Picture < pictures.size();
    const bool hasTab = level->Follow.value_or(RtfListLevelProperty::Tab) == RtfListLevelProperty::Tab;

    writing_.tag("x:label").text("align", labelAlignOf(*level)).beginContent();
    if (hasPicture) writeBullet(writing_, pictures[*level->Picture], paragraph_->CharProperty);
    if (hasPicture || paragraph_->ListText.empty()) {
        writing_.xml += hasTab ? "<x:tab/>" : level->Follow == RtfListLevelProperty::Space ? " " : "";
    } else {
        for (const document::ParagraphItem& item : paragraph_->ListText)
            if (isVisible(item)) runs_.write(item, {});
    }
    runs_.end();
    writing_.xml += "</x:label>";
}

void ParagraphWriter::item(const document::ParagraphItem& item, const document::HyperlinkInstruction* link) {
    if (const auto* bookmark = std::get_if<document::RtfBookmarkStart>(&item)) return addAnchor(bookmark->Name);
    if (const auto* run = std::get_if<document::RtfChar>(&item); run && pageField_) {
        if (pageField_->stored.empty()) pageField_->format = run->Property;
        pageField_->stored += run->Text;
    } else if (isVisible(item)) {
        beginBlock();
        // The field may hold a whole entry of a table of contents: its number is what follows the last tab.
        if (pageField_ && !pageField_->stored.empty())
            runs_.write(document::RtfChar{std::exchange(pageField_->stored, {}), pageField_->format},
                        pageField_->destination);
        runs_.write(item, destinationOf(link));
    }
}

bool ParagraphWriter::showsStoredResult(const document::FieldInstruction& field,
                                        const document::HyperlinkInstruction* link, const CharFormat& format) {
    if (pageField_) {
        ++pageField_->innerFields;
    } else if (auto tag = pageFieldTag(field, document::isEnglish(writing_.document.Information.Language))) {
        pageField_ = PageField{std::move(*tag), destinationOf(link), format};
    }
    return true;
}

void ParagraphWriter::endResult() {
    if (pageField_ && pageField_->innerFields-- == 0) writePageField();
}

void ParagraphWriter::writePageField() {
    const std::optional<PageField> field = std::exchange(pageField_, std::nullopt);
    if (!field || field->format->Hidden.isOn()) return;
    beginBlock();
    runs_.enter(field->format, field->destination);
    Attributes(writing_.xml).markup(field->tag).text("x:stored", field->stored).endElement();
}

void ParagraphWriter::endParagraph(const document::RtfParagraph&) {
    beginBlock();
    endBlock();
}

void ParagraphWriter::table(const document::RtfTable& table, const document::HyperlinkInstruction*) {
    endBlock();
    writeTable(writing_, table);
}

}  // namespace folioport::fo
