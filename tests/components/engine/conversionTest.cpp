#include <sys/stat.h>

#include "interfaces/IOfficeDocxFile.h"
#include "interfaces/IOfficeUtils.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/CompoundFile.h"
#include "tests/Magick.h"
#include "tests/components/engine/EngineTest.h"
#include "tests/fakes/pivot.h"

namespace folioport::engine {
namespace {

using Calls = std::vector<std::string>;

class Conversion : public EngineTest {
protected:
    /// What the fakes were asked to do, without the test's own folder.
    Calls calls() {
        Calls calls = log_->calls();
        const std::string folder = folder_.path().string() + "/";
        for (std::string& call : calls) {
            for (std::size_t at; (at = call.find(folder)) != std::string::npos;) call.erase(at, folder.size());
        }
        return calls;
    }

    std::filesystem::path writeDocx(const std::string& name, const std::string& text, bool withPicture = false) {
        const TemporaryFolder pivot(path("temporary"));
        writePivot(pivot.path(), {text});
        if (withPicture) {
            std::filesystem::create_directories(pivot.path() / "word/_rels");
            std::filesystem::create_directories(pivot.path() / "word/media");
            writeFile(pivot.path() / "word/media/a.png", "a picture");
            writeFile(pivot.path() / "word/_rels/document.xml.rels",
                      R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)"
                      R"(<Relationship Id="rId1" Target="media/a.png" )"
                      R"(Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/image"/>)"
                      R"(</Relationships>)");
        }
        EXPECT_EQ(create<IOfficeDocxFile>("COfficeDocxFile")->SaveToFile(path(name), pivot.path(), ""), S_OK);
        return path(name);
    }
};

TEST_F(Conversion, targetsThatStandInTheWay) {
    writeDocx("a.docx", "new text");
    const std::string docx = read("a.docx");
    std::filesystem::create_symlink("a.docx", path("link.docx"));
    write("b.docx", "{\\rtf1 old}");
    write("folder.docx/inside", "kept");

    EXPECT_EQ(convert("a.docx", "a.docx"), "complete 0");
    EXPECT_EQ(convert("a.docx", "link.docx"), "complete 0");
    EXPECT_EQ(read("a.docx"), docx);
    EXPECT_EQ(convert("a.docx", "b.docx"), "complete 0");
    EXPECT_EQ(read("b.docx"), docx);
    EXPECT_EQ(convert("a.docx", "folder.docx"), "error 0 80040356");
    EXPECT_EQ(read("folder.docx/inside"), "kept");
}

TEST_F(Conversion, unknownFormatsAreNamed) {
    write("a.bin", "\x01\x02");
    write("a.txt", "text");
    EXPECT_EQ(convert("a.bin", "b.docx"), "error 0 80040354");
    EXPECT_EQ(client_.descriptions(), Calls{path("a.bin").string() + ": the format isn't recognised"});
    EXPECT_EQ(convert("a.txt", "b.xyz"), "error 0 80040354");
    EXPECT_EQ(convert("a.txt", "b.fb2"), "error 0 80040354");
    EXPECT_NE(client_.descriptions().at(0).find("FB2"), std::string::npos);
    EXPECT_EQ(convert("a.txt", "b.xlsx"), "error 0 80040354");
    EXPECT_EQ(client_.descriptions(), Calls{"only a spreadsheet can be saved as XLSX"});
}

