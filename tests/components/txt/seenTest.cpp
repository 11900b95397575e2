#include "document/docxreader/OOXReader.h"
#include "document/model/seen/SeenWalk.h"
#include "tests/components/txt/TxtTest.h"

namespace folioport::txt {
namespace {

std::string run(const std::string& text, const std::string& properties = {}) {
    return "<w:r><w:rPr>" + properties + "</w:rPr><w:t xml:space='preserve'>" + text + "</w:t></w:r>";
}
std::string paragraphOf(const std::string& content) { return "<w:p>" + content + "</w:p>"; }
std::string line(const std::string& text) { return paragraphOf(run(text)); }
std::string mark(const std::string& type) { return "<w:r><w:fldChar w:fldCharType='" + type + "'/></w:r>"; }
std::string code(const std::string& text) { return "<w:r><w:instrText>" + text + "</w:instrText></w:r>"; }
std::string textBox(const std::string& story) {
    return "<v:shape><v:textbox><w:txbxContent>" + story + "</w:txbxContent></v:textbox></v:shape>";
}
std::string cell(const std::string& story) { return "<w:tc>" + story + "</w:tc>"; }
std::string rowTable(const std::string& cells) { return "<w:tbl><w:tr>" + cells + "</w:tr></w:tbl>"; }

const std::string pageNumber = "<w:fldSimple w:instr='PAGE'>" + run("7") + "</w:fldSimple>";

class Seen : public TxtTest {
protected:
    std::string textOfBody(const std::string& body) {
        finishPackage(body);
        return saved();
    }

