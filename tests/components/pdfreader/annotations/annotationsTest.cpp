/*
 * Checks how a page's annotations turn into rectangles, link borders and drawn form fields. Most
 * tests build a one-page PDF in memory, open it, let a PdfAnnotList build appearances from the
 * catalog's fields and compare the operators in the resulting streams. The expected positions are
 * exact, so a change to the layout arithmetic shows up here at once. Some tests repeat annotations
 * thousands of times to prove that the work for one page has a limit. The last test sends fuzzed
 * files down the same path and only asks that it comes to an end.
 */
#include "components/pdfreader/annotations/PdfAnnotList.h"
#include "components/pdfreader/annotations/forms/CachedFieldFonts.h"
#include "components/pdfreader/fonts/FontCache.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/components/pdfreader/settings/SettingsTest.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

PdfAnnot annotationOf(const std::string& entries) { return PdfAnnot(parsed("<<" + entries + ">>")); }

// Three numbers make no rectangle and 5 is no dictionary, so only the last entry counts. Its
// corners come out sorted: 100 200 50 20 becomes 50 20 100 200.
TEST(Annotations, NeedARectangle) {
    const PdfAnnotList list(parsed("[<< /Rect [1 2 3] >> 5 << /Rect [100 200 50 20] >>]"));
    ASSERT_EQ(list.count(), 1);
    EXPECT_EQ(list.at(0).rect(), (PdfRect{50, 20, 100, 200}));
}

TEST(Annotations, FlagsChooseWhereTheyShow) {
    // Paper needs the 4. Adding 2 to it (6) hides the annotation everywhere, while adding 32 (36)
    // takes it only from the screen.
    for (const auto& [flags, onScreen, onPaper] :
         {std::tuple{0, true, false}, {4, true, true}, {6, false, false}, {36, false, true}}) {
        const PdfAnnot annotation = annotationOf(format("/F {0:d}", flags));
        EXPECT_EQ(annotation.isVisible(false), onScreen) << flags;
        EXPECT_EQ(annotation.isVisible(true), onPaper) << flags;
    }
}

TEST(Annotations, OnlyLinksHaveAFrame) {
    // The optional is dereferenced at once, so this helper is only for entries that do yield a
    // border.
    const auto frame = [](const std::string& entries) {
        return *annotationOf("/Subtype /Link " + entries).linkBorder();
    };
    EXPECT_EQ(frame("").width(), 1);
    EXPECT_EQ(frame("").color(), (std::array{0.0, 0.0, 1.0}));
    // A fourth element that is no array gives width 0, whatever the third one says. Inside a dash
    // array, an element that is no number counts as 1.
    EXPECT_EQ(frame("/Border [0 0 2 5]").width(), 0);
    EXPECT_EQ(frame("/Border [0 0 2 [3 /x]]").dash(), (std::vector{3.0, 1.0}));
    // The style in /BS wins over a /Border that is also there.
    EXPECT_EQ(frame("/Border [0 0 2 [3]] /BS << /S /U >>").type(), AnnotBorderStyle::Type::underlined);
    EXPECT_FALSE(annotationOf("/Subtype /Square").linkBorder());
}

/// The widget is object 3; objects 4 and 5 are stored appearances.
std::string formFile(const std::string& widget, const std::string& form = "/NeedAppearances true") {
    // The extra objects are numbered from 3. The widget's own entries stand before the fixed ones,
    // and the case with a narrow /Rect relies on the first of two equal keys being used. Otherwise
    // the box is 100 wide and 20 high. /F#31 spells the name F1 with an escaped digit, and the
    // operators repeat that spelling from /DA.
    return onePageFile(
        "/Annots [3 0 R]",
        {"<< " + widget + " /Subtype /Widget /Rect [10 10 110 30] /Border [0 0 0] >>", streamText("", "stored"),
         streamText("", "off")},
        "/AcroForm << " + form +
            " /Fields [3 0 R] /DA (/F#31 10 Tf) /DR << /Font << /F1 "
            "<< /Subtype /Type1 /BaseFont /Times-Roman /Encoding << /Differences [1 /Lslash] >> >> >> >> >>");
}

