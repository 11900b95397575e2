#include <cstdlib>
#include <thread>

#include <gtest/gtest.h>

#include "components/docx/COfficeDocxFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/Ref.h"
#include "platform/xml/XmlDocument.h"
#include "tests/FullDisk.h"
#include "tests/outputOf.h"

namespace folioport::docx {
namespace {

const std::string office = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
const std::string wordNamespace = "xmlns:w='http://schemas.openxmlformats.org/wordprocessingml/2006/main'";
const std::string request =
    "<AddObjects><Paragraph><Text value='a &amp; &lt;b&gt;'/><Other/></Paragraph>"
    "<Paragraph><Link value=' ' href=' http://x/y z '/><Link value='two' href='http://two'/></Paragraph></AddObjects>";

class DocxTest : public testing::Test {
protected:
    void write(const std::string& part, const std::string& text) {
        std::filesystem::create_directories((pivot / part).parent_path());
        writeFile(pivot / part, text);
    }

    void makeDocument(const std::string& mainPart, const std::string& relationships = {}) {
        RemoveFileOrFolder(pivot);
        write("[Content_Types].xml", "<Types/>");
        write("_rels/.rels", "<Relationships><Relationship Type='" + office +
                                 "/officeDocument' Target='/word/document.xml'/></Relationships>");
        write("word/document.xml", mainPart);
        if (!relationships.empty()) {
            write("word/_rels/document.xml.rels", "<Relationships>" + relationships + "</Relationships>");
        }
    }

    /// The local names of the elements in the body.
    std::string bodyElements() const {
        const auto document = XmlDocument::load(pivot / "word/document.xml");
        std::string names;
        for (pugi::xml_node node : document->root().first_child().children()) {
            names += std::string(localName(node.name())) + " ";
        }
        return names;
    }

