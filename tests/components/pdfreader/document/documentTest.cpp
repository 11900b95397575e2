/*
 * Opens PDF files from memory and from disk and checks the document, its catalog and its pages,
 * above all for input that is damaged or hostile to a simple reader. Most tests write the objects
 * by hand, so the numbers in references follow from their order in the list. Page numbers count
 * from 1 here, and 0 stands for no page. The last test feeds altered copies of several seed files
 * to the reader and reads all that opens.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include "tests/components/pdfreader/readEverything.h"
#include "tests/components/pdfreader/rewritten.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

namespace fs = std::filesystem;

// The catalog becomes object 1, so the first string given is object 2, the root of the page tree.
std::string fileWithTree(std::vector<std::string> objectsFromTwo) {
    objectsFromTwo.insert(objectsFromTwo.begin(), "<< /Type /Catalog /Pages 2 0 R >>");
    return pdfFile(objectsFromTwo);
}

TEST(PdfDocument, SaysWhyAFileDoesNotOpen) {
    const TemporaryFolder folder{fs::path()};
    // Opening a pipe without a writer blocks, so a reader that doesn't check the kind of file
    // first would hang here.
    mkfifo((folder.path() / "pipe").c_str(), 0600);
    writeFile(folder.path() / "empty", "");
    writeFile(folder.path() / "text", "no PDF");
    writeFile(folder.path() / "bare", fileWithTree({"<< /Kids [] >>"}));
    const std::tuple<const char*, PdfErrorCode, const char*> cases[] = {{"missing", pdfCannotOpen, "No such file"},
                                                                        {".", pdfCannotOpen, "directory"},
                                                                        {"pipe", pdfCannotOpen, "regular"},
                                                                        {"empty", pdfCannotOpen, "empty"},
                                                                        {"text", pdfDamaged, "damaged"},
                                                                        {"bare", pdfBadCatalog, "no page"}};
    for (const auto& [name, code, reason] : cases) {
        const PdfDocument document(folder.path() / name);
        EXPECT_EQ(document.errorCode(), code) << name;
        EXPECT_NE(document.errorText().find(reason), std::string::npos) << document.errorText();
        // A document that failed to open can still be asked; it answers with zeros and refusals.
        EXPECT_TRUE(document.pageCount() == 0 && !document.cropBoxWidth(1) && !document.mayPrint());
    }
}

TEST(PdfDocument, TellsOfItselfAndCopiesItsBytes) {
    // The new header is as long as the old one, so the offsets in the file stay right.
    const std::string file = fileOfPages(2).replace(0, 8, "%PDF-2.0");
    const auto document = opened(std::string(300, ' ') + file);
    EXPECT_EQ(document.pdfVersion(), 2.0);
    EXPECT_TRUE(document.mayPrint() && document.mayCopy() && document.mayChange());
    EXPECT_EQ(document.cropBoxHeight(2), 842);
    EXPECT_TRUE(!document.page(0) && !document.pageRotation(3));
    EXPECT_FALSE(document.probeLinearized());
    EXPECT_TRUE(opened(rewritten(file, "--linearize")).probeLinearized());

    const TemporaryFolder folder{fs::path()};
    EXPECT_FALSE(document.copyToFile(folder.path() / "missing" / "copy.pdf"));
    ASSERT_TRUE(document.copyToFile(folder.path() / "copy.pdf"));
    // The copy begins at the header: the 300 spaces before it are left out.
    EXPECT_EQ(readFile(folder.path() / "copy.pdf"), file);
}

TEST(PdfDocument, HasTheEntriesThatProgramsAskFor) {
    const auto document = opened(pdfFile(
        {"<< /Type /Catalog /Pages << /Kids [2 0 R] >> /StructTreeRoot 3 0 R >>",
         "<< /Type /Page /MediaBox [0 0 100 100] /CropBox [10 10 90 90] /BleedBox [-5 0 50 50] /ArtBox [95 95 99 99] "
         "/LastModified 1 /BoxColorInfo 2 /Group 3 /Metadata 4 /PieceInfo 5 /SeparationInfo 6 >>",
         "(found)"},
        "/Info 3 0 R"));
    EXPECT_EQ(document.xrefTable().docInfo().asString(), "found");
    EXPECT_TRUE(document.xrefTable().docInfoRaw().isRef());
    EXPECT_EQ(document.catalog().structTreeRoot().asString(), "found");
    EXPECT_TRUE(document.catalog().catalogDict().isDictOfType("Catalog"));

    const PageAttributes& page = document.page(1)->attributes();
    EXPECT_TRUE(page.hasCropBox());
    // The box is cut to the MediaBox, which turns -5 into 0, but not to the CropBox. The ArtBox
    // lies wholly outside the CropBox and stays as it is.
    EXPECT_EQ(page.bleedBox(), (PdfRect{0, 0, 50, 50}));
    EXPECT_EQ(page.artBox(), (PdfRect{95, 95, 99, 99}));
    std::string entries;
    for (const PdfObject* entry : {&page.lastModified(), &page.boxColorInfo(), &page.group(), &page.metadata(),
                                   &page.pieceInfo(), &page.separationInfo()})
        entries += printed(*entry);
    EXPECT_EQ(entries, "123456");
}

TEST(PdfDocument, GivesNullForWhatIsCutFromALargeFileWhileItIsOpen) {
    const TemporaryFolder folder{fs::path()};
    const fs::path file = folder.path() / "large.pdf";
    writeFile(file, fileOfPages(2, std::string(10 << 20, ' ')));
    const PdfDocument document(file);
    ASSERT_EQ(document.pageCount(), 2);
    const auto content = document.page(1)->contents().openStream();
    // Reading a byte first makes sure that the stream was open and working before the file
    // shrinks.
    EXPECT_EQ(content->readByte(), ' ');
    resize_file(file, 0);
    // Of the 10 MB only what was read ahead can still be skipped, so the count must stay below 1
    // MB.
    EXPECT_LT(content->skip(10 << 20), 1u << 20);
    EXPECT_EQ(decodedBytes(document.page(1)->contents()), "");
    // This page is asked for only now, when its object can't be read any more.
    EXPECT_TRUE(document.page(2)->contents().isNull());
    EXPECT_FALSE(document.copyToFile(folder.path() / "copy.pdf"));
}

TEST(PdfCatalog, TakesPagesAsOftenAsTheyStandThereAndSkipsWhatIsNone) {
    // Object 3 counts twice and its type is found through object 6. The root inside itself, the
    // number, the missing object 99 and the node without kids give nothing. Object 4 adds object 5
    // as page 3 but not itself, and the last dictionary is page 4 even without a type. The wrong
    // /Count has no effect.
    const auto document = opened(fileWithTree({
        "<< /Count -5 /Kids [3 0 R 2 0 R 3 0 R 7 99 0 R << /Type /Pages >> 4 0 R << /Contents 5 /Annots 5 >>] >>",
        "<< /Type 6 0 R >>",
        "<< /Kids [5 0 R 4 0 R] /MediaBox [0 0 9 9] >>",
        "<< /MediaBox [0 0 1 1] >>",
        "/Page",
    }));
    ASSERT_EQ(document.pageCount(), 4);
    EXPECT_EQ(document.catalog().pageNumberOf({5, 0}), 3);
    EXPECT_EQ(document.catalog().pageNumberOf({4, 0}), 0);
    EXPECT_EQ(document.catalog().pageNumberOf({99, 0}), 0);
    EXPECT_TRUE(document.page(4)->contents().isNull() && document.page(4)->annotations().isNull());
}

TEST(PdfCatalog, ATreeThatMultipliesIsBounded) {
    std::vector<std::string> nested;
    // Objects 2 to 38 each name the next one three times, which would make 3^37 pages, about 4.5 *
    // 10^17, out of a tiny file. The second tree is flat and names one page 100,000 times.
    for (int kid = 3; kid < 40; ++kid) nested.push_back(format("<< /Kids [{0:d} 0 R {0:d} 0 R {0:d} 0 R] >>", kid));
    nested.push_back("<< /Type /Page >>");
    std::string oneForMany = "<< /Kids [";
    for (int kid = 0; kid < 100'000; ++kid) oneForMany += "3 0 R ";
    for (const auto& tree : {nested, {oneForMany + "] >>", "<< /Type /Page >>"}}) {
        const int count = opened(fileWithTree(tree)).pageCount();
        EXPECT_TRUE(count > 1000 && count < 20'000) << count;
    }
}

TEST(PdfCatalog, CutsATreeThatIsTooDeep) {
    std::vector<std::string> nodes;
    // Each level has one page and the next level, so the 500 pages expected mean that the walk
    // ends after 500 levels of nearly 50,000.
    for (int kid = 3; kid < 50'000; ++kid) nodes.push_back(format("<< /Kids [<< /Type /Page >> {0:d} 0 R] >>", kid));
    EXPECT_EQ(opened(fileWithTree(nodes)).pageCount(), 500);
}

// Object 3 is the root of the name tree and also names itself as a kid. Its leaves are out of
// order, and among the pairs are a key that is no string and a value that is no destination.
const std::string fileWithNames =
    onePageFile("",
                {"<< /Kids [4 0 R 3 0 R 5 0 R] >>", "<< /Names [(both) [0] (z) [1] 7 [2] <FEFF043F> 6 0 R] >>",
                 "<< /Names [(a) [4] (bad) 5] >>", "<< /D [3] >>"},
                "/Names << /Dests 3 0 R >> /Dests << /both [5] >>");

TEST(PdfCatalog, FindsNamedDestinations) {
    const auto document = opened(fileWithNames);
    // "both" stands in the tree and in the catalog's old /Dests, whose [5] wins. "a" is found
    // although its leaf comes after "z", and the key 7 is skipped along with its value. The name
    // in UTF-16 leads to a dictionary, from which /D is taken.
    const std::pair<const char*, const char*> cases[] = {{"both", "[5]"}, {"z", "[1]"},    {"\xFE\xFF\x04\x3F", "[3]"},
                                                         {"a", "[4]"},    {"bad", "null"}, {"none", "null"}};
    for (const auto& [name, array] : cases) EXPECT_EQ(printed(document.catalog().destinationArray(name)), array);
}

TEST(PageAttributes, AreInheritedAndMended) {
    // Each case has the entries of the parent, those of the page, and the box and rotation
    // expected. Swapped corners are put in order, and -90 and 450 become 270 and 90. A MediaBox
    // without width or with three numbers gives way to the inherited one, as does a rotation that
    // is no number. A CropBox is cut to the MediaBox, and one that lies wholly outside is replaced
    // by it.
    const std::tuple<std::string, std::string, PdfRect, int> cases[] = {
        {"", "", {0, 0, 612, 792}, 0},
        {"/Rotate 90", "/MediaBox [612 792 0 0] /Rotate -90", {0, 0, 612, 792}, 270},
        {"/MediaBox [0 0 100 200] /Rotate 450", "/MediaBox [0 0 0 5] /CropBox [50 -5 150 150]", {50, 0, 100, 150}, 90},
        {"/MediaBox [0 0 100 200]", "/MediaBox [0 0 9] /CropBox [300 300 400 400] /Rotate 45", {0, 0, 100, 200}, 45},
        {"/CropBox [0 0 595 842] /Rotate 180", "/MediaBox [0 0 500 900] /Rotate /None", {0, 0, 500, 842}, 180},
    };
    for (const auto& [parent, own, cropBox, rotation] : cases) {
        // Object 9 doesn't exist, so the resources have to come from the parent as well.
        const auto document = opened(fileWithTree({"<< /Kids [3 0 R] /Resources << /A 1 >> " + parent + ">>",
                                                   "<< /Type /Page /Resources 9 0 R " + own + ">>"}));
        const PageAttributes& attributes = document.page(1)->attributes();
        EXPECT_EQ(attributes.cropBox(), cropBox) << own;
        EXPECT_EQ(attributes.trimBox(), cropBox) << own;
        EXPECT_EQ(attributes.rotation(), rotation) << own;
        EXPECT_EQ(printed(attributes.resourceDict()), "<< /A 1 >>");
    }
}

TEST(PdfPage, FindsTheBoxOfASliceAtEveryRotation) {
    const auto document = opened(onePageFile("/MediaBox [0 0 200 300] /CropBox [0 0 100 200] /Rotate 180"));
    const PdfPage& page = *document.page(1);
    // Only the horizontal resolution is set, so the slice covers 10 / 2 = 5 to 20 points across,
    // but 20 to 50 down. The page's own 180 degrees are added: with a view of 180 it stands
    // upright, and with y down the box reaches from 200 - 50 = 150 to 180. A quarter turn swaps
    // the two directions.
    const std::tuple<int, bool, PdfRect> cases[] = {{180, true, {5, 150, 20, 180}}, {-180, false, {5, 20, 20, 50}},
                                                    {270, true, {20, 5, 50, 20}},   {270, false, {50, 5, 80, 20}},
                                                    {0, true, {80, 20, 95, 50}},    {0, false, {80, 150, 95, 180}},
                                                    {90, true, {50, 180, 80, 195}}, {90, false, {20, 180, 50, 195}}};
    for (const auto& [rotation, yAxisDown, box] : cases) {
        const PageView view{.horizontalResolution = 144, .rotation = rotation, .slice = {{10, 20, 30, 30}}};
        EXPECT_EQ(page.sliceBox(view, yAxisDown).box, box) << rotation << " " << yAxisDown;
    }
    const DrawingBox cropped = page.sliceBox({.rotation = 270}, true),
                     whole = page.sliceBox({.useMediaBox = true}, true);
    // Without a slice the whole CropBox is the box, and 180 + 270 = 450 degrees come out as 90.
    EXPECT_TRUE(cropped.box == page.cropBox() && !cropped.crops && cropped.rotation == 90);
    EXPECT_TRUE(whole.box == page.mediaBox() && whole.crops);
}

TEST(PdfDocument, SurvivesFuzzing) {
    // A fixed ID and fixed AES vectors make qpdf write the same seeds in every run. Uncompressed
    // streams let an altered byte reach the objects inside instead of merely breaking the
    // compression.
    const std::string pages = fileOfPages(2), fixed = "--static-id --static-aes-iv --compress-streams=n ";
    const std::vector<std::string> seeds{
        pages,
        fileWithNames,
        rewritten(pages, "--static-id --object-streams=generate --linearize"),
        rewritten(fileWithNames, fixed + "--object-streams=generate"),
        rewritten(pages, fixed + "--encrypt '' owner 128 --use-aes=y --"),
        rewritten(pages, fixed + "--object-streams=generate --encrypt '' owner 40 --")};
    fuzz(seeds, 1500, [](std::string_view bytes) {
        const PdfDocument document(std::make_unique<MemoryStream>(bytes));
        // Whatever the bytes are, a document opens without an error exactly when it has at least
        // one page.
        EXPECT_EQ(document.errorCode() == pdfOk, document.pageCount() > 0);
        if (document.errorCode() == pdfOk) readEverything(document, 1 << 16);
    });
}

}  // namespace
}  // namespace folioport::pdfreader
