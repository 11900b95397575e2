#include <algorithm>
#include <sstream>

#include <gtest/gtest.h>

#include "document/model/fields/FieldWalk.h"
#include "document/model/fields/instructionText.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

/// Notes what it is told: a link as "text->target", and a computed page number as "#" with its font size.
struct Notes final : FieldVisitor {
    void item(const ParagraphItem& item, const HyperlinkInstruction* link) override {
        const RtfChar* run = std::get_if<RtfChar>(&item);
        note(run ? run->Text : "bookmark", link);
    }
    bool showsStoredResult(const FieldInstruction& field, const HyperlinkInstruction* link,
                           const Shared<RtfCharProperty>& format) override {
        if (!field.is("PAGE") && !field.is("PAGEREF")) return true;
        note('#' + std::to_string(format->FontSize.value_or(0)), link);
        return false;
    }
    void endParagraph(const RtfParagraph&) override { text += "| "; }
    void table(const RtfTable&, const HyperlinkInstruction* link) override { note("table", link); }

    void note(const std::string& what, const HyperlinkInstruction* link) {
        text += what + (link ? "->" + link->address + link->anchor : "") + ' ';
    }
    std::string text;
};

RtfCharProperty sized(int size) { return {.FontSize = size}; }

/// Words divided by blanks. "{", "=" and "}" are the marks of a field, "'CODE" a piece of an instruction with "_" for
/// blanks, and "@" a bookmark.
RtfParagraph marked(const std::string& words) {
    RtfParagraph paragraph;
    std::istringstream stream(words);
    for (std::string word; stream >> word;) {
        std::ranges::replace(word, '_', ' ');
        switch (word[0]) {
            case '{': paragraph.Items.emplace_back(OOXFieldBegin{.Property = sized(10)}); break;
            case '=': paragraph.Items.emplace_back(OOXFieldSeparate()); break;
            case '}': paragraph.Items.emplace_back(OOXFieldEnd()); break;
            case '\'': paragraph.Items.emplace_back(OOXFieldInsertText{{word.substr(1)}}); break;
            case '@': paragraph.Items.emplace_back(RtfBookmarkStart{"name"}); break;
            default: paragraph.Items.emplace_back(RtfChar{word, sized(20)});
        }
    }
    return paragraph;
}

template <class... Blocks>
RtfParagraph whole(const std::string& instruction, Blocks... result) {
    auto field = std::make_unique<RtfField>();
    field->Instruction.emplace_back(marked(instruction));
    (field->Result.emplace_back(std::move(result)), ...);
    RtfParagraph paragraph;
    paragraph.Items.emplace_back(std::move(field));
    return paragraph;
}

std::string seen(const auto&... paragraphs) {
    Notes notes;
    FieldWalk walk(notes);
    (walk.walk(paragraphs), ...);
    return std::string(trim(notes.text));
}

}  // namespace

TEST(Fields, InstructionsAreTakenApart) {
    const FieldInstruction reference(R"( pageref _Toc1 \h \*roman \* MERGEFORMAT)");
    EXPECT_TRUE(reference.is("PAGEREF"));
    EXPECT_EQ(reference.valueOf('*'), "roman");
    EXPECT_EQ(reference.link()->anchor, "_Toc1");
    EXPECT_FALSE(FieldInstruction("REF _Toc1").link());
    EXPECT_TRUE(FieldInstruction(R"(PAGE\* Arabic)").is("PAGE"));

    const auto link = FieldInstruction(R"(HYPERLINK \o "a tip" \n "c:\\my file" \l top)").link();
    EXPECT_EQ(link->address + '|' + link->anchor + '|' + link->tip, R"(c:\my file|top|a tip)");
    for (const char* cutOff : {"", "\\", "HYPERLINK \\l", "HYPERLINK \""})
        EXPECT_TRUE(FieldInstruction(cutOff).link().value_or(HyperlinkInstruction()).leadsNowhere()) << cutOff;
}

TEST(Fields, MarksGiveResultsAndLinks) {
    const std::pair<const char*, const char*> cases[] = {
        {"a { 'HYPER 'LINK_x = b } c", "a b->x c"},
        {"{ 'HYPERLINK_x = a { 'PAGEREF_y_\\h = 7 @ } b }", "a->x #10->y bookmark->y b->x"},
        {"{ 'PAGE } { 'XE_word } a", "#10 a"},
        {"{ 'HYPERLINK_ { 'REF_r = x } 'y = a }", "a->xy"},
        {"{ 'IF_ { 'PAGE = 1 } @ = a }", "bookmark a"},
        {"{ 'HYPERLINK = a }", "a"},
        {"{ 'MACROBUTTON_Run_[Click_here] } { 'HYPERLINK_x = { 'GotoButton_\"a_b\"_up } }", "[Click here] up->x"},
        {"} = 'stray a { 'DATE = b = c } d", "a b c d"},
    };
    for (const auto& [words, expected] : cases) EXPECT_EQ(seen(marked(words)), expected) << words;
    EXPECT_EQ(seen(marked("{ 'HYPERLINK_"), marked("'x = a"), marked("b } c")), "a->x b->x c");
    EXPECT_EQ(seen(marked("{ 'HYPERLINK_" + std::string(10'000, 'x') + " = a }")), "a");  // too long for an address
}

TEST(Fields, BothFormsNest) {
    EXPECT_EQ(seen(whole("HYPERLINK_x", marked("a"), RtfTable(), marked("{ 'PAGE = 1 }")), marked("b")),
              "a->x | table->x #10->x b");
    EXPECT_EQ(seen(marked("{ 'HYPERLINK_x ="), whole("PAGE", marked("1 }")), whole("DATE", marked("a")), marked("} b")),
              "#20->x a->x b");
    EXPECT_EQ(seen(marked("{ 'HYPERLINK_"), whole("REF_r", marked("x")), marked("= a }")), "a->x");
    EXPECT_EQ(seen(whole("MACROBUTTON_Run_a", RtfParagraph()), whole("MACROBUTTON_Run_a", marked("b"))), "a b");
}

TEST(Fields, EquationCodesAreTypedInOneLine) {
    const std::pair<std::string, const char*> cases[] = {
        {R"(EQ \f(a+b,2))", "(a+b)/2"},
        {R"(eq \o\ac(○,7))", "○7"},
        {R"(EQ \* jc2 \* "Font:MS Mincho" \* hps10 \o\ad(\s\up 9(yomi),kanji))", "yomikanji"},
        {R"(EQ \r(3;x) + \i(0,1,x) \b\bc\[(a\,b))", "√(3&x) + ∫_0^1 x (a,b)"},
        {R"(EQ \a\al\co2(1,2,3,\x(4)) \)", R"(1, 2, 3, 4 \)"},
        {R"(EQ f(x) = \f(1,)", "f(x) = 1/"},
    };
    for (const auto& [code, expected] : cases) EXPECT_EQ(textInInstruction(code), expected) << code;

    std::string nested = "EQ ";
    for (int i = 0; i < 100'000; ++i) nested += "\\f(";
    textInInstruction(nested);  // returns
}

}  // namespace folioport::document
