/*
 * Reads a field into an RtfField and puts it into the text round it. Instruction and result are
 * each read by a ParagraphReader of their own. The field is handed over when its group ends or
 * when something else follows the result, and field_ is null from then on. If there is no result
 * by then, one is made from the instruction and the form data where that is possible. When a
 * section ends inside the result, the field is dropped and its text goes to the outer builder.
 */
#include "components/rtf/reader/destinations/FieldReader.h"

#include "components/rtf/reader/destinations/symbolField.h"
#include "document/model/fields/FieldInstruction.h"
#include "document/model/text/plainText.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {

FieldReader::FieldReader(RtfReader& reader, ParagraphContentBuilder& outer)
    : RtfAbstractReader(reader), outer_(outer), field_(std::make_unique<RtfField>()) {
    // What an earlier field left here would otherwise decide the result that makeResult() chooses.
    reader.formField = {};
}

bool FieldReader::ExecuteCommand(const Word& word, Number parameter) {
    if (field_) {
        switch (word.id) {
            case "flddirty"_word: field_->Mode = RtfField::Dirty; return true;
            case "fldedit"_word: field_->Mode = RtfField::Edited; return true;
            case "fldlock"_word: field_->Mode = RtfField::Locked; return true;
            case "fldpriv"_word: field_->Mode = RtfField::Private; return true;
            case "fldalt"_word: field_->Alternate = true; return true;
            case "datafield"_word: return reader_.Skip();
            case "fldinst"_word: return readInstruction();
            case "fldrslt"_word: return readResult();
            default: break;
        }
    }
    // Without a result the word is refused. Behind one it belongs to the text after the field, so
    // the field must go in first to keep the order.
    if (!hasResult_) return false;
    addField();
    return outer_.ExecuteCommand(word, parameter);
}

void FieldReader::ExecuteText(std::string_view text) {
    if (!hasResult_) return;
    addField();
    outer_.AddText(text);
}

bool FieldReader::readInstruction() {
    ParagraphReader content(reader_, ParagraphReader::Part);
    if (!reader_.StartSubReader(content)) return false;
    field_->Instruction = content.takeContent();
    return true;
}

bool FieldReader::readResult() {
    hasResult_ = true;
    // Set in the state of the result's group before its content is read, so it holds for that
    // content and ends with the group.
    if (field_ && FieldInstruction(plainText(field_->Instruction)).is("TOC")) reader_.state().inContents = true;
    // Section ends are passed on to the outer builder, so this reader offers itself for them only
    // if sections() there isn't null.
    ParagraphReader content(reader_, ParagraphReader::FieldResult, outer_.sections() ? this : nullptr);
    if (!reader_.StartSubReader(content)) return false;
    TextItemContainer result = content.takeContent();
    // endSection() may have dropped the field while the result was being read; the remaining
    // content then goes in as plain text.
    if (field_) {
        field_->Result = std::move(result);
    } else {
        outer_.addText(std::move(result));
    }
    return true;
}

void FieldReader::endSection(TextItemContainer text) {
    field_.reset();
    outer_.endSection(std::move(text));
}

bool FieldReader::executeSectionWord(const Word& word, Number parameter) {
    // Section words are refused as long as there is a field to fill; they go through once
    // endSection() has dropped it.
    return !field_ && outer_.executeSectionWord(word, parameter);
}

// Called for whatever follows the result and again at the end of the group; the null check lets
// the field go in once.
void FieldReader::addField() {
    if (!field_) return;
    if (!hasContent(field_->Result)) makeResult();
    outer_.AddItem(std::move(field_));
}

// Fields that stand for one character, and those of forms, often have no result.
void FieldReader::makeResult() {
    const std::string instruction = plainText(field_->Instruction);
    const RtfReader::FormField& form = reader_.formField;
    if (const std::optional<SymbolField> symbol = parseSymbolField(instruction)) {
        convertSymbolField(*symbol);
    } else if (trim(instruction) == "FORMCHECKBOX") {
        setResult({form.value.isOn() ? "\u2612" : "\u2610", reader_.state().character});
    } else if (trim(instruction) == "FORMDROPDOWN") {
        // The cast makes a negative choice huge, so one comparison rejects it along with those
        // past the end: -1 becomes 2^64 - 1. Without a value the first entry is taken.
        const auto chosen = static_cast<std::uint64_t>(form.value.value_or(0));
        if (chosen < form.entries.size()) setResult({form.entries[chosen], reader_.state().character});
    }
}

void FieldReader::convertSymbolField(const SymbolField& symbol) {
    constexpr int symbolPage = 42;
    RtfFont font;
    font.Name = symbol.font;
    font.CodePage = symbolPage;
    RtfFontTable& fonts = reader_.document().Fonts;
    // The font must be in the table first: its number goes into the character property, and its
    // code page is needed to find the text of the symbol.
    const Number number = fonts.AddItem(std::move(font));
    Shared<RtfCharProperty> property = reader_.state().character;
    property.edit().Font = number;
    setResult({symbolText(symbol, reader_.codePageOf(fonts.GetFont(number))), std::move(property)});
}

void FieldReader::setResult(RtfChar character) {
    RtfParagraph paragraph;
    paragraph.Property = reader_.state().paragraph;
    paragraph.AddItem(std::move(character));
    field_->Result.clear();
    field_->Result.emplace_back(std::move(paragraph));
    field_->ResultOnly = true;
}

}  // namespace folioport::rtf
