/*
 * Checks what a font dictionary says about its characters before glyphs are drawn: widths,
 * origins, text and writing direction. Tables of dictionary entries go through the fixture's
 * cache, and decoded characters are compared with values in units of the font size. Later tests
 * cover Type 3 procedures, which fonts and maps the cache shares, and a lookup that must fail.
 * Many entries are wrong on purpose, to fix which parts of a bad dictionary are still used.
 */
#include "components/pdfreader/fonts/Gr8BitFont.h"
#include "components/pdfreader/fonts/GrFontTable.h"
#include "platform/object/Failure.h"
#include "tests/components/pdfreader/fonts/FontsTest.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

TEST_F(FontsTest, SimpleWidthsComeFromTheArrayOrFromAStandardFont) {
    // The missing width serves codes that a Widths array leaves out. For a font without the array,
    // flag 1 gives the 0.6 of a fixed-pitch font instead.
    const std::string missing = " /FontDescriptor << /MissingWidth 100 /Flags 1 >>";
    // Code 67 meets /x, which is no number, and gets the missing width. LastChar 65 cuts off the
    // second entry, so B gets it too. A FirstChar of 300 is out of range and counts as 0. Type 3
    // widths go through the font matrix, so 500 times 0.01 is 5.
    const std::tuple<std::string, char, double> cases[] = {
        {"/BaseFont /Helvetica", 'A', 0.667},
        {"/BaseFont /Arial,Bold", 'A', 0.722},
        {"/BaseFont /Times#20New#20Roman /Encoding /WinAnsiEncoding", '\x80', 0.5},
        {"/BaseFont /Helvetica /Encoding /WinAnsiEncoding", '\x81', 0.35},
        {"/BaseFont /Helvetica /Encoding /WinAnsiEncoding", '\xAD', 0.333},
        {"/BaseFont /Helvetica /Encoding /MacRomanEncoding", '\xC6', 0.612},
        {"/BaseFont /Symbol", 'a', 0.631},
        {"/BaseFont /ZapfDingbats", '4', 0.846},
        {"/BaseFont /Unknown", 'm', 0.778},
        {"/BaseFont /Unknown" + missing, 'm', 0.6},
        {"/FirstChar 65 /LastChar 70 /Widths [250 333.5 /x]" + missing, 'B', 0.3335},
        {"/FirstChar 65 /LastChar 70 /Widths [250 333.5 /x]" + missing, 'C', 0.1},
        {"/FirstChar 65 /LastChar 65 /Widths [250 333.5]" + missing, 'B', 0.1},
        {"/FirstChar 300 /Widths [250]", '\0', 0.25},
        {"/Subtype /Type3 /FontMatrix [0.01 0 0 0.01 0 0] /FirstChar 65 /Widths [500]", 'A', 5}};
    for (const auto& [entries, code, width] : cases) {
        EXPECT_DOUBLE_EQ(font(entries).decodeNextChar({&code, 1}).advance.x, width) << entries;
    }
}

TEST_F(FontsTest, AnAliasTakesTheMetricsOfItsStandardFont) {
    const GrFont& arial = font("/Subtype /TrueType /BaseFont /Arial,Bold /FontDescriptor << /Ascent 900 >>");
    EXPECT_EQ(arial.baseName(), "Helvetica-Bold");
    EXPECT_EQ(arial.writtenName(), "Arial,Bold");
    // The ascent of 900 in the descriptor is ignored, because the name is an alias of a standard
    // font with known metrics.
    EXPECT_DOUBLE_EQ(arial.descriptor().ascent, 0.718);
    EXPECT_DOUBLE_EQ(font("/BaseFont /Symbol").descriptor().descent, -0.293);
    // A positive descent is taken as a distance below the baseline and gets a minus sign.
    EXPECT_DOUBLE_EQ(font("/FontDescriptor << /Descent 200 >>").descriptor().descent, -0.2);
}

