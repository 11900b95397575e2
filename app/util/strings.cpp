#include "app/util/strings.h"

#include <QTextBoundaryFinder>
#include <algorithm>
#include <vector>

namespace folioport::DorvUTILS {
namespace {

/// Where the text may be cut without taking a character apart, its end included.
std::vector<qsizetype> characterEnds(const QString& text) {
    std::vector<qsizetype> ends;
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    while (finder.toNextBoundary() > 0) ends.push_back(finder.position());
    return ends;
}

}  // namespace

QString ClipString(const QString& text, const QFontMetrics& metrics, int width) {
    const auto fits = [&](const QString& shown) { return metrics.horizontalAdvance(shown) <= width; };
    if (fits(text)) return text;
    const std::vector<qsizetype> ends = characterEnds(text);
    const auto tooLong =
        std::partition_point(ends.begin(), ends.end(), [&](qsizetype end) { return fits(text.left(end) + "..."); });
    if (tooLong != ends.begin()) return text.left(*(tooLong - 1)) + "...";
    const QString first = text.left(ends.front());
    for (const char* dots : {"..", "."}) {
        if (fits(first + dots)) return first + dots;
    }
    return first;
}

}  // namespace folioport::DorvUTILS
