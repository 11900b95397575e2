/*
 * Shows text looks in an upper list and picture transitions in a lower one, and opens three small
 * windows that share one magnetic manager. The constructor draws the sample photos, gives both
 * lists pointers to them, loads the text presets and fills the category box, whose choice then
 * decides what the upper list holds. The scenes run on one page in their given order, so a later
 * one starts from what the earlier ones left behind.
 */
#include <QApplication>
#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>
#include <QTest>
#include <QVBoxLayout>
#include <QWindow>

#include "app/mediacontrols/lists/effects/TVideoComposeListView.h"
#include "app/mediacontrols/lists/texts/TTextListView.h"
#include "app/mediacontrols/magnetic/TDorvMagnetic.h"
#include "app/mediacontrols/magnetic/TDorvMagneticManager.h"
#include "tools/gallery/GalleryPage.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace mediacontrols;

/// Looks of texts and ways from one picture to another, which play under the pointer, and windows that snap.
class PreviewPage : public GalleryPage {
public:
    PreviewPage();
    // The lists point at the image lists, which are members and so go before the base class
    // deletes its child widgets. Deleting the lists here keeps those pointers good to the end. A
    // deleted widget leaves its parent, so neither is deleted twice.
    ~PreviewPage() override {
        delete texts_;  // before their pictures
        delete effects_;
    }

    void setSkin(controls::Skin* skin) override;
    void setItemCount(int count) override;
    std::vector<Scene> scenes() override;

private:
    void showMagneticWindows();
    void hover(TDynamicListView* list, int index);

    ImageList landscape_, landscapes_, small_;
    TTextListView* texts_;
    TVideoComposeListView* effects_;
    QComboBox* category_;
    TDorvMagneticManager manager_;
    // Stays empty until the button is first clicked. The windows are children of the page, which
    // deletes them.
    QList<QWidget*> windows_;
};

PreviewPage::PreviewPage() : texts_(new TTextListView), effects_(new TVideoComposeListView), category_(new QComboBox) {
    const qreal ratio = devicePixelRatioF();
    // Photo 4 also serves as the small picture. Both sizes have the shape 8 to 5, so the two show
    // the same hills.
    landscape_.Add(samplePhoto(4, {128, 80}, ratio));
    for (const int number : {2, 7}) landscapes_.Add(samplePhoto(number, {128, 80}, ratio));

    small_.Add(samplePhoto(4, {24, 15}, ratio));

    texts_->SetLargeImages(&landscape_);
    texts_->SetSmallImages(&small_);
    texts_->SetLoadPresetPath(QApplication::applicationDirPath() + "/textpresets.xml");
    texts_->Load();
    // Category -1 comes first, so entry 0 of the box stands for -1 and entry 1 for category 0.
    // That is why an index from the box is lowered by 1 before it goes to Fill.
    for (int index = -1; index < texts_->GetCategoriesCount(); ++index)
        category_->addItem(texts_->GetCategoryName(index));
    effects_->SetLargeImages(&landscapes_);
    effects_->SetSmallImages(&small_);
    effects_->Fill(-1);
    auto* magnetic = new QPushButton("Magnetic &windows");

    auto* bar = new QHBoxLayout;
    bar->addWidget(new QLabel("Texts"));
    bar->addWidget(category_);
    bar->addStretch();
    bar->addWidget(magnetic);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addLayout(bar);
    layout->addWidget(texts_, 2);
    layout->addWidget(new QLabel("Effects"));
    layout->addWidget(effects_, 1);
    setFocusProxy(texts_);
    // Connected only after the box has its entries, because the first entry moves the index from
    // -1 to 0 and would already call Fill.
    connect(category_, &QComboBox::currentIndexChanged, this, [this](int index) { texts_->Fill(index - 1); });
    connect(magnetic, &QPushButton::clicked, this, [this] { showMagneticWindows(); });
}

void PreviewPage::setSkin(controls::Skin* skin) {
    texts_->SetSkinData(skin);
    effects_->SetSkinData(skin);
}

// Up to 100 the list stays as its category fills it. Above that it is padded with copies of one
// preset: if a category gives 30 looks and 1,000 are wanted, 970 copies follow.
void PreviewPage::setItemCount(int count) {
    texts_->Fill(category_->currentIndex() - 1);
    if (count <= 100) return;
    const TextListView::TextPreset preset{"Copy", texts_->GetEffectInfo(-1, 0)};
    texts_->BeginUpdate();
    while (texts_->GetCount() < count) texts_->AddItem(preset);
    texts_->EndUpdate();
}

// Makes the windows on the first call; later calls put the same ones back in their places and show
// them again.
void PreviewPage::showMagneticWindows() {
    static constexpr const char* texts[] = {"I lead: who touches me comes along.", "Drag me to another window.",
                                            "Drag me to the edge of the screen."};
    if (windows_.isEmpty()) {
        for (const char* text : texts) {
            auto* window = new QWidget(this, Qt::Tool);
            window->setWindowTitle("Magnetic");
            auto* label = new QLabel(text);
            label->setWordWrap(true);
            label->setAlignment(Qt::AlignCenter);
            (new QVBoxLayout(window))->addWidget(label);
            auto* magnetic = new TDorvMagnetic(window);
            // True for the first window only, since each is appended after this line.
            magnetic->SetFollowMe(windows_.isEmpty());
            magnetic->SetMagneticManager(&manager_);
            windows_.append(window);
        }
    }
    QPoint corner = mapToGlobal(QPoint(40, 60));
    for (QWidget* window : windows_) {
        window->resize(180, 110);
        window->move(corner);
        window->show();
        // The step of 220 is wider than a window's 180, so the windows start apart and have to be
        // dragged together.
        corner += QPoint(220, 40);
    }
}

// Sends the move through the top-level window, so Qt itself finds the widget under the pointer.
// The point therefore goes from the list's viewport to window coordinates, and the window must
// have been shown to have a handle.
void PreviewPage::hover(TDynamicListView* list, int index) {
    const QPoint point = list->visualRect(list->model()->index(index, 0)).center();
    QTest::mouseMove(window()->windowHandle(), list->viewport()->mapTo(window(), point));
}

std::vector<GalleryPage::Scene> PreviewPage::scenes() {
    const auto select = [this] {
        QApplication::processEvents();  // the window becomes active
        texts_->setFocus();
        texts_->setCurrentIndex(texts_->model()->index(1, 0));
    };
    return {
        {"selected", select},
        {"playing",
         [this] {
             hover(effects_, 2);
             // Gives the transition time to get under way before the scene counts as shown.
             QTest::qWait(300);
         }},
        {"list",
         [this] {
             texts_->SetViewStyle(vsList);
             effects_->SetViewStyle(vsReport);
         }},
        {"plain",
         [this] {
             // Undoes the views of the scene before, so that only the missing skin makes the
             // difference.
             texts_->SetViewStyle(vsIcon);
             effects_->SetViewStyle(vsIcon);
             setSkin(nullptr);
         }},
        {"disabled", [this] { setEnabled(false); }},
    };
}

}  // namespace

std::unique_ptr<GalleryPage> makePreviewPage() { return std::make_unique<PreviewPage>(); }

}  // namespace folioport::tools
