#pragma once

#include <QUrl>
#include <filesystem>

namespace folioport::DorvUTILS {

// Qt's own conversions lose the bytes of names that are no UTF-8.

inline std::filesystem::path localPath(const QUrl& url) {
    return QByteArray::fromPercentEncoding(url.path(QUrl::FullyEncoded).toLatin1()).toStdString();
}

inline QUrl urlOf(const std::filesystem::path& path) {
    return QUrl::fromEncoded("file://" + QByteArray::fromStdString(path.string()).toPercentEncoding("/"));
}

}  // namespace folioport::DorvUTILS
