#include <QApplication>
#include <QProcess>
#include <QStringList>
#include <cstdio>
#include <memory>
#include <vector>

#include "app/controls/SkinStyle.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/benchmark.h"
#include "tools/gallery/screenshots.h"

using namespace folioport;

namespace {

constexpr char timelines[] = "timelines";

// Qt learns of the screen's ratio when it starts, so each has a process of its own.
int saveScreenshotsAtAllRatios(const char* program, const char* folder) {
    std::vector<std::unique_ptr<QProcess>> processes;
    for (const char* ratio : {"1", "1.5", "2"}) {
        qputenv("QT_SCALE_FACTOR", ratio);
        processes.push_back(std::make_unique<QProcess>());
        processes.back()->setProcessChannelMode(QProcess::ForwardedChannels);
        processes.back()->start(program, {"--screenshots", folder, ratio});
    }
    int failures = 0;
    for (const auto& process : processes)
        failures +=
            !process->waitForFinished(-1) || process->exitStatus() != QProcess::NormalExit || process->exitCode() != 0;
    return failures;
}

}  // namespace

int main(int argc, char** argv) {
    const QByteArray option = argc > 1 ? argv[1] : "";
    const bool isBenchmark = option == "--bench", savesScreenshots = option == "--screenshots" && argc > 2;
    if (argc > 1 && !isBenchmark && !savesScreenshots) {
        std::fputs(
            "gallery                     shows the controls\n"
            "gallery --screenshots DIR   saves every page as pictures in DIR\n"
            "gallery --bench             measures them\n"
            "gallery --bench timelines   measures these only\n",
            stderr);
        return 2;
    }
    if (argc > 1) qputenv("QT_QPA_PLATFORM", "offscreen");
    if (savesScreenshots && argc == 3) return saveScreenshotsAtAllRatios(argv[0], argv[2]);
    // Timelines are large enough without it.
    const bool isTimelineBenchmark = isBenchmark && argc > 2 && QByteArray(argv[2]) == timelines;
    if (isBenchmark) qputenv("QT_SCALE_FACTOR", isTimelineBenchmark ? "1" : "2");

    QApplication application(argc, argv);
    QApplication::setStyle(new controls::SkinStyle);
    if (isTimelineBenchmark) return !tools::measureTimelines();
    if (isBenchmark) {
        const bool areMet = tools::measureItemViews();
        return QProcess::execute(argv[0], {"--bench", timelines}) != 0 || !areMet;
    }
    if (savesScreenshots) return !tools::saveScreenshots(argv[2], argv[3]);
    tools::Gallery gallery;
    gallery.show();
    gallery.showPage(0);
    return QApplication::exec();
}
