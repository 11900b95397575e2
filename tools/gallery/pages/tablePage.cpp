/*
 * Lists sample files in four columns and sorts them by the column whose header is clicked. Each
 * item keeps its file's raw values beside the texts it shows, so sorting compares numbers as
 * numbers. A click changes the column or the direction and then calls sort, which works out an
 * order of indexes and hands it to the collection; new items go through the same sort.
 */
#include <QCollator>
#include <QDate>
#include <QTest>
#include <algorithm>
#include <numeric>

#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumns.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "tools/gallery/pages/ItemPage.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace itemview;

struct FileItem : UcpStandardListItem {
    explicit FileItem(const SampleFile& sample) : UcpStandardListItem(sample.name), file(sample) {}
    SampleFile file;
};

/// Documents with their kind, size and day. A click on a header sorts them.
class TablePage : public ItemPage {
public:
    TablePage() : TablePage(new UcpStackView, new UcpStandardListItemView) {}

private:
    TablePage(UcpStackView* view, UcpStandardListItemView* itemView)
        : ItemPage(view, itemView, new UcpStandardListCollection), columns_(view->GetColumns()) {
        view->SetItemHeight(26);
        view->SetLineSpacing(0);
        view->SetUseColumns(true);
        view->SetShowColumnHeader(true);
        view->SetColumnHeaderHeight(28);
        view->GetSelectedItems()->SetMultiSelect(true);
        itemView->SetLayout(UcpLayout::lColumns);
        itemView->SetThumbSize(18);

        columns_->SetAllowColumnsDestroying(true);
        // The order of these calls gives the columns their numbers. The sub items in makeItem and
        // the comparisons in sort rely on it: 0 is the name, 1 the kind, 2 the size and 3 the day.
        addColumn("Name", 300, TAlignment::taLeftJustify, "The name of the file");
        addColumn("Kind", 150, TAlignment::taLeftJustify, "What is in the file");
        addColumn("Size", 100, TAlignment::taRightJustify, "The size of the file");
        addColumn("Changed", 120, TAlignment::taRightJustify, "The day of the last change");
        // A second click on the sorted column turns the direction round; a click on another column
        // makes that one the sorted column.
        columns_->OnClick = [this](UcpStackView*, int column) {
            if (column == columns_->SortedColumn())
                columns_->SetForwardSort(!columns_->ForwardSort());
            else
                columns_->SetSortedColumn(column);
            sort();
        };
    }

    void addColumn(const QString& caption, int width, TAlignment alignment, const QString& hint) {
        auto* column = new UcpColumn(caption);
        column->SetWidth(width);
        column->SetAlignment(alignment);
        column->SetHint(hint);
        columns_->Add(column);
    }

    UcpItem* makeItem(int number) override {
        auto* item = new FileItem(sampleFile(number));
        // The sub items fill columns 1 to 3. Days are counted back from a fixed date, not from the
        // clock, so the page looks the same on every day.
        item->SetSubItems({item->file.kind, QStringLiteral("%L1 KB").arg(item->file.kilobytes),
                           QDate(2026, 12, 26).addDays(-item->file.day).toString(Qt::ISODate)});
        // Items whose numbers differ by a multiple of 12 share a picture: 1, 13 and 25 use slot 1,
        // and the first of them to be made draws it. Thousands of items thus need 12 small
        // pictures at most.
        auto& picture = pictures_[static_cast<std::size_t>(number) % pictures_.size()];
        if (!picture)
            picture = std::make_shared<UcpGraphicContainer>(samplePage(number, {14, 19}, devicePixelRatioF()));
        item->SetGraphicContainer(picture);
        return item;
    }
    void itemsMade() override { sort(); }

    std::vector<Scene> scenes() override {
        auto scenes = ItemPage::scenes();
        // Goes first, so the base page's scenes show a sorted table. The header is 28 high and
        // Name takes the first 300 across, so a click at 400, 14 lands in Kind, which reaches to
        // 450.
        scenes.insert(scenes.begin(), {"sorted", [this] {
                                           QTest::mouseClick(container_, Qt::LeftButton, {}, {400, 14});
                                       }});
        return scenes;
    }
    QPoint besideItems() override { return {4, 34}; }

    // Leaves the items alone while no column is chosen.
    void sort() {
        const int column = columns_->SortedColumn();
        if (column < 0) return;
        std::vector<const FileItem*> items;
        for (int index = 0; index < collection_->GetCount(); ++index)
            items.push_back(static_cast<FileItem*>(collection_->GetItem(index)));
        // Sort keys are made once for each item, which spares a full language comparison in every
        // step of the sort. Columns 2 and 3 compare numbers and get empty keys.
        std::vector<QCollatorSortKey> names;
        QCollator collator(QLocale(QLocale::English));
        // Puts "Invoice 2" before "Invoice 10".
        collator.setNumericMode(true);
        for (const FileItem* item : items)
            names.push_back(collator.sortKey(column == 1   ? item->file.kind
                                             : column == 0 ? item->file.name
                                                           : QString()));
        std::vector<int> order(items.size());
        std::iota(order.begin(), order.end(), 0);
        // Being stable, it leaves equal items in the order in which the collection gave them.
        std::ranges::stable_sort(order, [&](int a, int b) {
            // Swapping the two sides reverses the order and still answers false for equal items,
            // as a sort demands. Negating the result would not.
            if (!columns_->ForwardSort()) std::swap(a, b);
            const SampleFile &first = items[a]->file, &second = items[b]->file;
            if (column == 2) return first.kilobytes < second.kilobytes;
            // A larger day lies further back, so the forward direction begins with the oldest
            // file.
            if (column == 3) return first.day > second.day;
            return names[a] < names[b];
        });
        collection_->SetOrder(order);
    }

    UcpColumns* columns_;
    std::array<std::shared_ptr<UcpGraphicContainer>, 12> pictures_;
};

}  // namespace

std::unique_ptr<GalleryPage> makeTablePage() { return std::make_unique<TablePage>(); }

}  // namespace folioport::tools
