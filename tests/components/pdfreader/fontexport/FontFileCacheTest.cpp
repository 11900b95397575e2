/*
 * Follows fonts from a PDF page through FontFileCache into files on disk, and from there through
 * the PDF writer into a new document. A test builds a PageCase, exported() opens it and asks the
 * cache for the font's file, and write() draws one glyph with it and saves. The results are read
 * back from the exported files, from the saved objects or from the painted page. A font that
 * cannot be exported gives a null pointer.
 */
#include <deque>

#include "components/pdfreader/fontexport/TempFile.h"
#include "components/pdfreader/fonts/GlyphSource.h"
#include "tests/FullDisk.h"
#include "tests/components/pdfreader/fontexport/FontPages.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

// Holds several edge cases. The name has escaped characters and a raw byte outside ASCII, /Widths
// has 3 values for 4 codes, and /Differences has a string among its names and a name that would
// fall on code 256.
const std::string simpleEntries =
    "/Subtype /Type1 /BaseFont /A#26B#3C#E9#23 /FirstChar 65 /LastChar 68 /Widths [250 333.5 500] /ToUnicode 5 0 R "
    "/Encoding << /Differences [65 /B (no name) /A 255 /last /beyond] >>" +
    embeddedAs("FontFile3");
// Objects 4, 5 and 6 are the font program, the /ToUnicode stream and the CMap, in the order
// verticalPage lists them. /ToUnicode rides along in the encoding argument to land in the outer
// font dictionary.
const std::string verticalEntries = compositeEntries(
    "6 0 R /ToUnicode 5 0 R", "CIDFontType0",
    "/DW 99.5 /W [1 [500.4 600] 7 9 333.3] /DW2 [800 -900] /W2 [5 5 -700 10 20]" + embeddedAs("FontFile3"));

// The extra entries come before the usual ones, so where a test repeats a key such as /Subtype,
// the first value is the one under test. In the charset, 34 and 35 are the standard string numbers
// of A and B.
PageCase simplePage(const std::string& entries = "") {
    graphics::MadeCff made{.glyphs = {"\x0E", graphics::cffTriangle(400), graphics::cffTriangle(800)},
                           .charset = '\0' + graphics::words({34, 35})};
    return fontPage("", entries + simpleEntries, "(AB) Tj",
                    {streamText("/Subtype /Type1C", made.bytes()), toUnicodeStream()});
}

PageCase verticalPage(const std::string& entries = "") {
    return fontPage("", entries + verticalEntries, "<00050003> Tj",
                    {streamText("/Subtype /CIDFontType0C", graphics::MadeCff::cidKeyed().bytes()), toUnicodeStream(),
                     cmapStream("/CMapName /Own /UseCMap /Identity-H", "/WMode 1 def")});
}

class FontFileCacheTest : public testing::Test {
protected:
    /// Of the font /F.
    std::shared_ptr<const FontFile> exported(const PageCase& page) {
        // A deque keeps earlier documents in place as more are added, so references to them stay
        // valid.
        const PdfDocument& document = documents_.emplace_back(MemoryStream::owning(page.file()));
        const GrFont& font = *fonts_.find(fetched(document, 2).dictGet("Resources").dictGet("Font").dictGet("F"));
        return files_->exportedFile(font, font.glyphs().glyphFor(font.decodeNextChar("A")));
    }

    static std::string companionOf(const FontFile& file, const char* suffix) {
        // The companions differ from the font file only in the extension: .pfb_t1c becomes .enc or
        // .afm.
        return std::filesystem::path(file.exportedPath).replace_extension(suffix);
    }

    FontFileCacheTest() {
        writer_->CreatePDF();
        writer_.as<IKwRenderer>()->NewPage();
    }

    void showA(const std::shared_ptr<const FontFile>& font) {
        const Glyph glyph{
            .id = 1, .x = 10, .y = 10, .advance = 2, .textLength = 1, .code = 'A', .cid = 5, .codeLength = 1};
        writer_.as<IKwRenderer>()->DrawGlyphs({font, "A", {&glyph, 1}});
    }

    void write(const std::shared_ptr<const FontFile>& font) {
        showA(font);
        ASSERT_EQ(writer_->SaveToFile(saved_.path()), S_OK);
    }

    std::string writtenFont(const std::string& path = "") const {
        return saved_.object("pages/1/Resources/Font/*" + path);
    }

    // Declared first and so destroyed last, after the cache and the fonts that may still have
    // files in it.
    const TemporaryFolder base_{std::filesystem::path()};
    std::deque<PdfDocument> documents_;
    FontCache fonts_{EngineSettings::shared()};
    std::optional<FontFileCache> files_{std::make_shared<WorkFolder>(base_.path())};
    const Ref<IPDFWriter> writer_ = create<IPDFWriter>("CPDFWriter");
    SavedPdf saved_;
};

