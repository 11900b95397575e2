#pragma once

#include <QWidget>
#include <functional>
#include <memory>
#include <vector>

namespace folioport::controls {
class Skin;
}

namespace folioport::tools {

/// A page of the gallery: one group of controls, filled with samples.
class GalleryPage : public QWidget {
public:
    /// A state that is worth a picture. Mouse and keys bring it about.
    struct Scene {
        const char* name;
        std::function<void()> show;
    };

    /// Null shows the controls as they are without a skin.
    virtual void setSkin(controls::Skin* skin) = 0;
    virtual void setItemCount(int count) = 0;
    virtual std::vector<Scene> scenes() = 0;
    /// Whether all that the page loads in the background is there.
    virtual bool isComplete() const { return true; }
};

struct GalleryPageKind {
    const char* name;  // of its pictures
    const char* title;
    std::unique_ptr<GalleryPage> (*make)();
};

std::unique_ptr<GalleryPage> makeStripPage();
std::unique_ptr<GalleryPage> makeGridPage();
std::unique_ptr<GalleryPage> makeListPage();
std::unique_ptr<GalleryPage> makeTablePage();
std::unique_ptr<GalleryPage> makeFolderPage();
std::unique_ptr<GalleryPage> makePreviewPage();
std::unique_ptr<GalleryPage> makeTimelinePage();

inline constexpr GalleryPageKind galleryPages[] = {
    {"strip", "Page strip", &makeStripPage},   {"grid", "Grouped grid", &makeGridPage},
    {"list", "List", &makeListPage},           {"table", "Table", &makeTablePage},
    {"folder", "Folder", &makeFolderPage},     {"timeline", "Timeline", &makeTimelinePage},
    {"preview", "Previews", &makePreviewPage},
};

}  // namespace folioport::tools
