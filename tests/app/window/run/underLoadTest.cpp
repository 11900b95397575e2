/*
 * Random but repeatable use of the whole window, to see whether it can be closed at any moment,
 * even in the middle of work or with a dialog open. The test writes sample files, then for each
 * window lets a HastyUser act from timers until the window closes and its event loop ends. One
 * generator feeds all the choices, so a seed gives the same sequence of random numbers. After each
 * window the temporary folder has to be empty and the results free of names that start with a dot.
 */
#include <QDialog>
#include <QMimeData>
#include <QPushButton>
#include <QTest>
#include <QTimer>
#include <algorithm>
#include <iostream>
#include <random>

#include <gtest/gtest.h>
#include <unistd.h>

#include "app/conversion/formats.h"
#include "app/shell/TfrmMain.h"
#include "app/util/fileUrls.h"
#include "platform/files/BufferedFileWriter.h"
#include "tests/Magick.h"
#include "tests/app/window/run/paper.h"

namespace folioport::window {
namespace {

#ifdef __SANITIZE_THREAD__
constexpr int windowCount = 2;
#else
constexpr int windowCount = 4;
#endif
// Given to alarm() before each window; when the time is up, SIGALRM ends the whole process, so a
// hang can't block the test run.
constexpr int secondsForWindow = 120;

/// Somebody who can't wait: does one thing after the other in one window, until it is closed.
class HastyUser {
public:
    HastyUser(std::mt19937& random, const std::vector<std::filesystem::path>& files) : random_(random), files_(files) {}

