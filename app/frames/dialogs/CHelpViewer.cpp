/*
 * Opens the help file at a topic. HTML is shown in a window that is created at the first call and
 * used again later, while other kinds go to the desktop. The topic travels as the fragment of the
 * address, and the file is looked up anew in the current language each time a page is set.
 */
#include "app/frames/dialogs/CHelpViewer.h"

#include <QDesktopServices>
#include <QDialog>
#include <QTextBrowser>
#include <QUrl>
#include <QVBoxLayout>

#include "app/languages/languages.h"
#include "app/util/fileUrls.h"
#include "interfaces/OfficeFileType.h"

namespace folioport::window {

namespace {

std::filesystem::path translated(const std::filesystem::path& file) {
    // Languages count from 1, the list from 0.
    const std::string language = languages::languages()[languages::language() - 1].file;
    const auto page = std::filesystem::path(file).replace_extension(language + file.extension().string());
    std::error_code error;
    // Without a translated page the untranslated file is shown.
    return std::filesystem::exists(page, error) ? page : file;
}

QUrl addressOf(const std::filesystem::path& file, const QString& topic) {
    QUrl address = DorvUTILS::urlOf(file);
    // A null string removes the fragment, whereas an empty one would leave a bare "#" at the end
    // of the address.
    address.setFragment(topic.isEmpty() ? QString() : topic);
    return address;
}

}  // namespace

// The window has no parent that would delete it. Its translation callback uses this object, so it
// must not outlive it.
CHelpViewer::~CHelpViewer() { delete window_; }

void CHelpViewer::ShowTopic(const QString& topic) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error)) return;
    if (fileType::ofExtension(file.extension().string()) != fileType::html) {
        QDesktopServices::openUrl(addressOf(file, topic));
        return;
    }
    if (!window_) {
        window_ = new QDialog;
        window_->setObjectName("frmHelp");
        // An open help window doesn't keep the application running once its other windows are
        // closed.
        window_->setAttribute(Qt::WA_QuitOnClose, false);
        window_->resize(680, 640);
        auto* page = new QTextBrowser(window_);
        page->setObjectName("txtHelp");
        page->setOpenExternalLinks(true);
        page->setFrameShape(QFrame::NoFrame);
        page->document()->setDocumentMargin(24);
        auto* layout = new QVBoxLayout(window_);
        layout->setContentsMargins({});
        layout->addWidget(page);
        languages::keepTranslated(window_, [this, page] {
            window_->setWindowTitle(languages::text("capHelp"));
            // The fragment of the page on display is carried over, so a change of language stays
            // at the same topic.
            page->setSource(addressOf(translated(file), page->source().fragment()));
        });
    }
    window_->findChild<QTextBrowser*>()->setSource(addressOf(translated(file), topic));
    window_->show();
    window_->raise();
    window_->activateWindow();
}

}  // namespace folioport::window
