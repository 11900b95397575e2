#include "document/docxreader/OOXReader.h"
#include "tests/components/docxrenderer/structure/StructureTest.h"

namespace folioport::docxrenderer {
namespace {

class ListItems : public StructureTest, document::ItemReceiver {
protected:
    void line(double indent, const std::string& mark, double gap, const std::string& text) {
        y_ += pitch;
        sheet.text(sheet.text(left + indent, y_, mark) + gap, y_, text);
    }
    double y() const { return y_; }

    /// Level and number of each paragraph as a reader counts them, and its text.
    Texts shown() {
        document();
        document::RtfDocument read;
        document::OOXReader(pivot(), read).Parse(*this);
        return shown_;
    }

private:
    void item(document::TextItem item) override {
        const auto& paragraph = std::get<document::RtfParagraph>(item);
        std::string text;
        if (paragraph.Property->ListOverride.has_value())
            text = std::to_string(*paragraph.Property->ListLevel) + '|' +
                   std::get<document::RtfChar>(paragraph.ListText.front()).Text + '|';
        std::erase_if(text, [](char character) { return character == ' ' || character == '\t'; });
        shown_.push_back(text + std::get<document::RtfChar>(paragraph.Items.front()).Text);
    }
    void endSection(document::RtfSectionProperty) override {}

    double y_ = 200;
    Texts shown_;
};

constexpr double tab = 20, blank = 3.3;

TEST_F(ListItems, ShowExactlyTheNumbersOfThePage) {
    begin();
    line(0, "1.", tab, "One");
    line(0, "2.", tab, "Two");
    line(30, "(h)", blank, "Letter");
    line(30, "(i)", blank, "Next letter");
    line(60, "i)", blank, "Roman");
    line(60, "ii)", blank, "Next Roman");
    line(0, "7.", tab, "Seven");
    line(0, "7.2.3", tab, "Dotted");
    EXPECT_EQ(shown(), (Texts{"0|1.|One", "0|2.|Two", "1|(h)|Letter", "1|(i)|Next letter", "2|i)|Roman",
                              "2|ii)|Next Roman", "0|7.|Seven", "0|7.2.3|Dotted"}));
    EXPECT_EQ(ask("//w:p[1]//w:numId/@w:val"), ask("//w:p[2]//w:numId/@w:val"));
}

TEST_F(ListItems, NeedABulletATabOrANeighbour) {
    begin();
    line(0, "•", blank, "Outer");
    line(20, "•", blank, "Inner");
    line(0, "1999.", blank, "Then");
    line(0, "–", blank, "Alone");
    line(0, "A.", blank, "Smith");
    for (const char* title : {"Fees —", "Taxes —"}) line(0, "—", blank, title);
    EXPECT_EQ(shown(), (Texts{"0|•|Outer", "1|•|Inner", "1999. Then", "– Alone", "A. Smith", "— Fees —", "— Taxes —"}));
}

TEST_F(ListItems, GoOnAfterAListInside) {
    begin();
    line(0, "1.", blank, "One");
    line(30, "1.", blank, "Inner one");
    line(30, "2.", blank, "Inner two");
    line(15, "2.", blank, "figure");
    line(0, "2.", blank, "Two");
    line(0, "1.", blank, "in the text");
    EXPECT_EQ(shown(),
              (Texts{"0|1.|One", "1|1.|Inner one", "1|2.|Inner two", "2. figure", "0|2.|Two", "1. in the text"}));
}

TEST_F(ListItems, KeepTheirMarksBesideLongTexts) {
    begin(Mode::textOnly);
    for (const char* mark : {"1.", "2.", "•", "•", "3.", "4."}) {
        const double indent = *mark > '9' || *mark < '0' ? tab : 0;
        line(indent, mark, 11, filled("Text", "end", 250 - indent));
    }
    EXPECT_EQ(ask("count(//w:numPr)"), "6");
}

TEST_F(ListItems, AreNoDatesTimesOrAmounts) {
    const struct {
        Texts labels;
        const char* items;
    } cases[] = {{{"9.30"}, "0"},
                 {{"04.03.2025"}, "0"},
                 {{"1.5.2025", "1.5.2026"}, "0"},
                 {{"6.1.", "1.5.", "3.10."}, "0"},
                 {{"2.5", "3.9", "4.0"}, "0"},
                 {{"5.1.3", "5.2", "5.2.1", "6.1"}, "4"}};
    for (const auto& [labels, items] : cases) {
        SCOPED_TRACE(labels.front());
        begin();
        for (const std::string& label : labels) line(0, label, tab, "Walk");
        EXPECT_EQ(ask("count(//w:numPr)"), items);
    }
}

TEST_F(ListItems, MayAllFillTheirLines) {
    for (const char* mark : {"•", "o", "1."}) {
        begin();
        for (const char* beginning : {"One", "Two", "Three", "Four"}) line(0, mark, tab, filled(beginning, "end"));
        EXPECT_EQ(ask("count(//w:numPr)"), "4") << mark;
    }
}

TEST_F(ListItems, MayHaveAnOInAFontOfItsOwn) {
    begin();
    for (const auto& [y, family] : {std::pair(200, "Courier New"), {214, "Arial"}})
        sheet.text(sheet.text(left, y, "o ", {.family = family}), y, "livro");
    EXPECT_EQ(shown(), (Texts{"0|o|livro", "o livro"}));
}

TEST_F(ListItems, MayHaveDrawnBullets) {
    begin(Mode::textOnly);
    const auto disc = [&](double indent, const std::string& text, std::int32_t color = 0) {
        sheet.oval({left + indent, y() + pitch - 6, 4, 4}, color);
        line(indent + 9, "", 0, text);
    };
    const auto square = [&](const std::string& text, std::int32_t color = 0) {
        sheet.rectangle({left, y() + pitch - 6, 4, 4}, color);
        line(9, "", 0, text);
    };
    disc(0, "Red", Sheet::red);
    disc(30, "Inner");
    disc(0, "Next red", Sheet::red);
    square("Square");
    line(9, "", 0, "Text");
    EXPECT_EQ(shown(), (Texts{"0|•|Red", "1|•|Inner", "0|•|Next red", "0|▪|Square", "Text"}));

    begin(Mode::textOnly);
    square("Legend", Sheet::green);
    square("in colours");
    disc(0, "Town");
    disc(70, "on a map");
    for (const double x : {0, 20, 40}) sheet.oval({left + x, y() + pitch - 6, 4, 4});
    line(49, "", 0, "points of a chart");
    for (const char* label : {"Node", "of a graph"}) {
        sheet.oval({left + 100, y() + pitch - 6, 4, 4});
        line(107, "", 0, label);
    }
    EXPECT_EQ(ask("count(//w:numPr)"), "0");
}

TEST_F(ListItems, AreNoFiguresOfATable) {
    begin();
    line(0, "12.5", tab, "13.5");
    line(0, "01.", tab, "Zero");
    EXPECT_EQ(ask("count(//w:numPr)"), "0");
}

}  // namespace
}  // namespace folioport::docxrenderer
