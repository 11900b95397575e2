/*
 * Checks how layers of formatting combine: Merge on single property records, then styles that
 * inherit along their BasedOn numbers, then table styles that hand out borders to cells. Styles go
 * into an RtfStyleTable through AddItem; GetStyle returns the record as it was added, while
 * GetStyleResulting returns one merged with its bases. The results are compared field by field,
 * with an unset field kept apart from one that is set to zero. Each test builds its own records,
 * so no state passes between them.
 */
#include <gtest/gtest.h>

#include "document/model/cells/CellPosition.h"
#include "document/model/tables/RtfStyleTable.h"

using namespace folioport;
using namespace folioport::document;

namespace {

// Sets just the number, the base and the id, so that a test adds the properties it is about.
// Passing {} for basedOn makes a style without a base.
RtfParagraphStyle paragraphStyle(int number, Number basedOn, std::string id = {}) {
    RtfParagraphStyle style;
    style.StyleNumber = number;
    style.BasedOn = basedOn;
    style.StyleId = std::move(id);
    return style;
}

// Takes a plain function pointer, so a lambda passed here can't capture anything. The setter has
// to run before the return, because the result points to a const style.
std::shared_ptr<const RtfTableStyle> cellBorders(void (*set)(RtfCellProperty&)) {
    auto format = std::make_shared<RtfTableStyle>();
    set(format->CellProperty);
    return format;
}

// A line that is known by its width.
RtfBorder line(int width) { return {RtfBorder::Single, width, {}, {}}; }

}  // namespace

TEST(Merge, UpperLayerWinsWhereItSaysSomething) {
    RtfCharProperty lower;
    lower.Bold = 1;
    // Upper leaves the size unset, so 24 comes through, whereas its Bold of 0 is a value and turns
    // the bold below off.
    lower.FontSize = 24;
    lower.UnderlineKind = RtfCharProperty::UnderlineDouble;
    lower.Up = 6;
    lower.Superscript = 1;
    lower.Border = {RtfBorder::Double, 20, 5, 1};
    lower.Shading = {{}, 1000, 1, 2};

    RtfCharProperty upper;
    upper.Bold = 0;
    upper.UnderlineColor = 3;
    // Down and Up exclude each other, and so do Subscript and Superscript: setting one in the
    // upper layer unsets its opposite below, which is why Up and Superscript end as nullopt.
    upper.Down = 4;
    upper.Subscript = 1;
    // A width alone is enough to make this border count as set, so the kind Double and the values
    // 5 and 1 below it go too.
    upper.Border.Width = 10;

    lower.Merge(upper);
    EXPECT_EQ(lower.Bold, 0);
    EXPECT_EQ(lower.FontSize, 24);
    EXPECT_EQ(lower.UnderlineKind, RtfCharProperty::UnderlineDouble);
    EXPECT_EQ(lower.UnderlineColor, 3);
    EXPECT_EQ(lower.Up, std::nullopt);
    EXPECT_EQ(lower.Superscript, std::nullopt);
    EXPECT_EQ(lower.Border, (RtfBorder{{}, 10, {}, {}})) << "a border is replaced as a whole";
    EXPECT_EQ(lower.Shading.Value, 1000) << "a record that sets nothing changes nothing";
}

TEST(Merge, ParagraphsAddUpTabsAndKeepTheirFrame) {
    // Writes each tab as position:kind in list order. Both fields are dereferenced, so a tab
    // without a position must not get into the list.
    const auto positions = [](const RtfParagraphProperty& property) {
        std::string text;
        for (const RtfTab& tab : property.Tabs)
            text += std::to_string(*tab.Position) + ":" + std::to_string(*tab.Kind) + " ";
        return text;
    };
    RtfParagraphProperty lower;
    lower.Alignment = RtfParagraphProperty::Centred;
    lower.KeepNext = 1;
    lower.Frame.X = 100;
    lower.Frame.HorizontalAnchor = RtfFrame::HorizontalPage;
    // Added out of order on purpose of the check below: the list must read 720 before 2000.
    lower.Tabs.Add({2000, {}, RtfTab::Left});
    lower.Tabs.Add({720, {}, RtfTab::Left});

    RtfParagraphProperty upper;
    upper.KeepNext = 0;
    // A frame merges field by field, unlike a border: X becomes 200 while the page anchor from
    // below stays.
    upper.Frame.X = 200;
    lower.Merge(upper);
    EXPECT_EQ(positions(lower), "720:1 2000:1 ");
    EXPECT_EQ(lower.Alignment, RtfParagraphProperty::Centred);
    EXPECT_EQ(lower.KeepNext, 0);
    EXPECT_EQ(lower.Frame.X, 200);
    EXPECT_EQ(lower.Frame.HorizontalAnchor, RtfFrame::HorizontalPage);

    // A clearing tab takes the place of the tab at 2000 and remains in the merged list as kind 6;
    // the entry isn't dropped.
    upper.Tabs.Add({2000, {}, RtfTab::Clear});
    upper.Tabs.Add({720, {}, RtfTab::Decimal});
    upper.Tabs.Add({9000, {}, RtfTab::Right});
    // A tab with nothing set must leave no entry behind; the expected text has three tabs, not
    // four.
    upper.Tabs.Add({});
    lower.Merge(upper);
    EXPECT_EQ(positions(lower), "720:4 2000:6 9000:2 ");
}

