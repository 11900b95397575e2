/*
 * Shows the pages of one file below each other, as pictures in a scroll area. The constructor
 * opens the file on a desk of its own; when the notice of the finished parsing arrives, showPages
 * lays out an empty label for each page and orders the pictures. These come in one by one through
 * OnPicture and fill the labels.
 */
#include "app/frames/dialogs/DocumentPages.h"

#include <QLabel>
#include <QScrollBar>
#include <QVBoxLayout>

#include "platform/object/create.h"

namespace folioport::window {

DocumentPages::DocumentPages(const std::filesystem::path& file, QWidget* parent)
    : QScrollArea(parent),
      folder_(std::filesystem::path()),
      desk_(notices_, folioport::create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker"),
            folioport::create<IKwOfficeFilesCache>("CKwOfficeFilesCache"), folder_.path()) {
    setWidgetResizable(true);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    // Both handlers are in place before open() starts the work, so that no result comes without a
    // receiver.
    notices_.listen(this, {Notice::parseComplete}, [this](const Notice&) { showPages(); });
    thread_.OnPicture = [this](const TThreadWaitThumbnail::Job& job, QImage picture, const QString&) {
        // The pictures are ordered larger by this ratio. Setting it brings them back to the size
        // of their label on a dense screen.
        picture.setDevicePixelRatio(devicePixelRatioF());
        pages_[job.key.page]->setPixmap(QPixmap::fromImage(picture));
    };
    desk_.open({file});
}

void DocumentPages::showPages() {
    const Document document = desk_.documents().at(0);
    auto* content = new QWidget;
    content->setObjectName("DocumentPages");
    auto* layout = new QVBoxLayout(content);
    const int margin = verticalScrollBar()->sizeHint().width();
    layout->setContentsMargins(margin, 0, 0, 0);
    layout->setSpacing(8);
    // Leaves room for the left margin and for a scroll bar on the right. A viewport of 640 with a
    // bar of 16 gives 608, and a page of 210 by 297 is then 859 high.
    const int width = viewport()->width() - 2 * margin;
    std::vector<TThreadWaitThumbnail::Job> jobs;
    for (int page = 0; page < document->file->GetPageCount(); ++page) {
        double pageWidth = 0, pageHeight = 0;
        // Stops instead of skipping, because OnPicture uses the page number as an index into
        // `pages_`. The width is a divisor below, so it can't be 0.
        if (document->file->GetPageSize(page, pageWidth, pageHeight) != S_OK || pageWidth <= 0) break;
        const QSize size(width, static_cast<int>(width * pageHeight / pageWidth));
        auto* sheet = new QLabel(content);
        sheet->setFixedSize(size);
        layout->addWidget(sheet);
        pages_.push_back(sheet);
        jobs.push_back({{document->id, page, false}, size * devicePixelRatioF()});
    }
    layout->addStretch();
    setWidget(content);
    // The thread gets the file before the jobs that refer to its pages.
    thread_.SetOfficeFile(document->file);
    thread_.setJobs(std::move(jobs));
}

}  // namespace folioport::window
