#include "components/html/reader/tables/TableParts.h"

#include <algorithm>

#include "components/html/reader/Reading.h"
#include "components/html/tree/names.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

/// Sorts what stands in a table.
class PartCollector {
public:
    PartCollector(TableParts& table, Reading& reading) : table_(table), reading_(reading) {}

    void collect() {
        addChildren(table_.element, *table_.style, body_);
        endGroup(body_);
        for (Rows* rows : {&head_, &body_, &foot_}) std::ranges::move(*rows, std::back_inserter(table_.rows));
    }

private:
    using Rows = std::vector<TableParts::Row>;

    void addChildren(pugi::xml_node parent, const ComputedStyle& parentStyle, Rows& rows) {
        for (const pugi::xml_node child : parent.children()) {
            if (child.type() != pugi::node_element) {
                if (!trim(child.value()).empty()) table_.others.push_back(child);
            } else if (isOneOf(child.name(), {"col", "colgroup"})) {
                addColumns(child, parentStyle);
            } else if (const ComputedStyle* style = reading_.styleIfSeen(child, parentStyle)) {
                addElement(child, *style, rows);
            }
        }
    }

    void addElement(pugi::xml_node element, const ComputedStyle& style, Rows& rows) {
        const std::string_view name = element.name();
        if (style.display == Display::cell) {
            if (rows.empty() || rows.back().element != element.parent())
                rows.push_back({element.parent(), style.parent, {}, &rows == &head_});
            rows.back().cells.push_back({element, &style});
        } else if (style.display == Display::row) {
            rows.push_back({element, &style, {}, &rows == &head_});
            addChildren(element, style, rows);
        } else if (name == "form") {
            addChildren(element, style, rows);
        } else if (style.display == Display::rowGroup) {
            Rows& group = name == "thead" && head_.empty() ? head_ : name == "tfoot" ? foot_ : rows;
            endGroup(group);
            addChildren(element, style, group);
            endGroup(group);
        } else {
            table_.others.push_back(element);
        }
    }

    void addColumns(pugi::xml_node element, const ComputedStyle& parent) {
        constexpr int widestSpan = 64;
        const ComputedStyle& style = reading_.cascade.styleOf(element, parent);
        for (const pugi::xml_node column : element.children("col")) addColumns(column, style);
        if (element.child("col")) return;
        const int span = std::clamp(leadingNumber(element.attribute("span").value()), 1, widestSpan);
        table_.columnWidths.insert(table_.columnWidths.end(), span, style.width);
    }

    static void endGroup(Rows& rows) {
        int count = 0;
        for (auto row = rows.rbegin(); row != rows.rend() && row->rowsToGroupEnd == 0; ++row)
            row->rowsToGroupEnd = ++count;
    }

    TableParts& table_;
    Reading& reading_;
    Rows head_, body_, foot_;
};

}  // namespace

std::unique_ptr<TableParts> tablePartsOf(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    // Pages make their tables blocks so that they can scroll.
    if (style.display != Display::table && element.name() != std::string_view("table")) return nullptr;
    auto table = std::make_unique<TableParts>(TableParts{element, &style});
    PartCollector(*table, reading).collect();
    const auto hasCells = [](const TableParts::Row& row) { return !row.cells.empty(); };
    return std::ranges::any_of(table->rows, hasCells) ? std::move(table) : nullptr;
}

common::TableGrid gridOf(const TableParts& table, int& spareCells) {
    std::vector<std::vector<common::TableGrid::Span>> spans;
    for (const TableParts::Row& row : table.rows) {
        std::vector<common::TableGrid::Span>& ofRow = spans.emplace_back();
        for (const TableParts::Cell& cell : row.cells) {
            const int rows = leadingNumberIfAny(cell.element.attribute("rowspan").value()).value_or(1);
            const int columns =
                cell.columns > 0 ? cell.columns : leadingNumber(cell.element.attribute("colspan").value());
            ofRow.push_back({columns, rows == 0 ? row.rowsToGroupEnd : std::min(rows, row.rowsToGroupEnd)});
        }
    }
    return {spans, spareCells};
}

std::unique_ptr<TableParts> singleCellOf(pugi::xml_node block, const ComputedStyle& style, Length width) {
    const TableParts::Row row{.element = block, .style = &style, .cells = {{block, &style}}, .rowsToGroupEnd = 1};
    return std::make_unique<TableParts>(TableParts{block, &style, {row}, {width}});
}

}  // namespace folioport::html
