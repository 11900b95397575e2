/*
 * Checks the parts of the model that turn content into numbers and text: clamped numbers, shared
 * records, table grids, runs of text, writing direction, number formats, shapes, pictures and math
 * names. The helpers at the top build rows from cell edges and print a calculated grid as one
 * line, so a whole table fits into one expectation. Records held in Shared are changed through
 * edit(), which also makes them forget texts written earlier. Apart from one picture file in the
 * temporary directory, all the data is made in memory.
 */
#include <fstream>

#include <gtest/gtest.h>
#include <unistd.h>

#include "document/model/RtfDocument.h"
#include "document/model/formatNumber.h"
#include "document/model/text/TextDirections.h"
#include "document/model/text/plainText.h"
#include "document/model/textFunctions.h"

using namespace folioport;
using namespace folioport::document;

namespace {

// A row whose cells end at these edges; 0 leaves an edge out.
RtfTableRow row(std::initializer_list<int> edges, Number leftEdge = 0) {
    RtfTableRow row;
    row.Property.edit().LeftEdge = leftEdge;
    // An edge of 0 still adds a cell but leaves its RightEdge unset, so the grid has to work out
    // where it ends.
    for (int edge : edges) {
        RtfTableCell& cell = row.Cells.emplace_back();
        if (edge != 0) cell.Property.edit().RightEdge = edge;
    }
    return row;
}

// "2000 2000 | 1 2": the grid, then the spans of each row.
std::string grid(std::vector<RtfTableRow> rows) {
    RtfTable table;
    table.Rows = std::move(rows);
    // The 9000 is the width of the text; it matters when a row gives no edge to measure by.
    table.CalculateGrid(9000);
    std::string text;
    for (std::int32_t width : table.Grid) text += std::to_string(width) + " ";
    for (const RtfTableRow& row : table.Rows) {
        text += "|";
        // Columns skipped before or after the cells stand in parentheses, and are left out when
        // the row has none.
        if (row.Property->GridBefore.has_value()) text += " (" + std::to_string(*row.Property->GridBefore) + ")";
        // Dereferenced without a check, so CalculateGrid must have given each cell a span.
        for (const RtfTableCell& cell : row.Cells) text += " " + std::to_string(*cell.Property->GridSpan);
        if (row.Property->GridAfter.has_value()) text += " (" + std::to_string(*row.Property->GridAfter) + ")";
    }
    return text;
}

// Moves the rows in one by one; an initializer list would have to copy them.
template <class... Rows>
std::vector<RtfTableRow> rows(Rows... row) {
    std::vector<RtfTableRow> result;
    (result.push_back(std::move(row)), ...);
    return result;
}

}  // namespace

TEST(Number, IsClampedAndNeverBecomesUnset) {
    // The smallest value a set Number holds is INT32_MIN + 1. Anything lower, INT32_MIN included,
    // is raised to it, so that clamping can't produce the unset state.
    EXPECT_EQ(*Number(INT64_MIN), INT32_MIN + 1);
    EXPECT_EQ(*Number(INT32_MIN), INT32_MIN + 1);
    EXPECT_EQ(*Number(UINT64_MAX), INT32_MAX);
    // The value read is wider than 32 bits, so the sum of two maxima doesn't overflow.
    EXPECT_EQ(*Number(INT32_MAX) + *Number(INT32_MAX), 2LL * INT32_MAX);
    // Unset and 0 are different values, though neither the unset Number counts as on nor does it
    // rank beside real numbers: it sorts below them all.
    EXPECT_NE(Number(), Number(0));
    EXPECT_FALSE(Number().isOn());
    EXPECT_LT(Number(), Number(INT32_MIN));
}

TEST(Shared, RemembersTextsUntilTheRecordChanges) {
    int made = 0;
    // The number after # counts the calls, so an expected text shows whether it was made anew or
    // remembered.
    const auto make = [&made](const RtfCharProperty& property) {
        return std::to_string(property.Bold.value_or(-1)) + "#" + std::to_string(++made);
    };
    Shared<RtfCharProperty> first;
    first.edit().Bold = 1;
    // The copy shares the record together with its remembered text, so second gives "1#1" without
    // another call of make.
    const Shared<RtfCharProperty> second = first;
    EXPECT_EQ(first.written(make), "1#1");
    EXPECT_EQ(second.written(make), "1#1");
    // Editing separates first from second: first needs a new text, the second one made, and second
    // must not notice.
    first.edit().Bold = 0;
    EXPECT_EQ(first.written(make), "0#2");
    // The value is what it was at the start, so both compare equal again, but the edit has dropped
    // the text and a third one is made. Second still has its first.
    first.edit().Bold = 1;
    EXPECT_EQ(first, second);
    EXPECT_EQ(first.written(make), "1#3");
    EXPECT_EQ(second.written(make), "1#1");
    EXPECT_EQ(Shared<RtfCharProperty>(), Shared<RtfCharProperty>(RtfCharProperty()));
}

