#include "platform/text/NumberFormat.h"
#include "tests/document/docxwriter/WriterTest.h"
#include "tests/outputOf.h"

namespace folioport::document {
namespace {

class OOXWriterStyles : public WriterTest {
protected:
    static RtfParagraphStyle style(int number, std::string name, Number basedOn = {}) {
        RtfParagraphStyle result;
        result.StyleNumber = number;
        result.Name = std::move(name);
        result.BasedOn = basedOn;
        return result;
    }

    /// A paragraph that is formatted as its style says, and no more.
    RtfParagraph styled(int number, const char* text) {
        const auto* resulting = document.Styles.GetStyleResulting<RtfParagraphStyle>(number);
        RtfParagraph result = paragraph(run(text, resulting->CharProperty));
        result.CharProperty = resulting->CharProperty;
        result.Property = resulting->ParagraphProperty;
        result.Property.edit().Style = number;
        return result;
    }

    void addHeading(int level) {
        RtfParagraphStyle heading = style(level, "heading " + std::to_string(level), level - 1);
        heading.ParagraphProperty.OutlineLevel = level - 1;
        heading.CharProperty.Bold = 1;
        heading.CharProperty.FontSize = 40 - 4 * level;
        document.Styles.AddItem(heading);
    }

    std::string markdown() const {
        return outputOf("cd '" + pivot().string() +
                        "' && python3 -m zipfile -c ../packed.docx * && pandoc -t markdown ../packed.docx");
    }

