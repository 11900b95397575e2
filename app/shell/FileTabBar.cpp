/*
 * Measures and draws the tabs of the open documents. A tab and its document share one index, and
 * the list is only referred to, so names, progress and errors are read afresh at each painting.
 * The room set from outside decides how wide the tabs are; width and pointer decide which close
 * buttons show; and both together decide how much of a name can be drawn.
 */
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
#include "app/shell/documentIcon.h"
#include "app/util/plainText.h"
#include "app/util/strings.h"

namespace folioport::window {

namespace {

constexpr int iconSide = 20, wideMargin = 10, narrowMargin = 6, gap = 8, closeSize = 20;
constexpr int widthWithButton = 110;  // narrower tabs have a close button only under the pointer

// A dot at the very start begins no extension: ".profile" stays whole, while "a.b.txt" becomes
// "a.b".
QString withoutExtension(const QString& name) {
    const qsizetype end = name.lastIndexOf('.');
    return end > 0 ? name.left(end) : name;
}

/// A beginning of the name; but where another one would look the same, what follows from a later word on, or the end.
QString cutAmong(const QStringList& names, const QString& name, const QFontMetrics& metrics, int width) {
    // In "Report2024 final" words begin at 0, at 6, where letters turn into digits, and at 11,
    // after the space.
    const auto beginsWord = [&](qsizetype place) {
        if (place == 0 || !name[place].isLetterOrNumber()) return place == 0;
        return !name[place - 1].isLetterOrNumber() || name[place].isDigit() != name[place - 1].isDigit();
    };
    QString best;
    // One more than there can be lookalikes, so the first text tried is taken in any case.
    qsizetype fewest = names.size() + 1;
    // Goes from left to right and stops at the first text that no other name shares; on a tie the
    // earlier one stays. With "Invoice March" and "Invoice April" and room for "Invoice…", place 0
    // gives a text that fits both, but place 8 gives "…March", which is unique. The last round,
    // past the final character, tries the end of the name.
    for (qsizetype place = 0; place <= name.size() && fewest > 0; ++place) {
        const bool isEnd = place == name.size();
        if (!isEnd && !beginsWord(place)) continue;
        // If a name of 20 characters is cut to "…" and its last 7, the text has 8 characters, and
        // 20 + 1 - 8 = 13 is where those 7 begin.
        const qsizetype start = isEnd ? place + 1 - metrics.elidedText(name, Qt::ElideLeft, width).size() : place;
        const QString rest = name.mid(start);
        const QString text = metrics.elidedText((start > 0 ? "…" : "") + rest, Qt::ElideRight, width);
        const bool isWhole = text.endsWith(rest);
        // The "…" on either side is no part of the name and must go before the comparison.
        QStringView seen = QStringView(text).mid(start > 0);
        if (!isWhole && !seen.isEmpty()) seen.chop(1);
        // Another name looks alike if, from the same place on, it begins with what is seen, or
        // equals it where nothing was cut off. Names equal to this one don't count, since no cut
        // could tell them apart.
        const qsizetype alike = std::ranges::count_if(names, [&](const QString& other) {
            const QStringView there = QStringView(other).mid(std::min(start, other.size()));
            return other != name && (isWhole ? there == seen : there.startsWith(seen));
        });
        if (alike >= fewest) continue;
        best = text;
        fewest = alike;
    }
    return best;
}

}  // namespace

FileTabBar::FileTabBar(const CDocumentList& documents, QWidget* parent) : QTabBar(parent), documents_(documents) {
    setObjectName("tabFiles");
    setDrawBase(false);
    // Tabs neither stretch nor get scroll buttons here: the widths come from tabSizeHint, and the
    // widget around the bar shifts it when it is too long.
    setExpanding(false);
    setUsesScrollButtons(false);
    setMouseTracking(true);
    setAttribute(Qt::WA_Hover);  // shows the close button of a narrow tab
    setFocusPolicy(Qt::TabFocus);
}

void FileTabBar::addDocument() {
    // Before the tab is added, count() is the place of the new document, so the list must have
    // grown first.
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
        // The tab is looked up by its button at each click, because its index shifts when tabs
        // before it are removed. Nothing is read after OnClose, when the tabs may have changed.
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
    // With a room of 600, four tabs get 150 each and two are held at 182. Ten are held at 69,
    // which makes the bar 690 wide, more than its room.
    if (count() > 1) return {std::clamp(room_ / count(), least, most), tabHeight};
    const QString name = documents_.at(index) ? documents_.at(index)->GetShortFileName() : QString();
    const int wide = fontMetrics().horizontalAdvance(name) + 2 * wideMargin + iconSide + 2 * gap + closeSize;
    // A lone tab is as wide as its name needs, from 182 to 300, but it keeps within the room as
    // long as that is at least 69.
    return {std::min({std::max(wide, most), 300, std::max(room_, least)}), tabHeight};
}

// Qt calls this after laying out the tabs, when a width may have crossed the limit for the close
// button.
void FileTabBar::tabLayoutChange() { showCloseButtons(); }

void FileTabBar::showCloseButtons() {
    for (int index = 0; index < count(); ++index) {
        if (QWidget* button = tabButton(index, RightSide))
            button->setVisible(index == hovered_ || tabRect(index).width() >= widthWithButton);
    }
}

void FileTabBar::paintEvent(QPaintEvent*) {
    QStylePainter painter(this);
    QStringList names;
    // Gathered once for all tabs, as a name that must be cut is compared with all the others.
    for (const Document& document : documents_) names += withoutExtension(document->GetShortFileName());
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
        // A tab without an entry in the list gets its shape only, because drawContent uses the
        // entry unchecked.
        if (index < names.size()) drawContent(painter, index, names);
    }
}

