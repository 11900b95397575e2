#include "tools/gallery/benchmark.h"

#include <QAbstractListModel>
#include <QListView>
#include <QProcess>
#include <QScrollBar>
#include <QTest>
#include <algorithm>
#include <array>
#include <cstdio>
#include <fstream>

#include "app/controls/Skin.h"
#include "app/controls/SkinScrollBar.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/folders/UcpFileCollection.h"
#include "app/itemview/groups/UcpStandardGroup.h"
#include "app/itemview/groups/UcpStandardGroupHeaderView.h"
#include "app/itemview/groups/UcpStandardGroups.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "platform/files/TemporaryFolder.h"
#include "tools/gallery/measuring.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace itemview;

constexpr QSize windowSize(1200, 860);
constexpr int many = 100'000, few = 100;
constexpr int groupSize = 100;

/// The same pictures for all views.
class Pictures {
public:
    explicit Pictures(QSize size) {
        for (int number = 0; auto& picture : pictures_)
            picture = std::make_shared<UcpGraphicContainer>(samplePhoto(number++, size, 2));
    }
    const std::shared_ptr<UcpGraphicContainer>& of(int item) const {
        return pictures_[static_cast<std::size_t>(item) % pictures_.size()];
    }

private:
    std::array<std::shared_ptr<UcpGraphicContainer>, 60> pictures_;
};

class PictureModel : public QAbstractListModel {
public:
    explicit PictureModel(const Pictures& pictures) : pictures_(pictures) {
        for (int number = 0; number < 60; ++number)
            pixmaps_.push_back(QPixmap::fromImage(pictures_.of(number)->GetGraphic()));
    }
    int rowCount(const QModelIndex&) const override { return many; }
    QVariant data(const QModelIndex& index, int role) const override {
        if (role == Qt::DisplayRole) return QString::number(index.row());
        if (role == Qt::DecorationRole) return pixmaps_[index.row() % pixmaps_.size()];
        return {};
    }

private:
    const Pictures& pictures_;
    QList<QPixmap> pixmaps_;
};

struct Kind {
    const char* name;
    bool isGrid;
    bool isGrouped;
};

/// A window with one view, and ways to work it.
class BenchWindow {
public:
    BenchWindow(const Kind& kind, const Pictures& pictures, int count) : kind_(kind), pictures_(pictures) {
        LinesView* view = nullptr;
        if (kind.isGrid) {
            auto* grid = new UcpWrappedLineView(&owner_);
            grid->SetItemWidth(160);
            grid->SetItemHeight(130);
            grid->SetItemSpacing(10);
            itemView_.SetThumbAlignment(UcpThumbAlignment::taThumbTop);
            itemView_.SetThumbSize(110);
            view = grid;
        } else {
            auto* stack = new UcpStackView(&owner_);
            stack->SetItemHeight(24);
            stack->SetLineSpacing(0);
            view = stack;
        }
        view_ = view;
        view->SetShowInGroups(kind.isGrouped);
        view->SetGroupHeaderView(&header_);
        view->SetAllowSoftScroll(false);
        view->ItemsOffsets().Left = 10;  // a rubber band begins there
        itemView_.SetLayout(UcpLayout::lThumbText);
        collection_.SetAllowItemsDestroying(true);
        container_.SetView(view);
        container_.SetItemView(&itemView_);
        container_.SetCollection(&collection_);
        container_.SetSkinData(&skin_);
        view->GetSelectedItems()->SetMultiSelect(true);
        view->SetSkinDataName("UcpItemView");
        itemView_.SetSkinDataName("UcpItemView");
        header_.SetSkinDataName("UcpItemView");
        container_.resize(windowSize);
        container_.show();
        fill(count);
        container_.setFocus();
        container_.activateWindow();
        areAllMet &= QTest::qWaitForWindowActive(&container_);
    }
    ~BenchWindow() { collection_.Clear(); }

