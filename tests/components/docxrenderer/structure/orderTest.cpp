#include <functional>

#include "tests/components/docxrenderer/structure/StructureTest.h"

namespace folioport::docxrenderer {
namespace {

class ReadingOrder : public StructureTest {
protected:
    /// Row by row; the base lines of each column lie a little lower than those before.
    void columns(const Texts& names, double top, double width) {
        for (int row = 0; row < 4; ++row) {
            double x = left;
            for (const std::string& name : names) {
                const double y = top + row * pitch + (x - left) / 50;
                justified(y, filled(row == 0 ? name : "on", row == 3 ? "end" : "on", width), x, x + width);
                x += width + 12;
            }
        }
    }

    /// A paragraph; the next one below it begins at the place that comes back.
    double paragraph(double x, double y, const std::string& name, double width, int lines) {
        for (int line = 0; line < lines; ++line, y += pitch)
            justified(y, filled(line == 0 ? name : "on", line + 1 == lines ? "end" : "on", width), x, x + width);
        return y + pitch;
    }

    /// Where a word processor puts the first base line of each paragraph of one column, in points.
    std::vector<double> baseLines() {
        std::vector<double> places;
        double y = number("//w:pgMar/@w:top");
        for (const pugi::xpath_node& found : document().select_nodes("//w:p[not(.//w:framePr)]/w:pPr/w:spacing")) {
            const auto twips = [&](const char* name) { return found.node().attribute(name).as_double(); };
            y += twips("w:before");
            places.push_back((y + 0.8 * twips("w:line")) / 20);
            y += twips("w:line") + twips("w:after");
        }
        return places;
    }
};

TEST_F(ReadingOrder, GoesThroughColumnsBetweenATitleAndAClosingLine) {
    begin();
    sheet.text(left, 150, "Title");
    columns({"Left", "Right"}, 200, 222);
    sheet.text(left, 300, "Closing line");
    EXPECT_EQ(paragraphs(), (Texts{"Title", "Left end", "Right end", "Closing line"}));
    EXPECT_EQ(all("//w:sectPr/w:type/@w:val"), (Texts{"nextPage", "continuous", "continuous"}));
    EXPECT_EQ(ask("count((//w:sectPr)[2]/w:cols/w:col)"), "2");
    EXPECT_EQ(ask("count(//w:br[@w:type = 'column'])"), "1");
    EXPECT_GT(number("//w:p[1]//w:spacing/@w:after"), 30 * 20);
    EXPECT_EQ(ask("count(//w:framePr)"), "0");
}

TEST_F(ReadingOrder, FollowsTheDrawingWhereColumnsAreShortOrOfDifferentHeight) {
    constexpr double width = 222, second = left + width + 12;
    for (const int lines : {2, 4}) {
        begin(Mode::textOnly);
        const double below = paragraph(left, 200, "Left", width, lines);
        sheet.text(left, below, "Last words");
        paragraph(second, 200, "Right", width, lines);
        sheet.text(left, below + 2 * pitch, "Closing line");
        EXPECT_EQ(paragraphs(), (Texts{"Left end", "Last words", "Right end", "Closing line"})) << lines;
    }
    begin(Mode::textOnly);
    for (const double y : {200.0, 200 + 3 * pitch}) {
        paragraph(left, y, "Left", width, 2);
        paragraph(second, y, "Right", width, 2);
    }
    EXPECT_EQ(paragraphs(), (Texts{"Left end", "Right end", "Left end", "Right end"}));

    begin(Mode::textOnly);
    for (const auto& [x, name, town] : {std::tuple(left, "Tom", "Rome"), {second, "Ann", "Paris"}}) {
        sheet.text(x, 200, name);
        sheet.text(x, 200 + pitch, town);
    }
    for (const auto& [x, name] : {std::pair(left, "Left"), {second, "Right"}})
        paragraph(x, 200 + 3 * pitch, name, width, 2);
    EXPECT_EQ(paragraphs(), (Texts{"Tom", "Rome", "Ann", "Paris", "Left end", "Right end"}));

    begin(Mode::textOnly);
    justified(200, filled("Text", "with"));
    sheet.text(left, 200 + pitch, "its last line");
    for (const auto& [x, name] : {std::pair(left, "Left"), {second, "Right"}})
        paragraph(x, 200 + 2 * pitch, name, width, 2);
    EXPECT_EQ(paragraphs(), (Texts{"Text with its last line", "Left end", "Right end"}));

    begin(Mode::textOnly);
    justified(200, filled("first", "row"));
    for (const auto& [x, name] : {std::pair(left, "Left"), {second, "Right"}})
        paragraph(x, 200 + 2 * pitch, name, width, 2);
    justified(200 + 5 * pitch, filled("third", "row"));
    EXPECT_EQ(paragraphs(), (Texts{"first row", "Left end", "Right end", "third row"}));

    begin(Mode::textOnly, 620);
    paragraph(left + 100, 200, "Text", width, 8);
    for (const double y : {205, 225, 245, 265}) sheet.text(left, y, "Link");
    paragraph(left + 334, 200, "Note", 150, 8);
    EXPECT_EQ(paragraphs(), (Texts{"Text end", "Link", "Link", "Link", "Link", "Note end"}));
}

TEST_F(ReadingOrder, TellsListsFromLabelsAndTheirValues) {
    constexpr double second = left + 150;
    struct Case {
        std::string label, value;
        int labels;  // for eight values
        bool areLists;
        double gap = 0;  // behind four values
        double x = left, valueX = second;
    };
    for (const auto& [label, value, labels, areLists, gap, x, valueX] :
         {Case{"Screen", "14 inches", 8, false}, Case{"1. Ann", "30 points", 8, false},
          Case{"Apple, 12", "Melon, 5", 8, true}, Case{"the dog", "der Hund", 8, false},
          Case{"Name", "Town", 11, false}, Case{"Name", "Town", 12, true}, Case{"Name:", "Town", 12, false},
          Case{"Name", "Town", 8, true, pitch / 2}, Case{"ไทย", "เมือง", 12, true},
          Case{"שם", "עיר", 8, false, 0, second, left}, Case{"שם", "עיר", 12, true, 0, second, left}}) {
        begin(Mode::textOnly);
        for (int row = 0; row < labels; ++row) sheet.text(x, 200 + row * pitch, label);
        for (int row = 0; row < 8; ++row) sheet.text(valueX, 200 + row * pitch + (row < 4 ? 0 : gap), value);
        std::string text;
        for (const std::string& paragraph : paragraphs()) text += paragraph;
        EXPECT_EQ(text.rfind(label) < text.find(value), areLists) << text;
    }
}

TEST_F(ReadingOrder, TellsAnAddressFromTheDataBesideIt) {
    const Texts address{"Rita Moon", "Mill Lane 4", "20095 Rome"}, labels{"Invoice", "Date", "Customer"};
    for (const auto& [step, value] : {std::pair(pitch, "4711"), {pitch - 3, ""}}) {
        begin(Mode::textOnly);
        Texts expected = address;
        for (std::size_t row = 0; row < address.size(); ++row) sheet.text(left, 200 + row * pitch, address[row]);
        for (std::size_t row = 0; row < labels.size(); ++row) {
            sheet.text(350, 200 + row * step, labels[row]);
            if (*value) sheet.text(450, 200 + row * step, value);
            expected.push_back(labels[row] + value);
        }
        for (const double x : {350, 450})  // cells of two lines
            for (const double row : {3, 4})
                if (*value) sheet.text(x, 200 + row * step, "Line");
        if (*value) expected.insert(expected.end(), 2, "LineLine");
        EXPECT_EQ(paragraphs(), expected) << step;
    }
}

TEST_F(ReadingOrder, TellsAListFromTheTextBesideIt) {
    begin(Mode::textOnly);
    Texts expected(6, "100 g flour");
    for (std::size_t row = 0; row < expected.size(); ++row) sheet.text(left, 200 + row * pitch, expected[row]);
    for (const double y : {200.0, 200 + 3 * pitch}) {
        justified(y, filled("Text", "on", 300), 180, 480);
        sheet.text(180, y + pitch, "on end");
        sheet.text(180, y + 2 * pitch, "Short");
        expected.insert(expected.end(), {"Text end", "Short"});
    }
    EXPECT_EQ(paragraphs(), expected);

    begin();
    for (const double y : {200.0, 200 + pitch}) sheet.text(left, y, "• Flour");
    for (const double y : {200.0, 200 + pitch}) justified(y, filled(y > 200 ? "on" : "Text", "on", 300), 180, 480);
    sheet.text(180, 200 + 2 * pitch, "on end");
    EXPECT_EQ(paragraphs(), (Texts{"Flour", "Flour", "Text end"}));
}

TEST_F(ReadingOrder, KeepsPricesBesideTheirDishesInTwoColumns) {
    for (const auto& [isDrawnLineByLine, drop] : {std::pair(false, 0.0), {true, 0}, {true, 2 * pitch}}) {
        std::vector<std::pair<double, std::function<void()>>> lines;
        Texts expected;
        for (const double x : {left, left + 240}) {
            for (int dish = 0; dish < 3; ++dish) {
                const double y = 200 + dish * 4 * pitch + (x > left ? drop : 0);
                lines.emplace_back(y, [=, this] { sheet.text(x, y, "Soup"), sheet.text(x + 190, y, "4.50"); });
                for (const auto& [step, from, to] : {std::tuple(pitch, "Made", "on"), {2 * pitch, "on", "end"}})
                    lines.emplace_back(y + step, [=, this] { justified(y + step, filled(from, to, 170), x, x + 170); });
                expected.insert(expected.end(), {"Soup4.50", "Made end"});
            }
        }
        if (isDrawnLineByLine) std::ranges::stable_sort(lines, {}, [](const auto& line) { return line.first; });
        begin(Mode::textOnly);
        for (const auto& [y, draw] : lines) draw();
        EXPECT_EQ(paragraphs(), expected) << isDrawnLineByLine << drop;
    }
}

TEST_F(ReadingOrder, KeepsTheLastParagraphOfALongColumnInIt) {
    begin(Mode::textOnly);
    constexpr double width = 222;
    for (int row = 0; row < 4; ++row)
        for (const auto& [name, x] : {std::pair("Left", left), {"Right", left + width + 12}})
            justified(200 + row * pitch, filled(row == 0 ? name : "on", row == 3 ? "end" : "on", width), x, x + width);
    const double below = paragraph(left, 200 + 5 * pitch, "Next", width, 3);
    paragraph(left, below, "Last", width, 2);
    EXPECT_EQ(paragraphs(), (Texts{"Left end", "Next end", "Last end", "Right end"}));
}

TEST_F(ReadingOrder, KeepsCellsWithoutRulesWhole) {
    begin(Mode::textOnly);
    for (const double y : {200.0, 200 + 4 * pitch}) {
        sheet.text(left, y, "Term of");
        sheet.text(left, y + pitch, "two lines");
        paragraph(left + 100, y, "Text", 200, 3);
        sheet.text(left + 320, y, "Note");
    }
    EXPECT_EQ(paragraphs(), (Texts{"Term of two lines", "Text end", "Note", "Term of two lines", "Text end", "Note"}));
    EXPECT_EQ(ask("count(//w:tbl/w:tr)"), "2");

    begin(Mode::textOnly);
    sheet.text(left + 220, 200, "Note of");
    sheet.text(left + 220, 200 + pitch, "two lines");
    sheet.text(left, 200 - 2 * pitch, "Heading", {.size = 20});
    paragraph(left, 200, "Text", 200, 3);
    EXPECT_EQ(paragraphs(), (Texts{"Heading", "Text end", "Note of two lines"}));
    EXPECT_EQ(ask("count(//w:tbl//w:p)"), "2");

    begin(Mode::textOnly);
    for (const auto& [x, from, to] : {std::tuple(left, "London", "Leeds"), {left + 90, "10:03", "12:17"}}) {
        sheet.text(x, 200, from);
        sheet.text(x, 200 + pitch, to);
    }
    sheet.text(left + 180, 200, "IC 123");
    EXPECT_EQ(paragraphs(), (Texts{"London10:03IC 123", "Leeds12:17"}));
}

TEST_F(ReadingOrder, GoesThroughRowsAboveLinesToSignOn) {
    begin(Mode::textOnly);
    const std::string toSignOn(30, '_');
    for (int row = 0; row < 8; ++row) {
        sheet.text(left, 200 + row * pitch, row < 5 ? "Repair" : toSignOn);
        sheet.text(330, 200 + row * pitch, row < 5 ? "Price" : toSignOn);
    }
    EXPECT_EQ(paragraphs().front(), "RepairPrice");
}

TEST_F(ReadingOrder, GoesThroughColumnsThatWereDrawnLineByLine) {
    begin(Mode::textOnly);
    for (int row = 0; row < 4; ++row)
        for (const auto& [name, x, rise] : {std::tuple("Left", left, 0), {"Right", left + 234, 4}})
            justified(200 + row * pitch - rise, filled(row == 0 ? name : "on", row == 3 ? "end" : "on", 222), x,
                      x + 222);
    EXPECT_EQ(paragraphs(), (Texts{"Left end", "Right end"}));
}

TEST_F(ReadingOrder, KeepsColumnsBelowAPictureAtTheirHeight) {
    begin();
    sheet.oval({left, 100, 100, 50}, Sheet::red);
    columns({"Left", "Right"}, 200, 222);
    EXPECT_EQ(ask("count(//w:p[.//w:spacing[@w:after > 500]])"), "1");
    EXPECT_EQ(ask("count(//w:p[.//w:sectPr]//w:spacing[@w:after > 0])"), "0") << "word processors may drop it";
}

TEST_F(ReadingOrder, GivesColumnsTheRoomOfTheirTables) {
    constexpr double width = 100, height = 20, second = 300;
    for (const Texts& words : {Texts{}, Texts{"Word"}}) {
        begin();
        for (const double x : {left, second}) {
            for (const double y : {200.0, 240.0}) {
                for (const double line : {y, y + height}) sheet.line({x, line}, {x + width, line});
                for (const double line : {x, x + width / 2, x + width}) sheet.line({line, y}, {line, y + height});
                for (const double cell : {x, x + width / 2}) sheet.text(cell + 5, y + 15, "Cell");
            }
            for (const std::string& word : words) sheet.text(x, 280, word);
        }
        sheet.text(left, 320, "Closing line");
        EXPECT_GE(number("//w:col/@w:w"), width * 20) << words.size();
        EXPECT_LT(number("//w:col/@w:w"), (second - left) * 20) << words.size();
    }
}

TEST_F(ReadingOrder, InAFlowFindsTheTablesOfAColumn) {
    constexpr double width = 222, second = left + width + 12;
    const struct {
        const char* name;
        std::vector<std::pair<std::string, std::string>> rows;
        const char* below = "Below";
        bool isTable = true;
        bool endAtEdge = false;
        bool hasRules = false;
    } cases[] = {
        {.name = "sorts", .rows = {{"Tea", "from Wales"}, {"Milk", "from the farm"}, {"Coffee", "from Peru"}}},
        {.name = "prices between rules",
         .rows = {{"Tea", "7.50"}, {"Milk", "0.90"}, {"Coffee", "12.00"}},
         .endAtEdge = true,
         .hasRules = true},
        {.name = "points at the edge",
         .rows = {{"Add", "2 points"}, {"Divide", "10 points"}, {"Explain", "5 points"}},
         .isTable = false,
         .endAtEdge = true},
        {.name = "answers", .rows = {{"a", "Tea"}, {"b", "Milk"}, {"c", "Coffee"}}, .isTable = false},
        {.name = "texts beside years",
         .rows = {{"2011", "Baker"},
                  {"", "In Leeds"},
                  {"2014", "Miller"},
                  {"", "In York"},
                  {"2019", "Cook"},
                  {"", "In Rome"}},
         .isTable = false},
        {.name = "a text that goes on below its number",
         .rows = {{"200 g", "Flour"}, {"2", "Pears from the"}, {"old tree", ""}, {"100 g", "Butter"}, {"3", "Eggs"}},
         .isTable = false},
        {.name = "the last cell goes on",
         .rows = {{"Tea", "from Wales"}, {"Milk", "from the farm"}, {"Coffee", "from the hills"}},
         .below = "above",
         .isTable = false},
    };
    const auto text = [&](double x, double y, const std::string& first, int lines) {
        for (int line = 0; line < lines; ++line)
            sheet.text(x, y + line * pitch, filled(line == 0 ? first : "on", line + 1 == lines ? "end" : "on", width));
    };
    for (const auto& [name, rows, below, isTable, endAtEdge, hasRules] : cases) {
        SCOPED_TRACE(name);
        begin(Mode::flow);
        text(left, 200, "Left", 10);
        text(left, 200 + 12 * pitch, "More", 3);
        text(second, 200, "Right", 3);
        double y = 200 + 4 * pitch;
        Texts expected{"Left end", "More end", "Right end"};
        for (const auto& [first, last] : rows) {
            if (hasRules) sheet.line({second, y - 11}, {second + width, y - 11});
            sheet.text(second, y, first);
            sheet.text(endAtEdge ? second + width - Sheet::widthOf(last) : second + 60, y, last);
            if (isTable)
                expected.insert(expected.end(), {first, last});
            else
                expected.push_back(first + last);
            y += pitch;
        }
        text(second, y, below, 3);
        expected.push_back(below + std::string(" end"));
        EXPECT_EQ(paragraphs(), expected);
        EXPECT_EQ(ask("count(//w:tbl)"), isTable ? "1" : "0");
        EXPECT_EQ(ask("count(//v:imagedata)"), "0");
    }
}

TEST_F(ReadingOrder, InAFlowTheDataOfALetterIsNoTable) {
    begin(Mode::flow);
    double y = 200;
    for (const char* line : {"Rita Moon", "Mill Lane 4", "20095 Rome"}) sheet.text(left, y += pitch - 1, line);
    y = 190;
    for (const auto& [label, value] :
         {std::pair("Invoice", "20881"), {"Date", "3 May"}, {"Customer", "4471"}, {"Order", "of 28 April"}}) {
        sheet.text(380, y += pitch, label);
        sheet.text(460, y, value);
    }
    EXPECT_EQ(ask("count(//w:tbl)"), "0");
}

TEST_F(ReadingOrder, GoesThroughContentsInTwoColumns) {
    begin(Mode::textOnly);
    const std::string dots(45, '.');
    for (const auto& [x, titles] : {std::pair(left, Texts{"One", "Two", "Three"}), {312, {"Four", "Five", "Six"}}})
        for (std::size_t row = 0; row < titles.size(); ++row) {
            sheet.text(x, 200 + row * pitch, titles[row] + dots);
            sheet.text(x + 200, 200 + row * pitch, std::to_string(row));
        }
    EXPECT_EQ(paragraphs(), (Texts{"One0", "Two1", "Three2", "Four0", "Five1", "Six2"}));
}

TEST_F(ReadingOrder, TakesEachBandByItself) {
    begin(Mode::textOnly, 620);
    columns({"A", "B", "C"}, 200, 150);
    justified(280, filled("Across", "all"));
    columns({"D", "E"}, 320, 222);
    EXPECT_EQ(paragraphs(), (Texts{"A end", "B end", "C end", "Across all", "D end", "E end"}));
}

TEST_F(ReadingOrder, GoesThroughColumnsInAColumn) {
    const auto draw = [&] {
        justified(200, filled("Over", "two", 312), left, left + 312);
        for (const auto& [column, name] : {std::pair(0, "A"), {1, "B"}})
            paragraph(left + column * 162, 200 + 2 * pitch, name, 150, 4);
        paragraph(left + 2 * 162, 200, "C", 150, 2);
        paragraph(left + 2 * 162, 200 + 2 * pitch, "D", 150, 4);
    };
    begin(Mode::textOnly, 620);
    draw();
    EXPECT_EQ(paragraphs(), (Texts{"Over two", "A end", "B end", "C end D end"}));
    begin(Mode::pages, 620);
    draw();
    EXPECT_EQ(paragraphs(), (Texts{"Over two", "C end", "A end", "B end", "D end"}));
    EXPECT_EQ(all("//w:cols/@w:num"), (Texts{"2", "3"}));
}

TEST_F(ReadingOrder, TellsASidebarFromTheLabelsOfParagraphs) {
    struct Case {
        double firstNote, notePitch;
        Texts expected;
    };
    for (const auto& [firstNote, notePitch, expected] :
         {Case{205, 13, {"Bob", "Mill Lane 4", "20095 Rome", "bob@example.org", "Text end", "Text end"}},
          Case{200, 2 * pitch, {"BobText end"}}, Case{200 + pitch / 2, 2 * pitch, {"Text end", "Bob"}}}) {
        begin(Mode::textOnly);
        for (int row = 0; row < 8; row += 2) {
            justified(200 + row * pitch, filled("Text", "on", 300), 220, 520);
            sheet.text(220, 200 + (row + 1) * pitch, "on end");
        }
        double y = firstNote;
        for (const char* note : {"Bob", "Mill Lane 4", "20095 Rome", "bob@example.org"})
            sheet.text(left, std::exchange(y, y + notePitch), note);
        Texts found = paragraphs();
        found.resize(expected.size());
        EXPECT_EQ(found, expected) << firstNote;
    }
}

TEST_F(ReadingOrder, TakesABoxOutOfTheTextThatRunsRoundIt) {
    const graphics::Box box{400, 200, 128, 34};
    for (const bool isFrame : {false, true}) {
        begin(Mode::textOnly);
        if (isFrame) {
            for (const double y : {box.y, box.bottom()}) sheet.line({box.x, y}, {box.right(), y});
            for (const double x : {box.x, box.right()}) sheet.line({x, box.y}, {x, box.bottom()});
        } else {
            sheet.rectangle(box, Sheet::green);
        }
        sheet.text(box.x + 6, 214, "Closed");
        sheet.text(box.x + 6, 228, "Tuesday");
        for (int row = 0; row < 4; ++row)
            justified(200 + row * pitch, filled(row == 0 ? "Text" : "on", "on", 310), left, left + 310);
        justified(256, filled("on", "on"));
        sheet.text(left, 270, "ends.");
        EXPECT_EQ(paragraphs(), (Texts{"Text ends.", "Closed", "Tuesday"})) << isFrame;
    }
}

TEST_F(ReadingOrder, TakesAPictureWithItsCaptionOutOfTheTextThatRunsRoundIt) {
    for (const double x : {left, 400.0}) {
        begin(Mode::textOnly);
        sheet.picture(std::make_shared<Picture>(Picture{Picture::rgb, 1, 1, "abc"}), {x, 192, 128, 40});
        sheet.text(x, 200 + 3 * pitch + 4, filled("Harbour", "on", 180), {.size = 8});
        sheet.text(x, 200 + 4 * pitch, "in winter", {.size = 8});
        paragraph(left, 150, "First", right - left, 2);
        paragraph(x == left ? 220 : left, 200, "Text", 308, 5);
        paragraph(left, 200 + 6 * pitch, "Next", right - left, 2);
        EXPECT_EQ(paragraphs(), (Texts{"First end", "Text end", "Harbour in winter", "Next end"})) << x;
    }
}

TEST_F(ReadingOrder, TellsANoteInATextFromTheBoxOfAColumn) {
    begin(Mode::textOnly);
    sheet.text(400, 204, "Closed every Tuesday", {.size = 10});
    sheet.text(400, 218, "and Friday", {.size = 10});
    paragraph(left, 200, "Text", 310, 2);
    paragraph(left, 228, "goes", right - left, 2);
    EXPECT_EQ(paragraphs(), (Texts{"Text end goes end", "Closed every Tuesday and Friday"}));

    constexpr double width = 222, second = left + width + 12;
    begin(Mode::textOnly);
    paragraph(left, 200, "Left", width, 6);
    sheet.rectangle({second, 186, width, 40}, Sheet::green);
    paragraph(second + 6, 200, "Box", width - 12, 2);
    paragraph(second, 242, "Right", width, 3);
    paragraph(left, 310, "Across", right - left, 2);
    EXPECT_EQ(paragraphs(), (Texts{"Left end", "Box end", "Right end", "Across end"}));

    begin(Mode::textOnly);
    const Texts address{"Rita Moon", "Mill Lane 4", "Rome"},
        details{"Date: Monday, 4 May", "Phone: 555 1234", "Page: 1"};
    for (const auto& [x, lines] : {std::pair(left, address), {400, details}})
        for (std::size_t row = 0; row < lines.size(); ++row) sheet.text(x, 200 + row * pitch, lines[row]);
    sheet.text(left, 270, "Dear Rita, dear friends,");
    paragraph(left, 290, "Text", right - left, 2);
    EXPECT_EQ(paragraphs(), (Texts{"Rita MoonDate: Monday, 4 May", "Mill Lane 4Phone: 555 1234", "RomePage: 1",
                                   "Dear Rita, dear friends,", "Text end"}));
}

TEST_F(ReadingOrder, TakesNotesInTheMarginOutOfTheTextBesideThem) {
    constexpr double width = 170, first = 150, second = 332;
    const auto paragraphWithNote = [&](double x, double y, const std::string& name, double margin, const Texts& note) {
        for (int line = 0; line < 4; ++line) {
            justified(y + line * pitch, filled(line == 0 ? name : "on", line == 3 ? "end" : "on", width), x, x + width);
            for (std::size_t row = 0; line == 1 && row < note.size(); ++row)
                sheet.text(margin, y + (line + row) * pitch, note[row]);
        }
    };
    for (const bool hasColumns : {false, true}) {
        begin(Mode::textOnly);
        paragraphWithNote(first, 200, "First", left, {"Note", "of three", "lines"});
        paragraphWithNote(first, 270, "Second", left, {"Short"});
        Texts expected{"First end", "Note of three lines", "Second end", "Short"};
        if (hasColumns) {
            paragraphWithNote(second, 200, "Third", second + width + 7, {"Close", "to its", "text"});
            expected.insert(expected.end(), {"Third end", "Close to its text"});
        }
        EXPECT_EQ(paragraphs(), expected) << hasColumns;
    }
}

TEST_F(ReadingOrder, BeginsANoteWithItsNumber) {
    begin(Mode::textOnly);
    for (const auto& [number, note] : {std::pair("1", "First"), {"2", "Second"}}) {
        const double y = 600 + 20 * (*number - '0');
        sheet.text(left, y - 4, number, {.size = 6});
        sheet.text(left + 20, y, note);
    }
    EXPECT_EQ(paragraphs(), (Texts{"1", "First", "2", "Second"}));
}

TEST_F(ReadingOrder, PutsRunningHeadsAndTextBesideTheFlowIntoFrames) {
    begin();
    sheet.text(left, 770, "Foot");
    for (int row = 0; row < 4; ++row)
        justified(200 + row * pitch, filled(row == 0 ? "Body" : "on", row == 3 ? "end" : "on", 350), left, 422);
    sheet.text(470, 207, "Aside");
    sheet.text(left, 40, "Head");
    sheet.text(40, 600, "Turned", {.angle = 270});
    for (int row = 0; row < 4; ++row) sheet.text(560, 650 + 12 * row, "文");
    EXPECT_EQ(paragraphs(), (Texts{"Head", "Body end", "Aside", "文文文文", "Turned", "Foot"}));
    EXPECT_EQ(all("//w:p[.//w:framePr]"), (Texts{"Head", "Aside", "文文文文", "Foot"}));
    EXPECT_EQ(ask("count(//w:p[.//w:framePr]//w:ind)"), "0");
    EXPECT_EQ(ask("//w:tbl[.//w:tblpPr]//w:textDirection/@w:val"), "btLr");
}

TEST_F(ReadingOrder, KeepsEveryParagraphAtItsHeight) {
    begin();
    std::vector<double> wanted;
    for (double y = 100; y < 750; y += wanted.size() % 3 ? 13.033 : 21.77)
        sheet.text(left, wanted.emplace_back(y), "Line");
    const std::vector<double> found = baseLines();
    ASSERT_EQ(found.size(), wanted.size());
    for (std::size_t i = 0; i < found.size(); ++i) EXPECT_NEAR(found[i], wanted[i], 0.1) << i;
}

TEST_F(ReadingOrder, MakesASectionOfEachPage) {
    begin();
    sheet.text(left, 200, "Portrait");
    sheet.newPage();
    sheet.newPage(800, 600);
    sheet.text(left, 200, "Landscape");
    sheet.newPage();
    sheet.text(200, 700, "Sideways", {.angle = 270});
    EXPECT_EQ(all("//w:pgSz/@w:w"), (Texts{"12000", "12000", "16000", "16000"}));
    EXPECT_EQ(all("//w:pgMar/@w:bottom"), Texts(4, "360"));
    EXPECT_EQ(paragraphs(), (Texts{"Portrait", "Landscape", "Sideways"}));
    EXPECT_EQ(ask("count(//w:tbl)"), "0");
}

TEST_F(ReadingOrder, InAFlowGoesOnAcrossPages) {
    for (const auto& [beginning, expected] :
         {std::pair("ple goes", Texts{"An example goes", "7"}), {"Ple", {"An exam-", "7", "Ple"}}}) {
        begin(Mode::flow);
        justified(700, filled("An", "exam-"));
        sheet.text(300, 770, "7");
        sheet.newPage();
        sheet.text(left, 100, beginning);
        EXPECT_EQ(paragraphs(), expected);
        EXPECT_EQ(ask("count(//w:sectPr)"), "1");
        EXPECT_EQ(ask("count(//w:framePr | //w:br | //w:spacing[@w:lineRule = 'exact'])"), "0");
    }
}

TEST_F(ReadingOrder, HasAFigureInTheLineUnlessTextIsBesideIt) {
    begin();
    sheet.oval({200, 100, 100, 100}, Sheet::red);
    sheet.text(left, 350, "Beside");
    sheet.oval({200, 300, 100, 100}, Sheet::blue);
    sheet.rectangle({left - 4, 486, 80, 20}, Sheet::blue);
    sheet.text(left, 500, "On a backdrop", {.color = Sheet::white});
    EXPECT_EQ(ask("count(//v:imagedata)"), "3");
    EXPECT_EQ(ask("count(//v:shape[contains(@style, 'z-index:-')])"), "2");

    const auto styles = XmlDocument::load(pivot() / "word/styles.xml");
    const std::string style = ask("//w:p[.//v:shape[not(contains(@style, 'z-index:-'))]]//w:pStyle/@w:val");
    const pugi::xpath_query size(("//w:style[@w:styleId='" + style + "']//w:sz/@w:val").c_str());
    EXPECT_EQ(size.evaluate_string(styles->root()), "2") << "larger letters would make the picture's line higher";
}

TEST_F(ReadingOrder, InAFlowTextGoesOnBesideAndBelowAFigure) {
    begin(Mode::flow);
    sheet.oval({200, 190, 300, 36}, Sheet::red);
    sheet.text(left, 200, "Falcons live both in");
    sheet.text(left, 214, "the hills of the north");
    sheet.text(left, 228, "and in large towns,");
    sheet.text(left, 242, filled("where people", "see them."));
    EXPECT_EQ(paragraphs(),
              Texts{"Falcons live both in the hills of the north and in large towns, where people see them."});
}

TEST_F(ReadingOrder, InAFlowKeepsADiagramThatIsFullOfLabels) {
    begin(Mode::flow);
    for (int i = 0; i < 12; ++i) {
        sheet.oval({100 + i % 4 * 62.0, 200 + i / 4 * 32.0, 60, 30}, Sheet::green);
        sheet.text(115 + i % 4 * 62, 220 + i / 4 * 32, "State");
    }
    EXPECT_EQ(ask("count(//v:imagedata)"), "1");
}

TEST_F(ReadingOrder, InAFlowKeepsBarsBesideManyLabels) {
    begin(Mode::flow);
    for (const double edge : {190, 370}) sheet.line({90, edge}, {400, edge});
    for (const double edge : {90, 220, 400}) sheet.line({edge, 190}, {edge, 370});
    for (int i = 0; i < 14; ++i) {
        sheet.rectangle({216, 196 + i * 12.0, 20 + i * 11.0, 8}, Sheet::blue);  // across the axis
        sheet.text(96, 204 + i * 12, "a town at the river");
    }
    EXPECT_EQ(ask("count(//v:imagedata)"), "1");
}

TEST_F(ReadingOrder, InAFlowAChartIsOnePictureThatTellsItsLabels) {
    for (const bool hasSentence : {false, true}) {
        begin(Mode::flow);
        for (int i = 0; i < 6; ++i) {
            sheet.line({100, 300 - i * 20.0}, {340, 300 - i * 20.0});
            sheet.rectangle({110 + i * 38.0, 290 - i * 12.0, 20, 10 + i * 12.0}, Sheet::blue);
            sheet.text(112 + i * 38, 314, std::to_string(i));
        }
        sheet.text(72, 243, "High");
        sheet.rectangle({370, 236, 8, 8}, Sheet::blue);
        sheet.text(382, 243, hasSentence ? "Bridges that the town has built, by year" : "Bridges");
        sheet.text(100, 340, "Caption");
        EXPECT_EQ(paragraphs().back(), "Caption");
        EXPECT_EQ(paragraphs().size() == 1, !hasSentence);
        EXPECT_EQ(ask("//v:shape/@alt"), hasSentence ? "High 0 1 2 3 4 5" : "High Bridges 0 1 2 3 4 5");
    }
}

TEST_F(ReadingOrder, InAFlowLeavesBackdropsOutAndLightTextReadable) {
    begin(Mode::flow);
    sheet.rectangle({left - 4, 186, 90, 20}, Sheet::blue);
    sheet.text(left, 200, "On a backdrop", {.color = Sheet::white});
    sheet.oval({100, 300, 200, 200}, Sheet::red);
    sheet.text(180, 400, "Label");
    EXPECT_EQ(paragraphs(), (Texts{"On a backdrop", "Label"}));
    EXPECT_EQ(ask("count(//v:imagedata)"), "1");
    EXPECT_EQ(ask("count(//w:color)"), "0");
}

TEST_F(ReadingOrder, InAFlowAPictureInABoxBeginsWhereTheBoxsTextDoes) {
    begin(Mode::flow);
    sheet.rectangle({400, 190, 128, 100}, Sheet::green);
    sheet.text(406, 204, "Kestrel");
    sheet.picture(std::make_shared<Picture>(Picture{Picture::rgb, 1, 1, "abc"}), {410, 210, 108, 50});
    sheet.text(406, 280, "Falcon");
    for (int row = 0; row < 7; ++row)
        justified(200 + row * pitch, filled(row == 0 ? "Text" : "on", "on", 310), left, left + 310);
    justified(200 + 7 * pitch, filled("on", "on"));
    EXPECT_EQ(paragraphs(), (Texts{"Kestrel", "Falcon", "Text on"}));
    EXPECT_EQ(ask("count(//v:imagedata)"), "1");
    EXPECT_EQ(ask("count(//w:jc[@w:val = 'right' or @w:val = 'center'])"), "0");
}

TEST_F(ReadingOrder, InAFlowAFlyerIsItsPicturesAndSentences) {
    begin(Mode::flow);
    sheet.rectangle({80, 100, 440, 400}, Sheet::blue);
    sheet.text(90, 130, "Spring is here, and so are our new chairs.");
    sheet.picture(std::make_shared<Picture>(Picture{Picture::rgb, 1, 1, "abc"}), {200, 200, 100, 100});
    sheet.text(90, 400, "Chair");
    EXPECT_EQ(paragraphs(), (Texts{"Spring is here, and so are our new chairs.", "Chair"}));
    EXPECT_EQ(ask("count(//v:imagedata)"), "1");
}

TEST_F(ReadingOrder, InAFlowABoxUnderTextIsNoPictureButADiagramOfBoxesIs) {
    const auto box = [&](const graphics::Box& place) {
        sheet.rectangle(place, Sheet::green);
        sheet.text(place.x + 10, place.y + 20, "Text");
    };
    const auto icon = [&](double x, double y, const std::string& text, std::int32_t color = 0) {
        sheet.oval({x, y - 8, 8, 8}, color);
        sheet.text(x + 12, y, text);
    };
    const auto frame = [&] {
        graphics::Path path;
        path.arcTo({100, 200, 20, 20}, 180, 90);
        path.arcTo({380, 200, 20, 20}, 270, 90);
        path.arcTo({380, 380, 20, 20}, 0, 90);
        path.arcTo({100, 380, 20, 20}, 90, 90);
        path.close();
        sheet.stroke(path);
        sheet.text(120, 230, "Text");
    };
    const struct {
        const char* name;
        std::function<void()> draw;
        const char* pictures;
    } cases[] = {
        {"a frame with a ground and a rule in it",
         [&] {
             frame();
             box({120, 260, 200, 30});
             sheet.line({120, 300}, {320, 300});
         },
         "0"},
        {"a frame with a shadow",
         [&] {
             Picture shadow{Picture::gray, 1, 1, "a"};
             shadow.mask = std::make_shared<Picture>(Picture{Picture::gray, 1, 1, "a"});
             sheet.picture(std::make_shared<Picture>(shadow), {95, 195, 312, 212});
             frame();
         },
         "0"},
        {"boxes with an arrow",
         [&] {
             box({100, 200, 100, 60});
             sheet.oval({202, 226, 6, 6});
             box({210, 200, 100, 60});
         },
         "1"},
        {"boxes that a line joins",
         [&] {
             box({100, 200, 100, 60});
             sheet.line({150, 260}, {150, 290});
             box({100, 290, 100, 60});
         },
         "1"},
        {"a box with icons before its lines",
         [&] {
             box({100, 200, 200, 100});
             for (const double y : {240, 260}) icon(110, y, "Street");
         },
         "0"},
        {"a legend",
         [&] {
             box({100, 200, 200, 100});
             icon(110, 240, "Street", Sheet::red);
             icon(110, 260, "River", Sheet::blue);
         },
         "1"},
        {"a map",
         [&] {
             box({100, 200, 200, 100});
             icon(110, 240, "Town");
             icon(170, 260, "Village");
         },
         "1"},
        {"boxes on a ground, with an arrow",
         [&] {
             box({90, 170, 260, 100});
             sheet.rectangle({100, 200, 100, 60}, Sheet::red);
             icon(202, 230, "");
             sheet.rectangle({212, 200, 100, 60}, Sheet::red);
             sheet.text(214, 230, "Next");
         },
         "1"},
        {"bars with labels on them",
         [&] {
             for (const double width : {100, 200, 150}) box({100, 100 + width, width, 48});
         },
         "1"},
    };
    for (const auto& [name, draw, pictures] : cases) {
        begin(Mode::flow);
        draw();
        EXPECT_EQ(ask("count(//v:imagedata)"), pictures) << name;
        EXPECT_EQ(paragraphs().front().substr(0, 4), "Text") << name;
    }
}

}  // namespace
}  // namespace folioport::docxrenderer
