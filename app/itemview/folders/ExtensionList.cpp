/*
 * Turns a list of patterns into bare extensions and tests file names against them. The constructor
 * moves a "*.*" to the front, so `matches` has to look at the first entry only to know that every
 * name passes.
 */
#include "app/itemview/folders/ExtensionList.h"

#include <algorithm>

namespace folioport::itemview {

ExtensionList::ExtensionList(const QString& patterns) {
    const bool isDialogFilter = patterns.contains('|');
    for (const QString& part : (isDialogFilter ? patterns.section('|', 1, 1) : patterns).split(';')) {
        const QString pattern = part.trimmed();
        if (!pattern.startsWith("*.")) continue;
        const QString extension = pattern.mid(2);
        if (extension == "*") {
            extensions_.prepend(extension);
        } else {
            extensions_.append(extension);
        }
    }
}

bool ExtensionList::matches(const std::filesystem::path& file) const {
    if (extensions_.isEmpty() || extensions_.front() == "*") return true;
    const std::string extension = file.extension();
    // "photo.JPG" gives ".JPG" and is looked up as "JPG"; "photo" gives nothing and "photo." only
    // the dot, so both fail the size test.
    return extension.size() > 1 &&
           extensions_.contains(QString::fromStdString(extension.substr(1)), Qt::CaseInsensitive);
}

QString ExtensionList::toString() const {
    QStringList patterns;
    for (const QString& extension : extensions_) patterns.append("*." + extension);
    return patterns.join(';');
}

}  // namespace folioport::itemview
