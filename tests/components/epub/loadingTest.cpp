#include "components/epub/reading/ReadContainer.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"
#include "tests/components/epub/EpubTest.h"
#include "tests/corpus/corpusFolder.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::epub {
namespace {

std::string rootFile(const std::string& path, const std::string& type = "application/oebps-package+xml") {
    return "<rootfile full-path='" + path + "' media-type='" + type + "'/>";
}

std::string container(const std::string& rootFiles) {
    return "<container><rootfiles>" + rootFiles + "</rootfiles></container>";
}

/// Names each address once, in order.
std::string packageOf(const std::vector<std::string>& addresses, const std::string& metadata = "") {
    std::string manifest, spine;
    for (const std::string& href : addresses) {
        manifest += "<opf:item id='" + href + "' href='" + href + "' media-type='application/xhtml+xml'/>";
        spine += "<opf:itemref idref='" + href + "'/>";
    }
    return "<opf:package xmlns:opf='http://www.idpf.org/2007/opf' xmlns:dc='http://purl.org/dc/elements/1.1/'>"
           "<opf:metadata>" +
           metadata + "</opf:metadata><opf:manifest>" + manifest + "</opf:manifest><opf:spine>" + spine +
           "</opf:spine></opf:package>";
}

std::string page(const std::string& body) {
    return "<html xmlns='http://www.w3.org/1999/xhtml'><head><title/></head><body>" + body + "</body></html>";
}

std::string encryptionOf(const std::string& address) {
    return "<encryption xmlns:e='http://www.w3.org/2001/04/xmlenc#'><e:EncryptedData><e:CipherData>"
           "<e:CipherReference URI='" +
           address + "'/></e:CipherData></e:EncryptedData></encryption>";
}

std::string repeated(const std::string& text, int count) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
}

class EpubLoading : public EpubTest {
protected:
    static constexpr char absent[] = "absent";

    /// A book of the chapters "one", "two" and "three", with these files changed.
    void makeBook(Files files) {
        files.insert({{"mimetype", "application/epub+zip"},
                      {"META-INF/container.xml", container(rootFile("B/p.opf"))},
                      {"B/p.opf", packageOf({"a.xhtml", "b.xhtml", "c.xhtml"})},
                      {"B/a.xhtml", page("<p>one</p>")},
                      {"B/b.xhtml", page("<p>two</p>")},
                      {"B/c.xhtml", page("<p>three</p>")}});
        std::erase_if(files, [](const auto& file) { return file.second == absent; });
        auto next = files.begin();
        const auto give = [&](std::string& name, std::string& bytes) {
            if (next == files.end()) return false;
            std::tie(name, bytes) = *next++;
            return true;
        };
        ASSERT_EQ(utils_->CompressFilesFromMemory(book(), give, 0), S_OK);
    }
    using EpubTest::load;
    HRESULT load() { return load(book()); }
    std::filesystem::path book() const { return folder() / "book.epub"; }

    /// For each link inside the document, the first text from its bookmark on.
    std::vector<std::string> linkedTexts() const {
        const auto document = XmlDocument::load(pivot() / "word/document.xml");
        std::vector<std::string> texts;
        for (const auto& anchor : document->root().select_nodes("//w:hyperlink/@w:anchor")) {
            const std::string path =
                std::string("//w:bookmarkStart[@w:name='") + anchor.attribute().value() + "']/following::w:t";
            texts.push_back(textOf(document->root().select_node(path.c_str()).node()));
        }
        return texts;
    }
};

TEST_F(EpubLoading, ItemsAreFoundInsideTheBookOnly) {
    writeFile(folder() / "secret.xhtml", page("<p>secret</p>"));
    const std::string absolute = (folder() / "secret.xhtml").string();
    makeBook(
        {{"B/p.opf", packageOf({"lost.xhtml", "Text/Chapter%201.xhtml", "b.xhtml#x", "../../secret.xhtml", absolute})},
         {"B/Text/Chapter 1.xhtml", page("<p>first</p>")}});
    ASSERT_EQ(load(), S_OK) << lastError();
    EXPECT_EQ(loaded(), "[missing: lost.xhtml]\n\nfirst\n\ntwo\n\n[missing: ../../secret.xhtml]\n\n[missing: " +
                            absolute + "]\n");
}

