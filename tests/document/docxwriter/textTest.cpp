#include "platform/object/Failure.h"
#include "tests/document/docxwriter/WriterTest.h"

namespace folioport::document {
namespace {

using OOXWriterText = WriterTest;

std::string p(const std::string& text) { return "<w:p><w:r><w:t>" + text + "</w:t></w:r></w:p>"; }

RtfParagraph breakWith(Number clear) { return paragraph(RtfCharSpecial{RtfCharSpecial::LineBreak, clear, {}}); }

TEST_F(OOXWriterText, WritesTextSafely) {
    EXPECT_EQ(body(paragraph("a\tb\x0B&<c>\xEF\xBF\xBF"), paragraph(RtfCharSpecial{RtfCharSpecial::OptionalHyphen})),
              "<w:p><w:r><w:t>a</w:t><w:tab/><w:t>b&amp;&lt;c&gt;</w:t></w:r></w:p>"
              "<w:p><w:r><w:softHyphen/></w:r></w:p>");
    EXPECT_EQ(body(breakWith({}), breakWith(3)),
              "<w:p><w:r><w:br/></w:r></w:p><w:p><w:r><w:br w:type=\"textWrapping\" w:clear=\"all\"/></w:r></w:p>");
    EXPECT_EQ(body(paragraph(RtfCharSpecial{RtfCharSpecial::PageNumber})),
              "<w:p><w:fldSimple w:instr=\"PAGE\"><w:r><w:t/></w:r></w:fldSimple></w:p>");
}

TEST_F(OOXWriterText, PutsSectionPropertiesIntoTheLastParagraph) {
    const auto section = [](int width) {
        RtfSectionProperty property;
        property.PageWidth = width;
        return property;
    };
    OOXWriter& writer = start();
    writer.item(paragraph("one"));
    writer.item(paragraph("two"));
    writer.endSection(section(1000));
    writer.endSection(section(2000));  // an empty section
    RtfTable table;
    table.Rows.push_back(row({"cell"}));
    writer.item(std::move(table));
    writer.endSection(section(3000));
    writer.item(paragraph("three"));
    writer.endSection(section(4000));
    finish();

    std::string order;
    const std::string text = part("word/document.xml");
    for (std::size_t at = 0; at < text.size(); ++at) {
        const std::string_view rest = std::string_view(text).substr(at);
        if (rest.starts_with("<w:p>")) order += "p(";
        if (rest.starts_with("</w:p>")) order += ")";
        if (rest.starts_with("<w:tbl>")) order += "tbl[";
        if (rest.starts_with("</w:tbl>")) order += "]";
        if (rest.starts_with("<w:pgSz ")) order += rest.substr(13, 1);
    }
    EXPECT_EQ(order, "p()p(1)p(2)tbl[p()]p(3)p()4");
}

TEST_F(OOXWriterText, WritesPropertiesInEachParagraphThatAFieldMakes) {
    RtfParagraph first = paragraph("A");
    first.Property.edit().Alignment = RtfParagraphProperty::Centred;
    RtfParagraph whole = paragraph("x", field(" TOC ", story(std::move(first), paragraph("B"), paragraph())), "y");
    whole.Property.edit().KeepNext = 1;
    EXPECT_EQ(body(std::move(whole)),
              "<w:p><w:pPr><w:jc w:val=\"center\"/></w:pPr><w:r><w:t>x</w:t></w:r>"
              "<w:r><w:fldChar w:fldCharType=\"begin\"/></w:r><w:r><w:instrText>TOC</w:instrText></w:r>"
              "<w:r><w:fldChar w:fldCharType=\"separate\"/></w:r><w:r><w:t>A</w:t></w:r></w:p>" +
                  p("B") +
                  "<w:p><w:pPr><w:keepNext w:val=\"true\"/></w:pPr><w:r><w:fldChar w:fldCharType=\"end\"/></w:r>"
                  "<w:r><w:t>y</w:t></w:r></w:p>");

    // The outer field must not be a simple one, since the inner one ends a paragraph.
    const std::string nested =
        body(paragraph(field("IF", story(paragraph(field("TOC", story(paragraph("A"), paragraph("B"))))))));
    EXPECT_EQ(nested.find("fldSimple"), std::string::npos) << nested;

    RtfTable table;
    table.Rows.push_back(row({"cell"}));
    const std::string withTable = body(paragraph(field("INCLUDETEXT", story(paragraph("A"), std::move(table)))));
    EXPECT_LT(withTable.find("</w:p><w:tbl>"), withTable.find("</w:tbl><w:p>")) << withTable;
}

TEST_F(OOXWriterText, WritesLinks) {
    struct Case {
        std::string instruction;
        std::string link;
        std::string target;
    };
    const Case cases[] = {
        {R"(HYPERLINK "http://x/?a=1&b=2" \o "tip")", R"( r:id="rId2" w:tooltip="tip")", "http://x/?a=1&amp;b=2"},
        {R"( hyperlink http://x/ )", R"( r:id="rId2")", "http://x/"},
        {R"(HYPERLINK "C:\\a b\\c.doc" \l "m1" \t "_top")", R"( r:id="rId2" w:anchor="m1" w:tgtFrame="_top")",
         R"(C:\a%20b\c.doc)"},
        {R"(HYPERLINK \l "m1")", R"( w:anchor="m1")", ""},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(body(paragraph(field(test.instruction, story(paragraph("t"))))),
                  "<w:p><w:hyperlink" + test.link + "><w:r><w:t>t</w:t></w:r></w:hyperlink></w:p>");
        const std::string relationships = part("word/_rels/document.xml.rels");
        const std::string target = "Target=\"" + test.target + "\" TargetMode=\"External\"";
        EXPECT_EQ(relationships.find(target) != std::string::npos, !test.target.empty()) << relationships;
    }
    EXPECT_EQ(body(paragraph(field("HYPERLINK", story(paragraph("t"))))), p("t"));
    EXPECT_EQ(body(paragraph(field("", story(paragraph("t"))))), p("t"));
    EXPECT_EQ(body(paragraph(field("REF MYHYPERLINK", story(paragraph("t"))))),
              "<w:p><w:fldSimple w:instr=\"REF MYHYPERLINK\"><w:r><w:t>t</w:t></w:r></w:fldSimple></w:p>");
    // Repeated in each paragraph, but never empty.
    EXPECT_EQ(body(paragraph(field(R"(HYPERLINK \l "m")", story(paragraph("A"), paragraph("B"), paragraph())), "y")),
              R"(<w:p><w:hyperlink w:anchor="m"><w:r><w:t>A</w:t></w:r></w:hyperlink></w:p>)"
              R"(<w:p><w:hyperlink w:anchor="m"><w:r><w:t>B</w:t></w:r></w:hyperlink></w:p>)" +
                  p("y"));
}

TEST_F(OOXWriterText, KeepsNumbersOfBookmarksUnique) {
    EXPECT_EQ(body(paragraph(RtfBookmarkStart{"abc", 1, 3}, RtfBookmarkStart{"d"}, "x", RtfBookmarkEnd{"abc"},
                             RtfBookmarkStart{"ABC"}, RtfBookmarkEnd{"ABC"}, RtfBookmarkEnd{"d"})),
              R"(<w:p><w:bookmarkStart w:id="1" w:colFirst="1" w:colLast="3" w:name="abc"/>)"
              R"(<w:bookmarkStart w:id="2" w:name="d"/><w:r><w:t>x</w:t></w:r><w:bookmarkEnd w:id="1"/>)"
              R"(<w:bookmarkEnd w:id="2"/></w:p>)");
}

std::unique_ptr<RtfFootnote> note(TextItemContainer content, bool endnote = false) {
    auto note = std::make_unique<RtfFootnote>();
    note->Endnote = endnote;
    note->Content = std::move(content);
    return note;
}

TEST_F(OOXWriterText, WritesNotesBehindTheSeparators) {
    document.FootnoteSeparator = story(paragraph("line"));
    EXPECT_EQ(body(paragraph("a", note(story(paragraph("one", field("HYPERLINK x", story(paragraph("l")))))), note({}),
                             note(story(paragraph("end", note(story(paragraph("inner"))))), true))),
              R"(<w:p><w:r><w:t>a</w:t></w:r><w:r><w:footnoteReference w:id="2"/></w:r>)"
              R"(<w:r><w:footnoteReference w:id="3"/></w:r><w:r><w:endnoteReference w:id="2"/></w:r></w:p>)");
    EXPECT_EQ(
        part("word/footnotes.xml"),
        R"(<w:footnotes><w:footnote w:type="separator" w:id="0"><w:p><w:r><w:t>line</w:t></w:r></w:p></w:footnote>)"
        R"(<w:footnote w:type="continuationSeparator" w:id="1"><w:p><w:r><w:continuationSeparator/></w:r></w:p>)"
        R"(</w:footnote><w:footnote w:id="2"><w:p><w:r><w:t>one</w:t></w:r><w:hyperlink r:id="rId3"><w:r><w:t>l</w:t></w:r>)"
        R"(</w:hyperlink></w:p></w:footnote><w:footnote w:id="3"><w:p/></w:footnote></w:footnotes>)");
    EXPECT_EQ(part("word/endnotes.xml"),
              R"(<w:endnotes><w:endnote w:type="separator" w:id="0"><w:p><w:r><w:separator/></w:r></w:p></w:endnote>)"
              R"(<w:endnote w:type="continuationSeparator" w:id="1"><w:p><w:r><w:continuationSeparator/></w:r></w:p>)"
              R"(</w:endnote><w:endnote w:id="2"><w:p><w:r><w:t>end</w:t></w:r><w:r><w:t> inner</w:t></w:r></w:p>)"
              R"(</w:endnote></w:endnotes>)");
    EXPECT_TRUE(hasPart("word/_rels/footnotes.xml.rels"));
}

TEST_F(OOXWriterText, WritesASharedHeaderOnce) {
    RtfSectionProperty section;
    section.DefaultHeader = std::make_shared<const TextItemContainer>(story(paragraph("head")));
    section.EvenHeader = section.DefaultHeader;
    section.DefaultFooter = std::make_shared<const TextItemContainer>();
    OOXWriter& writer = start();
    writer.item(paragraph("a"));
    writer.endSection(section);
    section.DefaultFooter = nullptr;
    writer.item(paragraph("b"));
    writer.endSection(section);
    finish();
    const std::string text = part("word/document.xml");
    std::size_t count = 0;
    for (std::size_t at = 0; (at = text.find("<w:headerReference", at)) != std::string::npos; ++at) ++count;
    EXPECT_EQ(count, 4u);
    EXPECT_EQ(part("word/header1.xml"), "<w:hdr>" + p("head") + "</w:hdr>");
    EXPECT_EQ(part("word/footer1.xml"), "<w:ftr><w:p/></w:ftr>");
    EXPECT_FALSE(hasPart("word/header2.xml"));
}

TEST_F(OOXWriterText, MendsTables) {
    RtfTable inner;
    inner.Rows.push_back(row({"in"}));
    RtfTable table;
    table.Rows.push_back(row({"a", "b", "", "c"}));
    table.Rows.emplace_back();
    table.Grid = {100, 100, 100, 100};
    std::vector<RtfTableCell>& cells = table.Rows[0].Cells;
    for (RtfTableCell& cell : cells) {
        cell.Property.edit().Width = 100;
        cell.Property.edit().WidthUnit = TableUnit::Twips;
    }
    cells[1].Property.edit().Merged = cells[2].Property.edit().Merged = 1;
    cells[3].Items = story(std::move(inner));
    RtfTable empty;
    empty.Rows.resize(2);
    const std::string text = body(std::move(table), std::move(empty));
    EXPECT_NE(text.find("<w:tr><w:tc><w:tcPr><w:tcW w:w=\"300\" w:type=\"dxa\"/><w:gridSpan w:val=\"3\"/></w:tcPr>" +
                        p("a") + p("b") + "</w:tc><w:tc>"),
              std::string::npos)
        << text;
    EXPECT_TRUE(text.ends_with("</w:tbl><w:p/></w:tc></w:tr></w:tbl>")) << text;
}

TEST_F(OOXWriterText, JoinsThePartsOfALongTable) {
    RtfTable whole, first, second;
    whole.Grid = first.Grid = second.Grid = {100};
    for (RtfTable* part : {&whole, &first}) part->Rows.push_back(row({"a"}));
    for (RtfTable* part : {&whole, &second}) part->Rows.push_back(row({"b"}));
    first.GoesOn = true;
    second.RowsBefore = 1;
    EXPECT_EQ(body(std::move(first), std::move(second), paragraph("c")), body(std::move(whole), paragraph("c")));
}

TEST_F(OOXWriterText, NamesThePartThatCannotBeWritten) {
    OOXWriter& writer = start();
    std::filesystem::create_directory(pivot() / "word/settings.xml");
    writer.endSection({});
    try {
        finish();
        ADD_FAILURE() << "no failure";
    } catch (const Failure& failure) {
        EXPECT_EQ(failure.code(), errorFileAccess);
        EXPECT_NE(failure.text().find("settings.xml"), std::string::npos) << failure.text();
    }
    EXPECT_THROW(OOXWriter(document, pivot() / "missing"), Failure);
}

}  // namespace
}  // namespace folioport::document
