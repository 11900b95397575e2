#pragma once

#include <QNetworkAccessManager>
#include <QObject>
#include <QUrl>
#include <functional>

#include "app/shell/settings.h"

namespace folioport::window {

/// The makers' web pages and address, all taken from the settings. They are empty at first, and then nobody is
/// contacted.
class Site : public QObject {
public:
    explicit Site(const DorvRegistry& settings);

    /// A page's address for the language in use: its code stands after the site's name.
    static QString LocalizeSiteUrl(const QString& address, const QString& site);
    /// Opens the page that a setting names.
    void openPage(const settings::Text& setting) const;
    /// Begins a message in the user's mail program.
    void writeMail(const QString& subject, const QString& body) const;
    bool hasAddress(const settings::Text& setting) const { return !settings_.Read(setting).isEmpty(); }

    /// Asks the site for the published version; `tell` hears it when it is newer than this program, else nothing.
    void checkVersion(const std::function<void(const QString& version)>& tell);

private:
    const DorvRegistry& settings_;
    QNetworkAccessManager network_;
};

}  // namespace folioport::window
