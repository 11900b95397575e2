/*
 * Fills the collection from a folder, keeps it in step with the changes that the controller
 * reports, and loads thumbnails on demand. A listing and a batch of changes both run inside an
 * update and stop early once `listing_` shows that another listing has begun. `LoadThumbnail`
 * records a request, `OnViewIdle` hands it to the processor, and `TaskComplete` stores the result
 * and invalidates the container, whose next painting may ask for another. Handlers may delete the
 * collection on the way, so several methods check a QPointer before they touch members again.
 */
#include "app/itemview/folders/UcpFileCollection.h"

#include <QCollator>
#include <QPointer>
#include <algorithm>
#include <numeric>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpInvalidateInfo.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/folders/UcpImageFileItem.h"
#include "app/itemview/folders/UcpTaskLoadThumbnail.h"
#include "app/itemview/folders/fileIcons.h"
#include "app/util/shellFolders.h"

namespace folioport::itemview {

namespace {

/// Folders first, then names in the user's language.
struct FileOrder {
    bool isFile;
    QCollatorSortKey name;

    FileOrder(const UcpItem* item, const QCollator& collator)
        : isFile(!isFolder(item)), name(collator.sortKey(captionOf(item))) {}

    // A folder has 0 and a file 1, so folder against file gives 0 - 1 = -1 and the folder comes
    // first; names count only between two of a kind. An item that isn't a `UcpFileItem` ranks as a
    // file.
    int compare(const FileOrder& other) const {
        return isFile != other.isFile ? isFile - other.isFile : name.compare(other.name);
    }

private:
    static bool isFolder(const UcpItem* item) {
        const auto* file = dynamic_cast<const UcpFileItem*>(item);
        return file && file->IsFolder();
    }
    static QString captionOf(const UcpItem* item) {
        const auto* listItem = dynamic_cast<const UcpStandardListItem*>(item);
        return listItem ? listItem->Caption() : QString();
    }
};

QCollator makeCollator() {
    const QLocale locale = QLocale().collation();
    QCollator collator(locale.language() == QLocale::C ? QLocale(QLocale::English) : locale);  // C has no numeric order
    // Digits in names compare by value, so "img2" comes before "img10".
    collator.setNumericMode(true);
    return collator;
}

}  // namespace

// What the processor passes to its first argument runs later, from the event loop of the thread
// this object lives in, and not at all once the object is destroyed.
UcpFileCollection::UcpFileCollection(QObject* parent)
    : UcpStandardListCollection(parent),
      thumbExtensions_("*.bmp;*.gif;*.jpeg;*.jpg;*.png;*.tiff;*.exif;*.wmf;*.emf"),
      processor_([this](auto function) { QMetaObject::invokeMethod(this, std::move(function), Qt::QueuedConnection); },
                 UcpTaskMode::worker) {
    SetAllowItemsDestroying(true);
    controller_.OnFileChanged = [this](const FileChanges& changes) { ChangeFiles(changes); };
    controller_.OnFolderLost = [this] { Refresh(); };
    processor_.OnTaskComplete = [this](auto*, const auto& task) {
        TaskComplete(static_cast<const UcpTaskLoadThumbnail&>(*task));
    };
}

UcpFileCollection::~UcpFileCollection() = default;

void UcpFileCollection::SetDirectory(const QString& name) {
    const auto folder = UcpFileController::GetPidlByName(name);
    // `LevelUp` leaves `directory_` as it is, so the name alone doesn't tell what is shown. After
    // "/home/a" and a step up to "/home", setting "/home/a" again must load it. A folder that
    // couldn't be listed leaves `CurrentFolder` empty and is tried again too.
    if (name == directory_ && folder == controller_.CurrentFolder()) return;
    directory_ = name;
    folder_ = folder;
    LoadDirectory();
}

// "/home" has the relative part "home" and can go up to "/"; "/" itself and an empty path have
// none.
bool UcpFileCollection::CanLevelUp() const { return folder_.has_relative_path(); }

void UcpFileCollection::LevelUp() {
    if (!CanLevelUp()) return;
    folder_ = folder_.parent_path();
    LoadDirectory();
}

void UcpFileCollection::Refresh() { LoadDirectory(); }

void UcpFileCollection::LoadDirectory() {
    const QPointer self(this);
    const int listing = ++listing_;
    processor_.Stop();
    processor_.Pending().Clear();
    // Tasks already under way may still complete; without their entry here, `TaskComplete` doesn't
    // apply their result to an item.
    requests_.clear();
    BeginUpdate();
    if (self) Clear();
    for (int index = 0; self && index < GetContainerCount(); ++index) {
        if (UcpView* view = GetContainer(index)->View()) view->ResetIdle();
    }
    if (!self) return;
    const UcpFileFilters* filters = GetFilters();
    controller_.CheckDirectory(folder_, [&](const std::filesystem::directory_entry& file) {
        if (filters->Check(file)) Add(CreateFileItem(file).release());
        return self && listing == listing_;  // a handler may have shown another folder
    });
    if (self) EndUpdate();
}

void UcpFileCollection::ChangeFiles(const FileChanges& changes) {
    const QPointer self(this);
    const int listing = listing_;
    BeginUpdate();
    for (const FileChange& change : changes) {
        // The rest of the batch belongs to the former folder once a handler has loaded another.
        if (!self || listing != listing_) break;
        ChangeFile(change);
    }
    if (self) EndUpdate();
}

void UcpFileCollection::ChangeFile(const FileChange& change) {
    if (change.action == FileAction::renamedFrom) {
        renamedFrom_ = change.path;
        return;
    }
    // A renamed file keeps the place of its old name. If the new name is shown already, as when
    // "a.tmp" replaces "a.png", the item of "a.tmp" is deleted and the one of "a.png" updated.
    // When the old name isn't shown, the new one is treated like an added file.
    if (UcpFileItem* renamed = change.action == FileAction::renamedTo ? findFile(renamedFrom_) : nullptr) {
        if (!findFile(change.path)) return updateFile(change.path, renamed);
        const QPointer self(this);
        Delete(renamed->GetIndex());
        if (!self) return;
    }
    updateFile(change.path, findFile(change.path));
}

/// Shows a file as it is by now, whatever has been told of it. `item` stands for it so far, if any does.
void UcpFileCollection::updateFile(const std::filesystem::path& path, UcpFileItem* item) {
    std::error_code error;
    const std::filesystem::directory_entry file(path, error);
    // `symlink_status` looks at the link itself, so a link whose target is gone still counts as
    // existing.
    const bool isShown = exists(file.symlink_status(error)) && GetFilters()->Check(file);
    // An item can't change its class, so it is updated in place only while being a picture or not
    // still agrees with its type. Otherwise a new item takes over its index; a file that had no
    // item goes to the end.
    if (isShown && item && IsImageFile(file) == (dynamic_cast<UcpImageFileItem*>(item) != nullptr)) {
        const auto guard = item->guard();
        item->SetPidl(file);
        if (!guard.expired()) item->ItemChange();
        return;
    }
    const QPointer self(this);
    const int index = item ? item->GetIndex() : GetCount();
    if (item) Delete(index);
    if (self && isShown) Insert(index, CreateFileItem(file).release());
}

void UcpFileCollection::Sort() {
    std::vector<int> order(GetCount());
    std::iota(order.begin(), order.end(), 0);
    if (const auto compare = OnFileCompare) {
        std::ranges::stable_sort(order,
                                 [&](int one, int other) { return compare(this, GetItem(one), GetItem(other)) < 0; });
    } else {
        const QCollator collator = makeCollator();
        // The collation key of an item is built once rather than in each comparison. Only `order`
        // is sorted; `keys` stays in the old order, so the indices still lead to the right key.
        std::vector<FileOrder> keys;
        keys.reserve(order.size());
        for (const int index : order) keys.emplace_back(GetItem(index), collator);
        std::ranges::stable_sort(order, [&](int one, int other) { return keys[one].compare(keys[other]) < 0; });
    }
    SetOrder(order);
}

int UcpFileCollection::FileCompare(const UcpItem* item1, const UcpItem* item2) {
    const QCollator collator = makeCollator();
    return FileOrder(item1, collator).compare(FileOrder(item2, collator));
}

int UcpFileCollection::IndexOf(const QString& fileName) {
    if (const UcpFileItem* file = findFile(folder_ / fileName.toStdString())) return file->GetIndex();
    for (int index = 0; index < GetCount(); ++index) {
        const auto* file = dynamic_cast<UcpFileItem*>(GetItem(index));
        if (file && file->GetFileName(false).compare(fileName, Qt::CaseInsensitive) == 0) return index;
    }
    return -1;
}

UcpFileItem* UcpFileCollection::findFile(const std::filesystem::path& file) const {
    const auto found = filesByPath_.find(file.native());
    return found == filesByPath_.end() ? nullptr : found->second;
}

// The key is a view of the characters in `path_`, so an entry must be forgotten before that string
// changes or dies. Two items may have the same path, which is why `forget` looks for the item and
// not just the key.
void UcpFileCollection::remember(UcpFileItem& item) { filesByPath_.emplace(item.path_, &item); }

void UcpFileCollection::forget(UcpFileItem& item) {
    const auto [first, last] = filesByPath_.equal_range(item.path_);
    const auto entry = std::find_if(first, last, [&](const auto& file) { return file.second == &item; });
    if (entry != last) filesByPath_.erase(entry);
}

UcpFileFilters* UcpFileCollection::GetFilters() {
    if (!filters_) {
        // Made on first use, because a constructor wouldn't reach an override of
        // `CreateFileFilters` in a derived class.
        filters_ = CreateFileFilters();
        filters_->OnChange = [this] { OnFilterChanged(); };
    }
    return filters_.get();
}

std::unique_ptr<UcpFileFilters> UcpFileCollection::CreateFileFilters() { return std::make_unique<UcpFileFilters>(); }

std::unique_ptr<UcpFileItem> UcpFileCollection::CreateFileItem(const std::filesystem::directory_entry& file) {
    std::unique_ptr<UcpFileItem> item;
    if (IsImageFile(file)) {
        item = std::make_unique<UcpImageFileItem>(file);
    } else {
        item = std::make_unique<UcpFileItem>(file);
    }
    // The new item is in no collection yet, so its own `RefreshItemInfo` couldn't learn that the
    // full path is wanted.
    if (captionContent_ == UcpCaptionContentKind::cckFullPath) item->SetCaption(item->GetFileName(true));
    return item;
}

bool UcpFileCollection::IsImageFile(const std::filesystem::directory_entry& file) {
    if (!OnGetHasThumb) return !testFileFlag(file, FileFlag::folder) && thumbExtensions_.matches(file);
    bool hasThumb = false;
    raiseEvent(OnGetHasThumb, this, DorvUTILS::DisplayNameABS(file), hasThumb);
    return hasThumb;
}

void UcpFileCollection::SetCaptionContent(UcpCaptionContentKind content) {
    if (std::exchange(captionContent_, content) == content) return;
    const QPointer self(this);
    BeginUpdate();
    for (int index = 0; self && index < GetCount(); ++index) {
        if (auto* file = dynamic_cast<UcpFileItem*>(GetItem(index))) file->RefreshItemInfo();
    }
    if (self) EndUpdate();
}

const QList<QIcon>& UcpFileCollection::SystemImages() {
    static const QList<QIcon> icons = makeFileIcons();
    return icons;
}

void UcpFileCollection::SetMinThumbnailSize(const QSize& size) {
    if (size.width() < 100 || size.height() < 100 || size == minThumbnailSize_) return;
    minThumbnailSize_ = size;
    for (int index = 0; index < GetContainerCount(); ++index) GetContainer(index)->Invalidate();
}

void UcpFileCollection::SetUseGdiplusGraphicContainer(bool use) {
    if (std::exchange(usesGdiplusGraphicContainer_, use) == use) return;
    const QPointer self(this);
    BeginUpdate();
    for (int index = 0; self && index < GetCount(); ++index) {
        if (auto* file = dynamic_cast<UcpFileItem*>(GetItem(index))) file->SetGraphicContainer(nullptr);
    }
    if (self) EndUpdate();
}

void UcpFileCollection::LoadThumbnail(const QSize& size, UcpImageFileItem* item, UcpContainer* container) {
    if (!item || !container || item->SkipLoadingThumbnail()) return;
    // With a minimum of 100x100, a request for 80x60 grows to 133x100, and at a pixel ratio of 2
    // to 266x200. A picture known to be 4000x2000 then fits into it as 266x133.
    QSize wanted = size.isEmpty() ? minThumbnailSize_ : size;
    if (wanted.width() < minThumbnailSize_.width() || wanted.height() < minThumbnailSize_.height()) {
        wanted.scale(minThumbnailSize_, Qt::KeepAspectRatioByExpanding);
    }
    wanted = (QSizeF(wanted) * container->devicePixelRatioF()).toSize();
    const QSize imageSize(item->ImageWidth(), item->ImageHeight());
    if (!imageSize.isEmpty()) wanted = imageSize.scaled(wanted, Qt::KeepAspectRatio);
    if (const auto& picture = item->GraphicContainer()) {
        // Joining before the head moves the item to the end of the ring, the last place where
        // `dropOldThumbnails` looks.
        if (!item->isAlone()) item->joinBefore(thumbnails_);
        const QSize held = picture->GetGraphic().size();
        // A held picture is enough when it reaches the full image in one side or the wanted size
        // in both. Holding 266x133 where 400x200 is wanted of 4000x2000 loads again. An image size
        // of 0 passes as well, so such a picture stays.
        if (held.width() >= imageSize.width() || held.height() >= imageSize.height() ||
            held.boundedTo(wanted) == wanted) {
            return;
        }
    }

    std::erase_if(requests_, [](const auto& request) { return !request->item() || !request->container(); });
    // While a container has a request waiting, further ones are turned down; they get their chance
    // when `TaskComplete` invalidates the container.
    if (std::ranges::find(requests_, container, &UcpTaskLoadThumbnail::container) != requests_.end()) return;
    requests_.push_back(std::make_shared<UcpTaskLoadThumbnail>(*this, wanted, *item, container));
    if (container->View() && container->View()->Idle()) OnViewIdle(container);
}

void UcpFileCollection::OnViewIdle(UcpContainer* container) {
    for (const auto& request : requests_) {
        // The container is compared first, so the exchange marks only its own request, and a
        // second idle event doesn't queue it again.
        if (request->container() != container || std::exchange(request->isQueued, true)) continue;
        processor_.Pending().Add(request);
        processor_.Start();
    }
}

void UcpFileCollection::dropRequests(const UcpImageFileItem& item) {
    std::erase_if(requests_, [&](const auto& request) { return request->item() == &item; });
}

void UcpFileCollection::TaskComplete(const UcpTaskLoadThumbnail& task) {
    const QPointer self(this);
    const QPointer container = task.container();
    UcpImageFileItem* item = task.item();
    // A request that was dropped meanwhile tells of a file that has changed or isn't shown any more.
    const bool isWanted = std::erase_if(requests_, [&](const auto& request) { return request.get() == &task; }) > 0;
    if (item && isWanted) {
        item->setImageSize(task.Done() ? task.imageSize() : QSize(0, 0));
        if (task.Done()) {
            item->joinBefore(thumbnails_);
            item->SetGraphicContainer(std::make_shared<UcpBitmapContainer>(task.thumbnail()));
        } else {
            // Keeps `LoadThumbnail` from asking for the failed file again at each painting.
            item->SetSkipLoadingThumbnail(true);
        }
    }
    if (container) container->Invalidate();  // so that its renderer asks for the next one
    if (self) dropOldThumbnails();
}

/// Thumbnails out of sight have a bound together. Those asked for last stay.
void UcpFileCollection::dropOldThumbnails() {
    constexpr qsizetype mostBytes = qsizetype{64} << 20;
    const auto sizeOf = [](const UcpImageFileItem& item) {
        const auto picture = item.GraphicContainer();
        return picture ? picture->GetGraphic().sizeInBytes() : 0;
    };
    qsizetype bytes = 0;
    for (RingLink* link = thumbnails_.next(); link != &thumbnails_; link = link->next())
        bytes += sizeOf(static_cast<UcpImageFileItem&>(*link));

    const QPointer self(this);
    // Each round searches again from the oldest end. Items in sight are passed over, so the total
    // stays above the bound when nothing else is left to drop.
    while (self && bytes > mostBytes) {
        RingLink* oldest = thumbnails_.next();
        while (oldest != &thumbnails_ && isInSight(static_cast<UcpImageFileItem*>(oldest))) oldest = oldest->next();
        if (oldest == &thumbnails_) return;
        auto& item = static_cast<UcpImageFileItem&>(*oldest);
        bytes -= sizeOf(item);
        item.leave();
        item.SetGraphicContainer(nullptr);
    }
}

bool UcpFileCollection::isInSight(UcpItem* item) const {
    for (int index = 0; index < GetContainerCount(); ++index) {
        UcpView* view = GetContainer(index)->View();
        if (view && !view->visibleParts(item).empty()) return true;
    }
    return false;
}

}  // namespace folioport::itemview
