/*
 * Checks which glyph, from which font file and with which text, a PDF font gives for a code. Small
 * fonts are made in memory with one mapping per character table, so a glyph number tells which
 * path was taken. The tests go from embedded programs to substitutes for missing fonts, then to
 * configured files and damaged programs. Most use the cache of the fixture, and those that need
 * other settings or a fresh start build their own.
 */
#include "components/pdfreader/fonts/FontProgram.h"
#include "components/pdfreader/fonts/Gr8BitFont.h"
#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/tables/baseEncodings.h"
#include "tests/components/pdfreader/fonts/FontsTest.h"
#include "tests/fuzz/fuzz.h"
#include "tests/graphics/fontfiles/MadeCff.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;
using graphics::Face;
using graphics::MadeFont;
using graphics::words;

// Object 4 is the first stream given to the fixture. The key stays FontFile2 even where a test
// embeds Type 1 or CFF, so the kind of program has to be found from its bytes.
const std::string embedded = " /FontDescriptor << /FontFile2 4 0 R >>";
const std::string nimbusType1 = "/usr/share/fonts/type1/urw-base35/NimbusSans-Regular.t1";

// The glyph must have a file, which a glyph of a Type 3 font does not.
const Face& faceOf(const FoundGlyph& glyph) { return Face::of(*glyph.file); }

struct MadeSubtable {
    int platform, encoding;
    int code, glyph;  // all that it maps
    int format = 6;
};

// The font has 70 glyphs, so numbers up to 69 are valid and a code such as 'A', 65, can itself
// serve as a glyph number.
std::string trueTypeWith(const std::vector<MadeSubtable>& subtables) {
    MadeFont made = MadeFont::of(std::vector(70, graphics::triangle(100)));
    std::string records, bodies;
    for (const auto& [platform, encoding, code, glyph, format] : subtables) {
        // The offset counts from the start of the table: 4 bytes of header, 8 for each record,
        // then the bodies so far. With three subtables of 12 bytes they begin at 28, 40 and 52.
        // The zero before it is the upper half of a 32-bit field.
        records += words({platform, encoding, 0, static_cast<int>(4 + 8 * subtables.size() + bodies.size())});
        // Format 6 holds a first code, a count of one and the glyph. The other branch has the
        // layout of format 14, with a 32-bit length of 10 and no records, so it maps nothing.
        bodies += format == 6 ? words({format, 12, 0, code, 1, glyph}) : words({format, 0, 10, 0, 0});
    }
    if (!subtables.empty()) made.tables["cmap"] = words({0, static_cast<int>(subtables.size())}) + records + bodies;
    return made.bytes();
}

TEST_F(FontsTest, ASimpleTrueTypeFontChoosesItsSubtable) {
    // Code 0x80 is Adieresis in Mac Roman, and Adieresis is U+00C4. The three subtables can thus
    // all answer for one letter, but with glyphs 1, 2 and 3.
    const std::vector<MadeSubtable> all = {{1, 0, 0x80, 1}, {3, 1, 0xC4, 2}, {3, 0, 0xF080, 3}};
    const std::string differences = "/Encoding << /Differences [128 /Adieresis] >>";
    // A Mac encoding uses the Mac subtable, names go through Unicode, and a font without an
    // encoding prefers the symbol subtable at 0xF000 plus the code. When the preferred table is
    // absent or lacks the letter, another one is tried: WinAnsi 0xC4 is Adieresis, found at 0x80
    // in the Mac table. Without subtables the code is the glyph number.
    const std::tuple<std::string, std::vector<MadeSubtable>, char, std::uint32_t> cases[] = {
        {"/Encoding /MacRomanEncoding", all, '\x80', 1},
        {differences, all, '\x80', 2},
        {"", all, '\x80', 3},
        {"/Encoding /WinAnsiEncoding", {{1, 0, 0x80, 1}}, '\xC4', 1},
        {differences, {{0, 3, 0xC4, 2}, {0, 5, 0, 0, 14}}, '\x80', 2},
        {differences, {{3, 1, 'A', 2}, {3, 0, 0xF080, 3}}, '\x80', 3},
        {"", {{3, 1, 0x20AC, 2}}, '\x80', 2},
        {"", {}, 'A', 'A'},
        {"", all, 'A', 0}};
    for (const auto& [entries, subtables, code, id] : cases) {
        const auto& simple = static_cast<const Gr8BitFont&>(font(entries + embedded, {trueTypeWith(subtables)}));
        const FoundGlyph& glyph = glyphOf(simple, {&code, 1});
        EXPECT_EQ(glyph.id, id) << entries << subtables.size();
        EXPECT_EQ(glyph.hasInk, id != 0);
        // The map made for the whole font must agree with the lookup of one code. The cast keeps
        // codes from 0x80 up from becoming negative indexes where char is signed.
        EXPECT_EQ(simple.buildCodeToGidMap(*simple.embeddedProgram()->tables())[static_cast<std::uint8_t>(code)], id);
    }
}

