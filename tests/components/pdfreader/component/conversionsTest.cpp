/*
 * Converts generated PDF files to PDF, pictures, DOCX and EPUB and checks the results, mostly with
 * outside programs such as qpdf, mutool and ImageMagick. Most tests run a whole batch through
 * convert; those that need a result code or a stop token load a converter of their own and save
 * from it. Many end by listing the folder, because a conversion that fails or is stopped must
 * leave no target behind. The last two tests compare pictures painted by several threads with
 * those of a simpler run.
 */
#include <random>
#include <thread>

#include "interfaces/IKwOfficeFileConverter.h"
#include "interfaces/IOfficeUtils.h"
#include "tests/FullDisk.h"
#include "tests/components/pdfreader/component/LoadedPdfTest.h"

namespace folioport::pdfreader {
namespace {

class ConversionsTest : public LoadedPdfTest {
protected:
    // Words come out only if qpdf finds the file sound, since the && skips the drawing otherwise.
    // Form feeds between pages are deleted and xargs joins the lines, so two pages give "one
    // three" and a line break.
    std::string wordsOf(const std::string& file) const {
        return run("qpdf --check " + file + " >/dev/null && mutool draw -q -N -F text " + file +
                   " | tr -d '\\f' | xargs");
    }
    // With -A hidden files show up too, so a left-over temporary file would be noticed.
    std::string names() const { return run("ls -A | xargs"); }

    Ref<IKwOfficeFileConverter> loaded(const std::string& source) const {
        const auto converter = create<IKwOfficeFileConverter>("CKwOfficeFileConverter");
        converter->SetTempDirectory(temporary.path());
        EXPECT_EQ(converter->LoadFromFile(files / source, {}, "<Options><Display/></Options>"), S_OK);
        return converter;
    }

    static constexpr const char* firstPage = "<DocumentPages><Page>0</Page></DocumentPages>";
};

// The picture is square with a byte for each pixel, so without a filter `bytes` must hold side *
// side of them, such as 16 for a side of 4.
std::string imageOf(int side, std::string_view entries, std::string_view bytes) {
    return streamText(
        format("/Subtype /Image /Width {0:d} /Height {0:d} /BitsPerComponent 8 /ColorSpace /DeviceGray {1:s}", side,
               entries),
        bytes);
}

std::string saveAs(OfficeFileType type) { return format("<Options><FileType>{0:d}</FileType></Options>", type); }

// The generator has its default seed, so every call with the same size gives the same bytes.
std::string noise(std::size_t size) {
    std::string bytes(size, 0);
    std::ranges::generate(bytes, std::minstd_rand());
    return bytes;
}

/// Its forms draw each other ten times, thirty deep.
std::string endlessFile() {
    constexpr int depth = 30;
    std::string content;
    for (int i = 0; i < 10; ++i) content += "/X Do ";
    std::vector<std::string> forms;
    // The form made in each round is object next - 1, so the forms are 2 to 31 and each draws the
    // one after it. The last gets no /X, because object 32 is already the content of the page. Ten
    // draws at each level would make 10^30 of the innermost form.
    for (int next = 3; next < 3 + depth; ++next) {
        const std::string resources = next < 2 + depth ? format("/XObject << /X {0:d} 0 R >>", next) : "";
        forms.push_back(streamText("/Subtype /Form /BBox [0 0 100 100] /Resources << " + resources + " >>", content));
    }
    return fileOfPages({{content}}, "/XObject << /X 2 0 R >>", forms);
}

TEST_F(ConversionsTest, ChosenPagesBecomeANewPdfAlsoInTheSourcesPlace) {
    write("a.pdf", fileOfPages({pageSaying("one"), pageSaying("two"), pageSaying("three")}));
    // Pages count from 0 here. Page 9 doesn't exist and is passed over without a failure, and the
    // target replaces the source it was read from.
    EXPECT_EQ(convert("a.pdf", "a.pdf", "<DocumentPages><Page>0</Page><Page>2</Page><Page>9</Page></DocumentPages>"),
              "");
    EXPECT_EQ(wordsOf("a.pdf"), "one three\n");

    // The file has only two pages by now, so page 2 is beyond its end; with nothing else chosen,
    // saving fails and b.pdf isn't made.
    EXPECT_EQ(loaded("a.pdf")->SaveToFile(files / "b.pdf", {},
                                          "<Options><DocumentPages><Page>2</Page></DocumentPages></Options>"),
              errorNothingToSave);
    EXPECT_EQ(names(), "a.pdf\n");
}

TEST_F(ConversionsTest, WhatADocumentSaysAboutItselfReachesItsTextAndItsBook) {
    std::string file = fileOfPages({pageSaying("one"), pageSaying("two")});
    // The title is UTF-16 with a byte order mark: 04 16 is the letter Ж. The line break after the
    // author is expected to be gone in the targets.
    file.insert(file.rfind("/Root"), "/Info << /Title (\xFE\xFF\x04\x16) /Author (Me\n) >> ");
    file.insert(file.find("/Catalog") + 8, " /Lang (ru) ");
    write("a.pdf", file);
    EXPECT_EQ(convert("a.pdf", "a.docx"), "");
    EXPECT_EQ(convert("a.pdf", "a.epub"), "");
    // The same book by way of a command renderer must carry the same details.
    EXPECT_EQ(convert("a.pdf", "pages.epub", "<LoadInCommandRenderer/>"), "");
    const auto archives = create<IOfficeUtils2>("COfficeUtils");
    for (const auto& [target, part] :
         {std::pair{"a.docx", "docProps/core.xml"}, {"a.epub", "OPS/content.opf"}, {"pages.epub", "OPS/content.opf"}}) {
        std::string details;
        ASSERT_EQ(archives->LoadFileFromArchive(files / target, part, details), S_OK);
        for (const char* detail : {"<dc:title>Ж<", "<dc:creator>Me<", "<dc:language>ru<"})
            EXPECT_NE(details.find(detail), std::string::npos) << target << ": " << details;
    }
}

TEST_F(ConversionsTest, LinksStayUnlessTheirPageIsLeftOut) {
    // The pages are the objects 3, 5 and 7.
    PageText first = pageSaying("one");
    // The links lead to a web address, to the third page, to the second page and to a program.
    // Only the first two are expected in the copy, which leaves out the second page.
    first.entries += R"( /Annots [<< /Subtype /Link /Rect [10 10 30 20] /A << /S /URI /URI (https://example.org/a) >> >>
        << /Subtype /Link /Rect [10 30 30 40] /Dest [7 0 R /Fit] >>
        << /Subtype /Link /Rect [10 50 30 60] /A << /S /GoTo /D [5 0 R /Fit] >> >>
        << /Subtype /Link /Rect [10 70 30 80] /A << /S /Launch /F (a.sh) >> >>])";
    write("a.pdf", fileOfPages({first, pageSaying("two"), pageSaying("three")}));
    ASSERT_EQ(convert("a.pdf", "b.pdf", "<DocumentPages><Page>0</Page><Page>2</Page></DocumentPages>"), "");

