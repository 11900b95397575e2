/*
 * Gives the names of files and folders as text, looks for folders without throwing, and finds the
 * user's standard folders by name. The file system calls take an error code, so a missing item
 * simply counts as no folder. The standard folders come from a fixed table that leads from a name
 * to a Qt location and, for some, to a folder below it.
 */
#include "app/util/shellFolders.h"

#include <QStandardPaths>
#include <algorithm>
#include <iterator>

namespace folioport::DorvUTILS {

QString DisplayNameABS(const std::filesystem::path& item, bool forParsing) {
    if (item.empty()) return "0";
    // "/" has no file name and would otherwise give an empty text, so it is shown whole.
    const std::filesystem::path name = forParsing || !item.has_filename() ? item : item.filename();
    QString text = QString::fromStdString(name.string());
    // A file name may hold a line feed. The two separators are named one by one since they aren't
    // in the category of control characters.
    const auto breaksLine = [](QChar sign) {
        return sign.category() == QChar::Other_Control || sign == QChar::LineSeparator ||
               sign == QChar::ParagraphSeparator;
    };
    std::ranges::replace_if(text, breaksLine, QChar(QChar::ReplacementCharacter));
    return text;
}

bool IsFolder(const std::filesystem::path& item) {
    std::error_code error;
    return std::filesystem::is_directory(item, error);
}

bool HasChildrenFolders(const std::filesystem::path& item) {
    std::error_code error;
    // The search stops at the first folder, and also at an error in opening or stepping, which
    // counts as none found.
    for (std::filesystem::directory_iterator entry(item, error), end; !error && entry != end; entry.increment(error)) {
        if (IsFolder(*entry)) return true;
    }
    return false;
}

}  // namespace folioport::DorvUTILS

namespace folioport::CN_Useful {
namespace {

struct ShellFolder {
    const char* name;
    QStandardPaths::StandardLocation location;
    const char* below = "";
};

// Names must stand here without blanks, since AxGetShellFolder() removes them before it compares.
// Upper and lower case have to match.
constexpr ShellFolder shellFolders[] = {
    {"Desktop", QStandardPaths::DesktopLocation},
    {"Personal", QStandardPaths::DocumentsLocation},
    {"MyDocuments", QStandardPaths::DocumentsLocation},
    {"MyPictures", QStandardPaths::PicturesLocation},
    {"MyMusic", QStandardPaths::MusicLocation},
    {"MyVideo", QStandardPaths::MoviesLocation},
    {"Fonts", QStandardPaths::FontsLocation},
    {"Templates", QStandardPaths::TemplatesLocation},
    {"Programs", QStandardPaths::ApplicationsLocation},
    {"StartMenu", QStandardPaths::ApplicationsLocation},
    {"Startup", QStandardPaths::GenericConfigLocation, "autostart"},
    {"Recycle", QStandardPaths::GenericDataLocation, "Trash/files"},
    {"AppData", QStandardPaths::GenericConfigLocation},
    {"LocalAppData", QStandardPaths::GenericDataLocation},
    {"Cache", QStandardPaths::GenericCacheLocation},
};

}  // namespace

std::filesystem::path AxGetShellFolder(const QString& name) {
    const QString plainName = QString(name).remove(' ');
    const auto folder = std::ranges::find_if(shellFolders, [&](const auto& known) { return plainName == known.name; });
    if (folder == std::end(shellFolders)) return {};
    const std::filesystem::path place = QStandardPaths::writableLocation(folder->location).toStdString();
    // Joining an empty name would add a slash at the end.
    return *folder->below ? place / folder->below : place;
}

}  // namespace folioport::CN_Useful
