/*
 * Holds the settings by which entries are shown or left out and announces their changes. `Check`
 * combines the two narrower tests, and a derived class can override each of the three as well as
 * `OnFilterChanged`.
 */
#pragma once

#include <functional>

#include "app/itemview/folders/ExtensionList.h"

namespace folioport::itemview {

/// Which entries of a folder are shown.
class UcpFileFilters {
public:
    virtual ~UcpFileFilters() = default;

    QString Extensions() const { return extensions_.toString(); }
    // Replaces the whole list and announces it even when it is the same; without a usable pattern
    // every name passes.
    void SetExtensions(const QString& patterns);
    bool ShowFolders() const { return showFolders_; }
    void SetShowFolders(bool show) { set(showFolders_, show); }
    bool ShowFiles() const { return showFiles_; }
    void SetShowFiles(bool show) { set(showFiles_, show); }
    bool ShowHidden() const { return showHidden_; }
    void SetShowHidden(bool show) { set(showHidden_, show); }
    bool ShowReadOnly() const { return showReadOnly_; }
    void SetShowReadOnly(bool show) { set(showReadOnly_, show); }

    /// Whether the file or folder is shown. The extensions count for files only.
    virtual bool Check(const std::filesystem::directory_entry& file) const;
    virtual bool CheckExtensions(const std::filesystem::directory_entry& file) const;
    virtual bool CheckFileAttributes(const std::filesystem::directory_entry& file) const;

    // `UcpFileCollection::GetFilters` puts its own function here to reload the folder; assigning
    // another one ends that.
    std::function<void()> OnChange;

protected:
    virtual void OnFilterChanged();

private:
    void set(bool& property, bool value);

    ExtensionList extensions_;
    bool showFolders_ = true;
    bool showFiles_ = true;
    bool showHidden_ = true;
    bool showReadOnly_ = true;
};

}  // namespace folioport::itemview
