/*
 * Simple fonts, whose codes are single bytes, are loaded from TrueType, OpenType and Type 1 files,
 * shown on pages, saved and read back for look, copied text, widths and dictionary entries. A load
 * call returns the name under which the definition is kept; FindOrCreateFont joins that name with
 * an encoder and, if given, a text map, and fontForText picks the encoder by the text to be shown.
 * Show calls add pages in turn, so page numbers in the checks follow the order of these calls.
 * Refused input is checked by the error code that errorOf gives.
 */
#include <random>

#include "components/pdfwriter/calls/fonts/SimpleFont.h"
#include "components/pdfwriter/calls/fonts/SingleByteEncoder.h"
#include "components/pdfwriter/fonts/subsetTag.h"
#include "graphics/fonts/files/rewriteTrueType.h"
#include "platform/files/files.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"
#include "tests/components/pdfwriter/fonts/FontsTest.h"

namespace folioport::pdfwriter {
namespace {

class SimpleFontsTest : public FontsTest {
protected:
    CPdfFont& fontForText(const std::string& name, std::string_view text) {
        return fonts.FindOrCreateFont(name, fonts.encoders().GetEncoderForText(text).name());
    }
    // Pairs any program with the same metrics file, so that the forms of a Type 1 program can be
    // compared.
    std::string loadType1(std::optional<std::filesystem::path> program,
                          Type1ProgramKind kind = Type1ProgramKind::text) {
        return fonts.LoadT1FFromFile(urwType1 + ".afm", program, kind);
    }
    // Copies the font with the given tables left out. The file name is fixed, so two calls in one
    // test write to the same name.
    std::filesystem::path liberationWithout(std::initializer_list<const char*> tags) {
        auto tables = graphics::copyOfTables(*graphics::CFontFileTrueType::loadFile(liberationSans));
        for (const char* tag : tags) tables.erase(tag);
        return write("Lacking.ttf", graphics::sfnt::assemble(graphics::sfnt::trueTypeVersion, tables));
    }
};

double widthOf(const CPdfFont& font, std::string_view text) { return font.TextWidth(font.encode(text)).width; }

TEST_F(SimpleFontsTest, StandardFontsHaveTheirWidthsAndGlyphs) {
    struct Case {
        const char *font, *encoder, *text, *copied;
        int width;
    };
    // The widths are sums over the characters. In the second case 中 has no code in the encoder and
    // becomes a question mark of 556, while the no-break space counts with 278 but is missing from
    // the copied text. With Symbol the letter a is taken as a code, and that font has α there.
    const Case cases[] = {{"Helvetica", "", "Hello", "Hello", 2278},
                          {"Helvetica", "", "a\u00A0€中", "a€?", 556 + 278 + 556 + 556},
                          {"Helvetica", "CP1251", "Аx", "Аx", 667 + 500},
                          {"Times-Roman", "ISO8859-2", "Ął", "Ął", 722 + 278},
                          {"Times-Bold", "MacRomanEncoding", "é", "é", 444},
                          {"Courier", "StandardEncoding", "’", "’", 600},
                          {"Symbol", "", "aβ", "αβ", 631 + 549},
                          {"ZapfDingbats", "", "✔", "✔", 846}};
    for (const Case& example : cases) {
        const CPdfFont& font = fonts.FindOrCreateFont(example.font, example.encoder);
        EXPECT_EQ(widthOf(font, example.text), example.width) << example.text;
        showLine(font.reference(), font.encode(example.text));
    }
    save();
    for (int page = 1; page <= 7; ++page) EXPECT_EQ(copiedText(page), cases[page - 1].copied);
    EXPECT_EQ(entry(1), "<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>");
    // Array places count from 1 and this array starts at code 0: А is code 192 in CP1251, so its
    // width is at place 193.
    EXPECT_EQ(entry(3, "Widths/193"), "667");
    EXPECT_EQ(entry(7), "<</Type/Font/Subtype/Type1/BaseFont/Symbol>>");
}

TEST_F(SimpleFontsTest, MacExpertEncodingIsTheOneThatViewersKnow) {
    const CPdfFont& font = fonts.FindOrCreateFont("Helvetica", "MacExpertEncoding");
    std::string codes;
    // Codes to which the table gives no character are left out, as there would be nothing to
    // compare them with.
    for (int code = 32; code < 256; ++code) {
        if (graphics::macExpertEncoding[code]) codes += char(code);
    }
    EXPECT_EQ(codes.size(), 165);
    showLine(font.reference(), codes);
    document.SaveToFile(pdf.path());

    const std::string trace = pdf.mutool("draw -q -N -F trace -o -");
    const auto seen = XmlDocument::parse(trace);
    const pugi::xpath_node_set glyphs = seen->root().select_nodes("//g/@unicode");
    // The loop below walks both lists in step, so a difference in length has to end the test here.
    ASSERT_EQ(glyphs.size(), codes.size());
    auto glyph = glyphs.begin();
    // The codes are read as unsigned, since a negative char would index before the start of the
    // table.
    for (const std::uint8_t code : codes) {
        std::string text;
        appendUtf8(text, graphics::macExpertEncoding[code]);
        EXPECT_EQ(glyph++->attribute().value(), text) << int(code);
    }
}

TEST_F(SimpleFontsTest, EveryKindOfFontShowsAndCopiesTextInEveryKindOfEncoder) {
    // The bare CFF program is cut out of the OpenType file, so its look can be checked against
    // that same file.
    const std::string cff = write("a.cff", graphics::CFontFileTrueType::loadFile(urwOpenType)->tableBytes("CFF "));
    // The second string is the file that the page must look like. The four Type 1 loads hold one
    // design in different wrappings, so they are compared with the OpenType file.
    const std::pair<std::string, std::string> faces[] = {
        {fonts.LoadTTFFromFile(liberationSans, true), liberationSans},
        {fonts.LoadTTFFromFile(urwOpenType, true), urwOpenType},
        {loadType1(urwPfb), urwOpenType},
        {loadType1(urwType1 + ".t1"), urwOpenType},
        {loadType1(cff, Type1ProgramKind::compact), urwOpenType},
        {loadType1(urwOpenType, Type1ProgramKind::openType), urwOpenType}};
    for (const auto& [name, file] : faces) {
        showApart(fonts.FindOrCreateFont(name), "Ré'");
        showApart(fonts.FindOrCreateFont(name, "CP1251"), "RЖ€");
        // The encoder is made from the characters in one order and used in another, so the codes
        // must be looked up and not counted.
        showApart(fontForText(name, "ЖéȚμ"), "μЖéȚ");
    }
    save();
    // The checks repeat the order of the show calls, three pages for each face, so the second face
    // begins on page 4.
    int page = 0;
    for (const auto& [name, file] : faces) {
        SCOPED_TRACE(name);
        EXPECT_TRUE(looksLike(++page, file, 0, U"Ré'"));
        EXPECT_EQ(copiedText(page), "Ré'");
        EXPECT_TRUE(looksLike(++page, file, 0, U"RЖ€"));
        EXPECT_EQ(copiedText(page), "RЖ€");
        EXPECT_TRUE(looksLike(++page, file, 0, U"μЖéȚ"));
        EXPECT_EQ(copiedText(page), "μЖéȚ");
    }
    EXPECT_TRUE(readFile(pdf.path()).starts_with("%PDF-1.6"));
    EXPECT_EQ(entry(1, "BaseFont"), "/BAAAAA+Liberation#20Sans,Regular");
    EXPECT_EQ(entry(4, "BaseFont"), "/CAAAAA+C059,Italic");
}

TEST_F(SimpleFontsTest, Type1ProgramsAreCutIntoTheirSections) {
    showApart(fonts.FindOrCreateFont(loadType1(urwPfb)), "a");
    showApart(fonts.FindOrCreateFont(loadType1(urwType1 + ".t1")), "a");
    save();
    for (const int page : {1, 2}) {
        const auto lengthOf = [&](const char* key) {
            return std::stoul(entry(page, std::string("FontDescriptor/FontFile/") + key));
        };
        const std::string program = stream(page, "FontDescriptor/FontFile");
        // A PFB file begins with a binary segment header, but the embedded program has to begin
        // with the clear text itself.
        EXPECT_TRUE(program.starts_with("%!"));
        // Length1 may count the line break after eexec as well, hence the trim.
        EXPECT_TRUE(trim(program.substr(0, lengthOf("Length1"))).ends_with("eexec"));
        const std::string tail = program.substr(lengthOf("Length1") + lengthOf("Length2"));
        EXPECT_EQ(tail.size(), lengthOf("Length3"));
        EXPECT_EQ(std::ranges::count(tail, '0'), 512);
        // The third section is 512 zeros, broken into lines, followed by cleartomark. The first
        // character that is neither a zero nor a line break must therefore be the start of that
        // word.
        EXPECT_EQ(tail.find_first_not_of("0\r\n"), tail.find("cleartomark"));
    }
}

TEST_F(SimpleFontsTest, EachCodeListHasASubsetOfItsOwnAtEachSave) {
    const std::string name = fonts.LoadTTCFromFile(chineseCollection, 1, true);
    CPdfFont& first = fontForText(name, "中i");
    const std::string listName = fonts.encoders().AddToUnicodeFromText("文字")->name();
    showApart(first, "中i");
    showApart(fonts.FindOrCreateFont(name, "", listName), "字文");
    save();
    // A new character joins the existing code list instead of starting another font, so page 3
    // goes on with the font of page 1.
    EXPECT_EQ(&fontForText(name, "語"), &first);
    showApart(first, "語中");
    save();

    EXPECT_TRUE(looksLike(1, chineseCollection, 1, U"中i"));
    EXPECT_TRUE(looksLike(2, chineseCollection, 1, U"字文"));
    EXPECT_TRUE(looksLike(3, chineseCollection, 1, U"語中"));
    EXPECT_EQ(copiedText(2) + copiedText(3), "字文語中");
    EXPECT_NE(entry(1, "BaseFont"), entry(2, "BaseFont"));
    // 中, i and 語 were added in this order and take the last three places: 1000, 600 and 1000.
    EXPECT_EQ(entry(1, "Widths"), "[1000 1000 600 1000]");
    // 36 is 4 plus 32, the symbolic and the nonsymbolic flag, of which exactly the first must be
    // set.
    EXPECT_EQ(std::stoi(entry(1, "FontDescriptor/Flags")) & 36, 4);
    EXPECT_LT(file_size(pdf.path()), 12'000);
}

TEST_F(SimpleFontsTest, FontsWithoutCodeListsShareOneProgram) {
    const std::string name = fonts.LoadTTFFromFile(liberationSans, true);
    showApart(fonts.FindOrCreateFont(name, "CP1250"), "a");
    const std::size_t size = document.SaveToMemory().size();
    showApart(fonts.FindOrCreateFont(name, "KOI8-R"), "a");
    // The second font may add its own dictionary and widths, but the limit leaves no room for
    // another copy of the program.
    EXPECT_LT(document.SaveToMemory().size(), size + 5000);
}

TEST_F(SimpleFontsTest, ADefinitionIsKnownByItsFileAndFace) {
    const std::string name = fonts.LoadTTFFromFile(liberationSans, false);
    EXPECT_EQ(name, "Liberation Sans,Regular");
    // Replacing the leading /usr by /usr/share/.. spells the path of the same file in another way,
    // so the known name comes back.
    EXPECT_EQ(fonts.LoadTTFFromFile("/usr/share/.." + liberationSans.substr(4), false), name);
    // Without the kern table the names inside the font are unchanged but the file is another one,
    // so the definition gets a number.
    EXPECT_EQ(fonts.LoadTTFFromFile(liberationWithout({"kern"}), false), name + "-2");
    EXPECT_EQ(fonts.LoadTTCFromFile(chineseCollection, 0, false), "WenQuanYi Micro Hei,Regular");
    // A second load of the same collection face is refused, whereas LoadTTFFromFile above gives
    // back the known name.
    EXPECT_EQ(errorOf([&] { fonts.LoadTTCFromFile(chineseCollection, 0, false); }), 0x19);

    const CPdfFont& font = fonts.FindOrCreateFont(name);
    EXPECT_EQ(font.EncoderName(), "FontSpecific");
    EXPECT_EQ(std::tuple(font.GetFontAscent(), font.GetFontDescent(), font.GetFontCapHeight(), font.GetFontXHeight()),
              std::tuple(905, -211, 687, 528));
    showApart(font, "a");
    save();
    // The font was loaded with false, so it is described in the PDF but its program is left out.
    EXPECT_EQ(entry(1, "FontDescriptor/FontFile2"), "null");
}

TEST_F(SimpleFontsTest, ATrueTypeFontNeedsNeitherNamesNorOs2) {
    const std::string name = fonts.LoadTTFFromFile(liberationWithout({"name", "OS/2", "post"}), true);
    // With no name table to read, the name comes from the file, Lacking.ttf.
    EXPECT_EQ(name, "Lacking,Regular");
    const CPdfFont& font = fontForText(name, "Hé");
    // This is the same height as from the complete file, though OS/2, the table that normally
    // stores it, is gone.
    EXPECT_EQ(font.GetFontCapHeight(), 687);
    showApart(font, "Hé");
    save();
    EXPECT_TRUE(looksLike(1, liberationSans, 0, U"Hé"));
}

TEST_F(SimpleFontsTest, ASymbolFontIsAddressedByItsOwnCodes) {
    const auto source = graphics::CFontFileTrueType::loadFile(liberationSans);
    // The braces set the map to glyph 0, the missing glyph, and then the code of a alone gets the
    // glyph of Ж.
    graphics::CFontFileTrueType::CodeMap codes{};
    codes['a'] = source->glyphForCode(source->cmapIndexOf(3, 1), U'Ж');
    const auto file = write("symbols.ttf", source->writeRepaired("Symbols", &codes));
    const CPdfFont& font = fonts.FindOrCreateFont(fonts.LoadTTFFromFile(file, true));
    EXPECT_EQ(widthOf(font, "a"), 923);
    showApart(font, "a");
    save();
    EXPECT_TRUE(looksLike(1, liberationSans, 0, U"Ж"));
}

TEST(SubsetTags, CarryOverFromTheirOwnEnd) {
    // With false the carry runs from the left: Z turns to A and the second letter moves on to B.
    // With true it runs from the right: both Z of QXAAZZ turn to A and the A before them becomes
    // B.
    EXPECT_EQ(nextSubsetTag("ZAAAAA", false), "ABAAAA");
    EXPECT_EQ(nextSubsetTag("QXAAZZ", true), "QXABAA");
}

TEST_F(SimpleFontsTest, OutsideFontsSayWhatTheyWereGiven) {
    const std::string cmap = "1 begincodespacerange <00> <FF> endcodespacerange 1 beginbfchar <41> <0416> endbfchar";
    const std::string toUnicode = fonts.encoders().AddToUnicodeData(cmap)->name();
    auto& font = static_cast<SimpleFont&>(fonts.FindOrCreateFont("Garamond", "WinAnsiEncoding", toUnicode));
    // A font that is neither standard nor loaded has no known widths, so they count as 0 until
    // setWidths is called.
    EXPECT_EQ(widthOf(font, "A"), 0);
    font.setWidths('A', {700, 333.5});
    // A has 700 and B has 333.5; C and @ lie outside the given widths and add nothing.
    EXPECT_EQ(widthOf(font, "ABC@"), 1033.5);
    CPdfFontDef& definition = *fonts.FindFontDef("Garamond");
    definition.SetDescriptor({.box = {-1, -2, 3, 4}, .stemV = 40});
    definition.SetStyle(true, true);
    showLine(font.reference(), "AB");
    showLine(fonts.FindOrCreateFont("Helvetica", "", toUnicode).reference(), "A");
    save();

    EXPECT_EQ(entry(1, "Widths") + entry(1, "LastChar"), "[700 333.5]66");
    // The definition was changed after the font was made, and the file still has the new values.
    // The flags are 262144 for forced bold, 64 for italic and 32 for nonsymbolic, and the bold
    // style turns the stem of 40 into 80.
    EXPECT_EQ(entry(1, "FontDescriptor"),
              "<</Type/FontDescriptor/FontName/Garamond/Flags 262240/FontBBox[-1 -2 3 4]/Ascent 0/Descent 0/CapHeight 0"
              "/ItalicAngle -11/StemV 80>>");
    // The map gives Ж for the code 41 hex, in both fonts. B is not in the map and copies as its
    // encoding has it.
    EXPECT_EQ(copiedText(1) + copiedText(2), "ЖBЖ");
}

TEST_F(SimpleFontsTest, BreaksLinesByCharactersAndSpacesWordsByBytes) {
    // The letters take the codes 1 to 33, so that 9, 10, 12, 13 and 32 are no blanks.
    const std::string letters = "abcdefghijklmnopqrstuvwxyzABCDEFG";
    // Each character of Courier has the width 600, which is 6 points at size 10. In the second
    // font i, j, l, m and F have the codes 9, 10, 12, 13 and 32, so taking bytes for characters
    // would break lines in the wrong places.
    for (const CPdfFont* font : {&fonts.FindOrCreateFont("Courier"), &fontForText("Courier", letters + " \n")}) {
        const auto fit = [&](std::string_view text, double width, bool wrap) {
            const TextFit fit = font->MeasureText(font->encode(text), width, {.size = 10}, wrap);
            return std::pair(fit.length, fit.width);
        };
        // Four characters, 24 points, fit into 25. With wrap the line ends after the blank, which
        // counts in the length of 3 but not in the width of 12; without wrap the four characters
        // stay. ijFlm has no blank to break at, so with wrap its length is 0.
        EXPECT_EQ(fit("ij lm", 25, true), std::pair(3ul, 12.0));
        EXPECT_EQ(fit("ij lm", 25, false), std::pair(4ul, 24.0));
        EXPECT_EQ(fit("ijFlm", 25, true), std::pair(0ul, 0.0));
        EXPECT_EQ(fit("ij\nlm", 99, true), std::pair(3ul, 12.0));
        EXPECT_EQ(fit("ij lm", 30, true), std::pair(5ul, 30.0));

        const TextExtent extent = font->TextWidth(font->encode("FF a"));
        EXPECT_EQ(extent.words, 2);
        // Word spacing in a PDF goes by the byte 32. In the encoder made for the letters that byte
        // is F, which occurs twice, while the real blank has another code.
        EXPECT_EQ(extent.spaces, font->EncoderName() == "CMap1" ? 2 : 1);
        EXPECT_EQ(errorOf([&] { font->TextWidth(std::string(65'536, 'a')); }), 0x5B);
    }
}

TEST_F(SimpleFontsTest, ReadsAfmFiles) {
    // The count of 3 covers the three C lines, and no end marker follows. The glyph with code -1
    // has no place in the encoding, and the third line has no name and no blanks around its
    // semicolon, so ABC is 722 + 600 + 0 = 1322. The oversized box value is held at 32767, and the
    // angle of -12.5 is written as -12.
    const auto afm = write("a.afm",
                           "StartFontMetrics 4.1\r\nFontName Made\r\nWeight Bold\r\nItalicAngle -12.5\r\nStdVW 84\r\n"
                           "FontBBox -1 -2 99999999999 4\r\nCharacterSet Few\r\nStartCharMetrics 3\r\n"
                           "C 65 ; WX 722 ; N A ;\r\nC -1 ; WX 5 ; N unknown ;\r\nC 66;WX 600;\r\n");
    const CPdfFont& font = fonts.FindOrCreateFont(fonts.LoadT1FFromFile(afm, std::nullopt, Type1ProgramKind::text));
    EXPECT_EQ(widthOf(font, "ABC"), 1322);
    showLine(font.reference(), "A");
    save();
    EXPECT_EQ(entry(1, "FontDescriptor"),
              "<</Type/FontDescriptor/FontName/Made/Flags 262240/FontBBox[-1 -2 32767 4]/Ascent 0/Descent 0/CapHeight 0"
              "/ItalicAngle -12/StemV 84/CharSet(Few)>>");
}

TEST_F(SimpleFontsTest, RefusesWithACodeAndAddsNothing) {
    const std::string head = "StartFontMetrics\nFontName Bad\n", pfb = readFile(urwPfb),
                      t1 = readFile(urwType1 + ".t1");
    const auto afm = [&](std::string text) {
        // The lambda copies the text, because the parameter is gone by the time it runs. The file
        // is written only when the lambda is called, so one file name can serve many cases.
        return [=, this] { fonts.LoadT1FFromFile(write("bad.afm", text), std::nullopt, Type1ProgramKind::text); };
    };
    const auto program = [&](std::string bytes) { return [=, this] { loadType1(write("bad.pfb", bytes)); }; };
    const std::pair<std::function<void()>, int> cases[] = {
        {afm(""), 0x1B},
        {afm(head), 0x58},
        {afm(head + std::string(600, 'x')), 0x59},
        {afm(head + "StartCharMetrics 1\nX"), 0x1F},
        {afm(head + "StartCharMetrics 1\nC 1 ; N a"), 0x41},
        {afm(head + "StartCharMetrics 99999999999\nC 1 ; WX 1"), 0x58},
        {program(pfb.substr(0, 9000)), 0x64},
        {program(t1.substr(0, 9000)), 0x64},
        {program("cleartomark eexec"), 0x64},
        {program("eexec cleartomark"), 0x64},
        {[&] { loadType1("/nowhere"); }, 0x17},
        {[&] { fonts.LoadTTFFromFile("/nowhere", true); }, 0x17},
        {[&] { fonts.LoadTTFFromFile(write("cut.ttf", readFile(liberationSans).substr(0, 9000)), true); }, 0x5F},
        {[&] { fonts.LoadTTFFromFile(liberationWithout({"hmtx"}), true); }, 0x60},
        {[&] { fonts.LoadTTCFromFile(chineseCollection, 3, true); }, 0x40},
        {[&] { fonts.FindOrCreateFont(""); }, 0x2F},
        {[&] { fonts.FindOrCreateFont("Bad"); }, 0x2B},
        {[&] { fonts.FindOrCreateFont("Bad", "CP1"); }, 0x2B},
        {[&] { fonts.FindOrCreateFont(fonts.LoadTTFFromFile(cidKeyed, false)); }, 0x61}};
    for (const auto& example : cases) EXPECT_EQ(errorOf(example.first), example.second) << &example - cases;
    for (const char* name : {"Bad", "C059-Italic", "Liberation Sans,Regular"}) EXPECT_FALSE(fonts.FindFontDef(name));
    // A refused call must leave nothing behind: the definitions are absent, and the document has
    // as many objects as a new one.
    EXPECT_EQ(document.objects().count(), CPdfDocument().objects().count());
}

TEST_F(SimpleFontsTest, SurvivesScrambledMetricsAndPrograms) {
    const std::string pfb = readFile(urwPfb);
    std::string shortAfm = readFile(urwType1 + ".afm").substr(0, 1000);
    // The cut leaves few character lines, so the count is set to 5 to match. Old and new part are
    // both 20 characters long, 16 for the keyword and 4 for the blank and the number.
    shortAfm.replace(shortAfm.find("StartCharMetrics"), 20, "StartCharMetrics 005");
    std::mt19937 random(1);
    int loaded = 0;
    for (int round = 0; round < 40; ++round) {
        std::string metrics = shortAfm, program = pfb;
        metrics[random() % metrics.size()] = random();
        // Even rounds keep the program whole. Rounds 1, 5, 9 and so on change a byte anywhere in
        // it, and rounds 3, 7, 11 and so on change one of the first six, where a PFB has its
        // segment header.
        if (round % 2) program[random() % (round % 4 == 1 ? program.size() : 6)] = random();
        const std::string name = std::to_string(round);
        // errorOf gives 0 when nothing is thrown, so this counts the rounds that got as far as a
        // usable font.
        loaded += !errorOf([&] {
            fontForText(fonts.LoadT1FFromFile(write(name, metrics), write("p", program), Type1ProgramKind::text),
                        " !\"");
        });
    }
    EXPECT_GT(loaded, 5);
    document.pages().AddNewPage();
    save();
}

}  // namespace
}  // namespace folioport::pdfwriter
