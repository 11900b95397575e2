#include <algorithm>
#include <future>
#include <set>

#include <gtest/gtest.h>

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/shapeText.h"
#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

constexpr std::string_view manyScripts =
    "Word, مَرْحَبًا بالعالم 12 हिन्दी क्षि। 한국어 தமிழ் ไทย Ωж ✓ "
    "👍🏽";

std::vector<ShapedRun> shaped(std::string_view family, std::string_view text, Direction direction = {},
                              ShapingOptions options = {}) {
    return shapeText(findFont(family, false, false), 10, text, direction, options);
}

std::vector<std::uint32_t> idsOf(std::span<const ShapedRun> runs) {
    std::vector<std::uint32_t> ids;
    for (const ShapedRun& run : runs) {
        for (const Glyph& glyph : run.glyphs) ids.push_back(glyph.id);
    }
    return ids;
}

// The text as its glyphs carry it, in reading order.
std::string carriedText(std::span<const ShapedRun> runs) {
    std::string text;
    for (ShapedRun run : runs) {
        std::ranges::sort(run.glyphs, {}, &Glyph::textStart);
        for (const Glyph& glyph : run.glyphs) text += run.text.substr(glyph.textStart, glyph.textLength);
    }
    return text;
}

std::string fromLeftToRight(std::vector<ShapedRun> runs) {
    std::ranges::sort(runs, {}, &ShapedRun::left);
    std::string text;
    for (const ShapedRun& run : runs) {
        EXPECT_TRUE(std::ranges::is_sorted(run.glyphs, {}, &Glyph::x));
        EXPECT_NEAR(run.glyphs.front().x, run.left, 0.001);
        for (const Glyph& glyph : run.glyphs) text += run.text.substr(glyph.textStart, glyph.textLength);
    }
    return text;
}

TEST(shapeText, MeasuresInMillimetres) {
    const auto runs = shaped("Arial", "Hello");
    ASSERT_EQ(runs.size(), 1u);
    EXPECT_NEAR(widthOf(runs), 8.04, 0.005);
    EXPECT_NEAR(runs[0].glyphs.back().x + runs[0].glyphs.back().advance, 8.04, 0.005);
    EXPECT_TRUE(shaped("Arial", "").empty());
}

TEST(shapeText, KernsAndJoinsOnlyWhenAsked) {
    const double plain = widthOf(shaped("Calibri", "AVAV"));
    EXPECT_LT(widthOf(shaped("Calibri", "AVAV", {}, {.kerning = true})), plain - 0.2);
    EXPECT_NEAR(widthOf(shaped("Calibri", "AVAV", {}, {.ligatures = true})), plain, 0.001);

    EXPECT_EQ(idsOf(shaped("Calibri", "fine", {}, {.kerning = true})), idsOf(shaped("Calibri", "fine")));
    const auto joined = shaped("Calibri", "fine", {}, {.ligatures = true});
    ASSERT_EQ(joined[0].glyphs.size(), 3u);
    EXPECT_EQ(joined[0].glyphs[0].textLength, 2);
}

TEST(shapeText, FindsAFaceForEachScriptAndAGlyphForEachByte) {
    for (const Direction direction : {Direction::leftToRight, Direction::rightToLeft}) {
        const auto runs = shaped("Arial", manyScripts, direction);
        EXPECT_EQ(std::ranges::count(idsOf(runs), 0u), 0);
        EXPECT_EQ(carriedText(runs), manyScripts);
        for (const std::string_view word : {"مَرْحَبًا", "क्षि।", "한국어", "தமிழ்"}) {
            EXPECT_EQ(std::ranges::count(runs, word, &ShapedRun::text), 1) << word;
        }
    }
}

TEST(shapeText, JoinsArabicAndLetsALetterCarryItsMarks) {
    const auto ids = idsOf(shaped("Arial", "ببب"));
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 3u);

    const auto glyphs = shaped("Arial", "بَ").at(0).glyphs;
    ASSERT_EQ(glyphs.size(), 2u);
    EXPECT_TRUE(glyphs[0].advance > 0 && glyphs[0].textLength == 4 && glyphs[1].textLength == 0);
}

TEST(shapeText, DrawsDigitsAsInPersian) {
    const auto run = shaped("Noto Naskh Arabic", "۴").at(0);
    EXPECT_EQ(run.glyphs[0].id, Face::of(*run.font).glyphOf(U'۴'));
}