    TemporaryFolder folder{{}};
    std::filesystem::path pivot = folder.path() / "pivot";
    Ref<COfficeDocxFile> docx = make<COfficeDocxFile>();
};

TEST_F(DocxTest, ObjectsAreAppendedAtTheEnd) {
    const std::string ids =
        "<Relationship Id='rId7'/><Relationship Id='rId12x'/><Relationship Id='RID50'/><Relationship Id='rId'/>";
    const struct {
        std::string body, attributes, relationships, elements, firstId;
    } cases[] = {
        {"<w:p><w:r><w:t> </w:t></w:r></w:p>\n<w:sectPr/>\n", "xmlns:r='" + office + "'", ids, "p p p sectPr ",
         "rId13"},
        {"<w:p/>", "", ids, "p p p ", "rId13"},
        {"", "", "", "p p ", "rId1"},
        {"<w:sectPr/><w:p/>", "xmlns:r='urn:other'", "", "sectPr p p p ", "rId1"},
    };
    for (const auto& [body, attributes, relationships, elements, firstId] : cases) {
        makeDocument("<w:document " + wordNamespace + " " + attributes + "><w:body>" + body + "</w:body></w:document>",
                     relationships);
        ASSERT_EQ(docx->AddObjects(pivot, request), S_OK) << docx->LastError();
        EXPECT_EQ(bodyElements(), elements);
        EXPECT_NE(readFile(pivot / "word/document.xml").find(body.substr(0, body.find("<w:sectPr/>"))),
                  std::string::npos);

        // With the usual prefixes, names only match where the declarations are right.
        const auto document = XmlDocument::load(pivot / "word/document.xml", {.keepAll = true, .usualPrefixes = true});
        pugi::xml_node link = document->root().select_node("//w:hyperlink").node();
        EXPECT_EQ(link.attribute("r:id").value(), firstId) << markupOf(document->root());
        EXPECT_EQ(textOf(link), " ");
        EXPECT_TRUE(link.select_node("w:r/w:rPr/w:color/following-sibling::w:sz/following-sibling::w:u"));
        EXPECT_EQ(textOf(link.parent().previous_sibling("w:p")), "a & <b>");
        EXPECT_TRUE(
            document->root().select_node("//w:p[w:hyperlink]/preceding-sibling::w:p[1]/w:pPr/w:spacing/@w:before"));
        EXPECT_FALSE(link.parent().select_node("w:pPr/w:spacing/@w:before"));

        const auto related = XmlDocument::load(pivot / "word/_rels/document.xml.rels");
        pugi::xml_node added = related->root().find_child_by_attribute("Id", firstId.c_str());
        EXPECT_STREQ(added.attribute("Target").value(), "http://x/y%20z");
        EXPECT_EQ(added.attribute("Type").value(), office + "/hyperlink");
        EXPECT_STREQ(added.attribute("TargetMode").value(), "External");
        EXPECT_EQ(std::system(("xmllint --noout " + (pivot / "word/document.xml").string()).c_str()), 0);
    }
}

TEST_F(DocxTest, ObjectsFollowTheDocumentsOwnNamespaces) {
    makeDocument(
        "<document xmlns='http://purl.oclc.org/ooxml/wordprocessingml/main'><body><p/><sectPr/></body></document>");
    ASSERT_EQ(docx->AddObjects(pivot, request), S_OK) << docx->LastError();
    EXPECT_EQ(bodyElements(), "p p p sectPr ");
    const auto document = XmlDocument::load(pivot / "word/document.xml", {.usualPrefixes = true});
    EXPECT_TRUE(document->root().select_node("/w:document/w:body/w:p/w:hyperlink/@r:id"));
    EXPECT_NE(readFile(pivot / "word/_rels/document.xml.rels")
                  .find("http://purl.oclc.org/ooxml/officeDocument/relationships/hyperlink"),
              std::string::npos);
}

TEST_F(DocxTest, RequestsThatCantBeMetChangeNothing) {
    const std::string noBody = "<w:document " + wordNamespace + "/>";
    const struct {
        std::string mainPart, request;
        HRESULT expected;
    } cases[] = {{noBody, "", S_OK},
                 {noBody, "<AddObjects/>", S_OK},
                 {noBody, "<Other><Paragraph/></Other>", S_OK},
                 {noBody, request, errorFileFormat},
                 {"<w:document><w:body>", request, errorFileFormat}};
    for (const auto& [mainPart, xml, expected] : cases) {
        makeDocument(mainPart);
        EXPECT_EQ(docx->AddObjects(pivot, xml), expected) << xml;
        EXPECT_EQ(docx->LastError().starts_with("word/document.xml: "), expected != S_OK) << docx->LastError();
        EXPECT_EQ(readFile(pivot / "word/document.xml"), mainPart);
        EXPECT_FALSE(std::filesystem::exists(pivot / "word/_rels"));
    }
    RemoveFileOrFolder(pivot / "_rels");
    EXPECT_EQ(docx->AddObjects(pivot, request), errorUnexpected);
}

TEST_F(DocxTest, PicturesAreCopiedOnceUnderFreeNames) {
    makeDocument("<w:document/>",
                 "<Relationship Type='t/image' Target='/word/media/a.png'/>"
                 "<Relationship Type='t/image' Target='media/a.png'/>"
                 "<Relationship Type='t/image' Target='../other/a.png'/>"
                 "<Relationship Type='t/image' Target='../../../../../etc/hostname'/>"
                 "<Relationship Type='t/image' Target='Media/B.PNG'/>");
    write("word/media/a.png", "first");
    write("other/a.png", "second");
    write("word/media/b.png", "b");
    const std::filesystem::path file = folder.path() / "a.docx", copy = folder.path() / "copy";
    const std::filesystem::path pictures = folder.path() / "pictures & more";
    ASSERT_EQ(docx->SaveToFile(file, pivot, ""), S_OK) << docx->LastError();
    std::filesystem::create_directory(copy);
    const auto load = [&](const std::string& path) {
        return docx->LoadFromFile(file, copy,
                                  "<Options><ExtractOption><Images path=\"" + path + "\"/></ExtractOption></Options>");
    };
    const std::string escaped = (folder.path() / "pictures &amp; more").string();
    EXPECT_EQ(load(""), S_OK);
    EXPECT_EQ(load(escaped), errorFileAccess);  // no such folder
    EXPECT_NE(docx->LastError().find("No such file"), std::string::npos) << docx->LastError();
    std::filesystem::create_directory(pictures);
    EXPECT_EQ(load(escaped), S_OK) << docx->LastError();
    EXPECT_EQ(readFile(pictures / "a.png"), "first");
    EXPECT_EQ(readFile(pictures / "a_001.png"), "second");
    EXPECT_EQ(readFile(pictures / "b.png"), "b");

    const auto extractOften = [&] {
        for (int i = 0; i < 30; ++i) EXPECT_EQ(make<COfficeDocxFile>()->ExtractPictures(pivot, pictures), S_OK);
    };
    std::jthread other(extractOften);
    extractOften();
    other.join();
    const std::filesystem::directory_iterator files(pictures);
    EXPECT_EQ(std::distance(begin(files), end(files)), 3 + 3 * 60);
}

TEST_F(DocxTest, TemplatesAndMacrosBecomePlainDocuments) {
    const auto types = [](const std::string& mainType, const std::string& macros) {
        return "<Types>" + macros + R"(<Override PartName="/word/document.xml" ContentType="application/)" + mainType +
               "\"/></Types>";
    };
    const std::string plain = "vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml";
    for (const std::string type :
         {"vnd.ms-word.document.macroEnabled.main+xml", "vnd.ms-word.template.macroEnabledTemplate.main+xml",
          "vnd.openxmlformats-officedocument.wordprocessingml.template.main+xml", plain.c_str()}) {
        makeDocument("<w:document/>", "<Relationship Id='rId1' Type='t/vbaProject' Target='vbaProject.bin'/>");
        const std::string special = types(type, "<Default Extension='bin' ContentType='vnd.ms-office.vbaProject'/>");
        write("[Content_Types].xml", special);
        write("word/vbaProject.bin", "macros");
        write("word/_rels/vbaProject.bin.rels",
              "<Relationships><Relationship Type='t/wordVbaData' Target='data.xml'/>"
              "<Relationship Type='t/image' Target='a.png'/></Relationships>");
        write("word/data.xml", "");
        write("word/a.png", "");
        for (const std::string name : {"a.docx", "a.docm"}) {
            const std::filesystem::path file = folder.path() / name, copy = folder.path() / ("copy of " + name);
            std::filesystem::create_directories(copy);
            ASSERT_EQ(docx->SaveToFile(file, pivot, ""), S_OK) << docx->LastError();
            ASSERT_EQ(docx->LoadFromFile(file, copy, ""), S_OK) << docx->LastError();
        }
        const std::filesystem::path copy = folder.path() / "copy of a.docx";
        EXPECT_TRUE(readFile(copy / "[Content_Types].xml").ends_with(types(plain, "")));
        EXPECT_TRUE(readFile(copy / "word/_rels/document.xml.rels").ends_with("<Relationships/>"));
        EXPECT_EQ(outputOf("cd '" + copy.string() + "/word'; find -type f | sort"),
                  "./_rels/document.xml.rels\n./a.png\n./document.xml\n");
        EXPECT_EQ(readFile(folder.path() / "copy of a.docm/[Content_Types].xml"), special);
        RemoveFileOrFolder(copy);
    }
}

TEST_F(DocxTest, FailuresAndCancelsReachTheCaller) {
    struct Listener : ProgressListener {
        bool cancels = false;
        std::int32_t last = -1;
        void OnProgress(std::int32_t, std::int32_t percent) override { last = percent; }
        void OnProgressEx(std::int32_t, std::int32_t, std::int16_t& cancel) override { cancel = cancels; }
    } listener;
    const Subscription subscription = docx->Subscribe(listener);
    const std::filesystem::path file = folder.path() / "a.docx";
    makeDocument("<w:document/>");
    ASSERT_EQ(docx->SaveToFile(file, pivot, ""), S_OK) << docx->LastError();
    EXPECT_EQ(listener.last, 1'000'000);
    const std::string older = readFile(file);

    listener.cancels = true;
    EXPECT_EQ(docx->SaveToFile(file, pivot, ""), E_ABORT);
    EXPECT_EQ(docx->LoadFromFile(file, pivot, ""), E_ABORT);
    listener.cancels = false;
    {
        const FullDisk disk(5);
        EXPECT_EQ(docx->LoadFromFile(file, pivot, ""), errorFileAccess);
    }
    EXPECT_EQ(docx->LastError(), "no room for temporary files in " + folder.path().string() + ": File too large");
    RemoveFileOrFolder(pivot / "[Content_Types].xml");
    EXPECT_EQ(docx->SaveToFile(file, pivot, ""), errorFileFormat);
    EXPECT_EQ(readFile(file), older);

    writeFile(file, "no archive");
    EXPECT_EQ(docx->LoadFromFile(file, pivot, ""), errorFileFormat);
    EXPECT_EQ(docx->LastError(), file.string() + ": no zip archive, or cut off");
}

}  // namespace
}  // namespace folioport::docx
