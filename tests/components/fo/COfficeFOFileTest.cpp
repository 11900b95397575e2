#include "components/fo/COfficeFOFile.h"
#include "platform/files/files.h"
#include "platform/object/Ref.h"
#include "tests/components/fo/outline.h"
#include "tests/document/DocxPackageTest.h"

namespace folioport::layout {
namespace {

std::string run(const std::string& text, const std::string& properties = {}) {
    return "<w:r><w:rPr>" + properties + "</w:rPr><w:t>" + text + "</w:t></w:r>";
}
std::string block(const std::string& content, const std::string& properties = {}) {
    return "<w:p><w:pPr>" + properties + "</w:pPr>" + content + "</w:p>";
}
std::string mark(const std::string& type) { return "<w:r><w:fldChar w:fldCharType='" + type + "'/></w:r>"; }
std::string begin(const std::string& code) {
    return mark("begin") + "<w:r><w:instrText>" + code + "</w:instrText></w:r>";
}
std::string field(const std::string& code, const std::string& result) {
    return begin(code) + mark("separate") + result + mark("end");
}
std::string bookmark(const std::string& name) { return "<w:bookmarkStart w:id='1' w:name='" + name + "'/>"; }
std::string cell(const std::string& text, const std::string& properties = {}) {
    return "<w:tc><w:tcPr>" + properties + "</w:tcPr>" + block(run(text)) + "</w:tc>";
}
std::string table(const std::string& rows, const std::string& properties = {}) {
    return "<w:tbl><w:tblPr>" + properties + "</w:tblPr><w:tr>" + rows + "</w:tr></w:tbl>";
}
const std::string nextRow = "</w:tr><w:tr>";
const std::string documentStart = "<fo:inline id=\"_top\"/>";  // in the paragraph that begins a text

class FoTest : public document::DocxPackageTest {
protected:
    /// Reads the text of a package with this body, and gives the outline of its sections, divided by "§".
    std::string read(const std::string& body) {
        finishPackage(body);
        return readPackage();
    }
    std::string readPackage() {
        std::string xml, text;
        EXPECT_EQ(make<COfficeFOFile>()->GetFOXml(pivot(), xml), S_OK);
        if (const std::size_t start = xml.find(documentStart); start != xml.npos)
            xml.erase(start, documentStart.size());
        tree = readWhole(xml);
        for (const Section& section : tree->sections) text += (text.empty() ? "" : "§") + outline(section.blocks);
        return text;
    }
    template <class Kind = Paragraph>
    const Kind& at(std::size_t index) const {
        return std::get<Kind>(tree->sections.at(0).blocks[index]);
    }
    const Float& floatAt(std::size_t index) const { return *at<std::shared_ptr<const Float>>(index); }

