#include <functional>

#include "tests/components/docxrenderer/DrawnPageTest.h"

namespace folioport::docxrenderer {
namespace {

using graphics::Point;

class TablesTest : public DrawnPageTest {
protected:
    using DrawRule = std::function<void(Point from, Point to)>;

    const DrawRule asStroke = [this](Point from, Point to) { sheet.line(from, to, 1, Sheet::blue); };
    /// In pieces with small gaps between them.
    const DrawRule asRectangles = [this](Point from, Point to) {
        const Point middle = (from + to) * 0.5;
        for (const Point end : {from, to}) {
            const graphics::Box half = graphics::Box::between(end, middle + (end - middle) * 0.004);
            sheet.rectangle(half.grown(0.5), Sheet::blue);
        }
    };

    /// Cells of 100 by 30 points, with a letter in each.
    void drawGrid(Point corner, int rows, int columns, double width = 100, double height = 30) {
        const Point end = corner + Point{columns * width, rows * height};
        for (int row = 0; row <= rows; ++row)
            asStroke({corner.x, corner.y + row * height}, {end.x, corner.y + row * height});
        for (int column = 0; column <= columns; ++column) {
            const double x = corner.x + column * width;
            asStroke({x, corner.y}, {x, end.y});
            for (int row = 0; row < rows && column < columns; ++row)
                sheet.text(x + 2, corner.y + row * height + 14, "i");
        }
    }