// Page 1 has to exist, as its pointer is used unchecked. The fields come from the catalog and the
// widgets from the page, and the list brings them together before any appearance is read.
std::vector<PdfObject> appearancesOf(const PdfDocument& document, FieldFonts* fonts = nullptr) {
    PdfAnnotList list(document.page(1)->annotations());
    list.buildFieldAppearances(document.catalog().fields(), fonts);
    std::vector<PdfObject> appearances;
    for (const PdfAnnot& annotation : list) appearances.push_back(annotation.appearance());
    return appearances;
}

/// The operators of the first appearance, in one line.
std::string shownIn(const std::string& file, FieldFonts* fonts = nullptr) {
    std::string content = decodedBytes(appearancesOf(opened(file), fonts).at(0));
    std::ranges::replace(content, '\n', ' ');
    return content;
}

// Each case has the widget, the form entries and the expected content, where "stored" is object 4
// and "off" is object 5. An unknown state falls back to /Off. With /NeedAppearances, a text field
// is drawn anew, even to an empty content when it has no value, but a push button, a signature or
// a value the font cannot write keeps what is stored.
TEST(Fields, KeepAStoredAppearanceUnlessItCanBeMadeAgain) {
    const std::string states = "/AP << /N << /On 4 0 R /Off 5 0 R >> >>";
    const std::string single = "/AP << /N 4 0 R >>";
    const std::array<std::string, 3> cases[] = {
        {states + "/FT /Btn /AS /On", "/NeedAppearances true", "stored"},
        {states + "/AS /Other", "", "off"},
        {single + "/AS /On", "", "stored"},
        {single + "/FT /Sig", "/NeedAppearances true", "stored"},
        {single + "/FT /Btn /Ff 65536 /MK << /CA (Push) >>", "/NeedAppearances true", "stored"},
        {single + "/FT /Tx /V <FEFF0416>", "/NeedAppearances true", "stored"},
        {single + "/FT /Tx /V (new)", "", "stored"},
        {single + "/FT /Tx", "/NeedAppearances true", ""},
        {"/FT /Tx", "", ""},
        {"/FT /Tx /MK << /BG [1] >>", "", "1.00 g 0 0 100.00 20.00 re f 0 g "},
        {"/AP << /N << /On 4 0 R >> >> /FT /Btn /AS /Off /MK << /BG [1] >>", "", ""},
        {"/FT /Btn /V /On /AS /Off", "/NeedAppearances true", ""},
        {"/FT /Btn /Ff 32768 /V /Off /AS /Off /MK << /CA (l) >>", "/NeedAppearances true", ""},
    };
    for (const auto& [widget, form, expected] : cases) EXPECT_EQ(shownIn(formFile(widget, form)), expected) << widget;
    // With nothing stored, the value is drawn even though the form does not ask for new
    // appearances.
    EXPECT_EQ(shownIn(formFile("/FT /Tx /V (new)", "")),
              "/Tx BMC q BT /F#31 10 Tf 1 0 0 1 2.00 6.00 Tm (new) Tj ET Q EMC ");
}

