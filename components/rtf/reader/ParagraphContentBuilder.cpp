#include "components/rtf/reader/ParagraphContentBuilder.h"

#include <algorithm>
#include <utility>

#include "components/rtf/reader/destinations/BookmarkReaders.h"
#include "components/rtf/reader/destinations/FieldReader.h"
#include "components/rtf/reader/destinations/FootnoteReader.h"
#include "components/rtf/reader/destinations/OleReader.h"
#include "components/rtf/reader/destinations/ParagraphReader.h"
#include "components/rtf/reader/destinations/PictureReader.h"
#include "components/rtf/reader/destinations/RtfMathReader.h"
#include "components/rtf/reader/destinations/RtfOldListReader.h"
#include "components/rtf/reader/destinations/ShapeReader.h"
#include "components/rtf/reader/destinations/TextReader.h"
#include "components/rtf/words/fields.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

// The style sheet isn't read. But "no space between paragraphs of one style" must be able to tell styles apart, so such
// a paragraph gets one, without any formatting.
void addStyleForSpacing(RtfStyleTable& styles, const RtfParagraphProperty& paragraph) {
    const bool needsStyle = paragraph.ContextualSpacing.isOn() && paragraph.Style > usualStyleNumber;
    if (!needsStyle || styles.GetStyle(paragraph.Style)) return;
    RtfParagraphStyle style;
    style.StyleNumber = paragraph.Style;
    style.Name = "Style " + std::to_string(*paragraph.Style);
    styles.AddItem(std::move(style));
}

bool isSeen(const ParagraphItem& item) {
    if (const RtfChar* run = std::get_if<RtfChar>(&item))
        return !run->Property->Hidden.isOn() && !trim(run->Text).empty();
    return !std::holds_alternative<RtfBookmarkStart>(item) && !std::holds_alternative<RtfBookmarkEnd>(item);
}

}  // namespace

bool ParagraphContentBuilder::ExecuteCommand(const Word& word, Number parameter) {
    RtfReader::ReaderState& state = reader_.state();
    switch (word.table) {
        case Table::Character:
        case Table::CharacterShading: reader_.setCharacterWord(word, parameter); return true;
        case Table::Paragraph:
        case Table::ParagraphShading:
        case Table::Frame: executeParagraphWord(word, parameter); return true;
        case Table::Tab: setField(tab_, word, parameter); return true;
        case Table::PositionTab: executePositionTabWord(word); return true;
        case Table::Special: addSpecial(word); return true;
        case Table::Row: setField(state.row, word, parameter); return true;
        case Table::RowShading: parseShadingWord(state.row.edit().Shading, word, parameter); return true;
        case Table::Cell: setField(state.cell, word, parameter); return true;
        case Table::CellShading:
        case Table::RawCellShading:
        case Table::StyleShading: parseShadingWord(state.cell.edit().Shading, word, parameter); return true;
        case Table::Condition: executeCondition(word, parameter); return true;
        case Table::Border: reader_.setBorderWord(word, parameter); return true;
        case Table::CharacterBorder:
        case Table::ParagraphBorder:
        case Table::RowBorder:
        case Table::CellBorder:
        case Table::SectionBorder: reader_.selectBorder(word); return true;
        case Table::Other:
            if (executeStructure(word, parameter) || executeDestination(word)) return true;
            [[fallthrough]];
        default: return executeSectionWord(word, parameter);
    }
}

bool ParagraphContentBuilder::executeStructure(const Word& word, Number parameter) {
    RtfReader::ReaderState& state = reader_.state();
    switch (word.id) {
        case "par"_word:
            if (!state.deleted) endParagraph(Mark::Paragraph);
            return true;
        case "sect"_word:
            endParagraph(sections_ ? Mark::Section : Mark::Paragraph);
            if (sections_) sections_->endSection(takeContent());
            return true;
        case "cell"_word:
        case "nestcell"_word: endParagraph(Mark::Cell); return true;
        case "row"_word:
        case "nestrow"_word: endParagraph(Mark::Row); return true;
        case "pard"_word:
            reader_.setPard();
            state.oldList = {};
            return true;
        case "plain"_word: reader_.setPlain(); return true;
        case "trowd"_word:
        case "nesttableprops"_word:
            state.row = {};
            state.row.edit().SetDefault();
            state.row.edit().MarginLeft = state.row.edit().MarginRight = {};  // `\trgaph` may stand for them
            state.cell = {};
            return true;
        case "tcelld"_word: state.cell = {}; return true;
        case "cellx"_word: endCellDefinition(parameter); return true;
        case "tx"_word:
        case "tb"_word: addTab(word, parameter); return true;
        case "lbr"_word: lineClear_ = parameter; return true;
        case "expnd"_word:
        case "nosupersub"_word:
        case "nosectexpand"_word: reader_.setCharacterWord(word, parameter); return true;
        case "deleted"_word:
        case "mvf"_word: state.deleted = parameter != 0; return true;  // moved text stands at its new place too
        case "softlheight"_word:
        case "formfield"_word: return true;
        case "ffres"_word:
            if (constexpr int isDefault = 25; parameter != isDefault) reader_.formField.value = parameter;
            return true;
        case "ffdefres"_word:
            if (!reader_.formField.value.has_value()) reader_.formField.value = parameter;
            return true;
        default: return false;
    }
}