    /// "text rows×columns" of each cell.
    std::string cellsOf(const Table& table) const {
        std::string told;
        for (const Cell& cell : table.cells) {
            for (const std::uint32_t glyph : cell.glyphs) told += page.textOf(page.glyphs[glyph]);
            told += std::to_string(cell.rowSpan) + "x" + std::to_string(cell.columnSpan) + " ";
        }
        return told;
    }
};

TEST_F(TablesTest, AWatermarkBelongsToNoCell) {
    drawGrid({100, 100}, 3, 2);
    sheet.text(150, 160, "Draft", {.size = 48});
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(cellsOf(found.tables[0]), "i1x1 i1x1 i1x1 i1x1 i1x1 i1x1 ");
    EXPECT_EQ(found.glyphs.size(), 5);
}

TEST_F(TablesTest, AStampMayLieAcrossItsLines) {
    const auto stamp = [&] { sheet.oval({180, 120, 40, 20}, Sheet::red); };
    for (const bool isStamped : {true, false}) {
        if (!isStamped) stamp();
        drawGrid({100, 100}, 5, 3);
        if (isStamped) stamp();
        EXPECT_EQ(content().tables.size(), isStamped);
    }
}

TEST_F(TablesTest, AWordBelongsToTheCellInWhichMostOfItStands) {
    const double width = Sheet::widthOf("12345"), wideDigit = Sheet::widthOf("0", {.size = 24});
    const struct {
        const char* name;
        std::function<void()> draw;
        const char* cells;
    } cases[] = {
        {"out to the right", [&] { sheet.text(200 - 0.7 * width, 126, "12345"); }, "i123451x1 i1x1 "},
        {"out to the left", [&] { sheet.text(200 - 0.3 * width, 126, "12345"); }, "i1x1 i123451x1 "},
        {"out of the table", [&] { sheet.text(300 - 0.7 * width, 126, "12345"); }, "i1x1 i123451x1 "},
        {"far out of the table", [&] { sheet.text(300 - 0.3 * width, 126, "12345"); }, "i1x1 i123451x1 "},
        {"into the table", [&] { sheet.text(100 - 0.7 * width, 126, "12345"); }, "i1x1 i1x1 "},
        {"letter by letter",
         [&] {
             double x = 200 - 0.7 * width;
             for (const char* letter : {"1", "2", "3", "4", "5"}) x = sheet.text(x, 126, letter);
         },
         "i123451x1 i1x1 "},
        {"two words that meet at the line", [&] { sheet.text(sheet.text(200 - 0.6 * width, 126, "123"), 126, "45"); },
         "i1231x1 i451x1 "},
        {"a word that is cut off at the line",
         [&] {
             sheet.clip({100, 110, 100, 30});
             const double end = sheet.text(200 - 0.9 * width, 126, "12345");
             sheet.resetClip();
             sheet.text(end, 126, "67");
         },
         "i123451x1 i671x1 "},
        {"a gap in one run at the line",
         [&] { sheet.text(200 - Sheet::widthOf("123") - 2.5, 126, "12345", {.spacing = 1}); }, "i1231x1 i451x1 "},
        {"a line to write on", [&] { sheet.text(200 - 0.35 * width, 126, "1____"); }, "i1_1x1 i___1x1 "},
    };
    for (const auto& [name, draw, cells] : cases) {
        drawGrid({100, 100}, 1, 2);
        draw();
        const PageContent found = content();
        ASSERT_EQ(found.tables.size(), 1) << name;
        EXPECT_EQ(cellsOf(found.tables[0]), cells) << name;
    }
    drawGrid({100, 100}, 1, 3, wideDigit);
    sheet.text(100, 126, "789", {.size = 24});
    EXPECT_EQ(cellsOf(content().tables.at(0)), "i71x1 i81x1 i91x1 ");
}

TEST_F(TablesTest, StrokesAndThinRectanglesGiveTheSameTable) {
    for (const DrawRule& rule : {asStroke, asRectangles}) {
        sheet.rectangle({200, 130, 100, 30}, Sheet::red);
        sheet.rectangle({205, 132, 90, 14}, Sheet::red);
        rule({100, 100}, {400, 100});
        rule({100, 130}, {400, 130});
        rule({200, 160}, {400, 160});
        rule({100, 190}, {400, 190});
        for (const double x : {100, 200, 400}) rule({x, 100}, {x, 190});
        rule({300, 130}, {300, 190});
        sheet.text(105, 120, "a");
        sheet.text(295, 120, "bc");
        sheet.text(105, 180, "d");
        sheet.text(205, 150, "e");
        sheet.text(105, 220, "x");

        const PageContent found = content();
        ASSERT_EQ(found.tables.size(), 1);
        const Table& table = found.tables[0];
        EXPECT_EQ(cellsOf(table), "a1x1 bc1x2 d2x1 e1x1 1x1 1x1 1x1 ");
        EXPECT_NEAR(table.columnLines[2], 300, 0.1);
        EXPECT_EQ(table.cells[3].shading, (graphics::Rgba{255, 0, 0}));
        EXPECT_FALSE(table.cells[4].shading);
        EXPECT_NEAR(table.cells[3].bottom.width, 1, 0.01);
        EXPECT_EQ(table.cells[3].bottom.color, (graphics::Rgba{0, 0, 255}));
        EXPECT_EQ(found.glyphs.size(), 1);
        EXPECT_TRUE(found.illustrations.empty());
    }
}

TEST_F(TablesTest, TheEndsOfRulesCloseOpenSides) {
    asStroke({100, 130}, {300, 130});
    asStroke({200, 100}, {200, 160});
    sheet.text(105, 120, "a");
    sheet.text(205, 150, "b");
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(cellsOf(found.tables[0]), "a1x1 1x1 1x1 b1x1 ");
    EXPECT_EQ(found.tables[0].cells[0].left.width, 0);
    EXPECT_GT(found.tables[0].cells[0].right.width, 0);
}

TEST_F(TablesTest, AGridInACellIsNested) {
    drawGrid({100, 100}, 1, 2, 200, 120);
    drawGrid({320, 130}, 2, 2, 50);
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(cellsOf(found.tables[0]), "i1x1 i1x1 ");
    ASSERT_EQ(found.tables[0].cells[1].tables.size(), 1);
    EXPECT_EQ(cellsOf(found.tables[0].cells[1].tables[0]), "i1x1 i1x1 i1x1 i1x1 ");
}

TEST_F(TablesTest, AnUnderlineThatTouchesABorderPartsNoCell) {
    drawGrid({100, 100}, 1, 2);
    asStroke({101, 126}, {sheet.text(101, 124, "word"), 126});
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(found.tables[0].rowLines.size(), 2);
    EXPECT_TRUE(page.glyphs[found.tables[0].cells[0].glyphs.back()].underlined);
}

TEST_F(TablesTest, WhatIsATableAndWhatIsArt) {
    const struct {
        const char* name;
        std::function<void()> draw;
        std::size_t tables;
    } cases[] = {
        {"one column",
         [&] {
             drawGrid({100, 100}, 3, 1);
         },
         0},
        {"too many columns",
         [&] {
             drawGrid({10, 100}, 1, 64, 8);
         },
         0},
        {"text in one cell",
         [&] {
             drawGrid({100, 100}, 1, 1);
             asStroke({150, 100}, {150, 130});
         },
         0},
        {"a curve across",
         [&] {
             drawGrid({100, 100}, 3, 3);
             sheet.line({110, 180}, {350, 120});
         },
         0},
        {"a bar across",
         [&] {
             drawGrid({100, 100}, 3, 3);
             sheet.rectangle({130, 120, 20, 70}, Sheet::red);
         },
         0},
        {"an open side through a letter",
         [&] {
             drawGrid({100, 100}, 1, 2);
             sheet.stroke(graphics::Path::rectangle({100, 130, 50, 30}));
             sheet.text(250, 162, "W");
         },
         0},
        {"a border that ends above the letter that it would cut",
         [&] {
             sheet.stroke(graphics::Path::rectangle({100, 100, 200, 90}));
             sheet.stroke(graphics::Path::rectangle({200, 100, 100, 30}));
             sheet.text(205, 120, "a");
             sheet.text(195, 170, "W");
             sheet.text(105, 120, "b");
         },
         0},
        {"lines that show the layout, through the words of a text",
         [&] {
             drawGrid({100, 100}, 1, 3);
             for (const double y : {108, 118, 128}) sheet.text(102, y, "WWWWWWWWWWWWWWWWWWWWWWWW");
         },
         0},
        {"art in a cell",
         [&] {
             drawGrid({100, 100}, 3, 3);
             sheet.oval({150, 105, 20, 20});
         },
         1},
        {"a background",
         [&] {
             sheet.oval({10, 10, 500, 300}, Sheet::green);
             drawGrid({100, 100}, 3, 3);
         },
         1},
    };
    for (const auto& [name, draw, tables] : cases) {
        draw();
        const PageContent found = content();
        EXPECT_EQ(found.tables.size(), tables) << name;
        EXPECT_EQ(found.illustrations.size(), 1) << name;
    }
}

TEST_F(TablesTest, ATableNeedsFewLines) {
    const auto level = [&](double y) { asStroke({100, y}, {400, y}); };
    const auto upright = [&](double x) { asStroke({x, 100}, {x, 180}); };
    const struct {
        const char* name;
        std::function<void()> draw;
    } cases[] = {
        {"none", [] {}},
        {"between the rows",
         [&] {
             for (const double y : {100, 120, 140, 160, 180}) level(y);
         }},
        {"under the head", [&] { level(120); }},
        {"between the columns",
         [&] {
             for (const double x : {100, 250, 320, 400}) upright(x);
             level(100), level(180);
         }},
        {"between the columns and the first rows",
         [&] {
             for (const double x : {100, 250, 320, 400}) upright(x);
             for (const double y : {100, 120, 140, 180}) level(y);
         }},
        {"a frame", [&] { level(100), level(180), upright(100), upright(400); }},
        {"stripes",
         [&] {
             for (const double y : {120, 160}) sheet.rectangle({100, y, 300, 20}, Sheet::green);
         }},
    };
    for (const auto& [name, draw] : cases) {
        SCOPED_TRACE(name);
        draw();
        double y = 94;
        for (const auto& [article, count, price] : {std::tuple("Article", "Count", "Price"),
                                                    {"Tea", "2", "7.50"},
                                                    {"Coffee", "12", "108.00"},
                                                    {"Milk", "1", "0.90"}}) {
            sheet.text(104, y += 20, article);
            sheet.text(316 - Sheet::widthOf(count), y, count);
            sheet.text(396 - Sheet::widthOf(price), y, price);
        }
        const PageContent found = content();
        ASSERT_EQ(found.tables.size(), 1);
        EXPECT_EQ(cellsOf(found.tables[0]),
                  "Article1x1 Count1x1 Price1x1 Tea1x1 21x1 7.501x1 Coffee1x1 121x1 108.001x1 Milk1x1 11x1 0.901x1 ");
        EXPECT_TRUE(found.illustrations.empty());
    }
}

TEST_F(TablesTest, RowsOfATableWithoutRules) {
    using Texts = std::vector<std::vector<const char*>>;
    const struct {
        const char* name;
        std::vector<double> starts;
        std::vector<double> steps;  // down to each line
        Texts lines;
        const char* cells;
        bool hasBoldHead = false;
    } cases[] = {
        {"a heading between them",
         {100, 200, 260},
         {0, 14, 14, 24, 14, 14},
         {{"Crop", "2021", "2022"},
          {"Apples", "120", "130"},
          {"Pears", "80", "85"},
          {"Late fruit"},
          {"Quinces", "5", "6"},
          {"Medlars", "2", "3"}},
         "Crop1x1 20211x1 20221x1 Apples1x1 1201x1 1301x1 Pears1x1 801x1 851x1 Late fruit1x1 1x1 1x1 Quinces1x1 51x1 "
         "61x1 "
         "Medlars1x1 21x1 31x1 "},
        {"two headings below the empty corner of a head",
         {100, 200, 260},
         {0, 20, 20, 20, 20, 20},
         {{"", "2024", "2023"},
          {"Assets"},
          {"Fixed assets"},
          {"Land", "510", "498"},
          {"Barns", "44", "51"},
          {"Carts", "12", "10"}},
         "1x1 20241x1 20231x1 Assets1x1 1x1 1x1 Fixed assets1x1 1x1 1x1 Land1x1 5101x1 4981x1 Barns1x1 441x1 511x1 "
         "Carts1x1 121x1 101x1 "},
        {"cells of two lines that were drawn with those beside them",
         {100, 200, 320},
         {0, 24, 13, 24, 13},
         {{"Date", "Farm", "Price"},
          {"1 March", "Old Mill", "20"},
          {"", "and Garden"},
          {"9 April", "Green Hill", "35"},
          {"", "and Cherries"}},
         "Date1x1 Farm1x1 Price1x1 1 March1x1 Old Milland Garden1x1 201x1 9 April1x1 Green Hilland Cherries1x1 351x1 "},
        {"a label that covers empty columns",
         {100, 160, 240, 320},
         {0, 16, 16, 16},
         {{"Apple", "Red", "6,00", "18,00"},
          {"Pear", "Green", "5,00", "10,00"},
          {"Plum", "Blue", "4,00", "4,00"},
          {"", "To be paid by you:", "", "32,00"}},
         "Apple1x1 Red1x1 6,001x1 18,001x1 Pear1x1 Green1x1 5,001x1 10,001x1 Plum1x1 Blue1x1 4,001x1 4,001x1 1x1 "
         "To be paid by you:1x2 32,001x1 "},
        {"a head that is centred, and a list below",
         {100, 200, 300},
         {0, 26, 14, 14, 14},
         {{"", "Boys", "Girls"},
          {"A", "12 of 40", "11 of 40"},
          {"B", "10 of 40", "13 of 40"},
          {"C", "22 of 40", "21 of 40"},
          {"1.", "Home"}},
         "1x1 Boys1x1 Girls1x1 A1x1 12 of 401x1 11 of 401x1 B1x1 10 of 401x1 13 of 401x1 C1x1 22 of 401x1 21 of "
         "401x1 "},
        {"losses in parentheses",
         {100, 200, 260},
         {0, 14, 14},
         {{"Cider", "2,500", "(1,500)"}, {"Juice", "(3,120)", "(4,200)"}, {"Jam", "1,300", "500"}},
         "Cider1x1 2,5001x1 (1,500)1x1 Juice1x1 (3,120)1x1 (4,200)1x1 Jam1x1 1,3001x1 5001x1 "},
        {"numbers with the same white between them",
         {100, 140, 180, 220},
         {0, 14, 14},
         {{"7:05", "7:15", "7:25", "7:35"}, {"8:05", "8:15", "8:25", "8:35"}, {"9:05", "9:15", "9:25", "9:35"}},
         "7:051x1 7:151x1 7:251x1 7:351x1 8:051x1 8:151x1 8:251x1 8:351x1 9:051x1 9:151x1 9:251x1 9:351x1 "},
        {"a cell with wide blanks, as in a justified line",
         {100, 200, 244, 275},
         {0, 16, 16, 16},
         {{"Hens", "They lay eggs all year"},
          {"Bees", "They", "fly", "far"},
          {"Goats", "They eat all the leaves"},
          {"Dogs", "They sleep in the barn"}},
         "Hens1x1 They lay eggs all year1x1 Bees1x1 Theyflyfar1x1 Goats1x1 They eat all the leaves1x1 Dogs1x1 They "
         "sleep in the barn1x1 "},
        {"little white below a bold head",
         {100, 137},
         {0, 14, 14},
         {{"Time", "Talk"}, {"15:50", "Old apples"}, {"17:20", "Young pears"}},
         "Time1x1 Talk1x1 15:501x1 Old apples1x1 17:201x1 Young pears1x1 ",
         true},
        {"little white before cells of two lines",
         {100, 137},
         {0, 14, 14, 14},
         {{"15:50", "Old apples"}, {"17:20", "Young pears"}, {"", "and cherries"}, {"18:10", "New plums"}},
         "15:501x1 Old apples1x1 17:201x1 Young pearsand cherries1x1 18:101x1 New plums1x1 "},
        {"prices behind lines without white",
         {100, 352},
         {0, 14, 14},
         {{"A basket full of old apples from the low farm", "7.50"},
          {"A basket full of young pears from the hill farm", "8.50"},
          {"A jar of honey", "3.20"}},
         "A basket full of old apples from the low farm1x1 7.501x1 A basket full of young pears from the hill farm1x1 "
         "8.501x1 A jar of honey1x1 3.201x1 "},
        {"a bold head above them, and other lines in the same place",
         {100, 200},
         {0, 14, 14, 60, 14, 14, 14, 14},
         {{"Time", "Talk"},
          {"15:50", "Old apples"},
          {"17:20", "Young pears"},
          {"", "The barn opens at noon."},
          {"", "Leave the dog at home."},
          {"", "Bring a warm coat."},
          {"", "There is tea."},
          {"", "It is hot."}},
         "Time1x1 Talk1x1 15:501x1 Old apples1x1 17:201x1 Young pears1x1 ",
         true},
        {"a currency that was drawn apart, on a page that is read from the right",
         {400, 230, 219},
         {0, 16, 16},
         {{"שולחן", "451.55", "₪"}, {"כיסא שחור", "849.46", "₪"}, {"מנורה קטנה", "304.67", "₪"}},
         "451.55₪1x1 ןחלוש1x1 849.46₪1x1 רוחש אסיכ1x1 304.67₪1x1 הנטק הרונמ1x1 "},
        {"mailboxes, which begin with small letters",
         {100, 300},
         {0, 16, 16, 16},
         {{"Anna", "anna.hill@green-farm.org"},
          {"Bob", "bob.stone@green-farm.org"},
          {"Carl", "carl.wood@green-farm.org"},
          {"Dora", "dora.pond@green-farm.org"}},
         "Anna1x1 anna.hill@green-farm.org1x1 Bob1x1 bob.stone@green-farm.org1x1 Carl1x1 carl.wood@green-farm.org1x1 "
         "Dora1x1 dora.pond@green-farm.org1x1 "},
        {"a script without capitals",
         {100, 300},
         {0, 16, 16, 16},
         {{"高级木制办公桌", "10"},
          {"彩色激光多功能打印机和纸张", "12"},
          {"黑色皮革办公转椅", "6"},
          {"会议室专用投影仪", "2"}},
         "高级木制办公桌1x1 101x1 彩色激光多功能打印机和纸张1x1 121x1 黑色皮革办公转椅1x1 61x1 会议室专用投影仪1x1 "
         "21x1 "},
        {"a contents",
         {100, 400},
         {0, 16, 16, 16},
         {{"Planting", "5"}, {"Digging", "6"}, {"Watering", "9"}, {"Picking", "12"}},
         nullptr},
        {"equations",
         {100, 200, 400},
         {0, 20, 20},
         {{"a = b", "Speed", "(5.1)"}, {"d = e", "Time", "(5.2)"}, {"f = g", "Way", "(5.3)"}},
         nullptr},
        {"equations whose numbers have letters",
         {100, 400},
         {0, 20, 20},
         {{"Speed", "(5.1a)"}, {"Time", "(5.1b)"}, {"Way", "(5.1c)"}},
         nullptr},
        {"two lines of a letter head",
         {100, 160, 300, 360},
         {0, 14},
         {{"Bank:", "River Bank", "Phone:", "555 123"}, {"Account:", "12 34 56", "Fax:", "555 124"}},
         nullptr},
        {"items",
         {100, 120, 180},
         {0, 14, 14},
         {{"•", "V01", "Apple"}, {"•", "V73", "Pear"}, {"•", "V65", "Plum"}},
         nullptr},
        {"items of the second level, as word processors mark them",
         {100, 120},
         {0, 14, 14},
         {{"o", "Apple"}, {"o", "Pear"}, {"o", "Plum"}},
         nullptr},
        {"items whose font tells their bullets as letters",
         {100, 120},
         {0, 14, 14},
         {{"M", "Apples of the old trees"}, {"M", "Pears"}, {"M", "Plums"}},
         nullptr},
        {"items with dashes",
         {100, 300},
         {0, 14, 14},
         {{"– a ladder of wood", "new: 20"}, {"– a saw for the old trees", "new: 15"}, {"– a cart", "new: 90"}},
         nullptr},
        {"items whose marks are drawn behind their texts",
         {120, 100},
         {0, 14, 14},
         {{"Apple", "•"}, {"Pear", "•"}, {"Plum", "•"}},
         nullptr},
        {"code",
         {100, 130, 260},
         {0, 14, 14},
         {{"1", "pick(apple);", "// when it is ripe"},
          {"2", "wash(apple);", "// with cold water"},
          {"3", "eat(apple);", "/* all of it */"}},
         nullptr},
        {"the source of a table",
         {100, 130, 200, 260},
         {0, 14, 14},
         {{"1", "Apple &", "120 &", "130 \\\\"}, {"2", "Pear &", "80 &", "85 \\\\"}, {"3", "Plum &", "5 &", "6 \\\\"}},
         nullptr},
        {"commands behind the numbers of their lines",
         {100, 130, 180},
         {0, 14, 14},
         {{"1", "\\item", "Apple"}, {"2", "\\item", "Pear"}, {"3", "\\item", "Plum"}},
         nullptr},
        {"commands with what they print",
         {100, 250},
         {0, 14, 14},
         {{"\\weigh{apple}", "% 100 g"}, {"\\weigh{pear}", "% 120 g"}, {"\\weigh{plum}", "% 20 g"}},
         nullptr},
        {"commands with wide blanks",
         {100, 180, 220},
         {0, 14, 14},
         {{"\\eat{The", "red", "apple}"}, {"\\eat{The", "old", "pear}"}, {"\\eat{The", "blue", "plum}"}},
         nullptr},
        {"declarations",
         {100, 150},
         {0, 14, 14},
         {{"bool", "isRipe(Apple);"}, {"int", "count(Tree, bool);"}, {"Tree", "plant(Apple);"}},
         nullptr},
        {"options with explanations below them",
         {100, 300},
         {0, 20, 20, 20, 20},
         {{"Knife", "Default: sharp"},
          {"It cuts the old trees in the park behind the barn."},
          {"Ladder", "Default: long"},
          {"It leads up to the apples that hang high in the trees."},
          {"Basket", "Default: empty"}},
         nullptr},
        {"names in the margin, beside a text that goes on below them",
         {100, 200},
         {0, 14, 14, 14},
         {{"saw", "Cuts old trees."},
          {"cart", "Has two wheels."},
          {"ladder", "Stands behind the barn, where it stays until the apples"},
          {"are ripe and the pears hang high up in the old trees, which"}},
         nullptr},
        {"notes in the margin, drawn before the text that ends beside them",
         {300, 100},
         {0, 13, 24, 13, 24, 13},
         {{"saw", "The saw cuts old trees"},
          {"", "and their branches."},
          {"ladder", "The ladder leads up to"},
          {"", "the highest apples."},
          {"cart", "The cart has two wheels"},
          {"", "and a new handle."}},
         nullptr},
        {"headings",
         {100, 130},
         {0, 30, 30},
         {{"3.1", "Variables"}, {"3.2", "Messages"}, {"3.3", "Appearances"}},
         nullptr},
        {"clauses with long numbers",
         {100, 140},
         {0, 30, 30, 30},
         {{"3.10", "Order"}, {"3.11", "Delivery"}, {"3.12", "Payment"}, {"3.13", "Rain"}},
         nullptr},
        {"texts side by side that were drawn line by line",
         {100, 300},
         {0, 14, 14, 14},
         {{"Water all of the young trees", "Order baskets for the apples"},
          {"Call the neighbour about his", "Clean the barn"},
          {"ladder and the baskets", "Repair the gate"},
          {"Feed the hens", "Close the shed"}},
         nullptr},
        {"lists in two columns of text",
         {60, 225, 300, 465},
         {0, 14, 14, 40, 14, 14},
         {{"Soup", "4.50", "Cake", "3.20"},
          {"Bread", "1.50", "Tart", "3.80"},
          {"Salad", "5.20", "Fruit", "2.90"},
          {"We cook with our own leeks", "", "We bake with eggs and butter"},
          {"and buy fish at the harbour.", "", "that come from the next farm."},
          {"On Mondays the kitchen rests", "", "Call us to order a whole cake"}},
         nullptr},
        {"an address beside dates, drawn from top to bottom",
         {100, 300, 360},
         {0, 3, 13, 4, 12, 5},
         {{"", "Date", "2 May"}, {"Anna Hill"}, {"", "Order", "12"}, {"Mill Lane 5"}, {"", "Page", "1"}, {"Leeds"}},
         nullptr},
        {"a list beside a text",
         {100, 130, 300},
         {0, 14, 14, -28, 14, 14, 24, 14, 14, 24, 14, 14},
         {{"1.", "Apples"},
          {"2.", "Pears"},
          {"3.", "Old plums"},
          {"", "", "We pick the apples and"},
          {"", "", "the pears that grow in"},
          {"", "", "the park."},
          {"", "", "Then we wash all of the"},
          {"", "", "plums and cut them with"},
          {"", "", "a knife."},
          {"", "", "They go into the basket"},
          {"", "", "that stands in front of"},
          {"", "", "the barn."}},
         nullptr},
        {"names beside a text",
         {100, 200},
         {0, 14, 14, 40, 14, 14, 14, 14, 14, 14},
         {{"the saw", "The saw cuts old trees."},
          {"the ladder", "It stands behind the barn."},
          {"the cart", "The cart has two wheels."},
          {"", "Both are new."},
          {"", "Leave it in the yard."},
          {"", "The dog sleeps below it."},
          {"", "He is old."},
          {"", "So is the cat."},
          {"", "She is grey."},
          {"", "They like each other."}},
         nullptr},
    };
    for (const auto& [name, starts, steps, lines, cells, hasBoldHead] : cases) {
        double y = 100;
        for (std::size_t line = 0; line < lines.size(); ++line) {
            y += steps[line];
            for (std::size_t column = 0; column < lines[line].size(); ++column)
                if (*lines[line][column])
                    sheet.text(starts[column], y, lines[line][column], {.bold = hasBoldHead && line == 0});
        }
        const PageContent found = content();
        ASSERT_EQ(found.tables.size(), cells ? 1 : 0) << name;
        if (cells) EXPECT_EQ(cellsOf(found.tables[0]), cells) << name;
    }
}

TEST_F(TablesTest, TwoLinesAtTheEdgeOfAPageAreNoTable) {
    for (const auto& [top, tables] : {std::pair(30, 0), {400, 1}, {740, 0}}) {
        for (const double y : {top, top + 20}) {
            sheet.text(100, y, "Green Hill Farm");
            sheet.text(400, y, "Page 2");
        }
        sheet.line({100, top + 5.0}, {450, top + 5.0});
        EXPECT_EQ(content().tables.size(), tables) << top;
    }
}

TEST_F(TablesTest, WordsWithoutDrawnBlanksStayInTheirCellBesideCodeThatHasThem) {
    for (const auto& [y, count] : {std::pair(100, "30"), {116, "20"}, {132, "10"}}) {
        const double end = sheet.text(100, y, "Green");
        sheet.text(end + 4, y, "pears");
        sheet.text(200, y, count);
    }
    sheet.text(100, 200, "for each pear do eat it", {.family = "Courier New"});
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(cellsOf(found.tables[0]), "Greenpears1x1 301x1 Greenpears1x1 201x1 Greenpears1x1 101x1 ");
}

TEST_F(TablesTest, LinesWithSmallNumbersAreText) {
    for (const double size : {7, 11}) {
        double y = 100;
        for (const auto& [number, first, next] :
             {std::tuple("8", "cut", "the branch"), {"9", "saw", "the beam"}, {"10", "pick", "all apples"}}) {
            sheet.text(sheet.text(100, y, number, {.size = size}), y, first);
            sheet.text(200, y, next);
            y += 14;
        }
        EXPECT_EQ(content().tables.size(), size == 11) << size;
    }
}

TEST_F(TablesTest, ACellStaysWholeWhereTwoOfItsLinesHaveAWideBlank) {
    const auto drawLine = [&](double y, const std::string& before, const std::string& behind) {
        sheet.text(sheet.text(200, y, before) + 6, y, behind);
    };
    for (const double y : {100, 140, 180}) {
        sheet.text(100, y, "Saw");
        drawLine(y, "It cuts the old trees", "of");
        drawLine(y + 13, "the", "park and the beams.");
    }
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    const std::string row = "Saw1x1 It cuts the old treesofthepark and the beams.1x1 ";
    EXPECT_EQ(cellsOf(found.tables[0]), row + row + row);
}

TEST_F(TablesTest, ATableMayBeDrawnColumnByColumn) {
    using Texts = std::vector<const char*>;
    const Texts terms = {"Arch", "Barn", "Cam", "Dam"}, names = {"Ada", "Ben", "Cleo", "Dan"};
    const Texts meanings = {"what carries the road over the river", "a house for hay",
                            "a part of the wheel that lifts the hammer", "a wall in the water"};
    const Texts poem = {"the wheel turns in the river below the hill",
                        "and the miller",
                        "sleeps",
                        "below the old beam",
                        "in the golden dust",
                        "of november"};
    const struct {
        const char* name;
        Texts columns[2];
        std::vector<std::pair<double, double>> lines;  // from left to right, below each row but the last
        bool isTable;
    } cases[] = {
        {"terms and their meanings", {terms, meanings}, {}, true},
        {"a line between all rows", {terms, names}, {{100, 400}}, true},
        {"two lists, each with its lines", {terms, names}, {{100, 180}, {200, 400}}, false},
        {"the labels and values of a chart", {terms, {"12", "7", "30", "18"}}, {{90, 400}}, false},
        {"two texts on lined paper",
         {{"The wheel", "turned for", "many years.", "Then it broke"},
          {"and the barn", "burned. Two", "sisters built", "another one."}},
         {{90, 400}},
         false},
        {"two lists", {terms, names}, {}, false},
        {"two lists of short words", {terms, {"arch", "barn", "cam", "dam"}}, {}, false},
        {"two lists of small words", {{"elm", "flour", "gate", "hay"}, {"mill", "oat", poem[0], poem[1]}}, {}, false},
        {"what a dish needs beside its steps", {{"5 apples", "1 egg", "100 g flour", "2 pears"}, meanings}, {}, false},
        {"a menu beside a longer poem", {terms, poem}, {}, false},
    };
    for (const auto& [name, columns, lines, isTable] : cases) {
        for (const auto& [left, right] : lines)
            for (const double y : {105, 125, 145}) asStroke({left, y}, {right, y});
        for (const int column : {0, 1}) {
            double y = 80;
            for (const char* text : columns[column]) sheet.text(100 + column * 100, y += 20, text);
        }
        const PageContent found = content();
        ASSERT_EQ(found.tables.size(), isTable) << name;
        if (!isTable) continue;
        std::string cells;
        for (std::size_t row = 0; row < columns[0].size(); ++row)
            for (const Texts& column : columns) cells += column[row] + std::string("1x1 ");
        EXPECT_EQ(cellsOf(found.tables[0]), cells) << name;
    }
}

TEST_F(TablesTest, WideBlanksMakeNoTableOfAText) {
    using Line = std::vector<const char*>;
    const std::vector<Line> text = {{"Bees", "gather", "honey", "all"},
                                    {"summer", "when", "the", "sun", "shines"},
                                    {"and", "flowers", "open.", "They"},
                                    {"sleep", "until", "spring", "wakes"},
                                    {"them", "up."}};
    const std::vector<std::vector<double>> starts = {
        {100, 132, 187, 237}, {100, 156, 189, 210, 241}, {100, 133, 187, 227}, {100, 133, 177, 214}, {100, 131}};
    for (std::size_t line = 0; line < text.size(); ++line)
        for (std::size_t word = 0; word < text[line].size(); ++word)
            sheet.text(starts[line][word], 100 + line * 14, text[line][word]);
    EXPECT_TRUE(content().tables.empty()) << "ragged";

    for (const double width : {173, 183}) {
        for (std::size_t line = 0; line < text.size(); ++line) {
            double room = line + 1 < text.size() ? width : 70;
            for (const char* word : text[line]) room -= Sheet::widthOf(word);
            double x = 100;
            for (const char* word : text[line])
                x = sheet.text(x, 100 + line * 14, word) + room / double(text[line].size() - 1);
        }
        EXPECT_TRUE(content().tables.empty()) << width;
    }
}

TEST_F(TablesTest, TheCellsOfARowMayBeCentred) {
    for (const double y : {100, 140, 180}) {
        sheet.text(100, y, "1 May");
        sheet.text(160, y - 7, "Paid by card");
        sheet.text(160, y + 7, "to the baker", {.size = 9});
        sheet.text(300, y, "3.20");
    }
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    const std::string row = "1 May1x1 Paid by cardto the baker1x1 3.201x1 ";
    EXPECT_EQ(cellsOf(found.tables[0]), row + row + row);
}

TEST_F(TablesTest, RowsWithLinesBetweenThemMayStandFarApart) {
    for (const double top : {0, 200}) {
        for (const auto& [y, article, price] :
             {std::tuple(top + 100, "Article", "Price"), {top + 140, "Tea", "7.50"}, {top + 180, "Milk", "0.90"}}) {
            sheet.text(100, y, article);
            sheet.text(300, y, price);
            const bool isHead = y == top + 100;
            if (top > 0 || isHead) asStroke({90, y + 24}, {350, y + 24});
        }
    }
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 2);
    for (const Table& table : found.tables)
        EXPECT_EQ(cellsOf(table), "Article1x1 Price1x1 Tea1x1 7.501x1 Milk1x1 0.901x1 ");
    EXPECT_NEAR(found.tables.back().box().bottom(), 404, 1);
}

TEST_F(TablesTest, MostCellsBelowAFullHeadMayBeEmpty) {
    const std::vector<std::vector<const char*>> lines = {
        {"Room", "Bath", "View", "Bike", "Dog"}, {"Oak", "x"}, {"Elm", "", "x"}, {"Ash", "", "", "x"}, {"Fir", "x"}};
    for (std::size_t row = 0; row < lines.size(); ++row)
        for (std::size_t column = 0; column < lines[row].size(); ++column)
            if (*lines[row][column]) sheet.text(100 + 50 * column, 100 + 16 * row, lines[row][column]);
    asStroke({100, 104}, {330, 104});
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(found.tables[0].cells.size(), 25);
}

TEST_F(TablesTest, ALargerHeadingPartsTwoTables) {
    double y = 100;
    for (const auto& [heading, name] : {std::tuple("Power", "Voltage"), {"Size", "Height"}}) {
        sheet.text(100, y += 20, heading, {.size = 14});
        for (const char* value : {"230", "45", "7"}) {
            sheet.text(100, y += 16, name);
            sheet.text(200, y, value);
        }
    }
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 2);
    EXPECT_EQ(cellsOf(found.tables[1]), "Height1x1 2301x1 Height1x1 451x1 Height1x1 71x1 ");
}

