#pragma once

#include <QFontMetrics>
#include <QString>

namespace folioport::DorvUTILS {

/// The text itself when it is at most `width` pixels wide, else its longest beginning that fits with "..." after it.
/// Where not even one character does, its dots go one by one; the first character always stays.
QString ClipString(const QString& text, const QFontMetrics& metrics, int width);

}  // namespace folioport::DorvUTILS