TEST_F(FontFileCacheTest, ASimpleFontIsWrittenAgain) {
    const auto file = exported(simplePage());
    ASSERT_EQ(file->exportedPath.extension(), ".pfb_t1c");
    EXPECT_EQ(outputOf("xmllint --xpath 'string(//FontBase/@value)' " + companionOf(*file, ".enc")), "A&B<#E9#23\n");
    EXPECT_TRUE(readFile(companionOf(*file, ".afm"))
                    .ends_with("StdHV 80\nStartCharMetrics 3\nC 65 ; WX 250 ; N B ;\nC 66 ; WX 334 ; N A ;\n"
                               "C 67 ; WX 500 ; N C ;\nEndCharMetrics\n"));
    write(file);
    // The missing fourth width is written as 0, the string in /Differences takes up no code, and
    // the name beyond code 255 is dropped.
    EXPECT_EQ(writtenFont(),
              "<</Type/Font/Subtype/Type1/BaseFont/A&B#3C#E9#23/Encoding<</Type/Encoding/Differences[65/B/A 255/last]>>"
              "/FirstChar 65/LastChar 68/Widths[250 333.5 500 0]/ToUnicode R/FontDescriptor R>>");
    EXPECT_EQ(saved_.stream("pages/1/Resources/Font/*/FontDescriptor/FontFile3"), file->bytes);
}

TEST_F(FontFileCacheTest, ACompositeFontIsWrittenAgain) {
    write(exported(verticalPage()));
    EXPECT_EQ(writtenFont("/DescendantFonts/1"),
              "<</Type/Font/Subtype/CIDFontType0/BaseFont/Made/CIDSystemInfo<</Registry(Adobe)/Ordering(Identity)/"
              "Supplement 0>>"
              "/DW 99.5/W[1[500.4 600]7 9 333.3]/W2[5 5 -700 10 20]/DW2[800 -900]/FontDescriptor R>>");
    EXPECT_EQ(writtenFont("/Encoding/WMode") + writtenFont("/Encoding/UseCMap"), "1/Identity-H");
}

TEST_F(FontFileCacheTest, TextBesideTheCodesGoesAlong) {
    const PdfDocument source = opened(fontPage("", "/Subtype /Type1 /BaseFont /Helvetica",
                                               "(A) Tj /Span << /ActualText (xyz) >> BDC (BC) Tj EMC (D) Tj")
                                          .file());
    writeAsNewPdf(source, saved_.path());
    EXPECT_EQ(textOfGlyphs(opened(readFile(saved_.path()))), "Axyz.D");
}

TEST_F(FontFileCacheTest, NothingIsAddedToAStandardFont) {
    const auto file = exported(fontPage("", "/Subtype /Type1 /BaseFont /Helvetica", ""));
    // Helvetica is not embedded, so there is no program to write and the file stays empty.
    EXPECT_EQ(std::filesystem::file_size(file->exportedPath), 0);
    write(file);
    EXPECT_EQ(writtenFont(), "<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>");
}

TEST_F(FontFileCacheTest, WhatNoDescriptorCanSayIsNotExported) {
    // Among these are a name where /ToUnicode needs a stream, a width that is a string, a last
    // code below the first one, 65, and a /FontFile3 that points to the /ToUnicode stream.
    for (const char* entries : {"/ToUnicode /Identity-H", "/Subtype /TrueType", "/Widths [1 (two)]", "/LastChar 3",
                                "/FontDescriptor << /FontFile 4 0 R >>", "/FontDescriptor << /FontFile3 5 0 R >>"}) {
        EXPECT_FALSE(exported(simplePage(entries))) << entries;
    }
    for (const char* entries :
         {"/Encoding /Unknown-H", "/Encoding 5 0 R", "/DescendantFonts [<< /Subtype /CIDFontType0 >>]"}) {
        EXPECT_FALSE(exported(verticalPage(entries))) << entries;
    }
    // Refused fonts must leave no files behind.
    EXPECT_TRUE(std::filesystem::is_empty(base_.path()));
}

TEST_F(FontFileCacheTest, ASmallFileDoesNotFillTheDisk) {
    std::string list, widths;
    for (int count = 0; count < 1100; ++count) {
        list += "1 4 0 R ";
        widths += "500 ";
    }
    // Each of the 1100 list entries refers to the same object 4. With one width in it the font has
    // 1100 widths, but with 1100 in it a small file grows to 1100 * 1100 = 1.21 million.
    const std::string repeating =
        compositeEntries("/Identity-H", "CIDFontType2", "/FontDescriptor <<>> /W [" + list + "]");
    EXPECT_TRUE(exported(fontPage("", repeating, "", {"[500]"})));
    EXPECT_FALSE(exported(fontPage("", repeating, "", {'[' + widths + ']'})));

    // With a limit of 100 the first font still passes and the next one is refused, though both
    // pages are equal.
    files_.emplace(std::make_shared<WorkFolder>(base_.path()), 100);
    EXPECT_TRUE(exported(simplePage()));
    EXPECT_FALSE(exported(simplePage()));
}