    std::unique_ptr<const Document> tree;
};

}  // namespace

TEST_F(FoTest, FailuresOfTheReaderPassThrough) {
    const auto component = make<COfficeFOFile>();
    std::string xml;
    EXPECT_EQ(component->GetFOXml(folder() / "missing", xml), errorFileAccess);
    finishPackageWith("<cut");
    EXPECT_EQ(component->GetFOXml(pivot(), xml), errorFileFormat);
    EXPECT_NE(component->LastError().find("document.xml"), std::string::npos);
}

TEST_F(FoTest, EndsWhenStopped) {
    finishPackage(block(run("a")));
    std::stop_source stop;
    stop.request_stop();
    std::string xml;
    EXPECT_EQ(make<COfficeFOFile>()->GetFOXml(pivot(), xml, stop.get_token()), E_ABORT);
}

TEST_F(FoTest, FieldsLinksAndHiddenText) {
    const std::string hiddenMark = "<w:rPr><w:vanish/></w:rPr>";
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {block(run(" ", "<w:b/>") + run("a&lt;&#9;b") + run("c", "<w:vanish/>")), " a<\tb"},
        {block(run("a"), hiddenMark) + block(run("b")) + block(run("c", "<w:vanish/>"), hiddenMark) + block(run("d")),
         "ab|d"},
        {block(begin("PAGE") + mark("end") + run("/") + field("NUMPAGES", run("7")) + field("DATE", run("x"))),
         "#/#7x"},
        {block(field("PAGEREF b \\h", run("3"))) + block(bookmark("b") + bookmark("unused") + bookmark("b")),
         "#b3->#b |@b@unused@b"},
        {block(field("PAGEREF gone", run("3"))), "#gone3"},
        {block(field("PAGEREF b", run("One") + "<w:r><w:tab/></w:r>" + run("3"))), "One\t#b3"},
        {block(field("PAGE", run("1") + field("DATE", run("2"))) + run("a")), "#12a"},
        {block(begin("HYPERLINK \"http://a/?b&amp;c\" \\l d") + mark("separate") + run("e")) +
             block(run("f") + mark("end") + run("g")),
         "e->http://a/?b&c#d |f->http://a/?b&c#d g"},
        {block(field("HYPERLINK \" JavaScript:x\"", run("a")) + field("HYPERLINK \\l _top", run("b"))), "ab->#_top "},
    };
    for (const auto& [body, expected] : cases) EXPECT_EQ(read(body), expected);

    read(block(field("PAGE \\* MERGEFORMAT \\* ROMAN", run("I", "<w:b/>"))));
    EXPECT_EQ(std::get<PageField>(at(0).inlines.at(0).content).format, 1);
    EXPECT_TRUE(at(0).inlines[0].style->bold);

    add("word/styles.xml", "styles", "w:styles",
        "<w:docDefaults><w:rPrDefault><w:rPr><w:lang w:val='de-DE'/></w:rPr></w:rPrDefault></w:docDefaults>");
    read(block(field("PAGE \\* OrdText", run("1"))));
    EXPECT_EQ(std::get<PageField>(at(0).inlines.at(0).content).format, 0);  // words would be English
}

TEST_F(FoTest, NotesAreNumberedAsTheirSectionsSay) {
    for (const std::string kind : {"footnote", "endnote"}) {
        add("word/" + kind + "s.xml", kind + 's', "w:" + kind + 's',
            "<w:" + kind + " w:id='5'>" + block("<w:r><w:" + kind + "Ref/></w:r>" + run(kind.substr(0, 1))) +
                "</w:" + kind + '>');
    }
    const std::string foot = "<w:r><w:footnoteReference w:id='5'/></w:r>",
                      end = "<w:r><w:endnoteReference w:id='5'/></w:r>";
    const std::string ownMark = "<w:r><w:footnoteReference w:customMarkFollows='1' w:id='5'/><w:t>*</w:t></w:r>";
    const auto section = [](const std::string& notes) {
        return "<w:sectPr><w:footnotePr>" + notes + "</w:footnotePr></w:sectPr>";
    };
    EXPECT_EQ(read(block(foot + ownMark + end, section("<w:numStart w:val='3'/>")) + block(foot, section("")) +
                   block(foot + end, section("<w:numFmt w:val='upperLetter'/><w:numRestart w:val='eachSect'/>"))),
              "3(3f)*(f)i§4(4f)§A(Af)ii|--|ie|iie");

    EXPECT_EQ(read(block(foot) + section("<w:numRestart w:val='eachPage'/>")), "#(#f)");
    EXPECT_EQ(std::get<PageField>(at(0).inlines[0].content).note,
              std::get<std::shared_ptr<const Footnote>>(at(0).inlines[1].content).get());
    add("word/settings.xml", "settings", "w:settings", "<w:endnotePr><w:pos w:val='sectEnd'/></w:endnotePr>");
    EXPECT_EQ(read(block(end, section("")) + block(end)), "i|--|ie§ii|--|iie");
}