TEST(Table, GridIsMadeFromCellEdges) {
    // The edges of all rows together make the columns: 2000, 4000 and 6000. In the second row the
    // last cell runs from 2000 to 6000 and so spans two.
    EXPECT_EQ(grid(rows(row({2000, 4000, 6000}), row({2000, 6000}))), "2000 2000 2000 | 1 1 1| 1 2");
    // Widths count from the left edge of the row: 892 + 108 = 1000.
    EXPECT_EQ(grid(rows(row({892, 1892}, -108))), "1000 1000 | 1 1");
    // The edge 1000 lies before 2000, so it is moved to 2001. That leaves a column of 1, and 999
    // up to 3000.
    EXPECT_EQ(grid(rows(row({2000, 1000, 3000}))), "2000 1 999 | 1 1 1") << "edges rise";
    EXPECT_EQ(grid(rows(row({2000, 0}))), "2000 2000 | 1 1") << "as wide as its neighbour";
    // Two cells without an edge share the room before the next known one, 3000 / 3 for each.
    EXPECT_EQ(grid(rows(row({0, 0, 3000}))), "1000 1000 1000 | 1 1 1");
    EXPECT_EQ(grid(rows(row({0, 0, 0}))), "3000 3000 3000 | 1 1 1") << "the text width";
    // The first edge is raised to 1, just past the left edge 0, and the second column takes the
    // rest: 2147483647 - 1.
    EXPECT_EQ(grid(rows(row({INT32_MIN, INT32_MAX}))), "1 2147483646 | 1 1");
    EXPECT_EQ(grid({}), "");
    EXPECT_EQ(grid(rows(row({}))), "|");

    RtfTableRow indented = row({2000});
    // The 1000 before the cell fills the first column. The cell's own edge 2000 counts from there,
    // so it ends at 3000, and the 500 after it reaches 3500.
    indented.Property.edit().WidthBefore = 1000;
    indented.Property.edit().WidthBeforeUnit = TableUnit::Twips;
    indented.Property.edit().WidthAfter = 500;
    indented.Property.edit().WidthAfterUnit = TableUnit::Twips;
    EXPECT_EQ(grid(rows(row({1000, 3000, 3500}), std::move(indented))), "1000 2000 500 | 1 1 1| (1) 1 (1)");

    RtfTable table;
    table.Rows = rows(row({2000}));
    table.Rows[0].Cells[0].Property.edit().Width = 2500;
    // In this unit 2500 is 50 percent. CalculateGrid must not replace it with a width taken from
    // the grid.
    table.Rows[0].Cells[0].Property.edit().WidthUnit = TableUnit::FiftiethsOfPercent;
    table.CalculateGrid(9000);
    EXPECT_EQ(table.Rows[0].Cells[0].Property->Width, 2500) << "a width in percent stays";
}

TEST(Text, EqualRunsJoin) {
    Shared<RtfCharProperty> bold;
    bold.edit().Bold = 1;
    // A record of its own with the same content: runs join when their formats are equal, not just
    // when they share one record.
    Shared<RtfCharProperty> alsoBold;
    alsoBold.edit().Bold = 1;
    RtfParagraph paragraph;
    paragraph.AddItem(RtfChar{"a", bold});
    paragraph.AddItem(RtfChar{"b", alsoBold});
    // The bookmark keeps "c" away from "ab" although both are bold; "d" differs in format. That
    // makes four items.
    paragraph.AddItem(RtfBookmarkStart{"mark"});
    paragraph.AddItem(RtfChar{"c", bold});
    paragraph.AddItem(RtfChar{"d", {}});
    ASSERT_EQ(paragraph.Items.size(), 4);
    EXPECT_EQ(std::get<RtfChar>(paragraph.Items[0]).Text, "ab");
}

