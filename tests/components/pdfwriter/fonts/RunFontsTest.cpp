/*
 * Runs of glyphs with freely chosen text go through RunFonts, and the saved PDF is then read back
 * for its look, its copied text and its font objects. MadeRun builds a run glyph by glyph and
 * converts to the GlyphRun that encode takes. The fixture turns the resulting CodedGlyphs into
 * code strings and hands them to the show helpers of FontsTest, where each call makes a page of
 * its own. Checks of the PDF come after save, since they read what save has written.
 */
#include <random>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/rewriteTrueType.h"
#include "platform/files/bigEndian.h"
#include "platform/files/files.h"
#include "platform/text/utf8.h"
#include "tests/components/pdfwriter/fonts/FontsTest.h"
#include "tests/graphics/fontfiles/JudgedFace.h"

namespace folioport::pdfwriter {
namespace {

// The bytes move into a shared string, and FontFile receives both the bytes and their shared
// owner, so they stay valid while the FontFile is held.
std::shared_ptr<const FontFile> fontOfBytes(std::string bytes, int faceIndex = 0) {
    const auto owner = std::make_shared<const std::string>(std::move(bytes));
    return std::make_shared<const FontFile>(FontFile{*owner, owner, faceIndex});
}

/// A run that is put together glyph by glyph.
class MadeRun {
public:
    // The file is read twice: font_ is what the encoder gets, while face_ serves to look up glyph
    // numbers.
    explicit MadeRun(const std::string& file, int faceIndex = 0)
        : font_(fontOfBytes(readFile(file), faceIndex)), face_(readFile(file), faceIndex) {}

    /// The glyph of one character, standing for any text.
    MadeRun& add(char32_t shown, std::string_view text) {
        // FreeType gives 0, the missing glyph, for a character that the face lacks. textStart is
        // the length of text_ before the new text is appended, so the glyph has to go in first.
        glyphs_.push_back({.id = FT_Get_Char_Index(face_.get(), shown),
                           .textStart = std::uint32_t(text_.size()),
                           .textLength = std::uint16_t(text.size())});
        text_ += text;
        return *this;
    }
    MadeRun& add(std::u32string_view characters) {
        for (const char32_t character : characters) {
            std::string text;
            appendUtf8(text, character);
            add(character, text);
        }
        return *this;
    }

    const std::string& text() const { return text_; }
    operator GlyphRun() const { return {font_, text_, glyphs_}; }

private:
    std::shared_ptr<const FontFile> font_;
    graphics::JudgedFace face_;
    std::string text_;
    std::vector<Glyph> glyphs_;
};

class RunFontsTest : public FontsTest {
protected:
    // Writes codeLength bytes for each code, high byte first: code 1 with length 2 becomes 00 01.
    static std::string bytesOf(std::span<const CodedGlyph> glyphs) {
        std::string codes;
        for (const CodedGlyph& glyph : glyphs) appendBigEndian(codes, glyph.code, glyph.codeLength);
        return codes;
    }
    // The font of the first glyph is used for the whole span, so the span must not be empty and
    // must not cross from one font into another.
    void showApart(std::span<const CodedGlyph> glyphs) {
        std::vector<std::string> codes;
        for (const CodedGlyph& glyph : glyphs) codes.push_back(bytesOf({&glyph, 1}));
        FontsTest::showApart(glyphs.front().font, codes);
    }
    void showLine(std::span<const CodedGlyph> glyphs) { FontsTest::showLine(glyphs.front().font, bytesOf(glyphs)); }

    static constexpr double size = 10;
    RunFonts& runs = document.runFonts();
};

struct KindOfFace {
    const char* name;
    std::string file;
    int faceIndex;
    std::u32string text;
    const char* programKey;

