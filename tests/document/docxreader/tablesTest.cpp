#include "components/rtf/words/fields.h"
#include "tests/document/docxreader/ReaderTest.h"

namespace folioport::document {

namespace {

const std::string empty = "<w:p/>";

std::string cell(const std::string& properties = {}, const std::string& content = empty) {
    return "<w:tc><w:tcPr>" + properties + "</w:tcPr>" + content + "</w:tc>";
}
std::string row(const std::string& cells, const std::string& properties = {}) {
    return "<w:tr><w:trPr>" + properties + "</w:trPr>" + cells + "</w:tr>";
}
std::string span(const std::string& count) { return "<w:gridSpan w:val='" + count + "'/>"; }

std::string edges(const RtfTableRow& row) {
    std::string result;
    for (const auto& cell : row.Property->Cells) result += std::to_string(*cell->RightEdge) + " ";
    return result;
}

}  // namespace

TEST_F(ReaderTest, CellEdgesRise) {
    const std::string grid =
        "<w:tblGrid><w:gridCol w:w='2000'/><w:gridCol w:w='3000'/><w:gridCol w:w='4000'/></w:tblGrid>";
    read("<w:tbl><w:tblPr><w:tblInd w:w='108' w:type='dxa'/></w:tblPr>" + grid + row(cell(span("2")) + cell()) +
         row(cell(span("2")), "<w:gridBefore w:val='1'/>") + row(cell(span("0")) + cell(span("99")) + cell()) +
         row("") + row(cell(), "<w:del/>") + "</w:tbl>");
    ASSERT_EQ(table().Rows.size(), 3u);
    EXPECT_EQ(edges(table().Rows[0]), "5000 9000 ");
    EXPECT_EQ(table().Rows[0].Property->LeftEdge, 0);
    EXPECT_EQ(edges(table().Rows[1]), "9000 ");
    EXPECT_EQ(table().Rows[1].Property->LeftEdge, 2000);
    EXPECT_TRUE(edges(table().Rows[2]).starts_with("2000 9000 ")) << edges(table().Rows[2]);
    EXPECT_GT(table().Rows[2].Property->Cells[2]->RightEdge, 9000);

    // Without a grid the cells say their width, else they share that of the section's text.
    read(
        "<w:p><w:pPr><w:sectPr/></w:pPr></w:p><w:tbl><w:tblPr><w:tblCellMar><w:left w:w='0' "
        "w:type='dxa'/></w:tblCellMar></w:tblPr>"
        "<w:tblGrid><w:gridCol/><w:gridCol w:w='500'/></w:tblGrid>" +
        row(cell("<w:tcW w:w='700' w:type='dxa'/>") + cell()) + row(cell() + cell()) +
        "</w:tbl><w:sectPr><w:pgSz w:w='5000'/><w:pgMar w:left='500' w:right='500'/></w:sectPr>");
    EXPECT_EQ(edges(table(1).Rows[0]), "700 1200 ");
    EXPECT_EQ(edges(table(1).Rows[1]), "2000 2500 ");

    // Headers are read before the page is known, and no width may leave the range of numbers.
    const std::string wild = "<w:gridCol w:w='2147483647'/>";
    add("word/header1.xml", "header", "w:hdr", "<w:tbl>" + row(cell()) + "</w:tbl>");
    read("<w:tbl><w:tblGrid>" + wild + wild + wild + "</w:tblGrid>" + row(cell() + cell() + cell()) +
         "</w:tbl><w:sectPr><w:headerReference w:type='default' r:id='rId1'/><w:pgSz w:w='5000'/><w:pgMar w:left='500' "
         "w:right='500'/></w:sectPr>");
    EXPECT_EQ(edges(table().Rows[0]), "31572 63252 94932 ");
    EXPECT_EQ(edges(std::get<RtfTable>(sections[0].property.DefaultHeader->at(0)).Rows[0]), "3892 ");
}

TEST_F(ReaderTest, LongTablesOfTheBodyComeInParts) {
    const std::string format =
        "<w:tblPr><w:tblLook w:val='0460'/><w:tblBorders><w:top w:val='single' w:sz='4'/></w:tblBorders>";
    const std::string grid = "</w:tblPr><w:tblGrid><w:gridCol w:w='900'/><w:gridCol w:w='800'/></w:tblGrid>";
    std::string rows;
    for (int i = 0; i < 4000; ++i)
        rows += row(cell(i % 7 == 0 ? "<w:vMerge w:val='restart'/>" : "<w:vMerge/>") + cell()) + row("");
    const struct {
        std::string begin, end;
        bool isDivided;
    } cases[] = {
        {format + grid, "", true},
        {format + "<w:tblpPr w:tblpY='9'/>" + grid, "", false},
        {format + grid, row(cell() + cell() + cell()), false},
        {format + "</w:tblPr>", "", true},  // all rows are alike
        {format + "</w:tblPr>", row(cell("<w:tcW w:w='700'/>") + cell()), false},
        {format + "</w:tblPr>" + row(cell("<w:tcW w:w='700'/>") + cell()), "", false},
    };
    add("word/header1.xml", "header", "w:hdr", "");
    for (const auto& [begin, end, isDivided] : cases) {
        const std::string content = "<w:tbl>" + begin + rows + end + "</w:tbl>";
        addPart("word/header1.xml", "w:hdr", content);  // there it is whole
        read(content + "<w:sectPr><w:headerReference w:type='default' r:id='rId1'/></w:sectPr>");
        const auto& whole = std::get<RtfTable>(sections[0].property.DefaultHeader->at(0));
        std::int64_t rowCount = 0;
        for (const TextItem& item : sections[0].items) {
            const auto& part = std::get<RtfTable>(item);
            EXPECT_EQ(part.RowsBefore, rowCount);
            EXPECT_EQ(part.Grid, whole.Grid);
            EXPECT_EQ(part.Property, whole.Property);
            ASSERT_FALSE(part.Rows.empty());
            EXPECT_FALSE(part.Rows[0].Cells[0].Property->VMerged.isOn());
            for (const RtfTableRow& row : part.Rows) EXPECT_EQ(row.Property, whole.Rows.at(rowCount++).Property);
            EXPECT_EQ(part.GoesOn, rowCount < std::ssize(whole.Rows));
        }
        EXPECT_EQ(rowCount, std::ssize(whole.Rows));
        EXPECT_EQ(sections[0].items.size() > 1, isDivided) << begin << end;
    }
}

TEST_F(ReaderTest, ConditionalFormatsFollowThePlaceInTheTable) {
    const auto part = [](const std::string& type, const std::string& content) {
        return "<w:tblStylePr w:type='" + type + "'>" + content + "</w:tblStylePr>";
    };
    add("word/styles.xml", "styles", "w:styles",
        "<w:style w:type='table' w:styleId='T'>" +
            part("firstRow",
                 "<w:rPr><w:b/></w:rPr><w:tcPr><w:tcBorders><w:bottom w:val='double' "
                 "w:sz='8'/></w:tcBorders></w:tcPr>") +
            part("band2Horz", "<w:rPr><w:i/></w:rPr>") + part("lastCol", "<w:rPr><w:strike/></w:rPr>") + "</w:style>");
    const std::string cells =
        cell({}, "<w:p><w:r><w:t>x</w:t></w:r></w:p>") + cell({}, "<w:p><w:r><w:t>x</w:t></w:r></w:p>");
    const auto look = [](const std::string& value) {
        return "<w:tbl><w:tblPr><w:tblStyle w:val='T'/><w:tblLook w:val='" + value + "'/></w:tblPr>";
    };
    const auto formats = [&] {
        std::string result;
        for (const RtfTableRow& row : table().Rows) {
            for (const RtfTableCell& cell : row.Cells) {
                const auto& run = *itemsOf<RtfChar>(std::get<RtfParagraph>(cell.Items[0])).at(0)->Property;
                result += run.Bold.isOn() ? "b" : "";
                result += run.Italic.isOn() ? "i" : "";
                result += run.Strike.isOn() ? "s" : "";
                result += "|";
            }
        }
        return result;
    };
    read(look("0120") + row(cells) + row(cells) + row(cells) + "</w:tbl>");
    EXPECT_EQ(formats(), "b|bs||s|i|is|");
    EXPECT_EQ(table().Rows[0].Cells[0].Property->BorderBottom.Kind, RtfBorder::Double);
    EXPECT_FALSE(table().Rows[1].Cells[0].Property->BorderBottom.isSet());
    read(look("0600") + row(cells) + row(cells) + "</w:tbl>");
    EXPECT_EQ(formats(), "||||");
    read(look("0600") + row(cells, "<w:cnfStyle w:val='100000000000'/>") + "</w:tbl>");
    EXPECT_EQ(formats(), "b|b|");
}

TEST_F(ReaderTest, TableProperties) {
    read(
        "<w:tbl><w:tblPr><w:tblOverlap w:val='never'/><w:jc w:val='end'/><w:bidiVisual/><w:tblW w:w='50%' "
        "w:type='pct'/>"
        "<w:tblCellMar><w:start w:w='200' w:type='dxa'/></w:tblCellMar></w:tblPr>" +
        row(cell("<w:vMerge w:val='restart'/><w:vAlign w:val='center'/><w:tcBorders><w:end "
                 "w:val='single'/></w:tcBorders>"),
            "<w:tblHeader w:val='0'/><w:trHeight w:val='400' w:hRule='exact'/>") +
        row(cell("<w:vMerge/>"), "<w:tblHeader/>") + "</w:tbl>");
    const RtfTableProperty& property = *table().Property;
    EXPECT_EQ(property.NoOverlap, 1);
    EXPECT_EQ(property.RowAlignment, RtfTableProperty::Right);
    EXPECT_EQ(property.RightToLeft, 1);
    EXPECT_EQ(property.Width, 2500);
    EXPECT_EQ(property.MarginLeft, 200);
    const RtfTableRow& first = table().Rows[0];
    EXPECT_EQ(first.Property->Header, 0);
    EXPECT_EQ(first.Property->Height, -400);
    EXPECT_EQ(first.Cells[0].Property->VMergeFirst, 1);
    EXPECT_EQ(first.Cells[0].Property->VerticalAlign, RtfCellProperty::Centre);
    EXPECT_EQ(first.Cells[0].Property->BorderRight.Kind, RtfBorder::Single);
    EXPECT_EQ(table().Rows[1].Cells[0].Property->VMerged, 1);
    EXPECT_EQ(table().Rows[1].Property->Header, 1);
}

TEST_F(ReaderTest, FloatingTables) {
    const auto positionOf = [&](const std::string& attributes) {
        read("<w:tbl><w:tblPr><w:tblpPr " + attributes + "/></w:tblPr>" + row(cell()) + "</w:tbl>");
        std::string words;
        rtf::appendWords(words, *table().Property);
        return words;
    };
    EXPECT_PRED_FORMAT2(testing::IsSubstring,
                        "\\tdfrmtxtLeft1\\tdfrmtxtRight2\\tdfrmtxtTop3\\tdfrmtxtBottom4\\tphpg\\tposx-5\\tposxo"
                        "\\tpvmrg\\tposy6\\tposyb",
                        positionOf("w:leftFromText='1' w:rightFromText='2' w:topFromText='3' w:bottomFromText='4' "
                                   "w:horzAnchor='page' w:tblpX='-5' w:tblpXSpec='outside' w:vertAnchor='margin' "
                                   "w:tblpY='6' w:tblpYSpec='bottom'"));
    EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "\\tposy", positionOf("w:tblpYSpec='inline'"));
}

