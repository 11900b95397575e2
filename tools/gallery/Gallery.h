#pragma once

#include <QTabBar>
#include <QWidget>
#include <array>

#include "app/controls/Skin.h"
#include "tools/gallery/GalleryPage.h"

class QCheckBox;
class QStackedLayout;

namespace folioport::tools {

/// The window: a tab for each page, and switches for the skin and the number of items.
class Gallery : public QWidget {
public:
    Gallery();
    ~Gallery() override;

    void showPage(int index);
    void setDark(bool dark);
    GalleryPage& page() const;

private:
    void fillPage();

    controls::Skin skin_;
    QTabBar* tabs_;
    QCheckBox *dark_, *many_;
    QStackedLayout* pages_;
    std::array<int, std::size(galleryPages)> itemCounts_{};
};

}  // namespace folioport::tools
