#include <algorithm>
#include <set>
#include <sstream>

#include <gtest/gtest.h>

#include "components/rtf/words/characterSets.h"
#include "components/rtf/words/fields.h"
#include "components/rtf/words/levelText.h"
#include "document/RecordPool.h"
#include "document/model/numberFormatNames.h"
#include "document/model/properties/borderForms.h"
#include "document/model/tables/highlights.h"

using namespace folioport;
using namespace folioport::rtf;
using namespace std::string_literals;

namespace {

struct State {
    Shared<RtfCharProperty> character;
    Shared<RtfParagraphProperty> paragraph;
    Shared<RtfRowProperty> row;
    RtfBorder border;

    // Reads words such as "\\b\\fs24".
    explicit State(std::string_view rtf) {
        while (!rtf.empty()) {
            const std::size_t end = std::min(rtf.find('\\', 1), rtf.size());
            const std::string_view token = rtf.substr(1, end - 1);
            const std::string_view name = token.substr(0, token.find_first_of("-0123456789"));
            const std::string number(token.substr(name.size()));
            const Word* word = findWord(name);
            const Number parameter = number.empty() ? Number() : Number(std::stoll(number));
            if (!word) {
                ADD_FAILURE() << name;
            } else if (!ParseCharPropertyWord(character, *word, parameter) && !setField(paragraph, *word, parameter) &&
                       !setField(row, *word, parameter)) {
                EXPECT_TRUE(ParseBorderWord(border, *word, parameter)) << name;
            }
            rtf.remove_prefix(end);
        }
    }

    std::string words() const {
        std::string rtf;
        appendWords(rtf, *character);
        appendWords(rtf, character->Shading, characterShadingFields);
        appendWords(rtf, *paragraph);
        appendWords(rtf, *row);
        appendWords(rtf, border);
        return rtf;
    }

    std::string attributes() const {
        std::string text;
        const auto append = [&text](std::string_view element, std::string_view name, std::string_view value) {
            text.append(element).append(" ").append(name).append("=").append(value).append(";");
        };
        forEachAttribute(*character, append);
        forEachAttribute(*paragraph, append);
        forEachAttribute(*row, append);
        return text;
    }
};

std::multiset<std::string> sortedEntries(std::string_view attributes) {
    std::multiset<std::string> entries;
    std::istringstream stream{std::string(attributes)};
    for (std::string entry; std::getline(stream, entry, ';');) entries.insert(entry);
    return entries;
}

}  // namespace

TEST(Words, SetFieldsAndAreWrittenBack) {
    struct Case {
        const char* read;
        const char* written;
        const char* attributes;
    };
    const Case cases[] = {
        {"\\b\\i5\\caps0", "\\b\\caps0\\i", "w:b w:val=true;w:caps w:val=false;w:i w:val=true;"},
        {"\\fs24\\fs", "\\fs24", "w:sz w:val=24;"},
        {"\\ltrch", "\\ltrch", ""},
        {"\\ltrch0", "\\rtlch", "w:rtl w:val=true;"},
        {"\\expnd4", "\\expndtw20", "w:spacing w:val=20;"},
        {"\\expndtw4\\nosectexpand", "", ""},
        {"\\uldb", "\\uldb", "w:u w:val=double;"},
        {"\\uldb\\uldb0", "", ""},
        {"\\ul\\ulnone", "", ""},
        {"\\super\\sub", "\\sub", "w:vertAlign w:val=subscript;"},
        {"\\super\\sub0", "\\super", "w:vertAlign w:val=superscript;"},
        {"\\up6\\dn4", "\\dn4", ""},
        {"\\super\\nosupersub", "", ""},
        {"\\v", "\\v", "w:vanish w:val=true;"},
        {"\\chcbpat3\\chbgcross", "\\chbgcross\\chcbpat3", ""},
        {"\\pnb\\pnuldash", "\\b\\uldash", "w:b w:val=true;w:u w:val=dash;"},
        {"\\qk10", "\\qk10", "w:jc w:val=mediumKashida;"},
        {"\\qr\\qk5", "\\qr", "w:jc w:val=right;"},
        {"\\keepn\\pagebb0", "\\keepn", "w:keepNext w:val=true;w:pageBreakBefore w:val=false;"},
        {"\\nosnaplinegrid", "\\nosnaplinegrid", "w:snapToGrid w:val=false;"},
        {"\\nosnaplinegrid0\\nowwrap", "\\nowwrap", "w:wordWrap w:val=false;w:snapToGrid w:val=true;"},
        {"\\aspalpha\\aspnum0\\nooverflow", "\\nooverflow",
         "w:autoSpaceDE w:val=true;w:autoSpaceDN w:val=false;w:overflowPunct w:val=false;"},
        {"\\li-720\\ls3\\ilvl1", "\\li-720\\ls3\\ilvl1", ""},
        {"\\trqc\\trhdr\\trftsWidth3\\trftsWidth5", "\\trhdr\\trqc\\trftsWidth3",
         "w:tblHeader w:val=true;w:jc w:val=center;"},
        {"\\brdrw15", "\\brdrs\\brdrw15", ""},
        {"\\brdrdb\\brdrw15\\brdrw", "\\brdrdb\\brdrw15", ""},
        {"\\brdrdashdotdot", "\\brdrdashdd", ""},
    };
    for (const Case& test : cases) {
        const State state(test.read);
        EXPECT_EQ(state.words(), test.written) << test.read;
        EXPECT_EQ(sortedEntries(state.attributes()), sortedEntries(test.attributes)) << test.read;
    }
}