TEST_F(TablesTest, ALargerHeadingIsNoLineOfTheFirstCell) {
    sheet.text(100, 100, "Tools", {.size = 14});
    for (const double y : {122, 152, 182}) {
        sheet.text(100, y, "A saw");
        sheet.text(100, y + 13, "for trees");
        sheet.text(200, y, "12.50");
    }
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    const std::string row = "A sawfor trees1x1 12.501x1 ";
    EXPECT_EQ(cellsOf(found.tables[0]), row + row + row);
}

TEST_F(TablesTest, TheCellsOfATableAreNoTextBesideTheNextOne) {
    for (const double y : {100, 144, 188}) {
        sheet.text(100, y, "9:30");
        double line = y - 13;
        for (const char* text : {"The old saw", "cuts the trees", "in the park"}) sheet.text(200, line += 13, text);
    }
    for (const double y : {300, 314, 328}) {
        sheet.text(100, y, "15:40");
        sheet.text(200, y, "Tea");
    }
    EXPECT_EQ(content().tables.size(), 2);
}

TEST_F(TablesTest, TheLegendBesideAChartIsNone) {
    for (const bool hasSigns : {false, true}) {
        double y = 100;
        for (const auto& [first, last] : {std::pair("Apples", "Pears"), {"Plums", "Figs"}, {"Quinces", "Medlars"}}) {
            for (const auto& [x, name] : {std::pair(300, first), {400, last}}) {
                if (hasSigns) sheet.rectangle({x - 9.0, y - 7, 6, 6}, Sheet::red);
                sheet.text(x, y, name);
            }
            y += 14;
        }
        for (const double line : {100, 114, 128}) sheet.text(60, line, "Old trees");
        EXPECT_EQ(content().tablesBesideText.size(), !hasSigns);
    }
}