TEST_F(Conversion, sameFormatIsCopiedUnlessOptionsChangeTheDocument) {
    struct Case {
        std::string extension, content, options;
        bool isCopied;
    };
    const Magick magick;
    const std::string gif = magick.make("rose:", "a.gif"), jpeg = magick.make("rose:", "a.jpg");
    const std::string tiff = magick.make("rose: rose:", "a.tif");
    write("book/mimetype", "application/epub+zip");
    ASSERT_EQ(create<IOfficeUtils>("COfficeUtils")->CompressFileOrDirectory(path("book"), path("a.epub"), -1), S_OK);
    const std::string epub = read("a.epub");
    for (const Case& each : {
             Case{"txt", "a ", "", true},
             Case{"txt", "a ", "<DocumentPages><Page>0</Page></DocumentPages>", true},
             Case{"txt", "a ", "<DocumentPages><Page>0</Page></DocumentPages><LoadInCommandRenderer/>", false},
             Case{"txt", "a ", "<AddObjects/>", false},
             Case{"gif", gif, "<AddObjects/>", true},
             Case{"gif", gif, "<WaterMarks>draft</WaterMarks>", false},
             Case{"txt", "one", "<TXTOptions/>", true},
             Case{"txt", "one", "<TXTOptions><Encoding>1251</Encoding></TXTOptions>", false},
             Case{"epub", epub, "<EpubOptions/>", true},
             Case{"epub", epub, "<EpubOptions><FontEmbed>true</FontEmbed></EpubOptions>", false},
             Case{"jpg", jpeg, "<TIFFOptions/>", true},
             Case{"jpg", jpeg, "<JPEGOptions quality='10'/>", false},
             Case{"tif", tiff, "<JPEGOptions/>", true},
             Case{"tif", tiff, "<TIFFOptions compression='fax'/>", false},
             Case{"tif", tiff, "<DocumentPages><Page>1</Page></DocumentPages>", false},
             Case{"pdf", "%PDF-1.4\none", "<PDFOptions/>", true},
             Case{"pdf", "%PDF-1.4\none", "<PDFOptions><Encryption/></PDFOptions>", false},
             Case{"pdf", "%PDF-1.4\none", "<WaterMarks/>", false},
             Case{"pdf", "%PDF-1.4\none", "<DocumentPages/>", true},
             Case{"pdf", "%PDF-1.4\none", "<DocumentPages><Page>0</Page></DocumentPages>", false},
         }) {
        log_->clear();
        write("a." + each.extension, each.content);
        EXPECT_EQ(convert("a." + each.extension, "b." + each.extension, -1, each.options), "complete 0");
        bool isCopied = read("b." + each.extension) == each.content;
        for (const std::string& call : calls()) isCopied &= call.find(".SaveToFile") == std::string::npos;
        EXPECT_EQ(isCopied, each.isCopied) << each.extension << " " << each.options;
    }

    writeDocx("a.docx", "text");
    for (const char* name : {"template.dotx", "template.dotm", "macros.docm"}) {
        write(name, read("a.docx") + "trailing bytes");
        EXPECT_EQ(convert(name, "plain.docx"), "complete 0") << name;
        EXPECT_NE(read("plain.docx"), read(name)) << name;
    }
}

TEST_F(Conversion, htmlIsCopiedWithItsFolder) {
    write("a & b.html", "<html>");
    write("b_files/old.png", "old");
    write("b_files/same.png", "old");
    EXPECT_EQ(convert("a & b.html", "b.html"), "complete 0");
    EXPECT_EQ(read("b_files/same.png"), "old");

    const std::string others = "<img src=\"not a & b_files/1\"> <a href='a & b_files'> a & b";
    write("a & b.html",
          "<img src=\"a & b_files/1\" srcset='x 1x, ./a%20%26%20b_files/2 2x'><p style='url( a &amp; b_files/3)'>" +
              others);
    write("a & b_files/same.png", "new");
    write("a & b_files/styles/new.css", "new");
    EXPECT_EQ(convert("a & b.html", "b.html"), "complete 0");
    EXPECT_EQ(read("b.html"),
              "<img src=\"b_files/1\" srcset='x 1x, ./b_files/2 2x'><p style='url( b_files/3)'>" + others);
    EXPECT_EQ(read("b_files/old.png") + read("b_files/same.png") + read("b_files/styles/new.css"), "oldnewnew");
    EXPECT_EQ(convert("b.html", "ü c.html"), "complete 0");
    EXPECT_TRUE(read("ü c.html").starts_with("<img src=\"%C3%BC%20c_files/1\""));
    EXPECT_EQ(convert("b.html", "b.html"), "complete 0");
    EXPECT_EQ(read("b_files/same.png"), "new");

    const std::string page = read("b.html");
    write("a & b.html", "<html> changed");
    write("a & b_files/same.png", "newer");
    ASSERT_EQ(mkfifo(path("a & b_files/pipe").c_str(), 0600), 0);  // can't be copied
    EXPECT_EQ(convert("a & b.html", "b.html"), "error 0 80040356");
    EXPECT_EQ(read("b.html"), page);
    EXPECT_EQ(read("b_files/same.png"), "new");
}

