#include <algorithm>
#include <map>

#include <gtest/gtest.h>
#include <iconv.h>

#include "components/fb2/CFB2File.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/Ref.h"
#include "platform/text/base64.h"
#include "platform/xml/XmlDocument.h"
#include "tests/FullDisk.h"
#include "tests/outputOf.h"
#include "tools/bench/samples/sampleBooks.h"

namespace folioport::fb2 {
namespace {

std::string book(const std::string& content) {
    return "<FictionBook xmlns=\"http://www.gribuser.ru/xml/fictionbook/2.0\" "
           "xmlns:l=\"http://www.w3.org/1999/xlink\">" +
           content + "</FictionBook>";
}

std::string section(const std::string& content) { return book("<body><section>" + content + "</section></body>"); }

std::string binary(const std::string& id, const std::string& bytes) {
    return "<binary id=\"" + id + "\">" + encodeBase64(bytes) + "</binary>";
}

/// A paragraph as "Style(text)", runs with properties as "[StrongStyle i:text]", links as "{text}", pictures as
/// "<100x50>", a table as "table3(row(cell(…) cell2(…) cell:restart(…)))" with numbers of columns.
std::string outline(pugi::xml_node node) {
    const std::string_view name = node.name();
    const auto children = [&](std::string_view separator) {
        std::string text;
        for (const pugi::xml_node child : node.children()) {
            const std::string inner = outline(child);
            if (!text.empty() && !inner.empty()) text += separator;
            text += inner;
        }
        return text;
    };
    const auto valueOf = [&](const char* path) { return std::string(node.select_node(path).attribute().value()); };

    if (name == "w:p") return valueOf("w:pPr/w:pStyle/@w:val") + "(" + children("") + ")";
    if (name == "w:hyperlink") return "{" + children("") + "}";
    if (name == "w:t") return node.child_value();
    if (name == "wp:extent") return "<" + valueOf("@cx") + "x" + valueOf("@cy") + ">";
    if (name == "w:tbl") {
        return "table" + std::to_string(node.select_nodes("w:tblGrid/w:gridCol").size()) + "(" + children(" ") + ")";
    }
    if (name == "w:tr") return "row(" + children(" ") + ")";
    if (name == "w:tc") {
        std::string merge = valueOf("w:tcPr/w:vMerge/@w:val");
        if (merge.empty() && node.select_node("w:tcPr/w:vMerge")) merge = "continue";
        return "cell" + valueOf("w:tcPr/w:gridSpan/@w:val") + (merge.empty() ? "" : ":" + merge) + "(" + children(" ") +
               ")";
    }
    if (name == "w:r" && node.child("w:rPr")) {
        std::string properties;
        for (const pugi::xml_node property : node.child("w:rPr").children()) {
            const std::string value = property.attribute("w:val").value();
            properties += (properties.empty() ? "" : " ") + (value.empty() ? property.name() + 2 : value);
        }
        return "[" + properties + ":" + children("") + "]";
    }
    if (name == "w:sdt" || name == "w:sectPr" || name == "w:pPr" || name == "w:tcPr") return {};
    return children(name == "w:body" ? " " : "");
}

std::string withoutBlanks(std::string text) {
    std::erase_if(text, [](char character) { return character >= 0 && character <= ' '; });
    return text;
}

class CFB2FileTest : public testing::Test {
protected:
    /// No package of the test has a fault.
    void TearDown() override {
        if (packages_.empty()) return;
        EXPECT_EQ(outputOf("python3 '" SOURCE_DIRECTORY "/tests/package.py'" + packages_), "");
    }

    HRESULT load(const std::filesystem::path& file) {
        pivot_ = folder_.path() / ("pivot" + std::to_string(++loads_));
        const HRESULT result = component_->LoadFromFile(file, pivot_, "");
        if (result == S_OK) packages_ += " '" + pivot_.string() + "'";
        return result;
    }

