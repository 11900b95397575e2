/*
 * Sets properties in the model and compares the XML that the writer makes of them, from single
 * runs up to the parts for numbering, settings and document information. The fixture first fills
 * the colour and font tables, because properties refer to these by number. A package must be
 * complete before a part of it is read, so tests go through body, or call start, endSection and
 * finish themselves. Where whole strings are compared, the order of elements and attributes counts
 * too.
 */
#include <functional>

#include "platform/text/NumberFormat.h"
#include "tests/document/docxwriter/WriterTest.h"

namespace folioport::document {
namespace {

class OOXWriterProperties : public WriterTest {
protected:
    OOXWriterProperties() {
        // Takes index 0, so that red gets index 1, the number the tests use.
        document.Colors.DirectAddItem({});
        document.Colors.DirectAddItem(RtfColor(255, 0, 0));
        RtfFont font;
        // Runs find the font by this number and not by its place in the table, which is 0.
        font.FontNumber = 7;
        // The ampersand and the quotes must come out escaped wherever the name is written as an
        // attribute.
        font.Name = "A&B \"C\"";
        document.Fonts.DirectAddItem(font);
    }
};

TEST_F(OOXWriterProperties, Characters) {
    // The setter gets a property with nothing set, and xml is what should stand inside w:rPr. If
    // it is empty, the w:rPr element itself must be missing too.
    struct Case {
        std::function<void(RtfCharProperty&)> set;
        std::string xml;
    };
    using Property = RtfCharProperty;
    // Bold, italic and size are written a second time for complex scripts, unless a complex size
    // is given. If both subscript and superscript are set, subscript wins. An underline colour
    // shows only along with an underline kind. The border width goes from twips to eighths of a
    // point and its space to points: 15 gives 6 and 40 gives 2. A negative size, a scaling of 0
    // and numbers missing from the colour or font table write nothing.
    const Case cases[] = {
        {[](Property& run) { run.Bold = 1, run.Italic = 0, run.FontSize = 20; },
         R"(<w:b w:val="true"/><w:bCs w:val="true"/><w:i w:val="false"/><w:iCs w:val="false"/>)"
         R"(<w:sz w:val="20"/><w:szCs w:val="20"/>)"},
        {[](Property& run) { run.RightToLeft = 1, run.FontSize = 20, run.ComplexFontSize = 30; },
         R"(<w:sz w:val="20"/><w:szCs w:val="30"/><w:rtl w:val="true"/>)"},
        {[](Property& run) { run.Down = 6; }, R"(<w:position w:val="-6"/>)"},
        {[](Property& run) { run.Subscript = run.Superscript = 1; }, R"(<w:vertAlign w:val="subscript"/>)"},
        {[](Property& run) { run.Hidden = 1; }, R"(<w:vanish w:val="true"/>)"},
        {[](Property& run) { run.Font = 7; },
         R"(<w:rFonts w:ascii="A&amp;B &quot;C&quot;" w:eastAsia="A&amp;B &quot;C&quot;" )"
         R"(w:hAnsi="A&amp;B &quot;C&quot;" w:cs="A&amp;B &quot;C&quot;"/>)"},
        {[](Property& run) { run.Color = run.Highlight = 1, run.UnderlineColor = 1; },
         R"(<w:color w:val="ff0000"/><w:highlight w:val="red"/>)"},
        {[](Property& run) { run.UnderlineKind = 9, run.UnderlineColor = 1; },
         R"(<w:u w:val="none" w:color="ff0000"/>)"},
        {[](Property& run) { run.Border.Kind = RtfBorder::Single, run.Border.Width = 15, run.Border.Space = 40; },
         R"(<w:bdr w:val="single" w:sz="6" w:space="2"/>)"},
        {[](Property& run) { run.Shading.BackColor = 1; }, R"(<w:shd w:val="clear" w:fill="ff0000"/>)"},
        {[](Property& run) { run.FontSize = -4, run.Scaling = 0, run.Color = 12, run.Font = 99; }, ""},
    };
    for (const Case& test : cases) {
        RtfCharProperty property;
        test.set(property);
        const std::string properties = test.xml.empty() ? "" : "<w:rPr>" + test.xml + "</w:rPr>";
        EXPECT_EQ(body(paragraph(run("x", property))), "<w:p><w:r>" + properties + "<w:t>x</w:t></w:r></w:p>");
    }
}

TEST_F(OOXWriterProperties, RunsShareTheRegionOfAFittedText) {
    RtfCharProperty first, next;
    // A positive value opens a region of that width and -1 continues the one before. So a and b
    // share id 1 and width 2000, while c opens region 2 although its value equals that of a.
    first.FitText = 2000;
    next.FitText = -1;
    const std::string text = body(paragraph(run("a", first), run("b", next), run("c", first)));
    std::string regions;
    // Collects the text from each id up to the slash that closes its element, which covers the id
    // and the width.
    for (std::size_t at = 0; (at = text.find("w:id=\"", at)) != std::string::npos; ++at)
        regions += text.substr(at, text.find('/', at) - at);
    EXPECT_EQ(regions, R"(w:id="1" w:val="2000"w:id="1" w:val="2000"w:id="2" w:val="2000")");
}

TEST_F(OOXWriterProperties, Paragraphs) {
    struct Case {
        std::function<void(RtfParagraphProperty&)> set;
        std::string xml;
    };
    using Property = RtfParagraphProperty;
    // A negative first indent becomes a hanging one. Negative line spacing means an exact height,
    // so -240 gives 240 with the rule exact, while a multiple of 1 gives the rule auto. Spacing 0
    // and the default frame wrap write nothing. The single SpaceAround value fills both the
    // horizontal and the vertical space.
    const Case cases[] = {
        {[](Property& paragraph) {
             // In a right-to-left paragraph w:left means the side where lines start, which is the
             // right edge. So right alignment is written as left, and the start indent of 720 goes
             // to w:left. The next case has no start or end indent and must swap the other two:
             // left 100 and right 7 become w:left 7 and w:right 100.
             paragraph.RightToLeft = 1, paragraph.Alignment = Property::Right;
             paragraph.LeftIndent = 0, paragraph.RightIndent = 720;
             paragraph.StartIndent = 720, paragraph.EndIndent = 0;
         },
         R"(<w:bidi w:val="true"/><w:ind w:left="720" w:right="0"/><w:jc w:val="left"/>)"},
        {[](Property& paragraph) { paragraph.RightToLeft = 1, paragraph.LeftIndent = 100, paragraph.RightIndent = 7; },
         R"(<w:bidi w:val="true"/><w:ind w:left="7" w:right="100"/>)"},
        {[](Property& paragraph) { paragraph.FirstIndent = -360, paragraph.LeftIndent = 720; },
         R"(<w:ind w:hanging="360" w:left="720"/>)"},
        {[](Property& paragraph) { paragraph.LineSpacing = -240, paragraph.LineSpacingMultiple = 0; },
         R"(<w:spacing w:line="240" w:lineRule="exact"/>)"},
        {[](Property& paragraph) { paragraph.LineSpacing = 360, paragraph.LineSpacingMultiple = 1; },
         R"(<w:spacing w:line="360" w:lineRule="auto"/>)"},
        {[](Property& paragraph) { paragraph.LineSpacing = 0, paragraph.Frame.Wrap = RtfFrame::Default; }, ""},
        {[](Property& paragraph) {
             // The box supplies all four sides and beats the single top border. The bar is
             // separate from it, and its shadow becomes an attribute of a single line.
             paragraph.BorderBox.Kind = RtfBorder::Double, paragraph.BorderTop.Kind = RtfBorder::Single;
             paragraph.BorderBar.Kind = RtfBorder::Shadowed;
         },
         R"(<w:pBdr><w:top w:val="double"/><w:left w:val="double"/><w:bottom w:val="double"/><w:right w:val="double"/>)"
         R"(<w:bar w:val="single" w:shadow="true"/></w:pBdr>)"},
        {[](Property& paragraph) {
             // The tab at 900 only clears a position and is left out. Shading counts in hundredths
             // of a percent, so 1000 becomes pct10.
             paragraph.Tabs.Add({720, RtfTab::Dots, RtfTab::Right});
             paragraph.Tabs.Add({900, {}, RtfTab::Clear});
             paragraph.Shading.Value = 1000;
         },
         R"(<w:shd w:val="pct10"/><w:tabs><w:tab w:leader="dot" w:val="right" w:pos="720"/></w:tabs>)"},
        {[](Property& paragraph) { paragraph.Frame.X = 5, paragraph.Frame.SpaceAround = 9; },
         R"(<w:framePr w:x="5" w:hSpace="9" w:vSpace="9"/>)"},
        {[](Property& paragraph) { paragraph.ListOverride = 3, paragraph.ListLevel = 1; }, ""},  // there is no list
    };
    for (const Case& test : cases) {
        RtfParagraph paragraph;
        test.set(paragraph.Property.edit());
        const std::string properties = test.xml.empty() ? "" : "<w:pPr>" + test.xml + "</w:pPr>";
        EXPECT_EQ(body(std::move(paragraph)), "<w:p>" + properties + "</w:p>");
    }
}

TEST_F(OOXWriterProperties, Tables) {
    RtfTable table;
    // Has to come before the values below, which then replace single defaults.
    table.Property.edit().SetDefault();
    table.Property.edit().Indent = 50;
    table.Property.edit().IndentUnit = TableUnit::Twips;
    table.Property.edit().NoOverlap = 1;
    table.Rows.push_back(row({"a"}));
    RtfRowProperty& rowProperty = table.Rows[0].Property.edit();
    // As with line spacing, the minus sign asks for an exact height.
    rowProperty.Height = -400;
    rowProperty.Header = 1;
    RtfCellProperty& cell = table.Rows[0].Cells[0].Property.edit();
    cell.Width = 2500;
    // In this unit 2500 is 50 percent, and the number is written unchanged with the type pct.
    cell.WidthUnit = TableUnit::FiftiethsOfPercent;
    cell.VMerged = 1;
    cell.BorderDiagonalDown.Kind = cell.BorderTop.Kind = RtfBorder::Single;
    cell.Shading.BackColor = 1;
    const std::string text = body(std::move(table));
    // Each string must occur in one piece, so the order within it is checked, while whatever lies
    // between two of them is left open.
    const std::string_view parts[] = {
        R"(<w:tblPr><w:tblOverlap w:val="never"/><w:tblW w:w="0" w:type="auto"/><w:tblInd w:w="50" w:type="dxa"/>)",
        R"(<w:tblLayout w:type="fixed"/><w:tblCellMar><w:top w:w="0" w:type="dxa"/><w:left w:w="108" w:type="dxa"/>)",
        R"(<w:trPr><w:trHeight w:val="400" w:hRule="exact"/><w:tblHeader w:val="true"/></w:trPr>)",
        R"(<w:tcPr><w:tcW w:w="2500" w:type="pct"/><w:vMerge w:val="continue"/><w:tcBorders><w:top w:val="single"/>)"
        R"(<w:tl2br w:val="single"/></w:tcBorders><w:shd w:val="clear" w:fill="ff0000"/></w:tcPr>)"};
    for (std::string_view expected : parts)
        EXPECT_NE(text.find(expected), std::string::npos) << expected << "\n" << text;
}

TEST_F(OOXWriterProperties, Sections) {
    struct Case {
        std::function<void(RtfSectionProperty&)> set;
        std::string xml;
    };
    using Property = RtfSectionProperty;
    // Page size, margins and the single column are written even for a section in which nothing is
    // set, so they are part of every expected string here.
    const std::string page = R"(<w:pgSz w:w="12240" w:h="15840"/>)"
                             R"(<w:pgMar w:header="720" w:footer="720" w:left="1800" w:right="1800" w:top="1440" )"
                             R"(w:bottom="1440" w:gutter="0"/>)";
    const std::string columns = R"(<w:cols w:num="1" w:equalWidth="true"/>)";
    // A start number alone has no effect: 5 is not written without a restart, and a restart
    // without a number begins at 1. The one value of the border options yields three attributes.
    const Case cases[] = {
        {[](Property&) {}, page + columns},
        {[](Property& section) { section.PageNumberStart = 5, section.LineNumberDistance = 0; }, page + columns},
        {[](Property& section) { section.PageNumberRestart = 1, section.PageNumberFormat = NumberFormat::LowerRoman; },
         page + R"(<w:pgNumType w:fmt="lowerRoman" w:start="1"/>)" + columns},
        {[](Property& section) {
             section.ColumnCount = 2, section.LineBetweenColumns = 1;
             // A pair is the space after the column and then its width. The last column has no
             // space, and with widths given the columns are no longer marked as equal.
             section.Columns = {{720, 4000}, {{}, 5000}};
         },
         page + R"(<w:cols w:num="2" w:sep="true" w:equalWidth="false"><w:col w:w="4000" w:space="720"/>)"
                R"(<w:col w:w="5000"/></w:cols>)"},
        {[](Property& section) { section.BorderTop.Kind = RtfBorder::Single, section.BorderOptions = 33; },
         page +
             R"(<w:pgBorders w:display="firstPage" w:zOrder="front" w:offsetFrom="page"><w:top w:val="single"/>)"
             R"(</w:pgBorders>)" +
             columns},
    };
    for (const Case& test : cases) {
        // Does not use body, which ends its section with empty properties and cuts the w:sectPr
        // away.
        OOXWriter& writer = start();
        RtfSectionProperty section;
        test.set(section);
        writer.endSection(section);
        finish();
        EXPECT_EQ(part("word/document.xml"),
                  "<w:document><w:body><w:sectPr>" + test.xml + "</w:sectPr></w:body></w:document>");
    }
}

RtfListProperty list(int id) {
    RtfListProperty list;
    list.ListId = id;
    // Negative on purpose of the check: the template id is written as eight hexadecimal digits, so
    // -2 becomes FFFFFFFE.
    list.TemplateId = -2;
    RtfListLevelProperty& level = list.Levels.emplace_back();
    level.LevelIndex = 0;
    level.LevelText = "%1;";
    level.FirstIndent = -360;
    level.LeftIndent = 720;
    return list;
}

TEST_F(OOXWriterProperties, Lists) {
    document.Lists.AddItem(list(-77));
    RtfListOverrideProperty listOverride;
    listOverride.ListId = -77;
    listOverride.Index = 4;
    // The first level starts at 5 and gets a w:startOverride. The second changes nothing and must
    // leave no trace.
    listOverride.Levels = {{0, 5, {}}, {1, {}, {}}};
    document.ListOverrides.AddItem(listOverride);
    listOverride.Index = 5;
    listOverride.ListId = 1234;  // leads to no list
    document.ListOverrides.AddItem(listOverride);

    const auto item = [](Number index, bool bullet) {
        RtfParagraph item = paragraph("x");
        item.Property.edit().ListOverride = index;
        // The number as ready-made text. It may appear only when the paragraph's override leads to
        // no list.
        item.ListText = paragraph("4.\t").Items;
        if (bullet) item.OldList.edit().LevelKind = 1;
        return item;
    };
    const auto numbered = [](int number) {
        return R"(<w:p><w:pPr><w:numPr><w:ilvl w:val="0"/><w:numId w:val=")" + std::to_string(number) +
               R"("/></w:numPr></w:pPr><w:r><w:t>x</w:t></w:r></w:p>)";
    };
    // Override 4 is written as number 1. Override 5 has no list, so its text "4." and a tab are
    // put in front as a run. The two old bullets share one list, number 2, and the last paragraph
    // shows that an override beats an old bullet.
    EXPECT_EQ(body(item(4, false), item(5, false), item({}, true), item({}, true), item(4, true)),
              numbered(1) + "<w:p><w:r><w:t>4.</w:t><w:tab/></w:r><w:r><w:t>x</w:t></w:r></w:p>" + numbered(2) +
                  numbered(2) + numbered(1));
    // The bullets' list is not in the document's list table. The writer adds it behind the real
    // ones, with a single level.
    EXPECT_EQ(part("word/numbering.xml"),
              R"(<w:numbering><w:abstractNum w:abstractNumId="0"><w:multiLevelType w:val="multilevel"/>)"
              R"(<w:tmpl w:val="FFFFFFFE"/><w:lvl w:ilvl="0"><w:start w:val="1"/><w:numFmt w:val="decimal"/>)"
              R"(<w:lvlText w:val="%1;"/><w:pPr><w:ind w:left="720" w:hanging="360"/></w:pPr></w:lvl></w:abstractNum>)"
              R"(<w:abstractNum w:abstractNumId="1"><w:multiLevelType w:val="singleLevel"/><w:lvl w:ilvl="0">)"
              "<w:start w:val=\"1\"/><w:numFmt w:val=\"bullet\"/><w:lvlText w:val=\"\uF0B7\"/><w:lvlJc w:val=\"left\"/>"
              R"(<w:pPr><w:ind w:left="720" w:hanging="360"/></w:pPr></w:lvl></w:abstractNum>)"
              R"(<w:num w:numId="1"><w:abstractNumId w:val="0"/><w:lvlOverride w:ilvl="0"><w:startOverride w:val="5"/>)"
              R"(</w:lvlOverride></w:num><w:num w:numId="2"><w:abstractNumId w:val="1"/></w:num></w:numbering>)");
}