TEST_F(Conversion, objectsAreAddedToOneTargetOnly) {
    write("a.txt", "text");
    run(R"(<Folioport><Document><Source filename=")" + path("a.txt").string() +
        R"("/><Destinations><Destination filename=")" + path("with.docx").string() +
        R"("><Options><AddObjects><Paragraph><Text value="more"/></Paragraph></AddObjects></Options></Destination>)"
        R"(<Destination filename=")" +
        path("without.docx").string() + R"("/></Destinations></Document></Folioport>)");
    EXPECT_EQ(client_.events("complete"), Calls{"complete 0"});
    EXPECT_EQ(log_->calls().size(), 1u) << "the source is loaded once";
    EXPECT_NE(mainPart(path("with.docx")).find("more"), std::string::npos);
    EXPECT_EQ(mainPart(path("without.docx")).find("more"), std::string::npos);
    EXPECT_TRUE(std::filesystem::is_empty(path("temporary")));

    // Without them this page would only be packed.
    write("a.html", "page");
    EXPECT_EQ(convert("a.html", "b.mht", -1, R"(<AddObjects><Paragraph><Text value="more"/></Paragraph></AddObjects>)"),
              "complete 0");
    EXPECT_EQ(read("b.mht"), "page\nmore\n");
}

TEST_F(Conversion, picturesGoIntoAFolder) {
    writeDocx("a.docx", "text", true);
    write("taken", "a file");
    EXPECT_EQ(convert("a.docx", "pictures", fileType::picturesFolder), "complete 0");
    EXPECT_EQ(read("pictures/a.png"), "a picture");
    EXPECT_EQ(convert("a.docx", "taken", fileType::picturesFolder), "error 0 80040357");
    EXPECT_EQ(convert("a.docx", "missing/pictures", fileType::picturesFolder), "error 0 80040357");
    write("bad.txt", "fail 80040304");
    EXPECT_EQ(convert("bad.txt", "none", fileType::picturesFolder), "error 0 80040304");
    EXPECT_FALSE(std::filesystem::exists(path("none")));
    EXPECT_EQ(convert("bad.txt", "pictures", fileType::picturesFolder), "error 0 80040304");
    EXPECT_EQ(read("pictures/a.png"), "a picture");
}