TEST(Merge, RowsTakeTableFieldsAndKeepTheirCells) {
    RtfRowProperty lower;
    lower.GridBefore = 2;
    lower.Width = 100;
    lower.Cells.emplace_back();
    RtfRowProperty upper;
    // Negative heights are values like others and must come through the merge with their sign.
    upper.Height = -400;
    upper.Width = 200;
    upper.BorderTop = line(4);
    // Upper has no cells, yet the one cell of lower has to survive, so the cell list is not
    // overwritten like a plain field.
    lower.Merge(upper);
    EXPECT_EQ(lower.GridBefore, 2);
    EXPECT_EQ(lower.Height, -400);
    EXPECT_EQ(lower.Width, 200);
    EXPECT_EQ(lower.BorderTop, line(4));
    EXPECT_EQ(lower.Cells.size(), 1);
}

TEST(Styles, TakeFromTheirBases) {
    RtfStyleTable styles;
    RtfParagraphStyle first = paragraphStyle(1, {});
    first.CharProperty.Bold = 1;
    first.CharProperty.FontSize = 20;
    first.ParagraphProperty.SpaceAfter = 100;
    RtfParagraphStyle second = paragraphStyle(2, 1);
    second.CharProperty.FontSize = 28;
    RtfParagraphStyle third = paragraphStyle(3, 2, "Heading");
    third.Name = "heading 1";
    third.ParagraphProperty.SpaceAfter = 0;
    // The derived styles go in before their bases, so a base can't be expected to exist yet when
    // AddItem runs.
    styles.AddItem(third);
    styles.AddItem(second);
    styles.AddItem(first);

    // The lookup goes by StyleId: "Heading" is the id of style 3, while "heading 1" is its Name
    // and finds nothing.
    EXPECT_EQ(styles.GetStyleByName("Heading")->StyleNumber, 3);
    EXPECT_EQ(styles.GetStyleByName("heading 1"), nullptr);
    // Style 1 gives bold, size 20 and a space of 100; style 2 raises the size to 28; style 3 sets
    // the space to 0. Name and number are those of style 3 itself.
    const auto* style = styles.GetStyleResulting<RtfParagraphStyle>(3);
    ASSERT_TRUE(style);
    EXPECT_EQ(style->Name, "heading 1");
    EXPECT_EQ(style->StyleNumber, 3);
    EXPECT_EQ(style->CharProperty.Bold, 1);
    EXPECT_EQ(style->CharProperty.FontSize, 28);
    EXPECT_EQ(style->ParagraphProperty.SpaceAfter, 0);
    EXPECT_EQ(styles.GetStyleResulting<RtfParagraphStyle>(3), style) << "a result is made once";
    // Merging works on a copy: the stored style still has its own base number.
    EXPECT_EQ(styles.GetStyle(3)->BasedOn, 2);

    // Null comes back for a number that belongs to another kind of style, for one that isn't in
    // the table and for no number.
    EXPECT_EQ(styles.GetStyleResulting<RtfCharStyle>(3), nullptr);
    EXPECT_EQ(styles.GetStyleResulting<RtfParagraphStyle>(9), nullptr);
    EXPECT_EQ(styles.GetStyleResulting<RtfParagraphStyle>({}), nullptr);
}

TEST(Styles, CirclesAndMissingBasesEnd) {
    RtfStyleTable styles;
    // A style that names itself as its base still has to keep its own bold.
    RtfParagraphStyle own = paragraphStyle(1, 1);
    own.CharProperty.Bold = 1;
    styles.AddItem(own);
    // Styles 2 and 3 are each other's base. Whichever is asked for, the result has the bold of 2
    // and the italic of 3.
    RtfParagraphStyle one = paragraphStyle(2, 3);
    one.CharProperty.Bold = 1;
    styles.AddItem(one);
    RtfParagraphStyle other = paragraphStyle(3, 2);
    other.CharProperty.Italic = 1;
    styles.AddItem(other);
    styles.AddItem(paragraphStyle(4, 99));
    // Makes a chain of 295 styles, each based on the next number, up to style 299, whose base 300
    // is not in the table.
    for (int number = 5; number < 300; ++number) styles.AddItem(paragraphStyle(number, number + 1));

    EXPECT_EQ(styles.GetStyleResulting<RtfParagraphStyle>(1)->CharProperty.Bold, 1);
    for (int number : {2, 3}) {
        EXPECT_EQ(styles.GetStyleResulting<RtfParagraphStyle>(number)->CharProperty.Bold, 1);
        EXPECT_EQ(styles.GetStyleResulting<RtfParagraphStyle>(number)->CharProperty.Italic, 1);
    }
    EXPECT_EQ(styles.GetStyleResulting<RtfParagraphStyle>(4)->StyleNumber, 4);
    // This asks for a result and no more; it doesn't check how many of the bases contribute to it.
    for (int number = 5; number < 300; ++number) EXPECT_TRUE(styles.GetStyleResulting<RtfParagraphStyle>(number));
}