TEST_F(FontsTest, PostScriptGlyphsGoByNameWhateverTheDictionaryCallsTheProgram) {
    const std::string openType = readFile(graphics::nimbusSans), type1 = readFile(nimbusType1);
    const std::string cff(graphics::CFontFileTrueType::fromBuffer(openType)->tableBytes("CFF "));
    // The second program has a line break before a shortened header, so recognition must not
    // depend on the exact first bytes.
    for (const std::string& program : {type1, "\n%!" + type1.substr(type1.find('\n')), cff, openType}) {
        // The bold name and the width of 100 would embolden and narrow a substitute. An embedded
        // program has to be drawn as it is, which the last check of the loop confirms.
        const GrFont& sans = font(
            "/BaseFont /Foo-Bold /FirstChar 1 /Widths [100] /Encoding << /Differences [1 /fi /uni0041] >>" + embedded,
            {program});
        ASSERT_TRUE(sans.glyphs().program()) << program.substr(0, 4);
        const FoundGlyph& ligature = glyphOf(sans, "\1");
        EXPECT_EQ(ligature.id, faceOf(ligature).glyphNamed("fi"));
        EXPECT_EQ(glyphOf(sans, "\2").id, faceOf(ligature).glyphNamed("A"));
        // Code 39 has no entry in Differences and shows the curly quoteright, not the ASCII
        // apostrophe.
        EXPECT_EQ(textShown(sans, "\1'"), "ﬁ’");
        EXPECT_TRUE(ligature.stretch == 1 && !ligature.embolden);
    }
}

TEST_F(FontsTest, TheBaseEncodingsNameTheGlyphsOfTheStandardFonts) {
    using enum graphics::BaseEncoding;
    for (const auto& [name, encoding] : {std::pair{"Helvetica", standard},
                                         {"Times-Roman", winAnsi},
                                         {"Symbol", symbol},
                                         {"ZapfDingbats", zapfDingbats}}) {
        const Face& face = faceOf(glyphOf(font("/BaseFont /"s + name), "a"));
        for (const std::string_view glyph : glyphNamesOf(encoding)) {
            // An empty name marks a code that the encoding leaves unused, so there is no glyph to
            // look for.
            EXPECT_TRUE(glyph.empty() || face.glyphNamed(glyph)) << name << ' ' << glyph;
        }
    }
}

TEST_F(FontsTest, CompositeTrueTypeGlyphsGoByTheMapAndNeverByTheirText) {
    const std::string toUnicode = "1 beginbfchar <0001> <0041> endbfchar";
    // The map has five bytes: CID 0 goes to glyph 0, CID 1 to glyph 9, and the odd last byte makes
    // no entry. CID 7 lies past the end and gets neither ink nor text, although the font does have
    // a glyph 7.
    const GrFont& mapped = font(composite("/ToUnicode 5 0 R", "/CIDToGIDMap 6 0 R" + embedded),
                                {trueTypeWith({}), toUnicode, words({0, 9}) + '\0'});
    EXPECT_EQ(glyphOf(mapped, "\0\1"s).id, 9u);
    EXPECT_FALSE(glyphOf(mapped, "\0\7"s).hasInk);
    EXPECT_EQ(textShown(mapped, "\0\1\0\7"s), "A\uFFFD");

    // Without a map the CID is the glyph number. The text is then found by reading the program's
    // character table backwards, from glyph 7 to U+0416.
    const GrFont& plain = font(composite("", embedded), {trueTypeWith({{3, 1, 0x416, 7}})});
    EXPECT_EQ(glyphOf(plain, "\0\7"s).id, 7u);
    EXPECT_EQ(textShown(plain, "\0\7"s), "Ж");
}