TEST(Text, IsPlainWithoutItsMarkup) {
    TextItemContainer story;
    EXPECT_FALSE(hasContent(story));
    RtfParagraph paragraph;
    paragraph.AddItem(RtfBookmarkStart{"mark"});
    paragraph.AddItem(RtfChar{"", {}});
    // A field whose result is one empty paragraph is still nothing to see, like the bookmark and
    // the empty text before it.
    auto field = std::make_unique<RtfField>();
    field->Result.emplace_back(RtfParagraph());
    paragraph.AddItem(std::move(field));
    story.emplace_back(std::move(paragraph));
    EXPECT_FALSE(hasContent(story)) << "nothing in it can be seen";

    field = std::make_unique<RtfField>();
    RtfParagraph code;
    // The instruction is not part of the plain text; of this field just its result "7" appears.
    code.AddItem(RtfChar{"PAGE", {}});
    field->Instruction.emplace_back(std::move(code));
    RtfParagraph result;
    result.AddItem(RtfChar{"7", {}});
    field->Result.emplace_back(std::move(result));
    RtfParagraph second;
    second.AddItem(RtfChar{"page", {}});
    second.AddItem(RtfCharSpecial{RtfCharSpecial::FixedSpace, {}, {}});
    second.AddItem(std::move(field));
    auto equation = std::make_unique<RtfMath>();
    equation->SetName("m:r");
    equation->Elements.emplace_back(RtfChar{"x", {}});
    second.AddItem(std::move(equation));
    story.emplace_back(std::move(second));
    EXPECT_TRUE(hasContent(story));
    // The story's first paragraph is empty, so the text begins with the line break between the
    // two. The fixed space becomes U+00A0.
    EXPECT_EQ(plainText(story), "\npage\u00A07x");
}

// A paragraph from right to left begins with "<", and its parts of that direction stand in square brackets.
TEST(Text, LinesRunAsTheirLettersAndTheTextAround) {
    // A line without letters, like the date or the empty one, takes the direction of the text
    // around it. Latin letters alone keep "Windows 10!" from left to right even there. When both
    // kinds occur, a line that begins with Hebrew runs from right to left in either text, and one
    // that begins with Latin does so when the text around it does.
    const struct {
        const char* line;
        bool isTextRightToLeft;
        const char* expected;
    } cases[] = {
        {"Windows 10!", false, "Windows 10!"},
        {"שלום Windows 10!", false, "<[שלום ]Windows 10[!]"},
        {"Windows 10: שלום 3%, a", false, "Windows 10: [שלום 3%], a"},
        {"Windows 10: שלום 3%", true, "<Windows 10[: שלום 3%]"},
        {"Windows 10!", true, "Windows 10!"},
        {"1.2.2024", true, "<[1.2.2024]"},
        {"1.2.2024", false, "1.2.2024"},
        {"ﻡ 𞤀 𝄞", false, "<[ﻡ 𞤀 ]𝄞"},
        {"— „Ж“ × 王, Ք", true, "— „Ж“ × 王, Ք"},
        {"", true, "<"},
    };
    for (const auto& [line, isTextRightToLeft, expected] : cases) {
        const TextDirections directions = TextDirections::ofLine(line, isTextRightToLeft);
        std::string text = directions.isRightToLeft() ? "<" : "";
        // The parts come in the order of the line, not in that of display, and together give the
        // whole line, so the marks are all that is added.
        directions.split(line, 0, [&](std::string_view part, bool isRightToLeft) {
            text.append(isRightToLeft ? "[" : "").append(part).append(isRightToLeft ? "]" : "");
        });
        EXPECT_EQ(text, expected);
    }
}

TEST(Text, FunctionsReadWhatFilesSay) {
    // Spaces in front are skipped and reading stops at the first character that is no digit.
    EXPECT_EQ(StringToInt(" 42px"), 42);
    EXPECT_EQ(StringToInt("+7"), 7);
    EXPECT_EQ(StringToInt("-FF", 16), -255);
    EXPECT_EQ(StringToInt("12", 8), 10);
    // Too large a number is held at INT32_MAX and doesn't wrap around.
    EXPECT_EQ(StringToInt("99999999999999999999"), INT32_MAX);
    // Text without a digit gives no value instead of 0, and a second sign counts as no digit.
    for (const char* text : {"", "px", "+-1", "-"}) EXPECT_EQ(StringToInt(text, 16), std::nullopt) << text;
    // Red is in the lowest byte here, so FF0000 gives 255 and a lone F, which is blue, gives 15 *
    // 65536.
    EXPECT_EQ(ParseHexColor(" #FF0000"), 255);
    EXPECT_EQ(ParseHexColor("0x00ff00"), 65280);
    EXPECT_EQ(ParseHexColor("F"), 15 * 65536);
}