// Without fonts a character is taken as half the font size wide. Centred "abcd" at size 10 is 20
// wide and starts at (100 - 20) / 2 = 40; right-aligned at size 8 it is 16 wide and starts at 100
// - 16 - 2 = 82. Five comb cells are 20 wide each, so two right-aligned characters begin in the
// fourth one, at 60 + 2.
TEST(Fields, ShowTheirValues) {
    // Plain strings stand for themselves; in pairs the first is the stored value and the second
    // the text shown, so /V (de) draws "German". With /TI 1 the list starts at its second option.
    const std::string options = "/FT /Ch /Opt [(first) [(de) (German)] [(fr) (French)]] ";
    // Size 0 means a fitting size: 16 characters in a usable width of 96 give 96 / (16 * 0.5) =
    // 12. A single "a" is limited by the height of 20, and a box of width 2 still gets size 1. A
    // border of width 2 is stroked along its middle, hence the rectangle from 1 to 99, and the
    // content is clipped inside it, from 2 to 98.
    const std::pair<std::string, std::string> cases[] = {
        {"/FT /Tx /V <FEFF00E920AC0028>", R"((\351\200\() Tj)"},
        {"/FT /Tx /V <FEFF00610416>", "(a?) Tj"},
        {"/FT /Tx /Ff 8192 /V <FEFF00E90416>", "(**) Tj"},
        {"/FT /Tx /V (abcd) /Q 1", "1 0 0 1 40.00 6.00 Tm"},
        {"/FT /Tx /V (abcd) /Q 2 /DA (1 0 0 rg/F1 8 Tf 2 0 0 2 7 7 Tm)",
         "1 0 0 rg /F1 8 Tf 2 0 0 2 82.00 6.80 Tm (abcd)"},
        {"/FT /Tx /V (AB) /Q 2 /Ff 16777216 /MaxLen 5", "62.00 6.00 Tm (A) Tj 20.00 0 Td (B) Tj"},
        {"/FT /Tx /V (one two three four five\\r\\nsix) /Ff 4096",
         "0.00 20.00 Tm 2.00 -10.00 Td (one two three four) Tj 0.00 -10.00 Td (five) Tj 0.00 -10.00 Td (six) Tj"},
        {"/FT /Tx /V (a\\nb) /Ff 4096 /DA (/F1 0 Tf)", "/F1 8.00 Tf"},
        {"/FT /Tx /V (0123456789abcdef) /DA (/F1 0 Tf)", "/F1 12.00 Tf"},
        {"/FT /Tx /V (a) /DA (/F1 0 Tf) /Rect [0 0 2 20]", "/F1 1.00 Tf"},
        {"/FT /Tx /V (a) /DA (1 g)", "/Helv 20.00 Tf 1 g"},
        {"/FT /Btn /V /On /AS /On", "/ZaDb 10 Tf 1 0 0 1 47.50 6.00 Tm (3) Tj"},
        {"/FT /Btn /Ff 32768 /V /b /AS /b /MK << /BC [1 0 0] >>", "1.00 0.00 0.00 rg 54.00 10.00 m"},
        {"/FT /Btn /Ff 32768 /MK << /CA (l) /BG [1] >>", "1.00 g 60.00 10.00 m"},
        {"/FT /Btn /Ff 32768 /MK << /CA (4) /BG [1] >>", "1.00 g 0 0 100.00 20.00 re f"},
        {"/FT /Btn /Ff 65536 /MK << /CA (Push) /BG [0.5] >>", "0.50 g 0 0 100.00 20.00 re f 0 g q BT /F#31"},
        {options + "/Ff 131072 /V (de)", "(German) Tj"},
        {options + "/V [(de)] /TI 1",
         "0.00 7.00 100.00 11.00 re f BT /F#31 10 Tf 1 0 0 1 2.00 9.00 Tm 1 g (German) Tj ET Q q BT"},
        {"/FT /Tx /MK << /BC [0 0 0 1] >> /BS << /S /D /D [3] /W 2 >>",
         "[ 3.00] 0 d 2.00 w 0.00 0.00 0.00 1.00 K 1.00 1.00 98.00 18.00 re s 2.00 2.00 96.00 16.00 re W n"},
        {"/FT /Tx /MK << /BC [0.5] >> /BS << /S /B >>",
         "0.75 g 0 0 m 0 20.00 l 100.00 20.00 l 99.00 19.00 l 1.00 19.00 l 1.00 1.00 l f 0.25 g"},
    };
    for (const auto& [widget, expected] : cases)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, expected, shownIn(formFile(widget))) << widget;
}

TEST(Fields, BringMissingFontsAndAreTurned) {
    // A turn of -270 degrees equals one of 90, so the box is 20 by 100 instead of 100 by 20. /Lost
    // is not among the form's fonts, so the appearance has to carry Helvetica in its own
    // resources.
    const PdfDocument document = opened(formFile("/FT /Tx /V (a) /DA (/Lost 9 Tf) /MK << /R -270 >>"));
    const PdfObject form = appearancesOf(document).at(0);
    EXPECT_EQ(form.dictGet("Resources").dictGet("Font").dictGet("Helv").dictGet("BaseFont").asName(), "Helvetica");
    EXPECT_EQ(form.dictGet("BBox").asNumbers(), (std::vector<double>{0, 0, 20, 100}));
    EXPECT_EQ(form.dictGet("Matrix").asNumbers(), (std::vector<double>{0, 1, -1, 0, 0, 0}));
}

