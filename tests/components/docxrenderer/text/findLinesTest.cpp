#include <random>

#include <gtest/gtest.h>
#include <unicode/ubidi.h>
#include <unicode/unistr.h>

#include "tests/components/docxrenderer/text/TextPage.h"

namespace folioport::docxrenderer {
namespace {

struct Lines : testing::Test, TextPage {};

/// The characters from the left, as Unicode's rules lay them out; a bracket is named by its meaning or by its shape.
std::string laidOut(const char* text, UBiDiLevel direction, std::uint16_t naming) {
    const icu::UnicodeString logical = icu::UnicodeString::fromUTF8(text);
    UErrorCode status = U_ZERO_ERROR;
    const icu::LocalUBiDiPointer bidi(ubidi_open());
    ubidi_setPara(bidi.getAlias(), logical.getBuffer(), logical.length(), direction, nullptr, &status);
    std::u16string visual(logical.length(), u' ');
    ubidi_writeReordered(bidi.getAlias(), visual.data(), visual.size(), naming, &status);
    std::string bytes;
    return icu::UnicodeString(visual.data(), visual.size()).toUTF8String(bytes);
}

TEST_F(Lines, PlacesDecideAndNotTheOrderOfDrawing) {
    write(100, 120, "below");
    const std::string_view letters = "Helloworld";
    for (std::size_t i = letters.size(); i-- > 0;) write(100 + 5 * i + (i >= 5) * 2, 100 + i % 2, letters.substr(i, 1));
    ASSERT_EQ(text(), "Hello world|below");

    const Line line = lines()[0];
    EXPECT_EQ(line.segments[0].runs.size(), 1u);
    EXPECT_EQ(line.glyphs.size(), 10u);
    ASSERT_EQ(line.words.size(), 2u);
    EXPECT_NEAR(line.words[1].left, 127, 0.01);
    EXPECT_NEAR(line.right, 152, 0.01);
}

TEST_F(Lines, GapsBecomeBlanksAndTabs) {
    struct Case {
        const char *left, *right;
        double gap;
        const char* text;
    };
    for (const Case& c : {Case{"ab", "cd", 1.4, "abcd"},
                          {"ab", "cd", 1.6, "ab cd"},
                          {"ab", "cd", 10, "ab cd"},
                          {"ab", "cd", 11, "ab>cd"},
                          {" ab ", "cd ", -4, "ab cd"},
                          {"ab ", "cd", -4.8, "abcd"},
                          {"ab   ", "cd", 0, "ab>cd"},
                          {"中文", "日本", 4, "中文日本"},
                          {"中文", "日本", 6, "中文 日本"},
                          {"한국", "어", 3, "한국 어"},
                          {"2024", "年", 4, "2024年"},
                          {"2024 ", "年", -2, "2024 年"},
                          {"2024", "년", 2.5, "2024년"},
                          {"한국", "IT", 3.3, "한국 IT"},
                          {"Title ......", "7", 1, "Title:7"},
                          {"Title . . . . ", "7", 0, "Title:7"},
                          {"Title - - - - ", "7", 0, "Title:7"},
                          {"Title ------", "7", 1, "Title ------7"},
                          {"Wait....", "what", 3, "Wait.... what"},
                          {"Name", "........", 0, "Name........"}}) {
        TextPage sheet;
        sheet.write(sheet.write(100, 100, c.left) + c.gap, 100, c.right);
        sheet.write(100, 200, "   ");
        EXPECT_EQ(sheet.text(), c.text);
    }
}

TEST_F(Lines, LetterSpacingIsTakenOffBeforeBlanksAreFound) {
    double x = write(100, 100, "so") + 3;
    for (const char* word : {"TO", "SPACE", "IT"}) x = write(x + 4, 100, word, 3) + 3;
    write(x + 4, 100, "plain");
    write(100, 120, "1234", 3);
    write(100, 140, "abcdefghijklmnopqrstu", 3);
    ASSERT_EQ(text(), "so TO SPACE IT plain|1 2 3 4|a b c d e f g h i j k l m n o p q r s t u");

    const std::vector<docxrenderer::Run> runs = lines()[0].segments[0].runs;
    ASSERT_EQ(runs.size(), 3u);
    EXPECT_EQ(runs[1].text, "TO SPACE IT ");
    EXPECT_EQ(runs[1].format.spacing, 3);
    EXPECT_EQ(runs[2].format.spacing, 0);
}

TEST_F(Lines, WideBlanksAreNoTabsInAJustifiedLine) {
    write(100, 100, "a line of twenty let");
    for (const double y : {88, 112, 300}) {
        for (const double x : {100, 138, 175}) write(x + (y == 300) * 20, y, "wider");
    }
    EXPECT_EQ(text(), "wider wider wider|a line of twenty let|wider wider wider|wider>wider>wider");
}

TEST_F(Lines, ScriptsStayInTheLineOfTheirNeighbour) {
    write(writeSmall(write(100, 100, "x"), 96, "2") + 3, 100, "and");
    write(writeSmall(write(100, 112, "H"), 113.5, "2"), 112, "O");
    write(writeSmall(100, 120, "1") + 2, 124, "A note");
    writeSmall(write(100, 136, "S"), 136, "MALL");
    writeSmall(write(100, 160, "far") + 30, 156, "off");
    writeSmall(write(100, 200, "T"), 196, "ab");
    writeSmall(105, 202.5, "ij");
    writeSmall(write(100, 240, "U"), 236, "upper");
    writeSmall(105, 242.5, "lower");
    writeSmall(write(100, 260, "24"), 254.6, "th");
    EXPECT_EQ(text(), "x^2 and|H_2O|^1 A note|SMALL|off|far|T^ab_ij|U^upper_ lower|24^th");
    EXPECT_EQ(lines()[2].size, 10);
    EXPECT_NEAR(lines()[2].baseLine, 124, 0.01);
}

TEST_F(Lines, SmallLabelsShareTheLineOfTheirValues) {
    const auto writeIn = [&](double size, double x, double y, const char* text) {
        state.font.size = size;
        return write(x, y, text);
    };
    for (const double y : {100, 112}) {
        writeIn(8, 100, y - 2.2, "Town");
        writeIn(10, 200, y, "Leeds");
    }
    for (const double y : {200, 212}) {
        writeIn(7, writeIn(10, 100, y, "K"), y + 2.5, "3");
        writeIn(10, 200, y, "13");
    }
    EXPECT_EQ(text(), "Town>Leeds|Town>Leeds|K_3>13|K_3>13");
}

TEST_F(Lines, RunsThatPrintOverEachOtherDoNotMix) {
    write(100, 100, "the first text");
    write(112, 100.5, "another one");
    write(write(100, 120, "a") + 5, 120, "c");
    write(105, 120, "b");
    EXPECT_EQ(text(), "the first text|another one|abc");
}

TEST_F(Lines, ALargeWordOverTheEndOfALineStaysWhole) {
    const double end = write(100, 100, "of the year");
    state.font.size = 48;
    write(end - 20, 100, "Draft");
    EXPECT_EQ(text(), "of the year|Draft");
}

TEST_F(Lines, AWatermarkOverARowIsALineOfItsOwn) {
    write(50, 100, "one");
    write(110, 100, "7");
    write(170, 100, "two");
    state.font.size = 48;
    write(90, 100, "Draft");
    EXPECT_EQ(text(), "one>7>two|Draft");
}

TEST_F(Lines, WhatLiesAcrossLettersIsNoScriptOfThem) {
    write(100, 100, "a line of text under a stamp");
    write(100, 200, "A ------> B");
    writeSmall(112, 195.2, "24 hours");
    state.font.size = 18;
    write(144, 103, "seen");
    EXPECT_EQ(text(), "a line of text under a stamp|seen|24 hours|A ------> B");
}

TEST_F(Lines, AFractionKeepsItsRoom) {
    write(106, 92, "1");
    write(write(100, 100, "8") + 8, 100, "= 8");
    write(106, 108, "5");
    ASSERT_EQ(text(), "1|8 = 8|5");
    const std::vector<docxrenderer::Run> runs = lines()[1].segments[0].runs;
    ASSERT_EQ(runs.size(), 3u);
    EXPECT_EQ(runs[1].text, " ");
    EXPECT_NEAR(runs[1].format.spacing, 8 - 2.5, 0.01);
}

TEST_F(Lines, RightToLeftTextComesInLogicalOrder) {
    // From the left, with brackets that are named by their shape and by their meaning.
    for (const char* visual :
         {"\u05D5\u05D4 (\u05D3\u05D2) 123 \u05D1\u05D0", "\u05D5\u05D4 )\u05D3\u05D2( 123 \u05D1\u05D0"}) {
        TextPage sheet;
        sheet.write(sheet.write(100, 100, "\u05D6") + 30, 100, visual);
        EXPECT_EQ(sheet.text(), "\u05D0\u05D1 123 (\u05D2\u05D3) \u05D4\u05D5>\u05D6");
        const Line line = sheet.lines()[0];
        EXPECT_TRUE(line.rightToLeft);
        EXPECT_TRUE(line.segments[0].runs[0].format.rightToLeft);
        EXPECT_FALSE(line.segments[0].runs[1].format.rightToLeft);
    }
    for (const char* visual : {"\u00BB.\u05D3\u05D2", "\u00AB.\u05D3\u05D2"}) {
        TextPage sheet;
        sheet.write(100, 100, visual);
        EXPECT_EQ(sheet.text(), "\u05D2\u05D3.\u00BB");
    }
    write(100, 100, "say (\u0645\uFEFC\u0633) twice");
    EXPECT_EQ(text(), "say (\u0633\u0644\u0627\u0645) twice");
    EXPECT_FALSE(lines()[0].rightToLeft);
}

TEST_F(Lines, AreReadFromTheSideWhereTheyWereBegun) {
    struct Case {
        UBiDiLevel direction;
        const char *text, *next;
    };
    for (const auto& [direction, text, next] : {
             Case{UBIDI_RTL, "עם Windows 10 ועם Office (SP1), מאז 2019, Acme [ראו 7]",
                  "שורה שנייה ארוכה יותר מן הראשונה כולה"},
             {UBIDI_RTL, "ב-18.03.2025: $1,200.50 או 4,500 ₪, כלומר 3.5%-4%, ל-16GB", "שורה שנייה"},
             {UBIDI_RTL, "السعر 1,200.50$ أو 3.5% (الهاتف 555-0123)", "السطر الثاني"},
             {UBIDI_RTL, "אתר Open Source Initiative Europe.", "Open Source Initiative Europe"},
             {UBIDI_RTL, "Windows ועוד macOS", "שורה שנייה בעברית"},
             {UBIDI_RTL, "עם USB 10% ועוד", "שורה שנייה"},
             {UBIDI_RTL, "31/12/2026 - 01/01/2025", "שורה שנייה בעברית"},
             {UBIDI_RTL, "1234567].", "שורה שנייה בעברית"},
             {UBIDI_LTR, "He said: שלום (עולם)", "and went on his way"},
             {UBIDI_LTR, "See ספר ישן מאוד.", "ספר ישן"},
         }) {
        for (const std::uint16_t naming : {0, UBIDI_DO_MIRRORING}) {
            TextPage sheet;
            sheet.write(100, 100, laidOut(text, direction, naming));
            sheet.write(100, 112, laidOut(next, direction, naming));
            EXPECT_EQ(sheet.text(), std::string(text) + "|" + next);
            EXPECT_EQ(sheet.lines()[0].rightToLeft, direction == UBIDI_RTL) << text;
        }
    }
}

TEST_F(Lines, OnALatinPageTheOrderOfDrawingAndTheEdgesTellWhereALineBegins) {
    struct Piece {
        double x;
        const char* visual;
    };
    const Piece firstWord{135, "macOS"}, endsRight{165, "םולש הז"}, beginsLeft{100, "םולש הז"}, lastWord{140, "macOS"};
    const Piece shorter{100, "in Latin letters"}, longer{100, "a line of Latin text"}, indented{120, "further right"};
    struct Case {
        Piece above, drawnFirst, drawnNext;
        const char* text;
    };
    for (const auto& [above, drawnFirst, drawnNext, text] : {
             Case{shorter, endsRight, firstWord, "זה שלום macOS"},
             {shorter, firstWord, endsRight, "macOS זה שלום"},
             {longer, firstWord, endsRight, "זה שלום macOS"},
             {longer, beginsLeft, lastWord, "זה שלום macOS"},
             {indented, beginsLeft, lastWord, "macOS זה שלום"},
         }) {
        TextPage sheet;
        double y = 88;
        for (const Piece& piece : {above, drawnFirst, drawnNext}) {
            sheet.write(piece.x, y, piece.visual);
            y = 100;
        }
        EXPECT_EQ(sheet.text(), std::string(above.visual) + "|" + text);
    }
}

TEST_F(Lines, VerticalLinesAreReadFromTheRightAndTurnedOnesInTheirOwnDirection) {
    for (int i = 0; i < 3; ++i) write(300, 100 + 10 * i, std::string_view("四五六").substr(3 * i, 3));
    for (int i = 0; i < 3; ++i) write(315, 100 + 10 * i, std::string_view("一二三").substr(3 * i, 3));
    write(100, 400, "中文");
    write(100, 412, "字");
    write(100, 424, "日本");
    state.transform = graphics::Matrix::rotation(-std::numbers::pi / 2);
    write(-300, 62, "second");
    write(-300, 50, "goes up");
    ASSERT_EQ(text(), "中文|字|日本|一二三|四五六|goes up|second");

    const Line vertical = lines()[3], turned = lines()[5];
    EXPECT_EQ(vertical.kind, Line::vertical);
    EXPECT_NEAR(vertical.box.x, 315, 0.01);
    EXPECT_NEAR(vertical.box.height, 30, 0.01);
    EXPECT_EQ(turned.angle, 270);
    EXPECT_NEAR(turned.box.x, 42, 0.01);
    EXPECT_NEAR(turned.box.bottom(), 300, 0.01);
}

TEST_F(Lines, TheSkewLinesOfAScanAreLevel) {
    write(100, 130, "level");
    state.transform = graphics::Matrix::rotation(graphics::radiansPerDegree);
    write(100, 100, "a long line that sinks by more than a line may");
    ASSERT_EQ(text(), "a long line that sinks by more than a line may|level");
    EXPECT_EQ(lines()[0].kind, Line::level);
    EXPECT_NEAR(lines()[0].baseLine, 103.7, 0.1);
}

TEST_F(Lines, GlyphsAtRandomPlacesAreEachInOneLine) {
    const char* const texts[] = {"a", "b", "7", ".", "\u05D0", "(", "中", "´", "\u0301"};
    std::mt19937 random;
    for (int i = 0; i < 200'000; ++i) {
        state.font.size = 4 + random() % 12;
        write(random() % 60'000 / 100.0, random() % 80'000 / 100.0, texts[random() % std::size(texts)]);
    }
    GlyphNumbers found;
    for (const Line& line : lines()) found.insert(found.end(), line.glyphs.begin(), line.glyphs.end());
    std::ranges::sort(found);
    EXPECT_GT(found.size(), 100'000u) << "only accents and doubles go";
    EXPECT_EQ(found.size(), page.glyphs.size());
    EXPECT_EQ(std::ranges::adjacent_find(found), found.end());
}

}  // namespace
}  // namespace folioport::docxrenderer