TEST_F(FontsTest, CodesOfUnicodeAreTextWhereAListTellsTheirGlyphs) {
    // The range maps each code to itself, while the program says that glyph 7 is x. The two
    // sources of text therefore disagree on purpose.
    const std::string program = trueTypeWith({{3, 1, 'x', 7}}), equal = "1 begincidrange <0000> <FFFF> 0 endcidrange";
    const auto mapped = [&](int code, int glyph) -> const GrFont& {
        return font(composite("/ToUnicode 5 0 R", "/CIDToGIDMap 6 0 R" + embedded),
                    {program, equal, words({glyph}, 2 * code) + words({glyph})});
    };
    EXPECT_EQ(textShown(mapped('A', 7), "\0A"s), "A");
    // Taken as a character, code 7 would be a control character, so the program's own table
    // supplies the text.
    EXPECT_EQ(textShown(mapped(7, 7), "\0\7"s), "x");
}

TEST_F(FontsTest, TheFirstGlyphMayBeALetterUnlessItIsAFrame) {
    // The points form a square from 0 to 100 and inside it, running the other way, one from 10 to
    // 90. This is the hollow box that fonts draw for a missing character.
    const std::string frame = words({2, 0, 0, 100, 100, 3, 7, 0}) + std::string(8, '\1') +
                              words({0, 100, 0, -100, 10, 0, 80, 0, 0, 0, 100, 0, -90, 80, 0, -80});
    const std::string toUnicode = "2 beginbfchar <0000> <004C> <0001> <0020> endbfchar";
    for (const std::string& first : {graphics::triangle(100), frame}) {
        const std::string program = MadeFont::of({first, graphics::triangle(100)}).bytes();
        // The map is four zero bytes, so CIDs 0 and 1 both lead to glyph 0. What differs is their
        // text, L for the first and a space for the second.
        const GrFont& subset = font(composite("/ToUnicode 5 0 R", "/CIDToGIDMap 6 0 R" + embedded),
                                    {program, toUnicode, std::string(4, '\0')});
        EXPECT_EQ(glyphOf(subset, "\0\0"s).hasInk, first != frame);
        // A space stays without ink even where the map leads to a glyph with an outline.
        EXPECT_FALSE(glyphOf(subset, "\0\1"s).hasInk);
    }
}

TEST_F(FontsTest, ToUnicodeMayLeaveCodesWithoutAText) {
    const std::tuple<std::string, std::string, std::string> cases[] = {
        // One glyph has the text of all.
        {"2 beginbfchar <0001> <> <0002> <00410042> endbfchar", "\0\1\0\2"s, "AB"},
        // The blank of programs that call it a tab.
        {"1 beginbfchar <0003> <0009> endbfchar", "\0\3"s, " "},
        // The codes are characters.
        {"1 begincidrange <0000> <FFFF> 0 endcidrange", "\0A"s, "A"},
        {"1 begincidrange <0000> <FFFF> 3 endcidrange", "\0A"s, "\uFFFD"},
    };
    // A CID-keyed CFF program has no table of characters, so no text can come from the program in
    // these cases. The last range adds 3 to each code, so its codes are not taken as characters
    // and U+FFFD is left.
    for (const auto& [toUnicode, bytes, text] : cases) {
        const std::string program = graphics::MadeCff::cidKeyed().bytes();
        EXPECT_EQ(textShown(font(composite("/ToUnicode 5 0 R", embedded), {program, toUnicode}), bytes), text);
    }
    const std::string tab = "1 beginbfchar <02> <0009> endbfchar", program = trueTypeWith({{1, 0, 0xA5, 1}});
    EXPECT_EQ(textShown(font("/ToUnicode 5 0 R" + embedded, {program, tab}), "\2"), " ");
    // A glyph name beats a tab from ToUnicode, while the line before shows the tab read as a blank
    // when there is no name.
    EXPECT_EQ(textShown(font("/ToUnicode 5 0 R /Encoding << /Differences [2 /A] >>" + embedded, {program, tab}), "\2"),
              "A");
    // Its only table of characters is in Mac Roman.
    EXPECT_EQ(textShown(font(embedded, {program}), "\xA5"), "•");
}

TEST_F(FontsTest, ACidKeyedProgramDrawsTheSameBareAndInOpenType) {
    const GrFont &bare = font(composite("", embedded), {graphics::MadeCff::cidKeyed().bytes()}),
                 &wrapped = font(composite("", embedded), {graphics::MadeCff::cidKeyed().inOpenType()});
    // In the bare program a glyph is addressed by its CID, in OpenType by its index. CID 5 is
    // index 1 and CID 3 is index 2, and the different sides prove that both numbers reach the same
    // outline.
    for (const auto& [cid, id, side] : {std::tuple{'\5', 1u, 0.1}, {'\3', 2u, 0.2}}) {
        const FoundGlyph &one = glyphOf(bare, "\0"s + cid), &other = glyphOf(wrapped, "\0"s + cid);
        EXPECT_EQ(one.id, static_cast<unsigned>(cid));
        EXPECT_EQ(other.id, id);
        for (const FoundGlyph* glyph : {&one, &other}) {
            EXPECT_NEAR(faceOf(*glyph).outline(glyph->id).value().points()[1].x, side, 1e-3);
        }
    }
}

