/*
 * Reads a run part by part and appends what it finds to the paragraph: text, tabs and breaks,
 * notes, symbols, shapes and the marks of fields. A Run lives for one "w:r" and holds its
 * formatting; Parse feeds it the parts in order and calls finish last, which adds the notes that
 * were held back. A field can stretch over many runs, so its state lies in the FieldMarks of the
 * story: "begin" pushes an open field, code and text update the innermost one, and the end pops
 * it. Runs must therefore be read in document order.
 */
#include "document/docxreader/text/OOXRunReader.h"

#include <algorithm>
#include <vector>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/OOXObjectReader.h"
#include "document/docxreader/drawings/drawingml/OOXDrawingReader.h"
#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/drawings/vml/OOXVmlShapeReader.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXRunPropertyReader.h"
#include "document/docxreader/text/FieldMarks.h"
#include "document/docxreader/text/OOXParagraphReader.h"
#include "document/model/fields/FieldInstruction.h"
#include "document/model/text/specialCharacters.h"
#include "document/model/textFunctions.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

// Keeps references to its arguments, so it must not outlive the call that made it. Whether the run
// stands in a table of contents is asked once, here at the start; a field mark inside the run no
// longer changes its format.
class Run {
public:
    Run(const OOXReaderParameter& parameter, pugi::xml_node node, const Shared<RtfCharProperty>& runs,
        RtfParagraph& paragraph)
        : parameter_(parameter),
          runs_(runs),
          paragraph_(paragraph),
          format_(parameter.reading.formats.run(runs, node.child("w:rPr"), parameter.fields->isInContents())) {}

    void read(pugi::xml_node part);
    void finish();

private:
    void addText(std::string_view text);
    void addSpecial(RtfCharSpecial::KindCode kind, Number clear = {}, const RtfPositionTab& tab = {});
    void addNote(OOXNotesReader& notes, pugi::xml_node reference, bool isEndnote);
    void addBreak(pugi::xml_node node);
    void addPositionTab(pugi::xml_node node);
    void addSymbol(pugi::xml_node node);
    void addRuby(pugi::xml_node node);
    void addFieldMark(pugi::xml_node node);
    void addFieldCode(pugi::xml_node node);

    const OOXReaderParameter& parameter_;
    const Shared<RtfCharProperty>& runs_;
    RtfParagraph& paragraph_;
    RunFormat format_;
    // Notes with a mark of their own, held until the rest of the run, and so the mark, has been
    // added.
    std::vector<ParagraphItem> notesBehindMark_;
};

void Run::read(pugi::xml_node part) {
    switch (xmlName(part)) {
        case "w:t"_xml: addText(runText(part)); break;
        case "w:tab"_xml: addSpecial(RtfCharSpecial::Tab); break;
        case "w:ptab"_xml: addPositionTab(part); break;
        case "w:br"_xml: addBreak(part); break;
        case "w:cr"_xml: addSpecial(RtfCharSpecial::LineBreak); break;
        case "w:noBreakHyphen"_xml: addSpecial(RtfCharSpecial::FixedHyphen); break;
        case "w:softHyphen"_xml: addSpecial(RtfCharSpecial::OptionalHyphen); break;
        case "w:pgNum"_xml: addSpecial(RtfCharSpecial::PageNumber); break;
        case "w:footnoteRef"_xml: addSpecial(RtfCharSpecial::FootnoteMark); break;
        case "w:endnoteRef"_xml: addSpecial(RtfCharSpecial::EndnoteMark); break;
        case "w:separator"_xml: addSpecial(RtfCharSpecial::NoteSeparator); break;
        case "w:continuationSeparator"_xml: addSpecial(RtfCharSpecial::NoteContinuationSeparator); break;
        case "w:sym"_xml: addSymbol(part); break;
        case "w:ruby"_xml: addRuby(part); break;
        case "w:fldChar"_xml: addFieldMark(part); break;
        case "w:instrText"_xml: addFieldCode(part); break;
        case "w:footnoteReference"_xml: addNote(parameter_.reading.footnotes, part, false); break;
        case "w:endnoteReference"_xml: addNote(parameter_.reading.endnotes, part, true); break;
        case "w:drawing"_xml:
            if (auto shape = OOXDrawingReader::Parse(parameter_, part)) addShape(paragraph_, std::move(*shape));
            break;
        case "w:pict"_xml:
            for (ShapeItem& shape : OOXVmlShapeReader::parseAll(parameter_, part))
                addShape(paragraph_, std::move(shape));
            break;
        case "w:object"_xml: OOXObjectReader::Parse(parameter_, part, paragraph_); break;
        default: break;
    }
}

// Tabs, breaks and the other special signs pass through here, so this one count limits them for
// the whole reading.
void Run::addSpecial(RtfCharSpecial::KindCode kind, Number clear, const RtfPositionTab& tab) {
    if (--parameter_.reading.options.signsLeft < 0)
        throw Failure(errorFileFormat, "the text has too many tabs or breaks");
    paragraph_.AddItem(RtfCharSpecial{kind, clear, format_.latin(), tab});
}

