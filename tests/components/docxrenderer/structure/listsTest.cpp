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
    EXPECT_EQ(shown(), (Texts{"0|•|Outer", "1|•|Inner", "1999. Then", "– Alone", "A. Smith"}));
}

TEST_F(ListItems, AreNoFiguresOfATable) {
    begin();
    line(0, "12.5", tab, "13.5");
    line(0, "01.", tab, "Zero");
    EXPECT_EQ(ask("count(//w:numPr)"), "0");
}

}  // namespace
}  // namespace folioport::docxrenderer