TEST_F(FontsTest, SimpleTextComesFromTheGlyphNames) {
    const auto named = [](const std::string& names) { return "/Encoding << /Differences [1 " + names + "] >>"; };
    // In Differences the name at 300 is dropped, and the string after 66 uses up no code, so c
    // lands on B. Names made of a letter and digits are read as hexadecimal if one of them needs
    // it: G41 beside G4A is A. Beside 65 it is decimal 41, a closing parenthesis. A name that
    // means nothing leaves the character of the code.
    const std::tuple<std::string, std::string, std::string> cases[] = {
        {"/Subtype /Type1", "'\xAE", "’ﬁ"},
        {"/Subtype /TrueType", "'\x80", "'€"},
        {"/Subtype /TrueType /Encoding /StandardEncoding", "'", "'"},
        {"/Encoding << /BaseEncoding /MacRomanEncoding /Differences [300 /a 66 (x) /c] >>", "\x80\xDB,B", "Ä¤,c"},
        {named("/uni0416 /f_f_i /a.sc"), "\1\2\3", "Жffia"},
        {named("/G41 /G4A"), "\1\2", "AJ"},
        {named("/G41 /65 /cid12"), "\1\2\3", ")A\uFFFD"},
        {"/Encoding << /Differences [46 /BA 65 /BT] >>", ".A", ".A"},
        {named("/a20") + " /BaseFont /ZapfDingbats", "\1", "✔"},
        {named("/a72 /a105") + " /Subtype /Type3", "\1\2", "Hi"},
        {"/Encoding << /Differences [65 /nothing] >>", "A", "A"},
        {named("/C0 /C6 /C24 /C99") + " /BaseFont /ABCDEF+AdvP4C4E74", "\1\2\3", "−±∼"},
        {"/BaseFont /Symbol", "a", "α"}};
    for (const auto& [entries, codes, text] : cases) EXPECT_EQ(textShown(font(entries), codes), text) << entries;
}

TEST_F(FontsTest, TheConfigurationSaysWhatAnUnknownGlyphNameMeans) {
    // The name G41 stands at code 66. Read as a number it gives the character 41, with that
    // reading off it gives nothing, and the last setting falls back to the code itself, B.
    const std::pair<std::string, std::u32string> cases[] = {
        {"", U")"}, {"mapNumericCharNames no", U""}, {"mapNumericCharNames no\nmapUnknownCharNames yes", U"B"}};
    for (const auto& [lines, text] : cases) {
        const EngineSettings settings(pdfrc(lines));
        FontCache cache(settings);
        const GrFont& font = *cache.find(dictionary("/Encoding << /Differences [66 /G41] >>"));
        EXPECT_EQ(font.textOf(font.decodeNextChar("B")), text) << lines;
    }
}

TEST_F(FontsTest, ToUnicodeLeadsUnlessItGivesAControlCharacter) {
    // Code 1 gives two letters, and 42 gives a surrogate pair that joins to U+1D70B. Code 41 gives
    // U+0000, which is refused in favour of the A from the encoding, and 43 has no entry at all.
    const std::string map = "3 beginbfchar <01> <00660069> <41> <0000> <0042> <D835DF0B> endbfchar";
    EXPECT_EQ(textShown(font("/ToUnicode 4 0 R", {map}), "\1ABC"), "fiA𝜋C");
    EXPECT_EQ(textShown(font(composite("/Encoding /Identity-H /ToUnicode /Identity-H", "")), "\x04\x16"), "Ж");
    // The names ff and theta win over the signs for codes 0B and 12, while the signs win over the
    // names a and section.
    const std::string signsOfKeys = "4 beginbfchar <0B> <21B5> <12> <2713> <13> <2713> <A7> <25AA> endbfchar";
    const std::string names = "/Encoding << /Differences [11 /ff 18 /theta /a 167 /section] >> /ToUnicode 4 0 R";
    EXPECT_EQ(textShown(font(names, {signsOfKeys}), "\x0B\x12\x13\xA7"), "ﬀθ✓▪");

    // The encoding turns code 1 into CID 8, but ToUnicode is asked for code 1. Looking it up by
    // CID would lose the text.
    const std::string bytesAsCids =
        "1 begincodespacerange <00> <FF> endcodespacerange 1 begincidrange <00> <FF> 7 endcidrange";
    EXPECT_EQ(textShown(font(composite("/Encoding 5 0 R /ToUnicode 4 0 R", ""), {map, bytesAsCids}), "\1"), "fi");
    EXPECT_EQ(textShown(font(composite("", "/CIDSystemInfo << /Registry (Adobe) /Ordering (UCS) >>")), "\x04\x16"),
              "Ж");
}