bool ParagraphContentBuilder::executeDestination(const Word& word) {
    switch (word.id) {
        case "nonesttables"_word:
        case "xe"_word:
        case "tc"_word:
        case "tcn"_word:
        case "txe"_word:
        case "rxe"_word: return reader_.Skip();
        case "listtext"_word:
        case "pntext"_word: return readListText();
        case "pn"_word: return readOldList();
        case "ffl"_word: return readText(reader_, reader_.formField.entries.emplace_back());
        case "field"_word: {
            FieldReader field(reader_, *this);
            return reader_.StartSubReader(field);
        }
        case "bkmkstart"_word: {
            BookmarkStartReader bookmark(reader_, *this);
            return reader_.StartSubReader(bookmark);
        }
        case "bkmkend"_word: {
            BookmarkEndReader bookmark(reader_, *this);
            return reader_.StartSubReader(bookmark);
        }
        case "footnote"_word: {
            FootnoteReader footnote(reader_, *this);
            return reader_.StartSubReader(footnote);
        }
        case "pict"_word: {
            auto shape = std::make_unique<RtfShape>();
            const bool wasRead = readPicture(reader_, *shape);
            if (shape->Picture) AddItem(std::move(shape));
            return wasRead;
        }
        case "shppict"_word: {
            auto shape = std::make_unique<RtfShape>();
            ShppictReader picture(reader_, *shape);
            const bool wasRead = reader_.StartSubReader(picture);
            hasPicture_ = shape->Picture != nullptr;
            if (hasPicture_) AddItem(std::move(shape));
            return wasRead;
        }
        case "nonshppict"_word: return !std::exchange(hasPicture_, false) || reader_.Skip();
        case "object"_word: {
            OleReader object(reader_, *this);
            return reader_.StartSubReader(object);
        }
        case "shp"_word: {
            auto shape = std::make_unique<RtfShape>();
            ShapeReader shapeReader(reader_, *shape);
            const bool wasRead = reader_.StartSubReader(shapeReader);
            if (ShapeReader::isValid(*shape)) AddItem(std::move(shape));
            return wasRead;
        }
        case "shpgrp"_word: {
            auto group = std::make_unique<RtfShapeGroup>();
            ShapeGroupReader groupReader(reader_, *group);
            const bool wasRead = reader_.StartSubReader(groupReader);
            if (!group->Members.empty()) AddItem(std::move(group));
            return wasRead;
        }
        case "do"_word: {
            DrawingObjectReader drawing(reader_, *this);
            return reader_.StartSubReader(drawing);
        }
        case "mmath"_word: {
            auto math = std::make_unique<RtfMath>();
            RtfMathReader mathReader(reader_, *math);
            const bool wasRead = reader_.StartSubReader(mathReader);
            if (mathReader.alignment().has_value()) setAlignment(mathReader.alignment());
            if (!math->Elements.empty() || math->Picture) AddItem(std::move(math));
            return wasRead;
        }
        default: return false;
    }
}

void ParagraphContentBuilder::executeParagraphWord(const Word& word, Number parameter) {
    reader_.changeParagraph(word, parameter, 0, [&](Shared<RtfParagraphProperty>& paragraph) {
        if (word.table == Table::Frame) {
            setField(paragraph.edit().Frame, word, parameter);
            return;
        }
        if (word.table == Table::ParagraphShading) {
            parseShadingWord(paragraph.edit().Shading, word, parameter);
            return;
        }
        setField(paragraph, word, parameter);
        const auto complete = [&](Number RtfParagraphProperty::*field, Number value) {
            if (!((*paragraph).*field).has_value()) paragraph.edit().*field = value;
        };
        if (word.id == "intbl"_word) complete(&RtfParagraphProperty::TableDepth, parameter != 0);
        if (word.id == "sl"_word && parameter.has_value()) complete(&RtfParagraphProperty::LineSpacingMultiple, 0);
        if (word.id == "ls"_word && parameter.has_value()) complete(&RtfParagraphProperty::ListLevel, 0);
        // Word leaves out a first indent of 0, also where that of the list is another.
        if (paragraph->ListOverride.has_value() && paragraph->LeftIndent.has_value())
            complete(&RtfParagraphProperty::FirstIndent, 0);
    });
}

