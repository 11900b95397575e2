/*
 * Drives the writer's calls for destinations, annotations and outlines, then reads the saved PDF
 * back to see what they became. Each test sets things up through the calls, writes the document
 * with save() and looks up objects in saved by path. The calls work on a current destination,
 * annotation or outline, so their order matters. Indexes in the calls and pages in the XML count
 * from 0, while pages and annotations in the paths count from 1.
 */
#include "tests/components/pdfwriter/calls/WriterTest.h"

namespace folioport {
namespace {

class Navigation : public WriterTest {
protected:
    std::string annotation(int number, const std::string& key, int page = 1) {
        return saved.object("pages/" + std::to_string(page) + "/Annots/" + std::to_string(number) + "/" + key);
    }
};

TEST_F(Navigation, destinationsShowTheirPageInEveryWay) {
    std::int32_t index = 0;
    EXPECT_REFUSED(GetCurrentDestIndex(index), 0x83);
    // A refused getter still writes its output: the 0 set above becomes -1.
    EXPECT_EQ(index, -1);
    // A link takes the current destination, so without one it is refused with the same code as the
    // getter.
    EXPECT_REFUSED(CreateLinkAnnot(0, 0, 1, 1), 0x83);
    EXPECT_REFUSED(DestSetFit(), 0x23);

    const std::pair<std::function<HRESULT()>, std::string> views[] = {
        {[&] { return pdf->DestSetXYZ(10, 20, 2); }, "[R/XYZ 10 20 2]"},
        {[&] { return pdf->DestSetXYZ(10, 20, 40); }, "[R/XYZ 10 20 0]"},
        {[&] { return pdf->DestSetFit(); }, "[R/Fit]"},
        {[&] { return pdf->DestSetFitH(1); }, "[R/FitH 1]"},
        {[&] { return pdf->DestSetFitV(2); }, "[R/FitV 2]"},
        {[&] { return pdf->DestSetFitR(1, 2, 3, 4); }, "[R/FitR 1 2 3 4]"},
        {[&] { return pdf->DestSetFitB(); }, "[R/FitB]"},
        {[&] { return pdf->DestSetFitBH(5); }, "[R/FitBH 5]"},
        {[&] { return pdf->DestSetFitBV(6); }, "[R/FitBV 6]"}};
    for (const auto& view : views) {
        EXPECT_OK(CreateNewDestination());
        EXPECT_OK(CreateLinkAnnot(0, 0, 10, 10));
        // The view is set after the link was made and still shows in the link's Dest, so the link
        // must follow its destination and not keep the view it had at creation.
        EXPECT_EQ(view.first(), S_OK);
    }
    EXPECT_REFUSED(DestSetXYZ(10, -1, 1), 0x39);
    // Index 3 is the fourth view, FitH 1. The open action takes the current destination, which is
    // why that view is expected in Root/OpenAction.
    EXPECT_OK(SetCurrentDest(3));
    EXPECT_EQ(get(&IPDFWriter::GetCurrentDestIndex), 3);
    EXPECT_OK(SetPDFOpenAction(0));
    // The nine destinations have indexes 0 to 8. Choosing 9 succeeds but leaves no current
    // destination, and the open action set before stays.
    EXPECT_OK(SetCurrentDest(9));
    EXPECT_REFUSED(GetCurrentDestIndex(index), 0x83);
    save();
    for (int number = 1; const auto& view : views) EXPECT_EQ(annotation(number++, "Dest"), view.second);
    EXPECT_EQ(saved.object("Root/OpenAction"), "[R/FitH 1]");
}

TEST_F(Navigation, notesAndLinksTakeTheirOwnSettings) {
    std::int32_t index = 0;
    EXPECT_REFUSED(GetCurrentAnnotIndex(index), 0x86);
    EXPECT_REFUSED(CreateUriLinkAnnot(0, 0, 1, 1, ""), 0x68);
    // CP1251 has no code for the Chinese letter, yet the text survives: it is written as UTF-16
    // after the mark FEFF, as 042F 0020 4E2D. The sides come as left, top, right, bottom and are
    // reordered in Rect to 10 600 30 700.
    EXPECT_OK(CreateTextAnnot(10, 700, 30, 600, "Я 中", "CP1251"));
    EXPECT_OK(TextAnnotationSetIcon(3));
    EXPECT_OK(TextAnnotationSetOpened(true));
    EXPECT_OK(ArbAnnotationSetBorderStyle(1, 2, 3, 4, 5));
    EXPECT_REFUSED(TextAnnotationSetIcon(7), 0x72);
    EXPECT_REFUSED(ArbAnnotationSetBorderStyle(5, 1, 0, 0, 0), 0x73);
    // Link settings are refused on a note, as note settings are on a link further down.
    EXPECT_REFUSED(LinkAnnotationSetHighlightMode(0), 0x1C);
    // The letter ä becomes its two UTF-8 bytes in percent form, %C3%A4.
    EXPECT_OK(CreateUriLinkAnnot(0, 0, 1, 1, "http://x/ä"));
    EXPECT_OK(LinkAnnotationSetBorderStyle(2, 3, 4));
    EXPECT_OK(LinkAnnotationSetHighlightMode(3));
    EXPECT_REFUSED(LinkAnnotationSetBorderStyle(-1, 0, 0), 0x39);
    EXPECT_REFUSED(TextAnnotationSetIcon(0), 0x1C);
    save();
    EXPECT_EQ(saved.object("pages/1/Annots/1"),
              "<</Contents<FEFF042F00204E2D>/Name/Help/Open true/BS<</S/D/Type/Border/D[3 4]/W 2>>"
              "/Type/Annot/Subtype/Text/Rect[10 600 30 700]>>");
    EXPECT_EQ(saved.object("pages/1/Annots/2"),
              "<</A<</Type/Action/S/URI/URI(http://x/%C3%A4)>>/Border[0 0 2[3 4]]/H/P"
              "/Type/Annot/Subtype/Link/Rect[0 0 1 1]>>");

    // Annotation index 1 is the link, number 2 in the file. It is changed after a save, so the
    // next save must write the new state.
    EXPECT_OK(SetCurrentAnnot(1));
    EXPECT_EQ(get(&IPDFWriter::GetCurrentAnnotIndex), 1);
    EXPECT_OK(LinkAnnotationSetHighlightMode(1));
    save();
    // Highlight mode 1 writes no H entry, and a missing entry reads as null.
    EXPECT_EQ(annotation(2, "H"), "null");
}

TEST_F(Navigation, linksFromXmlFindTheirPagesAtTheSave) {
    EXPECT_OK(SetPageHeight(800));
    // Page 2 does not exist even at the save, so the second and third links are not written. The
    // page with index 1 is added only after this call.
    EXPECT_OK(MakeAnnotationFromXml(R"(<!-- links --><linkers>
        <link><source page="0" x="10" y="20" width="30" height="40"/><target page="1" y="100"/></link>
        <link><source page="0"/><target page="2"/></link>
        <link><source page="2"/><target page="0"/></link>
        <link><source page="-1"/><target page="1" y="900"/></link>
        <link><source page="1" y="100" height="10"/><target url="http://x/"/></link>
    </linkers>)"));
    EXPECT_EQ(get(&IPDFWriter::GetCurrentPageIndex), 0);
    EXPECT_OK(AddNewPage());
    EXPECT_OK(SetPageHeight(500));
    save();
    EXPECT_EQ(saved.object("pages/1/Annots"), "[R R]");
    // XML measures down from the top of the page, PDF up from the bottom: on a height of 800 the
    // bottom is 800 - 20 - 40 = 740 and the top 800 - 20 = 780.
    EXPECT_EQ(annotation(1, "Rect"), "[10 740 40 780]");
    EXPECT_EQ(annotation(1, "Border"), "[0 0 0]");
    // The target's height counts as it is at the save: 500 - 100 = 400.
    EXPECT_EQ(annotation(1, "Dest"), "[R/XYZ 0 400 0]");
    EXPECT_EQ(annotation(1, "Dest/1/MediaBox/4"), "500");
    // This is the link from page -1, which lands on the first page. Its target 500 - 900 would be
    // below the page and is held at 0.
    EXPECT_EQ(annotation(2, "Dest"), "[R/XYZ 0 0 0]");
    EXPECT_EQ(annotation(1, "Rect", 2), "[0 390 0 400]");
    EXPECT_EQ(annotation(1, "A/URI", 2), "(http://x/)");
}

TEST_F(Navigation, theOutlineCountsWhatIsSeen) {
    std::int32_t index = 0;
    EXPECT_REFUSED(GetCurrentOutlineIndex(index), 0x87);
    // Parent -1 means the top level, and so does 99, which names no item. The items get indexes 0
    // to 5 in this order, so c has index 3 and can take c1.
    for (const auto& [parent, title] : {std::pair{-1, "a"}, {-1, "b"}, {1, "b1"}, {99, "c"}, {1, "b2"}, {3, "c1"}}) {
        EXPECT_OK(CreateNewOutline(parent, title, ""));
    }
    EXPECT_REFUSED(OutlineSetCurrentDestination(), 0x23);
    EXPECT_OK(SetCurrentOutline(1));
    EXPECT_EQ(get(&IPDFWriter::GetCurrentOutlineIndex), 1);
    EXPECT_OK(SetOutlineOpened(false));
    EXPECT_OK(CreateNewDestination());
    EXPECT_OK(OutlineSetCurrentDestination());
    save();
    // Item b is closed, so its two children are not counted: a, b, c and c1 make 4. The closed
    // item itself has a Count of -2.
    EXPECT_EQ(saved.object("Root/Outlines"), "<</Type/Outlines/First R/Last R/Count 4>>");
    EXPECT_EQ(saved.object("Root/Outlines/First"), "<</Title(a)/Parent R/Next R>>");
    EXPECT_EQ(saved.object("Root/Outlines/Last/Prev"),
              "<</Title(b)/Parent R/First R/Last R/Prev R/Next R/Count -2/Dest[R/Fit]>>");
    EXPECT_EQ(saved.object("Root/Outlines/First/Next/First/Next/Title"), "(b2)");
}

TEST_F(Navigation, chaptersFromXmlKeepTheirTitlesWithoutTheirPage) {
    // A chapter without a page goes to the first one. Page 7 does not exist, so that title stays
    // without a target. In " 1st" the blank and the letters are passed over, leaving index 1, the
    // page added after this call.
    EXPECT_OK(MakeOutlineFromXml(R"(<?xml version="1.0"?><PDF-Chapters><Chapter name="Глава"/>
        <Chapter name="第二章" page="7"><Chapter name="later" page=" 1st"/></Chapter></PDF-Chapters>)"));
    EXPECT_OK(AddNewPage());
    save();
    EXPECT_EQ(saved.mutool("show", "outline 2>&1 | grep -v warning"),
              "|\t\"Глава\"\t#page=1&view=Fit\n+\t\"第二章\"\t(null)\n|\t\t\"later\"\t#page=2&view=Fit\n");
}

TEST_F(Navigation, chaptersEndAtLevel100) {
    std::string opening, closing;
    for (int level = 0; level < 50'000; ++level) opening += "<Chapter name='c'>", closing += "</Chapter>";
    EXPECT_OK(MakeOutlineFromXml("<Outline>" + opening + closing + "</Outline>"));
    // Index 99 is the hundredth item: deeper chapters are dropped while the call still succeeds.
    EXPECT_EQ(get(&IPDFWriter::GetCurrentOutlineIndex), 99);
    save();
}

}  // namespace
}  // namespace folioport
