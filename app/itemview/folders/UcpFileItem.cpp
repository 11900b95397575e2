/*
 * Ties an item to its file and keeps it findable in its collection. When the path or the
 * collection changes, the item is first taken out of the old index and afterwards entered in the
 * new one.
 */
#include "app/itemview/folders/UcpFileItem.h"

#include "app/itemview/folders/UcpFileCollection.h"
#include "app/util/shellFolders.h"

namespace folioport::itemview {

UcpFileItem::UcpFileItem(const std::filesystem::directory_entry& file)
    : UcpStandardListItem(DorvUTILS::DisplayNameABS(file)),
      path_(file.path()),
      isFolder_(testFileFlag(file, FileFlag::folder)) {}

UcpFileItem::~UcpFileItem() {
    if (auto* files = fileCollection()) files->forget(*this);
}

void UcpFileItem::SetPidl(const std::filesystem::directory_entry& file) {
    auto* files = fileCollection();
    // The index views the characters of `path_`, so the entry has to go before they are
    // overwritten.
    if (files) files->forget(*this);
    path_ = file.path();
    isFolder_ = testFileFlag(file, FileFlag::folder);
    if (files) files->remember(*this);
    RefreshItemInfo();
}

QString UcpFileItem::GetFileName(bool full) const {
    return path_.empty() ? QString() : DorvUTILS::DisplayNameABS(path_, full);
}

void UcpFileItem::RefreshItemInfo() {
    const auto* files = fileCollection();
    const bool showsPath = files && files->CaptionContent() == UcpCaptionContentKind::cckFullPath;
    if (!path_.empty()) SetCaption(GetFileName(showsPath));
}

// Reads the disk at each call, unlike `IsFolder`, which gives what was stored along with the path.
// Without a path the answer is false.
bool UcpFileItem::TestItemFlag(FileFlag flag) const {
    std::error_code error;
    return !path_.empty() && testFileFlag(std::filesystem::directory_entry(path_, error), flag);
}

void UcpFileItem::SetCollection(UcpCollection* collection) {
    if (auto* files = fileCollection()) files->forget(*this);
    UcpStandardListItem::SetCollection(collection);
    if (auto* files = fileCollection()) files->remember(*this);
}

// Null too while the base part of a collection is being destroyed, so an item deleted then leaves
// the dead index alone.
UcpFileCollection* UcpFileItem::fileCollection() const { return dynamic_cast<UcpFileCollection*>(Collection()); }

}  // namespace folioport::itemview