TEST_F(FontsTest, DictionariesThatNameOneStreamShareItsProgram) {
    const PdfObject& both = dictionary("/A <<" + embedded + ">> /B <<" + embedded + ">>", {trueTypeWith({})});
    // The two descriptors are separate dictionaries, but both name object 4. Comparing the
    // pointers shows that the program was loaded once.
    EXPECT_EQ(glyphOf(*cache_.find(both.dictGet("A")), "A").file, glyphOf(*cache_.find(both.dictGet("B")), "A").file);
}

TEST_F(FontsTest, SubstitutesGoByNameThenByFlags) {
    // A known name outweighs the flags: Times-Italic stays Nimbus Roman although flag 1 means
    // fixed pitch. For an unknown name flag 2 means serif, 3 adds fixed pitch and 32 leads to the
    // sans face. Weight comes from words in the name or from FontWeight, and DemiLight does not
    // count as bold.
    const std::tuple<std::string, std::string, bool, bool> cases[] = {
        {"/BaseFont /Arial-BoldMT", "Nimbus Sans", true, false},
        {"/BaseFont /Times-Italic /FontDescriptor << /Flags 1 >>", "Nimbus Roman", false, true},
        {"/BaseFont /ZapfDingbats", "D050000L", false, false},
        {"/BaseFont /SymbolMT /Encoding /WinAnsiEncoding", "Standard Symbols PS", false, false},
        {"/BaseFont /ABCDEF+Calibri-Italic", "Carlito", false, true},
        {"/BaseFont /NewCenturySchlbk-Roman", "C059", false, false},
        {"/BaseFont /AvantGarde-BookOblique", "URW Gothic", false, true},
        {"/BaseFont /Bookman-LightItalic", "URW Bookman", false, true},
        {"/BaseFont /Foo-BoldItalic /FontDescriptor << /Flags 2 >>", "Nimbus Roman", true, true},
        {"/BaseFont /Foo-SemiboldIt /FontDescriptor << /Flags 3 >>", "Nimbus Mono PS", true, true},
        {"/BaseFont /Foo-DemiLight /FontDescriptor << /Flags 32 >>", "Nimbus Sans", false, false},
        {"/BaseFont /FooHeavy /FontDescriptor << /Flags 32 >>", "Nimbus Sans", true, false},
        {"/BaseFont /Foo /FontDescriptor << /Flags 32 /FontWeight 700 >>", "Nimbus Sans", true, false},
        {composite("/BaseFont /ArialMT /ToUnicode /Identity-H", ""), "Liberation Sans", false, false}};
    for (const auto& [entries, family, bold, italic] : cases) {
        const GrFont& missing = font(entries);
        // Composite fonts read two bytes for a character here, so the letter needs a leading zero
        // byte.
        const FoundGlyph& glyph = glyphOf(missing, missing.isComposite() ? "\0m"s : "m");
        EXPECT_TRUE(glyph.hasInk) << entries;
        EXPECT_EQ(faceOf(glyph).family(), family);
        EXPECT_EQ(std::pair(faceOf(glyph).style().bold, faceOf(glyph).style().italic), std::pair(bold, italic))
            << entries;
    }
}

TEST_F(FontsTest, ASubstituteIsNarrowedAndNeverWidened) {
    // The widths belong to m, n and o. The m of the substitute is 778 wide and is squeezed to 500,
    // about 0.64. The n is to be wider than its glyph, which is left alone, and a width of 0 must
    // not squeeze the o to nothing.
    const GrFont& narrow = font("/BaseFont /Foo-BoldItalic /FirstChar 109 /Widths [500 900 0]");
    EXPECT_NEAR(glyphOf(narrow, "m").stretch, 500.0 / 778, 1e-6);
    EXPECT_EQ(glyphOf(narrow, "n").stretch, 1);
    EXPECT_EQ(glyphOf(narrow, "o").stretch, 1);
    EXPECT_FALSE(glyphOf(narrow, "\1").hasInk);
}

