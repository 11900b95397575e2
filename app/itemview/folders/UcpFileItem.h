#pragma once

#include "app/itemview/folders/FileFlag.h"
#include "app/itemview/model/UcpStandardListItem.h"

namespace folioport::itemview {

class UcpFileCollection;

/// A file or folder as an item. Its caption is the name.
class UcpFileItem : public UcpStandardListItem {
public:
    UcpFileItem() = default;
    explicit UcpFileItem(const std::filesystem::directory_entry& file);
    ~UcpFileItem() override;

    /// The absolute path; empty for an item without a file.
    std::filesystem::path Pidl() const { return path_; }
    /// Shows this file, also when it is the same but has changed.
    virtual void SetPidl(const std::filesystem::directory_entry& file);

    /// The whole path, or the name alone.
    QString GetFileName(bool full) const;
    /// The place of its icon in `UcpFileCollection::SystemImages`; -1 without a file.
    virtual int ImageIndex() const { return path_.empty() ? -1 : isFolder_ ? 0 : 1; }
    /// Sets the caption that the collection wants.
    void RefreshItemInfo();

    bool TestItemFlag(FileFlag flag) const;
    bool IsFolder() const { return isFolder_; }
    bool IsCompressed() const { return TestItemFlag(FileFlag::compressed); }
    bool IsReadOnly() const { return TestItemFlag(FileFlag::readOnly); }
    bool IsHidden() const { return TestItemFlag(FileFlag::hidden); }
    bool IsShortcut() const { return TestItemFlag(FileFlag::shortcut); }

    void SetCollection(UcpCollection* collection) override;

protected:
    /// Null in any other collection.
    UcpFileCollection* fileCollection() const;

private:
    friend class UcpFileCollection;

    std::string path_;  // a path object would take several times the memory
    bool isFolder_ = false;
};

}  // namespace folioport::itemview
