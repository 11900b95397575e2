/*
 * Opens the web pages and the mail address named in the settings, and asks the site for a newer
 * version. Addresses are read from settings_ at each use, so a change there counts at once. The
 * version check runs in the background on network_ and calls back only on success; an error, a
 * timeout or an answer that is too long ends in silence.
 */
#include "app/shell/Site.h"

#include <QDesktopServices>
#include <QNetworkReply>
#include <QRegularExpression>
#include <QUrlQuery>

#include "app/languages/languages.h"
#include "app/util/versions.h"

namespace folioport::window {

namespace {

constexpr int mostMilliseconds = 5000;
constexpr int mostBytes = 50;  // a longer answer is no version

}  // namespace

Site::Site(const DorvRegistry& settings) : settings_(settings) { network_.setTransferTimeout(mostMilliseconds); }

QString Site::LocalizeSiteUrl(const QString& address, const QString& site) {
    // Languages count from 1, the list from 0. With the site `host` and the code `de`, `host/page`
    // becomes `host/de/page`; without site or code, or if the site isn't in the address, it stays
    // as it is.
    const QString code = languages::languages()[languages::language() - 1].code;
    const qsizetype at = site.isEmpty() ? -1 : address.indexOf(site + '/');
    return at < 0 || code.isEmpty() ? address : QString(address).insert(at + site.size() + 1, code + '/');
}

void Site::openPage(const settings::Text& setting) const {
    const QString address = LocalizeSiteUrl(settings_.Read(setting), settings_.Read(settings::site));
    if (!address.isEmpty()) QDesktopServices::openUrl(QUrl::fromUserInput(address));
}

void Site::writeMail(const QString& subject, const QString& body) const {
    QUrl mail;
    mail.setScheme("mailto");
    mail.setPath(settings_.Read(settings::supportEmail));
    QUrlQuery query;
    // QUrlQuery expects text that is already percent-encoded, so a % in the subject or body would
    // otherwise be misread.
    query.addQueryItem("subject", QUrl::toPercentEncoding(subject));
    query.addQueryItem("body", QUrl::toPercentEncoding(body));
    mail.setQuery(query);
    QDesktopServices::openUrl(mail);
}

void Site::checkVersion(const std::function<void(const QString&)>& tell) {
    const QString site = settings_.Read(settings::site);
    if (site.isEmpty()) return;
    QNetworkRequest request(QUrl("http://" + site + "/downloads/version/Vellumdesk.ver"));
    request.setHeader(QNetworkRequest::UserAgentHeader, "Folioport/" + DorvUTILS::FileVersion());
    QNetworkReply* reply = network_.get(request);
    reply->setReadBufferSize(2 * mostBytes);
    connect(reply, &QNetworkReply::readyRead, this, [reply] {
        // abort() makes the reply finish with an error, on which the handler below returns without
        // telling.
        if (reply->bytesAvailable() >= mostBytes) reply->abort();
    });
    connect(reply, &QNetworkReply::finished, this, [reply, tell] {
        // Not deleted at once, because this runs inside a signal of the reply itself.
        reply->deleteLater();
        if (reply->error() != QNetworkReply::NoError) return;
        QString version = QString::fromLatin1(reply->readAll());
        if (version.size() >= mostBytes || CN_Useful::CompareVersions(version, DorvUTILS::FileVersion()) <= 0) return;
        tell(version.remove(QRegularExpression("[^0-9.,]")));
    });
}

}  // namespace folioport::window