TEST_F(FontsTest, WhatASubstituteLacksComesFromAnotherFace) {
    const GrFont& japanese = font(composite("/BaseFont /Foo-Bold /Encoding /90ms-RKSJ-H",
                                            "/CIDSystemInfo << /Registry (Adobe) /Ordering (Japan1) >>"));
    // The bytes split into 41, 82 A0 and 88 EA, because the encoding mixes codes of one and two
    // bytes.
    const std::string bytes = "\x41\x82\xA0\x88\xEA";
    std::vector<std::uint32_t> cids;
    for (const DecodedChar& character : decodedChars(japanese, bytes)) {
        cids.push_back(character.cid);
        EXPECT_TRUE(japanese.glyphs().glyphFor(character).hasInk);
    }
    EXPECT_EQ(cids, (std::vector<std::uint32_t>{264, 843, 1200}));
    EXPECT_EQ(textShown(japanese, bytes), "Aあ\u4E00");
    EXPECT_EQ(faceOf(glyphOf(japanese, "\x88\xEA")).family(), "Noto Serif CJK JP");
}

TEST_F(FontsTest, VerticalTextGetsItsFormsFromASubstitute) {
    // The lambda returns a copy of the glyph, made from a new font on each call. Only the writing
    // direction of the CMap differs between the compared calls.
    const auto glyphIn = [&](const std::string& cmap, const std::string& bytes) {
        return glyphOf(font(composite("/BaseFont /Foo /Encoding /" + cmap,
                                      "/CIDSystemInfo << /Registry (Adobe) /Ordering (Japan1) >>")),
                       bytes);
    };
    const std::string bracket = "\x81\x75", letter = "\x88\xEA";
    EXPECT_EQ(glyphIn("90ms-RKSJ-V", letter).id, glyphIn("90ms-RKSJ-H", letter).id);
    EXPECT_NE(glyphIn("90ms-RKSJ-V", bracket).id, glyphIn("90ms-RKSJ-H", bracket).id);
    // The turned form is another glyph, but its text must stay the plain bracket so that it can be
    // searched and copied.
    EXPECT_EQ(glyphIn("90ms-RKSJ-V", bracket).text, "「");
}

TEST_F(FontsTest, GlyphNumbersOfAMissingFontAreReadInTheUsualOrder) {
    // Glyph numbers of ASCII letters lie 29 below their codes in this order: 0x2B is 43, and 43
    // plus 29 is 72, the H. Beyond ASCII the order depends on the font name, as ł is 0xE3 here but
    // 0xE1 for ArialMT.
    EXPECT_EQ(textShown(font(composite("/BaseFont /Foo", "")), "\0\x2B\0\x4C\0\xE3"s), "Hił");
    EXPECT_EQ(textShown(font(composite("/BaseFont /ArialMT", "")), "\0\x2B\0\x70\0\xB3\0\xE1"s), "Hé“ł");
    EXPECT_EQ(textShown(font(composite("/BaseFont /DejaVuSansCondensed", "")), "\0\xAB"s), "é");
}

TEST_F(FontsTest, ConfiguredFilesComeBeforeInstalledFonts) {
    write("fonts/Located.ttf", trueTypeWith({{3, 1, 'A', 5}}));
    write("display.ttf", trueTypeWith({{3, 1, 'A', 6}}));
    // Glyph 5 or 6 tells which file was used. Arial reaches the file configured for Helvetica
    // because it is an alias of that font, and the missing file for Courier gives way to an
    // installed face.
    const EngineSettings settings(
        pdfrc("fontDir @/fonts\ndisplayFontTT Helvetica \"@/display.ttf\"\ndisplayFontTT Courier @/nothing"));
    FontCache cache(settings);
    EXPECT_EQ(glyphOf(*cache.find(dictionary("/Subtype /TrueType /BaseFont /Located")), "A").id, 5u);
    EXPECT_EQ(glyphOf(*cache.find(dictionary("/BaseFont /Arial")), "A").id, 6u);
    EXPECT_EQ(faceOf(glyphOf(*cache.find(dictionary("/BaseFont /Courier")), "A")).family(), "Nimbus Mono PS");
}