TEST_F(FoTest, ParagraphsAndRuns) {
    add("word/numbering.xml", "numbering", "w:numbering",
        "<w:abstractNum w:abstractNumId='1'><w:lvl w:ilvl='0'><w:start w:val='1'/><w:lvlText w:val='%1.'/><w:lvlJc "
        "w:val='right'/></w:lvl>"
        "</w:abstractNum><w:num w:numId='4'><w:abstractNumId w:val='1'/></w:num>");
    const std::string loud =
        "<w:b/><w:sz w:val='28'/><w:u w:val='wavyHeavy'/><w:kern w:val='24'/><w:shd w:val='pct50' w:color='FF0000' "
        "w:fill='0000FF'/>";
    EXPECT_EQ(read(block(run("a", "<w:sz w:val='28'/>") + run("b", loud),
                         "<w:numPr><w:numId w:val='4'/></w:numPr><w:widowControl w:val='0'/><w:spacing "
                         "w:beforeLines='50' w:before='1'/>"
                         "<w:ind w:leftChars='100' w:hangingChars='200' w:hanging='1'/><w:rPr>" +
                             loud + "</w:rPr>") +
                   block("<w:r><w:ptab w:alignment='right' w:relativeTo='indent' w:leader='dot'/></w:r>",
                         "<w:bidi/><w:ind w:left='200'/><w:spacing w:line='400' w:lineRule='exact'/><w:tabs><w:tab "
                         "w:val='decimal' w:pos='101' w:leader='heavy'/></w:tabs>"
                         "<w:pBdr><w:top w:val='double' w:sz='8' w:space='2' w:color='0000FF'/></w:pBdr>") +
                   "<w:sectPr><w:docGrid w:type='lines' w:linePitch='360'/></w:sectPr>"),
              "<1.\t>ab|?");
    const Paragraph &item = at(0), &other = at(1);
    EXPECT_TRUE(item.list == 4 && item.labelAlignment == TabStop::Kind::end && !item.style->widowControl);
    EXPECT_EQ(item.style->firstIndent, points(-28));
    EXPECT_EQ(item.style->startIndent, points(10 + 28));
    EXPECT_EQ(item.style->spaceBefore, points(9));
    EXPECT_TRUE(item.mark->kerning && item.mark->thickUnderline && item.mark->shading == 0x800080);
    EXPECT_TRUE(item.inlines[0].style->bold && item.inlines[0].style->underline == LineKind::none);
    EXPECT_EQ(*item.inlines[2].style, (TextStyle{.family = other.mark->family, .size = points(14)}));
    EXPECT_EQ(item.inlines[3].style, item.mark);

    EXPECT_EQ(*other.style, (ParagraphStyle{.rightToLeft = true,
                                            .startIndent = points(10),
                                            .tabs = {{points(5.05), TabStop::Kind::decimal, Leader::heavy}},
                                            .lineRule = ParagraphStyle::LineRule::exactly,
                                            .lineHeight = points(20),
                                            .borders = {.top = {LineKind::twofold, points(3), points(2), 0xFF0000}}}));
    const auto tab = std::get<PositionTab>(other.inlines[0].content);
    EXPECT_TRUE(tab.alignment == TabStop::Kind::end && tab.toIndents && tab.leader == Leader::dots);
}

