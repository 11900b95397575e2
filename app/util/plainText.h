#pragma once

#include <QString>

namespace folioport::util {

/// A text for a hint or label, letter for letter: none of it is taken for markup.
inline QString asMarkup(const QString& text) {
    return "<span style='white-space:pre-wrap'>" + text.toHtmlEscaped() + "</span>";
}

/// A text for a menu, button or tab: none of it is taken for a mnemonic.
inline QString asCaption(QString text) { return text.replace('&', "&&"); }

}  // namespace folioport::util
