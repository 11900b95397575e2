/*
 * Checks the reader of bare CFF fonts against small fonts built in memory by MadeCff. For glyph
 * names and encodings the expected values come from FreeType, which opens the same bytes through
 * JudgedFace; for dictionary values and CID maps they are written out by hand. The last test feeds
 * truncated and inconsistent fonts, for which the reader must return nothing.
 */
#include <gtest/gtest.h>

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/CFontFileType1C.h"
#include "tests/graphics/fontfiles/JudgedFace.h"
#include "tests/graphics/fontfiles/MadeCff.h"

namespace folioport::graphics {
namespace {

using namespace std::string_literals;

MadeCff blankGlyphs(int count) { return {.glyphs = std::vector<std::string>(count, "\x0E")}; }

// Compares the name of each glyph, then the name behind each of the 256 codes. FreeType answers
// glyph 0 for a code without a mapping, and the reader must then give an empty name.
void expectNamesOfFreeType(const MadeCff& made) {
    const std::string bytes = made.bytes();
    const auto font = CFontFileType1C::fromBuffer(bytes);
    ASSERT_TRUE(font);
    const JudgedFace judged(bytes);
    for (int glyph = 0; glyph < font->glyphCount(); ++glyph) {
        EXPECT_EQ(font->sidString(font->charset()[glyph]), judged.glyphName(glyph));
    }
    FT_Face face = judged.get();
    FT_Set_Charmap(face, face->charmaps[face->num_charmaps - 1]);  // the font's own encoding
    for (int code = 0; code < 256; ++code) {
        // In the Expert encoding FreeType repeats the dot accent at the place of the macron.
        if (code == 175 && font->encodingNames()->at(code) == "Macronsmall") continue;
        const int glyph = FT_Get_Char_Index(face, code);
        EXPECT_EQ(font->encodingNames()->at(code), glyph ? judged.glyphName(glyph) : "") << code;
    }
}

TEST(CffParser, HasTheStringsCharsetsAndEncodingsOfFreeType) {
    for (const int encoding : {0, 1}) {
        MadeCff all = blankGlyphs(392);
        all.strings = {"own"};
        // A format 2 range: SID 1 and the 390 after it. CFF has 391 standard strings, 0 to 390, so
        // the last glyph gets SID 391, the first of the font's own strings, "own".
        all.charset = '\2' + words({1, 390});
        all.topEntries = cffNumbers({encoding}) + '\x10';
        expectNamesOfFreeType(all);
    }
    for (const auto& [charset, count] : {std::pair{0, 229}, {1, 166}, {2, 87}}) {
        MadeCff made = blankGlyphs(count);
        made.topEntries = cffNumbers({charset}) + '\x0F';
        // One range of codes from 32 with 85 more, so 32 to 117 show glyphs 1 to 86. That just
        // fits the smallest of these fonts, with 87 glyphs.
        made.encoding = "\1\1\x20\x55";
        expectNamesOfFreeType(made);
    }
}

TEST(CffParser, ReadsAFontsOwnEncoding) {
    MadeCff made = blankGlyphs(12);
    made.charset = "\1\0\x22\x0A"s;  // "A" to "K"
    // The second encoding runs from code 250 to 259: codes above 255 are dropped but still use up
    // glyphs, so "z" shows glyph 11, "K". The third has a supplement that gives "b" the name with
    // SID 37, "D".
    for (const std::string& encoding : {"\0\3acb"s, "\1\2\xFA\x09z\0"s, "\x80\1a\1b\0\x25"s}) {
        made.encoding = encoding;
        expectNamesOfFreeType(made);
    }
}

TEST(CffParser, ReadsDictionaries) {
    MadeCff made = blankGlyphs(300);
    // The real number is packed in half bytes as -12.5E-1, hence the angle of -1.25. The other
    // operands use the five-byte, two-byte and one-byte integer forms.
    made.topEntries = "\x1E\xE1\x2A\x5C\x1F\x0C\x02\x1D\0\1\0\0\x0D\xF7\x00\xFB\x00\x8B\x8C\x05"s;
    // The first list is stored as differences: -10, 10, 500, 12 adds up to -10, 0, 500, 512.
    made.privateEntries = cffNumbers({-10, 10, 500, 12}) + '\x06' + cffNumbers({80}) + '\x0B';
    // With a byte before the header, offsets must count from the header and not from the start of
    // the buffer.
    const std::string bytes = ' ' + made.bytes();
    const auto font = CFontFileType1C::fromBuffer(bytes);
    ASSERT_TRUE(font);
    EXPECT_EQ(font->postScriptName(), "Made");
    EXPECT_EQ(font->topDictionary().italicAngle, -1.25);
    EXPECT_EQ(font->topDictionary().uniqueId, 65536);
    EXPECT_EQ(font->topDictionary().fontBox, (std::array<double, 4>{108, -108, 0, 1}));
    EXPECT_EQ(font->privateDictionaries()[0].blueValues, (std::vector<double>{-10, 0, 500, 512}));
    EXPECT_EQ(font->privateDictionaries()[0].standardVerticalStem, 80);
    EXPECT_EQ(font->charset()[299], 0);  // beyond the predefined charset
    EXPECT_TRUE(font->cidToGidMap().empty());
}

TEST(CffParser, MapsCidsToGlyphsAndGlyphsToDictionaries) {
    MadeCff made = MadeCff::cidKeyed();
    // Indexed by CID: CID 3 is glyph 2 and CID 5 is glyph 1, while 0 marks CIDs without a glyph.
    const std::vector<std::uint16_t> glyphs{0, 0, 0, 2, 0, 1};
    EXPECT_EQ(CFontFileTrueType::fromBuffer(made.inOpenType())->cffCidToGidMap(), glyphs);
    EXPECT_TRUE(CFontFileTrueType::loadFile(nimbusSans)->cffCidToGidMap().empty());

    // There is no dictionary 9.
    for (const std::string& table : {"\0\0\1\x09"s, '\3' + words({2, 1}) + '\1' + words({2}) + '\x09' + words({3})}) {
        // The first table has one byte per glyph, the second has ranges that start only at glyph
        // 1. Glyph 0 lies before them and glyph 2 names the absent dictionary, so both fall back
        // to dictionary 0.
        made.dictionaryOfGlyphs = table;
        const std::string bytes = made.bytes();
        const auto font = CFontFileType1C::fromBuffer(bytes);
        ASSERT_TRUE(font);
        EXPECT_EQ(font->cidToGidMap(), glyphs);
        EXPECT_FALSE(font->encodingNames());
        EXPECT_EQ((std::array{font->dictionaryOf(0), font->dictionaryOf(1), font->dictionaryOf(2)}),
                  (std::array{0, 1, 0}));
    }
}

TEST(CffParser, RefusesWhatIsDamaged) {
    MadeCff made = MadeCff::cidKeyed();
    std::string bytes = made.bytes();
    // The list of font dictionaries ends the file, so even the loss of the last byte must be
    // noticed.
    for (std::size_t size = 0; size < bytes.size(); ++size) {
        EXPECT_FALSE(CFontFileType1C::fromBuffer(bytes.substr(0, size))) << size;
    }
    bytes[6] = 5;  // the size of the first offsets
    EXPECT_FALSE(CFontFileType1C::fromBuffer(bytes));
    // The closing glyph number of the ranges is 4, but the font has 3 glyphs.
    made.dictionaryOfGlyphs = '\3' + words({1, 0}) + '\0' + words({4});
    EXPECT_FALSE(CFontFileType1C::fromBuffer(made.bytes()));
    EXPECT_FALSE(CFontFileType1C::loadFile("/nowhere"));
}

}  // namespace
}  // namespace folioport::graphics
