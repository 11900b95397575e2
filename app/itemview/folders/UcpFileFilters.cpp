/*
 * Decides whether an entry is shown and reports changed settings through `OnChange`. The setters
 * end in `OnFilterChanged`, those of the flags only when the value really changes.
 */
#include "app/itemview/folders/UcpFileFilters.h"

#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/folders/FileFlag.h"

namespace folioport::itemview {

void UcpFileFilters::SetExtensions(const QString& patterns) {
    extensions_ = ExtensionList(patterns);
    OnFilterChanged();
}

void UcpFileFilters::set(bool& property, bool value) {
    if (std::exchange(property, value) != value) OnFilterChanged();
}

bool UcpFileFilters::Check(const std::filesystem::directory_entry& file) const {
    // The extensions are asked only when files are shown at all, and a link to a folder counts as
    // a folder.
    const bool isShown = testFileFlag(file, FileFlag::folder) ? showFolders_ : showFiles_ && CheckExtensions(file);
    return isShown && CheckFileAttributes(file);
}

bool UcpFileFilters::CheckExtensions(const std::filesystem::directory_entry& file) const {
    return extensions_.matches(file.path());
}

bool UcpFileFilters::CheckFileAttributes(const std::filesystem::directory_entry& file) const {
    // A flag is tested only while its kind is to be left out; by default neither is.
    return (showHidden_ || !testFileFlag(file, FileFlag::hidden)) &&
           (showReadOnly_ || !testFileFlag(file, FileFlag::readOnly));
}

void UcpFileFilters::OnFilterChanged() { raiseEvent(OnChange); }

}  // namespace folioport::itemview
