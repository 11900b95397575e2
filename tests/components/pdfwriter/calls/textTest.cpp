/*
 * Checks text output in three ways: by the operators in the page's content stream, by the text
 * positions the writer reports, and by where mutool finds the letters. A font is first chosen with
 * SetCurrentFont and takes effect with its size through SetFontAndSizeToGState. Text calls need an
 * open text object, and a refused call must leave no trace in the content. The tests read font
 * files installed under fontFolder.
 */
#include "tests/components/pdfwriter/calls/WriterTest.h"

namespace folioport {
namespace {

const std::filesystem::path fontFolder = "/usr/share/fonts";
const std::filesystem::path trueTypeFile = fontFolder / "truetype/liberation2/LiberationSans-Regular.ttf";

class Text : public WriterTest {
protected:
    // With encodingIsText the encoding is no name but the letters themselves, from which a custom
    // encoder is made.
    void useFont(const std::string& name, double size, const std::string& encoding = {}, bool encodingIsText = false) {
        EXPECT_OK(SetCurrentFont(name, encoding, encodingIsText, ""));
        EXPECT_OK(SetFontAndSizeToGState(size));
    }

    std::string content() {
        save();
        return saved.stream("pages/1/Contents");
    }

    /// The lines that mutool reads, each as "LEFT RIGHT text": where its first and last letter reach, in whole points.
    std::string lines() {
        save();
        // In a quad, value 0 is the left and value 2 the right end of the letter's upper edge.
        // Blanks are left out when measuring, so a trailing one does not move the right end.
        return saved.mutool("draw -q -N -F stext -o -", R"py(| python3 -c '
import sys, xml.etree.ElementTree as xml
for line in xml.parse(sys.stdin).iter("line"):
    letters = [c.get("quad").split() for c in line.iter("char") if c.get("c") != " "]
    text = "".join(c.get("c") for c in line.iter("char"))
    print(round(float(letters[0][0])), round(float(letters[-1][2])), text.strip())')py");
    }
};

TEST_F(Text, operatorsKeepStateAndPosition) {
    using W = IPDFWriter;
    useFont("Courier", 10);
    EXPECT_OK(BeginText());
    EXPECT_OK(SetCharSpace(1));
    EXPECT_OK(SetWordSpace(300));
    EXPECT_OK(SetHorizontalScaling(50));
    EXPECT_OK(SetTextLeading(12));
    EXPECT_OK(SetTextRenderingMode(2));
    EXPECT_OK(SetTextRise(3));
    EXPECT_EQ(std::tuple(get(&W::GetCharSpace), get(&W::GetWordSpace), get(&W::GetHorizontalScaling),
                         get(&W::GetTextLeading), get(&W::GetTextRenderingMode), get(&W::GetTextRise)),
              std::tuple(1, 300, 50, 12, 2, 3));

    EXPECT_OK(TextOutW(100, 700, "a é"));
    // A Courier letter is 600 thousandths wide, so 6 points at size 10, and 7 with the character
    // space. Three of them and the word space of one blank give 100 + 21 + 300 = 421.
    EXPECT_EQ(get(&W::GetCurrentTextPosition), std::tuple(100 + 3 * 7 + 300, 700));
    // This call sets word space 2 and character space 0.5 for itself and for what follows. It
    // starts one leading lower at the old line start, 700 - 12 = 688, and each letter now takes
    // 6.5.
    EXPECT_OK(ShowTextNextLineEx(2, 0.5, "(€)"));
    EXPECT_EQ(get(&W::GetCurrentTextPosition), std::tuple(100 + 3 * 6.5, 688));
    // The matrix turns the text upwards and doubles it, so a move of (x, y) shifts the line start
    // by (-2y, 2x).
    EXPECT_OK(SetTextMatrix(0, 2, -2, 0, 50, 50));
    EXPECT_OK(MoveTextPos(1, 0));
    // Besides moving, this sets the leading to 5. Each of the two next lines then shifts x by 10:
    // 50 becomes 60 here, then 70 and 80.
    EXPECT_OK(MoveTextPos2(0, -5));
    EXPECT_OK(MoveToNextLine());
    EXPECT_OK(ShowTextNextLine("b"));
    EXPECT_OK(ShowText("\\"));
    // An empty text writes no operator.
    EXPECT_OK(ShowText(""));
    EXPECT_EQ(get(&W::GetTextMatrix), std::tuple(0, 2, -2, 0, 80, 52));
    EXPECT_EQ(get(&W::GetCurrentTextPosition), std::tuple(80, 52 + 2 * 13));
    // The page position has to be turned back through the matrix: from (80, 52) to (60, 62) is a
    // shift of (-20, 10), which is 5 10 Td in text units.
    EXPECT_OK(TextOutW(60, 62, "€"));
    EXPECT_OK(EndText());
    EXPECT_EQ(get(&W::GetCurrentTextPosition), std::tuple(0, 0));
    EXPECT_OK(BeginText());
    // A path cannot begin inside a text object, so ET is written first. The path left open is
    // ended with n at the save.
    EXPECT_OK(MoveTo(0, 0));
    EXPECT_EQ(content(),
              "/F1 10 Tf\nBT\n1 Tc\n300 Tw\n50 Tz\n12 TL\n2 Tr\n3 Ts\n100 700 Td\n(a \xE9)Tj\n2 0.5 (\\(\x80\\))\"\n"
              "0 2 -2 0 50 50 Tm\n1 0 Td\n0 -5 TD\nT*\n(b)'\n(\\\\)Tj\n5 10 Td\n(\x80)Tj\nET\nBT\nET\n0 0 m\nn\n");
}

TEST_F(Text, aTextWithoutWidthIsWritten) {
    useFont("Courier", 10);
    // This takes back exactly the 6 points of a Courier letter at size 10. The position does not
    // move, but the letter must still be written.
    EXPECT_OK(SetCharSpace(-6));
    EXPECT_OK(BeginText());
    EXPECT_OK(TextOutW(100, 700, "^"));
    EXPECT_EQ(get(&IPDFWriter::GetCurrentTextPosition), std::tuple(100, 700));
    save();
    EXPECT_TRUE(saved.text().starts_with("^"));
}

TEST_F(Text, refusedCallsLoseNothingAndASaveCanBeContinued) {
    std::string name;
    std::int32_t ascent = 0;
    EXPECT_REFUSED(ShowText("a"), 0x51);
    EXPECT_OK(BeginText());
    // Without a font this call succeeds and writes nothing, unlike ShowText below, which is
    // refused.
    EXPECT_OK(TextOutW(0, 0, "without a font"));
    EXPECT_REFUSED(BeginText(), 0x51);
    EXPECT_REFUSED(ShowText("a"), 0x4E);
    EXPECT_REFUSED(SetFontAndSizeToGState(10), 0x4F);
    EXPECT_REFUSED(GetFontAscent(ascent), 0x85);
    EXPECT_REFUSED(SetCharSpace(300.5), 0x56);
    EXPECT_REFUSED(SetTextRenderingMode(8), 0x56);
    // The determinant is 0 * 1 - 0 * 0 = 0, so this matrix has no inverse.
    EXPECT_REFUSED(SetTextMatrix(0, 0, 0, 1, 0, 0), 0x39);
    EXPECT_REFUSED(LoadTTFFromFile(fontFolder / "missing.ttf", true, "", name), 0x17);
    EXPECT_REFUSED(SetCurrentFont("Helvetica", "unknown", false, ""), 0x2B);
    EXPECT_REFUSED(CreateNewOutline(-1, "title", "unknown"), 0x2B);
    EXPECT_OK(LoadTTFFromFile(trueTypeFile, true, "", name));
    useFont(name, 12, "first", true);
    EXPECT_REFUSED(SetFontAndSizeToGState(301), 0x50);
    // One byte more than 65,535.
    EXPECT_REFUSED(ShowTextNextLineEx(1, 1, std::string(65'536, 'f')), 0x5B);
    EXPECT_OK(MoveTextPos(100, 700));
    EXPECT_OK(ShowText("first"));
    // The text object is still open, so the save adds ET itself. The five letters of the custom
    // encoder are written as codes 1 to 5.
    EXPECT_EQ(content(), "BT\n/F1 12 Tf\n100 700 Td\n(\1\2\3\4\5)Tj\nET\n");

    EXPECT_OK(AddNewPage());
    // The same font gets a second custom encoder after a save. Both texts must read back as the
    // right letters, although their codes come from different encoders.
    useFont(name, 12, "второй", true);
    EXPECT_OK(BeginText());
    EXPECT_OK(TextOutW(100, 700, "второй"));
    save();
    EXPECT_EQ(saved.text(), "first\n\n\f\nвторой\n\n\f\n");
}

TEST_F(Text, fontsAndEncodersTellTheirMeasures) {
    using W = IPDFWriter;
    EXPECT_EQ(get(&W::GetCurrentFontFromGState), std::tuple("", ""));
    useFont("Helvetica", 10);
    // This changes only the current font. The graphics state keeps Helvetica until a size is set
    // again, and the getters below tell the two apart.
    EXPECT_OK(SetCurrentFont("Times-Roman", "CP1250", false, ""));
    EXPECT_EQ(get(&W::GetCurrentFontFromGState), std::tuple("Helvetica", "WinAnsiEncoding"));
    EXPECT_EQ(get(&W::GetCurrentFontSizeFromGState), 10);
    EXPECT_EQ(get(&W::GetCurrentFont), std::tuple("Times-Roman", "CP1250"));
    // These measures belong to the current font, Times-Roman, in thousandths of the size.
    EXPECT_EQ(
        std::tuple(get(&W::GetFontAscent), get(&W::GetFontDescent), get(&W::GetFontXHeight), get(&W::GetFontCapHeight)),
        std::tuple(683, -217, 450, 662));
    EXPECT_EQ(get(&W::GetFontBBox), std::tuple(-168, -218, 1000, 898));
    std::int32_t number = 0;
    EXPECT_OK(GetFontUnicodeWidth('W', number));
    EXPECT_EQ(number, 944);

    double width = 0;
    std::size_t length = 0;
    EXPECT_OK(GetTextWidth("Hello", width));
    // Measured with the font of the graphics state: Helvetica's widths 722 + 556 + 222 + 222 + 556
    // are 2278 thousandths, so 22.78 at size 10.
    EXPECT_NEAR(width, 22.78, 1e-9);
    // The whole text needs 24.46 and does not fit into 20. Breaking at words, the length includes
    // the blank but the width does not: two letters of 5.56 are 11.12. Lengths are in UTF-8 bytes,
    // so ä counts twice.
    EXPECT_OK(MeasureText("äb cd", 20, true, width, length));
    EXPECT_EQ(length, std::string("äb ").size());
    EXPECT_NEAR(width, 11.12, 1e-9);
    EXPECT_OK(MeasureText("äb cd", 20, false, width, length));
    EXPECT_EQ(length, std::string("äb c").size());

    // Naming CP1250 in SetCurrentFont has not made it the current encoder: the type is 4 until
    // SetCurrentEncoder chooses one, then 0.
    EXPECT_EQ(get(&W::GetEncoderType), 4);
    EXPECT_OK(SetCurrentEncoder("ISO8859-2"));
    EXPECT_EQ(std::tuple(get(&W::GetCurrentEncoder), get(&W::GetEncoderType), get(&W::GetEncoderWritingMode)),
              std::tuple("ISO8859-2", 0, 0));
    EXPECT_OK(GetEncoderUnicode(0xA1, number));
    EXPECT_EQ(number, 0x104);
    EXPECT_OK(GetEncoderByteType("a", 0, number));
    EXPECT_EQ(number, 0);
}

TEST_F(Text, linesAreAlignedInTheirBox) {
    useFont("Courier", 10);
    EXPECT_OK(BeginText());
    std::size_t length = 0;
    for (const int alignment : {0, 1, 2}) {
        // The box is 60 points wide and holds ten Courier letters. "one two" takes 42, so it
        // reaches from 100 to 142 at the left, from 118 to 160 at the right and from 109 to 151 in
        // the middle.
        EXPECT_OK(TextRect(100, 800 - 100 * alignment, 160, 0, "one two three\nx", alignment, length));
    }
    // There is height for one line only. What fits is still drawn, and the length tells where the
    // rest begins, after the blank.
    EXPECT_REFUSED(TextRect(100, 400, 160, 385, "süß und sauer", 0, length), 0x76);
    EXPECT_EQ(length, std::string("süß und ").size());
    // Sixteen letters need 96 points and there is no blank to break at, so nothing is drawn.
    EXPECT_REFUSED(TextRect(100, 300, 160, 0, "incomprehensible", 0, length), 0x76);
    EXPECT_EQ(length, 0);
    EXPECT_EQ(lines(),
              "100 142 one two\n100 130 three\n100 106 x\n118 160 one two\n130 160 three\n154 160 x\n"
              "109 151 one two\n115 145 three\n127 133 x\n100 142 süß und\n");
}

TEST_F(Text, justifiedLinesBreakAtBlanksInEveryKindOfFont) {
    // In the custom encoder the letters get the codes of tab, line feed and blank as well.
    const std::string text = "Quick zephyrs blow, vexing daft Jim. WHY DON'T YOU GO AND SEE for yourself?";
    std::string type1, trueType, collection;
    EXPECT_OK(LoadT1FFromFile(fontFolder / "type1/urw-base35/NimbusSans-Regular.afm",
                              fontFolder / "type1/urw-base35/NimbusSans-Regular.t1", type1));
    EXPECT_OK(LoadTTFFromFile(trueTypeFile, true, "", trueType));
    EXPECT_OK(BeginText());
    std::string expected;
    // The three fonts share the same letter widths, so the same breaks and ends are expected of
    // each. Each box starts 100 points below the one before.
    for (double top = 800; const std::string& name : {std::string("Helvetica"), type1, trueType}) {
        useFont(name, 10, name == trueType ? text : "", name == trueType);
        std::size_t length = 0;
        EXPECT_OK(TextRect(100, top -= 100, 265, 0, text, 3, length));
        EXPECT_EQ(length, text.size());
        // Spreading the letters of a line must not leave a changed character space behind.
        EXPECT_EQ(get(&IPDFWriter::GetCharSpace), 0);
        // Full lines reach the right side at 265, while the last one keeps its natural width.
        expected +=
            "100 265 Quick zephyrs blow, vexing daft Jim.\n100 265 WHY DON'T YOU GO AND SEE for\n100 141 yourself?\n";
    }
    EXPECT_OK(LoadTTCFromFile(fontFolder / "truetype/wqy/wqy-microhei.ttc", 1, true, collection));
    useFont(collection, 10, "中文", true);
    EXPECT_OK(TextOutW(100, 100, "中文"));
    EXPECT_EQ(lines(), expected + "100 120 中文\n");
}

}  // namespace
}  // namespace folioport