TEST_F(FontsTest, AConfiguredMapReplacesTheCharactersOfAFont) {
    write("replacements", "0041 0416 0417\n");
    const EngineSettings settings(pdfrc("unicodeToUnicode Odd @/replacements"));
    FontCache cache(settings);
    // The configured name is only a part of OddSans, and that is enough. One character may become
    // two, and characters outside the map, such as the B below, stay as they are.
    EXPECT_EQ(textShown(*cache.find(dictionary("/BaseFont /OddSans")), "A"), "ЖЗ");
    EXPECT_EQ(textShown(*cache.find(dictionary(composite("/BaseFont /Odd /ToUnicode /Identity-H", ""))), "\0A\0B"s),
              "ЖЗB");
}

TEST_F(FontsTest, CompositeWidthsKeepTheirSoundEntries) {
    const GrFont& wide =
        font(composite("/Encoding /Unknown", "/DW 950.5 /W [1 [500.4 /x 600] /y 7 9 333.3 3 4 (z) 10 4000000000 1]"));
    // The name inside the list uses up no CID, so 600 belongs to CID 2. CID 3 falls in the range
    // whose width is a string and keeps the default of 950.5. The range up to 4000000000 still
    // covers CID 112.
    for (const auto& [cid, width] :
         {std::pair{'\1', 500.4}, {'\2', 600}, {'\3', 950.5}, {'\x09', 333.3}, {'\x70', 1}}) {
        EXPECT_DOUBLE_EQ(wide.decodeNextChar("\0"s + cid).advance.x, width / 1000) << int{cid};
    }
    // The third byte has no partner and becomes a character of length 1, so decoding reaches the
    // end of the text.
    EXPECT_EQ(decodedChars(wide, "abc").back().length, 1u);
}

TEST_F(FontsTest, AVerticalGlyphHangsFromTheMiddleOfItsOwnWidth) {
    const GrFont& vertical =
        font(composite("/Encoding /Identity-V", "/W [1 [500]] /W2 [5 9 -900 250 750 20 [-500 125 500]]"));
    // CID 1 is not in W2, so it moves down by 1 and has its origin at half its width of 0.5 and
    // the default height of 0.88. CID 7 lies in the range from 5 to 9, which sets 250 and 750, and
    // CID 20 has an advance of its own.
    const auto characters = decodedChars(vertical, "\0\1\0\7\0\x14"s);
    EXPECT_EQ(vertical.writingMode(), 1);
    EXPECT_EQ(characters[0].advance, (graphics::Point{0, -1}));
    EXPECT_EQ(characters[0].origin, (graphics::Point{0.25, 0.88}));
    EXPECT_EQ(characters[0].width, 0.5);
    EXPECT_EQ(characters[1].origin, (graphics::Point{0.25, 0.75}));
    EXPECT_EQ(characters[2].advance.y, -0.5);
}

TEST_F(FontsTest, Type3FontsHaveProceduresAndUnitsOfTheirOwn) {
    const auto type3 = [&](const std::string& widths) -> const Gr8BitFont& {
        return static_cast<const Gr8BitFont&>(
            font("/Subtype /Type3 /FontMatrix [0.01 0 0 0.01 0 0] /FirstChar 65 /Widths [" + widths +
                     "] /CharProcs << /A 4 0 R >>",
                 {"0 0 d0"}));
    };
    EXPECT_EQ(type3("50 0 0 0 0").type3SizeFactor(), 1);
    const Gr8BitFont& large = type3("400 0 600");
    // With the matrix of 0.01 the first font is 0.5 wide and has factor 1. Here the widths other
    // than zero average 500, which is 5, ten times as much.
    EXPECT_DOUBLE_EQ(large.type3SizeFactor(), 10);
    EXPECT_EQ(decodedBytes(large.charProc('A')), "0 0 d0");
    EXPECT_TRUE(large.charProc('B').isNull());
    EXPECT_FALSE(glyphOf(large, "A").file);

    // Type 3 glyphs are procedures without a font file, so a letter of another face stands in. Its
    // width of 400 is 4 after the matrix and 0.4 after the factor of 10, which squeezes an A of
    // 0.722 to about 0.55.
    const FoundGlyph& letter = large.glyphs().standInFor(large.decodeNextChar("A"));
    EXPECT_TRUE(letter.hasInk && letter.hasOwnText);
    EXPECT_NEAR(letter.stretch, 400.0 / 722, 1e-6);
}

