/*
 * Builds one small PDF page for each kind of font and checks that the ways of handling it agree.
 * The page is painted directly, written straight to a new PDF, and recorded and then replayed both
 * to a painter and to a PDF writer. The yardstick is mutool's painting of the source file. The
 * pictures need to agree only roughly, but the extracted letters of written files must match
 * exactly.
 */
#include <fstream>

#include "interfaces/IKwDocumentRenderer.h"
#include "tests/components/pdfreader/fontexport/FontPages.h"

namespace folioport::pdfreader {
namespace {

using graphics::MadeCff;

// The streams given to fontPage become objects 4, 5, 6 and so on in their order, so references
// such as "6 0 R" break when a stream is inserted or moved.
std::vector<PageCase> pagesOfEachKindOfFont() {
    const std::string openType = readFile(graphics::nimbusSans), trueType = streamText("", trueTypeFor("abHi"));
    const std::string cff =
        streamText("/Subtype /Type1C", graphics::CFontFileTrueType::fromBuffer(openType)->tableBytes("CFF "));
    const std::string type1 = streamText("", readFile("/usr/share/fonts/type1/urw-base35/C059-Italic.t1"));
    // Codes 1 and 2 are H and i through Differences, with widths 700.5 and 300. A fractional width
    // shows whether widths survive rounding on the way.
    const std::string simple =
                          " /BaseFont /Arial /FirstChar 1 /LastChar 2 /Widths [700.5 300] /Encoding << /BaseEncoding "
                          "/WinAnsiEncoding /Differences [1 /H /i] >>",
                      letters = "3 Tc [<0102> 200 <02>] TJ 0 -40 Td <01> Tj", cids = "[<00050003> -300 <0005>] TJ";
    // CID 3 is 600 wide, CID 4 is 0 and CID 5 is 500.4. The map in object 6 holds two bytes for
    // each CID, so its fourth and sixth words send CID 3 to glyph 69 and CID 5 to glyph 68.
    const std::string mapped = "/W [3 [600 0 500.4]] /CIDToGIDMap 6 0 R" + embeddedAs("FontFile2", 4);
    const std::vector<std::string> mappedObjects{trueType, toUnicodeStream(),
                                                 streamText("", graphics::words({0, 0, 0, 69, 0, 68}))};
    MadeCff keyed = MadeCff::cidKeyed();
    // The first glyph is a bare endchar and therefore empty, so a CID that wrongly falls back to
    // it leaves no ink.
    keyed.glyphs = {"\x0E", graphics::cffTriangle(400), graphics::cffTriangle(800)};
    const std::string keyedFont =
        compositeEntries("/Identity-H /ToUnicode 5 0 R", "CIDFontType0", "/DW 800" + embeddedAs("FontFile3", 4));
    std::vector<std::string> withCMap = mappedObjects;
    // ToUnicode is looked up by code and not by CID. The encoding below reads one byte at a time,
    // so the two-byte map of the other cases must be replaced.
    withCMap[1] =
        cmapStream("", "1 begincodespacerange <00> <FF> endcodespacerange 1 beginbfrange <61> <62> <0061> endbfrange");
    // Being fourth, this stream is object 7, which OwnCMap names as its encoding. Code 61 becomes
    // CID 5 and then glyph 68, while code 62 becomes CID 3 and then glyph 69.
    withCMap.push_back(cmapStream(
        "/Type /CMap /CMapName /Own /CIDSystemInfo << /Registry (Adobe) /Ordering (Identity) /Supplement 0 >>",
        "1 begincodespacerange <00> <FF> endcodespacerange 2 begincidchar <61> 5 <62> 3 endcidchar"));
    return {
        fontPage("Standard", "/Subtype /Type1 /BaseFont /Times-Bold", "5 Tw (Hi i) Tj"),
        fontPage("NotEmbedded", "/Subtype /TrueType" + simple, letters),
        fontPage("Type1", "/Subtype /Type1" + simple + embeddedAs("FontFile"), letters, {type1}),
        fontPage("Cff", "/Subtype /Type1" + simple + embeddedAs("FontFile3"), letters, {cff}),
        fontPage("OpenType", "/Subtype /Type1" + simple + embeddedAs("FontFile3"), letters,
                 {streamText("/Subtype /OpenType", openType)}),
        fontPage("TrueType", "/Subtype /TrueType" + simple + embeddedAs("FontFile2"), "80 Tz " + letters, {trueType}),
        fontPage("WrongKind", "/Subtype /TrueType" + simple + embeddedAs("FontFile2"), letters, {cff}),
        fontPage("CidTrueType", compositeEntries("/Identity-H /ToUnicode 5 0 R", "CIDFontType2", mapped), cids,
                 mappedObjects),
        fontPage("OwnCMap", compositeEntries("7 0 R /ToUnicode 5 0 R", "CIDFontType2", mapped), "(aba) Tj", withCMap),
        fontPage("Vertical",
                 compositeEntries("/Identity-V /ToUnicode 5 0 R", "CIDFontType2", mapped + " /W2 [3 [-700 100 500]]"),
                 "20 25 Td [<00050003> 100 <0005>] TJ", mappedObjects),
        fontPage("CidCff", keyedFont, cids, {streamText("/Subtype /CIDFontType0C", keyed.bytes()), toUnicodeStream()}),
        fontPage("CidOpenType", keyedFont, cids,
                 {streamText("/Subtype /OpenType", keyed.inOpenType()), toUnicodeStream()}),
        fontPage("Type3",
                 "/Subtype /Type3 /FontBBox [0 0 8 8] /FontMatrix [0.1 0 0 0.1 0 0] /CharProcs << /H 4 0 R >> "
                 "/Encoding << /Differences [72 /H] >> /FirstChar 72 /LastChar 72 /Widths [10]",
                 "(HH) Tj", {streamText("", "10 0 0 0 8 8 d1 0 0 8 8 re f")})};
}

/// The share of the ink that lies elsewhere, in squares of four points.
double differenceOf(const PagePixels& one, const PagePixels& other) {
    // A square of 4 by 4 pixels is compared by its sum, so edges may shift a little inside it at
    // no cost. The result is relative to the ink of the first page and can exceed 1: ink moved
    // wholly to other squares counts twice and gives 2. A blank first page gives NaN or infinity,
    // which fails EXPECT_LT.
    constexpr int side = 4;
    double ink = 0, difference = 0;
    for (int square = 0; square < 25 * 25; ++square) {
        int first = 0, second = 0;
        for (int pixel = 0; pixel < side * side; ++pixel) {
            // Square 26 starts at (4, 4), and its pixel 5 lies one further in both directions, at
            // (5, 5).
            const int x = square % 25 * side + pixel % side, y = square / 25 * side + pixel / side;
            first += 255 - one.at(x, y)[0];
            second += 255 - other.at(x, y)[0];
        }
        ink += first;
        difference += std::abs(first - second);
    }
    return difference / ink;
}

std::string lettersOf(const SavedPdf& pdf) {
    // A pipeline ends with the status of cat, so a failing mutool shows only as missing text.
    std::string text = outputOf("mutool draw -q -F text -o - " + pdf.path().string() + " 2>/dev/null | cat");
    // Blanks and line ends are guessed from positions and may differ between equal pages, so just
    // the order of the letters counts.
    std::erase_if(text, [](char character) { return character == ' ' || character == '\n' || character == '\f'; });
    return text;
}

class AllWays : public testing::TestWithParam<PageCase> {
protected:
    static constexpr double alike = 0.2;