    void fill(int count) {
        auto* groups = static_cast<UcpStandardGroups*>(collection_.GetGroups());
        collection_.BeginUpdate();
        for (int number = 0; number < count; ++number) {
            auto* item = new UcpStandardListItem(QString::number(number));
            item->SetGraphicContainer(pictures_.of(number));
            collection_.Add(item);
            if (!kind_.isGrouped) continue;
            if (number % groupSize == 0) {
                groups_.push_back(
                    std::make_unique<UcpStandardGroup>(QStringLiteral("Group %1").arg(number / groupSize)));
                groups->Add(groups_.back().get());
            }
            groups_.back()->Add(item);
        }
        collection_.EndUpdate();
    }

    void scrollTo(int position) {
        container_.VerticalScrollBar()->SetPosition(position);
        container_.repaint();
    }
    void scrollToEnd() { scrollTo(container_.VerticalScrollBar()->Max()); }
    void press(QPoint point, Qt::KeyboardModifiers modifiers = {}) {
        QTest::mousePress(&container_, Qt::LeftButton, modifiers, point);
    }
    void release(QPoint point, Qt::KeyboardModifiers modifiers = {}) {
        QTest::mouseRelease(&container_, Qt::LeftButton, modifiers, point);
        container_.repaint();
    }
    void click(QPoint point, Qt::KeyboardModifiers modifiers = {}) {
        press(point, modifiers);
        release(point, modifiers);
    }
    void key(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
        QTest::keyClick(&container_, key, modifiers);
        container_.repaint();
    }
    QPoint placeOf(int item) {
        const QRect rect = kind_.isGrouped ? view_->GetItemRectGrouped(collection_.TranslateIndexToGroup(item))
                                           : view_->GetItemRect(item);
        return rect.center();
    }
    int selected() { return view_->GetSelectedItems()->GetCount(); }

    UcpContainer& container() { return container_; }
    UcpStandardListCollection& collection() { return collection_; }

private:
    const Kind& kind_;
    const Pictures& pictures_;
    controls::Skin skin_;
    QObject owner_;
    UcpStandardListCollection collection_;
    std::vector<std::unique_ptr<UcpStandardGroup>> groups_;
    UcpStandardListItemView itemView_;
    UcpStandardGroupHeaderView header_;
    UcpContainer container_;
    LinesView* view_;
};

constexpr QPoint somewhere(100, 200), elsewhere(100, 500);

struct Gestures {
    double frame, click, key;
};

Gestures measureGestures(BenchWindow& window) {
    return {typical([&](int run) { window.scrollTo(40 + 13 * run); }),
            typical([&](int run) { window.click(run % 2 ? somewhere : elsewhere); }),
            typical([&](int run) { window.key(run % 2 ? Qt::Key_Up : Qt::Key_Down); })};
}

double measureListView(const Pictures& pictures, bool isGrid) {
    PictureModel model(pictures);
    QListView view;
    view.setUniformItemSizes(true);
    view.setVerticalScrollMode(QListView::ScrollPerPixel);
    if (isGrid) {
        view.setViewMode(QListView::IconMode);
        view.setGridSize({170, 130});
    }
    view.setIconSize(pictures.of(0)->GetGraphic().deviceIndependentSize().toSize());
    view.setModel(&model);
    view.resize(windowSize);
    view.show();
    areAllMet &= QTest::qWaitForWindowExposed(&view);
    return typical([&](int run) {
        view.verticalScrollBar()->setValue(40 + 13 * run);
        view.viewport()->repaint();
    });
}

struct Step {
    const char* what;
    double time;
};

