#include <future>

#include "components/epub/writing/fontFaceRules.h"
#include "graphics/pictures/PictureInfo.h"
#include "platform/files/files.h"
#include "tests/EnvironmentVariable.h"
#include "tests/FullDisk.h"
#include "tests/components/epub/EpubTest.h"
#include "tools/DrawnPages.h"

namespace folioport::epub {
namespace {

constexpr char fromPages[] = "<LoadInCommandRenderer/>";

HRESULT drawNumber(std::int32_t page, IKwRenderer& renderer) {
    renderer.SetFontName("Liberation Serif");
    renderer.SetFontSize(12);
    return renderer.CommandDrawText("Sheet" + std::to_string(page + 1), 30, 100, 0, 0, 0);
}

using Variable = EnvironmentVariable;

class EpubSaving : public EpubTest {
protected:
    void makeDocument(const std::string& properties = "",
                      const std::string& body = "<w:p><w:r><w:t>margin-left: 1in; x</w:t></w:r></w:p>") {
        addFile("docProps/core.xml",
                "<cp:coreProperties xmlns:dc='http://purl.org/dc/elements/1.1/' "
                "xmlns:cp='http://schemas.openxmlformats.org/package/2006/metadata/core-properties'>" +
                    properties + "</cp:coreProperties>");
        addFile("_rels/.rels",
                "<Relationships><Relationship Id='a' Type='/officeDocument' Target='word/document.xml'/>"
                "<Relationship Id='b' Type='/core-properties' Target='docProps/core.xml'/></Relationships>");
        finishPackage(body);
    }
    void givePages(std::int32_t count, tools::DrawnPages::Draw draw = drawNumber) {
        epub_->SetCommandRenderer(tools::DrawnPages::document(count, std::move(draw)));
    }

