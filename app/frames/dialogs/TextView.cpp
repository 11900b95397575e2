/*
 * Fills a read-only text widget with plain text or with a table of lines, then gives the widget
 * the size of the result. Both ways end in fit(), which must come after the content, since it
 * measures the laid out document. Text is inserted as plain text, so markup in a file name appears
 * as it is written.
 */
#include "app/frames/dialogs/TextView.h"

#include <QScrollBar>
#include <QTextTable>
#include <algorithm>
#include <cmath>

#include "app/icons/icons.h"

namespace folioport::window {

namespace {

constexpr int iconSize = 16, gap = 8;
// The limits for fit(), in average letters and in lines of the widget's font.
constexpr int mostLetters = 56, mostLines = 16;

}  // namespace

TextView::TextView(QWidget* parent) : QTextEdit(parent) {
    setReadOnly(true);
    setTabChangesFocus(true);
    setFocusPolicy(Qt::ClickFocus);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setLineWrapMode(FixedPixelWidth);
    // Breaks a long path without spaces too; with the horizontal bar off, its end couldn't be
    // reached otherwise.
    setWordWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    viewport()->setAutoFillBackground(false);
    document()->setDocumentMargin(0);
}

void TextView::showText(const QString& text) {
    setPlainText(text);
    fit();
}

void TextView::showLines(const std::vector<Line>& lines) {
    clear();
    QTextCursor whole = textCursor();
    whole.beginEditBlock();  // else it is laid out after each row
    QTextTableFormat format;
    format.setBorder(0);
    format.setCellSpacing(0);
    format.setColumnWidthConstraints({QTextLength(QTextLength::FixedLength, iconSize + gap), QTextLength()});
    QTextTable* table = whole.insertTable(static_cast<int>(lines.size()), 2, format);
    for (int row = 0; row < table->rows(); ++row) {
        const Line& line = lines[row];
        QTextTableCellFormat distance;
        distance.setTopPadding(row > 0 ? gap : 0);
        // Both cells get the same padding, else icon and text wouldn't line up.
        for (int column = 0; column < 2; ++column) table->cellAt(row, column).setFormat(distance);
        if (!line.icon.isEmpty()) {
            const QPixmap icon = icons::line(line.icon, line.color).pixmap({iconSize, iconSize}, devicePixelRatioF());
            // The colour is part of the name, so that one icon in two colours makes two pictures.
            const QString name = line.icon + QString::number(line.color);
            document()->addResource(QTextDocument::ImageResource, name, icon);
            QTextImageFormat image;
            image.setName(name);
            // On a dense screen the pixmap has more pixels than this; the size keeps it at 16
            // units.
            image.setWidth(iconSize);
            image.setHeight(iconSize);
            table->cellAt(row, 0).firstCursorPosition().insertImage(image);
        }
        QTextCursor cursor = table->cellAt(row, 1).firstCursorPosition();
        cursor.insertText(line.text);
        if (!line.detail.isEmpty()) {
            QTextCharFormat quiet;
            quiet.setForeground(palette().color(line.detailColor));
            cursor.insertBlock();
            cursor.insertText(line.detail, quiet);
        }
    }
    whole.endEditBlock();
    moveCursor(QTextCursor::Start);
    fit();
}

// Lays the text out twice: at the greatest width, to learn what the longest line needs, then at
// that width. With letters of 7 the limit is 392; an ideal width of 200.3 becomes 201, since
// rounding down could wrap the line again. The height counts only after the second layout.
void TextView::fit() {
    const int most = fontMetrics().averageCharWidth() * mostLetters;
    setLineWrapColumnOrWidth(most);
    const int width = std::min(most, static_cast<int>(std::ceil(document()->idealWidth())));
    setLineWrapColumnOrWidth(width);
    const int height = static_cast<int>(std::ceil(document()->size().height()));
    const int mostHeight = fontMetrics().lineSpacing() * mostLines;
    const bool scrolls = height > mostHeight;
    // Tab stops here only if there is something to scroll with the keyboard.
    setFocusPolicy(scrolls ? Qt::StrongFocus : Qt::ClickFocus);
    setFixedSize(scrolls ? width + verticalScrollBar()->sizeHint().width() : width, std::min(height, mostHeight));
}

}  // namespace folioport::window