TEST(shapeText, LetsWordsAndNumbersGoTheirOwnWay) {
    EXPECT_EQ(fromLeftToRight(shaped("Arial", "a \u05D0\u05D1 1.5% \u05D2, b 2")), "a \u05D2 1.5% \u05D1\u05D0, b 2");
    EXPECT_EQ(fromLeftToRight(shaped("Arial", "\u05D0\u05D1 a b 12!", Direction::rightToLeft)), "!a b 12 \u05D1\u05D0");
    EXPECT_EQ(fromLeftToRight(shaped("Arial", "\u05D0 (\u05D1) a")), ")\u05D1( \u05D0 a");
    EXPECT_EQ(fromLeftToRight(shaped("Arial", "\u05D0 (a) 1", Direction::rightToLeft)), "1 )a( \u05D0");
    EXPECT_EQ(idsOf(shaped("Arial", "(", Direction::rightToLeft)), idsOf(shaped("Arial", ")")));
}

TEST(shapeText, TakesAClusterWholeFromAnotherFaceInTheSameStyle) {
    const Font font = findFont("Cambria", true, false);
    const auto runs = shapeText(font, 10, "xa\u0363가");
    ASSERT_EQ(runs.size(), 3u);
    EXPECT_EQ(runs[1].text, "a\u0363");
    for (const ShapedRun& run : {runs[1], runs[2]}) {
        EXPECT_TRUE(Face::of(*run.font).style().bold && !run.embolden) << run.text;
    }
}

TEST(shapeText, ChoosesTheFaceOfWhatTheFontLacks) {
    using enum Ideographs;
    const struct {
        const char *family, *text, *face;
        Ideographs ofLanguage = simplified;
    } cases[] = {
        {"SimSun", "骨", "Noto Serif CJK SC", japanese},
        {"宋体", "25℃ 骨", "Noto Serif CJK SC"},
        {"微软雅黑", "骨", "Noto Sans CJK SC"},
        {"PMingLiU", "骨", "Noto Serif CJK TC"},
        {"MS Mincho", "骨", "Noto Serif CJK JP"},
        {"MS Gothic", "骨", "Noto Sans Mono CJK JP"},
        {"Batang", "骨", "Noto Serif CJK KR"},
        {"Malgun Gothic", "骨", "Noto Sans CJK KR"},
        {"Arial", "骨", "Noto Sans CJK SC"},
        {"Arial", "骨", "Noto Sans CJK TC", traditional},
        {"Times New Roman", "の骨", "Noto Serif CJK JP"},
        {"Times New Roman", "가 骨", "Noto Serif CJK KR", japanese},
        {"Arial", "🚀", "Symbola"},
        {"Arial", "1\uFE0F\u20E3", "Noto Sans Symbols2"},
        {"WenQuanYi Micro Hei", "25℃", "DejaVu Sans"},  // has a blank in its place
    };
    for (const auto& [family, text, face, ofLanguage] : cases) {
        const auto runs = shaped(family, text, {}, {.ideographs = ofLanguage});
        EXPECT_EQ(Face::of(*runs.back().font).family(), face) << family << ' ' << text;
    }
}

TEST(shapeText, GivesQuotesToTheLettersRoundThem) {
    const std::shared_ptr<const FontFile> arial = findFont("Arial", false, false).file;
    for (const auto& [text, latin] :
         {std::pair{"a “b”——中“文”……", "a “b”——"}, {"中 “文”, a", " “”, a"}, {"가“나”", "“”"}}) {
        std::string fromArial;
        for (const ShapedRun& run : shaped("Arial", text))
            if (run.font == arial) fromArial += run.text;
        EXPECT_EQ(fromArial, latin);
    }

    if (!findFont("SimSun", false, false).missing) return;  // it is installed
    const auto runs = shaped("SimSun", "骨“”……", {}, {.ownWidths = true});
    EXPECT_EQ(runs.size(), 1u);
    EXPECT_NEAR(widthOf(runs), 5 * 10 * 25.4 / 72, 0.001);
    std::string likeLetter;
    for (const ShapedRun& run : shaped("SimSun", "a “骨”——", {}, {.ownWidths = true}))
        if (run.font == runs[0].font) likeLetter += run.text;
    EXPECT_EQ(likeLetter, "“骨”——");
}