TEST(Words, HaveAMeaningForEachRecord) {
    const Word* word = findWord("f");
    ASSERT_TRUE(word);
    EXPECT_EQ(word->table, Table::Character);
    EXPECT_EQ(word->id, "f"_word);
    RtfFont font;
    EXPECT_TRUE(setField(font, *word, 7));
    EXPECT_EQ(font.FontNumber, 7);

    word = findWord("fi");
    RtfListLevelProperty level;
    EXPECT_TRUE(setField(level, *word, -360));
    EXPECT_EQ(level.FirstIndent, -360);
    EXPECT_FALSE(setField(font, *word, 1));

    EXPECT_EQ(findWord("tsbrdrl")->table, Table::RowBorder);
    EXPECT_EQ(specialCharacters[findWord("~")->field].kind, RtfCharSpecial::FixedSpace);
    EXPECT_EQ(findWord("B"), nullptr);
    EXPECT_EQ(findWord(""), nullptr);
    EXPECT_EQ(findWord("chatn"), nullptr);
    for (std::size_t i = 0; i < specialCharacters.size(); ++i) EXPECT_EQ(specialCharacters[i].kind, i);
}

TEST(Words, CopyASharedRecordOnlyWhenTheyChangeIt) {
    Shared<RtfCharProperty> first;
    first.edit().Bold = 1;
    Shared<RtfCharProperty> second = first;
    ParseCharPropertyWord(second, *findWord("b"), {});
    EXPECT_EQ(first.identity(), second.identity());
    ParseCharPropertyWord(second, *findWord("b"), 0);
    EXPECT_EQ(first->Bold, 1);
    EXPECT_EQ(second->Bold, 0);
}

TEST(Words, LeadToTheSameRecordAgain) {
    RecordPool<RtfCharProperty> pool;
    Shared<RtfCharProperty> first = State("\\b\\cf3").character;
    Shared<RtfCharProperty> other = State("\\b\\cf4").character;
    Shared<RtfCharProperty> again = State("\\cf3\\b").character;
    for (Shared<RtfCharProperty>* record : {&first, &other, &again}) pool.unify(*record);
    EXPECT_EQ(first.identity(), again.identity());
    EXPECT_NE(first.identity(), other.identity());
    again.edit().Italic = 1;
    EXPECT_EQ(first->Italic, std::nullopt);
}

TEST(Words, AttributesLeadBackToTheirFields) {
    EXPECT_EQ(findAttribute<RtfCharProperty>("w:i")->member, &RtfCharProperty::Italic);
    EXPECT_EQ(findAttribute<RtfParagraphProperty>("w:spacing", "w:after")->member, &RtfParagraphProperty::SpaceAfter);
    EXPECT_EQ(findAttribute<RtfParagraphProperty>("w:spacing"), nullptr);
    EXPECT_EQ(findAttribute<RtfSectionProperty>("w:footnotePr/w:numFmt")->member, &RtfSectionProperty::FootnoteFormat);
    const auto* field = findAttribute<RtfParagraphProperty>("w:jc");
    EXPECT_EQ(codeOf(field->codes, "both"), RtfParagraphProperty::Justified);
    EXPECT_EQ(codeOf(field->codes, "start"), std::nullopt);
}