    friend void PrintTo(const KindOfFace& kind, std::ostream* output) { *output << kind.name; }
};

class EachKindOfFace : public RunFontsTest, public testing::WithParamInterface<KindOfFace> {};

INSTANTIATE_TEST_SUITE_P(RunFonts, EachKindOfFace,
                         testing::Values(KindOfFace{"TrueType", liberationSans, 0, U"WéЖaW\u4E2D", "FontFile2"},
                                         KindOfFace{"OpenType", urwOpenType, 0, U"WéЖaW", "FontFile3"},
                                         KindOfFace{"CidKeyed", cidKeyed, 0, U"語A中二語", "FontFile3"},
                                         KindOfFace{"Collection", chineseCollection, 1, U"語il中", "FontFile2"}));

TEST_P(EachKindOfFace, IsEmbeddedAsASubsetThatLooksRightAndCanBeCopied) {
    const KindOfFace& kind = GetParam();
    MadeRun run(kind.file, kind.faceIndex);
    const auto glyphs = runs.encode(run.add(kind.text), size);
    showApart(glyphs);
    showLine(glyphs);
    save();

    EXPECT_TRUE(looksLike(1, kind.file, kind.faceIndex, kind.text));
    EXPECT_EQ(copiedText(1), run.text());
    // A subset name is a slash, six letters, a plus sign and the real name, as in /ABCDEF+Name, so
    // the plus is at index 7.
    EXPECT_EQ(entry(1, "BaseFont").find('+'), 7);
    EXPECT_LT(stream(1, std::string("DescendantFonts/1/FontDescriptor/") + kind.programKey).size(), 2500);

    int lastOrigin = 0;
    // Widths are thousandths of the font size, so at size 10 a sum of 556 puts the next glyph at
    // 5.56. The last width is left out because it lies behind the last origin.
    for (const CodedGlyph& glyph : glyphs.first(glyphs.size() - 1)) lastOrigin += glyph.width;
    const std::string places = pdf.mutool("draw -q -N -F stext -o -", "2");
    // The last x on the page belongs to the last glyph. The 4 skips the search string itself, and
    // stod stops at the closing quote.
    EXPECT_NEAR(std::stod(places.substr(places.rfind(" x=\"") + 4)), lastOrigin / 100.0, 0.001);
}

TEST_F(RunFontsTest, TellsTheTextOfEveryCode) {
    MadeRun run(liberationSans);
    // One glyph may stand for several texts: that of Ω is used for U+03A9 and for U+2126, and both
    // must come back when copied, so the two uses can't share a code.
    run.add(U"o").add(U'ﬁ', "ffi").add(U'é', "e\u0301").add(U'Ω', "\u03A9").add(U'Ω', "\u2126").add(U"□").add('A', "𝐀");
    run.add('x', "abc").add('y', "");  // more characters than glyphs
    const auto glyphs = runs.encode(run, size);
    EXPECT_EQ(glyphs.front().code, 1);
    EXPECT_EQ(glyphs.front().width, 556);
    EXPECT_TRUE(std::ranges::none_of(glyphs, &CodedGlyph::spanLength));
    showLine(glyphs);
    save();
    EXPECT_EQ(copiedText(1), run.text());
}

TEST_F(RunFontsTest, MarksClustersWithMoreGlyphsThanCharactersWhereAFaceTakesNoComposites) {
    MadeRun run(urwOpenType);
    const auto glyphs =
        runs.encode(run.add('-', "").add(U"a").add('x', "жя").add('y', "").add('z', "").add(U"b"), size);
    std::vector<std::pair<int, std::string_view>> spans;
    for (const CodedGlyph& glyph : glyphs) spans.emplace_back(glyph.spanLength, glyph.actualText);
    // A span is marked at the first glyph of its cluster: 1 for the hyphen, which has no text, and
    // 3 for x, y and z, which have two characters between them. The other glyphs of a cluster have
    // 0, as plain glyphs do.
    EXPECT_EQ(spans, decltype(spans)({{1, ""}, {0, ""}, {3, "жя"}, {0, ""}, {0, ""}, {0, ""}}));
    showLine(glyphs);
    save();
    // Glyphs for which no character is left copy as zero width spaces: the hyphen and the third
    // glyph of the span.
    EXPECT_EQ(copiedText(1), "\u200Baжя\u200Bb");
}

TEST_F(RunFontsTest, GrowsBetweenSavesAndStaysSmall) {
    std::u32string characters;
    for (char32_t character = 0x6000; character < 0x6000 + 400; ++character) characters += character;
    MadeRun run(chineseCollection);
    showLine(runs.encode(run.add(characters.substr(0, 20)), size));
    EXPECT_LT(document.SaveToMemory().size(), 8000);
    EXPECT_EQ(document.SaveToMemory(), document.SaveToMemory());

    // The run still holds its first 20 glyphs, so this page shows 420.
    showLine(runs.encode(run.add(characters), size));
    save();
    EXPECT_EQ(copiedText(2), run.text());
    EXPECT_EQ(pdf.object("pages/1/Resources"), pdf.object("pages/2/Resources"));
    EXPECT_EQ(entry(1, "BaseFont"), entry(2, "BaseFont"));
}

TEST_F(RunFontsTest, TakesASecondFontWhenTheCodesAreUsedUp) {
    MadeRun run(liberationSans);
    // Each number is a new text for the same glyph and takes a code of its own. Codes start at 1
    // and end at 65,535, the largest that two bytes hold, so this loop uses up one font.
    for (int number = 1; number <= 65'535; ++number) run.add('n', std::to_string(number));
    const auto glyphs = runs.encode(run.add(U"AB").add('n', "1"), size);
    const Reference first = glyphs.front().font;
    EXPECT_EQ(glyphs[65'534].font, first);
    // Index 65,535 is the A, the first glyph to find no free code. The closing n with the text 1
    // got its code at the very start, so it is still served by the first font.
    EXPECT_NE(glyphs[65'535].font, first);
    EXPECT_EQ(glyphs.back().font, first);
    showApart(glyphs.subspan(65'534, 1));
    showApart(glyphs.subspan(65'535, 2));
    save();
    EXPECT_EQ(copiedText(1) + copiedText(2), "65535AB");
    EXPECT_TRUE(looksLike(2, liberationSans, 0, U"AB"));
}

TEST_F(RunFontsTest, GivesOnlyTheTextOfProgramsThatCantBeEmbedded) {
    MadeRun run(urwPfb);
    run.add(U"Type1").add('x', "中");
    EXPECT_FALSE(runs.canEmbed(GlyphRun(run).font));
    EXPECT_FALSE(runs.canEmbed(nullptr));
    EXPECT_EQ(errorOf([&] { runs.encode(run, size); }), 0x61);
    showApart(runs.encodeAsHidden(run));
    save();
    EXPECT_EQ(copiedText(1), run.text());
    // Six glyphs went in, five letters and the x, and the page shows six letters n of another
    // face, while the copied text is the real one.
    EXPECT_TRUE(looksLike(1, liberationSans, 0, U"nnnnnn"));
}

TEST_F(RunFontsTest, EmbedsTheWholeProgramWhereTheSubsetterFails) {
    auto tables = graphics::copyOfTables(*graphics::CFontFileTrueType::loadFile(liberationSans));
    putBigEndian(tables["maxp"], 0, 0x00020000);  // a version that only HarfBuzz minds
    const std::string file = write("odd.ttf", graphics::sfnt::assemble(graphics::sfnt::trueTypeVersion, tables));
    showApart(runs.encode(MadeRun(file).add(U"Ré"), size));
    save();
    // The name has no tag and plus sign, because this is the whole program and not a subset.
    EXPECT_EQ(entry(1, "BaseFont"), "/LiberationSans");
    EXPECT_TRUE(looksLike(1, liberationSans, 0, U"Ré"));
}

TEST_F(RunFontsTest, SurvivesScrambledProgramsAndWildGlyphs) {
    const std::string sound = readFile(cidKeyed);
    // The second glyph has a number far beyond what a font can hold, and its text is a byte that
    // is not valid UTF-8.
    const Glyph glyphs[] = {{.id = 3, .textLength = 1}, {.id = 0xFFFFFFFF, .textStart = 1, .textLength = 1}};
    std::mt19937 random(1);
    int embedded = 0;
    for (int round = 0; round < 300; ++round) {
        std::string bytes = sound;
        // Since C++17 the right side of an assignment is evaluated first, so with the fixed seed
        // the damage is the same on each run.
        for (int change = 0; change < 8; ++change) bytes[random() % bytes.size()] = random();
        const GlyphRun run{fontOfBytes(bytes), "a\xFF", glyphs};
        // encode throws for a program that canEmbed turns down, which would end the test.
        if (!runs.canEmbed(run.font)) continue;
        runs.encode(run, size);
        ++embedded;
    }
    // Guards the test itself: if nearly all programs were turned down, encode would hardly be
    // tried.
    EXPECT_GT(embedded, 50);
    document.pages().AddNewPage();
    save();
}

}  // namespace
}  // namespace folioport::pdfwriter
