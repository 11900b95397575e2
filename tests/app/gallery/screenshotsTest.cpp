/*
 * Runs the gallery program once in its screenshot mode and checks the pictures it leaves in a
 * temporary folder: one for each scene, skin and device pixel ratio, 7 × 2 × 3 = 42 in all. Each
 * must have the expected width and, near its top left corner, the ground colour of its skin.
 */
#include <QDir>
#include <QImage>
#include <QProcess>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include "app/controls/SkinColors.h"

namespace folioport::tools {

TEST(Gallery, SavesEveryPageInEverySkinAndRatio) {
    QTemporaryDir folder;
    QProcess gallery;
    gallery.setProcessChannelMode(QProcess::MergedChannels);
    gallery.start(GALLERY, {"--screenshots", folder.path()});
    ASSERT_TRUE(gallery.waitForFinished(-1));
    EXPECT_EQ(gallery.exitCode(), 0) << gallery.readAll().toStdString();

    const QString scenes[] = {"strip-selected",  "grid-selected", "list-selected",  "table-selected",
                              "folder-selected", "timeline-drag", "preview-playing"};
    const std::pair<QString, double> ratios[] = {{"1", 1}, {"1.5", 1.5}, {"2", 2}};
    for (const QString& scene : scenes)
        for (const auto& [ratioName, ratio] : ratios)
            for (const bool dark : {false, true}) {
                const QString name = QStringLiteral("%1-%2-%3.png").arg(scene, dark ? "dark" : "light", ratioName);
                const QImage picture(folder.filePath(name));
                // Widths are in device pixels: 722 × 1.5 = 1083. A missing picture loads as a null
                // image of width 0 and fails here.
                EXPECT_EQ(picture.width(), std::lround(722 * ratio)) << name.toStdString();
                const auto& colors = dark ? controls::SkinColors::dark() : controls::SkinColors::light();
                EXPECT_EQ(picture.pixelColor(2, 2), colors.ground) << name.toStdString();
            }
}

}  // namespace folioport::tools