    // The temporary stream is closed at the end of this statement, so the file is complete before
    // another program reads it.
    AllWays() { std::ofstream(source_.path()) << GetParam().file(); }

    void expectLikeSource(const SavedPdf& pdf) const {
        EXPECT_TRUE(pdf.isSound());
        // Ghostscript is quiet on a good file, so output of any sort counts as a complaint.
        EXPECT_EQ(outputOf("gs -q -dBATCH -dNOPAUSE -dPDFSTOPONERROR -sDEVICE=nullpage " + pdf.path().string()), "");
        EXPECT_LT(differenceOf(paintedByMutool(source_.path()), paintedByMutool(pdf.path())), alike);
        EXPECT_EQ(lettersOf(pdf), lettersOf(source_));
    }

    const SavedPdf source_;
    const PdfDocument document_ = opened(GetParam().file());
};

TEST_P(AllWays, GiveOneResult) {
    const PagePixels wanted = paintedByMutool(source_.path());
    // Without this, two files that both lack text would pass the comparison of letters.
    EXPECT_NE(lettersOf(source_), "");
    EXPECT_LT(differenceOf(wanted, paintedByUs(document_)), alike);

    const SavedPdf written;
    writeAsNewPdf(document_, written.path());
    expectLikeSource(written);

    const auto pages = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    // The recorder needs an open page before displayPage draws into it. displayPage counts pages
    // from 1 and DrawPage from 0.
    pages.as<IKwRenderer>()->NewPage();
    DrawingContext context;
    displayPage(document_, 1, context, *pages.as<IKwRenderer>());
    EXPECT_LT(differenceOf(wanted, painted(100, 100, [&](IKwRenderer& painter) { pages->DrawPage(0, painter); })),
              alike);

    SCOPED_TRACE("from recorded pages");
    const auto writer = create<IPDFWriter>("CPDFWriter");
    writer->CreatePDF();
    writer.as<IKwRenderer>()->NewPage();
    pages->DrawPage(0, *writer.as<IKwRenderer>());
    // The path still holds the file of the direct way, so going on after a failed save would check
    // that file again.
    ASSERT_EQ(writer->SaveToFile(written.path()), S_OK);
    expectLikeSource(written);
}

INSTANTIATE_TEST_SUITE_P(Fonts, AllWays, testing::ValuesIn(pagesOfEachKindOfFont()),
                         [](const auto& info) { return info.param.name; });

}  // namespace

// googletest calls this for a parameter in its messages, which then show the name of the case.
void PrintTo(const PageCase& page, std::ostream* out) { *out << page.name; }

}  // namespace folioport::pdfreader