TEST_F(FontFileCacheTest, ACodeThatIsCutDoesNotShiftTheNextOnes) {
    // Codes have two bytes, so the first string is 0005 and a lone 00. Joined to the next string
    // that byte would make 0000 and 03, and code 3, which stands for "b", would be lost.
    const std::string entries = compositeEntries("/Identity-H /ToUnicode 4 0 R", "CIDFontType2",
                                                 "/FontDescriptor << /FontName /Made /Flags 32 >>");
    writeAsNewPdf(opened(fontPage("", entries, "[<000500> <0003>] TJ", {toUnicodeStream()}).file()), saved_.path());
    EXPECT_TRUE(saved_.text().find('b') != std::string::npos) << saved_.text();
}

TEST_F(FontFileCacheTest, TheFolderLivesAsLongAsItsFonts) {
    auto file = exported(simplePage());
    files_->clear();
    // After clear() the test holds the only reference, so the cache has let go of the file.
    EXPECT_EQ(file.use_count(), 1);
    files_.reset();
    // The font keeps its folder alive without the cache, and dropping the last font removes it.
    EXPECT_TRUE(std::filesystem::exists(file->exportedPath));
    file.reset();
    EXPECT_TRUE(std::filesystem::is_empty(base_.path()));
}

TEST_F(FontFileCacheTest, AFontWhoseFilesFailGoesByItsGlyphs) {
    {
        const FullDisk full(200);
        EXPECT_FALSE(exported(simplePage()));
    }
    const auto file = exported(simplePage());
    // The cut .enc no longer describes the font, yet the saved file must be sound and keep its
    // text.
    std::filesystem::resize_file(companionOf(*file, ".enc"), 100);
    write(file);
    EXPECT_TRUE(saved_.isSound());
    EXPECT_TRUE(saved_.text().starts_with("A"));

    files_.emplace(std::make_shared<WorkFolder>("/nowhere"));
    EXPECT_FALSE(exported(simplePage()));
}

TEST_F(FontFileCacheTest, FontsOfOneNameStayApartAndShareOnlyWhatIsEqual) {
    // The three fonts share one name. /A and /C also share a program but differ in the width of
    // "a": at size 30, 500 moves on by 15 units and 900 by 27, which shows in the second letter of
    // "aa". /B has a program with only "b", so mixing it up with /A would change the painted page.
    const auto fontOf = [](const std::string& program, int width) {
        return "<< /Subtype /TrueType /BaseFont /ABCDEF+Made /Encoding /WinAnsiEncoding /FirstChar 97 /LastChar 98 "
               "/Widths [" +
               std::to_string(width) + " 500] /FontDescriptor << /FontName /ABCDEF+Made /Flags 32 /FontFile2 " +
               program + " >> >>";
    };
    const PageCase page{.content = "BT 9 50 Td /A 30 Tf (a) Tj /B 30 Tf (b) Tj /C 30 Tf (aa) Tj ET",
                        .resources = "/Font << /A" + fontOf("4 0 R", 500) + "/B" + fontOf("5 0 R", 500) + "/C" +
                                     fontOf("4 0 R", 900) + ">>",
                        .objects = {streamText("", trueTypeFor("a")), streamText("", trueTypeFor("b"))}};
    const SavedPdf source;
    std::ofstream(source.path()) << page.file();
    writeAsNewPdf(opened(page.file()), saved_.path());
    EXPECT_TRUE(paintedByMutool(saved_.path()).bytes == paintedByMutool(source.path()).bytes);
    // Two programs for three fonts: /A and /C share theirs.
    EXPECT_EQ(saved_.mutool("show", "grep | grep -c Length1"), "2\n");
}

TEST_F(FontFileCacheTest, FuzzDescriptors) {
    for (const PageCase& page : {simplePage(), verticalPage()}) {
        const auto file = exported(page);
        fuzz({readFile(companionOf(*file, ".enc"))}, 600, [&](std::string_view bytes) {
            // Each round has its own path with the font's extension and puts the changed .enc
            // beside it, where the companion of that path belongs. The new FontFile also holds the
            // exported one, so the original files outlive it.
            const auto path = TempFile::createLink(file->exportedPath, file->exportedPath.extension().native());
            TempFile::createBeside(path, ".enc", bytes);
            showA(std::shared_ptr<const FontFile>(new FontFile{file->bytes, file, 0, path}));
        });
    }
    // All rounds draw on the same page, and saving must still succeed after them.
    EXPECT_EQ(writer_->SaveToFile(saved_.path()), S_OK);
}

}  // namespace
}  // namespace folioport::pdfreader