TEST(shapeText, KeepsTheTextOfWhatShowsNothing) {
    const auto unknown = shaped("Arial", "\U000D0000");
    EXPECT_EQ(idsOf(unknown), std::vector{0u});
    EXPECT_EQ(carriedText(unknown), "\U000D0000");

    for (const bool kerning : {false, true}) {
        const std::string_view text = "l\u00AD\n\u200Bl\tl\uFE0F";
        const auto runs = shaped("Cambria", text, {}, {kerning});
        EXPECT_EQ(carriedText(runs), text);
        EXPECT_EQ(std::ranges::count(idsOf(runs), 0u), 0);
        EXPECT_NEAR(widthOf(runs), widthOf(shaped("Cambria", "ll l", {}, {kerning})), 0.001);
    }
    EXPECT_EQ(carriedText(shaped("Arial", "a\xFF")), "a\uFFFD");
    EXPECT_NEAR(widthOf(shaped("Arial", "👍🏽")), widthOf(shaped("Arial", "👍")), 0.001);

    std::string endless = "a";
    for (int i = 0; i < 40000; ++i) endless += "\u0301";
    EXPECT_TRUE(carriedText(shaped("Arial", endless)) == endless);
}

TEST(shapeText, GivesSymbolsTheirMeaning) {
    const struct {
        const char *family, *text, *meaning;
    } cases[] = {{"Symbol", "\uF0B7", "•"},
                 {"symbol", "aW\u00A5", "αΩ∞"},
                 {"Symbol", "α•ж", "α•ж"},
                 {"Wingdings", "\uF0A7", "▪"},
                 {"Wingdings", "\u00FC\uF0D8\uF0FE", "✓➢☑"},
                 {"Wingdings 2", "\uF052\u00A3 ", "☑□ "},
                 {"Webdings", "a", "✔"},
                 {"Arial", "\uF0B7", "•"}};
    for (const auto& [family, text, meaning] : cases) {
        const auto runs = shaped(family, text);
        EXPECT_EQ(carriedText(runs), meaning);
        EXPECT_EQ(std::ranges::count(idsOf(runs), 0u), 0) << meaning;
    }
    const auto alpha = shaped("Symbol", "a");
    EXPECT_EQ(idsOf(alpha), std::vector{Face::of(*alpha[0].font).glyphNamed("alpha")});
    EXPECT_EQ(idsOf(shaped("Symbol", "α")), idsOf(alpha));
    EXPECT_NEAR(widthOf(shaped("Symbol", "\uF0B7")), 0.46 * 10 * millimetresPerPoint, 0.001);
    const auto unknown = shaped("Wingdings", "\u00FF");
    EXPECT_EQ(carriedText(unknown), "\uF0FF");
    EXPECT_EQ(idsOf(unknown), idsOf(shaped("Wingdings", "•")));
}

TEST(shapeText, HasAGlyphForEverySignOfTheTables) {
    for (const char* family : {"Symbol", "Wingdings", "Wingdings 2", "Wingdings 3", "Webdings"}) {
        for (char32_t code = symbolArea + ' '; code <= symbolArea + 0xFF; ++code) {
            if (symbolToUnicode(*symbolFontNamed(family), code) == code) continue;
            std::string text;
            appendUtf8(text, code);
            EXPECT_NE(idsOf(shaped(family, text)).at(0), 0u) << family << ' ' << std::hex << unsigned(code);
        }
    }
}

TEST(shapeText, GivesTheSameOnAllThreads) {
    const auto work = [] {
        std::vector<std::uint32_t> ids;
        for (int round = 0; round < 20; ++round) {
            const auto runs = shaped(round % 2 ? "Calibri" : "Times", round % 3 ? manyScripts : "Plain words", {},
                                     {.kerning = round % 5 == 0});
            std::ranges::copy(idsOf(runs), std::back_inserter(ids));
        }
        return ids;
    };
    std::vector<std::future<std::vector<std::uint32_t>>> results;
    for (int thread = 0; thread < 8; ++thread) results.push_back(std::async(std::launch::async, work));
    const auto expected = work();
    for (auto& result : results) EXPECT_EQ(result.get(), expected);
}

}  // namespace
}  // namespace folioport::graphics