    const PdfDocument document = opened(readFile(files / "b.pdf"));
    ASSERT_EQ(document.pageCount(), 2);
    const PdfObject& links = document.page(1)->annotations();
    ASSERT_EQ(links.arrayLength(), 2);
    EXPECT_EQ(links.arrayElement(0).dictGet("A").dictGet("URI").asString(), "https://example.org/a");
    // The rectangle tells which link this is: the one to the third page.
    EXPECT_EQ(links.arrayElement(1).dictGet("Rect").asNumbers(), (std::vector<double>{10, 30, 30, 40}));
    // The destination must name the page object of the new file. mutool counts from 1, so this
    // compares the first element of the second link's /Dest with the second page.
    EXPECT_EQ(run("mutool show b.pdf pages/1/Annots/2/Dest/1"), run("mutool show b.pdf pages/2"));
}

TEST_F(ConversionsTest, AProtectedFileNeedsOneOfItsPasswords) {
    encrypted("128");
    EXPECT_EQ(convert("locked.pdf", "a.png", {}, "<Password>guess</Password>"),
              "the password of the PDF file is wrong\n");
    EXPECT_EQ(names(), "locked.pdf plain.pdf\n");

    EXPECT_EQ(convert("locked.pdf", "open.pdf", firstPage, "<Password>user</Password>"), "");
    EXPECT_EQ(wordsOf("open.pdf"), "Secret\n");
    EXPECT_EQ(convert("locked.pdf", "a.png", {}, "<Password>owner</Password>"), "");
    EXPECT_EQ(convert("plain.pdf", "b.png", {}, "<Password>for another file</Password>"), "");
    // The page is 100 points wide and 100 * 96 / 72 is 133.3, hence 133 pixels. The last number is
    // 1 only if some pixel is dark, so a blank page doesn't pass.
    EXPECT_EQ(files.tell("a.png", "%w %h %[fx:minima<0.2]"), "133 133 1");
    EXPECT_EQ(readFile(files / "a.png"), readFile(files / "b.png"));
}

