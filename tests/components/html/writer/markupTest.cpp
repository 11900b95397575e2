#include "components/html/writer/PageWriter.h"
#include "document/docxreader/OOXReader.h"
#include "tests/components/html/writer/SavingTest.h"

namespace folioport::html {
namespace {

using Markup = SavingTest;

std::string link(const std::string& code, const std::string& content) {
    return "<w:fldSimple w:instr='HYPERLINK " + code + "'>" + content + "</w:fldSimple>";
}
std::string bookmark(const std::string& name) { return "<w:bookmarkStart w:id='" + name + "' w:name='" + name + "'/>"; }
std::string cell(const std::string& text, const std::string& properties = {}) {
    return "<w:tc><w:tcPr>" + properties + "</w:tcPr>" + block(run(text)) + "</w:tc>";
}
std::string row(const std::string& cells, const std::string& properties = {}) {
    return "<w:tr><w:trPr>" + properties + "</w:trPr>" + cells + "</w:tr>";
}

/// Hands each table on in parts of one row, or of those that merged cells hold together.
struct TableCutter : document::ItemReceiver {
    explicit TableCutter(ItemReceiver& next) : next(next) {}

    void beginSection(const document::RtfSectionProperty& section) override { next.beginSection(section); }
    void endSection(document::RtfSectionProperty section) override { next.endSection(std::move(section)); }
    void item(document::TextItem item) override {
        auto* whole = std::get_if<document::RtfTable>(&item);
        if (!whole) return next.item(std::move(item));
        document::RtfTable part{{}, whole->Property, whole->Grid};
        for (document::RtfTableRow& row : whole->Rows) {
            const auto isMerged = [](const document::RtfTableCell& cell) { return cell.Property->VMerged.isOn(); };
            if (!part.Rows.empty() && std::ranges::none_of(row.Cells, isMerged)) {
                const std::int64_t rowCount = part.RowsBefore + std::ssize(part.Rows);
                part.GoesOn = true;
                next.item(std::exchange(part, {{}, whole->Property, whole->Grid, rowCount}));
            }
            part.Rows.push_back(std::move(row));
        }
        next.item(std::move(part));
    }

