#include "components/fo/elements/ParagraphWriter.h"

#include "components/fo/Fields.h"
#include "components/fo/elements/writeDrawing.h"
#include "components/fo/elements/writeParagraphAttributes.h"
#include "components/fo/elements/writeTable.h"
#include "document/docxreader/text/ListNumbers.h"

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
        runs_.write(item, destinationOf(link));
    }
}

bool ParagraphWriter::showsStoredResult(const document::FieldInstruction& field,
                                        const document::HyperlinkInstruction* link, const CharFormat& format) {
    if (pageField_) {
        ++pageField_->innerFields;
    } else if (auto tag = pageFieldTag(field)) {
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