TEST_F(ConversionsTest, AFileThatWeProtectedOpensWithItsCyrillicPassword) {
    write("a.pdf", fileOfPages({pageSaying("Secret")}));
    EXPECT_EQ(convert("a.pdf", "locked.pdf",
                      R"(<PDFOptions><Encryption><UserPassword value="пароль"/></Encryption></PDFOptions>)"),
              "");
    // Opened without a password here, so this shows that the file really is locked before the next
    // step unlocks it.
    EXPECT_TRUE(PdfDocument(files / "locked.pdf").needsPassword());
    EXPECT_EQ(convert("locked.pdf", "open.pdf", firstPage, "<Password>пароль</Password>"), "");
    EXPECT_EQ(wordsOf("open.pdf"), "Secret\n");
}

TEST_F(ConversionsTest, PicturesAreTakenOutOnceEach) {
    const std::string jpeg = files.make("-size 8x8 gradient: -colorspace gray", "a.jpg");
    write("a.pdf", fileOfPages({{"/J Do"}, {"/J Do /N Do"}, {"/J Do"}}, "/XObject << /J 2 0 R /N 3 0 R >>",
                               {imageOf(8, "/Filter /DCTDecode", jpeg), imageOf(4, "", noise(16))}));
    // /J is drawn on three pages and twice in all the others' company, yet gives one file. The
    // numbers follow the first appearance: the JPEG keeps its very bytes, and the picture without
    // a filter becomes a BMP.
    EXPECT_EQ(convert("a.pdf", "pictures"), "");
    EXPECT_EQ(run("ls -A pictures | xargs"), "0001.jpg 0002.bmp\n");
    EXPECT_EQ(readFile(files / "pictures/0001.jpg"), jpeg);

    write("b.pdf", fileOfPages({pageSaying("none")}));
    // A document without pictures is no failure; it gives an empty folder.
    EXPECT_EQ(convert("b.pdf", "none"), "");
    EXPECT_TRUE(is_empty(files / "none"));
}

TEST_F(ConversionsTest, AFullDiskLeavesNothing) {
    // Noise hardly compresses, so the 133 * 133 = 17689 bytes stay far above the limit of 2000 in
    // each kind of target. The matrix spreads the picture over the whole page, so that the PNG is
    // full of noise too.
    write("a.pdf", fileOfPages({{"100 0 0 100 0 0 cm /N Do " + pageSaying("a").content}}, "/XObject << /N 2 0 R >>",
                               {imageOf(133, "", noise(133 * 133))}));
    const std::string jpeg = files.make("-size 133x133 xc: +noise random -colorspace gray", "a.jpg");
    write("photo.pdf", fileOfPages({{"/J Do"}}, "/XObject << /J 2 0 R >>", {imageOf(133, "/Filter /DCTDecode", jpeg)}));
    create_directory(files / "there");
    {
        // The sources must be written before this, since the limit would hit them as well; it ends
        // with the block.
        const FullDisk disk(2000);
        for (const OfficeFileType type : {fileType::pdf, fileType::png})
            EXPECT_EQ(loaded("a.pdf")->SaveToFile(files / "b", {}, saveAs(type)), errorFileAccess) << type;
        EXPECT_NE(convert("a.pdf", "new").find("0001.bmp"), std::string::npos);
        EXPECT_NE(convert("photo.pdf", "there").find("0001.jpg: File too large"), std::string::npos);
    }
    // The folder "new", which the conversion would have made, is gone, while "there", which
    // existed before, stays and is empty.
    EXPECT_EQ(names(), "a.jpg a.pdf photo.pdf there\n");
    EXPECT_TRUE(is_empty(files / "there"));
}

// Without the stop each would fail as too complex, after a long time.
TEST_F(ConversionsTest, AStopEndsThePageThatIsBeingDrawn) {
    write("a.pdf", endlessFile());
    const auto stopped = [](auto work) {
        std::stop_source stop;
        // The thread is declared after `stop` and joins when it is destroyed, so the source
        // outlives it. The work itself runs on the calling thread and gets the request after about
        // 100 milliseconds.
        const std::jthread user([&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            stop.request_stop();
        });
        return work(stop.get_token());
    };
    const auto converter = loaded("a.pdf");
    for (const OfficeFileType type : {fileType::pdf, fileType::png}) {
        EXPECT_EQ(stopped([&](auto stop) { return converter->SaveToFile(files / "b", {}, saveAs(type), stop); }),
                  E_ABORT);
    }
    // With this option the pages are already gone through while loading, so LoadFromFile has to
    // heed the stop itself.
    const std::string extract = "<Options><ExtractOption><Images/></ExtractOption></Options>";
    EXPECT_EQ(stopped([&](auto stop) { return converter->LoadFromFile(files / "a.pdf", {}, extract, stop); }), E_ABORT);
    EXPECT_EQ(names(), "a.pdf\n");
}

