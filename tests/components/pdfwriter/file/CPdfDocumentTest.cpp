/*
 * Builds documents from pages, objects and navigation directly, saves them to memory and reads the
 * file back through SavedPdf. One document serves each test and can be changed and saved again.
 * Calls that must be refused run in resultOf, which turns the failure into its code, so the test
 * can go on with the same document.
 */
#include <cmath>

#include "components/common/failureOf.h"
#include "components/pdfwriter/calls/operators/CheckedPage.h"
#include "components/pdfwriter/document/CPdfDocument.h"
#include "components/pdfwriter/file/FileWriter.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/text/hexadecimal.h"
#include "tests/components/pdfwriter/SavedPdf.h"

namespace folioport::pdfwriter {
namespace {

/// What the library does beyond the calls of IPDFWriter.
class CPdfDocumentTest : public testing::Test {
protected:
    void save() {
        writeFile(saved.path(), document.SaveToMemory());
        EXPECT_TRUE(saved.isSound());
    }
    static HRESULT resultOf(const std::function<void()>& work) {
        const auto failure = common::failureOf(work);
        return failure ? failure->code() : S_OK;
    }

    CPdfDocument document;
    // It refers into document, so it has to be declared after it.
    PageTree& pages = document.pages();
    SavedPdf saved;
};

TEST(Tokens, realsAreShortAndHaveNoExponent) {
    // The usual form rounds to five decimals, so 0.999999 becomes 1 and a tiny negative number 0
    // without a sign. The precise one keeps about seven significant digits, however small the
    // number, but no fewer than the whole part has: 2147483646.25 loses only its fraction.
    const std::tuple<double, const char*, const char*> cases[] = {{841.89, "841.89", "841.89"},
                                                                  {12.3456789, "12.34568", "12.34568"},
                                                                  {0.999999, "1", "0.999999"},
                                                                  {100, "100", "100"},
                                                                  {-0.05, "-0.05", "-0.05"},
                                                                  {-1.2345678e-6, "0", "-0.000001234568"},
                                                                  {1e-30, "0", "0"},
                                                                  {2147483646.25, "2147483646.25", "2147483646"}};
    for (const auto& [real, usual, precise] : cases) {
        std::string text;
        appendReal(text, real);
        appendPreciseReal(text += ' ', real);
        EXPECT_EQ(text, std::string(usual) + ' ' + precise);
    }
}

TEST_F(CPdfDocumentTest, objectsHoldAnyBytesAndRefuseWhatNoFileCan) {
    std::string bytes, digits;
    for (int byte = 0; byte < 256; ++byte) {
        bytes += static_cast<char>(byte);
        digits += hexadecimal(byte, 2, Letters::upperCase);
    }
    pages.AddNewPage();
    // Blank, # and / would end or change the name, so they become #20, #23 and #2F. The string
    // holds all 256 byte values and is compared in hexadecimal.
    const Reference array =
        document.objects().Add(CPdfArray{Name{"a #/b"}, 1, true, CPdfObject(), -2.5, String{bytes}, 7});
    save();

    EXPECT_EQ(saved.object(std::to_string(array.number)), "[/a#20#23#2Fb 1 true null -2.5<" + digits + ">7]");
    EXPECT_EQ(resultOf([] { CPdfObject(Name{std::string(127, 'n')}); }), S_OK);
    // A name may have 127 bytes at most; an empty one fails with a code of its own.
    EXPECT_EQ(resultOf([] { CPdfObject(Name{std::string(128, 'n')}); }), result(0x80040645));
    EXPECT_EQ(resultOf([] { CPdfObject(Name{}); }), result(0x80040644));
    EXPECT_EQ(resultOf([] { CPdfObject(std::nan("")); }), result(0x80040657));
}

TEST_F(CPdfDocumentTest, equalObjectsAreOneUntilItIsChanged) {
    CPdfXref& objects = document.objects();
    const CPdfDict dictionary{{"Key", 1}};
    const Reference first = objects.findOrAdd(dictionary);
    const Reference stream = objects.findOrAddStream(dictionary, "data", Compression::flate);
    EXPECT_EQ(objects.findOrAdd(CPdfDict{{"Key", 1}}), first);
    EXPECT_EQ(objects.findOrAddStream(dictionary, "data", Compression::flate), stream);
    EXPECT_NE(objects.findOrAddStream(dictionary, "date", Compression::flate), stream);
    EXPECT_NE(stream, first);
    // The object no longer equals the dictionary it was found by. If it were still found, whoever
    // asks for a Key of 1 would get 2.
    objects.change(first).Add("Key", 2);
    EXPECT_NE(objects.findOrAdd(dictionary), first);
}

TEST_F(CPdfDocumentTest, aStepWritesAtEachSaveAndMayRaiseTheVersion) {
    pages.AddNewPage();
    const Reference growing = document.objects().reserve();
    std::string data = "first";
    // The number is reserved first, and the step writes the object under it at each save, with the
    // data as it is then. The step refers to locals of this test, so the document must not be
    // saved after they are gone.
    document.objects().atSave([&](FileWriter& file) {
        document.objects().requireVersion(Version::pdf16);
        file.write(growing, CPdfDict{{"Data", file.addStream({}, data, Compression::flate)}});
    });
    save();
    EXPECT_EQ(saved.object("Root/Version"), "/1.6");
    data += " and second";
    save();
    EXPECT_EQ(saved.stream(std::to_string(growing.number) + "/Data"), data);
}

TEST_F(CPdfDocumentTest, pagesCanBeGroupedAndInserted) {
    pages.SetPagesConfiguration(2);
    for (int width = 1; width <= 5; ++width) CheckedPage(pages.AddNewPage()).SetPageWidth(width);
    // Two pages go into each node: 1 and 2, 3 and 4, then 5. The new page comes before the one
    // with index 3, whose width is 4, and joins its node, so the counts are 2, 3 and 1. The
    // current page stays the last one.
    CheckedPage(pages.InsertPage(pages.GetPageByIndex(3))).SetPageWidth(9);
    EXPECT_EQ(pages.GetCurrentPage().GetWidth(), 5);
    EXPECT_EQ(resultOf([&] { pages.SetPagesConfiguration(3); }), result(0x80040626));
    // Pages and nodes of another document are refused, and the count of 6 below shows that the
    // refused calls added no page here.
    CPdfDocument other;
    EXPECT_EQ(resultOf([&] { pages.InsertPage(other.pages().AddNewPage()); }), result(0x80040637));
    EXPECT_EQ(resultOf([&] { pages.AddPagesTo(other.pages().GetCurrentPages()); }), result(0x80040638));
    save();
    EXPECT_EQ(saved.object("Root/Pages"), "<</Type/Pages/Count 6/Kids[R R R]>>");
    EXPECT_EQ(saved.mutool("show -g", "'Root/Pages/Kids/*/Count'"), "2\n3\n1\n");
    EXPECT_EQ(saved.mutool("show -g", "'pages/*/MediaBox/3'"), "1\n2\n3\n9\n4\n5\n");
}

TEST_F(CPdfDocumentTest, aHugePageGetsALargerUnitForContentLinksAndAnchors) {
    CPdfPage& page = pages.AddNewPage();
    // A side may have 14400 units at most, so 17000 needs a unit of 2, and all coordinates are
    // halved in the file: the link's 16990 becomes 8495.
    page.resize(17'000, 20);
    CheckedPage(page).AppendRectangle({16'990, 0}, 10, 10);
    CheckedPage(page).Fill();
    Navigation& navigation = document.navigation();
    // Links may come before their anchors, as names are looked up later. The one to nowhere is
    // left out.
    navigation.addLink(page, {16'990, 0, 17'000, 10}, "#end");
    navigation.addLink(page, {0, 0, 10, 10}, "#nowhere");
    // The page is only 20 high, so the 30 is brought down to 20, which is 10 in the larger unit.
    // The second anchor of this name doesn't count.
    navigation.addAnchor(page, "end", {16'000, 30});
    navigation.addAnchor(page, "end", {0, 0});
    pages.AddNewPage().resize(0, 0.5);
    save();
    EXPECT_EQ(saved.object("pages/1/UserUnit"), "2");
    EXPECT_EQ(saved.colorAt(16'995, 15), (SavedPdf::Rgb{0, 0, 0}));
    EXPECT_EQ(saved.colorAt(16'985, 15), (SavedPdf::Rgb{255, 255, 255}));
    EXPECT_EQ(saved.object("pages/1/Annots"), "[R]");
    EXPECT_EQ(saved.object("pages/1/Annots/1/Rect"), "[8495 0 8500 5]");
    EXPECT_EQ(saved.object("pages/1/Annots/1/Dest"), "[R/XYZ 8000 10 0]");
    EXPECT_EQ(saved.object("pages/2/MediaBox"), "[0 0 1 1]");
}

}  // namespace
}  // namespace folioport::pdfwriter