TEST_F(FontsTest, EachDictionaryIsOneFont) {
    const std::string fonts = "/A << /BaseFont /Courier >> /B << /Subtype /Type0 /ToUnicode /Identity-H >> /C 7";
    const GrFontTable first(dictionary(fonts), cache_), second(dictionary(fonts), cache_);
    EXPECT_EQ(first.find("A"), first.find("A"));
    // Equal text is not enough to share a font: the two tables come from different documents, so
    // their fonts need different ids.
    EXPECT_NE(first.find("A")->id(), second.find("A")->id());
    EXPECT_EQ(textShown(*first.find("B"), "\x04\x16"), "Ж");
    // One tag holds a number and the other is absent, and both give null instead of a font.
    for (const char* tag : {"C", "D"}) EXPECT_FALSE(first.find(tag));
    EXPECT_EQ(textShown(cache_.fallback(), "\x80"), "€");
}

TEST_F(FontsTest, EmbeddedMapsBelongToTheirStream) {
    // Both encodings carry the name Own but give different CIDs. A cache that went by the name
    // would hand the map of the first font to the second.
    const auto cmap = [](const std::string& cid) { return "/CMapName /Own def begincidchar <41> " + cid; };
    const auto entry = [](const std::string& tag, const std::string& stream) {
        return tag + "<<" + composite("/Encoding " + stream + " /ToUnicode 6 0 R", "") + ">>";
    };
    const PdfObject& fonts = dictionary(entry("/A", "4 0 R") + entry("/B", "5 0 R") + entry("/C", "4 0 R"),
                                        {cmap("1"), cmap("2"), "beginbfchar <41> <0042>"});
    for (const auto& [tag, cid] : {std::pair{"A", 1u}, {"B", 2u}, {"C", 1u}}) {
        const GrFont& font = *cache_.find(fonts.dictGet(tag));
        EXPECT_EQ(font.decodeNextChar("A").cid, cid);
        EXPECT_EQ(textShown(font, "A"), "B");
    }
    const PdfObject &first = fonts.dictGet("A"), &last = fonts.dictGet("C");
    // Fonts A and C name the same stream, so they must get the very same map and not an equal
    // copy.
    EXPECT_EQ(cache_.cmapIn(first.dictGet("Encoding"), ""), cache_.cmapIn(last.dictGet("Encoding"), ""));
    EXPECT_EQ(cache_.toUnicodeIn(first.dictGet("ToUnicode")), cache_.toUnicodeIn(last.dictGet("ToUnicode")));
}

TEST_F(FontsTest, ASimpleFontWithOnlyAChineseNameAndHalfWidthsShowsGbk) {
    const std::string entries = "/Subtype /TrueType /BaseFont /#CB#CE#CC#E5 /Encoding /WinAnsiEncoding /FirstChar 176 ";
    // The name is written in GBK bytes and flag 4 marks the font as symbolic, which together
    // outweigh the stated WinAnsi encoding. C4 BF is then one character, whereas flag 32 below
    // makes it two.
    const GrFont& chinese = font(entries + "/Widths [500] /FontDescriptor << /Flags 4 >>");
    EXPECT_EQ(textShown(chinese, "a\xC4\xBF"), "a目");
    EXPECT_EQ(chinese.decodeNextChar("a").width, 0.5);
    EXPECT_EQ(textShown(font(entries + "/Widths [500] /FontDescriptor << /Flags 32 >>"), "a\xC4\xBF"), "aÄ¿");
}

TEST_F(FontsTest, AStandardCMapWithoutItsFolderFails) {
    // The folder of the standard CMaps is given as an empty path. A standard encoding that cannot
    // be loaded is an error, since codes would otherwise be split and numbered wrongly without
    // notice.
    const EngineSettings settings(pdfrc(""), [] { return std::filesystem::path(); });
    FontCache cache(settings);
    EXPECT_THROW(cache.find(dictionary(composite("/Encoding /90ms-RKSJ-H", ""))), Failure);
}

}  // namespace
}  // namespace folioport::pdfreader