TEST_F(FoTest, Tables) {
    const std::string two = "<w:gridSpan w:val='2'/>", below = "<w:vMerge/>";
    EXPECT_EQ(
        read(table(
            cell("a", two + "<w:vMerge w:val='restart'/>") + cell("b") + nextRow +
                cell("", two + below + "<w:tcBorders><w:bottom w:val='nil'/></w:tcBorders>") + cell("c") + nextRow +
                "<w:tblPrEx><w:tblBorders><w:top w:val='dotted' w:sz='8'/></w:tblBorders></w:tblPrEx>" +
                cell("d", below) + cell("e", "<w:hMerge w:val='restart'/>") + cell("", "<w:hMerge w:val='continue'/>"),
            "<w:tblW w:w='2500' w:type='pct'/><w:tblBorders><w:insideH w:val='single' w:sz='4'/></w:tblBorders>")),
        "[a@0:2×2,b@2:1×1/c@2:1×1/d,e@1:2×1]");
    const Table& merged = at<Table>(0);
    EXPECT_EQ(merged.grid, std::vector<Length>(3));  // no width is made up
    EXPECT_EQ(merged.width.percent, 50);
    EXPECT_EQ(merged.rows[0].borders->betweenRows.width, points(0.5));
    EXPECT_EQ(merged.rows[2].borders->outer.top.kind, LineKind::dotted);
    EXPECT_EQ(merged.rows[0].cells[0].style->borders.bottom, Border());
    EXPECT_EQ(*merged.rows[0].cells[1].style, (CellStyle{.margins = {0, points(5.4), 0, points(5.4)}}));

    std::string deep = block(run("x"));
    for (int i = 0; i < 199; ++i) deep = table("<w:tc>" + deep + "</w:tc>", "<w:tblpPr w:tblpY='1'/>");
    EXPECT_NE(read(deep).find('x'), std::string::npos);
}

TEST_F(FoTest, ALongTableStaysOne) {
    constexpr int rowCount = 5000;
    const std::string start =
        "<w:tbl><w:tblPr><w:tblBorders><w:top w:val='double'/><w:insideH w:val='single'/><w:bottom w:val='dotted'/>"
        "</w:tblBorders></w:tblPr><w:tblGrid><w:gridCol w:w='900'/></w:tblGrid>";
    // Older files let it float by the frames of its paragraphs.
    for (const std::string frame : {"", "<w:framePr w:vAnchor='page' w:y='"}) {
        std::string rows;
        for (int i = 1; i <= rowCount; ++i) {
            const std::string own = frame.empty() ? "" : frame + std::to_string(i) + "'/>";
            rows += "<w:tr><w:tc>" + block(run("x"), own) + "</w:tc></w:tr>";
        }
        read(start + rows + "</w:tbl>" + block(run("y")));
        ASSERT_EQ(tree->sections.at(0).blocks.size(), 2u);
        const Table& table =
            frame.empty() ? at<Table>(0) : std::get<Table>(std::get<Frame>(floatAt(0).content).blocks.at(0));
        ASSERT_EQ(table.rows.size(), std::size_t{rowCount});
        for (const Row& row : table.rows) EXPECT_EQ(*row.cells[0].style, *table.rows[0].cells[0].style);
    }
}

TEST_F(FoTest, FramesAndFloatingTables) {
    const std::string frame =
        "<w:framePr w:w='2000' w:h='400' w:hRule='exact' w:wrap='notBeside' w:hAnchor='page' w:x='100' "
        "w:vAnchor='margin' w:yAlign='bottom'/>";
    EXPECT_EQ(read(block(run("a"), frame) + block(run("b"), frame) +
                   block(run("C"), "<w:framePr w:dropCap='drop' w:lines='3'/>") + block(run("d")) +
                   table(cell("e"), "<w:tblpPr w:tblpXSpec='center' w:leftFromText='180'/>")),
              "{a|b}|{C}|d|{[e]}|");
    EXPECT_EQ(floatAt(0).wrap, Float::Wrap::topAndBottom);
    EXPECT_TRUE(floatAt(0).horizontal.from == Position::From::page && floatAt(0).horizontal.offset == points(5));
    EXPECT_TRUE(floatAt(0).vertical.from == Position::From::margin &&
                floatAt(0).vertical.alignment == Position::Alignment::end);
    const Frame& room = std::get<Frame>(floatAt(0).content);
    EXPECT_TRUE(room.width == points(100) && room.height == points(20) && room.exactHeight);
    EXPECT_EQ(std::get<Frame>(floatAt(1).content).dropCapLines, 3);
    EXPECT_TRUE(floatAt(3).vertical.from == Position::From::text && floatAt(3).distances.left == points(9));
}