    std::filesystem::path book() const { return folder() / "A & B.epub"; }
    HRESULT save(const std::string& options = "") {
        progress_.clear();
        return epub_->SaveToFile(book(), pivot(), "<Options>" + options + "</Options>");
    }
    Files savedFiles(const std::string& options = "") {
        EXPECT_EQ(save(options), S_OK) << lastError();
        return filesOf(book());
    }
    Files filesOf(const std::filesystem::path& file) const {
        Files files;
        utils_->ExtractFilesToMemory(file, [&](auto name, auto bytes) { files.emplace(name, bytes); });
        return files;
    }
    /// What checkBook.py finds in the package.
    std::string checked() const {
        return outputOf("python3 " SOURCE_DIRECTORY "/tests/components/epub/checkBook.py '" + book().string() + "'");
    }
    std::string textOfBook() const { return outputOf("pandoc -t plain '" + book().string() + "'"); }
};

TEST_F(EpubSaving, ADocumentIsOneChapterUnderTheNameOfItsFile) {
    makeDocument();
    const Variable locale("LC_ALL", "C");
    // Without pages the option has no effect.
    ASSERT_EQ(save(fromPages), S_OK) << lastError();
    EXPECT_EQ(checked(), "A & B | Unknown | en-us\nspine: Chapter1.html\ncontents: Part 1\n");
    EXPECT_EQ(textOfBook(), "margin-left: 1in; x\n");
    EXPECT_EQ(progress_.front(), wholeProgress / 2);
    EXPECT_EQ(progress_.back(), wholeProgress);
    EXPECT_EQ(leftInFolder(), "A & B.epub, pivot\n");
}

TEST_F(EpubSaving, BooksOfOneMomentHaveTheirOwnIdentifiers) {
    makeDocument();
    const auto contents = [&](const char* directory) {
        const std::filesystem::path file = folder() / directory / "book.epub";
        create_directory(file.parent_path());
        EXPECT_EQ(create<IOfficeEpubFile>("COfficeEpubFile")->SaveToFile(file, pivot(), "no XML"), S_OK);
        return file;
    };
    auto other = std::async(std::launch::async, contents, "other");
    const std::filesystem::path one = contents("one");
    EXPECT_NE(filesOf(one).at("OPS/content.opf"), filesOf(other.get()).at("OPS/content.opf"));
}

TEST_F(EpubSaving, TheDocumentsOwnDetailsComeFirstAlsoFromItsPages) {
    makeDocument(
        "<dc:title>Война &lt;1&gt;</dc:title><dc:creator>Толстой</dc:creator><dc:language>ru_RU</dc:language>");
    givePages(1);
    for (const char* options : {"", fromPages}) {
        ASSERT_EQ(save(options), S_OK) << lastError();
        EXPECT_EQ(checked(), "Война <1> | Толстой | ru-RU\nspine: titlepage.xhtml Chapter1.html\ncontents: Part 1\n");
    }
}

TEST_F(EpubSaving, WhatADocumentIsComesBackFromItsBook) {
    add("word/styles.xml", "styles", "w:styles",
        "<w:style w:type='paragraph' w:styleId='H'><w:name w:val='heading 1'/><w:pPr><w:outlineLvl w:val='0'/></w:pPr>"
        "</w:style><w:style w:type='paragraph' w:styleId='N'><w:name w:val='My Note'/><w:rPr><w:i/></w:rPr></w:style>");
    addFile("word/dot.gif", tinyGif());
    makeDocument("<dc:title>Titel</dc:title><dc:creator>Autor</dc:creator><dc:language>de-AT</dc:language>",
                 "<w:p><w:pPr><w:pStyle w:val='H'/></w:pPr><w:r><w:t>Kopf</w:t></w:r></w:p>"
                 "<w:p><w:pPr><w:pStyle w:val='N'/></w:pPr><w:r><w:t>Notiz</w:t></w:r></w:p>"
                 "<w:p><w:r><w:drawing><wp:inline><wp:extent cx='95250' cy='190500'/><wp:docPr id='1' descr='Punkt'/>"
                 "<a:graphic><a:graphicData><pic:pic><pic:blipFill><a:blip r:embed='" +
                     relate("image", "dot.gif") +
                     "'/></pic:blipFill></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r></w:p>");
    ASSERT_EQ(save(), S_OK) << lastError();
    EXPECT_EQ(checked(), "Titel | Autor | de-AT\nspine: Chapter1.html\ncontents: Part 1\n");

    ASSERT_EQ(load(book()), S_OK) << lastError();
    const std::string seen = loaded("markdown -f docx+styles") + readFile(pivot() / "docProps/core.xml") +
                             readFile(pivot() / "word/document.xml");
    for (const char* piece : {"# Kopf", "custom-style=\"My Note\"", "\"Punkt\"", "width:7.500000pt;height:15.000000pt",
                              ">Titel<", ">Autor<", ">de-AT<"}) {
        EXPECT_EQ(occurrences(seen, piece), 1) << piece << " in " << seen;
    }
}

TEST_F(EpubSaving, TheUsersLanguageStandsIn) {
    struct Case {
        const char *all, *language, *tag;
    };
    makeDocument();
    for (const Case& user : {Case{"", "ru_RU", "ru"}, Case{"", "de_AT.UTF-8", "de-at"}, Case{"", "C", "en-us"},
                             Case{"fr_BE@euro", "ru_RU", "fr-be"}, Case{"", "de_BE", "de-de"}, Case{"", "", "en-us"}}) {
        const Variable all("LC_ALL", user.all), language("LANG", user.language);
        EXPECT_EQ(occurrences(savedFiles().at("OPS/content.opf"), std::string("<dc:language>") + user.tag + '<'), 1)
            << user.tag;
    }
}

TEST_F(EpubSaving, EachPageIsAChapterAndTheFirstIsTheCover) {
    givePages(3);
    const Variable locale("LC_ALL", "C");
    const Files files = savedFiles(fromPages);
    EXPECT_EQ(checked(),
              "A & B | Unknown | en-us\nspine: titlepage.xhtml Chapter1.html Chapter2.html Chapter3.html\n"
              "contents: Part 1, Part 2, Part 3\n");
    EXPECT_EQ(occurrences(files.at("OPS/Chapter2.html"), "Sheet"), 1);
    EXPECT_EQ(occurrences(files.at("OPS/Chapter2.html"), "Sheet2"), 1);
    EXPECT_EQ(progress_, (std::vector{333'333, 666'666, 1'000'000}));
    const auto cover = graphics::pictureInfo(files.at("OPS/cover.jpeg"));
    ASSERT_TRUE(cover);
    EXPECT_EQ(std::pair(cover->width, cover->height), std::pair(793, 1122));
    EXPECT_EQ(occurrences(files.at("OPS/titlepage.xhtml"), "width:838px; height:1186px;"), 1);
}

TEST_F(EpubSaving, AllPagesInOneChapterLeaveThePivotAlone) {
    makeDocument();
    const std::string listPivot = "find " + pivot().string() + " -type f -exec sha1sum {} + | sort";
    const std::string before = outputOf(listPivot);
    givePages(3);
    const Files files = savedFiles(std::string(fromPages) +
                                   "<EpubOptions><OnePageHtml val='False'/><SaveCover>False</SaveCover></EpubOptions>");
    EXPECT_TRUE(checked().ends_with("\nspine: Chapter1.html\ncontents: Part 1\n")) << checked();
    EXPECT_EQ(occurrences(files.at("OPS/Chapter1.html"), "Sheet"), 3);
    EXPECT_EQ(std::vector(progress_.begin(), progress_.begin() + 3), (std::vector{166'666, 333'333, 500'000}));
    EXPECT_EQ(outputOf(listPivot), before);
}

TEST_F(EpubSaving, ACoverThatFailsLeavesABookWithoutOne) {
    makeDocument();
    givePages(1, [](auto, auto&) { return errorFileFormat; });
    ASSERT_EQ(save(), S_OK) << lastError();
    EXPECT_TRUE(checked().ends_with("\nspine: Chapter1.html\ncontents: Part 1\n")) << checked();
}

TEST_F(EpubSaving, AFailedOrCancelledSaveLeavesTheOlderFile) {
    const auto expectFailure = [&](HRESULT result, HRESULT expected) {
        EXPECT_EQ(result, expected) << lastError();
        EXPECT_EQ(readFile(book()), "older");
        EXPECT_EQ(leftInFolder(), "A & B.epub, pivot\n");
    };
    writeFile(book(), "older");
    expectFailure(save(), errorFileFormat);  // no document

    makeDocument();
    expectFailure(epub_->SaveToFile(folder() / "no folder" / "a.epub", pivot(), ""), errorFileAccess);
    for (const rlim_t room : {10, 1200}) {  // for the first file, and for all but the book
        expectFailure((FullDisk(room), save()), errorFileAccess);
    }
    cancelFrom_ = wholeProgress;
    expectFailure(save(), E_ABORT);

    givePages(3);
    cancelFrom_ = wholeProgress / 2;
    expectFailure(save(fromPages), E_ABORT);
    EXPECT_EQ(progress_.size(), 2u);
    cancelFrom_ = never;
    givePages(0);
    expectFailure(save(fromPages), errorNothingToSave);
    givePages(3, [](auto page, auto&) { return page == 1 ? errorPassword : S_OK; });
    expectFailure(save(fromPages), errorPassword);

    givePages(3);
    EXPECT_EQ(save(fromPages), S_OK) << lastError();
}

TEST_F(EpubSaving, FontsAreEmbeddedOnceAndCanBeRecovered) {
    givePages(2);
    for (const auto& [mode, method] : {std::pair{"0", "plain"},
                                       {"1", "http://ns.adobe.com/pdf/enc#RC"},
                                       {"2", "http://www.idpf.org/2008/embedding"},
                                       {"3", "plain"}}) {
        const Files files = savedFiles(
            std::string(fromPages) + "<EpubOptions><FontEmbed>yes</FontEmbed><SaveCover>0</SaveCover><FontEncryption>" +
            mode + "</FontEncryption></EpubOptions>");
        std::string expected = "contents: Part 1, Part 2\n";
        for (const char* face : {"Regular", "Bold", "Italic", "BoldItalic"}) {
            expected += std::string("fonts/LiberationSerif-") + face + ".ttf: " + method + ", as installed\n";
        }
        EXPECT_TRUE(checked().ends_with(expected)) << checked();
        EXPECT_EQ(occurrences(files.at("OPS/Chapter2.html"),
                              "@font-face {font-family:'Liberation Serif';font-weight:bold;font-style:normal;"
                              "src:url('fonts/LiberationSerif-Bold.ttf');}\n"),
                  1);
    }
}

TEST(EpubFonts, OnlyTheFacesThatAFamilyHasGetRules) {
    const auto rulesOf = [](const char* family) {
        return fontFaceRules(*create<IKwBookFonts>("CKwBookFonts"), family,
                             [](const std::filesystem::path& file) { return file.stem().string(); });
    };
    EXPECT_EQ(rulesOf("Noto Sans Armenian"),
              "@font-face {font-family:'Noto Sans Armenian';font-weight:normal;font-style:normal;"
              "src:url('NotoSansArmenian-Regular');}\n"
              "@font-face {font-family:'Noto Sans Armenian';font-weight:bold;font-style:normal;"
              "src:url('NotoSansArmenian-Bold');}\n");
    EXPECT_TRUE(rulesOf("Carlito Bold")
                    .starts_with("@font-face {font-family:'Carlito "
                                 "Bold';font-weight:normal;font-style:normal;src:url('Carlito-Bold');}\n"));
    EXPECT_EQ(rulesOf("No Such Family"), "");
    EXPECT_EQ(rulesOf("WenQuanYi Micro Hei"), "");  // a collection
}

}  // namespace
}  // namespace folioport::epub