TEST_F(ConversionsTest, ThreadsPaintThePagesOfOneDocumentAlike) {
    // One page uses a shading, a half transparent picture with a blend mode, a tiling pattern and
    // text, so the threads meet in the same few objects of the document.
    const PageText page{"/S sh q /Half gs 50 0 0 50 0 0 cm /N Do Q /Pattern cs /P scn 50 0 50 50 re f 0 g " +
                        pageSaying("Text").content};
    const std::string resources = R"(/XObject << /N 2 0 R >> /ExtGState << /Half << /ca 0.5 /BM /Multiply >> >>
        /Pattern << /P 3 0 R >> /Shading << /S << /ShadingType 2 /ColorSpace /DeviceRGB /Coords [0 0 100 0]
        /Function << /FunctionType 2 /N 1 /Domain [0 1] /C0 [1 1 0] /C1 [0 1 1] >> >> >>)";
    const std::vector objects = {
        imageOf(16, "", noise(256)),
        streamText("/PatternType 1 /PaintType 1 /TilingType 1 /BBox [0 0 5 5] /XStep 5 /YStep 5", "0 0 2 2 re f")};
    write("one.pdf", fileOfPages({page}, resources, objects));
    write("many.pdf", fileOfPages(std::vector(24, page), resources, objects));
    ASSERT_EQ(convert("many.pdf", "many.png") + convert("one.pdf", "one.png"), "");
    // More than 100 colours prove that the page was painted; otherwise blank pages would count as
    // alike.
    EXPECT_GT(std::stoi(files.tell("one.png", "%k")), 100);
    for (int number = 1; number <= 24; ++number)
        EXPECT_TRUE(readFile(files / format("many-{0:02d}.png", number)) == readFile(files / "one.png")) << number;
}

TEST_F(ConversionsTest, ThreadsShareTheStandardCMaps) {
    const struct {
        const char *cmap, *ordering, *code;  // of U+4E00
    } fonts[] = {{"90ms-RKSJ-H", "Japan1", "88EA"}, {"90ms-RKSJ-V", "Japan1", "88EA"}, {"EUC-H", "Japan1", "B0EC"},
                 {"EUC-V", "Japan1", "B0EC"},       {"GB-EUC-H", "GB1", "D2BB"},       {"GB-EUC-V", "GB1", "D2BB"},
                 {"B5pc-H", "CNS1", "A440"},        {"KSC-EUC-H", "Korea1", "ECE9"}};
    // The eight threads go first, each source with a CMap of its own, before the run with one
    // thread could have loaded any of them.
    for (const int threads : {8, 1}) {
        TaskXml tasks;
        for (int id = 0; const auto& [cmap, ordering, code] : fonts) {
            const std::string font = format(
                "/Font << /F << /Subtype /Type0 /BaseFont /None /Encoding /{0:s} /DescendantFonts [<< /Subtype "
                "/CIDFontType0 /CIDSystemInfo << /Registry (Adobe) /Ordering ({1:s}) >> >>] >> >>",
                cmap, ordering);
            const auto source = write(cmap, fileOfPages({{format("BT /F 50 Tf 30 50 Td <{0:s}> Tj ET", code)}}, font));
            tasks.add({id++, source}, {files / format("{0:s}.{1:d}.png", cmap, threads), fileType::png});
        }
        ASSERT_EQ(convert(std::move(tasks), threads), "");
    }
    for (const auto& font : fonts) {
        const std::string name = font.cmap;
        EXPECT_TRUE(readFile(files / (name + ".8.png")) == readFile(files / (name + ".1.png"))) << name;
        // U+4E00 is a single horizontal stroke. At 50 points, about 67 pixels, its trimmed picture
        // must be wide and flat, so a wrong character or an empty box fails even if both runs
        // agree on it.
        EXPECT_EQ(files.tell(name + ".8.png -trim", "%[fx:w>40&&h<15]"), "1") << name << " shows no single stroke";
    }
}

}  // namespace
}  // namespace folioport::pdfreader
