#pragma once

#include "app/itemview/folders/FileFlag.h"
#include "app/itemview/model/UcpStandardListItem.h"

namespace folioport::itemview {

/// A file or folder as an item; the caption is its name.
class UcpFileItem : public UcpStandardListItem {
public:
    UcpFileItem() = default;
    explicit UcpFileItem(const std::filesystem::directory_entry& file) { SetPidl(file); }
    ~UcpFileItem() override;

    /// Absolute; empty for an item without a file.
    const std::filesystem::path& Pidl() const { return path_; }
    virtual void SetPidl(const std::filesystem::directory_entry& file);

    /// The whole path, or the name alone.
    QString GetFileName(bool full) const;
    /// The place of its icon in `UcpFileCollection::SystemImages`, -1 without a file.
    int ImageIndex() const { return imageIndex_; }
    /// Sets icon and caption anew.
    void RefreshItemInfo();

    bool TestItemFlag(FileFlag flag) const;
    bool IsFolder() const { return isFolder_; }
    bool IsCompressed() const { return TestItemFlag(FileFlag::compressed); }
    bool IsReadOnly() const { return TestItemFlag(FileFlag::readOnly); }
    bool IsHidden() const { return TestItemFlag(FileFlag::hidden); }
    bool IsShortcut() const { return TestItemFlag(FileFlag::shortcut); }

    void SetCollection(UcpCollection* collection) override;

protected:
    virtual int imageIndex() const;

private:
    std::filesystem::path path_;
    int imageIndex_ = -1;
    bool isFolder_ = false;
};

}  // namespace folioport::itemview