void Run::addText(std::string_view text) {
    // Blank text doesn't count as a result, and just the innermost open field takes note of it.
    // When a field without marks ends, this decides whether its form value is needed.
    if (!parameter_.fields->open.empty()) parameter_.fields->open.back().hasResult |= !trim(text).empty();
    format_.split(text, [&](std::string_view piece, const Shared<RtfCharProperty>& property) {
        paragraph_.AddItem(RtfChar{std::string(piece), property});
    });
}

void Run::addNote(OOXNotesReader& notes, pugi::xml_node reference, bool isEndnote) {
    if (!parameter_.hasNotes) return;
    auto content = notes.note(parameter_, measure(valueOf(reference, "w:id")));
    if (!content) return;
    const bool hasOwnMark = hasFlag(reference, "w:customMarkFollows");
    auto note = std::make_unique<RtfFootnote>(RtfFootnote{isEndnote, hasOwnMark, std::move(*content), format_.latin()});
    if (hasOwnMark) {
        notesBehindMark_.push_back(std::move(note));
    } else {
        paragraph_.AddItem(std::move(note));
    }
}

// The mark that a note has of its own is the text behind the reference.
void Run::finish() {
    for (ParagraphItem& note : notesBehindMark_) paragraph_.AddItem(std::move(note));
}

void Run::addBreak(pugi::xml_node node) {
    const std::string_view type = valueOf(node, "w:type");
    if (type == "page") return addSpecial(RtfCharSpecial::PageBreak);
    if (type == "column") return addSpecial(RtfCharSpecial::ColumnBreak);
    // The place in this list plus one is the number for the model: "left" gives 1, "right" 2 and
    // "all" 3. Other words, or a break that isn't of the type textWrapping, give an empty number.
    // Unknown types of break become line breaks.
    constexpr std::string_view clears[] = {"left", "right", "all"};
    const auto clear = std::ranges::find(clears, valueOf(node, "w:clear"));
    const bool isClearing = type == "textWrapping" && clear != std::end(clears);
    addSpecial(RtfCharSpecial::LineBreak, isClearing ? Number(clear - std::begin(clears) + 1) : Number());
}

void Run::addPositionTab(pugi::xml_node node) {
    // Place needs a value from the start, since the sum below dereferences it.
    RtfPositionTab tab{RtfPositionTab::LeftMargin};
    setAttributes(tab, node);
    // Places at the indents must follow each other in the enumeration as those at the margins do.
    // Then one constant step turns an alignment at the margin into the same alignment at the
    // indent.
    if (valueOf(node, "w:relativeTo") == "indent")
        tab.Place = *tab.Place + (RtfPositionTab::LeftIndent - RtfPositionTab::LeftMargin);
    addSpecial(RtfCharSpecial::Tab, {}, tab);
}

// Files name the characters of symbol fonts by their bytes or as U+F000 + byte; the model has the latter.
void Run::addSymbol(pugi::xml_node node) {
    const std::string_view name = valueOf(node, "w:font");
    const Number code = StringToInt(valueOf(node, "w:char"), 16);
    // An empty code isn't greater than 0 either, so a missing code is dropped along with 0 and
    // negative ones.
    if (name.empty() || !(code > 0)) return;
    constexpr std::int64_t symbols = 0xF000;
    RtfFontTable& fonts = parameter_.reading.document.Fonts;
    // Three cases follow. B7 is a byte and becomes U+F0B7 in a symbol font; F0B7 is already in
    // that form and stays; 2022 is an ordinary character, stays as it is and doesn't mark the font
    // as a symbol font.
    std::int64_t character = *code & 0xFFFF;
    const bool isByte = character < 0x100;
    RtfFont font;
    font.Name = name;
    if (isByte || character >= symbols) font.CharacterSet = symbolCharacterSet;
    const Number number = fonts.AddItem(std::move(font));
    // The character set is read back from the table, because the local font was moved into it and
    // the entry behind the number is what the text will refer to.
    if (isByte && fonts.GetFont(number)->CharacterSet == symbolCharacterSet) character += symbols;

    Shared<RtfCharProperty> property = format_.latin();
    // A run that is already in this font keeps its shared property unedited.
    if (property->Font != number) property.edit().Font = number;
    std::string text;
    appendUtf8(text, static_cast<char32_t>(character));
    paragraph_.AddItem(RtfChar{std::move(text), std::move(property)});
}

// There is no text above text in the model: the reading of a word follows it in brackets.
void Run::addRuby(pugi::xml_node node) {
    if (parameter_.isTooDeep()) return;
    // The base goes straight into the paragraph, the reading into one of its own first, so that an
    // empty reading leaves no brackets behind. Both start from the paragraph's formatting, while
    // the brackets take that of this run.
    OOXParagraphReader::parseContent(parameter_.deeper(), node.child("w:rubyBase"), runs_, paragraph_);
    RtfParagraph reading;
    OOXParagraphReader::parseContent(parameter_.deeper(), node.child("w:rt"), runs_, reading);
    if (reading.Items.empty()) return;
    paragraph_.AddItem(RtfChar{"(", format_.latin()});
    for (ParagraphItem& item : reading.Items) paragraph_.AddItem(std::move(item));
    paragraph_.AddItem(RtfChar{")", format_.latin()});
}

