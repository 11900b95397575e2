#include "components/html/reader/tables/measureContent.h"

#include <algorithm>
#include <cmath>

#include "components/html/reader/Reading.h"
#include "components/html/reader/content/equationOf.h"
#include "components/html/reader/content/fieldText.h"
#include "components/html/reader/formats/units.h"
#include "components/html/reader/tables/ColumnWidths.h"
#include "components/html/reader/tables/TableParts.h"
#include "components/html/reader/tables/asLineOrRow.h"
#include "components/html/tree/names.h"
#include "document/model/seen/linearText.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

constexpr int betweenTabs = 720;  // as documents have it

double widthOfSides(const ComputedStyle& style) {
    double width = 0;
    for (const Side side : {leftSide, rightSide})
        width +=
            std::max(toTwips(style.margin[side], 0) + toTwips(style.padding[side], 0), 0) + borderWidth(style, side);
    return width;
}

/// Whether it stands beside others, as the letters of a word do. That of a grid may be the first of a row.
bool isInRow(const ComputedStyle& style) {
    const ComputedStyle& around = *style.parent;
    return style.display == Display::cell || around.display == Display::grid ||
           (around.display == Display::flex && !around.items.isColumn);
}

class ContentMeter {
public:
    ContentMeter(Measuring measuring, Reading& reading) : measuring_(measuring), reading_(reading) {}

    ContentWidths measure(pugi::xml_node element, const ComputedStyle& style) {
        addAddedText(Part::before, element, style);
        for (const pugi::xml_node child : element.children()) {
            addNode(child, style);
            if (style.partsItems()) addText(" ", style);
        }
        addAddedText(Part::after, element, style);
        return widths_;
    }

    ContentWidths measureItem(pugi::xml_node node, const ComputedStyle& parent) {
        addNode(node, parent);
        return widths_;
    }

    /// Its columns together: no row need have the widest cell of each.
    ContentWidths measureTable(const TableParts& table) {
        for (const pugi::xml_node other : table.others) addNode(other, *table.style);
        endLine();
        int spareCells = reading_.spareCells;  // only making the table uses them up
        const common::TableGrid grid = gridOf(table, spareCells);
        ColumnWidths columns(grid.columns());
        for (std::size_t row = 0; row < table.rows.size(); ++row) {
            for (const common::TableGrid::Cell& place : grid.rows()[row]) {
                if (place.count == 0) continue;
                const TableParts::Cell& cell = table.rows[row].cells[place.first];
                ContentMeter meter(measuring_, reading_);
                columns.add({place.column, place.columns, meter.measureItem(cell.element, *cell.style->parent)});
            }
        }
        columns.complete();
        add(columns.content());
        return widths_;
    }

private:
    void addNode(pugi::xml_node node, const ComputedStyle& parent) {
        reading_.looks.spend();
        if (node.type() != pugi::node_element) {
            addText(node.value(), parent);
        } else if (const ComputedStyle* style = reading_.styleIfSeen(node, parent)) {
            addElement(node, asLineOrRow(node, *style, reading_));
        }
    }

    void addElement(pugi::xml_node element, const ComputedStyle& style) {
        const std::string_view name = element.name();
        if (name == "br") return endLine();
        if (name == "img") return addImage(element, style);
        if (name == "math") return addFormula(element, style);
        if (const pugi::xml_node math = formulaBesideDrawing(element)) return addFormula(math, *style.parent);
        if (const auto text = fieldText(element)) return addText(*text, style);
        double sides = widthOfSides(style);
        if (style.display == Display::inlined) {
            if (!style.touchesWords || style.standsApart(style.sideBehind())) addText(" ", style);
            add({0, sides, sides});
            return void(measure(element, style));
        }
        ContentMeter meter(measuring_, reading_);
        const std::unique_ptr<TableParts> table = tablePartsOf(element, style, reading_);
        ContentWidths inner = table ? meter.measureTable(*table) : meter.measure(element, style);
        if (const int width = toTwips(style.width, 0); width > 0)
            inner.line = style.display == Display::table ? std::max<double>(inner.line, width) : width;
        if (isInRow(style)) {
            sides += betweenCells + (open_.line > 0 ? toTwips(style.parent->items.gap, 0) : 0);
        } else {
            endLine();
        }
        const double leastSides = isOneOf(name, {"ul", "ol"}) ? std::min<double>(sides, roomForSign) : sides;
        add({inner.word + leastSides, inner.unbroken + sides, inner.line + sides, inner.letters});
        endItem(style);
    }