TEST_F(ReaderTest, ParagraphsOfCellsKnowTheirTable) {
    const std::string inner = "<w:tbl>" + row(cell()) + "</w:tbl>";
    const std::string box = "<w:p><w:r><w:pict><v:shape><v:textbox><w:txbxContent>" + inner +
                            "</w:txbxContent></v:textbox></v:shape></w:pict></w:r></w:p>";
    read("<w:tbl><w:tblPr><w:tblpPr w:vertAnchor='page' w:tblpY='100'/></w:tblPr><w:sdt><w:sdtContent>" +
         row("<w:sdt><w:sdtContent>" + cell({}, box + empty + inner) + "</w:sdtContent></w:sdt><w:tc/>") +
         "</w:sdtContent></w:sdt></w:tbl>");
    const TextItemContainer& items = table().Rows.at(0).Cells.at(0).Items;
    const auto depth = [](const TextItem& item) { return std::get<RtfParagraph>(item).Property->TableDepth; };
    const auto firstCell = [](const TextItem& item) -> const TextItemContainer& {
        return std::get<RtfTable>(item).Rows.at(0).Cells.at(0).Items;
    };
    ASSERT_EQ(items.size(), 4u);  // the last one ends the cell
    const auto shapes = itemsOf<std::unique_ptr<RtfShape>>(std::get<RtfParagraph>(items[0]));
    EXPECT_EQ(depth(firstCell((*shapes.at(0))->Text.at(0)).at(0)), 1);
    EXPECT_EQ(depth(items[1]), 1);
    EXPECT_EQ(depth(firstCell(items[2]).at(0)), 2);
    EXPECT_EQ(depth(table().Rows[0].Cells.at(1).Items.at(0)), 1);
    // Only the paragraphs of the floating table itself stand where it does.
    EXPECT_EQ(std::get<RtfParagraph>(items[1]).Property->Frame.Y, 100);
    EXPECT_FALSE(std::get<RtfParagraph>(firstCell(items[2]).at(0)).Property->Frame.isSet());
}

}  // namespace folioport::document