TEST(Styles, TableStylesInheritFormatByFormat) {
    RtfStyleTable styles;
    RtfTableStyle grid;
    grid.StyleNumber = 1;
    grid.TableProperty.BorderTop = line(4);
    grid.Conditions[RtfTableStyle::FirstRow] = cellBorders([](RtfCellProperty& cell) { cell.BorderBottom = line(8); });
    RtfTableStyle derived;
    derived.StyleNumber = 2;
    derived.BasedOn = 1;
    derived.TableProperty.Indent = 10;
    derived.Conditions[RtfTableStyle::FirstRow] = cellBorders([](RtfCellProperty& cell) { cell.BorderTop = line(12); });
    styles.AddItem(derived);
    styles.AddItem(grid);

    const auto* style = styles.GetStyleResulting<RtfTableStyle>(2);
    ASSERT_TRUE(style);
    EXPECT_EQ(style->TableProperty.BorderTop, line(4));
    const RtfCellProperty& firstRow = style->Conditions[RtfTableStyle::FirstRow]->CellProperty;
    EXPECT_EQ(firstRow.BorderTop, line(12));
    EXPECT_EQ(firstRow.BorderBottom, line(8));

    CellConditionFlags flags;
    EXPECT_EQ(style->withConditions(flags).CellProperty.BorderTop, RtfBorder());
    flags.FirstRow = true;
    EXPECT_EQ(style->withConditions(flags).CellProperty.BorderTop, line(12));
}

TEST(Styles, GiveCellsTheBordersOfTheirPlace) {
    // Five rows of three cells: one header row, then bands of two rows.
    RtfTableStyle style;
    // Row 0 is the header and is left out of the count, so with bands of two the first band covers
    // rows 1 and 2.
    style.TableProperty.LookHeaderRows = 1;
    style.TableProperty.RowBandSize = 2;
    style.TableProperty.BorderLeft = style.TableProperty.BorderRight = line(1);
    style.TableProperty.BorderTop = style.TableProperty.BorderBottom = line(2);
    style.TableProperty.BorderVertical = line(3);
    style.TableProperty.BorderHorizontal = line(4);
    style.Conditions[RtfTableStyle::OddRowBand] = cellBorders([](RtfCellProperty& cell) {
        cell.BorderTop = line(11);
        cell.BorderBottom = line(12);
        cell.BorderInsideH = line(13);
    });
    style.Conditions[RtfTableStyle::TopLeftCell] =
        cellBorders([](RtfCellProperty& cell) { cell.BorderLeft = line(21); });

    // Returns the widths of the left, top, right, bottom and diagonal borders in this order, with
    // 0 for a border without a width.
    const auto borders = [&style](int column, int row, CellConditionFlags flags) {
        RtfCellProperty cell;
        // Set beforehand to show that borders the cell already had don't survive: each expected
        // text ends in 0, not 99.
        cell.BorderDiagonalUp = line(99);
        flags.ApplyTableStyle(style, cell, {column, row, 3, 5});
        std::string text;
        for (const RtfBorder* border :
             {&cell.BorderLeft, &cell.BorderTop, &cell.BorderRight, &cell.BorderBottom, &cell.BorderDiagonalUp})
            text += std::to_string(border->Width.value_or(0)) + " ";
        return text;
    };
    CellConditionFlags band;
    band.OddRowBand = true;
    CellConditionFlags corner;
    corner.TopLeftCell = true;
    // A cell in the middle gets the inner lines, 3 at its sides and 4 above and below; outer edges
    // take 1 and 2 instead, as the next two cells show.
    EXPECT_EQ(borders(1, 2, {}), "3 4 3 4 0 ");
    EXPECT_EQ(borders(0, 0, {}), "1 2 3 4 0 ");
    EXPECT_EQ(borders(2, 4, {}), "3 4 1 2 0 ");
    EXPECT_EQ(borders(1, 0, band), "3 2 3 4 0 ") << "the header row is in no band";
    EXPECT_EQ(borders(1, 1, band), "3 11 3 13 0 ");
    EXPECT_EQ(borders(1, 2, band), "3 13 3 12 0 ");
    EXPECT_EQ(borders(0, 0, corner), "21 2 3 4 0 ");
    // The flag is set here too, but row 1 isn't the corner, so the left border stays 1.
    EXPECT_EQ(borders(0, 1, corner), "1 4 3 4 0 ");
}
