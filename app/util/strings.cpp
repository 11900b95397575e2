/*
 * Converts numbers and texts, and cuts texts to a width in pixels. The clipping rests on one
 * helper that notes where the characters of a text end and measures pieces of it with the font. On
 * it stand three ways to clip, which give one shortened line, a list of lines or just their
 * number. The overlay uses the first of them and then places a second text at the right.
 */
#include "app/util/strings.h"

#include <QTextBoundaryFinder>
#include <algorithm>
#include <vector>

#include "platform/text/numbers.h"

namespace folioport::DorvUTILS {
namespace {

/// Finds how much of a text fits, by halves, and takes no character apart.
class CutText {
public:
    CutText(const QString& text, const QFontMetrics& metrics) : text_(text), metrics_(metrics) {
        // `ends_` gets the end of each character in rising order, the last being the text's size;
        // an empty text has none. A letter with a combining accent counts as one.
        QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
        while (finder.toNextBoundary() > 0) ends_.push_back(finder.position());
    }

    bool fits(const QString& piece, int width) const { return metrics_.horizontalAdvance(piece) <= width; }

    /// The end of the longest piece from `start` that fits with the dots; `start` when none does.
    qsizetype fittingEnd(qsizetype start, int width, const QString& dots = {}) const {
        const auto first = std::ranges::upper_bound(ends_, start);
        // Pieces grow until one is too long, so a long text isn't measured whole.
        auto known = first, limit = first;
        const auto isShort = [&](qsizetype end) { return fits(text_.mid(start, end - start) + dots, width); };
        // The steps double, so pieces of 1, 17, 49 and 113 characters are tried. If 20 of 100 fit,
        // 49 is too long, and the search by halves goes on between 18 and 48.
        for (std::ptrdiff_t step = 16; limit != ends_.end() && isShort(*limit); step *= 2) {
            known = limit + 1;
            limit += std::min(step, ends_.end() - limit);
        }
        // Searching by halves relies on a longer piece never being narrower.
        const auto tooLong = std::partition_point(known, limit, isShort);
        return tooLong == first ? start : *(tooLong - 1);
    }

    // `start` must lie before the end of the text, since no character ends behind it.
    qsizetype nextCharacter(qsizetype start) const { return *std::ranges::upper_bound(ends_, start); }

private:
    // Only references are kept, so the text and the metrics must outlive the object.
    const QString& text_;
    const QFontMetrics& metrics_;
    std::vector<qsizetype> ends_;
};

}  // namespace

double StringToDouble(const QString& text) {
    return parseNumber<double>(QString(text).replace(',', '.').toStdString()).value_or(0);
}

QString LongToString(qint64 number, int digits, const QString& suffix) {
    if (digits == -1 && number == 0) return {};
    // Other digit counts, -1 among them, mean no padding: 5 with the suffix ":" gives "05:" for 2
    // digits and "5:" for 0.
    return LongToStr(number, digits == 2 || digits == 3 ? digits : 0) + suffix;
}

QString LongToStr(qint64 number, int width) { return QStringLiteral("%1").arg(number, width, 10, QChar('0')); }

QString FormatString(const QString& format, const QString& first, const QString& second, const QString& third) {
    return QString(format).replace("%1", first).replace("%2", second).replace("%3", third);
}

QString MakeQuotedString(const QString& text) {
    // A lone quotation mark both begins and ends the text, but encloses nothing.
    const bool isQuoted = text.size() > 1 && text.startsWith('"') && text.endsWith('"');
    // Doubled marks inside are made single before they are doubled again, so a properly quoted
    // text comes out unchanged.
    QString inner = isQuoted ? text.mid(1, text.size() - 2).replace("\"\"", "\"") : text;
    return '"' + inner.replace("\"", "\"\"") + '"';
}

QString ConvertToInternetSafe(const QString& text) { return QString(text).replace(" ", "%20").replace("\n", "%0d%0a"); }

// The search begins at the last sign but one, so "a\nb\n" gives "b\n". Without a line feed, -1 + 1
// takes the text from its start.
QString LastString(const QString& text) { return text.mid(text.lastIndexOf('\n', -2) + 1); }

QString ClipString(const QString& text, const QFontMetrics& metrics, int width) {
    if (metrics.horizontalAdvance(text) <= width) return text;
    const CutText cut(text, metrics);
    if (const qsizetype end = cut.fittingEnd(0, width, "...")) return text.left(end) + "...";
    const QString first = text.left(cut.nextCharacter(0));
    for (const char* dots : {"..", "."}) {
        if (cut.fits(first + dots, width)) return first + dots;
    }
    return first;
}

void ClipString(QStringList& lines, const QString& text, const QFontMetrics& metrics, int width, int maximum) {
    const CutText cut(text, metrics);
    qsizetype start = 0;
    for (int line = 1; line < maximum; ++line) {
        const qsizetype end = cut.fittingEnd(start, width);
        if (end == text.size()) break;
        // A blank right behind the piece counts too: with room for five letters "ab cd ef" breaks
        // after "ab cd", with room for four after "ab".
        const qsizetype blank = text.lastIndexOf(' ', end);
        // Without a blank the word itself is broken, and at least one character is taken so that
        // the loop moves on.
        const qsizetype next = blank > start ? blank : std::max(end, cut.nextCharacter(start));
        lines += text.mid(start, next - start);
        // The blank at a break belongs to neither line.
        start = blank > start ? next + 1 : next;
    }
    // After the break above the rest fits and is added unchanged; it gets dots only when the lines
    // have run out.
    if (start < text.size() && maximum > 0) lines += ClipString(text.mid(start), metrics, width);
}

int ClipString(const QString& text, const QFontMetrics& metrics, int width, int maximum) {
    const CutText cut(text, metrics);
    if (cut.fits(text, width)) return 1;
    if (!cut.fits("W", width)) return 0;
    int count = 0;
    for (qsizetype start = 0; start < text.size() && count < maximum; ++count) {
        // This breaks inside words, so the count can be smaller than that of the list: "ab cd ef"
        // with room for four letters gives 2 here and 3 there.
        start = std::max(cut.fittingEnd(start, width), cut.nextCharacter(start));
    }
    return count;
}

OverlaidText OverlayTextEnd(const QString& text, const QString& end, const QFontMetrics& metrics, int width) {
    constexpr int gap = 3;
    const int field = std::max(metrics.horizontalAdvance(end), metrics.horizontalAdvance("100 %"));
    // With a width of 200, 40 pixels for "100 %" and 32 for "40 %", the text gets 157 and `end`
    // begins at 168.
    const int room = width - field - gap;
    OverlaidText result{ClipString(text, metrics, room), end};
    // ClipString() keeps the first character even where it is too wide.
    if (metrics.horizontalAdvance(result.text) > room) result.text.clear();
    while (!result.end.isEmpty() && metrics.horizontalAdvance(result.end) > width) result.end.remove(0, 1);
    result.endPosition = width - metrics.horizontalAdvance(result.end);
    return result;
}

}  // namespace folioport::DorvUTILS
