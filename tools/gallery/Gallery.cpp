#include "tools/gallery/Gallery.h"

#include <QApplication>
#include <QCheckBox>
#include <QHBoxLayout>
#include <QStackedLayout>
#include <QToolTip>
#include <QVBoxLayout>

namespace folioport::tools {

Gallery::Gallery()
    : tabs_(new QTabBar),
      dark_(new QCheckBox("&Dark")),
      many_(new QCheckBox("&Many items")),
      pages_(new QStackedLayout) {
    setWindowTitle("Gallery");
    resize(722, 560);
    auto* bar = new QHBoxLayout;
    bar->setSpacing(16);
    bar->addWidget(tabs_);
    bar->addStretch();
    bar->addWidget(many_);
    bar->addWidget(dark_);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(12, 8, 12, 12);
    layout->addLayout(bar);
    layout->addLayout(pages_);

    tabs_->setDrawBase(false);
    for (const GalleryPageKind& kind : galleryPages) {
        tabs_->addTab(kind.title);
        pages_->addWidget(kind.make().release());
    }
    setDark(false);
    connect(tabs_, &QTabBar::currentChanged, this, [this](int index) { showPage(index); });
    connect(dark_, &QCheckBox::toggled, this, [this](bool on) { setDark(on); });
    connect(many_, &QCheckBox::toggled, this, [this] { fillPage(); });
}

Gallery::~Gallery() {
    while (QLayoutItem* item = pages_->takeAt(0)) {
        delete item->widget();
        delete item;
    }
}

GalleryPage& Gallery::page() const { return static_cast<GalleryPage&>(*pages_->currentWidget()); }

void Gallery::showPage(int index) {
    tabs_->setCurrentIndex(index);
    pages_->setCurrentIndex(index);
    fillPage();
    page().setFocus();
}

void Gallery::setDark(bool dark) {
    dark_->setChecked(dark);
    skin_.SetColors(dark ? controls::SkinColors::dark() : controls::SkinColors::light());
    QApplication::setPalette(skin_.palette());
    QToolTip::setPalette(skin_.palette());
    for (int index = 0; index < pages_->count(); ++index)
        static_cast<GalleryPage*>(pages_->widget(index))->setSkin(&skin_);
}

// Only when it is seen: many items take their time.
void Gallery::fillPage() {
    const int count = many_->isChecked() ? 100'000 : 100;
    int& present = itemCounts_[static_cast<std::size_t>(pages_->currentIndex())];
    if (std::exchange(present, count) != count) page().setItemCount(count);
}

}  // namespace folioport::tools