std::vector<Step> measureSteps(const Kind& kind, const Pictures& pictures) {
    BenchWindow window(kind, pictures, many);
    std::vector<Step> steps;
    const auto step = [&](const char* what, int selected, const std::function<void()>& act) {
        steps.push_back({what, milliseconds(act)});
        if (window.selected() == selected) return;
        std::printf("%s, %s: selected are %d, not %d\n", kind.name, what, window.selected(), selected);
        areAllMet = false;
    };
    const QPoint end(windowSize.width() - 40, windowSize.height() - 4);
    step("Ctrl+A", many, [&] { window.key(Qt::Key_A, Qt::ControlModifier); });
    step("deleting one of all selected", many - 1, [&] {
        window.collection().Delete(many / 2);
        window.container().repaint();
    });
    window.press({4, window.placeOf(0).y()}, Qt::ControlModifier);
    QTest::mouseMove(&window.container(), {40, 100});
    window.scrollToEnd();
    step("a Ctrl band over all", 0, [&] {
        QTest::mouseMove(&window.container(), end);
        window.release(end, Qt::ControlModifier);
    });
    window.key(Qt::Key_Home);
    window.scrollToEnd();
    step("a Shift range over all", many - 1, [&] { window.click(window.placeOf(many - 2), Qt::ShiftModifier); });
    step("Clear", 0, [&] {
        window.collection().Clear();
        window.container().repaint();
    });
    return steps;
}

void measureView(const Kind& kind) {
    const Pictures pictures(kind.isGrid ? QSize(140, 96) : QSize(24, 16));
    const auto name = [&](const char* what) { return QStringLiteral("%1, %2").arg(kind.name, what); };
    const double listView = measureListView(pictures, kind.isGrid);
    const Gestures atFew = measureGestures(*std::make_unique<BenchWindow>(kind, pictures, few));
    const Gestures atMany = measureGestures(*std::make_unique<BenchWindow>(kind, pictures, many));

    report(name("a scrolled frame"), atMany.frame, "ms", 16, {});
    report(name("a scrolled frame"), atMany.frame, "ms", 1.5 * listView, "1.5 times a QListView");
    const QString ratio = "1.2 times as with 100 items";
    report(name("a scrolled frame"), atMany.frame, "ms", 1.2 * atFew.frame, ratio);
    report(name("a click"), atMany.click, "ms", 1.2 * atFew.click, ratio);
    report(name("a key"), atMany.key, "ms", 1.2 * atFew.key, ratio);

    // Each can be done only once, so a few windows do it, and the best counts.
    std::vector<Step> best;
    for (int run = 0; run < 4; ++run) {
        const std::vector<Step> steps = measureSteps(kind, pictures);
        if (best.empty()) best = steps;
        for (std::size_t index = 0; index < steps.size(); ++index)
            best[index].time = std::min(best[index].time, steps[index].time);
    }
    for (const Step& step : best) report(name(step.what), step.time, "ms", 50, {});
}

void measureFilling() {
    const Pictures pictures(QSize(10, 10));
    const Kind kind{"", true, false};
    BenchWindow window(kind, pictures, 0);
    const double before = usedMemory();
    report("filling, one Add at a time", milliseconds([&] {
               for (int number = 0; number < many; ++number)
                   window.collection().Add(new UcpStandardListItem(QString::number(number)));
               window.container().repaint();
           }),
           "ms", 100, {});
    report("an item without a picture", (usedMemory() - before) / many, "bytes", 300, {});
}

void measureFolder() {
    const TemporaryFolder folder(std::filesystem::temp_directory_path());
    for (int number = 0; number < many; ++number) std::ofstream(folder.path() / sampleFile(number).name.toStdString());
    const QString path = QString::fromStdString(folder.path().string());
    double ours = 1e9, ls = 1e9;
    for (int run = 0; run < 5; ++run) {
        QProcess process;
        process.setStandardOutputFile(QProcess::nullDevice());
        ls = std::min(ls, milliseconds([&] {
                          process.start("ls", {"-l", path});
                          process.waitForFinished(-1);
                      }));
        UcpFileCollection files;
        ours = std::min(ours, milliseconds([&] {
                            files.SetDirectory(path);
                            files.Sort();
                        }));
        areAllMet &= files.GetCount() == many;
    }
    report("a folder of 100,000 files, listed and sorted", ours, "ms", ls, "as ls -l");
}

}  // namespace

bool measureItemViews() {
    for (const Kind& kind : {Kind{"grid", true, false}, Kind{"grid in groups", true, true}, Kind{"list", false, false},
                             Kind{"list in groups", false, true}})
        measureView(kind);
    measureFilling();
    measureFolder();
    return areAllMet;
}

}  // namespace folioport::tools
