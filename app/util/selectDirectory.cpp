#include "app/util/selectDirectory.h"

#include <QDialogButtonBox>
#include <QFile>
#include <QFileDialog>
#include <QFileInfo>
#include <QLineEdit>
#include <QPushButton>
#include <QStorageInfo>
#include <fstream>

namespace folioport::DorvUTILS {
namespace {

/// What kind of drive has the folder; no bit for an ordinary one.
DorvSelDirParams kindOf(const QStorageInfo& drive) {
    static const QByteArrayList memory{"tmpfs", "ramfs"}, discs{"iso9660", "udf"},
        network{"nfs",  "nfs4",      "cifs",       "smb3",        "smbfs",           "afs",
                "ceph", "glusterfs", "fuse.sshfs", "fuse.davfs2", "fuse.gvfsd-fuse", "fuse.rclone"};
    const QByteArray type = drive.fileSystemType();
    if (!drive.isValid() || network.contains(type)) return sdNetwork;
    if (memory.contains(type)) return sdMemory;
    if (discs.contains(type)) return sdDisc;

    // A partition's folder lies in that of its drive, which alone has the flag.
    std::error_code error;
    const std::string name = std::filesystem::path(drive.device().toStdString()).filename();
    const auto device = std::filesystem::canonical("/sys/class/block/" + name, error);
    for (const auto& place : {device, device.parent_path()}) {
        if (!name.empty() && std::ifstream(place / "removable").get() == '1') return sdRemovable;
    }
    return {};
}

std::filesystem::path pathOf(const QString& name) { return QFile::encodeName(name).toStdString(); }

/// Qt's own dialog, since the desktop's can't keep its button disabled.
class FolderDialog : public QFileDialog {
public:
    FolderDialog(QWidget* owner, const QString& caption, DorvSelDirParams refused)
        : QFileDialog(owner, caption), refused_(refused) {
        setOptions(DontUseNativeDialog | ShowDirsOnly);
        setFileMode(Directory);
        // The dialog has enabled its button by then.
        connect(this, &QFileDialog::currentChanged, [this] { checkChoice(); });
        connect(findChild<QLineEdit*>(), &QLineEdit::textChanged, [this] { checkChoice(); });
    }

    std::filesystem::path choice() const { return pathOf(selectedFiles().value(0)); }

protected:
    void accept() override {
        if (!isRefused(choice(), refused_)) QFileDialog::accept();
    }

private:
    void checkChoice() {
        QPushButton* const button = findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Open);
        if (button && isRefused(choice(), refused_)) button->setEnabled(false);
    }

    DorvSelDirParams refused_;
};

}  // namespace

bool isRefused(const std::filesystem::path& folder, DorvSelDirParams refused) {
    const QFileInfo info(folder);
    const QStorageInfo drive(info.absoluteFilePath());
    DorvSelDirParams found = kindOf(drive);
    // Inside a chroot "/" is no drive of its own, but still the top.
    if (info.isRoot() || drive.rootPath() == info.absoluteFilePath()) found |= sdDriveRoot;
    if (info.isSymLink()) found |= sdLink;
    // Root may write everywhere, but not everybody meant that.
    if (!info.isWritable() || !(info.permissions() & (QFile::WriteOwner | QFile::WriteGroup | QFile::WriteOther))) {
        found |= sdReadOnly;
    }
    return (found & refused) != 0;
}

bool SelectDirectory(const QString& caption, std::filesystem::path& folder, DorvSelDirParams refused, QWidget* owner) {
    FolderDialog dialog(owner, caption, refused);
    std::filesystem::path start = folder;  // or the nearest one above that exists
    for (std::error_code error; start.has_relative_path() && !std::filesystem::is_directory(start, error);)
        start = start.parent_path();
    if (!start.empty()) dialog.setDirectory(QString::fromStdString(start.string()));
    if (dialog.exec() != QDialog::Accepted) return false;
    folder = dialog.choice();
    return true;
}

}  // namespace folioport::DorvUTILS
