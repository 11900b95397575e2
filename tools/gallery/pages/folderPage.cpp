#include <QFile>

#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/folders/UcpFileCollection.h"
#include "app/itemview/folders/UcpImageFileItem.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "platform/files/TemporaryFolder.h"
#include "tools/gallery/pages/ItemPage.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace itemview;

/// Asks for the thumbnails of the files that are seen; the others, and those to come, show their icon.
class FileThumbnails : public UcpStandardListItemView {
public:
    void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        if (auto* picture = dynamic_cast<UcpImageFileItem*>(item)) picture->LoadThumbnail({148, 102}, Container());
        UcpStandardListItemView::DrawItem(item, descriptor, state);
    }

protected:
    void DrawThumb(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        const auto* file = static_cast<UcpFileItem*>(item);
        if (file->GraphicContainer()) return UcpStandardListItemView::DrawThumb(item, descriptor, state);
        QRect icon(0, 0, 64, 64);
        icon.moveCenter(descriptor->GetDrawRect().center());
        UcpFileCollection::SystemImages()[file->ImageIndex()].paint(
            &descriptor->painter(), icon, Qt::AlignCenter, state & isDisabled ? QIcon::Disabled : QIcon::Normal);
    }
};

/// A folder on the disk with folders, documents and pictures.
class FolderPage : public ItemPage {
public:
    FolderPage() : FolderPage(new UcpWrappedLineView, new FileThumbnails, new UcpFileCollection) {}

    void setItemCount(int count) override {
        count_ = count;
        if (isVisible()) fill();
    }

    bool isComplete() const override {
        for (int index = 0; index < files_->GetCount(); ++index) {
            if (!view_->VisibleArea().intersects(view_->GetItemRect(index))) continue;
            const auto* picture = dynamic_cast<UcpImageFileItem*>(files_->GetItem(index));
            if (picture && !picture->GraphicContainer() && !picture->SkipLoadingThumbnail()) return false;
        }
        return true;
    }

private:
    FolderPage(UcpWrappedLineView* view, FileThumbnails* itemView, UcpFileCollection* files)
        : ItemPage(view, itemView, files), view_(view), files_(files) {
        view->SetItemWidth(160);
        view->SetItemHeight(134);
        view->SetItemSpacing(8);
        view->SetLineSpacing(8);
        view->GetSelectedItems()->SetMultiSelect(true);
        itemView->SetLayout(UcpLayout::lThumbText);
        itemView->SetThumbAlignment(UcpThumbAlignment::taThumbTop);
        itemView->SetThumbSize(110);
        itemView->SetCaptionAlignment(TAlignment::taCenter);
    }

    void showEvent(QShowEvent*) override { fill(); }
    UcpItem* makeItem(int) override { return nullptr; }
    QPoint besideItems() override { return {4, 4}; }

    void fill() {
        if (files_->GetCount() == count_) return;
        constexpr int photos = 10;
        folder_ = TemporaryFolder(std::filesystem::temp_directory_path());
        for (const char* name : {"Holidays", "Scans"}) create_directory(folder_.path() / name);
        const QString path = QString::fromStdString(folder_.path());
        for (int number = 2; number < count_; ++number) {
            if (number < photos) {
                samplePhoto(number, {500 + 40 * number, 420}, 1)
                    .save(QStringLiteral("%1/Alps %2.png").arg(path).arg(number));
            } else {
                QFile(path + '/' + sampleFile(number).name).open(QIODevice::WriteOnly);
            }
        }
        files_->SetDirectory(path);
        files_->Sort();
    }

    UcpWrappedLineView* view_;
    UcpFileCollection* files_;
    TemporaryFolder folder_;
    int count_ = 0;
};

}  // namespace

std::unique_ptr<GalleryPage> makeFolderPage() { return std::make_unique<FolderPage>(); }

}  // namespace folioport::tools
