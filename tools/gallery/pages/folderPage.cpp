#include <QDir>
#include <QHBoxLayout>
#include <QIcon>
#include <QLineEdit>
#include <QPainter>
#include <QTemporaryDir>
#include <QToolButton>
#include <QVBoxLayout>

#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/folders/UcpFileCollection.h"
#include "app/itemview/folders/UcpImageFileItem.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/views/UcpStandardListItemView.h"
#include "app/itemview/views/UcpWrappedLineView.h"
#include "tools/gallery/pages/ItemPage.h"
#include "tools/gallery/samples.h"

namespace folioport::tools {
namespace {

using namespace itemview;

constexpr QSize iconSize(64, 64);

/// Asks for the thumbnails of pictures when they are seen, and shows an icon until they come, or for other files.
class FileThumbnails : public UcpStandardListItemView {
public:
    void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        if (auto* picture = dynamic_cast<UcpImageFileItem*>(item)) picture->LoadThumbnail({147, 100}, Container());
        UcpStandardListItemView::DrawItem(item, descriptor, state);
    }

protected:
    void DrawThumb(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        auto* file = static_cast<UcpFileItem*>(item);
        if (file->GraphicContainer()) return UcpStandardListItemView::DrawThumb(item, descriptor, state);
        QRect place({0, 0}, iconSize);
        place.moveCenter(descriptor->GetDrawRect().center());
        UcpFileCollection::SystemImages()[file->ImageIndex()].paint(
            &descriptor->painter(), place, Qt::AlignCenter, state & isDisabled ? QIcon::Disabled : QIcon::Normal);
    }
};

/// A folder to begin with: folders, photos and documents.
void writeSamples(const QString& folder, int count) {
    constexpr int photos = 12;
    for (const char* name : {"Holidays", "Letters", "Scans"}) QDir(folder).mkpath(name);
    for (int number = 0; number < count; ++number) {
        if (number < photos)
            samplePhoto(number, number % 5 == 2 ? QSize(400, 600) : QSize(600, 400), 1)
                .save(QStringLiteral("%1/Alps %2.png").arg(folder).arg(number + 1));
        else
            QFile(folder + '/' + sampleFile(number).name).open(QFile::WriteOnly);
    }
}

/// A folder that the user can choose, with thumbnails of its pictures.
class FolderPage : public ItemPage {
public:
    FolderPage() : FolderPage(new UcpWrappedLineView, new FileThumbnails, new UcpFileCollection) {}

private:
    FolderPage(UcpWrappedLineView* view, FileThumbnails* files, UcpFileCollection* folder)
        : ItemPage(view, files, folder), view_(view), folder_(folder), path_(new QLineEdit) {
        view->SetItemWidth(163);
        view->SetItemHeight(130);
        view->SetItemSpacing(6);
        view->SetLineSpacing(6);
        view->GetSelectedItems()->SetMultiSelect(true);
        files->SetLayout(UcpLayout::lThumbText);
        files->SetThumbAlignment(UcpThumbAlignment::taThumbTop);
        files->SetThumbSize(108);
        files->SetCaptionAlignment(TAlignment::taCenter);

        auto* up = new QToolButton;
        up->setText("Up");
        up->setAutoRaise(true);
        auto* bar = new QHBoxLayout;
        bar->addWidget(up);
        bar->addWidget(path_);
        static_cast<QVBoxLayout*>(layout())->insertLayout(0, bar);
        connect(path_, &QLineEdit::returnPressed, this, [this] { open(path_->text()); });
        connect(up, &QToolButton::clicked, this, [this] {
            folder_->LevelUp();
            showFolder();
        });
        view->OnDblClick = [this](UcpView*, Qt::MouseButton, Qt::KeyboardModifiers, int x, int y) {
            auto* file = static_cast<UcpFileItem*>(view_->GetItemAt(x, y));
            if (file && file->IsFolder()) open(file->GetFileName(true));
        };
    }

    void setItemCount(int count) override {
        const QString folder = samples_.filePath(QString::number(count));
        if (!QDir(folder).exists()) writeSamples(folder, count);
        open(folder);
    }
    void open(const QString& folder) {
        folder_->SetDirectory(folder);
        showFolder();
    }
    void showFolder() {
        folder_->Sort();
        const auto& folder = folder_->FolderPidl();
        if (!folder.empty()) path_->setText(QString::fromStdString(folder.string()));
    }

    UcpItem* makeItem(int) override { return nullptr; }
    QPoint besideItems() override { return {4, 4}; }
    bool isComplete() const override {
        for (int index = 0; index < folder_->GetCount(); ++index) {
            auto* picture = dynamic_cast<UcpImageFileItem*>(folder_->GetItem(index));
            if (!picture || picture->GraphicContainer() || picture->SkipLoadingThumbnail()) continue;
            if (view_->VisibleArea().intersects(view_->GetItemRect(index))) return false;
        }
        return true;
    }

    UcpWrappedLineView* view_;
    UcpFileCollection* folder_;
    QLineEdit* path_;
    QTemporaryDir samples_;
};

}  // namespace

std::unique_ptr<GalleryPage> makeFolderPage() { return std::make_unique<FolderPage>(); }

}  // namespace folioport::tools
