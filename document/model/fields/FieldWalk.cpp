#include "document/model/fields/FieldWalk.h"

#include <utility>

#include "document/model/fields/instructionText.h"
#include "document/model/text/plainText.h"

namespace folioport::document {

const Shared<RtfCharProperty>& resultFormat(const RtfField& field, const RtfParagraph& paragraph) {
    const RtfParagraph* first = field.Result.empty() ? nullptr : std::get_if<RtfParagraph>(&field.Result.front());
    if (!first) return paragraph.CharProperty;
    for (const ParagraphItem& item : first->Items)
        if (const RtfChar* run = std::get_if<RtfChar>(&item)) return run->Property;
    return *first->CharProperty == RtfCharProperty() ? paragraph.CharProperty : first->CharProperty;
}

void FieldWalk::walk(const RtfParagraph& paragraph) {
    for (const ParagraphItem& item : paragraph.Items) {
        if (const auto* field = std::get_if<std::unique_ptr<RtfField>>(&item)) {
            walkField(**field, paragraph);
        } else if (const auto* begin = std::get_if<OOXFieldBegin>(&item)) {
            beginField(*begin);
        } else if (const auto* text = std::get_if<OOXFieldInsertText>(&item)) {
            if (place_.instruction) *place_.instruction += text->Instruction.Text;
        } else if (std::holds_alternative<OOXFieldSeparate>(item)) {
            separateField(true);
        } else if (std::holds_alternative<OOXFieldEnd>(item)) {
            endField();
        } else {
            pass(item);
        }
    }
}

void FieldWalk::pass(const ParagraphItem& item) {
    const bool isBookmark =
        std::holds_alternative<RtfBookmarkStart>(item) || std::holds_alternative<RtfBookmarkEnd>(item);
    if (place_.isShown || isBookmark) {
        visitor_.item(item, place_.link.get());
    } else if (const RtfChar* run = std::get_if<RtfChar>(&item); run && place_.instruction) {
        *place_.instruction += run->Text;
    }
}

void FieldWalk::beginField(const OOXFieldBegin& mark) {
    open_.push_back({place_, mark.Property});
    place_.instruction = std::make_shared<std::string>();
    place_.isShown = false;
}

void FieldWalk::separateField(bool hasResult) {
    if (open_.empty() || std::exchange(open_.back().hasResult, true)) return;
    const Place inInstruction = std::exchange(place_, open_.back().outer);
    beginResult(*inInstruction.instruction, open_.back().format, hasResult);
}

void FieldWalk::endField() {
    if (open_.empty()) return;
    separateField(false);
    place_ = std::move(open_.back().outer);
    open_.pop_back();
    if (place_.isShown) visitor_.endResult();
}

// The marks in its result pair up among themselves.
void FieldWalk::walkField(const RtfField& field, const RtfParagraph& paragraph) {
    FieldWalk inner(visitor_);
    inner.place_ = place_;
    if (!field.ResultOnly)
        inner.beginResult(plainText(field.Instruction), resultFormat(field, paragraph), hasContent(field.Result));
    inner.walkResult(field.Result);
    if (!field.ResultOnly && place_.isShown) visitor_.endResult();
}

void FieldWalk::walkResult(const TextItemContainer& result) {
    for (const TextItem& item : result) {
        if (const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&item)) {
            walk(*paragraph);
            if (place_.isShown && &item != &result.back()) visitor_.endParagraph(*paragraph);
        } else if (place_.isShown) {
            visitor_.table(std::get<RtfTable>(item), place_.link.get());
        }
    }
}

void FieldWalk::beginResult(std::string_view instruction, const Shared<RtfCharProperty>& format, bool hasResult) {
    constexpr std::size_t longestAddress = 8192;  // visitors may repeat it for each run
    if (!place_.isShown) return;
    const FieldInstruction field(instruction);
    if (auto link = field.link(); link && !link->leadsNowhere() && link->address.size() <= longestAddress)
        place_.link = std::make_shared<const HyperlinkInstruction>(std::move(*link));
    place_.isShown = visitor_.showsStoredResult(field, place_.link.get(), format);
    if (hasResult || !place_.isShown) return;
    if (std::string text = textInInstruction(instruction); !text.empty())
        visitor_.item(RtfChar{std::move(text), format}, place_.link.get());
}

}  // namespace folioport::document
