#include "app/frames/dialogs/CHelpViewer.h"

#include <QDesktopServices>
#include <QDialog>
#include <QTextBrowser>
#include <QUrl>
#include <QVBoxLayout>

#include "app/languages/languages.h"
#include "interfaces/OfficeFileType.h"

namespace folioport::window {

CHelpViewer::~CHelpViewer() { delete window_; }

void CHelpViewer::ShowTopic(const QString& topic) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error)) return;
    QUrl address = QUrl::fromLocalFile(QString::fromStdString(file.string()));
    address.setFragment(topic.isEmpty() ? QString() : topic);
    if (fileType::ofExtension(file.extension().string()) != fileType::html) {
        QDesktopServices::openUrl(address);
        return;
    }
    if (!window_) {
        window_ = new QDialog;
        window_->setObjectName("frmHelp");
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
        languages::keepTranslated(window_, [this] { window_->setWindowTitle(languages::text("capHelp")); });
    }
    window_->findChild<QTextBrowser*>()->setSource(address);
    window_->show();
    window_->raise();
    window_->activateWindow();
}

}  // namespace folioport::window