TEST(Fields, InheritThroughRingsAndMatchOnlyTheirOwnWidgets) {
    const std::string widget = "/Subtype /Widget /Rect [0 0 90 20]";
    // Object 3 is its own parent and its own kid and is listed twice, so walking up or down must
    // notice what it has already seen. Object 4 names no parent and gets its value through /Kids
    // alone. The direct widget on the page looks just like the direct kid, but equal content does
    // not make them the same widget, so it stays without an appearance.
    const PdfDocument document =
        opened(onePageFile("/Annots [<<" + widget + ">> 4 0 R 5 0 R]",
                           {"<< /FT /Tx /V (shared) /Parent 3 0 R /Kids [3 0 R 4 0 R 5 0 R <<" + widget + ">>] >>",
                            "<<" + widget + ">>", "<<" + widget + " /Parent 3 0 R /V (own) >>"},
                           "/AcroForm << /Fields [3 0 R 3 0 R] >>"));
    const std::vector<PdfObject> appearances = appearancesOf(document);
    EXPECT_FALSE(appearances.at(0).isStream());
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "(shared)", decodedBytes(appearances.at(1)));
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "(own)", decodedBytes(appearances.at(2)));
}

TEST(Annotations, ThatShareOneLongTextAreBounded) {
    std::string many;
    for (int i = 0; i < 5000; ++i) many += "3 0 R 4 0 R ";
    // Both annotations refer to one string of 4 MiB. Drawing it for all 5000 widgets would take
    // about 20 GiB, so the limit has to follow the amount of text and not only the number of
    // annotations.
    const PdfDocument document =
        opened(onePageFile("/Annots [" + many + "]",
                           {"<< /Subtype /Widget /Rect [0 0 9 9] /FT /Tx /V 5 0 R >>",
                            "<< /Subtype /Link /Rect [0 0 9 9] /Dest 5 0 R >>", "(" + std::string(4 << 20, '!') + ")"},
                           "/AcroForm << /Fields [3 0 R] >>"));
    EXPECT_LT(std::ranges::count_if(appearancesOf(document), &PdfObject::isStream), 20);
    EXPECT_LT(document.pageLinks(1)->count(), 20);
}

// Object 4 is its own parent, so every one of the 5000 equal widgets climbs into a ring. The text
// is a single letter here, which leaves the climbing as the cost that has to be limited.
TEST(Fields, BelowManyAncestorsAreBounded) {
    std::string many;
    for (int i = 0; i < 5000; ++i) many += "3 0 R ";
    const PdfDocument document = opened(
        onePageFile("/Annots [" + many + "]",
                    {"<< /Subtype /Widget /Rect [0 0 9 9] /FT /Tx /V (a) /Parent 4 0 R >>", "<< /Parent 4 0 R >>"},
                    "/AcroForm << /Fields [3 0 R] >>"));
    EXPECT_LT(std::ranges::count_if(appearancesOf(document), &PdfObject::isStream), 200);
}

