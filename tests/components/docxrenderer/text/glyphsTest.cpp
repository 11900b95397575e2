#include <gtest/gtest.h>

#include "components/docxrenderer/text/glyphs/alignRecognizedWords.h"
#include "components/docxrenderer/text/glyphs/decorateGlyphs.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/text/glyphs/linkGlyphs.h"
#include "graphics/fonts/shapeText.h"
#include "tests/components/docxrenderer/text/TextPage.h"
#include "tests/graphics/fontfiles/MadeFont.h"

namespace folioport::docxrenderer {
namespace {

struct Glyphs : testing::Test, TextPage {
    const Look& lookOfLine(std::size_t line) { return page.looks[lines().at(line).segments[0].runs[0].format.look]; }

    std::string textWhere(auto&& holds) {
        std::string found;
        for (const PageGlyph& glyph : page.glyphs) found += holds(glyph) ? page.textOf(glyph) : "";
        return found;
    }
};

TEST_F(Glyphs, BecomeLettersOrElseArt) {
    struct Case {
        const char *font, *drawn, *text;
        std::size_t withoutText;
    };
    for (const Case& c : {Case{"Arial", "o\uFB03ce", "office", 0},
                          {"Arial", "a\u00A0b\tc\u00AD", "a b c-", 0},
                          {"Arial", "\uFFFD\x01\x0B\uFFFF\xFF\uF0B7x", "x", 6},
                          {"Symbol",
                           "\uF0B7\uF061"
                           "1",
                           "•α1", 0},
                          {"Wingdings", "\uF0FC\uF0FF", "✓", 1},
                          {"OpenSymbol", "\uF0B7\uF0A7\uF0FC+", "•▪✓+", 0}}) {
        TextPage sheet;
        sheet.state.font.name = c.font;
        sheet.write(100, 100, c.drawn);
        EXPECT_EQ(sheet.text(), c.text);
        EXPECT_EQ(sheet.withoutText, c.withoutText) << c.text;
    }
    paint = GlyphRun::invisible;
    write(100, 100, "\uFFFD");
    EXPECT_EQ(withoutText, 0u);
}

TEST_F(Glyphs, ThoseOfAClusterAreOne) {
    const Glyph glyphs[] = {{1, 14, 20, 2, 1, 0, 2}, {2, 10, 20, 4}, {3, 30, 19, 0}, {4, 16, 20, 2, 1, 2, 1}};
    collector.add(page, {.text = "abc", .glyphs = glyphs}, state, shown, 0);
    EXPECT_EQ(text(), "abc");
    EXPECT_NEAR(page.glyphs[0].advance * graphics::millimetresPerPoint, 6, 0.01);

    const Glyph raisedMarkFirst[] = {{1, 17, 17, 0, 1, 0, 2}, {2, 18, 20, 3}};
    collector.add(page, {.text = "de", .glyphs = raisedMarkFirst}, state, shown, 0);
    EXPECT_EQ(text(), "abcde");
}

TEST_F(Glyphs, HaveNoEndlessText) {
    std::string blessings;
    for (int i = 0; i < 300; ++i) blessings += "\uFDFA";  // of 18 letters each
    const std::vector<Glyph> glyphs(1000, {0, 20, 20, 1, 1, 0, std::uint16_t(blessings.size())});
    collector.add(page, {.text = blessings, .glyphs = glyphs}, state, shown, 0);
    EXPECT_GT(page.text.size(), 8'000'000);
    EXPECT_LT(page.text.size(), 8'500'000);
}

TEST_F(Glyphs, WidthsThatDoNotFitTheirPlacesAreTakenFromTheFont) {
    const auto shaped = graphics::shapeText(graphics::findFont("Arial", false, false), 10, "Wide ill");
    for (const float advance : {0.0f, 3.5f}) {
        TextPage sheet;
        graphics::ShapedRun run = shaped.at(0);
        for (Glyph& glyph : run.glyphs) glyph.y = 20, glyph.advance = advance;
        sheet.collector.add(sheet.page, run.view(), state, shown, 0);
        EXPECT_EQ(sheet.text(), "Wide ill");
    }
}

TEST_F(Glyphs, WhatCannotBeSeenDoesNotComeBack) {
    write(100, 100, "keep secret this");
    write(100, 120, "scanned");
    page.marks.push_back({.box = {124, 92, 32, 10}, .order = ++order, .hidesBox = true});
    page.marks.push_back({.box = {90, 110, 100, 20}, .order = ++order, .hidesBox = true, .isPicture = true});
    page.marks.push_back({.box = {90, 130, 100, 20}, .order = ++order, .hidesBox = true});
    write(100, 140, "later");
    write(NAN, 150, "nowhere");
    shown = {100, 0, 900, 800};
    write(90, 160, "clipped");
    write(585, 180, "outside");
    EXPECT_EQ(text(), "keep>this|scanned|later|ipped|out");
}

TEST_F(Glyphs, AMarkBehindTheEdgeIsSeenWithItsLetter) {
    constexpr float millimetres = graphics::millimetresPerPoint;
    const std::string syllable = "\u0E01\u0E34";
    const std::vector<Glyph> glyphs{{0, 95 * millimetres, 100 * millimetres, 5 * millimetres, 1, 0, 3},
                                    {0, 101 * millimetres, 100 * millimetres, 0, 1, 3, 3}};
    collector.add(page, {.text = syllable, .glyphs = glyphs, .paint = paint}, state, {0, 0, 100, 800}, ++order);
    EXPECT_EQ(text(), syllable);
}

TEST_F(Glyphs, AWordThatIsCutOffAtTheNextCellOfASpreadsheetEndsThere) {
    constexpr double cell = 128;
    const graphics::Box before{0, 0, cell, 800}, behind{cell, 0, 400, 800};
    const auto writeIn = [&](const graphics::Box& box, double x, double y, std::string_view text) {
        shown = box;
        write(x, y, text);
    };
    writeIn(before, 100, 100, "Accounts");
    writeIn(behind, cell + 2, 100, "12");
    writeIn(before, cell - 12, 120, "12");
    writeIn(behind, cell - 8, 120, "Accounts");
    // One word in two colours, as over a bar that shows how far something is.
    for (const graphics::Box& box : {before, behind}) writeIn(box, 111, 140, "halfway");
    EXPECT_EQ(text(), "Accoun 12|12 ccounts|halfway");
}

TEST_F(Glyphs, TheSameTextAgainIsOneAndBoldWhenItIsShiftedInTheSameColour) {
    for (const double shift : {0.0, 0.2}) write(100 + shift, 100, "Hello");
    for (int i = 0; i < 2; ++i) write(100, 120, "again");
    write(100.5, 140.5, "shadow");
    state.brush.color1 = 0xFF;
    write(100, 140, "shadow");
    write(100, 160, "seen");
    paint = GlyphRun::invisible;
    write(100.2, 160, "seen");
    // A caption of the page, and of its button.
    paint = GlyphRun::fill;
    for (const double shift : {0.0, 2.5}) write(100 + shift, 180 + shift / 5, "Submit");
    write(100, 200, "......");
    ASSERT_EQ(text(), "Hello|again|shadow|seen|Submit|......");
    for (std::size_t line = 0; line < 4; ++line) EXPECT_EQ(lookOfLine(line).bold, line == 0);
    EXPECT_EQ(lookOfLine(2).color.red, 0xFF);
    EXPECT_EQ(lookOfLine(3).sight, Look::seen);
}

TEST_F(Glyphs, RecognizedWordsTakeTheirRoomInThePicture) {
    paint = GlyphRun::invisible;
    const auto recognize = [&](double y, double blank, std::initializer_list<std::string_view> words) {
        double x = 100;
        for (const std::string_view word : words) {
            const double depth = word.find_first_of("gp") == word.npos ? 0 : 2.4;
            x += 0.8 * (write(x, y + depth, word) - x) + blank;
            write(x - blank, y + depth, " ");
        }
    };
    recognize(100, 1, {"It", "was", "a", "great", "pleasure", "that", "we", "greet"});
    recognize(120, 0, {"到", "2015", "年", "共有", "7,", "013", "家"});
    double x = 20;
    std::string askew;
    for (int i = 0; i < 9; ++i, askew += " seen largely") {
        x = writeSmall(x, 190 - x / 25, "seen") + 3;
        x = write(x, 190 - x / 25, "largely") + 3;
    }
    writeSmall(x - 3, 187.9 - x / 25, "1");
    x = write(20, 220, "gas of CO");
    x = writeSmall(x, 221.5, "2");
    writeSmall(write(x, 220, " lately in ") + 3, 221.5, "7");
    alignRecognizedWords(page);
    EXPECT_EQ(text(), "It was a great pleasure that we greet|到2015年共有7,013家|" + askew.substr(1) +
                          "^1|gas of CO_2 lately in 7");
}

TEST_F(Glyphs, AccentsJoinTheLettersUnderThem) {
    write(100, 97.5, "´");
    write(100, 100, "Ecole naıve a^b `c");
    write(140, 100, "¨");
    write(105, 100, "\u0327");
    EXPECT_EQ(text(), "Éçole naïve a^b `c");
}

TEST_F(Glyphs, SyllabicSignsJoinWhatWasDrawnBeforeThem) {
    write(100, 100, "ह");
    write(105, 100, "ा");
    write(107.5, 100, "ँ");  // it reaches over the next letter
    write(110, 100, "न");
    write(115, 100, "ที่ดี");
    EXPECT_EQ(text(), "हाँनที่ดี");
}

TEST_F(Glyphs, PointsAndJoinersGoWithTheirLettersInBothOrdersOfDrawing) {
    struct Case {
        std::vector<std::pair<double, const char*>> drawn;
        const char* text;
    };
    for (const auto& [drawn, text] : {Case{{{100, "ع"}, {105, "ف"}, {110, "د"}, {114, "ُ"}, {115, "ي"}}, "يُدفع"},
                                      {{{115, "ي"}, {114, "ُ"}, {110, "د"}, {105, "ف"}, {100, "ع"}}, "يُدفع"},
                                      {{{100, "ا"}, {105, "ه"}, {110.1, "\u200C"}, {110, "غ"}}, "غ\u200Cها"}}) {
        TextPage sheet;
        for (const auto& [x, letter] : drawn) sheet.write(x, 100, letter);
        EXPECT_EQ(sheet.text(), text);
    }
}

TEST_F(Glyphs, TheSecondLetterOfALigatureMayTakeNoRoom) {
    write(100, 100, "س");
    letterEm = 0;
    write(105.1, 100, "أ");
    letterEm = 0.5;
    write(105, 100, "ل");
    write(110, 100, "ا");
    EXPECT_EQ(text(), "الأس");
}

TEST_F(Glyphs, SizesFollowTheTransformWithinWhatADocumentHolds) {
    for (const auto& [scale, size] : {std::pair{2.0, 20.0}, {0.001, 1.0}, {500.0, 1638.0}}) {
        TextPage sheet;
        sheet.state.transform = graphics::Matrix::scaling(scale, scale).then(graphics::Matrix::translation(0, 100));
        sheet.write(0, 0, "a");
        EXPECT_EQ(sheet.page.looks.at(0).size, size);
    }
}

TEST_F(Glyphs, APageTurnsWithMostOfThem) {
    write(100, 100, "head");
    EXPECT_EQ(uprightTurn(page), 0);
    state.transform = graphics::Matrix::rotation(std::numbers::pi / 2);
    write(100, -300, "sideways");
    ASSERT_EQ(uprightTurn(page), 270);
    transformGlyphs(page,
                    graphics::Matrix::rotation(1.5 * std::numbers::pi).then(graphics::Matrix::translation(0, 600)));
    EXPECT_EQ(text(), "sideways|head");
    EXPECT_EQ(lines()[1].angle, 270);
}

TEST_F(Glyphs, FamiliesAreThoseThatWordProcessorsKnow) {
    FamilyNames names;
    for (const auto& [name, family] : {std::pair{"TimesNewRoman", "Times New Roman"},
                                       {"MalgunGothic", "Malgun Gothic"},
                                       {"SegoeUI-Semilight", "Segoe UI"},
                                       {"CMR10", "Times New Roman"},
                                       {"CMTT8", "Courier New"},
                                       {"", "Arial"}}) {
        EXPECT_EQ(names.of(name, nullptr).name, family);
    }
    for (const char* family : {"Arial", "Times New Roman", "Courier New"})
        EXPECT_EQ(names.of("F1", graphics::findFont(family, false, false).file.get()).name, family);
    // In some subsets other letters stand at the codes: here an "S" at "T", and at "i" one as wide as that at "m".
    using graphics::words;
    std::vector<int> manyPoints(48);
    for (int i = 0; i < 48; ++i) manyPoints[i] = i % 2 ? 10 : -10;
    std::string codes = words({0, 1, 3, 1, 0, 12, 6, 10 + 2 * 58, 0, 'A', 58});
    for (char letter = 'A'; letter <= 'z'; ++letter) codes += words({letter == 'T' ? 1 : letter == 'x' ? 3 : 2});
    graphics::MadeFont subset = graphics::MadeFont::of(
        {graphics::triangle(9), words({1, 0, 0, 9, 9, 23, 0}) + std::string(24, '\1') + words(manyPoints),
         graphics::triangle(9), graphics::triangle(9)});
    subset.tables["cmap"] = codes;
    subset.tables["hhea"] = words({1, 0}, graphics::sfnt::hheaMetricCount) + words({4});
    subset.tables["hmtx"] = words({500, 0, 500, 0, 500, 0, 600, 0});
    const std::string bytes = subset.bytes();
    EXPECT_EQ(names.of("F2", std::make_shared<FontFile>(FontFile{.bytes = bytes}).get()).name, "Arial");
    // The letters of a rounded face have as many points as those with serifs.
    const graphics::Font serif = graphics::findFont("Times New Roman", false, false);
    EXPECT_EQ(names.of("HelveticaRoundedLTStd-BdCn", serif.file.get()).name, "Arial");
}

TEST_F(Glyphs, RulesThatStartAndEndWithThemUnderlineOrStrikeOut) {
    write(100, 100, "one two three");
    write(100, 120, "left");
    write(200, 120, "right");
    const graphics::Box rules[] = {
        {100, 101, 15, 0.5}, {140, 97, 25, 0.5}, {100, 103, 200, 0.5}, {120, 105, 15, 0.5}, {100, 121, 125, 0.5}};
    for (const graphics::Box& rule : rules) page.marks.push_back({.box = rule, .kind = Mark::levelRule});
    // The edges of a field.
    write(100, 200, "box");
    page.marks.push_back({.box = {100, 201, 15, 0.5}, .kind = Mark::levelRule});
    for (const double x : {100, 115}) page.marks.push_back({.box = {x, 188, 0.5, 13}, .kind = Mark::uprightRule});
    write(100, 220, "bar");
    page.marks.push_back({.box = {98, 210, 19, 13}, .kind = Mark::levelRule});
    decorateGlyphs(page);
    for (std::size_t i = 0; i < page.marks.size(); ++i)
        EXPECT_EQ(page.marks[i].use, i < 2 ? Mark::taken : Mark::art) << i;
    EXPECT_EQ(textWhere(std::mem_fn(&PageGlyph::underlined)), "one");
    EXPECT_EQ(textWhere(std::mem_fn(&PageGlyph::struckOut)), "three");
    EXPECT_EQ(lines()[0].segments[0].runs[1].text, " two ");
}

TEST_F(Glyphs, OnlyHarmlessLinksAreKept) {
    write(100, 100, "abcdef");
    double x = 95;
    for (const char* target : {"javascript:x", "HTTPS://a", "file:///etc", "#top", "HTTPS://a", "a.exe"})
        page.links.push_back({target, {x += 5, 90, 6, 12}});
    linkGlyphs(page);
    ASSERT_EQ(textWhere([](const PageGlyph& glyph) { return glyph.link != PageGlyph::noLink; }), "bde");
    EXPECT_EQ(page.links[page.glyphs[3].link].target, "#top");
    EXPECT_EQ(page.glyphs[1].link, page.glyphs[4].link);
}

}  // namespace
}  // namespace folioport::docxrenderer