TEST_F(EpubLoading, TheSpineGivesTheOrder) {
    makeBook(
        {{"mimetype", "application/epub+zip\r\n"},
         {"META-INF/container.xml", container(rootFile("B/a.xhtml", "application/xhtml+xml") + rootFile("B/p.opf"))},
         {"META-INF/encryption.xml", encryptionOf("B/font.ttf")},
         {"B/font.ttf", "rubbish"},
         {"B/p.opf",
          "<package><manifest><item id='a' href='a.xhtml' media-type='text/html'/>"
          "<item id=' b\n' href='b.xhtml' media-type='text/html'/><item id='c' href='c.xhtml' media-type=''/>"
          "</manifest><spine><itemref idref='b'/><itemref idref='a' linear='no'/><itemref idref='c'/>"
          "<itemref idref='unknown'/><itemref idref='b'/></spine></package>"}});
    ASSERT_EQ(load(), S_OK) << lastError();
    EXPECT_EQ(loaded(), "two\n\none\n\ntwo\n");
}

TEST_F(EpubLoading, AForeignItemGivesWayToWhatTheBookOffersInItsPlace) {
    makeBook({{"B/p.opf",
               "<package><manifest><item id='a' href='a.xhtml' media-type='application/xhtml+xml' fallback='c'/>"
               "<item id='b' href='b.xhtml' media-type='application/xhtml+xml'/>"
               "<item id='x' href='x.xml' media-type='application/x-own' fallback='y'/>"
               "<item id='y' href='y.xml' media-type='application/x-other' fallback='b'/>"
               "<item id='c' href='c.xhtml' media-type='text/own' fallback='c'/>"
               "</manifest><spine><itemref idref='a'/><itemref idref='x'/><itemref idref='c'/></spine></package>"},
              {"B/x.xml", "<own>source</own>"}});
    ASSERT_EQ(load(), S_OK) << lastError();
    EXPECT_EQ(loaded(), "one\n\ntwo\n\nthree\n");
}

TEST_F(EpubLoading, EveryItemKeepsItsListsPicturesAndLinks) {
    const auto chapter = [](const std::string& name, const std::string& other) {
        return page("<ol><li>item</li></ol><p id='n1'>in " + name + "</p><p><img src='dot.gif' alt=''/><a href='" +
                    other + ".xhtml#n1'>there</a></p>");
    };
    makeBook(
        {{"B/p.opf", packageOf({"cover.xhtml", "a.xhtml", "b.xhtml", "dot.gif"})},
         {"B/dot.gif", tinyGif()},
         {"B/cover.xhtml", page("<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink'>"
                                "<image xlink:href='dot.gif'/></svg>")},
         {"B/a.xhtml", chapter("a", "b")},
         {"B/b.xhtml", chapter("b", "a")}});
    ASSERT_EQ(load(), S_OK) << lastError();
    const std::string html = loaded("html");
    EXPECT_EQ(occurrences(html, "<ol type=\"1\">"), 2) << html;
    EXPECT_EQ(occurrences(html, "<img "), 4) << html;
    EXPECT_EQ(linkedTexts(), (std::vector<std::string>{"in b", "in a"}));
}

TEST_F(EpubLoading, RealBooksShowWhatTheirReadersSee) {
    if (!exists(corpus)) GTEST_SKIP() << "there is no folder " << corpus;
    ASSERT_EQ(load(corpus / "epub/testEPUB.epub"), S_OK) << lastError();
    EXPECT_EQ(occurrences(loaded("html"), "<img "), 1);
    EXPECT_EQ(occurrences(loaded(), "nor here"), 0);
    EXPECT_EQ(linkedTexts(), (std::vector<std::string>{"Chapter 1", "Chapter 2"}));

    ASSERT_EQ(load(corpus / "epub/features.epub"), S_OK) << lastError();
    EXPECT_EQ(occurrences(loaded("html"), "element is supported.</p>\n<p>PASS</p>\n<p><strong>→If only"), 1);
}

TEST_F(EpubLoading, TitleAuthorsAndLanguageArrive) {
    makeBook({{"B/p.opf", packageOf({"a.xhtml"},
                                    "<dc:title>\n Война\n  &amp; <![CDATA[мир]]> </dc:title><dc:title>Other</dc:title>"
                                    "<dc:creator>A</dc:creator><dc:creator/><dc:creator>B</dc:creator>"
                                    "<dc:language>ru</dc:language><dc:language>fr</dc:language>")}});
    ASSERT_EQ(load(), S_OK) << lastError();
    const std::string properties = readFile(pivot() / "docProps/core.xml");
    for (const char* detail : {">Война &amp; мир</dc:title>", ">A; B</dc:creator>", ">ru</dc:language>"}) {
        EXPECT_EQ(occurrences(properties, detail), 1) << detail << " in " << properties;
    }
}