TEST_F(Conversion, roadsThroughTheComponents) {
    const std::string spreadsheet = makeCompoundFile({{"Workbook", "cells"}});
    const std::string checkPassword =
        "CPDFFile.LoadFromFile a.pdf <Options><FileType>513</FileType><CheckPassword/></Options>";
    const std::string loadPages = "CPDFFile.LoadFromFile a.pdf <Options><FileType>513</FileType><Display/></Options>";
    const std::string listOption = "<ConvertListOptions list2list=\"false\"/>";
    struct Road {
        std::string source, content, target;
        OfficeFileType type;
        Calls calls;
    };
    for (const Road& road : {
             Road{"a.txt",
                  "one",
                  "b.epub",
                  -1,
                  {"COfficeTxtFile.LoadFromFile a.txt <Options><FileType>69</FileType></Options>",
                   "COfficeEpubFile.SaveToFile b.epub <Options><FileType>72</FileType><FileType>72</FileType>" +
                       listOption + "</Options>"}},
             Road{"a.xls",
                  spreadsheet,
                  "b.xlsx",
                  -1,
                  {"COfficeXlsFile.LoadFromFile a.xls <Options><FileType>258</FileType>"
                   "<NoStandartOpen destinationtype=\"257\" destinationpath=\"b.xlsx\"/></Options>"}},
             Road{"a.xls",
                  spreadsheet,
                  "b.html",
                  -1,
                  {"COfficeXlsFile.LoadFromFile a.xls ",
                   "COfficeXlsxFile.SaveToFile b.html <Options><FileType>257</FileType><HTML><SingleFile val = "
                   "\"true\"/></HTML></Options>"}},
             Road{"a.xls",
                  spreadsheet,
                  "b.mht",
                  -1,
                  {"COfficeXlsFile.LoadFromFile a.xls ",
                   "COfficeXlsxFile.SaveToFile document.htm <Options><FileType>257</FileType><HTML><SingleFile val = "
                   "\"true\"/></HTML></Options>",
                   "COfficeHtmlFile.LoadFromFile document.htm <Options><FileType>70</FileType>"
                   "<NoStandartOpen destinationtype=\"71\" destinationpath=\"b.mht\"/></Options>"}},
             Road{"a.html",
                  "<html>",
                  "b.mht",
                  -1,
                  {"COfficeHtmlFile.LoadFromFile a.html <Options><FileType>70</FileType>"
                   "<NoStandartOpen destinationtype=\"71\" destinationpath=\"b.mht\"/></Options>"}},
             Road{"a.pdf",
                  "%PDF-1.4\none",
                  "b.epub",
                  -1,
                  {checkPassword, loadPages,
                   "COfficeEpubFile.SaveToFile b.epub <Options><FileType>72</FileType><FileType>72</FileType>" +
                       listOption + "<LoadInCommandRenderer/></Options>",
                   "DrawPage at 96"}},
             Road{"a.pdf",
                  "%PDF-1.4\none",
                  "pictures",
                  fileType::picturesFolder,
                  {checkPassword,
                   "CPDFFile.LoadFromFile a.pdf <Options><FileType>513</FileType>"
                   "<ExtractOption><Images path=\"pictures\"/></ExtractOption></Options>"}},
             Road{"a.djvu",
                  "AT&TFORM\none",
                  "pictures",
                  fileType::picturesFolder,
                  {"COfficeDjVuFile.LoadFromFile a.djvu <Options><FileType>515</FileType><Display/></Options>"}},
         }) {
        log_->clear();
        write(road.source, road.content);
        EXPECT_EQ(convert(road.source, road.target, road.type), "complete 0")
            << road.source << " " << road.target << testing::PrintToString(client_.descriptions());
        EXPECT_EQ(calls(), road.calls) << road.source << " to " << road.target;
        EXPECT_TRUE(std::filesystem::is_empty(path("temporary")));
    }
}

TEST_F(Conversion, sharedDocumentIsLoadedOnce) {
    write("a.txt", "wait 20\ntext");
    const auto documents = create<IKwOfficeFilesCache>("CKwOfficeFilesCache");
    documents->SetMaxFilesStarted(0);
    const auto document = create<IKwOfficeFile>("CKwOfficeFile");
    EXPECT_EQ(documents->AddFile(7, document), S_OK);
    ASSERT_EQ(document->OpenFile(path("a.txt"), "<Options><Password>secret</Password></Options>"), S_OK);
    ASSERT_EQ(engine_->SetOfficeFilesCache(documents), S_OK);
    engine_->SetAddParam("ThreadCount", 2);
    TaskXml tasks;
    tasks.add({7, path("a.txt")}, {path("b.docx"), -1});
    tasks.add({7, path("a.txt")}, {path("b.html"), -1});
    run(tasks.take());
    EXPECT_EQ(client_.events("complete"), (Calls{"complete 7", "complete 7"}));
    EXPECT_EQ(calls(),
              (Calls{"COfficeTxtFile.LoadFromFile a.txt <Options><FileType>69</FileType>"
                     "<Password>secret</Password></Options>",
                     "COfficeHtmlFile.SaveToFile b.html <Options><FileType>70</FileType><FileType>70</FileType>"
                     "<ConvertListOptions list2list=\"false\"/></Options>"}));
    EXPECT_NE(mainPart(path("b.docx")), "");
    EXPECT_EQ(document->FileType(), fileType::txt);

    EXPECT_EQ(engine_->SetOfficeFilesCache(log_), S_FALSE);
    EXPECT_FALSE(engine_->OfficeFilesCache());
}

}  // namespace
}  // namespace folioport::engine
