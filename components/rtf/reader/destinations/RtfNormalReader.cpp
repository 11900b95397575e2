/*
 * Reads the main text of a document: it sends tables and settings to readers of their own, and
 * leaves the text and most other words to the paragraph builder. The properties of the current
 * section live in reader_.section, which this class resets, fills and passes to the receiver when
 * the section ends. Document words also change that section, since page setup is kept in both
 * places. The headers, the column being described and the flags for plain headers are the state
 * that lasts between words.
 */
#include "components/rtf/reader/destinations/RtfNormalReader.h"

#include <algorithm>
#include <utility>

#include "components/rtf/reader/destinations/ListOverrideTableReader.h"
#include "components/rtf/reader/destinations/ListTableReader.h"
#include "components/rtf/reader/destinations/ParagraphReader.h"
#include "components/rtf/reader/destinations/RtfColorTableReader.h"
#include "components/rtf/reader/destinations/RtfFontTableReader.h"
#include "components/rtf/reader/destinations/RtfInfoReader.h"
#include "components/rtf/reader/destinations/RtfMathReader.h"
#include "components/rtf/reader/destinations/ShapeReader.h"
#include "components/rtf/reader/destinations/StyleSheetReader.h"
#include "components/rtf/words/fields.h"
#include "components/rtf/words/languages.h"

namespace folioport::rtf {
namespace {

constexpr std::int64_t mostColumns = 45;

template <class Reader>
bool start(RtfReader& reader) {
    // The destination lives only during the call, so this suits readers that store their results
    // in the document themselves.
    Reader destination(reader);
    return reader.StartSubReader(destination);
}

// The ground of the pages is a shape, of which only the colour counts.
bool readBackground(RtfReader& reader) {
    RtfShape shape;
    ShapeReader destination(reader, shape);
    if (!reader.StartSubReader(destination)) return false;
    // A fill that is switched off leaves the page colour as it was.
    if (shape.Filled != 0) reader.document().Property.PageColor = shape.FillColor;
    return true;
}

}  // namespace

RtfNormalReader::RtfNormalReader(RtfReader& reader)
    : RtfAbstractReader(reader), builder_(reader, this, &reader.receiver()) {
    // Gives the first section its page setup even if no `\sectd` ever comes.
    resetSectionProperty();
}

bool RtfNormalReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.table) {
        // What executeOther() refuses, even because a group couldn't be read, is still offered to
        // the builder.
        case Table::Other: return executeOther(word, parameter) || builder_.ExecuteCommand(word, parameter);
        case Table::Document: executeDocumentCommand(word, parameter); return true;
        default: return builder_.ExecuteCommand(word, parameter);
    }
}

bool RtfNormalReader::executeOther(const Word& word, Number parameter) {
    RtfDocument& document = reader_.document();
    switch (word.id) {
        case "deflang"_word: document.Information.Language = languageTag(parameter.value_or(0)); return true;
        case "deflangfe"_word: document.Information.EastAsianLanguage = languageTag(parameter.value_or(0)); return true;
        case "fonttbl"_word: return start<RtfFontTableReader>(reader_);
        case "colortbl"_word: return start<RtfColorTableReader>(reader_);
        case "stylesheet"_word: return start<StyleSheetReader>(reader_);
        case "listtable"_word: return start<ListTableReader>(reader_);
        case "list"_word: return ListTableReader(reader_).ExecuteCommand(word, parameter);  // outside of its table
        case "listoverridetable"_word: return start<ListOverrideTableReader>(reader_);
        case "info"_word: return start<RtfInfoReader>(reader_);
        case "mmathPr"_word: return start<RtfMathPropReader>(reader_);
        case "background"_word: return readBackground(reader_);
        case "ftnsep"_word: return readSeparator(document.FootnoteSeparator, document.Property.FootnoteSeparatorIds, 0);
        case "ftnsepc"_word:
            return readSeparator(document.FootnoteContinuationSeparator, document.Property.FootnoteSeparatorIds, 1);
        case "aftnsep"_word: return readSeparator(document.EndnoteSeparator, document.Property.EndnoteSeparatorIds, 0);
        case "aftnsepc"_word:
            return readSeparator(document.EndnoteContinuationSeparator, document.Property.EndnoteSeparatorIds, 1);
        default: return false;
    }
}

bool RtfNormalReader::executeSectionWord(const Word& word, Number parameter) {
    if (word.table == Table::SectionStory) return readHeader(sectionStories[word.field].member);
    if (word.table == Table::Section) {
        setSectionField(word, parameter);
        return true;
    }
    switch (word.id) {
        // The flag remembers that the header came from this word, which endSection() needs for
        // even pages. Stories read through the table above don't set it.
        case "header"_word: hasPlainHeader_ = readHeader(&RtfSectionProperty::DefaultHeader); return hasPlainHeader_;
        case "footer"_word: hasPlainFooter_ = readHeader(&RtfSectionProperty::DefaultFooter); return hasPlainFooter_;
        case "sectd"_word: resetSectionProperty(); return true;
        case "colno"_word: column_ = parameter.value_or(0); return true;
        case "colsr"_word:
            // A column number out of range gives no column; the word still counts as handled.
            if (RtfSectionProperty::Column* column = currentColumn()) column->Space = parameter;
            return true;
        case "colw"_word:
            if (RtfSectionProperty::Column* column = currentColumn()) column->Width = parameter;
            return true;
        default: return false;
    }
}