TEST_F(EpubLoading, ABadBookIsRefusedWithTheCause) {
    struct Case {
        Files changes;
        HRESULT result;
        std::string cause;
    };
    const std::string containerFile = "META-INF/container.xml";
    const std::string endless =
        "<package><manifest><item id='a' href='a.xhtml' media-type='text/html'/></manifest><spine>" +
        repeated("<itemref idref='a'/>", 100) + "</spine></package>";
    writeFile(folder() / "outside.opf", packageOf({"a.xhtml"}));
    for (const Case& bad : std::vector<Case>{
             {{{"mimetype", absent}}, errorFileFormat, "the file is no EPUB book"},
             {{{"mimetype", "Application/epub+zip"}}, errorFileFormat, "the file is no EPUB book"},
             {{{"mimetype", "application/epub+zi"}}, errorFileFormat, "the file is no EPUB book"},
             {{{containerFile, absent}}, errorUnexpected, "the book has no container file"},
             {{{containerFile, container("")}}, errorUnexpected, "the book's container names no package"},
             {{{containerFile, container(rootFile("lost.opf") + rootFile("B/p.opf"))}},
              errorUnexpected,
              "the book lacks its package lost.opf"},
             {{{containerFile, container(rootFile("../outside.opf"))}}, errorUnexpected, "the book lacks its package"},
             {{{"B/p.opf", "<package>"}}, errorUnexpected, "B/p.opf"},
             {{{"B/p.opf", packageOf({})}}, errorUnexpected, "the book holds no item to read"},
             {{{"B/p.opf", packageOf({"lost.xhtml"})}}, errorUnexpected, "the book holds no item to read"},
             {{{"META-INF/encryption.xml", encryptionOf("B/%62.xhtml")}},
              errorUnexpected,
              "the chapter b.xhtml is encrypted"},
             {{{"B/p.opf", endless}, {"B/a.xhtml", std::string(1 << 20, ' ')}},
              errorUnexpected,
              "the book repeats its items too often"},
         }) {
        makeBook(bad.changes);
        EXPECT_EQ(load(), bad.result) << bad.cause;
        EXPECT_TRUE(lastError().starts_with(bad.cause)) << lastError() << " instead of " << bad.cause;
        EXPECT_TRUE(is_empty(pivot())) << bad.cause;
        EXPECT_EQ(leftInFolder(), "book.epub, outside.opf, pivot\n") << bad.cause;
    }
}

TEST_F(EpubLoading, AHalfUnpackedBookFails) {
    makeBook({{"Z/last.css", "sound bytes"}});
    std::string bytes = readFile(book());
    bytes[bytes.find("sound bytes")] = 'X';
    writeFile(book(), bytes);
    EXPECT_EQ(load(), errorUnexpected);
    EXPECT_EQ(occurrences(lastError(), "Z/last.css"), 1) << lastError();
}

TEST_F(EpubLoading, AnItemThatFailsFailsTheBook) {
    makeBook({{"B/b.xhtml", page(repeated("<div>", 10'001) + "deep" + repeated("</div>", 10'001))}});
    EXPECT_EQ(load(), errorFileFormat);
    EXPECT_NE(lastError(), "");
}

TEST_F(EpubLoading, ACancelledLoadLeavesNothingAndTheNextOneWorks) {
    makeBook({});
    cancelFrom_ = wholeProgress / 3 + 1;
    EXPECT_EQ(load(), E_ABORT);
    EXPECT_LT(progress_.back(), wholeProgress);
    EXPECT_EQ(leftInFolder(), "book.epub, pivot\n");
    EXPECT_TRUE(is_empty(pivot()));

    cancelFrom_ = never;
    progress_.clear();
    ASSERT_EQ(load(), S_OK) << lastError();
    EXPECT_EQ(loaded(), "one\n\ntwo\n\nthree\n");
    EXPECT_EQ(progress_.back(), wholeProgress);
    EXPECT_EQ(leftInFolder(), "book.epub, pivot\n");
}

TEST_F(EpubLoading, DamagedPackagesDoNoHarm) {
    const Files parts = {{"META-INF/container.xml", container(rootFile("p.opf"))},
                         {"META-INF/encryption.xml", encryptionOf("b.xhtml")},
                         {"p.opf", packageOf({"a.xhtml#x", "../%2e%2e/c.xhtml"}, "<dc:title>T</dc:title>")},
                         {"a.xhtml", page("")}};
    for (const auto& [name, bytes] : parts) addFile(name, bytes);
    for (const auto& [name, bytes] : parts) {
        fuzz({bytes}, 300, [&](std::string_view damaged) {
            addFile(name, damaged);
            try {
                for (const BookItem& item : ReadContainer(pivot()).spineItems) {
                    EXPECT_TRUE(item.file.empty() ||
                                canonical(item.file).string().starts_with(canonical(pivot()).string()));
                }
            } catch (const Failure& failure) {
                EXPECT_EQ(failure.code(), errorUnexpected);
            }
        });
        addFile(name, bytes);
    }
}

}  // namespace
}  // namespace folioport::epub
