#pragma once

#include <QIcon>
#include <unordered_map>

#include "app/itemview/folders/ThumbnailLoading.h"
#include "app/itemview/folders/UcpFileController.h"
#include "app/itemview/folders/UcpFileFilters.h"
#include "app/itemview/model/UcpGraphicContainer.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/tasks/UcpTaskProcessor.h"

namespace folioport::itemview {

class UcpFileItem;
class UcpImageFileItem;
class UcpTaskLoadThumbnail;

enum class UcpCaptionContentKind { cckFullPath, cckFullName, cckNameAsInSystem };

/// The files and folders of one folder, kept up to date while it changes. Thumbnails load in the background, one at a
/// time for each container, while its view rests. Those out of sight are forgotten when all take more than 64 MB. The
/// collection owns its items.
class UcpFileCollection : public UcpStandardListCollection, public ThumbnailLoading {
public:
    explicit UcpFileCollection(QObject* parent = nullptr);
    ~UcpFileCollection() override;

    /// The name given to `SetDirectory`; `LevelUp` leaves it.
    const QString& Directory() const { return directory_; }
    /// Shows the folder with this path, or one such as "Desktop" or "MyComputer". An empty name shows nothing.
    void SetDirectory(const QString& name);
    /// The folder shown; empty when there is none.
    const std::filesystem::path& FolderPidl() const { return folder_; }
    bool CanLevelUp() const;
    void LevelUp();
    virtual void Refresh();
    /// Folders first, then names as the user's language orders them, their numbers by value.
    void Sort();
    /// The same order: negative when `item1` comes first.
    static int FileCompare(const UcpItem* item1, const UcpItem* item2);
    /// Takes the place of `FileCompare` in `Sort`.
    std::function<int(UcpFileCollection*, const UcpItem* item1, const UcpItem* item2)> OnFileCompare;

    using UcpStandardListCollection::IndexOf;
    /// Of the item with this file name, else of the first whose name differs in case only; else -1.
    virtual int IndexOf(const QString& fileName);
    /// The item of a file; null when it isn't shown.
    UcpFileItem* findFile(const std::filesystem::path& file) const;

    virtual UcpFileFilters* GetFilters();
    UcpCaptionContentKind CaptionContent() const { return captionContent_; }
    virtual void SetCaptionContent(UcpCaptionContentKind content);
    /// The icons of a folder, another file and a picture; see `UcpFileItem::ImageIndex`.
    static const QList<QIcon>& SystemImages();

    /// Which files are pictures, as "*.png;*.jpg".
    virtual QString GetHasThumbFiles() const { return thumbExtensions_.toString(); }
    virtual void SetHasThumbFiles(const QString& patterns) { thumbExtensions_ = ExtensionList(patterns); }
    /// Decides it in place of the extension.
    std::function<void(UcpFileCollection*, const QString& fileName, bool& hasThumb)> OnGetHasThumb;
    virtual bool IsImageFile(const std::filesystem::directory_entry& file);

    /// No thumbnail is asked for in a smaller size. At least 100.
    int MinThumbnailWidth() const { return minThumbnailSize_.width(); }
    void SetMinThumbnailWidth(int width) { SetMinThumbnailSize({width, MinThumbnailHeight()}); }
    int MinThumbnailHeight() const { return minThumbnailSize_.height(); }
    void SetMinThumbnailHeight(int height) { SetMinThumbnailSize({MinThumbnailWidth(), height}); }
    bool UseGdiplusGraphicContainer() const { return usesGdiplusGraphicContainer_; }
    virtual void SetUseGdiplusGraphicContainer(bool use);
    /// Asks for the picture of an item in about this size; `DrawItem` of a renderer is the place to call it.
    virtual void LoadThumbnail(const QSize& size, UcpImageFileItem* item, UcpContainer* container);

    void OnViewIdle(UcpContainer* container) override;

protected:
    virtual std::unique_ptr<UcpFileItem> CreateFileItem(const std::filesystem::directory_entry& file);
    virtual std::unique_ptr<UcpFileFilters> CreateFileFilters();
    virtual void OnFilterChanged() { Refresh(); }

private:
    friend class UcpFileItem;
    friend class UcpImageFileItem;

    // What the items tell.
    void remember(UcpFileItem& item);
    void forget(UcpFileItem& item);
    void dropRequests(const UcpImageFileItem& item);

    void LoadDirectory();
    void ChangeFiles(const FileChanges& changes);
    void ChangeFile(const FileChange& change);
    void updateFile(const std::filesystem::path& path, UcpFileItem* item);
    void SetMinThumbnailSize(const QSize& size);
    void TaskComplete(const UcpTaskLoadThumbnail& task);
    void dropOldThumbnails();
    bool isInSight(UcpItem* item) const;

    QString directory_;
    std::filesystem::path folder_;
    std::filesystem::path renamedFrom_;
    int listing_ = 0;  // counts them
    std::unordered_multimap<std::string_view, UcpFileItem*> filesByPath_;
    UcpFileController controller_;
    std::unique_ptr<UcpFileFilters> filters_;
    ExtensionList thumbExtensions_;
    UcpCaptionContentKind captionContent_ = UcpCaptionContentKind::cckNameAsInSystem;
    QSize minThumbnailSize_{100, 100};
    bool usesGdiplusGraphicContainer_ = false;
    std::vector<std::shared_ptr<UcpTaskLoadThumbnail>> requests_;  // at most one for each container
    RingLink thumbnails_;  // followed by the items that have one, those asked for last at the end
    UcpTaskProcessor processor_;
};

}  // namespace folioport::itemview
