#include "app/shell/FileTabBar.h"

#include <QHelpEvent>
#include <QStyleOptionTab>
#include <QStylePainter>
#include <QToolButton>
#include <QToolTip>
#include <algorithm>

#include "app/conversion/formats.h"
#include "app/icons/icons.h"
#include "app/languages/languages.h"
#include "app/util/plainText.h"
#include "app/util/strings.h"

namespace folioport::window {

namespace {

constexpr int iconSide = 20, wideMargin = 10, narrowMargin = 6, gap = 8, closeSize = 20;
constexpr int widthWithButton = 110;  // narrower tabs have a close button only under the pointer

void drawBadge(QPainter& painter, const QRect& icon, const char* drawing, const QColor& color, const QColor& ground) {
    const QRectF disc(icon.right() - 7, icon.bottom() - 7, 12, 12);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(ground, 1.5));
    painter.setBrush(color);
    painter.drawEllipse(disc);
    painter.restore();
    icons::line(drawing, QPalette::Base).paint(&painter, disc.toRect().adjusted(1, 1, -1, -1));
}

}  // namespace

FileTabBar::FileTabBar(const CDocumentList& documents, QWidget* parent) : QTabBar(parent), documents_(documents) {
    setObjectName("tabFiles");
    setDrawBase(false);
    setExpanding(false);
    setUsesScrollButtons(false);
    setMouseTracking(true);
    setAttribute(Qt::WA_Hover);  // shows the close button of a narrow tab
    setFocusPolicy(Qt::TabFocus);
}

void FileTabBar::addDocument() {
    const int index = addTab(util::asCaption(documents_.at(count())->GetShortFileName()));
    auto* close = new QToolButton(this);
    close->setObjectName("btnCloseTab");
    close->setFocusPolicy(Qt::NoFocus);
    close->setFixedSize(closeSize, closeSize);
    close->setIconSize({12, 12});
    close->setIcon(icons::line("close"));
    languages::keepTranslated(close, [close] {
        close->setToolTip(languages::text("hintCloseFile"));
        close->setAccessibleName(close->toolTip());
    });
    connect(close, &QToolButton::clicked, this, [this, close] {
        for (int tab = 0; tab < count(); ++tab) {
            if (tabButton(tab, RightSide) == close && OnClose) return OnClose(tab);
        }
    });
    setTabButton(index, RightSide, close);
    showCloseButtons();
}

void FileTabBar::SetTargetFormat(OfficeFileType target) {
    target_ = target;
    update();
}

void FileTabBar::setRoom(int room) {
    if (room == room_) return;
    room_ = room;
    setIconSize(iconSize());  // lets it measure its tabs again
}

QSize FileTabBar::tabSizeHint(int index) const {
    if (count() > 1) return {std::clamp(room_ / count(), least, most), tabHeight};
    const QString name = documents_.at(index) ? documents_.at(index)->GetShortFileName() : QString();
    const int wide = fontMetrics().horizontalAdvance(name) + 2 * wideMargin + iconSide + 2 * gap + closeSize;
    return {std::min({std::max(wide, most), 300, std::max(room_, least)}), tabHeight};
}

void FileTabBar::tabLayoutChange() { showCloseButtons(); }

void FileTabBar::showCloseButtons() {
    for (int index = 0; index < count(); ++index) {
        if (QWidget* button = tabButton(index, RightSide))
            button->setVisible(index == hovered_ || tabRect(index).width() >= widthWithButton);
    }
}

void FileTabBar::paintEvent(QPaintEvent*) {
    QStylePainter painter(this);
    for (int index = 0; index < count(); ++index) {
        QStyleOptionTab option;
        initStyleOption(&option, index);
        painter.drawControl(QStyle::CE_TabBarTabShape, option);
        if (option.state & QStyle::State_HasFocus) {
            QStyleOptionFocusRect focus;
            focus.initFrom(this);
            focus.rect = option.rect.adjusted(3, 3, -3, -5);
            painter.drawPrimitive(QStyle::PE_FrameFocusRect, focus);
        }
        drawContent(painter, index);
    }
}

void FileTabBar::drawContent(QPainter& painter, int index) const {
    const Document document = documents_.at(index);
    if (!document) return;
    const QRect tab = tabRect(index);
    const bool isTaken = target_ == fileType::unknown || acceptsSource(target_, document->sourceFormat);

    const bool isNarrow = tab.width() < widthWithButton;
    const int margin = isNarrow ? narrowMargin : wideMargin;
    const QRect icon(tab.x() + margin, tab.y() + (tab.height() - iconSide) / 2, iconSide, iconSide);
    icons::format(document->sourceFormat).paint(&painter, icon);
    const QColor ground = palette().color(index == currentIndex() ? QPalette::Base : QPalette::Window);
    if (document->has(dsError | dsOutdated) || document->lastRun == TDocumentInfo::notConverted)
        drawBadge(painter, icon, "exclamation", palette().color(QPalette::BrightText), ground);
    else if (document->lastRun == TDocumentInfo::converted)
        drawBadge(painter, icon, "check", palette().color(QPalette::Link), ground);
    else if (!isTaken)
        drawBadge(painter, icon, "minus", palette().color(QPalette::PlaceholderText), ground);

    QRect place = tab;
    place.setLeft(icon.x() + icon.width() + (isNarrow ? gap / 2 : gap));
    const QWidget* button = tabButton(index, RightSide);
    place.setWidth(tab.x() + tab.width() - margin - place.x() -
                   (button && button->isVisibleTo(this) ? closeSize + gap / 2 : 0));
    painter.setPen(palette().color(isTaken ? QPalette::WindowText : QPalette::PlaceholderText));
    const QString name = document->GetShortFileName();
    if (document->has(dsPreparing | dsConverting) && !document->has(dsError)) {
        const QString percent = QString::number(document->progress / 10000) + " %";
        const auto texts = DorvUTILS::OverlayTextEnd(name, percent, fontMetrics(), place.width());
        painter.drawText(place, Qt::AlignVCenter | Qt::TextSingleLine, texts.text);
        painter.setPen(palette().color(QPalette::Link));
        painter.drawText(place.adjusted(texts.endPosition, 0, 0, 0), Qt::AlignVCenter | Qt::TextSingleLine, texts.end);
    } else {
        painter.drawText(place, Qt::AlignVCenter | Qt::TextSingleLine,
                         DorvUTILS::ClipString(name, fontMetrics(), place.width()));
    }
}

QString FileTabBar::hint(const TDocumentInfo& document) const {
    QString text = languages::text("cDocument") + ": " + document.GetShortFileName() + '\n' + languages::text("cPath") +
                   ": " + document.GetFilePath();
    if (!document.reason.isEmpty()) text += '\n' + document.reason;
    if (target_ != fileType::unknown && !acceptsSource(target_, document.sourceFormat))
        text += '\n' + languages::text("hintDocNotAvailable");
    return text;
}

bool FileTabBar::event(QEvent* event) {
    if (event->type() == QEvent::HoverMove || event->type() == QEvent::HoverLeave) {
        const int hovered =
            event->type() == QEvent::HoverMove ? tabAt(static_cast<QHoverEvent*>(event)->position().toPoint()) : -1;
        if (std::exchange(hovered_, hovered) != hovered) showCloseButtons();
    }
    if (event->type() != QEvent::ToolTip) return QTabBar::event(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    const int index = tabAt(help->pos());
    const Document document = documents_.at(index);
    if (document) QToolTip::showText(help->globalPos(), util::asMarkup(hint(*document)), this, tabRect(index));
    return true;
}

}  // namespace folioport::window
