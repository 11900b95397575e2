/*
 * Watches the events of a whole window for drags, while the frame itself takes no mouse events and
 * only draws. A drag with at least one local file brings the frame up over the field. Leaving or
 * dropping hides it, and a drop hands its local files to OnDrop.
 */
#include "app/shell/DropFrame.h"

#include <QDropEvent>
#include <QMimeData>
#include <QPainter>

#include "app/util/fileUrls.h"

namespace folioport::window {

namespace {

std::vector<std::filesystem::path> localFiles(const QMimeData& data) {
    std::vector<std::filesystem::path> files;
    for (const QUrl& url : data.urls()) {
        if (url.isLocalFile()) files.push_back(DorvUTILS::localPath(url));
    }
    return files;
}

}  // namespace

DropFrame::DropFrame(QWidget* window) : QWidget(window) {
    setObjectName("DropFrame");
    setAttribute(Qt::WA_TransparentForMouseEvents);
    window->setAcceptDrops(true);
    window->installEventFilter(this);
    hide();
}

bool DropFrame::eventFilter(QObject*, QEvent* event) {
    switch (event->type()) {
        case QEvent::DragEnter: {
            auto* drag = static_cast<QDragEnterEvent*>(event);
            if (localFiles(*drag->mimeData()).empty()) return false;
            // Copying is forced so that the source doesn't take the drop for a move and delete its
            // originals.
            drag->setDropAction(Qt::CopyAction);
            drag->accept();
            // The field may lie deeper in the window, so its corner is mapped to the window's
            // coordinates, in which this frame is placed.
            setGeometry({field()->mapTo(parentWidget(), QPoint()), field()->size()});
            raise();
            show();
            return true;
        }
        case QEvent::DragLeave: hide(); return true;
        case QEvent::Drop: {
            hide();
            auto* drop = static_cast<QDropEvent*>(event);
            drop->setDropAction(Qt::CopyAction);
            drop->accept();
            if (OnDrop) OnDrop(localFiles(*drop->mimeData()));
            return true;
        }
        default: return false;
    }
}

void DropFrame::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QColor accent = palette().color(QPalette::Link);
    QColor veil = accent;
    veil.setAlpha(24);
    painter.setBrush(veil);
    painter.setPen(QPen(accent, 3));
    // Moved in by half the pen's width of 3, or the widget's edge would cut the outline.
    painter.drawRoundedRect(QRectF(rect()).adjusted(1.5, 1.5, -1.5, -1.5), 12, 12);
}

}  // namespace folioport::window