TEST_F(FoTest, SettingsAndSections) {
    add("word/header1.xml", "header", "w:hdr", block(run("head")));
    add("word/settings.xml", "settings", "w:settings",
        "<w:displayBackgroundShape/><w:compat><w:splitPgBreakAndParaMark/><w:compatSetting w:name='compatibilityMode' "
        "w:val='15'/></w:compat>");
    finishPackageWith("<w:document><w:background w:color='102030'/><w:body>" +
                      block(run("a"),
                            "<w:sectPr><w:headerReference w:type='first' r:id='rId1'/><w:pgMar w:top='-200' "
                            "w:header='700'/><w:docGrid w:linePitch='360'/></w:sectPr>") +
                      block(run("b")) +
                      "<w:sectPr><w:type w:val='oddPage'/><w:pgNumType w:start='0' w:fmt='lowerRoman'/>"
                      "<w:cols w:equalWidth='0'><w:col w:w='2000' w:space='100'/><w:col "
                      "w:w='4000'/></w:cols></w:sectPr></w:body></w:document>");
    EXPECT_EQ(readPackage(), "a§b");
    EXPECT_TRUE(tree->settings.mode == 15 && tree->settings.markAfterPageBreak && tree->settings.pageColor == 0x302010);
    const Section &first = tree->sections[0], &second = tree->sections[1];
    EXPECT_TRUE(first.margins.top == points(-10) && first.headerDistance == points(35) && first.gridPitch == 0);
    EXPECT_EQ(outline(*second.headers.first), "head");
    EXPECT_EQ(first.headers.first, second.headers.first);
    EXPECT_TRUE(second.start == Section::Start::oddPage && second.firstPageNumber == 0 && second.pageNumberFormat == 2);
    EXPECT_EQ(second.columns.at(1).width, points(200));
}

TEST_F(FoTest, Fonts) {
    const std::string program = readFile(SOURCE_DIRECTORY "/tests/fixtures/CidKeyed.otf");
    std::string obfuscated = program;
    for (int i = 0; i < 32; ++i) obfuscated[i] ^= static_cast<char>(0x11 * (15 - i % 16));
    addFile("word/own.odttf", obfuscated);
    addFile("word/_rels/fontTable.xml.rels",
            "<Relationships><Relationship Id='f' Type='font' Target='own.odttf'/></Relationships>");
    add("word/fontTable.xml", "fontTable", "w:fonts",
        "<w:font w:name='Own'><w:altName w:val='Other'/><w:family w:val='swiss'/><w:embedRegular r:id='f'/>"
        "<w:embedBold r:id='f' w:fontKey='{00112233-4455-6677-8899-AABBCCDDEEFF}'/></w:font>");
    add("word/settings.xml", "settings", "w:settings", "<w:themeFontLang w:eastAsia='zh-TW'/>");
    add("word/theme.xml", "theme", "a:theme",
        "<a:themeElements><a:fontScheme><a:minorFont><a:latin typeface='Own'/><a:ea typeface=''/><a:font script='Hans' "
        "typeface='Simplified'/>"
        "<a:font script='Hant' typeface='Traditional'/></a:minorFont></a:fontScheme></a:themeElements>");
    read(block(run("a中",
                   "<w:rFonts w:ascii='Stale' w:asciiTheme='minorHAnsi' "
                   "w:eastAsiaTheme='minorEastAsia'/><w14:ligatures w14:val='standard'/>")));

    const FontFamily& own = *at(0).inlines.at(0).style->family;
    EXPECT_TRUE(own.name == "Own" && own.alternative == "Other" && own.kind == FontFamily::Kind::sans);
    EXPECT_FALSE(own.embedded[false][false]);  // without its key it is no font
    ASSERT_TRUE(own.embedded[true][false]);
    EXPECT_EQ(own.embedded[true][false]->bytes, program);
    EXPECT_EQ(at(0).inlines.at(1).style->family->name, "Traditional");
    EXPECT_TRUE(at(0).inlines[0].style->ligatures);
}

}  // namespace folioport::layout