TEST(Words, BordersAndShadingsHaveTheirWordprocessingForms) {
    const auto form = [](RtfBorder border) {
        const BorderForm form = borderForm(border);
        return std::string(form.kind) + " " + std::to_string(form.size.value_or(-1)) + " " +
               std::to_string(form.space.value_or(-1)) + (form.shadow ? " shadow" : "");
    };
    EXPECT_EQ(form({}), " -1 -1");
    EXPECT_EQ(form({RtfBorder::Single, 15, 40, {}}), "single 6 2");
    EXPECT_EQ(form({{}, 1, {}, {}}), "single 2 -1");
    EXPECT_EQ(form({RtfBorder::Shadowed, 5000, {}, {}}), "single 96 -1 shadow");
    EXPECT_EQ(form({RtfBorder::Hairline, 20, {}, {}}), "single 2 -1");
    EXPECT_EQ(form({RtfBorder::NoLine, {}, {}, {}}), "nil -1 -1");
    EXPECT_EQ(borderKind("none"), RtfBorder::NoLine);
    EXPECT_EQ(borderKind("dotDash"), RtfBorder::DotDash);
    EXPECT_EQ(borderKind("apples"), std::nullopt);

    const std::pair<RtfShading, const char*> shadings[] = {
        {{{}, {}, {}, 3}, "clear"},   {{{}, 50, 1, 2}, "clear"},          {{{}, 1000, {}, {}}, "pct10"},
        {{5, 5000, {}, {}}, "pct50"}, {{5, {}, {}, {}}, "thinHorzCross"}, {{{}, 10000, {}, {}}, "solid"},
    };
    for (const auto& [shading, name] : shadings) EXPECT_EQ(shadingName(shading), name);
    for (const char* name : {"clear", "pct5", "pct12", "pct87", "solid", "diagStripe", "nil"}) {
        RtfShading shading;
        setShadingName(shading, name);
        EXPECT_TRUE(shading.isSet());
        EXPECT_EQ(shadingName(shading), name);
    }
}

TEST(Words, LevelTextsGoBothWays) {
    const std::pair<std::string, std::string> cases[] = {
        {"\x02\x00.;"s, "%1."},
        {"\x02\x00;;"s, "%1;"},
        {"\x05(\x00.\x01)"s, "(%1.%2)"},
        {"\x01\u2022;"s, "\u2022"},
        {"\x00;"s, ""},
        {"\x09\x03"s, "%4"},
        {"", ""},
    };
    for (const auto& [rtf, text] : cases) EXPECT_EQ(levelTextFromRtf(rtf), text);

    const LevelTextForm form = levelTextForRtf("(%1.%2)%%0");
    std::string pieces;
    for (const LevelTextPiece& piece : form.pieces)
        pieces += piece.level < 0 ? "'" + std::string(piece.text) + "'" : std::to_string(piece.level);
    EXPECT_EQ(pieces, "'('0'.'1')%%0'");
    EXPECT_EQ(form.length, 8);
    EXPECT_EQ(form.positions, (std::vector<int>{2, 4}));
}

TEST(Words, TablesAtTheEdges) {
    EXPECT_EQ(GetFormat("chicago"), NumberFormat::Chicago);
    EXPECT_EQ(GetFormat("bahtText"), NumberFormat::Decimal);
    EXPECT_EQ(GetFormatName(70), "chicago");
    EXPECT_EQ(GetFormatName(1000), "decimal");
    EXPECT_EQ(GetFormatName({}), "decimal");
    for (const NumberFormatName& entry : numberFormatNames)
        EXPECT_EQ(GetFormatName(Number(GetFormat(entry.name))), entry.name);

    EXPECT_EQ(CharsetToCodepage(204), 1251);
    EXPECT_EQ(CharsetToCodepage(2), 42);
    EXPECT_EQ(CharsetToCodepage(99), 0);

    EXPECT_EQ(HighlightName({130, 0, 0}), "darkRed");
    EXPECT_EQ(HighlightName({255, 255, 0}), "yellow");
    EXPECT_EQ(highlightColor("darkCyan"), RtfColor(0, 139, 139));
    EXPECT_EQ(highlightColor("none"), std::nullopt);
}