bool RtfNormalReader::readStory(TextItemContainer& target) {
    ParagraphReader story(reader_, ParagraphReader::Story);
    if (!reader_.StartSubReader(story)) return false;
    target = story.takeContent();
    return true;
}

bool RtfNormalReader::readSeparator(TextItemContainer& target, std::vector<int>& ids, int id) {
    if (!readStory(target)) return false;
    // A second separator of the same kind replaces the text, but its id is listed once.
    if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    return true;
}

bool RtfNormalReader::readHeader(std::shared_ptr<const TextItemContainer> RtfSectionProperty::*target) {
    // Each header gets a new container, because sections share finished ones through their
    // pointers and must not see them change.
    auto story = std::make_shared<TextItemContainer>();
    if (!readStory(*story)) return false;
    reader_.section.*target = std::move(story);
    return true;
}

void RtfNormalReader::executeDocumentCommand(const Word& word, Number parameter) {
    RtfDocumentProperty& document = reader_.document().Property;
    RtfSectionProperty& section = reader_.section;
    // Has to come first: the cases below copy the value that it has just stored in the document.
    setField(document, word, parameter);
    switch (word.id) {
        case "ansicpg"_word: document.CharacterSet = RtfDocumentProperty::Ansi; [[fallthrough]];
        case "ansi"_word:
        case "mac"_word:
        case "pc"_word:
        case "pca"_word: reader_.forgetCodePages(); break;
        case "deff"_word: reader_.setDefaultFont(parameter); break;
        // The page setup of the document is the one of sections that have none.
        case "paperw"_word: section.PageWidth = document.PaperWidth; break;
        case "paperh"_word: section.PageHeight = document.PaperHeight; break;
        case "margl"_word: section.MarginLeft = document.MarginLeft; break;
        case "margr"_word: section.MarginRight = document.MarginRight; break;
        case "margt"_word: section.MarginTop = document.MarginTop; break;
        case "margb"_word: section.MarginBottom = document.MarginBottom; break;
        case "gutter"_word: section.Gutter = document.Gutter; break;
        case "facingp"_word: section.MirrorMargins = document.FacingPages; break;
        case "landscape"_word: section.Landscape = document.Landscape; break;
        default: break;
    }
}

void RtfNormalReader::setSectionField(const Word& word, Number parameter) {
    RtfSectionProperty& section = reader_.section;
    setField(section, word, parameter);
    if (word.id != "cols"_word) return;
    // `\cols0` gives 1 column and `\cols60` gives 45, so currentColumn() can size its list by this
    // count.
    section.ColumnCount = std::clamp<std::int64_t>(section.ColumnCount.value_or(1), 1, mostColumns);
    // Only shrinks the list, dropping columns that are gone; currentColumn() makes it longer when
    // one is described.
    if (section.Columns.size() > std::size_t(*section.ColumnCount)) section.Columns.resize(*section.ColumnCount);
}

RtfSectionProperty::Column* RtfNormalReader::currentColumn() {
    RtfSectionProperty& section = reader_.section;
    const std::int64_t count = section.ColumnCount.value_or(1);
    // column_ counts from 1, and 0 means that none was chosen since the last reset. With two
    // columns, `\colno3` gives null.
    if (column_ < 1 || column_ > count) return nullptr;
    // May move the columns in memory, so the pointer returned is for immediate use only.
    section.Columns.resize(count);
    return &section.Columns[column_ - 1];
}

// Headers and footers stay: word processors write `\sectd` after every field.
void RtfNormalReader::resetSectionProperty() {
    const RtfDocumentProperty& document = reader_.document().Property;
    // The old properties are kept aside just long enough to copy the stories back. The rest starts
    // afresh from the document's values, so a margin set for the section alone is lost here.
    const RtfSectionProperty before = std::exchange(reader_.section, {});
    RtfSectionProperty& section = reader_.section;
    for (const StoryField& story : sectionStories) section.*story.member = before.*story.member;
    section.ColumnSpace = 720;
    section.PageWidth = document.PaperWidth;
    section.PageHeight = document.PaperHeight;
    section.MarginLeft = document.MarginLeft;
    section.MarginRight = document.MarginRight;
    section.MarginTop = document.MarginTop;
    section.MarginBottom = document.MarginBottom;
    section.Gutter = document.Gutter;
    section.MirrorMargins = document.FacingPages;
    section.Landscape = document.Landscape;
    column_ = 0;
}

void RtfNormalReader::endSection(TextItemContainer) {
    RtfSectionProperty section = reader_.section;
    // Clears the stories in the reader, not in the copy that goes out, so the next section doesn't
    // repeat them. Its other properties carry on until `\sectd`.
    for (const StoryField& story : sectionStories) reader_.section.*story.member = nullptr;
    // A header for all pages is one for even pages too.
    if (reader_.document().Property.FacingPages.isOn()) {
        // Filled in only at the end of the section, because an even header of its own may come
        // after the plain one and takes precedence. Both pages then share one story.
        if (hasPlainHeader_ && !section.EvenHeader) section.EvenHeader = section.DefaultHeader;
        if (hasPlainFooter_ && !section.EvenFooter) section.EvenFooter = section.DefaultFooter;
    }
    hasPlainHeader_ = hasPlainFooter_ = false;
    reader_.receiver().endSection(std::move(section));
}

void RtfNormalReader::ExitReader() {
    // The builder completes its text first, so that the last section is ended after its content.
    builder_.Finish();
    endSection({});
}

}  // namespace folioport::rtf