    HRESULT loadText(const std::string& content) {
        writeFile(folder_.path() / "book.fb2", content);
        return load(folder_.path() / "book.fb2");
    }

    /// Converts the book and finds every word of its bodies in the result.
    void convertFile(const std::filesystem::path& file) {
        ASSERT_EQ(load(file), S_OK) << component_->LastError();
        std::string words;
        const auto source = XmlDocument::load(file);
        for (const pugi::xml_node child : source->root().children()) {
            if (localName(child.name()) == "body") words += textOf(child);
        }
        document_ = XmlDocument::load(pivot_ / "word/document.xml", {.keepAll = true});
        std::string written;
        for (const pugi::xpath_node text : document_->root().select_nodes("//w:t[not(ancestor::w:sdt)]")) {
            written += text.node().child_value();
        }
        EXPECT_TRUE(withoutBlanks(written).ends_with(withoutBlanks(words))) << written;
    }

    std::string convert(const std::string& content) {
        writeFile(folder_.path() / "book.fb2", content);
        document_ = nullptr;
        convertFile(folder_.path() / "book.fb2");
        return document_ ? outline(document_->root().child("w:body")) : "";
    }

    /// Where each link leads: its text with the text of the paragraph that holds its bookmark, or with its address.
    std::map<std::string, std::string> links() const {
        const auto relationships = XmlDocument::load(pivot_ / "word/_rels/document.xml.rels");
        std::map<std::string, std::string> links;
        for (const pugi::xpath_node link :
             document_->root().select_nodes("w:body//w:hyperlink[not(ancestor::w:sdt)]")) {
            const std::string anchor = link.node().attribute("w:anchor").value();
            const std::string id = link.node().attribute("r:id").value();
            const pugi::xpath_node target =
                anchor.empty()
                    ? relationships->root().find_child_by_attribute("Id", id.c_str())
                    : document_->root().select_node(("//w:p[w:bookmarkStart/@w:name='" + anchor + "']").c_str());
            links[textOf(link.node())] = !target          ? "nowhere"
                                         : anchor.empty() ? target.node().attribute("Target").value()
                                                          : outline(target.node());
        }
        return links;
    }

    std::vector<std::string> pictureFiles() const {
        std::vector<std::string> files;
        for (const auto& entry : std::filesystem::directory_iterator(pivot_ / "word/media")) {
            files.push_back(entry.path().filename());
        }
        std::ranges::sort(files);
        return files;
    }