bool FileTabBar::isNarrow(int index) const { return tabRect(index).width() < widthWithButton; }

void FileTabBar::drawContent(QPainter& painter, int index, const QStringList& names) const {
    const TDocumentInfo& document = *documents_.at(index);
    const QRect tab = tabRect(index);
    const int margin = isNarrow(index) ? narrowMargin : wideMargin;
    const int markHeight = 4;  // by which the mark stands out above the icon
    const QRect icon(tab.x() + margin, tab.y() + (tab.height() - iconSide) / 2, iconSide, iconSide);
    // The rectangle grows by 4 upwards and to the right, to 24 by 24, and its lower left corner
    // stays where it was.
    documentIcon(document, target_).paint(&painter, icon.adjusted(0, -markHeight, markHeight, 0));

    QRect place = tab;
    place.setLeft(icon.x() + icon.width() + (isNarrow(index) ? gap / 2 : gap));
    const QWidget* button = tabButton(index, RightSide);
    // In a tab at 0 that is 150 wide, the text begins at 10 + 20 + 8 = 38. With the close button
    // shown, 150 - 10 - 38 - 24 = 78 are left for it.
    place.setWidth(tab.x() + tab.width() - margin - place.x() -
                   (button && button->isVisibleTo(this) ? closeSize + gap / 2 : 0));
    // As long as no target is chosen, no name is greyed.
    const bool isTaken = target_ == fileType::unknown || acceptsSource(target_, document.sourceFormat);
    painter.setPen(palette().color(isTaken ? QPalette::WindowText : QPalette::PlaceholderText));
    const QString name = document.GetShortFileName();
    if (document.has(dsPreparing) && !document.has(dsError) && !isNarrow(index)) {
        // A progress of 1000000 is 100 %; the division rounds down, so 456789 shows as 45 %.
        const QString percent = QString::number(document.progress / 10000) + " %";
        // Name and percentage are drawn separately because the percentage has a colour of its own;
        // it starts endPosition to the right of the name.
        const auto texts = DorvUTILS::OverlayTextEnd(name, percent, fontMetrics(), place.width());
        painter.drawText(place, Qt::AlignVCenter | Qt::TextSingleLine, texts.text);
        painter.setPen(palette().color(QPalette::Link));
        painter.drawText(place.adjusted(texts.endPosition, 0, 0, 0), Qt::AlignVCenter | Qt::TextSingleLine, texts.end);
    } else {
        const bool hasRoom = fontMetrics().horizontalAdvance(name) <= place.width();  // else the icon tells the format
        // Without room the extension goes first, and the rest is cut so that it differs from the
        // other names where it can.
        painter.drawText(place, Qt::AlignVCenter | Qt::TextSingleLine,
                         hasRoom ? name : cutAmong(names, names[index], fontMetrics(), place.width()));
    }
}

QString FileTabBar::hint(const TDocumentInfo& document) const {
    QString text = languages::text("cDocument") + ": " + document.GetShortFileName() + '\n' + languages::text("cPath") +
                   ": " + document.GetFilePath();
    if (!document.reason.isEmpty()) text += '\n' + languages::reason(document.reason);
    if (target_ != fileType::unknown && !acceptsSource(target_, document.sourceFormat))
        text += '\n' + languages::text("hintDocNotAvailable");
    return text;
}

bool FileTabBar::event(QEvent* event) {
    if (event->type() == QEvent::HoverMove || event->type() == QEvent::HoverLeave) {
        const int hovered =
            event->type() == QEvent::HoverMove ? tabAt(static_cast<QHoverEvent*>(event)->position().toPoint()) : -1;
        // The new tab is stored and the former one compared with it, so the buttons are gone
        // through only when the pointer reaches another tab or leaves, not at each movement.
        if (std::exchange(hovered_, hovered) != hovered) showCloseButtons();
    }
    if (event->type() != QEvent::ToolTip) return QTabBar::event(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    const int index = tabAt(help->pos());
    const Document document = documents_.at(index);
    // Without a document under the pointer no hint appears, yet the event counts as handled.
    if (document) QToolTip::showText(help->globalPos(), util::asMarkup(hint(*document)), this, tabRect(index));
    return true;
}

}  // namespace folioport::window