    ItemReceiver& next;
};

TEST_F(Markup, SaysOnlyWhatDiffers) {
    const std::string red = "<w:color w:val='FF0000'/>", pageBreak = "<w:r><w:br w:type='page'/></w:r>";
    const std::string frame = "<w:pBdr><w:top w:val='single' w:sz='8'/><w:bottom w:val='single' w:sz='8'/></w:pBdr>";
    const std::string tabs = "<w:tabs><w:tab w:val='left' w:pos='2000'/><w:tab w:val='right' w:pos='9026'/></w:tabs>";
    const std::string leaders =
        "<w:tabs><w:tab w:val='left' w:leader='underscore' w:pos='2000'/>"
        "<w:tab w:val='right' w:leader='dot' w:pos='9026'/></w:tabs>";
    const std::string equation = "<m:oMath><m:eqArr><m:e><m:r><m:t>a&amp;=b#(1)</m:t></m:r></m:e></m:eqArr></m:oMath>";
    const std::string close = "<w:spacing w:after='200'/><w:contextualSpacing/>";
    const std::pair<std::string, std::string> cases[] = {
        {block(run("a &lt;&amp;  b\tc")), "<p>a &lt;&amp;  b\tc</p>"},
        {block(run("a&#x7F;&#x85;&#xFDD0;&#x1FFFF;é") + bookmark("_GoBack")), "<p>aé</p>"},
        {block(""), "<p><br/></p>"},
        {block(run("a") + "<w:r><w:br/></w:r>"), "<p>a<br/><br/></p>"},
        {block(run("a", "<w:b/>") + run("b", "<w:b/><w:noProof/>") + run("c", "<w:b/><w:i/>" + red) +
               run("d", "<w:vanish/>")),
         "<p><strong>ab</strong><strong style='color:#ff0000'><em>c</em></strong></p>"},
        {block(run("x") + run("2", "<w:vertAlign w:val='superscript'/><w:sz w:val='40'/>")),
         "<p>x<span style='font-size:20pt'><sup>2</sup></span></p>"},
        {block(run("a", red) + run("b", red + "<w:u w:val='single'/><w:strike/>")),
         "<p style='color:#ff0000'>a<span style='text-decoration:underline line-through'>b</span></p>"},
        {block(run("a"),
               "<w:spacing w:line='480' w:lineRule='auto'/><w:ind w:left='720' w:hanging='360'/><w:jc w:val='both'/>"),
         "<p style='margin:0 0 0 36pt;text-align:justify;text-indent:-18pt;line-height:2.3'>a</p>"},
        {block(run("a"), "<w:shd w:val='clear' w:fill='000080'/>"),
         "<p style='color:#ffffff;background-color:#000080'>a</p>"},
        {block(run("a") + run("b", "<w:highlight w:val='yellow'/>"), "<w:shd w:val='clear' w:fill='FFEEDD'/>"),
         "<p style='color:#000000;background-color:#ffeedd'>a"
         "<span style='color:#000000;background-color:#ffff00'>b</span></p>"},
        {block(run("a") + run("b", "<w:spacing w:val='40'/>")), "<p>a<span style='letter-spacing:2pt'>b</span></p>"},
        {block(run("a"), tabs) + block(run("a\tb"), tabs + "<w:ind w:left='400'/>"),
         "<p>a</p><p style='margin:0 0 0 20pt;tab-size:80pt'>a\tb</p>"},
        {block(run("a\tb"), "<w:ind w:left='1440' w:hanging='1440'/>"),
         "<p style='margin:0 0 0 72pt;text-indent:-72pt;tab-size:72pt'>a\tb</p>"},
        {block(run("a\tb"),
               "<w:tabs><w:tab w:val='left' w:pos='700'/></w:tabs><w:ind w:left='1440' w:hanging='1440'/>"),
         "<p style='margin:0 0 0 72pt;text-indent:-72pt'>a\tb</p>"},
        {block(run("a"), "<w:ind w:left='3009' w:hanging='3009'/>"),
         "<p style='margin:0 0 0 33.34%;text-indent:-50.01%'>a</p>"},
        {block(run("a\tb\tc", "<w:b/>"), tabs),
         "<p style='tab-size:100pt;display:flow-root'><strong>a\tb</strong>"
         "<span class='end'><strong>\tc</strong></span></p>"},
        {block(run("a\tb"), leaders) + block(run("a\tb\tc"), leaders),
         "<p style='tab-size:100pt'>a<span class='c1'>\t</span>b</p>"
         "<p style='tab-size:100pt'><span class='led'><span>a<span class='c1'>\t</span>b</span>"
         "<span class='end'>\tc</span></span></p>"},
        {block(run("a\tb", "<w:u w:val='single'/>")),
         "<p><span style='text-decoration:underline'>a<span class='c1'>\t</span>b</span></p>"},
        {block(equation), "<p style='display:flow-root'>a=b<span class='end'>\t(1)</span></p>"},
        {block(run("a"), "<w:ind w:left='4513' w:right='1000'/>"), "<p style='margin:0 50pt 0 50%'>a</p>"},
        {block(run("a"), "<w:ind w:left='-400'/>"), "<p class='out' style='margin:0 0 0 -20pt'>a</p>"},
        {block(run("a", "<w:color w:val='FFFFFF'/>")), "<p>a</p>"},
        {block(run("a"), close) + block(run("b"), close), "<p>a</p><p style='margin:0 0 10pt'>b</p>"},
        {block(run("a"), frame) + block(run("b"), frame),
         "<p style='border-top:1pt solid'>a</p><p style='border-bottom:1pt solid'>b</p>"},
        {block(run("a") + pageBreak + run("b")) + block(pageBreak) + block(run("c")),
         "<p>a</p><p style='page-break-before:always'>b</p><p style='page-break-before:always'>c</p>"},
        {block(bookmark("x") + pageBreak + run("a") + pageBreak + bookmark("y")) + block(run("b")),
         "<p style='page-break-before:always'><span id='x'></span>a<span id='y'></span></p>"
         "<p style='page-break-before:always'>b</p>"},
        {block(run("a") + "<w:r><w:br w:type='textWrapping' w:clear='all'/></w:r>" + run("b")),
         "<p>a<br style='clear:both'/>b</p>"},
        {block(run("a") + "<w:r><w:br w:type='textWrapping' w:clear='left'/></w:r>" + run("b")),
         "<p>a<br style='clear:left'/>b</p>"},
        {block(run("a"), "<w:outlineLvl w:val='8'/>"), "<h6>a</h6>"},
        {block(run("a")) + block(run("b"), "<w:pageBreakBefore/>"),
         "<p>a</p><p style='page-break-before:always'>b</p>"},
        {block(run("a"), "<w:sectPr/>") + block(run("b")), "<p>a</p><p style='page-break-before:always'>b</p>"},
        {block(run("א", "<w:rtl/>"), "<w:bidi/>"), "<p dir='rtl'>א</p>"},
        {block(run("a") + run("א", "<w:rtl/>") + run("ב", "<w:rtl/><w:bCs/>")),
         "<p>a<span dir='rtl'>א<strong>ב</strong></span></p>"},
    };
    for (const auto& [body, expected] : cases) {
        EXPECT_EQ(page(body), expected);
        EXPECT_EQ(chapter(body), expected);
    }
    EXPECT_TRUE(has("white-space:pre-wrap"));
    EXPECT_TRUE(has("overflow-wrap:break-word"));
}

TEST_F(Markup, ABoxWithAGroundHasItsColourOfTextAndLettersHaveTheirs) {
    page(block("<w:r><w:pict><v:shape fillcolor='#ffffcc'><v:textbox><w:txbxContent>" + block(run("a")) +
               "</w:txbxContent></v:textbox></v:shape></w:pict></w:r>"));
    EXPECT_TRUE(has("{background-color:#ffffcc;color:#000000;border:")) << whole;
    EXPECT_EQ(page(block("<w:r><w:pict><v:shape style='width:100pt;height:48pt' fillcolor='#ff0000'>"
                         "<v:textpath string='art'/></v:shape></w:pict></w:r>")),
              "<p><br/></p><div><p style='font-size:40pt;color:#ff0000'>art</p></div>");
}

TEST_F(Markup, ABookCanBeReadAtNightAndOnAPhone) {
    addStyles(style("N", "Note", "<w:rPr><w:color w:val='FF0000'/></w:rPr>"));
    EXPECT_EQ(chapter(styled("N", run("a", "<w:color w:val='000000'/>"))),
              "<p class='Note' style='color:inherit'>a</p>");
    const std::string grey = block(run("a", "<w:color w:val='333333'/>"));
    EXPECT_EQ(page(grey), "<p style='color:#333333'>a</p>");
    EXPECT_EQ(chapter(grey), "<p>a</p>");
    const std::string navy = block(run("a", "<w:color w:val='000080'/>"));
    EXPECT_EQ(page(navy), "<p style='color:#000080'>a</p>");
    EXPECT_EQ(chapter(navy), "<p style='color:#4141a0'>a</p>");

    const auto table = [](const std::string& word) {
        return "<w:tbl>" + row(cell(word) + cell(word) + cell(word)) + "</w:tbl>";
    };
    EXPECT_FALSE(chapter(table("accountability")).starts_with("<table class='wide'>"));
    EXPECT_TRUE(chapter(table("internationalisation")).starts_with("<table class='wide'>"));
    EXPECT_TRUE(has("@media(max-width:600px){.wide{overflow-wrap:anywhere}}"));
}

TEST_F(Markup, EachStyleInUseIsOneRule) {
    addStyles(style("H", "heading 2",
                    "<w:basedOn w:val='Normal'/><w:pPr><w:outlineLvl w:val='1'/></w:pPr><w:rPr><w:b/></w:rPr>") +
              style("N", "My Note", "<w:basedOn w:val='Normal'/><w:rPr><w:u w:val='single'/></w:rPr>") +
              style("O", "My&amp;Note") + style("D", "1st") + style("Q", "Quote") + style("P", "HTML Preformatted") +
              style("U", "Unused"));
    EXPECT_EQ(chapter(styled("H", run("a") + run("b", "<w:b w:val='0'/>")) + styled("N", run("c")) +
                      styled("N", run("d") + run("e", "<w:u w:val='none'/>")) + styled("O", run("f")) +
                      styled("D", run("g")) + styled("Q", run("h")) + styled("Q", run("i")) + styled("P", run(" j"))),
              "<h2 class='heading_2'>a<span style='font-weight:normal'>b</span></h2><p class='My_Note'>c</p>"
              "<p class='My_Note' style='text-decoration:none'><span style='text-decoration:underline'>d</span>e</p>"
              "<p class='My_Note_2'>f</p><p class='1st'>g</p>"
              "<blockquote><p class='Quote'>h</p><p class='Quote'>i</p></blockquote>"
              "<pre class='HTML_Preformatted'> j</pre>");
    for (const char* rule :
         {"\nh2,p,pre{font-family:'Arial',sans-serif;font-size:10pt;font-weight:normal;margin:0;",
          "\nh2.heading_2{font-weight:bold}", "\np.My_Note{text-decoration:underline}", "\np.\\000031st{"})
        EXPECT_TRUE(has(rule)) << rule << whole;
    EXPECT_FALSE(has("Unused"));
    EXPECT_FALSE(has("div.basic"));
    chapter(styled("P", run("x") + run("2", "<w:vertAlign w:val='superscript'/>")));
}

TEST_F(Markup, ParagraphsThatLookAlikeShareAClass) {
    addStyles(style("N", "s1"));
    const std::string centred = "<w:jc w:val='center'/>", styledToo = "<w:pStyle w:val='N'/>" + centred;
    EXPECT_EQ(page(block(run("a style=\"b\""), centred) + block(run("b"), centred) + block(run("c"), styledToo)),
              "<p class='s1_2'>a style='b'</p><p class='s1_2'>b</p><p class='s1_2 s1'>c</p>");
    EXPECT_TRUE(whole.find("\nbody .s1_2{text-align:center}") > whole.find("\np.s1{"));
}

TEST_F(Markup, BrowsersCountOnlyWhereTheyWouldAgree) {
    const auto level = [](int index, const std::string& format, const std::string& text, int start = 1) {
        return "<w:lvl w:ilvl='" + std::to_string(index) + "'><w:start w:val='" + std::to_string(start) +
               "'/><w:numFmt w:val='" + format + "'/><w:lvlText w:val='" + text +
               "'/><w:pPr><w:ind w:hanging='360' w:left='" + std::to_string(720 * (index + 1)) + "'/></w:pPr></w:lvl>";
    };
    const auto list = [](const std::string& id, const std::string& levels) {
        return "<w:abstractNum w:abstractNumId='" + id + "'>" + levels + "</w:abstractNum><w:num w:numId='" + id +
               "'><w:abstractNumId w:val='" + id + "'/></w:num>";
    };
    const auto item = [](const std::string& id, const std::string& index, const std::string& properties = {}) {
        return block(run("x"),
                     "<w:numPr><w:ilvl w:val='" + index + "'/><w:numId w:val='" + id + "'/></w:numPr>" + properties);
    };
    add("word/numbering.xml", "numbering", "w:numbering",
        list("1", level(0, "decimal", "%1.") + level(1, "bullet", "o") + level(2, "lowerLetter", "(%3)")) +
            list("2", level(0, "upperRoman", "%1.", 4)) + list("3", level(0, "bullet", "•") + level(1, "bullet", " ")));

    EXPECT_EQ(
        page(item("1", "0") + item("1", "1") + item("1", "2") + item("1", "0") + block(run("y")) + item("1", "0")),
        "<ol><li><p>x</p><ul style='list-style-type:circle'><li><p>x</p>"
        "<ol style='list-style-type:none'><li><p style='text-indent:-18pt'>(a)\tx</p></li></ol></li></ul></li>"
        "<li><p>x</p></li></ol><p>y</p><ol start='3'><li><p>x</p></li></ol>");
    const std::string deeper = "<w:ind w:left='1080' w:hanging='360'/>";
    EXPECT_EQ(page(item("3", "0") + item("3", "0", deeper) + item("3", "1") + item("3", "0")),
              "<ul><li><p>x</p><ul style='list-style-type:disc;margin:0 0 0 18pt'><li><p>x</p>"
              "<p style='margin:0 0 0 18pt'>x</p></li></ul></li><li><p>x</p></li></ul>");
    EXPECT_EQ(page(item("2", "0")), "<ol start='4' style='list-style-type:upper-roman'><li><p>x</p></li></ol>");
    EXPECT_EQ(chapter(item("2", "0") + item("2", "0")),
              "<ol style='list-style-type:none'><li><p style='text-indent:-18pt'>IV.\tx</p></li>"
              "<li><p style='text-indent:-18pt'>V.\tx</p></li></ol>");
    EXPECT_EQ(page(item("1", "0", "<w:rPr><w:color w:val='FF0000'/></w:rPr>") + item("1", "0")),
              "<ol class='c1'><li><p>x</p></li><li><p>x</p></li></ol>");
    EXPECT_TRUE(has("ol.c1>li::marker{color:#ff0000}")) << whole;
    EXPECT_EQ(page(item("1", "0", "<w:outlineLvl w:val='0'/>")),
              "<h1 style='margin:0 0 0 36pt;text-indent:-18pt'>1.\tx</h1>");
}

TEST_F(Markup, TablesKeepSpansHeadsAndLooks) {
    const std::string start = "<w:tbl><w:tblGrid><w:gridCol w:w='1000'/><w:gridCol w:w='2000'/></w:tblGrid>";
    const std::string wide = "<w:gridSpan w:val='2'/>", upper = "<w:vMerge w:val='restart'/>", lower = "<w:vMerge/>";
    const std::string look = "<w:tcBorders><w:top w:val='dotted' w:sz='8'/></w:tcBorders><w:shd w:fill='FFFF00'/>";
    const std::string body = start + row(cell("a", wide), "<w:tblHeader/>") + row(cell("b", upper) + cell("c", look)) +
                             row(cell("", lower) + cell("d")) + row(cell("e"), "<w:gridBefore w:val='1'/>") +
                             "</w:tbl>";
    EXPECT_EQ(page(body),
              "<table style='width:150pt'><thead><tr><th class='c1' colspan='2'><p>a</p></th></tr></thead><tbody>"
              "<tr><td class='c2' rowspan='2'><p>b</p></td><td class='c3'><p>c</p></td></tr>"
              "<tr><td class='c4'><p>d</p></td></tr><tr><td class='c5'></td><td class='c4'><p>e</p></td></tr>"
              "</tbody></table>");
    EXPECT_TRUE(has("td.c3{width:100pt;border-top:1pt dotted;background-color:#ffff00;color:#000000}")) << whole;

    const std::string heading = "<w:tc>" + block(run("a"), "<w:outlineLvl w:val='0'/>") + "</w:tc>";
    EXPECT_TRUE(page(start + row(heading, "<w:tblHeader/>") + row(cell("b")) + "</w:tbl>").find("<thead><tr><td") !=
                std::string::npos);

    const std::string fromRight =
        "<w:tbl><w:tblPr><w:bidiVisual/><w:jc w:val='right'/></w:tblPr><w:tblGrid>"
        "<w:gridCol w:w='1000'/></w:tblGrid>" +
        row(cell("a")) + "</w:tbl>";
    EXPECT_TRUE(page(fromRight).starts_with("<table dir='rtl' style='width:50pt;margin:0 auto 0 0'>"));

    const std::string beside =
        "<w:tbl><w:tblPr><w:tblpPr w:leftFromText='180' w:horzAnchor='text' w:tblpXSpec='right' w:tblpY='1'/></w:tblPr>"
        "<w:tblGrid><w:gridCol w:w='1000'/></w:tblGrid>" +
        row(cell("a")) + "</w:tbl>";
    EXPECT_TRUE(page(beside).starts_with("<table style='width:50pt;float:right;clear:right;margin:0 0 0 9pt'>"))
        << page(beside);

    const std::string indented = "<w:tbl><w:tblPr><w:tblInd w:w='4513'/></w:tblPr>" + row(cell("a")) + "</w:tbl>";
    EXPECT_TRUE(page(indented).starts_with("<table style='margin:0 0 0 50%'>"));
    const std::string outside = "<w:tbl><w:tblPr><w:tblInd w:w='-500'/></w:tblPr>" + row(cell("a")) + "</w:tbl>";
    EXPECT_TRUE(page(outside).starts_with("<table style='margin:0 0 0 max(-25pt,50% - 50vw + 8px)'>"));

    // A row or column in which no cell begins, and a head without a body, would be invalid.
    EXPECT_EQ(
        chapter(start + row(cell("a", wide + upper), "<w:tblHeader/>") + row(cell("", wide + lower)) + "</w:tbl>"),
        "<table><tbody><tr><td class='c1'><p>a</p></td></tr></tbody></table>");
}

TEST_F(Markup, ThePartsOfALongTableAreOneTable) {
    const auto grid = [](int columns) {
        std::string tracks;
        while (columns-- > 0) tracks += "<w:gridCol w:w='1000'/>";
        return "<w:tbl><w:tblGrid>" + tracks + "</w:tblGrid>";
    };
    const auto span = [](int columns) { return "<w:gridSpan w:val='" + std::to_string(columns) + "'/>"; };
    const std::string head = "<w:tblHeader/>", gap = "<w:gridBefore w:val='2'/>", word = "internationalisation";
    const std::string upper = "<w:vMerge w:val='restart'/>", lower = "<w:vMerge/>";
    finishPackage(block(run("a")) + grid(5) + row(cell("b", span(5)), head) +
                  row(cell("c", span(3)) + cell("d"), head) + row(cell("e", span(3) + upper) + cell("f", span(2))) +
                  row(cell("", span(3) + lower) + cell("g")) + row(cell(word, span(2)) + cell("h"), gap) +
                  row(cell("i", span(3)) + cell("j", span(2))) + "</w:tbl>" + block("") + grid(3) +
                  row(cell("k") + cell("l") + cell("m"), head) + row(cell(word) + cell(word) + cell(word), head) +
                  "</w:tbl>");
    const auto written = [&](writer::PageWriter::Form form, bool isCut) {
        document::RtfDocument model;
        writer::PagePictures pictures("", [] {});
        writer::PageWriter page(model, pictures, form);
        document::SeenWalk walk(model, page);
        TableCutter cutter(walk);
        document::OOXReader(pivot(), model).Parse(isCut ? static_cast<document::ItemReceiver&>(cutter) : walk);
        walk.finish();
        page.finish("a");
        std::string markup;
        page.writeTo([&](std::string_view piece) { markup += piece; });
        return markup;
    };
    for (const auto form : {writer::PageWriter::Form::page, writer::PageWriter::Form::chapter})
        EXPECT_EQ(written(form, true), written(form, false));
}

TEST_F(Markup, LinksLeadOnlyWhereItIsSafe) {
    const std::string body = block(bookmark("Top") + bookmark("1 &amp; 2") +
                                   link("\"http://x.org/a b?c&amp;d%#e\"", run("a") + run("b", "<w:b/>")) +
                                   link("\\l \"top\"", run("c")) + link("\\l \"1 &amp; 2\"", run("d")) +
                                   link("\"javascript:x\"", run("e")) + link("\" Java&#9;Script:x\"", run("f")) +
                                   link("other.docx", run("g")) + link("\\l gone", run("h", "<w:i/>")));
    const std::string start =
        "<p><span id='Top'></span><span id='bookmark-2'></span><a "
        "href='http://x.org/a%20b?c&amp;d%25#e'>a<strong>b</strong></a>"
        "<a href='#Top'>c</a><a href='#bookmark-2'>d</a>ef";
    EXPECT_EQ(page(body), start + "<a href='other.docx'>g</a><em>h</em></p>");
    EXPECT_EQ(chapter(body), start + "g<em>h</em></p>");
}

TEST_F(Markup, AnAddressIsMadeValidOrStaysText) {
    const std::pair<std::string, std::string> cases[] = {
        {"HTTP://[::1]/ü[1]&#xA0;", "HTTP://[::1]/ü%5B1%5D%C2%A0"},
        {"..\\a%20b", "../a%20b"},
        {"JAVASCRIPT:x", ""},
        {"java&#x85;script:x", ""},
        {"%20javascript:x", ""},
        {"data:text/html,x", ""},
        {"mailto:", ""},
        {"http://", ""},
    };
    for (const auto& [address, written] : cases) {
        EXPECT_EQ(page(block(link('"' + address + '"', run("a")))),
                  written.empty() ? "<p>a</p>" : "<p><a href='" + written + "'>a</a></p>");
    }
}

TEST_F(Markup, BookmarksKeepTheNamesThatCanBeIds) {
    const std::string body = block(bookmark("a-b") + bookmark("note-1") + bookmark("Глава") + bookmark("&quot;") +
                                   "<w:hyperlink w:anchor='&quot;'>" + run("a") + "</w:hyperlink>");
    const std::string start = "<p><span id='a-b'></span><span id='bookmark-2'></span><span id='";
    const std::string end = "'></span><span id='bookmark-4'></span><a href='#bookmark-4'>a</a></p>";
    EXPECT_EQ(page(body), start + "Глава" + end);
    EXPECT_EQ(chapter(body), start + "bookmark-3" + end);
}

TEST_F(Markup, OnlyALanguageTagIsALanguage) {
    const std::pair<std::string, std::string> cases[] = {
        {"es-419", "es-419"}, {"en_US", "en-US"}, {"--", ""}, {"1033", ""}, {"a b", ""}};
    for (const auto& [language, tag] : cases) {
        add("word/styles.xml", "styles", "w:styles",
            "<w:docDefaults><w:rPrDefault><w:rPr><w:lang w:val='" + language +
                "'/></w:rPr></w:rPrDefault></w:docDefaults>");
        page("");
        EXPECT_TRUE(has(" lang=\"" + tag + '"')) << language;
        chapter("");
        EXPECT_EQ(details.language, tag);
    }
}

TEST_F(Markup, TheLettersTellWhichLanguageIsMeant) {
    add("word/styles.xml", "styles", "w:styles",
        "<w:docDefaults><w:rPrDefault><w:rPr><w:lang w:val='en-US' w:eastAsia='zh-TW' w:bidi='ar-SA'/></w:rPr>"
        "</w:rPrDefault></w:docDefaults>");
    const std::pair<std::string, std::string> cases[] = {{"中文 and", "zh-TW"}, {"سلام", "ar-SA"},
                                                         {"שלום", "he"},        {"ภาษาไทย", "th"},
                                                         {"東京都の", "ja"},    {"two words 中", "en-US"}};
    for (const auto& [text, tag] : cases) {
        page(block(run(text)));
        EXPECT_TRUE(has(" lang=\"" + tag + '"')) << text;
    }
}

TEST_F(Markup, MarksAndNotesLinkToEachOther) {
    add("word/footnotes.xml", "footnotes", "w:footnotes",
        "<w:footnote w:id='7'>" + block(run("note")) + "</w:footnote>");
    EXPECT_EQ(chapter(block(link("http://x.org/", run("a") + "<w:r><w:footnoteReference w:id='7'/></w:r>"))),
              "<p><a href='http://x.org/'>a</a><a href='#note-1' id='mark-1'>[1]</a></p>"
              "<div class='notes'><p><a href='#mark-1' id='note-1'>[1]</a> note</p></div>");
}

TEST_F(Markup, NamesCantBreakOutOfTheStyleSheet) {
    const std::string name = EscapeXml("</style><script>'\"\\]]>&{}");
    addStyles(style("S", name, "<w:rPr><w:rFonts w:ascii='" + name + "'/></w:rPr>"));
    page(styled("S", run("a")) + block(run("b") + run("c", "<w:rFonts w:ascii='" + name + "'/>")));
    EXPECT_FALSE(has("<script"));
    EXPECT_EQ(whole.find("</style"), whole.rfind("</style"));
    EXPECT_TRUE(has("font-family:'\\00003c \\00002f style"));
}

TEST_F(Markup, TheNameStandsInOnlyForThePagesTitle) {
    addStyles("");
    page("", "A & B.html");
    EXPECT_TRUE(has("<meta name=\"viewport\" content=\"width=device-width\"/>"));
    EXPECT_TRUE(has("<title>A &amp; B</title>"));
    chapter(block(run("a") + run("b", "<w:rFonts w:ascii='Georgia'/>") + run("c", "<w:b/>")));
    EXPECT_EQ(details.title, "");
    EXPECT_EQ(details.fontFamilies, (std::vector<std::string>{"Arial", "Georgia"}));
}

}  // namespace
}  // namespace folioport::html