TEST(Text, NumbersHaveManyForms) {
    struct Case {
        std::int64_t number;
        NumberFormat format;
        const char* text;
    };
    // Where a format can't show a number, plain digits take over: 21 in a circle, 61 in a cycle of
    // sixty, 100 in Hindi words, or -3 as a letter. The same holds for 2000000000, which would
    // take some 77 million letters. Letters repeat after 26, so 28 is "bb".
    const Case cases[] = {
        {12, NumberFormat::Decimal, "12"},
        {1994, NumberFormat::UpperRoman, "MCMXCIV"},
        {4, NumberFormat::LowerRoman, "iv"},
        {28, NumberFormat::LowerLetter, "bb"},
        {26, NumberFormat::UpperLetter, "Z"},
        {7, NumberFormat::DecimalZero, "07"},
        {112, NumberFormat::Ordinal, "112th"},
        {22, NumberFormat::Ordinal, "22nd"},
        {5, NumberFormat::Chicago, "**"},
        {21, NumberFormat::DecimalEnclosedCircle, "21"},
        {25, NumberFormat::JapaneseCounting, "二十五"},
        {110, NumberFormat::JapaneseCounting, "百十"},
        {12, NumberFormat::ChineseCounting, "十二"},
        {110, NumberFormat::ChineseCounting, "一百一十"},
        {1005, NumberFormat::ChineseCounting, "一千〇五"},
        {1005, NumberFormat::ChineseLegalSimplified, "壹仟零伍"},
        {110, NumberFormat::JapaneseLegal, "壱百壱拾"},
        {125, NumberFormat::KoreanCounting, "백이십오"},
        {21, NumberFormat::KoreanLegal, "스물하나"},
        {61, NumberFormat::KoreanLegal, "예순하나"},
        {61, NumberFormat::IdeographZodiacTraditional, "61"},
        {13, NumberFormat::IdeographZodiacTraditional, "丙子"},
        {3, NumberFormat::Hebrew1, "ג"},
        {116, NumberFormat::Hebrew1, "קטז"},
        {21, NumberFormat::ThaiCounting, "ยี่สิบเอ็ด"},
        {25, NumberFormat::VietnameseCounting, "hai mươi lăm"},
        {99, NumberFormat::HindiCounting, "निन्यानबे"},
        {100, NumberFormat::HindiCounting, "100"},
        {21, NumberFormat::CardinalText, "Twenty-One"},
        {2040, NumberFormat::CardinalText, "Two Thousand Forty"},
        {21, NumberFormat::OrdinalText, "Twenty-First"},
        {30, NumberFormat::OrdinalText, "Thirtieth"},
        {112, NumberFormat::OrdinalText, "One Hundred Twelfth"},
        {255, NumberFormat::Hex, "FF"},
        {-3, NumberFormat::LowerLetter, "-3"},
        {0, NumberFormat::Ordinal, "0th"},
        {0, NumberFormat::DecimalZero, "00"},
        {2000000000, NumberFormat::LowerLetter, "2000000000"},
        {2000000000, NumberFormat::UpperRoman, "2000000000"},
        {3, NumberFormat::Bullet, ""},
    };
    for (const Case& test : cases) EXPECT_EQ(formatNumber(test.number, test.format), test.text);
    // With no format given, the number is written in plain digits.
    EXPECT_EQ(formatNumber(3, {}), "3");
}