    static void expectIn(const std::string& text, std::string_view piece) {
        EXPECT_NE(text.find(piece), std::string::npos) << piece << "\nis not in\n" << text;
    }
};

TEST_F(OOXWriterStyles, HeadingsListsAndColoursMayComeLate) {
    OOXWriter& writer = start();
    for (const char* text : {"one", "two"}) writer.item(paragraph(text));
    for (int level : {1, 2}) {
        addHeading(level);
        writer.item(styled(level, "Title"));
    }
    document.Lists.AddItem(
        {.ListId = 5, .Levels = {{.LevelIndex = 0, .Format = NumberFormat::Decimal, .Start = 3, .LevelText = "%1."}}});
    document.ListOverrides.AddItem({.ListId = 5, .Index = 1});
    RtfParagraph item = paragraph(run("item", {.Color = document.Colors.AddItem({255, 0, 0})}));
    item.Property.edit().ListOverride = 1;
    writer.item(std::move(item));
    finish();

    EXPECT_EQ(markdown(), "one\n\ntwo\n\n# Title\n\n## Title\n\n3.  item\n");
    expectIn(part("word/document.xml"), R"(<w:p><w:pPr><w:pStyle w:val="heading 2"/></w:pPr><w:r><w:t>Title</w:t>)");
    expectIn(part("word/document.xml"), R"(<w:color w:val="ff0000"/>)");
    expectIn(
        part("word/styles.xml"),
        R"(<w:name w:val="heading 2"/><w:basedOn w:val="heading 1"/>)"
        R"(<w:pPr><w:outlineLvl w:val="1"/></w:pPr><w:rPr><w:sz w:val="32"/><w:szCs w:val="32"/></w:rPr></w:style>)");
}

TEST_F(OOXWriterStyles, WhatARecordLacksIsSwitchedOff) {
    RtfParagraphStyle loud = style(1, "Loud");
    const Number red = document.Colors.AddItem({255, 0, 0});
    loud.ParagraphProperty = {.KeepNext = 1,
                              .OutlineLevel = 0,
                              .Alignment = RtfParagraphProperty::Centred,
                              .StartIndent = 720,
                              .SpaceBefore = 100,
                              .Shading = {.BackColor = red},
                              .BorderTop = {.Width = 20}};
    loud.CharProperty = {
        .Bold = 1, .Down = 4, .Font = document.Fonts.AddItem("Arial"), .FontSize = 40, .Superscript = 1, .Color = red};
    document.Styles.AddItem(loud);

    // One record in two styles.
    const Shared<RtfCharProperty> italic = RtfCharProperty{.Italic = 1};
    RtfParagraph quiet = paragraph(RtfChar{"a", italic});
    quiet.Property.edit().Style = 1;
    quiet.CharProperty = loud.CharProperty;
    EXPECT_EQ(
        body(std::move(quiet), paragraph(RtfChar{"b", italic})),
        R"(<w:p><w:pPr><w:pStyle w:val="Loud"/><w:keepNext w:val="false"/><w:pBdr><w:top w:val="nil"/></w:pBdr>)"
        R"(<w:shd w:val="clear" w:fill="auto"/><w:spacing w:before="0" w:after="0" w:line="240" w:lineRule="auto"/>)"
        R"(<w:ind w:left="0" w:right="0"/><w:jc w:val="left"/><w:outlineLvl w:val="9"/></w:pPr><w:r><w:rPr>)"
        R"(<w:rFonts w:ascii="Times New Roman" w:eastAsia="Times New Roman" w:hAnsi="Times New Roman" )"
        R"(w:cs="Times New Roman"/><w:b w:val="false"/><w:bCs w:val="false"/><w:i w:val="true"/><w:iCs w:val="true"/><w:color w:val="auto"/>)"
        R"(<w:position w:val="0"/><w:sz w:val="24"/><w:szCs w:val="24"/><w:vertAlign w:val="baseline"/></w:rPr><w:t>a</w:t></w:r></w:p>)"
        R"(<w:p><w:r><w:rPr><w:i w:val="true"/><w:iCs w:val="true"/></w:rPr><w:t>b</w:t></w:r></w:p>)");
}

TEST_F(OOXWriterStyles, TheUsualStyleAndCharacterStyles) {
    RtfParagraphStyle normal = style(usualStyleNumber, "Standard");
    normal.CharProperty.FontSize = 22;
    document.Styles.AddItem(normal);
    addHeading(1);
    RtfCharStyle strong = style(2, "Strong");
    strong.CharProperty.Bold = 1;
    document.Styles.AddItem(strong);

    const RtfCharProperty stressed{.Bold = 1, .CharStyle = 2, .FontSize = 22};
    RtfParagraph text = styled(usualStyleNumber, "a");
    add(text, run("b", stressed));
    RtfParagraph heading = styled(1, "");
    add(heading, run("c", stressed));
    EXPECT_EQ(
        body(std::move(text), std::move(heading)),
        R"(<w:p><w:r><w:t>a</w:t></w:r><w:r><w:rPr><w:rStyle w:val="Strong"/></w:rPr><w:t>b</w:t></w:r></w:p>)"
        R"(<w:p><w:pPr><w:pStyle w:val="heading 1"/></w:pPr><w:r><w:rPr><w:sz w:val="22"/><w:szCs w:val="22"/></w:rPr><w:t>c</w:t></w:r></w:p>)")
        << "two bold styles would undo each other";
    expectIn(part("word/styles.xml"), R"(<w:rPr><w:sz w:val="22"/><w:szCs w:val="22"/></w:rPr></w:style>)");
    expectIn(part("word/styles.xml"), R"(<w:name w:val="heading 1"/><w:basedOn w:val="a"/>)");
}

TEST_F(OOXWriterStyles, OddStylesMakeASoundPart) {
    for (const RtfParagraphStyle& odd :
         {style(1, "A<", 2), style(2, "a<", 1), style(3, "", 99), style(4, "Normal"), style(4, "twice")})
        document.Styles.AddItem(odd);
    RtfTableStyle grid;
    static_cast<RtfParagraphStyle&>(grid) = style(5, "Grid");
    grid.Priority = 9;
    grid.Primary = 1;
    auto firstRow = std::make_shared<RtfTableStyle>();
    firstRow->CharProperty.Bold = 1;
    grid.Conditions[RtfTableStyle::FirstRow] = firstRow;
    document.Styles.AddItem(grid);
    body(styled(1, "x"), styled(2, "x"), styled(3, "x"), styled(4, "x"));

    const std::string styles = part("word/styles.xml");
    expectIn(styles, R"(<w:name w:val="A&lt;"/><w:pPr>)");
    expectIn(styles, R"(<w:name w:val="a&lt; 2"/><w:basedOn w:val="A&lt;"/>)");
    expectIn(styles, R"(<w:name w:val="Normal 4"/>)");
    expectIn(
        styles,
        R"(<w:tblStylePr w:type="firstRow"><w:rPr><w:b w:val="true"/><w:bCs w:val="true"/></w:rPr></w:tblStylePr></w:style>)");
    EXPECT_EQ(styles.find("twice"), std::string::npos);
}

TEST_F(OOXWriterStyles, ParagraphsInAResultKeepTheirStyles) {
    addHeading(1);
    body(paragraph(field("INCLUDETEXT x", story(paragraph("a"), styled(1, "Title"), paragraph("b")))));
    expectIn(part("word/document.xml"),
             R"(<w:pStyle w:val="heading 1"/></w:pPr><w:r><w:t>Title</w:t></w:r></w:p><w:p><w:r><w:t>b)");
}

}  // namespace
}  // namespace folioport::document