    /// The reference to a new header or footer.
    std::string margin(const std::string& kind, const std::string& story, const std::string& type = "default") {
        const std::string name = kind + std::to_string(++margins_) + ".xml";
        const std::string root = kind == "header" ? "w:hdr" : "w:ftr";
        addFile("word/" + name, '<' + root + '>' + story + "</" + root + '>');
        return "<w:" + kind + "Reference w:type='" + type + "' r:id='" + relate(kind, name) + "'/>";
    }

private:
    int margins_ = 0;
};

TEST_F(Seen, ListsHaveTheirNumbersAndSymbolsAreUnicode) {
    const auto level = [](const std::string& index, const std::string& format, const std::string& text,
                          const std::string& font, const std::string& follow = "tab") {
        return "<w:lvl w:ilvl='" + index + "'><w:start w:val='1'/><w:numFmt w:val='" + format + "'/><w:suff w:val='" +
               follow + "'/><w:lvlText w:val='" + text + "'/><w:rPr><w:rFonts w:ascii='" + font + "' w:hAnsi='" + font +
               "'/></w:rPr></w:lvl>";
    };
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:abstractNum w:abstractNumId='0'>" + level("0", "decimal", "%1.", "Arial") +
            level("1", "bullet", "\uF0B7", "Symbol") + level("2", "bullet", "\uF034", "Webdings") +
            level("3", "decimal", "Chapter %4:", "Arial", "nothing") +
            "</w:abstractNum><w:num w:numId='1'><w:abstractNumId w:val='0'/></w:num>");
    const auto item = [](const std::string& index, const std::string& content) {
        return paragraphOf("<w:pPr><w:numPr><w:ilvl w:val='" + index + "'/><w:numId w:val='1'/></w:numPr></w:pPr>" +
                           content);
    };
    EXPECT_EQ(
        textOfBody(item("0", run("a", "<w:rFonts w:ascii='Symbol'/>")) + item("1", run("b")) + item("2", run("c")) +
                   item("0", "<w:r><w:sym w:font='Wingdings' w:char='F0FC'/></w:r>") + item("3", run(" d"))),
        "1. α\n  • b\n    ▶ c\n2. ✓\n      Chapter 1: d\n");
}

TEST_F(Seen, ARowIsOneLineUnlessItOnlyPlacesText) {
    EXPECT_EQ(textOfBody(rowTable(cell(line("a\tb") + "<w:p/>" + line("c")) + cell("<w:p/>") +
                                  cell(rowTable(cell(line("d")) + cell(line("e"))) + "<w:p/>")) +
                         line("f")),
              "a b c\t\td e\nf\n");
    EXPECT_EQ(textOfBody(rowTable(cell(line("a") + line("b\tc"))) +
                         rowTable(cell(line("d") + line("e") + line("f") + line("g")) + cell(line("h")))),
              "a\nb\tc\nd\ne\nf\ng\nh\n");
    std::string rows;
    for (const std::string number : {"1", "2", "3", "4"})
        rows += "<w:tr>" + cell(line(number)) + cell(line("x")) + "</w:tr>";
    EXPECT_EQ(textOfBody(rowTable(cell(line("a")) + cell("<w:tbl>" + rows + "</w:tbl>" + line("b")))),
              "a\n1\tx\n2\tx\n3\tx\n4\tx\nb\n");
}

TEST_F(Seen, CodeInACellKeepsItsLines) {
    add("word/styles.xml", "styles", "w:styles",
        "<w:style w:type='paragraph' w:styleId='code'><w:name w:val='HTML Preformatted'/></w:style>");
    const auto listing = [](const std::string& first, const std::string& second) {
        return cell(paragraphOf("<w:pPr><w:pStyle w:val='code'/></w:pPr>" + run(first) + "<w:r><w:br/></w:r>" +
                                run(second) + "<w:r><w:br/></w:r>"));
    };
    const std::string numbered = rowTable(listing("1", "2") + listing("if a:", "    b"));
    EXPECT_EQ(textOfBody(numbered), "1\tif a:\n2\t    b\n");
    EXPECT_EQ(textOfBody(rowTable(cell(line("c")) + cell(numbered + line("d")))), "c\n1\tif a:\n2\t    b\nd\n");
    EXPECT_EQ(textOfBody(rowTable(cell(line("c") + line("d")) + listing("e", "f") + cell(line("g")))),
              "c d\te\tg\n\tf\t\n");
}

TEST_F(Seen, NoInstructionAndNothingHidden) {
    const std::string pastFloats = "<w:r><w:br w:type='textWrapping' w:clear='all'/></w:r>";
    EXPECT_EQ(textOfBody(paragraphOf(run("a") + run("secret", "<w:vanish/>") + mark("begin") + code("TOC")) +
                         paragraphOf(code(" \\o") + mark("separate") + run("b")) + paragraphOf(run("c") + mark("end")) +
                         paragraphOf("<w:pPr><w:rPr><w:vanish/></w:rPr></w:pPr>" + run("secret", "<w:vanish/>")) +
                         paragraphOf("<w:pPr><w:spacing w:line='20' w:lineRule='exact'/></w:pPr>" + pastFloats) +
                         paragraphOf(pageNumber + "<w:r><w:br/><w:t>d</w:t><w:br w:type='page'/></w:r>")),
              "ab\nc\n7\nd\n\f");
    EXPECT_EQ(textOfBody(line("a") + paragraphOf(pastFloats) + line("b")), "a\n\n\nb\n");
}

TEST_F(Seen, BoxesFollowTheirParagraphAndADropCapBeginsIt) {
    EXPECT_EQ(
        textOfBody(paragraphOf("<w:pPr><w:framePr w:dropCap='drop' w:lines='3'/></w:pPr>" + run("O")) +
                   paragraphOf(run("nce ") + "<w:r><w:pict>" + textBox(line("box")) + textBox("<w:p/>") + "<v:group>" +
                               textBox(line("member")) + "</v:group><v:shape><v:textpath string='art'/></v:shape>" +
                               "</w:pict></w:r>" + run("upon")) +
                   paragraphOf("<w:pPr><w:framePr w:x='100'/></w:pPr>" + run("framed"))),
        "Once upon\nbox\nmember\nart\nframed\n");
}

TEST_F(Seen, OfABoxInTwoFormsTheOneWithTextIsRead) {
    const auto drawing = [](const std::string& content) {
        return "<w:drawing><wp:inline><a:graphic><a:graphicData>" + content +
               "</a:graphicData></a:graphic></wp:inline></w:drawing>";
    };
    const auto boxOf = [](const std::string& choice, const std::string& fallback) {
        return paragraphOf("<w:r><mc:AlternateContent><mc:Choice Requires='wps'>" + choice +
                           "</mc:Choice><mc:Fallback>" + fallback + "</mc:Fallback></mc:AlternateContent></w:r>");
    };
    const std::string text =
        "<wps:wsp><wps:txbx><w:txbxContent>" + line("drawn") + "</w:txbxContent></wps:txbx></wps:wsp>";
    EXPECT_EQ(textOfBody(boxOf(drawing(text), drawing("<pic:pic/>")) +
                         boxOf(drawing("<wps:wsp/>"), "<w:pict>" + textBox(line("old")) + "</w:pict>")),
              "\ndrawn\n\nold\n");
}

TEST_F(Seen, NotesFollowTheTextBetweenTheFirstHeaderAndFooter) {
    add("word/footnotes.xml", "footnotes", "w:footnotes",
        "<w:footnote w:id='2'>" + paragraphOf("<w:r><w:footnoteRef/></w:r>" + run(" foot")) + line("more") +
            "</w:footnote>");
    add("word/endnotes.xml", "endnotes", "w:endnotes", "<w:endnote w:id='2'>" + line("end") + "</w:endnote>");
    const std::string first = "<w:pPr><w:sectPr>" + margin("header", line("top")) +
                              margin("header", line("unused"), "first") +
                              margin("footer", paragraphOf(run("Page ") + pageNumber)) + "</w:sectPr></w:pPr>";
    EXPECT_EQ(textOfBody(paragraphOf(first + run("a") + "<w:r><w:endnoteReference w:id='2'/></w:r>") +
                         rowTable(cell(paragraphOf(run("b") + "<w:r><w:footnoteReference w:id='2'/></w:r>"))) +
                         "<w:sectPr>" + margin("header", line("later")) + "</w:sectPr>"),
              "top\na[1]\nb[2]\n[1] end\n[2] foot\nmore\nPage 7\n");

    EXPECT_EQ(
        textOfBody(line("a") + "<w:sectPr>" + margin("header", line("title"), "first") + margin("header", line("top")) +
                   margin("footer", paragraphOf(run("- ") + pageNumber + run(" -"))) + "<w:titlePg/></w:sectPr>"),
        "title\na\n");

    const std::string pageCount = "<w:fldSimple w:instr='NUMPAGES'>" + run("9") + "</w:fldSimple>";
    const auto textWithFooter = [&](const std::string& content) {
        return textOfBody(line("a") + "<w:sectPr>" + margin("footer", paragraphOf(content)) + "</w:sectPr>");
    };
    EXPECT_EQ(textWithFooter(run("Page ") + pageNumber + run(" of ") + pageCount), "a\n");
    EXPECT_EQ(textWithFooter(run("Report, page ") + pageNumber + run(" of ") + pageCount), "a\nReport, page 7 of 9\n");
}

TEST_F(Seen, EquationsAreLinear) {
    const auto element = [](const std::string& name, const std::string& content) {
        return "<m:" + name + '>' + (content.starts_with('<') ? content : "<m:r><m:t>" + content + "</m:t></m:r>") +
               "</m:" + name + '>';
    };
    const std::string bracketed = element("d", element("e", "a+b"));
    const std::pair<std::string, std::string> cases[] = {
        {element("f", element("num", "a+b") + element("den", "2")), "(a+b)/2"},
        {element("sSup", element("e", "x") + element("sup", "2")), "x^2"},
        {element("sSub", element("e", "a") + element("sub", "i")), "a_i"},
        {element("sSubSup", element("e", bracketed) + element("sub", "α") + element("sup", "2n")), "(a+b)_α^(2n)"},
        {element("rad", "<m:deg/>" + element("e", "x")), "√(x)"},
        {element("nary", "<m:naryPr><m:chr m:val='∑'/></m:naryPr>" + element("sub", "i=1") + element("e", "i")),
         "∑_(i=1) i"},
        {element("func", element("fName", "sin") + element("e", bracketed)), "sin(a+b)"},
        {element("d", "<m:dPr><m:begChr m:val='{'/><m:endChr m:val=''/></m:dPr>" +
                          element("e", element("m", element("mr", element("e", "1") + element("e", "2")) +
                                                        element("mr", element("e", "3"))))),
         "{1, 2; 3"},
        {element("sSup", element("e", "x") + element("sup", "k")) +
             element("sSup", element("e", "a") + element("sup", "n-k")) +
             element("f", element("num", "1") + element("den", "2")) + element("r", "<m:t>m</m:t>"),
         "x^k a^(n-k)1/2 m"},
        {element("eqArr", element("e", "a&amp;=b") + element("e", "&amp;=c")), "a=b; =c"},
        {element("eqArr", element("e", "a=b#(1)")), "a=b\t(1)"},
    };
    for (const auto& [equation, text] : cases)
        EXPECT_EQ(textOfBody(paragraphOf(element("oMath", equation))), text + '\n');
}

TEST_F(Seen, RaisedAndLoweredFiguresStaySoWhereTheFileCanHoldThem) {
    const std::string raised = "<w:vertAlign w:val='superscript'/>", lowered = "<w:vertAlign w:val='subscript'/>";
    const std::string text = run("10") + run("-", raised) + run("26", raised) + run(" m") + run("2", raised) +
                             run(" 1") + run("st", raised) + run(" H") + run("2", lowered) + run("O");
    EXPECT_EQ(textOfBody(paragraphOf(text)), "10⁻²⁶ m² 1st H₂O\n");
    EXPECT_EQ(saved(encodingOption("1252")), "10-26 m\xB2 1st H2O\n");
}

TEST_F(Seen, LinksOfBothFormsComeWithTheirText) {
    using namespace document;
    struct Links : SeenVisitor {
        void header(const SeenStory&) override {}
        void note(int, const SeenStory&) override {}
        void footer(const SeenStory&) override {}
        void block(const SeenBlock& block) override {
            for (const SeenPiece& piece : std::get<SeenParagraph>(block).pieces)
                found += std::get<SeenText>(piece.content).text +
                         (piece.link ? '>' + piece.link->address + piece.link->anchor : "") + ' ';
        }
        std::string found;
    } links;
    finishPackage(
        paragraphOf(mark("begin") + code("HYPERLINK \"http://x\"") + mark("separate") + run("a")) +
        paragraphOf(run("b") + mark("end") + run("c") + "<w:hyperlink w:anchor='top'>" + run("d") + "</w:hyperlink>"));
    RtfDocument model;
    SeenWalk walk(model, links);
    OOXReader(pivot(), model).Parse(walk);
    walk.finish();
    EXPECT_EQ(links.found, "a>http://x b>http://x c d>top ");
}

}  // namespace
}  // namespace folioport::txt
