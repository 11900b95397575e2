/*
 * Writes configurations into a folder of the test's own, builds EngineSettings from them and asks
 * for what they set: plain values, fonts, character maps and glyph names. The files that a
 * configuration names are written before the settings are built from it. Good entries stand beside
 * bad ones, to show that a bad one leaves the default or the earlier value as it was. Font name
 * cleaning, the standard faces and the work folder are tested without a configuration.
 */
#include <sys/stat.h>

#include "components/pdfreader/cmaps/CodeToUnicodeMap.h"
#include "components/pdfreader/cmaps/UnicodeOutputMap.h"
#include "components/pdfreader/settings/WorkFolder.h"
#include "components/pdfreader/settings/cleanFontName.h"
#include "components/pdfreader/settings/standardFaces.h"
#include "platform/object/Failure.h"
#include "tests/components/pdfreader/settings/SettingsTest.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

TEST_F(SettingsTest, ScalarsTakeOnlyValuesOfTheirForm) {
    // The lines end in CR, CR LF and LF by turns, and each of these has to end an entry.
    const EngineSettings settings(
        pdfrc("antialias no\rstrokeAdjust No\r\nvectorAntialias no no\n# psCrop no\n"
              "psEmbedType1Fonts no\npsLevel level3Sep\npsLevel level3sep\ntextEOL mac\n"
              "screenType clustered\nscreenSize -\nscreenDotRadius 4x\nscreenGamma 1.5.2\n"
              "psPaperSize A3\npsPaperSize A9\nurlCommand 'open \"it\" \n"
              "psFile " +
              std::string(600, 'x') + " errQuiet yes"));
    const ScalarSettings& scalars = settings.scalars();
    EXPECT_FALSE(scalars.antialias || scalars.psEmbedType1 || scalars.errQuiet);
    // All three stay on: "No" has the wrong case, the second "no" is one word too many, and the
    // line of psCrop is a comment.
    EXPECT_TRUE(scalars.strokeAdjust && scalars.vectorAntialias && scalars.psCrop);
    // The later "level3sep" differs in case, so it is refused and does not undo the good line
    // before it.
    EXPECT_EQ(scalars.psLevel, PsLevel::level3Sep);
    EXPECT_EQ(scalars.textEOL, LineEnd::carriageReturn);
    EXPECT_EQ(scalars.screenType, ScreenType::clustered);
    // Numbers are read by their beginning: a lone minus sign gives 0 and "1.5.2" gives 1.5. "4x"
    // is refused and leaves -1.
    EXPECT_EQ(scalars.screenSize, 0);
    EXPECT_EQ(scalars.screenDotRadius, -1);
    EXPECT_EQ(scalars.screenGamma, 1.5);
    // A3 is 842 by 1190 points, and the unknown A9 after it does not reset that.
    EXPECT_EQ(scalars.psImageableArea, (std::array{0, 0, 842, 1190}));
    // Single quotes keep the double quotes and the last space inside them.
    EXPECT_EQ(scalars.urlCommand, "open \"it\" ");
    // Three words follow psFile on its line, so neither psFile nor the errQuiet among them is
    // taken.
    EXPECT_FALSE(scalars.psFile);
}

TEST_F(SettingsTest, RubbishAndFilesThatIncludeThemselvesEnd) {
    // Opening a pipe without a writer for reading normally blocks, so the test would hang here if
    // the include waited for one.
    ASSERT_EQ(mkfifo((folder_.path() / "pipe").c_str(), 0600), 0);
    write("other", "textEncoding UTF-8");
    // The configuration includes itself four times, so without a bound each level would be four
    // times as large as the one above. The s suffix keeps the text from ending at its first byte,
    // which is zero.
    const EngineSettings settings(
        pdfrc("\0\xFF\"\n''\ninclude @/pipe\ninclude @/other\ninclude @/pdfrc\ninclude @/pdfrc\ninclude @/pdfrc\n"
              "include @/pdfrc\ninclude @/missing\npsDuplex yes"s));
    // This entry stands behind all the includes, so it is only set if reading goes on after each
    // of them.
    EXPECT_TRUE(settings.scalars().psDuplex);
    EXPECT_EQ(settings.textEncodingMap()->encode(U'€'), "€");
}

