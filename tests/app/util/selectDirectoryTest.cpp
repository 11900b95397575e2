/*
 * Checks a folder chooser against a temporary directory that holds an ordinary folder, a
 * write-protected one and a symbolic link. The first test asks the refusal predicate directly. The
 * second runs the real modal dialog, whose opening call blocks until it closes, so a zero-delay
 * timer is queued before each call and its callback works the dialog from inside that nested event
 * loop.
 */
#include <QApplication>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QPushButton>
#include <QTimer>

#include <gtest/gtest.h>

#include "app/util/selectDirectory.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"

namespace folioport {
namespace {

using namespace DorvUTILS;
namespace fs = std::filesystem;

class SelectDirectory : public testing::Test {
protected:
    SelectDirectory() {
        for (const char* name : {"plain", "locked"}) fs::create_directory(folder.path() / name);
        fs::permissions(folder.path() / "locked", fs::perms::owner_read | fs::perms::owner_exec);
        // The target is relative to the link's own directory, so the link leads to its sibling
        // "plain".
        fs::create_directory_symlink("plain", folder.path() / "link");
    }

    TemporaryFolder folder{fs::temp_directory_path()};
};

TEST_F(SelectDirectory, whatIsRefused) {
    EXPECT_FALSE(isRefused(folder.path() / "plain", DorvSelDirParams(sdLink | sdReadOnly | sdDriveRoot)));
    EXPECT_TRUE(isRefused(folder.path() / "link", sdLink));
    // The link leads to a writable folder, so it passes when only the read-only flag is set.
    EXPECT_FALSE(isRefused(folder.path() / "link", sdReadOnly));
    EXPECT_TRUE(isRefused(folder.path() / "locked", sdReadOnly));
    EXPECT_TRUE(isRefused("/", sdDriveRoot));
    EXPECT_FALSE(isRefused("/", {}));
    // Whether /dev/shm is a tmpfs mount depends on the machine, so the expected answer is taken
    // from the mount table.
    const bool hasMemoryDrive = readFile("/proc/self/mounts").find(" /dev/shm tmpfs ") != std::string::npos;
    EXPECT_EQ(isRefused("/dev/shm", sdMemory), hasMemoryDrive);
}

TEST_F(SelectDirectory, theButtonIsDisabledForThem) {
    fs::path chosen = folder.path();
    QTimer::singleShot(0, [&] {
        auto* const dialog = dynamic_cast<QFileDialog*>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        EXPECT_EQ(dialog->windowTitle(), "Where to?");
        auto* const name = dialog->findChild<QLineEdit*>();
        auto* const button = dialog->findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Open);
        // Focus can arrive by later events, so they are processed until it is there, before any
        // text is set.
        name->setFocus();
        while (!name->hasFocus()) QApplication::processEvents(QEventLoop::WaitForMoreEvents);
        name->setText("link");
        EXPECT_FALSE(button->isEnabled());
        name->setText("plain");
        EXPECT_TRUE(button->isEnabled());
        button->click();
        if (dialog->isVisible()) dialog->reject();  // else the test would hang
    });
    // The path goes in as the start folder and comes back as the choice, here the subfolder
    // "plain".
    EXPECT_TRUE(DorvUTILS::SelectDirectory("Where to?", chosen, sdLink));
    EXPECT_EQ(chosen, folder.path() / "plain");

    // It begins in the folder, or as near as there is one.
    const std::pair<fs::path, fs::path> starts[] = {{folder.path() / "plain", folder.path() / "plain"},
                                                    {folder.path() / "not/there", folder.path()}};
    for (const auto& [start, shown] : starts) {
        QTimer::singleShot(0, [shown = shown] {
            auto* const dialog = dynamic_cast<QFileDialog*>(QApplication::activeModalWidget());
            EXPECT_EQ(dialog->directory().path().toStdString(), shown);
            dialog->reject();
        });
        chosen = start;
        EXPECT_FALSE(DorvUTILS::SelectDirectory("Where to?", chosen));
        // A rejected dialog leaves the path as it was, even one that doesn't exist.
        EXPECT_EQ(chosen, start);
    }
}

}  // namespace
}  // namespace folioport
