/*
 * The fixture for tests that use the real window as a person would. A test writes files, drops
 * them, waits until they are prepared, presses buttons and reads what the dialogs say. Modal
 * dialogs block the code that opens them, so answers() and the guard work from timers inside the
 * dialog's event loop. Settings are shared by the whole process: the constructor sets the output
 * folder before the window starts, and the destructor deletes them all.
 */
#pragma once

#include <QDragEnterEvent>
#include <QMimeData>
#include <QTest>
#include <QTextEdit>
#include <algorithm>
#include <memory>

#include <gtest/gtest.h>

#include "app/shell/TfrmMain.h"
#include "app/util/fileUrls.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/app/window/Answer.h"

namespace folioport::window {

// The text is part of a success too, so a failed EXPECT_FALSE shows where the part was found.
inline testing::AssertionResult says(const std::string& text, const std::string& part) {
    if (text.find(part) != std::string::npos) return testing::AssertionSuccess() << text;
    return testing::AssertionFailure() << "no \"" << part << "\" in \"" << text << '"';
}

/// The real window, used by mouse, keys and dropped files.
struct MainWindowTest : testing::Test {
    TemporaryFolder folder{std::filesystem::temp_directory_path()};
    const std::filesystem::path output = folder.path() / "out";
    // The window refers to the other two, so it is built last and destroyed first.
    struct Program {
        TAppDataModule data;
        Workspace workspace;
        TfrmMain window{data, workspace};
    };
    std::unique_ptr<Program> program;

    QTimer guard;  // closes what nobody has expected

    MainWindowTest() {
        guard.callOnTimeout(&guard, [this] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            // A dialog is rejected when two ticks in a row find it, so it has been open for 5 to
            // 10 seconds. The pointer of the last tick is only compared, never used, since that
            // dialog may be gone.
            if (dialog == std::exchange(lastDialog, dialog) && dialog) {
                ADD_FAILURE() << "nobody answers: " << textOf(*dialog);
                dialog->reject();
            }
        });
        guard.start(5000);
        DorvRegistry().WriteString("OutputPath", QString::fromStdString(output));
        start();
    }
    ~MainWindowTest() override {
        // The program ends first, so that nothing it still writes is left for the next test.
        program.reset();
        for (const QString& name : DorvRegistry().ReadNames()) DorvRegistry().DeleteValue(name);
    }

    void start() {
        // make_unique alone would build the new program while the old one still lives. Called
        // again within a test, this is a restart with the settings kept.
        program.reset();
        program = std::make_unique<Program>();
        program->window.show();
    }

    QDialog* lastDialog = nullptr;

    CDocumentList& documents() { return program->workspace.desk().documents(); }
    template <class Widget = QWidget>
    Widget* find(const char* name) {
        return program->window.findChild<Widget*>(name);
    }
    QTabBar* tabs() { return find<QTabBar>("tabFiles"); }
    // A mouse click reaches a disabled widget without effect, so that is checked first. A failure
    // leaves this method only.
    void press(const char* name) {
        auto* widget = find(name);
        ASSERT_TRUE(widget && widget->isEnabled()) << name;
        QTest::mouseClick(widget, Qt::LeftButton);
    }
    void clickTab(int index) { QTest::mouseClick(tabs(), Qt::LeftButton, {}, tabs()->tabRect(index).center()); }

    bool waitFor(const std::function<bool()>& holds) { return QTest::qWaitFor(holds, 60000); }
    bool waitForDocuments(int count) {
        return waitFor([&] {
            // The count may be right while documents are still being prepared, so both are needed.
            return documents().count() == count &&
                   std::ranges::none_of(documents(), [](const auto& each) { return each->has(dsPreparing); });
        });
    }
    bool waitForIdle() {
        return waitFor([&] { return program->workspace.run().state() == ConversionRun::idle; });
    }

    std::filesystem::path write(const std::string& name, std::string_view content = "One line") {
        std::filesystem::create_directories((folder.path() / name).parent_path());
        writeFile(folder.path() / name, content);
        return folder.path() / name;
    }

    void drop(const std::vector<std::filesystem::path>& files) {
        QMimeData data;
        QList<QUrl> urls;
        for (const auto& file : files) urls += DorvUTILS::urlOf(file);
        data.setUrls(urls);
        QDragEnterEvent enter({300, 300}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&program->window, &enter);
        // A refused drag is no failure here; the test notices it when the documents don't come.
        if (!enter.isAccepted()) return;
        EXPECT_TRUE(find("DropFrame")->isVisible());
        QDropEvent drop({300, 300}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&program->window, &drop);
        EXPECT_FALSE(find("DropFrame")->isVisible());
    }

    /// What a dialog says, its lists included.
    static std::string textOf(const QDialog& dialog) {
        QString text;
        for (const auto* part : dialog.findChildren<QTextEdit*>()) text += part->toPlainText() + '\n';
        return text.toStdString();
    }
    /// Presses a button in each of the next dialogs, which come now or soon, and answers what they said.
    std::vector<std::string> answers(
        const std::vector<const char*>& buttons, const std::function<void()>& cause = [] {}) {
        std::vector<std::string> texts;
        QTimer timer;
        // Started before the cause, which may not return until its dialog is closed. The text is
        // read before the button is pressed, since that may end the dialog.
        timer.callOnTimeout(&timer, [&] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog || !dialog->isVisible() || texts.size() == buttons.size()) return;
            texts.push_back(textOf(*dialog));
            Answer::press(*dialog, buttons[texts.size() - 1]);
        });
        timer.start(1);
        cause();
        EXPECT_TRUE(waitFor([&] { return texts.size() == buttons.size(); })) << "no dialog came";
        // After a timeout the missing texts are empty, so callers may still use every index.
        texts.resize(buttons.size());
        return texts;
    }
    // Without a cause it waits for a dialog that earlier work brings up.
    std::string answer(
        const char* button, const std::function<void()>& cause = [] {}) {
        return answers({button}, cause)[0];
    }
};

}  // namespace folioport::window
