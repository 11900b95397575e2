#pragma once

#include <vector>

#include "app/controls/SkinScrollBar.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/groups/UcpSelectedItemsGrouped.h"
#include "app/itemview/groups/UcpStandardGroup.h"
#include "app/itemview/groups/UcpStandardGroups.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "tests/app/itemview/ViewWindow.h"

namespace folioport::itemview {

/// Fills each item with a colour that tells its index and whether it is selected.
class ColourItemView : public UcpItemView {
public:
    using UcpItemView::UcpItemView;
    void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        ++drawn;
        descriptor->painter().fillRect(descriptor->GetDrawRect(), colour(item->GetIndex(), state & isSelected));
    }
    static QColor colour(int index, bool isSelected) { return {index & 255, index >> 8, isSelected ? 255 : 100}; }

    int drawn = 0;
};

/// A view of `View` with items that it scrolls to at once. Its items area has the given size while a vertical scroll
/// bar is shown.
template <class View>
class ItemsWindow : public ViewWindow {
public:
    ItemsWindow(QSize area, int items) : ViewWindow(area), view(std::make_unique<View>()) {
        container->resize(area.width() + container->VerticalScrollBar()->sizeHint().width(), area.height());
        view->SetAllowSoftScroll(false);
        collection.SetAllowItemsDestroying(true);
        add(items);
        container->SetCollection(&collection);
        container->SetItemView(&itemView);
        container->SetView(view.get());
    }

    void add(int count) {
        for (int i = 0; i < count; ++i) collection.Add(new UcpStandardListItem(QString::number(i)));
    }
    /// Puts the items into groups of these sizes, in their order.
    void group(std::vector<int> sizes) {
        auto* list = static_cast<UcpStandardGroups*>(collection.GetGroups());
        int next = 0;
        for (int size : sizes) {
            groups.push_back(std::make_unique<UcpStandardGroup>());
            for (int i = 0; i < size; ++i) groups.back()->Add(collection.GetItem(next++));
            list->Add(groups.back().get());
        }
        view->SetShowInGroups(true);
    }
    void scrollTo(int position) { container->VerticalScrollBar()->SetPosition(position); }
    int position() { return container->VerticalScrollBar()->Position(); }

    UcpSelectedItemsGrouped& selection() { return *view->groupedSelection(); }
    std::vector<int> selected() {
        std::vector<int> indices;
        for (int i = 0; i < selection().GetCount(); ++i) indices.push_back(selection().GetItemIndex(i));
        std::ranges::sort(indices);
        return indices;
    }

    std::vector<std::unique_ptr<UcpStandardGroup>> groups;
    UcpStandardListCollection collection;
    ColourItemView itemView;
    std::unique_ptr<View> view;
};

}  // namespace folioport::itemview
