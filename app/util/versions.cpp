#include "app/util/versions.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace folioport::DorvUTILS {
namespace {

constexpr std::pair<const char*, const char*> programFacts[] = {
    {"ProductName", "Folioport"},      {"ProductVersion", "1.0.0.0"},
    {"FileVersion", "1.0.0.0"},        {"FileDescription", "Document converter"},
    {"CompanyName", "Lumitra"},        {"InternalName", "folioport"},
    {"OriginalFileName", "folioport"}, {"Language", "English"},
};

}  // namespace

QString GetVersionInfo(const QString& name) {
    const auto fact = std::ranges::find_if(programFacts, [&](const auto& known) { return name == known.first; });
    return fact == std::end(programFacts) ? "0.0.0.0" : fact->second;
}

QString FileVersion(int parts) {
    const QString version = GetVersionInfo("FileVersion");
    return parts >= 1 && parts <= 3 ? version.section('.', 0, parts - 1) : version;
}

}  // namespace folioport::DorvUTILS

namespace folioport::CN_Useful {

int CompareVersions(const QString& first, const QString& second) {
    QString one = first, other = second;
    for (int place = 1; !one.isEmpty() || !other.isEmpty(); ++place) {
        int onePart = 0, otherPart = 0;
        one = SplitVersionPart(one, onePart);
        other = SplitVersionPart(other, otherPart);
        if (onePart != otherPart) return onePart > otherPart ? place : -place;
    }
    return 0;
}

QString SplitVersionPart(const QString& version, int& part) {
    const QString text = version.trimmed();
    const QChar separator = text.contains('.') ? '.' : ',';
    part = text.section(separator, 0, 0).toInt();
    return text.section(separator, 1);
}

}  // namespace folioport::CN_Useful