TEST_F(OOXWriterProperties, WholeDocument) {
    // The setting in the file has the opposite sense, so 0 here gives a doNotHyphenateCaps of
    // true.
    document.Property.HyphenateCaps = 0;
    document.Property.FacingPages = 1;
    document.Property.FootnoteRestart = RtfDocumentProperty::FootnotesEachSection;
    document.Property.EndnotePosition = RtfDocumentProperty::PageBottom;  // no place for endnotes
    // Only one of the two wrap settings is written: the expected text closes m:mathPr right after
    // wrapRight, with no indent of 5.
    document.MathProperty.WrapRight = 1;
    document.MathProperty.WrapIndent = 5;
    document.Information.Author = "A&B";
    document.Information.Pages = 3;
    // Called to get the package written; the returned body is of no interest here.
    body(paragraph("x"));
    const std::string settings = part("word/settings.xml");
    const std::string_view parts[] = {
        R"(<w:defaultTabStop w:val="720"/><w:doNotHyphenateCaps w:val="true"/><w:evenAndOddHeaders w:val="true"/>)",
        R"(<w:footnotePr><w:numRestart w:val="eachSect"/></w:footnotePr>)",
        R"(<w:endnotePr><w:numFmt w:val="decimal"/></w:endnotePr>)",
        R"(<m:defJc m:val="centerGroup"/><m:wrapRight m:val="1"/></m:mathPr>)"};
    for (std::string_view expected : parts)
        EXPECT_NE(settings.find(expected), std::string::npos) << expected << "\n" << settings;
    EXPECT_EQ(part("docProps/core.xml"), "<cp:coreProperties><dc:creator>A&amp;B</dc:creator></cp:coreProperties>");
    // The default namespace is still there because part removes only declarations with a prefix.
    EXPECT_EQ(part("docProps/app.xml"),
              "<Properties xmlns=\"http://schemas.openxmlformats.org/officeDocument/2006/"
              "extended-properties\"><Pages>3</Pages></Properties>");
    EXPECT_NE(part("word/fontTable.xml").find(R"(w:name="A&amp;B &quot;C&quot;")"), std::string::npos);
}

}  // namespace
}  // namespace folioport::document
