/*
 * Drives the writer through its interface and then looks at the saved file with qpdf and mutool.
 * The fixture has already made a document with one page, which is page 0 for the writer and page 1
 * for those tools. Refused calls are checked by their code, often followed by a look at what they
 * must have left alone. LargeDocument adds enough content to make the writer use its spool, and
 * FullDisk makes writing fail for as long as it is in scope.
 */
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "tests/FullDisk.h"
#include "tests/components/pdfwriter/calls/WriterTest.h"

namespace folioport {
namespace {

using Document = WriterTest;

TEST_F(Document, aBlankPageIsA4AndHasNoFilter) {
    save();
    EXPECT_EQ(saved.object("pages/1/MediaBox"), "[0 0 595.276 841.89]");
    // The fixture asks for compression, but an empty content gets no filter.
    EXPECT_EQ(saved.object("pages/1/Contents/Filter"), "null");
    EXPECT_EQ(saved.object("Info"), "<</Producer(Folioport)>>");
    EXPECT_TRUE(readFile(saved.path()).starts_with("%PDF-1.3\n"));
}

TEST_F(Document, holdsTenThousandPages) {
    // Starts at 1, as the fixture has added the first page.
    for (int page = 1; page < 10'000; ++page) EXPECT_OK(AddNewPage());
    EXPECT_EQ(get(&IPDFWriter::GetPagesCount), 10'000);
    EXPECT_EQ(get(&IPDFWriter::GetCurrentPageIndex), 9'999);
    // save() would also have mutool draw all the pages.
    EXPECT_OK(SaveToFile(saved.path()));
    EXPECT_EQ(saved.qpdf("--show-npages"), "10000\n");
    EXPECT_EQ(saved.object("pages/10000/Type"), "/Page");
}

TEST_F(Document, tellsViewersHowToShowIt) {
    // 4 is the answer while no layout is set. It cannot be set itself, as the refusal below shows.
    EXPECT_EQ(get(&IPDFWriter::GetPDFPageLayout), 4);
    EXPECT_OK(SetPDFPageLayout(2));
    EXPECT_OK(SetPDFPageMode(1));
    EXPECT_OK(SetPDFViewerPreference(1 + 8));
    // Labels from page index 1 on, which exists only after the AddNewPage() below: style 2 is
    // small Roman, and counting starts at 3.
    EXPECT_OK(AddLabel(1, 2, 3, "Ü-"));
    EXPECT_REFUSED(SetPDFPageLayout(4), 0x69);
    EXPECT_REFUSED(SetPDFPageMode(4), 0x70);
    EXPECT_REFUSED(AddLabel(2, 5, 0, ""), 0x71);
    EXPECT_REFUSED(SetPDFCompressionMode(256), 0x21);
    // The refused calls in between have not touched the values set before.
    EXPECT_EQ(get(&IPDFWriter::GetPDFPageLayout), 2);
    EXPECT_EQ(get(&IPDFWriter::GetPDFPageMode), 1);
    EXPECT_EQ(get(&IPDFWriter::GetPDFViewerPreference), 9);
    // GetAddParam succeeds without writing to its argument, so the 7 has to survive, although 1
    // was set.
    AddParam value = 7;
    EXPECT_OK(SetAddParam("any", 1));
    EXPECT_OK(GetAddParam("any", value));
    EXPECT_EQ(std::get<std::int32_t>(value), 7);
    EXPECT_OK(AddNewPage());
    save();
    EXPECT_EQ(saved.object("Root/PageLayout"), "/TwoColumnLeft");
    EXPECT_EQ(saved.object("Root/PageMode"), "/UseOutlines");
    EXPECT_EQ(saved.object("Root/ViewerPreferences"), "<</HideToolbar true/FitWindow true>>");
    // Page 0 gets an entry with plain numbers, because a label tree has to begin there. DC 2D is
    // "Ü-".
    EXPECT_EQ(saved.object("Root/PageLabels/Nums"), "[0<</S/D>>1<</S/r/P<DC2D>/St 3>>]");
}

TEST_F(Document, sheetsHaveSizeRotationAndTransition) {
    // 2 is A3 and 1 turns it on its side, so the width is 1190.551.
    EXPECT_OK(SetSize(2, 1));
    EXPECT_OK(SetRotate(270));
    EXPECT_OK(SetSlideShow(5, 2, 0.5));
    EXPECT_OK(AddNewPage());
    EXPECT_OK(SetPageWidth(12.3456789));
    EXPECT_OK(SetPageHeight(14'400));
    EXPECT_REFUSED(SetPageWidth(0.5), 0x54);
    EXPECT_REFUSED(SetPageHeight(14'401), 0x54);
    EXPECT_REFUSED(SetSize(12, 0), 0x54);
    EXPECT_REFUSED(SetSize(0, 2), 0x74);
    EXPECT_REFUSED(SetRotate(45), 0x53);
    // A negative angle is refused too, although it is a multiple of 90.
    EXPECT_REFUSED(SetRotate(-90), 0x53);
    EXPECT_REFUSED(SetSlideShow(0, -1, 1), 0x77);
    EXPECT_REFUSED(SetSlideShow(0, 1, -1), 0x78);
    EXPECT_REFUSED(SetSlideShow(17, 1, 1), 0x79);
    // A page that does not exist is no error but S_FALSE, and the current page stays, as GetHeight
    // shows.
    EXPECT_EQ(pdf->SetCurrentPage(2), S_FALSE);
    EXPECT_EQ(pdf->SetCurrentPage(-1), S_FALSE);
    EXPECT_EQ(get(&IPDFWriter::GetHeight), 14'400);
    EXPECT_OK(SetCurrentPage(0));
    EXPECT_EQ(get(&IPDFWriter::GetWidth), 1190.551);
    save();
    EXPECT_EQ(saved.object("pages/1/MediaBox"), "[0 0 1190.551 841.89]");
    EXPECT_EQ(saved.object("pages/1/Rotate"), "270");
    EXPECT_EQ(saved.object("pages/1/Dur"), "2");
    EXPECT_EQ(saved.object("pages/1/Trans"), "<</Type/Trans/D .5/S/Split/Dm/H/M/I>>");
    EXPECT_EQ(saved.object("pages/2/MediaBox"), "[0 0 12.34568 14400]");
    // The slide show was set while page 0 was current and does not pass to later pages.
    EXPECT_EQ(saved.object("pages/2/Dur"), "null");
}

TEST_F(Document, infoKeepsEveryScriptAndChecksDates) {
    // The first text has a parenthesis and a backslash to escape. The second needs UTF-16, with a
    // surrogate pair for its last letter. As single bytes the third would be FE FF, the mark that
    // begins UTF-16.
    const std::string texts[] = {"A whole Œuvre :) \\ for no more than 5 €", "Привет 世界 𝐀", "þÿ"};
    for (const int item : {0, 1, 2}) EXPECT_OK(SetInfoItem(5 + item, texts[item]));
    EXPECT_OK(SetInfoDateItem(0, 2008, 2, 29, 23, 59, 59, '+', 5, 30));
    EXPECT_OK(SetInfoDateItem(1, 2000, 2, 29, 0, 0, 0, ' ', 0, 0));
    // 1900 had no 29 February, but 2000 had one, since it can be divided by 400.
    EXPECT_REFUSED(SetInfoDateItem(1, 1900, 2, 29, 0, 0, 0, ' ', 0, 0), 0x22);
    EXPECT_REFUSED(SetInfoDateItem(1, 2000, 1, 1, 0, 0, 0, '?', 0, 0), 0x22);
    EXPECT_REFUSED(SetInfoItem(0, "now"), 0x39);
    std::optional<std::string> item;
    EXPECT_OK(GetInfoItem(6, item));
    EXPECT_EQ(item, texts[1]);
    EXPECT_REFUSED(GetInfoItem(8, item), 0x39);
    // The refused getter has also emptied the item, which held the second text.
    EXPECT_FALSE(item);
    save();
    const std::string json = saved.qpdf("--json");
    for (const char* entry :
         {R"("/Title": "u:A whole Œuvre :) \\ for no more than 5 €")", R"("/Subject": "u:Привет 世界 𝐀")",
          R"("/Keywords": "u:þÿ")", "u:D:20080229235959+05'30'\"", "u:D:20000229000000\""}) {
        EXPECT_NE(json.find(entry), json.npos) << entry << json;
    }
}

TEST_F(Document, aRefusedCallBlocksNothing) {
    EXPECT_REFUSED(LineTo(1, 1), 0x51);
    EXPECT_EQ(get(&IPDFWriter::GetLastErrorCode), result(0x80040651));
    // Asking for the code has not cleared the error; only the AddNewPage() below does.
    EXPECT_EQ(get(&IPDFWriter::GetLastErrorString), "Page: Invalid graphics mode");
    EXPECT_OK(AddNewPage());
    EXPECT_EQ(get(&IPDFWriter::GetLastErrorCode), S_OK);
    EXPECT_EQ(get(&IPDFWriter::GetLastErrorString), "No error");
}

TEST_F(Document, aNewOneForgetsAll) {
    EXPECT_OK(CreateNewDestination());
    EXPECT_OK(NewExtGraphicsState());
    EXPECT_OK(CreatePDF());
    // CreatePDF() leaves a document without pages, so there is no current one until AddNewPage().
    EXPECT_EQ(get(&IPDFWriter::GetCurrentPageIndex), -1);
    EXPECT_EQ(get(&IPDFWriter::GetLineWidth), 1);
    EXPECT_REFUSED(SaveToFile(saved.path()), 0x25);
    EXPECT_REFUSED(MoveTo(0, 0), 0x33);
    EXPECT_REFUSED(SetPageWidth(100), 0x37);
    EXPECT_OK(AddNewPage());
    // Destination 0 and the graphics state were made in the old document and are unknown in the
    // new one.
    EXPECT_REFUSED(SetPDFOpenAction(0), 0x83);
    EXPECT_REFUSED(SetExtGraphicsState(), 0x84);
    EXPECT_OK(DeletePDF());
    // Deleting twice is allowed.
    EXPECT_OK(DeletePDF());
    EXPECT_REFUSED(AddNewPage(), 0x25);
}

/// Pages that fill more than the memory of the spool.
class LargeDocument : public WriterTest {
protected:
    /// The first failure.
    HRESULT addPages() {
        // Without compression the 40,000 rectangles stay about 1.5 million bytes.
        pdf->SetPDFCompressionMode(0);
        for (int page = 0; page < 20; ++page) {
            if (const HRESULT code = pdf->AddNewPage()) return code;
            // The result is not looked at here; a failure comes back from the AddNewPage() of the
            // next round.
            for (int box = 0; box < 2'000; ++box) pdf->AppendRectangle(page + 0.12345, box + 0.12345, 1.12345, 1.12345);
            pdf->Fill();
        }
        return S_OK;
    }
};

TEST_F(LargeDocument, comesBackFromTheSpoolAndGivesTheSameBytesTwice) {
    EXPECT_EQ(addPages(), S_OK);
    save();
    for (const int page : {0, 9, 18, 19}) {
        // Loop page 0 is the second page of the file, and mutool counts from 1.
        const std::string content = saved.stream("pages/" + std::to_string(page + 2) + "/Contents");
        EXPECT_TRUE(content.starts_with(std::to_string(page) + ".12345 0.12345 "));
        EXPECT_TRUE(content.ends_with(std::to_string(page) + ".12345 1999.12345 1.12345 1.12345 re\nf\n"));
    }
    const std::string first = readFile(saved.path());
    EXPECT_OK(SaveToFile(saved.path()));
    // Compared within EXPECT_TRUE, since EXPECT_EQ would print both files on a failure.
    EXPECT_TRUE(readFile(saved.path()) == first);
}

TEST_F(LargeDocument, lostDataFailsEveryLaterCall) {
    {
        const FullDisk disk(100'000);
        EXPECT_EQ(addPages(), result(0x80040616));
    }
    // The disk has room again, but the lost content cannot come back, so the error stays.
    EXPECT_REFUSED(SetLineWidth(2), 0x16);
    EXPECT_REFUSED(SaveToFile(saved.path()), 0x16);
    EXPECT_NE(pdf->LastError().find("File too large"), std::string::npos) << pdf->LastError();
    EXPECT_TRUE(std::filesystem::is_empty(saved.folder()));
}

TEST_F(LargeDocument, aFailedSaveLeavesTheOlderFileAndCanBeRepeated) {
    EXPECT_EQ(addPages(), S_OK);
    writeFile(saved.path(), "older");
    {
        // The pages are complete by now, so only the file being saved is lost, and save() works
        // below.
        const FullDisk disk(100'000);
        EXPECT_REFUSED(SaveToFile(saved.path()), 0x16);
    }
    EXPECT_REFUSED(SaveToFile(saved.folder() / "missing/a.pdf"), 0x18);
    EXPECT_EQ(readFile(saved.path()), "older");
    // The failed saves have left no half-written file beside the older one.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(saved.folder()), {}), 1);
    save();
}

}  // namespace
}  // namespace folioport