TEST(Shapes, TurnTheirBoxes) {
    struct Case {
        int degrees;
        bool turned;
    };
    // From 45 up to but not including 135 degrees a shape counts as lying on its side, and
    // likewise at -90; 135 and 320 leave the box alone.
    for (const auto& [degrees, turned] :
         {Case{90, true}, {-90, true}, {45, true}, {134, true}, {135, false}, {0, false}, {180, false}, {320, false}}) {
        // Made anew for each angle, since the call writes its result into these variables. The box
        // is 200 by 100 around (100, 50); turned, it is 100 by 200 around the same centre, so left
        // is 100 - 50 and top is 50 - 100.
        Number left = 0, top = 0, right = 200, bottom = 100;
        RtfShape::ExchangeRotatedRect(degrees, left, top, right, bottom);
        EXPECT_EQ(left, turned ? 50 : 0) << degrees;
        EXPECT_EQ(top, turned ? -50 : 0) << degrees;
        EXPECT_EQ(right, turned ? 150 : 200) << degrees;
        EXPECT_EQ(bottom, turned ? 150 : 100) << degrees;
    }
    RtfShape shape;
    EXPECT_EQ(shape.getShapeType(), RtfShape::Rectangle);
    shape.Picture = std::make_unique<RtfPicture>();
    EXPECT_EQ(shape.getShapeType(), RtfShape::PictureFrame);
    // Text goes before the picture, which the shape still has.
    shape.Text.emplace_back(RtfParagraph());
    EXPECT_EQ(shape.getShapeType(), RtfShape::TextBox);
    // Even a type that was set gives way to the text when it is FreeForm, whereas Oval below
    // stands.
    shape.ShapeType = RtfShape::FreeForm;
    EXPECT_EQ(shape.getShapeType(), RtfShape::TextBox);
    shape.ShapeType = RtfShape::Oval;
    EXPECT_EQ(shape.getShapeType(), RtfShape::Oval);
}

TEST(Pictures, TakeTheirTemporaryFilesWithThem) {
    // The process id keeps test runs that go on at the same time from sharing one file.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("picture" + std::to_string(getpid()));
    // The stream is a temporary and closes at the end of the statement, so the bytes are in the
    // file before the next line reads it.
    std::ofstream(path) << "\xFF\xD8\xFF";
    EXPECT_EQ(RtfPicture::GetPictureType(path), RtfPicture::Jpeg);
    {
        RtfPicture kept;
        // Without the second argument the DataFile leaves the file on disk when it goes.
        kept.File = DataFile(path);
    }
    EXPECT_TRUE(std::filesystem::exists(path));
    {
        RtfPicture first;
        // With true, the file is deleted along with its DataFile.
        first.File = DataFile(path, true);
        // The move hands over the duty to delete: first is left empty, and the file goes when
        // second does, at the end of the block.
        RtfPicture second = std::move(first);
        EXPECT_TRUE(first.File.empty());
        EXPECT_TRUE(std::filesystem::exists(path));
    }
    EXPECT_FALSE(std::filesystem::exists(path));
    // A file that doesn't exist gives None and no exception.
    EXPECT_EQ(RtfPicture::GetPictureType(path), RtfPicture::None);

    using namespace std::string_view_literals;
    EXPECT_EQ(RtfPicture::GetPictureType("\x89PNG\r\n"sv), RtfPicture::None) << "too short";
    EXPECT_EQ(RtfPicture::GetPictureType("GIF89a"sv), RtfPicture::Gif);
    // The sv suffix keeps the zero bytes; as a plain C string this text would end after the
    // asterisk.
    EXPECT_EQ(RtfPicture::GetPictureType("II*\0\x08\0\0\0"sv), RtfPicture::Tiff);
    EXPECT_EQ(RtfPicture::GetPictureType("\xD7\xCD\xC6\x9A\0\0"sv), RtfPicture::PlaceableWmf);
    EXPECT_EQ(RtfPicture::GetPictureType("\1\0\x09\0\0\3"sv), RtfPicture::Wmf);
    EXPECT_EQ(RtfPicture::GetPictureType("\1\0\0\0\x58\0\0\0"sv), RtfPicture::Emf);
    EXPECT_EQ(RtfPicture::GetPictureType("BM\0\0\0\0\0\0\0\0\0\0\0\0\x28\0"sv), RtfPicture::Bmp);
}

TEST(Math, NamesCorrespond) {
    RtfMath math;
    // Names in RTF have an "m" in front, which is dropped: "moMath" is stored as "oMath".
    EXPECT_TRUE(math.SetRtfName("moMath"));
    EXPECT_EQ(math.Name, "oMath");
    EXPECT_TRUE(math.SetName("m:sSubSup"));
    EXPECT_EQ(math.Name, "sSubSup");
    // The prefix is needed and case counts, so neither "sSup" nor "MSSUP" is accepted.
    for (const char* word : {"mbrk", "MSSUP", "sSup", ""}) EXPECT_FALSE(math.SetRtfName(word)) << word;
    for (const char* name : {"m:brk", "sSup", "m:", "m:t"}) EXPECT_FALSE(math.SetName(name)) << name;
    // Failed calls leave the name as the last successful one set it.
    EXPECT_EQ(math.Name, "sSubSup");
}
