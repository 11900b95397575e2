/*
 * Goes through all gallery pages in light and then in dark, shows each scene, waits until the page
 * is complete and saves a picture of the whole gallery. The scenes of a page share one gallery and
 * run in their given order.
 */
#include "tools/gallery/screenshots.h"

#include <QDir>
#include <QTest>

#include "tools/gallery/Gallery.h"

namespace folioport::tools {

bool saveScreenshots(const QString& folder, const QString& ratio) {
    constexpr int longestWait = 60'000;  // ms, on a busy machine
    if (!QDir().mkpath(folder)) return false;
    bool isComplete = true;
    for (const bool dark : {false, true}) {
        int index = 0;
        for (const GalleryPageKind& kind : galleryPages) {
            Gallery gallery;  // no scene knows of the ones before
            gallery.setDark(dark);
            gallery.show();
            gallery.showPage(index++);
            for (const GalleryPage::Scene& scene : gallery.page().scenes()) {
                scene.show();
                // After a timeout or a failed save the loop goes on, so the other pictures are
                // still made and only the answer turns false.
                isComplete &= QTest::qWaitFor([&] { return gallery.page().isComplete(); }, longestWait);
                const QString name = QStringLiteral("%1/%2-%3-%4-%5.png")
                                         .arg(folder, kind.name, scene.name, dark ? "dark" : "light", ratio);
                isComplete &= gallery.grab().save(name, nullptr, 80);
            }
        }
    }
    return isComplete;
}

}  // namespace folioport::tools
