#pragma once

#include <QFontMetrics>
#include <QString>
#include <QStringList>

namespace folioport::DorvUTILS {

/// Takes a comma or a point before the fraction; 0 for a text that is no number.
double StringToDouble(const QString& text);
/// With two or three digits the number gets leading zeros, and -1 leaves out a zero together with the suffix.
QString LongToString(qint64 number, int digits, const QString& suffix);
/// With leading zeros up to the width.
QString LongToStr(qint64 number, int width);

/// Puts the texts in the place of each "%1", "%2" and "%3", one after another: a "%2" in the first text is replaced
/// too.
QString FormatString(const QString& format, const QString& first, const QString& second = {},
                     const QString& third = {});
/// In double quotes; those that it has already stay single.
QString MakeQuotedString(const QString& text);
/// Blanks and line feeds as an address needs them.
QString ConvertToInternetSafe(const QString& text);
/// The last line; a line feed at the very end begins none.
QString LastString(const QString& text);

/// The text itself when it is at most `width` pixels wide, else its longest beginning that fits with "..." after it.
/// Where not even one character does, its dots go one by one; the first character always stays.
QString ClipString(const QString& text, const QFontMetrics& metrics, int width);
/// Adds the text to the list in lines that fit, broken at blanks where there are any. What the last of `maximum` lines
/// has to take is clipped.
void ClipString(QStringList& lines, const QString& text, const QFontMetrics& metrics, int width, int maximum);
/// How many lines the text fills when it is broken anywhere, at most `maximum`; 0 when no line has room for a "W".
int ClipString(const QString& text, const QFontMetrics& metrics, int width, int maximum);

/// What OverlayTextEnd answers: `end` stands so many pixels to the right of the text's beginning.
struct OverlaidText {
    QString text, end;
    int endPosition = 0;
};

/// Clips a text so that a short one, such as "40 %", can stand at the right end of the same width. The clipped text
/// stays as it is while the number grows to "100 %". Where there is no room for both, `end` stands alone.
OverlaidText OverlayTextEnd(const QString& text, const QString& end, const QFontMetrics& metrics, int width);

}  // namespace folioport::DorvUTILS