    TemporaryFolder folder_{std::filesystem::temp_directory_path()};
    std::filesystem::path pivot_;  // of the last load
    int loads_ = 0;
    std::string packages_;
    Ref<CFB2File> component_ = make<CFB2File>();
    std::shared_ptr<XmlDocument> document_;
};

TEST_F(CFB2FileTest, ContentBecomesParagraphs) {
    const struct {
        std::string content, expected;
    } cases[] = {
        // White space
        {"<p><strong>a</strong> <emphasis>b</emphasis></p>", "ParagraphStyle([StrongStyle:a] [EmphasisStyle:b])"},
        {"<p>\n<strong>a</strong>\n\t<emphasis>\n b</emphasis>\n</p>",
         "ParagraphStyle([StrongStyle:a] [EmphasisStyle:b])"},
        {"<p> two  blanks \xC2\xA0</p> <p>a \n<strong> b</strong></p>",
         "ParagraphStyle( two  blanks \xC2\xA0) ParagraphStyle(a[StrongStyle: b])"},
        {"<p>\n<code>    indented</code>\n</p>", "ParagraphStyle(    indented)"},
        // Inline markup
        {"<p><strong>a<emphasis>b<strikethrough>c</strikethrough></emphasis></strong><sup>d</sup><style>e</style></p>",
         "ParagraphStyle([StrongStyle:a][StrongStyle i iCs:b][StrongStyle i iCs strike:c][superscript:d]e)"},
        {"<p><emphasis><strong>x<a l:href='http://x/'>y<sub>z</sub></a></strong></emphasis></p>",
         "ParagraphStyle([EmphasisStyle b bCs:x]{[Hyperlink b bCs i iCs:y][Hyperlink b bCs i iCs subscript:z]})"},
        {"<p>a<!-- no -->b<![CDATA[<c>]]><other>d</other></p>", "ParagraphStyle(ab<c>d)"},
        {"<p>a&#1;b&amp;</p>", "ParagraphStyle(ab&)"},
        // Blocks
        {"<subtitle>Of <strong>H<sub>2</sub>O</strong></subtitle>",
         "Heading2(Of [StrongStyle:H][StrongStyle subscript:2][StrongStyle:O])"},
        {"<cite>loose <emphasis>text</emphasis><p>a</p><text-author>b</text-author></cite>",
         "ParagraphStyle(loose [EmphasisStyle:text]) ParagraphStyle(a) ParagraphStyle(b)"},
        {"<poem><title><p>t</p></title><epigraph><p>e</p></epigraph><stanza><v>1</v><v>2</v></stanza>"
         "<stanza><subtitle>s</subtitle><v>3</v></stanza><text-author>a</text-author><date>d</date></poem>",
         "Heading1(t) EpigraphStyle(e) PoemLineStyle(1) PoemLineStyle(2) () Heading2(s) PoemLineStyle(3) () "
         "ParagraphStyle(a) ParagraphStyle(d)"},
        {"<epigraph><p>e</p><text-author>a</text-author></epigraph><empty-line/><p/>",
         "EpigraphStyle(e) EpigraphStyle(a) () ParagraphStyle()"},
        // Blocks where none belong
        {"<p>one<p>two</p>three<cite><p>four</p><p>five</p></cite></p><v><table><tr><td>a</td><td>b</td></tr></table></"
         "v>",
         "ParagraphStyle(one) ParagraphStyle(two) ParagraphStyle(three) ParagraphStyle(four) ParagraphStyle(five) "
         "table2(row(cell(ParagraphStyle(a)) cell(ParagraphStyle(b))))"},
    };
    for (const auto& [content, expected] : cases) {
        SCOPED_TRACE(content);
        EXPECT_EQ(convert(section(content)), expected);
    }
}

TEST_F(CFB2FileTest, SoftHyphensOnlyDivideWords) {
    ASSERT_EQ(loadText(section("<p>hy\u00ADphen</p>")), S_OK);
    EXPECT_NE(readFile(pivot_ / "word/document.xml").find("hy</w:t><w:softHyphen/><w:t xml:space=\"preserve\">phen<"),
              std::string::npos);
}

TEST_F(CFB2FileTest, EntitiesOfTheBookAreResolved) {
    const std::string type =
        "<!DOCTYPE FictionBook SYSTEM 'x.dtd' [<!-- ] <!ENTITY a 'no'> --><!ENTITY a \"A<strong>&b;</strong>\">\n"
        "<!ENTITY b '&#66;]'><!ENTITY file SYSTEM '/etc/passwd'><!ENTITY loop '&loop;&loop;'>]>";
    const std::filesystem::path file = folder_.path() / "book.fb2";
    writeFile(file, type + section("<p>&a;, &b;&file;&lost; &amp;a;<![CDATA[&a;]]></p><p>&loop;</p>"));
    ASSERT_EQ(load(file), S_OK) << component_->LastError();
    const std::string text = textOf(XmlDocument::load(pivot_ / "word/document.xml")->root());
    EXPECT_NE(text.find("AB], B]&file;&lost; &a;&a;&loop;&loop;"), std::string::npos) << text;
}

TEST_F(CFB2FileTest, TitleInformationComesBeforeContentsAndBodies) {
    const std::string outlineOfBook = convert(
        book("<description><title-info><genre>prose</genre>"
             "<author><first-name>Ada</first-name><middle-name>M</middle-name><last-name>Lace</last-name>"
             "<nickname>al</nickname></author><author><first-name/><nickname>Nick</nickname></author>"
             "<book-title>Book</book-title><annotation><p>About</p><cite><p>Cited</p></cite></annotation>"
             "<translator><first-name>No</first-name></translator></title-info><document-info>no</document-info>"
             "</description><body><title><p>One <a l:href='http://x/'>link</a></p><p/></title></body>"
             "<body name='notes'><section><title><p>1</p></title><p>Note</p></section></body>"));
    EXPECT_EQ(outlineOfBook,
              "Heading1(Ada) Heading1(Lace) Heading1(Nick) Heading1(Book) AnnotationStyle(About) ParagraphStyle(Cited) "
              "Heading1(One {[Hyperlink:link]}) Heading1() Heading1(1) ParagraphStyle(Note)");

    const pugi::xml_node contents = document_->root().child("w:body").child("w:sdt").child("w:sdtContent");
    std::string entries;
    for (const pugi::xml_node paragraph : contents.children("w:p")) entries += outline(paragraph);
    EXPECT_EQ(entries,
              "TOCHeading(Contents)()TOC1({Ada})TOC1({Lace})TOC1({Nick})TOC1({Book})TOC1({One link})TOC1({1})()");
    for (const pugi::xpath_node link : contents.select_nodes(".//w:hyperlink/@w:anchor")) {
        const std::string path = "//w:bookmarkStart[@w:name='" + std::string(link.attribute().value()) + "']";
        EXPECT_TRUE(document_->root().select_node(path.c_str())) << path;
    }
    EXPECT_EQ(convert(book("<body><title><p>No description</p></title></body>")), "Heading1(No description)");
    EXPECT_FALSE(document_->root().select_node("//w:sdt"));
}

TEST_F(CFB2FileTest, TitleAuthorsAndLanguageAreThoseOfTheDocument) {
    convert(
        book("<description><title-info><author><first-name>A</first-name><middle-name>B</middle-name>"
             "<last-name>C</last-name></author><author><nickname>d</nickname></author>"
             "<book-title> E &amp;\n  F</book-title><lang>uk</lang></title-info></description><body/>"));
    EXPECT_NE(readFile(pivot_ / "docProps/core.xml")
                  .find("<dc:title>E &amp; F</dc:title><dc:creator>A B C; d</dc:creator><dc:language>uk</dc:language>"),
              std::string::npos);
    EXPECT_NE(readFile(pivot_ / "word/styles.xml").find("<w:lang w:val=\"uk\""), std::string::npos);
}

TEST_F(CFB2FileTest, NoPageIsBlankAndNoContentsAreEmpty) {
    const struct {
        std::string titleInformation, body, pages;
    } cases[] = {
        {"<book-title>Book</book-title>", "<p>a</p><p>b</p>", "Book|ContentsBook|ab"},
        {"<book-title>Book</book-title>", "", "Book|ContentsBook"},
        {"", "<title><p>One</p></title>", "ContentsOne|One"},
        {"<annotation><p>About</p></annotation>", "<table><tr><td>a</td><td>b</td></tr></table>", "About|ab"},
        {"", "<p>a</p>", "a"},
    };
    for (const auto& [titleInformation, body, expected] : cases) {
        convert(book("<description><title-info>" + titleInformation + "</title-info></description><body>" + body +
                     "</body>"));
        std::string pages;
        pugi::xpath_node_set pieces = document_->root().select_nodes("//w:t | //w:pageBreakBefore | //w:br");
        pieces.sort();
        for (const pugi::xpath_node piece : pieces) pages += piece.node().text().as_string("|");
        EXPECT_EQ(pages, expected);
    }
}

TEST_F(CFB2FileTest, PrefixedElementNamesAreRead) {
    EXPECT_EQ(convert("<f:FictionBook xmlns:f='x' xmlns:l='y'><f:body><f:section><f:p>a<f:strong>b</f:strong></f:p>"
                      "</f:section></f:body></f:FictionBook>"),
              "ParagraphStyle(a[StrongStyle:b])");
}

TEST_F(CFB2FileTest, EncodingsGiveTheSameDocument) {
    const std::string text = section("<title><p>Глава «1»</p></title><p>Съешь ещё этих мягких французских булок</p>");
    const auto encoded = [&](const char* encoding, const char* declared) {
        std::string source = "<?xml version=\"1.0\" encoding=\"" + std::string(declared) + "\"?>" + text;
        std::string bytes(source.size() * 2 + 2, '\0');
        char* in = source.data();
        char* out = bytes.data();
        std::size_t inLeft = source.size(), outLeft = bytes.size();
        const iconv_t converter = iconv_open(encoding, "UTF-8");
        EXPECT_EQ(iconv(converter, &in, &inLeft, &out, &outLeft), 0u);
        iconv_close(converter);
        bytes.resize(bytes.size() - outLeft);
        return bytes;
    };
    convert(text);
    const std::string expected = readFile(pivot_ / "word/document.xml");
    for (const auto& bytes :
         {"\xEF\xBB\xBF" + text, encoded("WINDOWS-1251", "windows-1251"), encoded("UTF-16", "UTF-16")}) {
        EXPECT_EQ(loadText(bytes), S_OK) << component_->LastError();
        EXPECT_EQ(readFile(pivot_ / "word/document.xml"), expected);
    }
    // KOI8-R has no angle quotes.
    const std::string plain = section("<p>Съешь ещё</p>");
    ASSERT_EQ(loadText("<?xml version='1.0' encoding='koi8-r'?>" + section("<p>\xF3\xDF\xC5\xDB\xD8 \xC5\xDD\xA3</p>")),
              S_OK);
    const std::string koi = readFile(pivot_ / "word/document.xml");
    convert(plain);
    EXPECT_EQ(readFile(pivot_ / "word/document.xml"), koi);

    // 98 (hex) is no character of windows-1251.
    ASSERT_EQ(loadText("<?xml version='1.0' encoding='windows-1251'?>" + section("<p>a\x98z</p>")), S_OK);
    EXPECT_NE(readFile(pivot_ / "word/document.xml").find("a\xEF\xBF\xBDz"), std::string::npos);
}

TEST_F(CFB2FileTest, LinksReachTheirTargets) {
    const std::string longId(60, 'x');
    convert(
        book("<body><section><p>"
             "<a l:href='#late'>late</a> <a l:href='#p'>p</a> <a l:href='#" +
             longId +
             "'>long</a> <a l:href='#two words'>blank</a> "
             "<a l:href='#heading0'>heading</a> <a l:href='#twice'>twice</a> <a l:href='#TWICE'>case</a> "
             "<a l:href='#cell'>cell</a> <a l:href='#picture'>picture</a> <a l:href='#empty'>empty</a> "
             "<a l:href='#outer'>outer</a> <a l:href='#table'>table</a> <a l:href='#row'>row</a> <a "
             "l:href='#глава'>Cyrillic</a> "
             "<a l:href='http://x/y#z'>web</a> <a l:href='a b\"&lt;%20%.htm'>file</a> "
             "<emphasis><a l:href='http://e/'>marked</a></emphasis> <a>none</a><a l:href='#'>none</a></p>"
             "<title id='heading0'><p>H</p></title><p id='p'>P</p><p id='" +
             longId +
             "'>L</p><cite id='two words'><p>B</p></cite>"
             "<p id='twice'>T1</p><p id='twice'>T2</p><p id='TWICE'>T3</p><p id='глава'>C</p></section>"
             "<section id='picture'><image l:href='#i'/></section><section id='empty'/>"
             "<section id='outer'><section id='inner'/></section>"
             "<section id='table'><table><tr><td rowspan='2'/><td id='cell'>c</td></tr>"
             "<tr id='row'><td>r</td></tr></table></section>"
             "<section id=' late\n'><p>Late</p></section></body>" +
             binary("i", tools::samplePicture(100, 50))));
    const std::map<std::string, std::string> expected{{"late", "ParagraphStyle(Late)"},
                                                      {"p", "ParagraphStyle(P)"},
                                                      {"long", "ParagraphStyle(L)"},
                                                      {"blank", "ParagraphStyle(B)"},
                                                      {"heading", "Heading1(H)"},
                                                      {"twice", "ParagraphStyle(T1)"},
                                                      {"case", "ParagraphStyle(T3)"},
                                                      {"cell", "ParagraphStyle(c)"},
                                                      {"picture", "(<952500x476250>)"},
                                                      {"empty", "()"},
                                                      {"outer", "()"},
                                                      {"table", "()"},
                                                      {"row", "ParagraphStyle(r)"},
                                                      {"Cyrillic", "ParagraphStyle(C)"},
                                                      {"web", "http://x/y#z"},
                                                      {"file", "a%20b%22%3C%20%25.htm"},
                                                      {"marked", "http://e/"}};
    EXPECT_EQ(links(), expected);
}

TEST_F(CFB2FileTest, PicturesOfTheBookAreShown) {
    const std::string gif("GIF89a\x64\0\x32\0\x80\0\0", 13);
    EXPECT_EQ(convert(book(
                  "<body><section><p><a l:href='http://x/1.jpg'>link</a></p><image l:href='#../../x'/>"
                  "<image l:href='#1.jpg'/><p>a <image l:href='#11.jpg'/> b</p><image l:href='#gif'/>"
                  "<image l:href='#1.jpg'/><image/><image l:href='#missing'/><image l:href='file:///etc/passwd'/>"
                  "<image l:href='#damaged'/><p>rest</p></section></body>" +
                  binary("11.jpg", tools::samplePicture(500, 2000)) + binary("1.jpg", tools::samplePicture(1000, 500)) +
                  binary("../../x", tools::samplePicture(51, 51)) + binary("gif", gif) + binary("damaged", "nothing") +
                  binary("hidden", tools::samplePicture(1, 1)))),
              "ParagraphStyle({[Hyperlink:link]}) (<485774x485774>) (<5940000x2970000>) "
              "ParagraphStyle(a <2313000x9252000> b) (<952500x476250>) (<5940000x2970000>) ParagraphStyle(rest)");
    EXPECT_EQ(pictureFiles(), (std::vector<std::string>{"Image1.png", "Image2.png", "Image3.png", "Image4.gif"}));
}

TEST_F(CFB2FileTest, TablesKeepEachValueInItsColumn) {
    const struct {
        std::string content, expected;
    } cases[] = {
        {"<tr><th>a</th><th/></tr><!-- no --><tr/><tr><td>b <strong>c</strong></td><td><p>d</p><p>e</p></td></tr>",
         "table2(row(cell(ParagraphStyle(a)) cell(())) "
         "row(cell(ParagraphStyle(b [StrongStyle:c])) cell(ParagraphStyle(d) ParagraphStyle(e))))"},
        {"<tr><td colspan='2'>a</td><td rowspan='2'>b</td></tr><tr><td>c</td><td>d</td></tr><tr><td>e</td></tr>",
         "table3(row(cell2(ParagraphStyle(a)) cell:restart(ParagraphStyle(b))) "
         "row(cell(ParagraphStyle(c)) cell(ParagraphStyle(d)) cell:continue(())) row(cell(ParagraphStyle(e))))"},
        // The row below ends before the column that is reached from above.
        {"<tr><td>a</td><td>b</td><td rowspan='9'>c</td></tr><tr><td>d</td></tr>",
         "table3(row(cell(ParagraphStyle(a)) cell(ParagraphStyle(b)) cell:restart(ParagraphStyle(c))) "
         "row(cell(ParagraphStyle(d)) cell(()) cell:continue(())))"},
        {"<tr><td colspan='1000000000' rowspan='1000000000'>a</td></tr><tr><td>b</td></tr>",
         "table1(row(cell:restart(ParagraphStyle(a))) row(cell(ParagraphStyle(b))))"},
        {"<tr><td colspan='99999999999'>a</td></tr><tr><td>b</td><td>c</td></tr>",
         "table2(row(cell2(ParagraphStyle(a))) row(cell(ParagraphStyle(b)) cell(ParagraphStyle(c))))"},
        {"<tr><td><table><tr><td>a</td></tr></table></td></tr>",
         "table1(row(cell(table1(row(cell(ParagraphStyle(a)))) ())))"},
        {"stray<tr>text</tr>", "table1(row(cell(ParagraphStyle(stray))) row(cell(ParagraphStyle(text))))"},
        {"<tr/>", ""},
    };
    for (const auto& [content, expected] : cases) {
        SCOPED_TRACE(content);
        EXPECT_EQ(convert(section("<table>" + content + "</table>")), expected);
    }
    std::string wide = "<table><tr>";
    for (int cell = 0; cell < 100; ++cell) wide += "<td>" + std::to_string(cell) + "</td>";
    EXPECT_TRUE(convert(section(wide + "</tr></table><table><tr><td>next</td></tr></table>")).starts_with("table63("));
    EXPECT_EQ(document_->root().select_nodes("//w:tc").size(), 64u);
}

TEST_F(CFB2FileTest, TextAndTablesRunFromRightToLeft) {
    EXPECT_EQ(
        convert(section("<p>Windows 10 <strong>שלום C++!</strong></p><table><tr><td>שלום לכולם</td></tr></table>")),
        "ParagraphStyle(Windows 10[rtl: ][StrongStyle rtl:שלום ][StrongStyle:C][StrongStyle rtl:++!]) "
        "table1(row(cell(ParagraphStyle([rtl:שלום לכולם]))))");
    EXPECT_EQ(document_->root().select_nodes("//w:pPr/w:bidi").size(), 2u);
    EXPECT_TRUE(document_->root().select_node("//w:tblPr/w:bidiVisual"));
}

TEST_F(CFB2FileTest, BadInputIsAFailure) {
    const std::string good = section("<p>text</p>");
    std::string deep;
    for (int depth = 0; depth < 100'000; ++depth) deep += "<section>";
    for (int depth = 0; depth < 100'000; ++depth) deep += "</section>";
    for (const std::string& content :
         {std::string(), std::string("plain text"), std::string("<html><body><p>text</p></body></html>"),
          good.substr(0, good.size() / 2), "<?xml version='1.0' encoding='x-none'?>" + good, section(deep)}) {
        EXPECT_EQ(loadText(content), errorFileFormat) << content.substr(0, 100);
        EXPECT_NE(component_->LastError(), "");
        EXPECT_FALSE(exists(pivot_));
    }
    EXPECT_EQ(load(folder_.path() / "missing.fb2"), errorFileAccess);

    writeFile(folder_.path() / "book.fb2", good);
    EXPECT_EQ(component_->LoadFromFile(folder_.path() / "book.fb2", folder_.path() / "book.fb2", ""), errorFileAccess);

    const std::filesystem::path target = folder_.path() / "target.fb2";
    EXPECT_EQ(component_->SaveToFile(target, pivot_, ""), errorFileFormat);
    EXPECT_FALSE(exists(target));
}

TEST_F(CFB2FileTest, AFullDiskIsAFailure) {
    const std::string content =
        book("<body><image l:href='#i'/></body>" + binary("i", tools::samplePicture(9, 9, 100'000)));
    writeFile(folder_.path() / "book.fb2", content);
    const FullDisk full(50'000);
    EXPECT_EQ(load(folder_.path() / "book.fb2"), errorFileAccess);
}

TEST_F(CFB2FileTest, LargeBooksKeepEveryWord) {
    convert(tools::bookOfText());
    writeFile(folder_.path() / "book.fb2", tools::bookOfPictures());
    ASSERT_EQ(load(folder_.path() / "book.fb2"), S_OK);
    EXPECT_EQ(pictureFiles().size(), 100u);
}

}  // namespace
}  // namespace folioport::fb2
