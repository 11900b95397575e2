#include <QApplication>
#include <QProcess>
#include <cstdio>

#include "app/controls/SkinStyle.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/screenshots.h"

using namespace folioport;

namespace {

// Qt takes the ratio of the screen when it starts, so each has a process of its own.
bool saveScreenshotsAtAllRatios(const char* program, const QString& folder) {
    for (const char* ratio : {"1", "1.5", "2"}) {
        qputenv("QT_SCALE_FACTOR", ratio);
        if (QProcess::execute(program, {"--screenshots", folder, ratio}) != 0) return false;
    }
    return true;
}

}  // namespace

int main(int argc, char** argv) {
    const QByteArray option = argc > 1 ? argv[1] : "";
    if (argc > 1 && (option != "--screenshots" || argc < 3)) {
        std::fputs(
            "gallery                     shows the controls\n"
            "gallery --screenshots DIR   saves every page as pictures in DIR\n",
            stderr);
        return 2;
    }
    if (argc > 1) qputenv("QT_QPA_PLATFORM", "offscreen");
    if (argc == 3) return saveScreenshotsAtAllRatios(argv[0], argv[2]) ? 0 : 1;

    QApplication application(argc, argv);
    QApplication::setStyle(new controls::SkinStyle);
    if (argc == 4) return tools::saveScreenshots(argv[2], argv[3]) ? 0 : 1;
    tools::Gallery gallery;
    gallery.show();
    gallery.showPage(0);
    return QApplication::exec();
}