TEST_F(TablesTest, IndexesBelongToTheirWords) {
    double y = 100;
    for (const auto& [name, sign, index, value] :
         {std::tuple("Supply", "V", "CC", "3.3"), {"Current", "I", "CC", "1.2"}, {"Output", "V", "OL", "0.4"}}) {
        sheet.text(100, y += 16, name);
        sheet.text(sheet.text(200, y, sign), y + 3, index, {.size = 7});
        sheet.text(300, y, value);
    }
    const PageContent found = content();
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(cellsOf(found.tables[0]), "Supply1x1 VCC1x1 3.31x1 Current1x1 ICC1x1 1.21x1 Output1x1 VOL1x1 0.41x1 ");
}

TEST_F(TablesTest, ATurnedPageKeepsItsTable) {
    for (const double x : {100, 130}) sheet.line({x, 100}, {x, 300});
    for (const double y : {100, 200, 300}) sheet.line({100, y}, {130, y});
    sheet.text(120, 290, "a", {.angle = 270});
    sheet.text(120, 190, "b", {.angle = 270});
    const PageContent found = content();
    EXPECT_NEAR(page.width, 800, 0.01);
    ASSERT_EQ(found.tables.size(), 1);
    EXPECT_EQ(cellsOf(found.tables[0]), "a1x1 b1x1 ");
    EXPECT_EQ(found.tables[0].columnLines.size(), 3);
}

}  // namespace
}  // namespace folioport::docxrenderer