TEST_F(SettingsTest, FindsTheConfiguredFonts) {
    const auto located = write("my fonts/Foo.pfb", "");
    // Lies beside the font folder, not in it, so that "../Outside" names a file that exists.
    write("Outside.pfb", "");
    const EngineSettings settings(pdfrc(R"(
        displayFontT1 Foo /old.pfb
        displayFontTT Foo "/my fonts/foo.ttf"
        displayFontTT Bar /a.ttf /b.ttf
        displayNamedCIDFontT1 Mincho /named.otf
        displayCIDFontTT Adobe-Japan1 /japan.ttf
        fontDir "@/my fonts"
        psFont Foo Foo-Regular
        psNamedFont16 Mincho V Named V
        psFont16 Adobe-Japan1 H Ryumin H)"));
    // The later entry for the same font wins, even though it is of the other type.
    EXPECT_EQ(settings.findDisplayFont("Foo")->path, "/my fonts/foo.ttf");
    EXPECT_EQ(settings.findDisplayFont("Foo")->fileType, DisplayFontParam::FileType::trueType);
    // An entry with two files is refused as a whole.
    EXPECT_FALSE(settings.findDisplayFont("Bar"));
    // An entry for the font's own name goes before one for its collection, which serves Gothic in
    // the next line.
    EXPECT_EQ(settings.findCidDisplayFont("Mincho", "Adobe-Japan1")->path, "/named.otf");
    EXPECT_EQ(settings.findCidDisplayFont("Gothic", "Adobe-Japan1")->path, "/japan.ttf");
    EXPECT_FALSE(settings.findCidDisplayFont("Gothic", "Adobe-GB1"));
    // The endings are tried one after the other: there is no Foo.pfa, but a Foo.pfb.
    EXPECT_EQ(settings.searchFontFolders("Foo", {".pfa", ".pfb"}), located);
    EXPECT_EQ(settings.searchFontFolders("../Outside", {".pfb"}), "");
    // As a C string this name would end at the zero byte and find Foo.pfb without the ending asked
    // for.
    EXPECT_EQ(settings.searchFontFolders("Foo.pfb\0"s, {".ttf"}), "");
    EXPECT_EQ(settings.psFontFor("Foo")->psFontName, "Foo-Regular");
    // Writing mode 1 is vertical. Mincho has an entry of its own for V only, so in mode 0 the
    // entry of the collection for H answers.
    EXPECT_EQ(settings.psFont16For("Mincho", "Adobe-Japan1", 1)->psFontName, "Named");
    EXPECT_EQ(settings.psFont16For("Mincho", "Adobe-Japan1", 0)->psFontName, "Ryumin");
}

TEST_F(SettingsTest, ReadsTheConfiguredMaps) {
    // The line number, counted from 0, is the CID: 1 is U+0041 and 3 is U+1D70B. The unreadable
    // line still counts, or 3 would move to 2.
    write("cids", "0\r\n41\nnothing\n1D70B\n");
    write("replacements", "fb01 66 0x69\n41\nzz 42\n");
    // Three words are a range: 41 to 43 become 61 and up, so B gives 62, which is "b". A single
    // code may have five bytes, but not the 17 of C7, and a range may not have five.
    write("output", "0041 0043 61\n00E9 65CC81\n00C6 0102030405\n00C7 " + std::string(34, '1') + "\n1 2 0102030405");
    const EngineSettings settings(
        pdfrc("cidToUnicode Adobe-Japan1 @/cids\nunicodeToUnicode Garamond @/replacements\nunicodeMap Mine @/output"));

    const auto cids = settings.cidToUnicode("Adobe-Japan1");
    // CID 2 is the unreadable line and 7 lies past the end; both give no text.
    EXPECT_EQ(cids->text(1) + cids->text(2) + cids->text(3) + cids->text(7), "A𝜋");
    // The entry for Garamond also serves a name with a subset tag before it and a style behind it.
    const auto replacements = settings.unicodeToUnicode("ABCDEF+Garamond-Bold");
    EXPECT_EQ(replacements->text(0xFB01) + replacements->text('A'), "fi");
    EXPECT_FALSE(settings.unicodeToUnicode("Times"));

    const auto output = settings.unicodeMapFor("Mine");
    EXPECT_EQ(output->encode('B') + output->encode(0xE9) + output->encode(0xC6), "be\xCC\x81\1\2\3\4\5");
    EXPECT_EQ(output->encode(0xC7) + output->encode(1) + output->encode('D'), "");
    EXPECT_FALSE(settings.unicodeMapFor("Yours"));
}

TEST_F(SettingsTest, GlyphNamesGiveTheirText) {
    write("names", "2603 snowman\n42 A surplus\nlonely\n");
    const EngineSettings settings(pdfrc("nameToUnicode @/names"));
    // The file goes before the built-in names, so A is B here. A suffix after a dot is dropped and
    // underscores join parts, but "." and "_" alone stay themselves. One surrogate, as in
    // uni0041D800, spoils the whole name.
    const std::pair<const char*, std::u32string> cases[] = {{"snowman", U"☃"},    {"A", U"B"},
                                                            {"afii10024", U"Ж"},  {"uni0416", U"Ж"},
                                                            {"u1D70B", U"𝜋"},     {"f_f_i", U"ffi"},
                                                            {"a.sc", U"a"},       {"uni00660069.alt", U"fi"},
                                                            {"fi", U"ﬁ"},         {"Asmall", U"\uF761"},
                                                            {".", U"."},          {"_", U"_"},
                                                            {"[", U""},           {".notdef", U""},
                                                            {"uni0041D800", U""}, {"a20", U""},
                                                            {"G41", U""},         {"", U""}};
    for (const auto& [name, text] : cases) EXPECT_EQ(settings.textForGlyphName(name), text) << name;
    // a20 is a name of ZapfDingbats and has a meaning only when the caller asks for that font.
    EXPECT_EQ(settings.unicodeForGlyphName("a20", true), U'✔');
    // The two letters of f_i do not fit into one code, so the answer is 0.
    EXPECT_EQ(settings.unicodeForGlyphName("f_i"), 0u);

    // 0 means that there is no code. 0xDB belongs to currency, so Euro has none.
    for (const auto& [name, code] : {std::pair("space", 0x20),
                                     {"Omega", 0xBD},
                                     {"Delta", 0xC6},
                                     {"mu", 0xB5},
                                     {"currency", 0xDB},
                                     {"apple", 0xF0},
                                     {"Euro", 0},
                                     {"nothing", 0}}) {
        EXPECT_EQ(settings.macRomanCodeForGlyphName(name), code) << name;
    }
}

TEST(FontNames, LoseTheirTagAndStyle) {
    // A tag is six capitals and a plus sign, so "Abcdef+" stays. Roman is dropped behind a hyphen
    // but kept within NimbusRoman, and "Bold" alone stays, as nothing would be left of the family.
    const std::tuple<const char*, const char*, bool, bool> cases[] = {
        {"ABCDEF+TimesNewRomanPS-BoldItalicMT", "TimesNewRoman", true, true},
        {"TimesNewRomanPSMT", "TimesNewRoman", false, false},
        {"Times-New-Roman,Bold", "Times-New-Roman", true, false},
        {"Palatino-Roman", "Palatino", false, false},
        {"NimbusRoman-Regular", "NimbusRoman", false, false},
        {"DejaVu Sans Bold Oblique", "DejaVu Sans", true, true},
        {"Arial,Italic", "Arial", false, true},
        {"Abcdef+Foo", "Abcdef+Foo", false, false},
        {"Bold", "Bold", false, false}};
    for (const auto& [name, family, bold, italic] : cases) {
        const FamilyAndStyle cleaned = cleanFontName(name);
        EXPECT_EQ(std::tie(cleaned.family, cleaned.bold, cleaned.italic), std::tie(family, bold, italic)) << name;
    }
}

TEST_F(SettingsTest, StandardFontsHaveTheirFaces) {
    for (const auto& [name, face] : {std::pair("Times-Roman", "NimbusRoman-Regular"),
                                     {"Helvetica-BoldOblique", "NimbusSans-BoldItalic"},
                                     {"Courier-Bold", "NimbusMonoPS-Bold"},
                                     {"Symbol", "StandardSymbolsPS"},
                                     {"ZapfDingbats", "D050000L"}}) {
        // A font file holds the name of its face, so the bytes themselves tell which one was
        // found.
        EXPECT_NE(findStandardFace(name)->file->bytes.find(face), std::string_view::npos) << name;
    }
    EXPECT_FALSE(findStandardFace("Arial"));
}

TEST_F(SettingsTest, WorkFolderIsMadeWhenAskedForAndGoesWithItsOwner) {
    {
        WorkFolder work(folder_.path());
        // Has to come before the first call of path(), which makes the folder.
        EXPECT_TRUE(is_empty(folder_.path()));
        writeFile(work.path() / "font", "");
        EXPECT_EQ(work.path().parent_path(), folder_.path());
    }
    // The work folder went with its owner at the brace, along with the file in it.
    EXPECT_TRUE(is_empty(folder_.path()));
    EXPECT_THROW(WorkFolder(folder_.path() / "missing").path(), Failure);
}

}  // namespace
}  // namespace folioport::pdfreader
