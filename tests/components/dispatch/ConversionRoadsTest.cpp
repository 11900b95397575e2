/*
 * Runs whole conversions, a load followed by a save, and checks which components are called, in
 * what order and with which options, and what the target then holds. Most roads are rows of a
 * table that feeds one parameterised test. The tests behind it build XPS sources on the spot or
 * look at a finished picture. A document goes straight from component to component, or through
 * pages if the target or the options ask for them.
 */
#include "tests/Magick.h"
#include "tests/components/dispatch/DispatchTest.h"
#include "tests/components/xps/XpsParts.h"

namespace folioport::dispatch {

namespace {

// One conversion: the test writes content to source, loads it, saves it to target and compares
// what comes out.
struct Road {
    std::string name;
    std::string source, content, loadOptions;
    std::string target, saveOptions;
    // The log of load and save together. It is compared as a whole, so an extra call or another
    // order fails as well.
    std::vector<std::string> calls;
    std::string result;
};

// GoogleTest finds this through the namespace of Road and shows the name in its messages instead
// of the raw bytes of the object.
void PrintTo(const Road& road, std::ostream* out) { *out << road.name; }

const Road roads[] = {
    {"FlowToFlow",
     "a.txt",
     "one\ntwo\n",
     "<Options><FileType/><Other/></Options>",
     "b.html",
     "<Options><WaterMarks/><Own a=\"1\"/></Options>",
     {"COfficeTxtFile.LoadFromFile a.txt <Options><FileType/><Other/></Options>",
      "COfficeHtmlFile.SaveToFile b.html <Options><FileType>70</FileType><Own a=\"1\"/></Options>"},
     "one\ntwo\n"},
    {"FlowToBook",
     "a.txt",
     "one\n",
     "",
     "b.epub",
     "",
     {"COfficeTxtFile.LoadFromFile a.txt ",
      "COfficeEpubFile.SaveToFile b.epub <Options><FileType>72</FileType></Options>"},
     "one\n"},
    {"FlowToPages",
     "a.txt",
     "one\ntwo\n",
     "",
     "b.pdf",
     "",
     {"COfficeTxtFile.LoadFromFile a.txt ", "COfficeFOFile.GetFOXml", "CKwOfficeViewer.Start",
      "CPDFFile.SaveToFile b.pdf <Options><FileType>513</FileType></Options>", "DrawPage at 72", "DrawPage at 72"},
     "%PDF-1.4\none\ntwo\n"},
    {"PagesToBook",
     "a.pdf",
     "%PDF-1.4\none\n",
     "<Options><Display/></Options>",
     "b.epub",
     "<Options><LoadInCommandRenderer/></Options>",
     {"CPDFFile.LoadFromFile a.pdf <Options><Display/></Options>",
      "COfficeEpubFile.SaveToFile b.epub <Options><FileType>72</FileType><LoadInCommandRenderer/></Options>",
      "DrawPage at 96"},
     "EPUB\none\n"},
    {"PagesToText",
     "a.pdf",
     "%PDF-1.4\none\ntwo\nthree\n",
     "<Options><Display/></Options>",
     "b.txt",
     "<Options><LoadInCommandRenderer/><DocxRendererMode>2</DocxRendererMode><WaterMarks>draft</WaterMarks>"
     "<DocumentPages><Page>2</Page><Page>0</Page><Page>2</Page></DocumentPages></Options>",
     {"CPDFFile.LoadFromFile a.pdf <Options><Display/></Options>",
      "COfficeTxtFile.SaveToFile b.txt <Options><FileType>69</FileType><LoadInCommandRenderer/>"
      "<DocxRendererMode>2</DocxRendererMode></Options>"},
     "one\nthree\n"},
    {"FlowThroughPagesToText",
     "a.txt",
     "one\n",
     "",
     "b.txt",
     "<Options><LoadInCommandRenderer/></Options>",
     {"COfficeTxtFile.LoadFromFile a.txt ", "COfficeFOFile.GetFOXml", "CKwOfficeViewer.Start",
      "COfficeTxtFile.SaveToFile b.txt <Options><FileType>69</FileType><LoadInCommandRenderer/></Options>"},
     "one\n"},
    {"PdfWithoutDisplay",  // "Display" in a text is no wish for pages
     "a.pdf",
     "%PDF-1.4\none\n",
     "<Options><Name>Display</Name></Options>",
     "b.txt",
     "",
     {"CPDFFile.LoadFromFile a.pdf <Options><Name>Display</Name></Options>",
      "COfficeTxtFile.SaveToFile b.txt <Options><FileType>69</FileType></Options>"},
     "%PDF-1.4\none\n"},
    {"DjVuToPdf",
     "a.djvu",
     "AT&TFORM\none\n",
     "",
     "b.pdf",
     "",
     {"COfficeDjVuFile.LoadFromFile a.djvu ", "CPDFFile.SaveToFile b.pdf <Options><FileType>513</FileType></Options>",
      "DrawPage at 72"},
     "%PDF-1.4\none\n"},
    {"SlidesToPdf",
     "a.ppt",
     "anything",
     "<Options><FileType>130</FileType></Options>",
     "b.pdf",
     "",
     {"COfficePptFile.LoadFromFile a.ppt <Options><FileType>130</FileType></Options>", "CKwOfficeViewer.Start",
      "CPDFFile.SaveToFile b.pdf <Options><FileType>513</FileType></Options>", "DrawPage at 72", "DrawPage at 72"},
     "%PDF-1.4\nfirst slide\nsecond slide\n"},
    {"SpreadsheetThroughHtml",
     "a.xls",
     "cells\n",
     "<Options><FileType>258</FileType></Options>",
     "b.txt",
     "",
     {"COfficeXlsFile.LoadFromFile a.xls ",
      "COfficeXlsxFile.SaveToFile Temp.htm <Options><FileType>257</FileType><HTML><SingleFile val = \"true\"/></HTML>"
      "</Options>",
      "COfficeHtmlFile.LoadFromFile Temp.htm <Options><FileType>70</FileType></Options>",
      "COfficeTxtFile.SaveToFile b.txt <Options><FileType>69</FileType></Options>"},
     "cells\n"},
};

// Tests written with TEST_F run once on this fixture and have no parameter, so they must not call
// GetParam.
class ConversionRoadsTest : public DispatchTest, public testing::WithParamInterface<Road> {};

TEST_P(ConversionRoadsTest, CallsTheComponents) {
    const Road& road = GetParam();
    {
        // The converter lives in this block alone. Its work folder goes with it, which the check
        // for empty work folders below relies on.
        const auto converter = makeConverter();
        ASSERT_EQ(converter->LoadFromFile(file(road.source, road.content), {}, road.loadOptions), S_OK);
        EXPECT_EQ(converter->Status(), IKwOfficeFileConverter::loaded);
        ASSERT_EQ(converter->SaveToFile(path(road.target), {}, road.saveOptions), S_OK);
        EXPECT_EQ(converter->Status(), IKwOfficeFileConverter::saved);
    }
    // The log belongs to the fixture, not to the converter, so it can still be read here.
    EXPECT_EQ(log()->calls(), road.calls);
    EXPECT_EQ(readFile(path(road.target)), road.result);
    EXPECT_TRUE(std::filesystem::is_empty(workFolders()));
}

TEST_F(ConversionRoadsTest, XpsToPdf) {
    xps::XpsParts({xps::page("<Glyphs FontRenderingEmSize='9' Fill='#000000' UnicodeString='one'/>")})
        .save(path("a.xps"));
    {
        // This block too ends the converter before the work folders are checked.
        const auto converter = makeConverter();
        ASSERT_EQ(converter->LoadFromFile(path("a.xps"), {}, ""), S_OK);
        ASSERT_EQ(converter->SaveToFile(path("b.pdf"), {}, ""), S_OK);
    }
    EXPECT_EQ(readFile(path("b.pdf")), "%PDF-1.4\none\n");
    EXPECT_TRUE(std::filesystem::is_empty(workFolders()));
}

// Slanted text is a picture where pages keep their look, and a picture leaves a line without text.
TEST_F(ConversionRoadsTest, PagesBecomeTextInTheModeOfTheirTarget) {
    // The matrix 1,1,-1,1 turns the word by 45 degrees and enlarges it by the root of 2, so it is
    // no ordinary line of text. The red triangle is there as a shape that has no text at all.
    xps::XpsParts({xps::page("<Path Fill='#FF0000' Data='M50,50 H90 L70,90 Z'/><Glyphs FontRenderingEmSize='9' "
                             "Fill='#000000' UnicodeString='one' RenderTransform='1,1,-1,1,10,10'/>")})
        .save(path("a.xps"));
    const auto converter = makeConverter();
    ASSERT_EQ(converter->LoadFromFile(path("a.xps"), {}, ""), S_OK);
    // LoadInCommandRenderer makes the save turn pages into text. One converter serves the four
    // saves, so a mode must not carry over from one target to the next.
    const auto saved = [&](const char* name, const std::string& options) {
        EXPECT_EQ(converter->SaveToFile(path(name), {}, "<Options><LoadInCommandRenderer/>" + options + "</Options>"),
                  S_OK);
        return readFile(path(name));
    };
    // Plain text leaves no trace of the triangle, while the two HTML targets keep a line without
    // text for it: "one", then an empty line.
    EXPECT_EQ(saved("b.txt", ""), "one\n");
    EXPECT_EQ(saved("b.html", ""), "one\n\n");
    EXPECT_EQ(saved("b.mht", ""), "one\n\n");
    // A mode in the options outranks the one that goes with the target. With 0 the slanted word
    // becomes a picture even in a .txt, so it can't be found there.
    EXPECT_EQ(saved("b.txt", "<DocxRendererMode>0</DocxRendererMode>").find("one"), std::string::npos);
}

TEST_F(ConversionRoadsTest, FlowToPictureWithWatermark) {
    const Magick magick;
    const auto converter = makeConverter();
    ASSERT_EQ(converter->LoadFromFile(file("a.txt", "one\n"), {}, ""), S_OK);
    ASSERT_EQ(converter->SaveToFile(magick / "b.gif", {}, "<Options><WaterMarks>draft</WaterMarks></Options>"), S_OK);
    // No component is called for the picture itself: the log ends with the start of the layout.
    EXPECT_EQ(log()->calls(), (std::vector<std::string>{"COfficeTxtFile.LoadFromFile a.txt ", "COfficeFOFile.GetFOXml",
                                                        "CKwOfficeViewer.Start"}));
    // An A4 page at 96 dots per inch: 210 / 25.4 * 96 = 793.7 and 297 / 25.4 * 96 = 1122.5,
    // rounded to 794 and 1123.
    EXPECT_EQ(magick.tell("b.gif", "%m %w %h"), "GIF 794 1123");
    // Takes the middle half of the width and height and finds its darkest value on a scale of 0 to
    // 255. The black line of text would give a far lower number, so what is measured is the
    // watermark.
    EXPECT_EQ(magick.tell("b.gif -gravity center -crop 50%x50%+0+0", "%[fx:round(255*minima)]"), "223") << "pale gray";
}

// GoogleTest takes the names of the rows as names of the tests, so they have to be unique and made
// of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Roads, ConversionRoadsTest, testing::ValuesIn(roads),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace folioport::dispatch