// What a check box or a list of a form shows; the file keeps it beside the text.
std::string formValue(pugi::xml_node data) {
    if (const pugi::xml_node box = data.child("w:checkBox")) {
        // The present state wins over the default; a box with neither is shown unchecked.
        pugi::xml_node state = box.child("w:checked");
        if (!state) state = box.child("w:default");
        return state && isOn(state) ? "\u2612" : "\u2610";
    }
    if (const pugi::xml_node list = data.child("w:ddList")) {
        pugi::xml_node chosen = list.child("w:result");
        if (!chosen) chosen = list.child("w:default");
        // Entries count from 0: for 2 the loop passes two entries and returns the third. Without a
        // number the first entry is taken, and an index outside the list gives an empty text.
        std::int64_t index = measure(valueOf(chosen)).value_or(0);
        for (const pugi::xml_node entry : list.children("w:listEntry"))
            if (index-- == 0) return std::string(valueOf(entry));
    }
    return {};
}

void Run::addFieldMark(pugi::xml_node node) {
    FieldMarks& fields = *parameter_.fields;
    // A mark without its partner is skipped, so that it can't open or close a field in the wrong
    // place.
    if (!fields.isPaired(node)) return;
    const std::string_view type = valueOf(node, "w:fldCharType");
    if (type == "begin") {
        const auto flag = [&](const char* name) {
            // An absent attribute gives an empty number, which stays distinct from one that is
            // switched off.
            const std::string_view value = valueOf(node, name);
            return value.empty() ? Number() : Number(isOn(value));
        };
        // isInContents is asked before the push, so a field inside a table of contents inherits
        // that state from the fields around it.
        fields.open.push_back({.formValue = formValue(node.child("w:ffData")), .isContents = fields.isInContents()});
        if (fields.open.back().hasMarks())
            paragraph_.AddItem(OOXFieldBegin{flag("w:dirty"), flag("w:fldLock"), format_.latin()});
        return;
    }
    if (fields.open.empty()) return;
    if (type == "separate") {
        if (fields.open.back().hasMarks()) paragraph_.AddItem(OOXFieldSeparate{});
        fields.open.back().hasSeparator = true;
        // Text noted before the separator is no result, so the count starts afresh here.
        fields.open.back().hasResult = false;
        // The code is complete only at the separator, and so this is the first moment to tell a
        // table of contents. Runs that start from here on are formatted accordingly.
        fields.open.back().isContents |= FieldInstruction(fields.open.back().code).is("TOC");
        return;
    }
    const FieldMarks::OpenField field = std::move(fields.open.back());
    fields.open.pop_back();
    if (field.hasMarks()) {
        paragraph_.AddItem(OOXFieldEnd{});
    } else if (!field.hasSeparator || !field.hasResult) {
        // A field without marks has left its result in the paragraph as plain text. The form value
        // steps in if there was no separator or nothing but blanks behind it, as with a check box.
        paragraph_.AddItem(RtfChar{field.formValue, format_.latin()});
    }
}

// Codes come in pieces; the code of a lost field belongs to nothing.
void Run::addFieldCode(pugi::xml_node node) {
    FieldMarks& fields = *parameter_.fields;
    if (fields.open.empty() || fields.open.back().hasSeparator || !fields.open.back().hasMarks()) return;
    std::string text = textOf(node);
    // The code is kept twice: here for the test at the separator, and as an item of the paragraph.
    fields.open.back().code += text;
    // Pieces that follow each other directly grow into one item, even across runs. If something
    // stands between them, such as the end of a nested field, or a new paragraph has begun, a new
    // item starts.
    OOXFieldInsertText* last =
        paragraph_.Items.empty() ? nullptr : std::get_if<OOXFieldInsertText>(&paragraph_.Items.back());
    if (last) {
        last->Instruction.Text += text;
    } else {
        paragraph_.AddItem(OOXFieldInsertText{RtfChar{std::move(text), {}}});
    }
}

}  // namespace

void OOXRunReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node, const Shared<RtfCharProperty>& runs,
                         RtfParagraph& paragraph) {
    Run run(parameter, node, runs, paragraph);
    for (const pugi::xml_node part : contentOf(node, parameter.reading.options)) run.read(part);
    run.finish();
}

std::string runText(pugi::xml_node node) {
    std::string text = textOf(node);
    // Line ends in the markup become blanks even where blanks are preserved.
    std::ranges::replace_if(
        text, [](char letter) { return letter == '\n' || letter == '\r'; }, ' ');
    if (valueOf(node, "xml:space") == "preserve") return text;
    // With blanks marked as "_", "_a b_" becomes "a b", while "__" stays as it is.
    const std::string_view trimmed = trim(text);
    // Blanks alone divide words.
    return trimmed.empty() || trimmed.size() == text.size() ? text : std::string(trimmed);
}

}  // namespace folioport::document