TEST(Annotations, OfOnePageAreBounded) {
    const PdfObject link = parsed("<< /Subtype /Link /Rect [0 0 9 9] /Dest /a >>");
    PdfArray many;
    while (many.length() < 70'000) many.append(link);
    // Both lists stop at 65,536 entries, although 70,000 valid ones are given.
    EXPECT_EQ(PdfAnnotList(many).count(), 1 << 16);
    EXPECT_EQ(PdfLinkList(many).count(), 1 << 16);
}

class FieldsWithFonts : public SettingsTest {
protected:
    const EngineSettings settings_{pdfrc("")};
};

// Widths now come from the fonts. In Times-Roman the two characters take 6.11 + 2.78 = 8.89 at
// size 10, so right-aligned text starts at 100 - 2 - 8.89 = 89.11. The composite font gives 8 for
// its one character, hence (100 - 8) / 2 = 46. A character the font lacks is written in /StandIn,
// after which the field's own font is selected again.
TEST_F(FieldsWithFonts, UseTheCodesAndWidthsOfTheFont) {
    const std::string unicodeMap =
        "1 begincodespacerange <0000> <FFFF> endcodespacerange 1 beginbfchar <0141> <0416> endbfchar";
    const std::string composite = onePageFile(
        "/Annots [3 0 R]",
        {"<< /Subtype /Widget /Rect [0 0 100 20] /FT /Tx /V <FEFF0416> /Q 1 >>", streamText("", unicodeMap)},
        "/AcroForm << /Fields [3 0 R] /DA (/C 10 Tf) /DR << /Font << /C << /Subtype /Type0 /Encoding /Identity-H "
        "/ToUnicode 4 0 R /DescendantFonts [<< /Subtype /CIDFontType2 /DW 800 >>] >> >> >> >>");
    const std::pair<std::string, std::string> cases[] = {
        {formFile("/FT /Tx /V <FEFF01410069> /Q 2"), R"(89.11 6.00 Tm (\001i) Tj)"},
        {formFile("/FT /Btn /V /On /MK << /CA (4) >>"), "45.77 6.00 Tm (4) Tj"},
        {composite, R"(46.00 6.00 Tm (\001A) Tj)"},
        {formFile("/FT /Tx /V <FEFF006904160069>"), R"((i) Tj /StandIn 10 Tf (\004\026) Tj /F#31 10 Tf (i) Tj)"},
    };
    for (const auto& [file, expected] : cases) {
        // A new cache for each case keeps fonts of an earlier file from answering for this one.
        FontCache cache(settings_);
        CachedFieldFonts fonts(cache);
        EXPECT_PRED_FORMAT2(testing::IsSubstring, expected, shownIn(file, &fonts));
    }
}

TEST_F(FieldsWithFonts, SearchOnlySoManyCompositeFontsForTheirCharacters) {
    const std::string text =
        "<< /Subtype /Type0 /Encoding /Identity-H /ToUnicode 3 0 R /DescendantFonts [<< /Subtype /CIDFontType2 >>] >>";
    // The fonts are parsed against this document so that their reference to object 3 finds the
    // map.
    const PdfDocument document = opened(onePageFile("", {streamText("", "1 beginbfchar <0141> <0416> endbfchar")}));
    FontCache cache(settings_);
    CachedFieldFonts fonts(cache);
    int searched = 0;
    // Each round parses a new font object, so no result can be reused. All 20 fonts have the
    // character, but the shared CachedFieldFonts gives up after searching 16.
    for (int count = 0; count < 20; ++count)
        searched += fonts.glyphOf(parsed(text, &document.xrefTable()), U'Ж').has_value();
    EXPECT_EQ(searched, 16);
}

TEST(Fields, Fuzz) {
    const std::string look = "/MK << /BC [1 0 0] /BG [1] /R 90 >> /BS << /S /I /W 2 >> /DA (/F1 0 Tf 1 0 0 1 0 0 Tm) ";
    // The seeds lead to different drawing code: wrapped lines, comb cells, a list with a
    // selection, a radio button and, in the last one, a link to another file.
    fuzz({formFile(look + "/FT /Tx /V (one two\\nthree) /Ff 4096"),
          formFile(look + "/FT /Tx /V (12) /Ff 16777216 /MaxLen 4"),
          formFile(look + "/FT /Ch /Opt [(a) [(b) (c)]] /V (b) /TI 1"),
          formFile(look + "/FT /Btn /Ff 32768 /V /a /AS /a"),
          formFile("/Subtype /Link /A << /S /GoToR /F (/c/d) /D [0 /XYZ 1 2 3] >>")},
         1500, [](std::string_view bytes) {
             const PdfDocument document = opened(std::string(bytes));
             // appearancesOf() uses page 1 unchecked, so a file without pages must stop here.
             if (document.pageCount() == 0) return;
             appearancesOf(document);
             document.pageLinks(1);
             document.catalog().outline();
         });
}

}  // namespace
}  // namespace folioport::pdfreader
