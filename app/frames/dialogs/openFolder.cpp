#include "app/frames/dialogs/openFolder.h"

#include <QPointer>
#include <QProcess>
#include <QWidget>

#include "app/frames/dialogs/ShowMessageDlg.h"
#include "app/languages/languages.h"
#include "app/util/fileUrls.h"
#include "app/util/shellFolders.h"

namespace folioport::window {

// QDesktopServices can't tell whether xdg-open finds a program. It may last as long as the file manager, which outlives
// this program: so nobody owns the process until it has ended.
void openFolder(QWidget* parent, const std::filesystem::path& folder) {
    auto* opener = new QProcess;
    opener->setStandardOutputFile(QProcess::nullDevice());
    opener->setStandardErrorFile(QProcess::nullDevice());
    const auto end = [opener, window = QPointer(parent), folder](bool isShown) {
        opener->deleteLater();
        if (isShown || !window) return;
        const QString path = DorvUTILS::DisplayNameABS(folder, true);
        ShowMessageDlg(window, languages::text("errNoFileManager", path), MessageType::information);
    };
    QObject::connect(opener, &QProcess::finished, [end](int code) {
        constexpr int noProgram = 3, failed = 4;  // of xdg-open
        end(code != noProgram && code != failed);
    });
    QObject::connect(opener, &QProcess::errorOccurred, [end](QProcess::ProcessError error) {
        if (error == QProcess::FailedToStart) end(false);
    });
    opener->start("xdg-open", {QString::fromLatin1(DorvUTILS::urlOf(folder).toEncoded())});
}

}  // namespace folioport::window