    // OnClose ends exec(), so this returns once the window is closed. The first step waits in the
    // queue until exec() runs.
    void useWindow() {
        window_.OnClose = [] { QApplication::exit(); };
        window_.show();
        QTimer::singleShot(0, &window_, [this] { step(); });
        QApplication::exec();
    }

private:
    /// What it does may open a dialog, in which the next step comes.
    void step() {
        // The next step is queued before this one acts, because act() may stay inside a modal
        // dialog whose own event loop must deliver it. One step in three waits up to 59 ms, the
        // others 0. The window is the timer's context, so no step comes after its destruction.
        QTimer::singleShot(below(3) == 0 ? below(60) : 0, &window_, [this] { step(); });
        if (auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
            answer(*dialog);
        else
            act();
    }

    // The limit must not be 0, so callers check that a list has entries before they pass its size.
    int below(std::size_t limit) { return static_cast<int>(random_() % limit); }

    void answer(QDialog& dialog) {
        // Of 20 values, 0 closes the window behind the dialog, 1 to 9 leave the dialog open for a
        // later step, and 10 to 19 answer it.
        const int choice = below(20);
        if (choice == 0) return (void)window_.close();  // a signal does that
        if (choice < 10) return;
        // "secret" opens locked.pdf and "no" doesn't, so both outcomes of the question occur.
        for (auto* field : dialog.findChildren<QLineEdit*>("edtPassword")) field->setText(below(2) ? "secret" : "no");
        QList<QPushButton*> buttons = dialog.findChildren<QPushButton*>();
        // The desktop is no part of this, and a dialog for files has too many ways to leave the folder.
        buttons.removeIf([](const auto* each) { return !each->isVisible() || each->objectName() == "btnOpenFolder"; });
        if (buttons.empty() || dialog.objectName() == "dlgAddFiles") return dialog.reject();
        QTest::mouseClick(buttons[below(buttons.size())], Qt::LeftButton);
    }

    void act() {
        constexpr const char* usual[] = {"actNextFile",   "actPrevFile", "actNextPage",   "actPrevPage",
                                         "actZoomIn",     "actZoomOut",  "actPrint",      "actZoomToWidth",
                                         "actZoomToPage", "actToPDF",    "actCurrConvert"};
        // Most commands need a document, so with an empty desk three of four steps drop files; the
        // fourth still tries a command without any.
        if (workspace_.desk().documents().count() == 0 && below(4) > 0) return drop();
        // Values 10 to 15 fall to the default, so six of sixteen steps are harmless commands. Rare
        // ones are thinned out again: case 7 closes the window in one of 160 steps that come here.
        switch (below(16)) {
            case 0:
            case 1: return drop();
            case 2: return press("btnConvert");
            case 3: return press("btnExtract");
            case 4: return press("btnTo" + targetFormats()[below(targetFormats().size())].label());
            case 5: return trigger("actDeleteFiles");
            case 6: return below(6) == 0 ? trigger("actDeleteAll") : trigger("actNextFile");
            case 7: return (void)(below(10) == 0 && window_.close());
            case 8: return below(4) == 0 ? trigger("ChangeSkin") : trigger("actZoomIn");
            case 9:  // another program saves it
                return std::filesystem::last_write_time(files_[below(files_.size())],
                                                        std::filesystem::file_time_type::clock::now());
            default: return trigger(usual[below(std::size(usual))]);
        }
    }

    void drop() {
        QMimeData data;
        QList<QUrl> urls;
        // One to five files, and the same one may come twice.
        for (int count = 1 + below(5); count > 0; --count) urls += DorvUTILS::urlOf(files_[below(files_.size())]);
        data.setUrls(urls);
        QDropEvent event({300, 300}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&window_, &event);
    }
    // A failed ASSERT leaves only this method, and the steps go on. click() does nothing on a
    // disabled button.
    void press(const QString& name) {
        auto* button = window_.findChild<QAbstractButton*>(name);
        ASSERT_TRUE(button) << name.toStdString();
        button->click();
    }
    void trigger(const char* name) { data_.action(name)->trigger(); }

    std::mt19937& random_;
    const std::vector<std::filesystem::path>& files_;
    // The window holds on to data_ and workspace_, so they are declared before it and destroyed
    // after it.
    TAppDataModule data_;
    Workspace workspace_;
    TfrmMain window_{data_, workspace_};
};

TEST(WindowUnderLoad, ClosesCleanlyAtAnyMoment) {
    const int givenSeed = GTEST_FLAG_GET(random_seed);
    const int seed = givenSeed != 0 ? givenSeed : 7;
    // endl flushes, so the seed is readable even if the alarm kills the process.
    std::cout << "Run again with --gtest_random_seed=" << seed << std::endl;  // also when it hangs
    std::mt19937 random(seed);

    const Magick magick;
    std::string longText;
    for (int line = 0; line < 4000; ++line) longText += "Line " + std::to_string(line) + " of a long text\n";
    writeFile(magick / "long.txt", longText);
    writeFile(magick / "short.txt", "One line");
    writeFile(magick / "letter.rtf", "{\\rtf1 Some \\b text\\b0 .}");
    writeFile(magick / "page.html", "<!DOCTYPE html><p>A <b>web</b> page</p>");
    writeFile(magick / "damaged.docx", "PK\3\4 and no more");
    writeFile(magick / "empty.txt", "");
    magick.run("rose: -resize 900% \\( rose: -rotate 90 \\) scan.tif");
    writeFile(magick / "paper.pdf", paper);
    // The part before && only gives ImageMagick something to do, so that qpdf can follow in the
    // same shell line.
    magick.run(
        "rose: null: && qpdf --allow-weak-crypto --encrypt secret owner 128 --use-aes=y --print=none -- paper.pdf "
        "locked.pdf");
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(magick.folder())) files.push_back(entry.path());
    // A folder is listed in no fixed order; without sorting, the same seed would choose other
    // files.
    std::ranges::sort(files);
    ASSERT_EQ(files.size(), 9);

    const auto temporary = magick / "temporary", results = magick / "results";
    std::filesystem::create_directory(temporary);
    const std::string usualFolder = std::filesystem::temp_directory_path();
    // Set after the samples are made, so what appears in this folder comes from the windows.
    setenv("TMPDIR", temporary.c_str(), 1);
    DorvRegistry settings;
    settings.WriteString("OutputPath", QString::fromStdString(results));
    settings.WriteString("PrintToFile", QString::fromStdString(magick / "printed.pdf"));
    for (int window = 0; window < windowCount; ++window) {
        alarm(secondsForWindow);
        // The user is a temporary object: window, workspace and data are gone at the end of this
        // line, before the folder is checked.
        HastyUser(random, files).useWindow();
        EXPECT_TRUE(std::filesystem::is_empty(temporary));
        if (!std::filesystem::exists(results)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(results))
            EXPECT_FALSE(entry.path().filename().string().starts_with('.')) << entry.path();
    }
    // Without this the last alarm would kill a later test.
    alarm(0);
    setenv("TMPDIR", usualFolder.c_str(), 1);
    for (const QString& name : settings.ReadNames()) settings.DeleteValue(name);
}

}  // namespace
}  // namespace folioport::window