void ParagraphContentBuilder::executeCondition(const Word& word, Number parameter) {
    RtfReader::ReaderState& state = reader_.state();
    bool CellConditionFlags::*const condition = conditionFields[word.field].member;
    state.paragraph.edit().Conditions.*condition = parameter != 0;
    state.row.edit().Conditions.*condition = parameter != 0;
    state.cell.edit().Conditions.*condition = parameter != 0;
}

void ParagraphContentBuilder::addSpecial(const Word& word) {
    RtfCharSpecial special{specialCharacters[word.field].kind, {}, reader_.state().character};
    if (special.Kind == RtfCharSpecial::FootnoteMark) {
        if (reader_.noteMark == RtfCharSpecial::None) {
            number_ = reader_.state().character;
            return;
        }
        special.Kind = reader_.noteMark;
    }
    if (special.Kind == RtfCharSpecial::LineBreak) special.Clear = std::exchange(lineClear_, {});
    AddItem(std::move(special));
}

void ParagraphContentBuilder::executePositionTabWord(const Word& word) {
    setField(positionTab_, word, {});
    if (positionTab_.Place.has_value())
        AddItem(RtfCharSpecial{RtfCharSpecial::Tab, {}, reader_.state().character, std::exchange(positionTab_, {})});
}

void ParagraphContentBuilder::addTab(const Word& word, Number position) {
    if (!position.has_value()) return;
    RtfTab tab = std::exchange(tab_, {});
    if (word.id == "tb"_word) tab.Kind = RtfTab::Bar;
    tab.Position = position;
    const auto form = static_cast<std::uint32_t>(tab.Kind.value_or(0) << 16 | tab.Leader.value_or(0));
    reader_.changeParagraph(word, position, form,
                            [&](Shared<RtfParagraphProperty>& paragraph) { paragraph.edit().Tabs.Add(tab); });
}

void ParagraphContentBuilder::endCellDefinition(Number rightEdge) {
    if (!rightEdge.has_value()) return;
    RtfReader::ReaderState& state = reader_.state();
    state.cell.edit().RightEdge = rightEdge;
    // A row that changes behind a cell is copied with all its definitions.
    constexpr std::size_t mostCells = 1024;
    if (state.row->Cells.size() < mostCells) state.row.edit().Cells.push_back(state.cell);
    state.cell = {};
}

// The number of a paragraph as text, which older programs show.
bool ParagraphContentBuilder::readListText() {
    ParagraphReader text(reader_, ParagraphReader::Part);
    if (!reader_.StartSubReader(text)) return false;
    TextItemContainer content = text.takeContent();
    if (content.empty()) return true;
    if (auto* paragraph = std::get_if<RtfParagraph>(&content.front()))
        paragraph_.ListText = std::move(paragraph->Items);
    return true;
}

bool ParagraphContentBuilder::readOldList() {
    RtfOldList list;
    RtfOldListReader listReader(reader_, list);
    if (!reader_.StartSubReader(listReader)) return false;
    reader_.state().oldList = std::move(list);
    return true;
}

void ParagraphContentBuilder::AddText(std::string_view text) {
    const RtfReader::ReaderState& state = reader_.state();
    if (state.deleted) return;
    auto* run = paragraph_.Items.empty() ? nullptr : std::get_if<RtfChar>(&paragraph_.Items.back());
    if (!run || run->Property != state.character)
        run = &std::get<RtfChar>(paragraph_.Items.emplace_back(RtfChar{{}, state.character}));
    const auto start = static_cast<std::ptrdiff_t>(run->Text.size());
    run->Text += text;
    // A line break in text, which only an escape can give, is a blank.
    std::replace_if(
        run->Text.begin() + start, run->Text.end(), [](char one) { return one == '\r' || one == '\n'; }, ' ');
}

void ParagraphContentBuilder::AddItem(ParagraphItem item) {
    if (!reader_.state().deleted) paragraph_.AddItem(std::move(item));
}

// Raised text or an asterisk in place of a number is a mark of the note's own, and so is any that our own files join to
// the note.
void ParagraphContentBuilder::AddNote(std::unique_ptr<RtfFootnote> note, bool hasNumber) {
    constexpr std::string_view joiner = "\u200D";
    const auto lastRun = [&] {
        return paragraph_.Items.empty() ? nullptr : std::get_if<RtfChar>(&paragraph_.Items.back());
    };
    RtfChar* mark = lastRun();
    bool isJoined = false;
    if (auto number = std::exchange(number_, {})) {
        hasNumber = true;
        note->Property = std::move(*number);
    } else if (mark && mark->Text.ends_with(joiner)) {
        isJoined = true;
        mark->Text.resize(mark->Text.size() - joiner.size());
        if (mark->Text.empty()) paragraph_.Items.pop_back();
        mark = lastRun();
    }
    const auto looksLikeMark = [](const RtfChar& run) {
        return run.Property->Superscript.isOn() || run.Property->Up > 0 ||
               run.Text.find_first_not_of('*') == std::string::npos;
    };
    note->HasOwnMark = mark && (isJoined || (!hasNumber && looksLikeMark(*mark)));
    AddItem(std::move(note));
}