    void addAddedText(Part part, pugi::xml_node element, const ComputedStyle& style) {
        if (const ComputedStyle* added = reading_.cascade.styleOfText(part, element, style))
            addText(reading_.addedTexts.textOf(*added, element), *added);
    }

    void addImage(pugi::xml_node image, const ComputedStyle& style) {
        if (!measuring_.hasPictures) return;
        const PictureFile* file = reading_.pictureOf(image, style);
        if (!file) return addText(image.attribute("alt").value(), style);
        const double width = wantedSize(*file, style, 0).width;
        endWord();
        add({width, width, width > 0 ? width : file->size.width});
        endWord();
    }

    /// In one line it is about as wide as when it is set.
    void addFormula(pugi::xml_node math, const ComputedStyle& style) {
        if (const auto equation = equationOf(math, {})) addText(document::linearText(*equation), style);
    }

    void addText(std::string_view text, const ComputedStyle& style) {
        const double size = static_cast<double>(reading_.formats.fontSizeOf(style)) / 2 * document::twipsInPoint;
        LetterWidths::Font& font = reading_.letterWidths.fontOf(style, measuring_.precision);
        const auto widthOf = [&](char32_t character) {
            if (character >= firstSquareCharacter) return size;
            if (style.upperCase && character >= 'a' && character <= 'z') character -= 'a' - 'A';
            return size * font.widthOf(character);
        };
        const bool isUnbroken = style.whiteSpace == WhiteSpace::unbroken;
        while (!text.empty()) {
            const char32_t character = takeCharacter(text);
            if (character == '\n' && style.keepsLineBreaks()) {
                endLine();
            } else if (character == '\t' && style.keepsBlanks()) {
                open_.line = (std::floor(open_.line / betweenTabs) + 1) * betweenTabs;
                endWord();
            } else if (character > ' ') {
                const double width = widthOf(character);
                add({width, width, width, width});
                if (character == '-' || character >= firstSquareCharacter) endWord(isUnbroken);
            } else if (open_.word > 0 || style.keepsBlanks()) {
                open_.unbroken += widthOf(' ');
                open_.line += widthOf(' ');
                endWord(isUnbroken);
            }
        }
    }

    void add(const ContentWidths& more) {
        widths_.word = std::max(widths_.word, open_.word += more.word);
        widths_.unbroken = std::max(widths_.unbroken, open_.unbroken += more.unbroken);
        widths_.line = std::max(widths_.line, open_.line += more.line);
        widths_.letters = std::max(widths_.letters, open_.letters += more.letters);
    }

    void endWord(bool isUnbroken = false) {
        open_.word = open_.letters = 0;
        if (!isUnbroken) open_.unbroken = 0;
    }

    void endLine() { open_ = {}; }

    void endItem(const ComputedStyle& item) {
        if (!isInRow(item)) return endLine();
        const ComputedStyle& container = *item.parent;
        if (container.items.mayWrap) endWord();
        if (container.display != Display::grid) return;
        const int columns = container.items.columns ? std::ssize(*container.items.columns) : 1;
        if (++itemCount_ % columns == 0) endLine();
    }

    const Measuring measuring_;
    Reading& reading_;
    ContentWidths widths_;
    ContentWidths open_;  // since the last word and line ended
    int itemCount_ = 0;   // of a grid
};

}  // namespace

ContentWidths measureContent(pugi::xml_node element, const ComputedStyle& style, Measuring measuring,
                             Reading& reading) {
    return ContentMeter(measuring, reading).measure(element, style);
}

ContentWidths measureItem(pugi::xml_node node, const ComputedStyle& parent, Measuring measuring, Reading& reading) {
    return ContentMeter(measuring, reading).measureItem(node, parent);
}

}  // namespace folioport::html