TEST_F(FontsTest, FamiliesAreNamedAsPeopleWriteThem) {
    // The tag before the plus sign and style words are dropped from the family, but endings such
    // as .BI stay in it and still set the style. Flags 262208 is 262144 for forced bold plus 64
    // for italic, which counts even against Regular in the name.
    const std::tuple<std::string, std::string, bool, bool> cases[] = {
        {"/BaseFont /ABCDEF+TimesNewRomanPS-BoldMT", "Times New Roman", true, false},
        {composite("/BaseFont /X-H",
                   "/BaseFont /#BA#DA#CC#E5,Bold /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) >>"),
         "黑体", true, false},
        {"/BaseFont /Arial,Italic", "Arial", false, true},
        {"/BaseFont /ABCDEF+AdvTTf90d833a.BI", "AdvTTf90d833a.BI", true, true},
        {"/BaseFont /AdvTT2cba4af3.I", "AdvTT2cba4af3.I", false, true},
        {"/BaseFont /ABCDEF+FooSerif-Regular /FontDescriptor << /Flags 262208 >>", "FooSerif", true, true}};
    for (const auto& [entries, family, bold, italic] : cases) {
        GlyphSource& glyphs = font(entries).glyphs();
        EXPECT_EQ(std::tuple(glyphs.familyName(), glyphs.isBold(), glyphs.isItalic()),
                  std::tuple(family, bold, italic));
    }
}

TEST_F(FontsTest, AProgramThatIsNoneGetsASubstitute) {
    // The samples cover an empty stream, plain text, a lone Type 1 header and fonts cut after a
    // few bytes. None may count as a program, or the letter would be lost.
    for (const std::string& program : {""s, "no font"s, "%!PS-AdobeFont-1.0"s, trueTypeWith({}).substr(0, 60),
                                       graphics::MadeCff::cidKeyed().bytes().substr(0, 30)}) {
        const GrFont& damaged = font("/BaseFont /Helvetica" + embedded, {program});
        EXPECT_FALSE(damaged.glyphs().program());
        EXPECT_TRUE(glyphOf(damaged, "A").hasInk);
        EXPECT_EQ(textShown(damaged, "A"), "A");
    }
}

TEST_F(FontsTest, OnlyTheGlyphsThatACutProgramLostComeFromASubstitute) {
    std::string program = trueTypeWith({{3, 1, 'A', 1}, {1, 0, 'B', 69}});
    const std::string glyphs(graphics::CFontFileTrueType::fromBuffer(program)->tableBytes("glyf"));
    // A directory record holds tag, checksum, offset and length, so the offset is 8 bytes after
    // the tag. It now points to the end of the file, where 300 bytes of the glyphs are appended.
    // The recorded length is unchanged, so glyph 1 can still be read while glyph 69 lies past the
    // end.
    putBigEndian(program, program.find("glyf") + 8, program.size());
    const GrFont& cut = font("/BaseFont /Helvetica" + embedded, {program + glyphs.substr(0, 300)});
    // Equal pointers show that the intact glyph still comes from the embedded program.
    EXPECT_EQ(glyphOf(cut, "A").file, cut.glyphs().program()->file());
    EXPECT_EQ(faceOf(glyphOf(cut, "B")).family(), "Nimbus Sans");
}

TEST_F(FontsTest, DamagedProgramsStillGiveText) {
    const std::vector<std::string> seeds = {
        trueTypeWith({{1, 0, 'A', 1}, {3, 1, 'B', 2}}), graphics::MadeCff::cidKeyed().bytes(),
        graphics::MadeCff::cidKeyed().inOpenType(), readFile("/usr/share/fonts/type1/urw-base35/StandardSymbolsPS.t1")};
    fuzz(seeds, 400, [&](std::string_view program) {
        const PdfObject& both =
            dictionary("/A <<" + embedded + ">> /B <<" + composite("", embedded) + ">>", {std::string(program)});
        // A cache of its own keeps fonts made from one damaged program from serving the next.
        FontCache cache(settings_);
        for (const char* tag : {"A", "B"}) {
            const GrFont& damaged = *cache.find(both.dictGet(tag));
            // The simple font reads seven codes from these bytes, while the composite font reads
            // pairs and is left with a single byte at the end.
            for (const DecodedChar& character : decodedChars(damaged, "AB\0\3\0\5\xFF"s)) {
                const FoundGlyph& glyph = damaged.glyphs().glyphFor(character);
                EXPECT_FALSE(glyph.text.empty());
                // The outcome does not matter, since a damaged outline may fail. Reading it just
                // has to end without a crash.
                faceOf(glyph).outline(glyph.id);
            }
        }
        // The fixture keeps every document it makes, so they are dropped after each round to hold
        // memory down.
        documents_.clear();
    });
}

}  // namespace
}  // namespace folioport::pdfreader