void ParagraphContentBuilder::addText(TextItemContainer text, bool endsSection) {
    for (TextItem& item : text) {
        if (auto* paragraph = std::get_if<RtfParagraph>(&item)) {
            std::ranges::move(paragraph->Items, std::back_inserter(paragraph_.Items));
            if (!endsSection && &item == &text.back()) return;
            paragraph->Items = std::exchange(paragraph_, {}).Items;
        } else if (!paragraph_.Items.empty()) {
            EndParagraph();
        }
        setTableDepth(tableDepth(endsSection ? Mark::Section : Mark::Paragraph));
        if (tables_.empty()) {
            deliver(std::move(item));
        } else {
            tables_.addItem(std::move(item));
        }
    }
}

void ParagraphContentBuilder::endSection(TextItemContainer text) {
    addText(std::move(text), true);
    sections_->endSection(takeContent());
}

// How deep the paragraph lies in tables. The ends of cells and rows lie in one, whatever the paragraph says.
std::int64_t ParagraphContentBuilder::tableDepth(Mark mark) const {
    const RtfParagraphProperty& paragraph = *reader_.state().paragraph;
    if (mark == Mark::Section) return 0;
    std::int64_t depth = paragraph.InTable.isOn() ? paragraph.TableDepth.value_or(1) : 0;
    if (mark == Mark::Cell || mark == Mark::Row) depth = std::max<std::int64_t>(depth, 1);
    return std::max<std::int64_t>(depth - nestingLimit_, 0);
}

void ParagraphContentBuilder::endParagraph(Mark mark) {
    const RtfReader::ReaderState& state = reader_.state();
    RtfParagraph paragraph = std::exchange(paragraph_, {});
    paragraph.Property = state.paragraph;
    paragraph.CharProperty = state.character;
    paragraph.OldList = state.oldList;
    addStyleForSpacing(reader_.document().Styles, *state.paragraph);
    if (alignment_.has_value()) paragraph.Property.edit().Alignment = std::exchange(alignment_, {});

    const std::int64_t depth = tableDepth(mark);
    if (depth > 0 && tables_.empty()) movePageBreakOut(paragraph);
    setTableDepth(depth);
    if (tables_.empty()) {
        if (state.paragraph->Frame.isFrameInRtf()) movePageBreakOut(paragraph);
        deliver(std::move(paragraph));
        return;
    }
    // What stands behind the last cell is a cell of its own only when it can be seen.
    const bool isPlaceless = (mark == Mark::Row || mark == Mark::End) && std::ranges::none_of(paragraph.Items, isSeen);
    if (!isPlaceless || (!paragraph.Items.empty() && !tables_.addToLastParagraph(paragraph)))
        tables_.addItem(std::move(paragraph));
    if (mark == Mark::Cell) tables_.endCell();
    if (mark == Mark::Row) tables_.endRow();
}

// A page break directly before a table or a frame isn't meant to stand in it, where it would break nothing.
void ParagraphContentBuilder::movePageBreakOut(RtfParagraph& paragraph) {
    const auto* first = paragraph.Items.empty() ? nullptr : std::get_if<RtfCharSpecial>(&paragraph.Items.front());
    if (!first || first->Kind != RtfCharSpecial::PageBreak) return;
    RtfParagraph before;
    before.AddItem(std::move(paragraph.Items.front()));
    paragraph.Items.erase(paragraph.Items.begin());
    deliver(std::move(before));
}

void ParagraphContentBuilder::Finish(bool keepsLastParagraph) {
    const bool holdsAnything = !paragraph_.Items.empty() || !paragraph_.ListText.empty();
    if (holdsAnything) endParagraph(Mark::End);
    setTableDepth(0);
    if (keepsLastParagraph && !holdsAnything && !content_.empty()) {
        paragraph_.Property = reader_.state().paragraph;
        deliver(std::exchange(paragraph_, {}));
    }
}

void ParagraphContentBuilder::setTableDepth(std::int64_t depth) {
    tables_.setDepth(depth, [this](TextItem item) { deliver(std::move(item)); });
}

void ParagraphContentBuilder::deliver(TextItem item) {
    if (receiver_) {
        receiver_->item(std::move(item));
    } else {
        content_.push_back(std::move(item));
    }
}

}  // namespace folioport::rtf
