/*
 * Tests of what the window does apart from converting: keys, focus order, settings, printing, the
 * command line and the look for a newer version. The window tests go through the fixture and its
 * dialogs. Printed results are checked from outside, by running qpdf, mutool and ImageMagick on
 * the file named in the PrintToFile setting. Language and skin belong to the whole process, so a
 * test that changes them has to mind what it leaves behind.
 */
#include <QPrinterInfo>
#include <QSpinBox>
#include <QTcpServer>
#include <QTcpSocket>

#include "app/controls/applicationSkin.h"
#include "app/languages/languages.h"
#include "app/shell/CommandLine.h"
#include "tests/app/window/shell/MainWindowTest.h"
#include "tests/outputOf.h"

namespace folioport::window {

namespace {

/// A PDF with pages that all have the same `drawing`; `size` in points.
std::string pdf(int pages, const std::string& size = "200 200", const std::string& drawing = "") {
    // Objects 1 to 3 are the catalog, the page list and the one drawing that all pages share; the
    // pages are numbered from 10, so three pages are 10, 11 and 12. There is no cross-reference
    // table, so a reader has to search for the objects.
    std::string kids, objects;
    for (int page = 0; page < pages; ++page) {
        const std::string number = std::to_string(10 + page);
        kids += number + " 0 R ";
        objects +=
            number + " 0 obj << /Type /Page /Parent 2 0 R /MediaBox [0 0 " + size + "] /Contents 3 0 R >> endobj\n";
    }
    return "%PDF-1.4\n1 0 obj << /Type /Catalog /Pages 2 0 R >> endobj\n2 0 obj << /Type /Pages /Count " +
           std::to_string(pages) + " /Kids [" + kids + "] >> endobj\n3 0 obj << /Length " +
           std::to_string(drawing.size()) + " >> stream\n" + drawing + "\nendstream endobj\n" + objects +
           "trailer << /Root 1 0 R >>\n";
}

}  // namespace

TEST_F(MainWindowTest, HearsKeys) {
    drop({write("a.txt"), write("b.txt")});
    ASSERT_TRUE(waitForDocuments(2));
    // Shortcuts are heard only in an active window.
    program->window.activateWindow();
    struct Key {
        const char* action;
        int key;
        Qt::KeyboardModifiers modifiers;
    };
    const Qt::KeyboardModifiers control = Qt::ControlModifier, shift = Qt::ShiftModifier;
    // The two keys that close a file come last, one for each of the two files, so the keys before
    // them still have documents to work on.
    const Key keys[] = {
        {"actNextFile", Qt::Key_Tab, control},
        {"actPrevFile", Qt::Key_Backtab, control | shift},
        {"actNextPage", Qt::Key_Right, control},
        {"actPrevPage", Qt::Key_Left, control},
        {"actZoomIn", Qt::Key_Plus, control},
        {"actZoomIn", Qt::Key_Plus, control | Qt::KeypadModifier},
        {"actZoomIn", Qt::Key_Equal, control},
        {"actZoomOut", Qt::Key_Minus, control},
        {"actZoomToPage", Qt::Key_0, control},
        {"actZoomToWidth", Qt::Key_1, control | Qt::KeypadModifier},
        {"actChangeLanguage", Qt::Key_F12, control | shift},
        {"actChangeLanguage", Qt::Key_F12, Qt::AltModifier},
        {"actDeleteFiles", Qt::Key_F4, control},
        {"actDeleteFiles", Qt::Key_W, control},
    };
    for (const auto& [name, key, modifiers] : keys) {
        int calls = 0;
        const auto connection =
            QObject::connect(program->data.action(name), &QAction::triggered, &program->window, [&] { ++calls; });
        QTest::keyClick(&program->window, static_cast<Qt::Key>(key), modifiers);
        // Exactly one call: a key bound to two actions, or heard twice, fails as well.
        EXPECT_EQ(calls, 1) << name << ' ' << key;
        // The connection refers to `calls`, which ends with this round.
        QObject::disconnect(connection);
    }
}

TEST_F(MainWindowTest, IsReachedWithTabInReadingOrder) {
    drop({write("a.pdf", pdf(2))});
    // The page field shows "1" only when the document is on view; before that, page controls might
    // be left out of the round.
    ASSERT_TRUE(waitFor([&] { return find<QLineEdit>("edtPage")->text() == "1"; }));
    press("btnToPDF");
    program->window.activateWindow();
    find("btnAddFiles")->setFocus();
    std::vector<std::string> reached;
    // Starts with null, or the loop would end at once on btnAddFiles, which has the focus already.
    // It ends when Tab comes round to that button again.
    for (QWidget* widget = nullptr; widget != find("btnAddFiles"); widget = program->window.focusWidget()) {
        if (widget) reached.push_back(widget->objectName().toStdString());
        QTest::keyClick(program->window.focusWidget(), Qt::Key_Tab);
        // Stops the loop if the focus is caught in a circle without btnAddFiles.
        ASSERT_LT(reached.size(), 100);
    }
    // `next` only moves forward, so the names must come in this order, but other widgets may stand
    // between them.
    auto next = reached.begin();
    for (const char* name : {"btnPrint", "tabFiles", "btnAddTab", "btnMenuFiles", "PagesContainer", "PageView",
                             "btnToPDF", "btnRollPanelSettings", "chkProtect", "btnRollPanelExtractImages",
                             "txtOutputPath", "btnOutputPath", "btnConvert"}) {
        next = std::find(next, reached.end(), name);
        ASSERT_NE(next, reached.end()) << name << " of " << testing::PrintToString(reached);
    }
    // The format buttons are one stop for Tab; the arrows move among them.
    EXPECT_EQ(std::ranges::count_if(reached, [](const std::string& name) { return name.starts_with("btnTo"); }), 1);
}

TEST_F(MainWindowTest, ArrowsChooseAFormatAndOneKeyConverts) {
    program->window.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&program->window));
    find("btnToPDF")->setFocus();
    // One step right and one down from PDF lead to MHT, and moving there also chooses it.
    QTest::keyClick(program->window.focusWidget(), Qt::Key_Right);
    QTest::keyClick(program->window.focusWidget(), Qt::Key_Down);
    EXPECT_EQ(program->window.focusWidget(), find("btnToMHT"));
    EXPECT_TRUE(program->data.action("actToMHT")->isChecked());

    // Made before the key is pressed, because the dialog it has to answer comes during that key
    // press.
    const Answer dialog([](QDialog& dialog) {
        EXPECT_EQ(dialog.objectName(), "dlgAddFiles");  // there is nothing to convert
        dialog.reject();
    });
    QTest::keyClick(program->window.focusWidget(), Qt::Key_C, Qt::AltModifier);
}

TEST_F(MainWindowTest, KeepsItsSettings) {
    program->data.action("ChangeSkin")->trigger();
    program->data.action("actChangeLanguage")->trigger();
    const int language = languages::language();
    const QColor ground = QApplication::palette().color(QPalette::Window);
    find<QLineEdit>("txtOutputPath")->setText("/tmp/elsewhere");
    const QString button = find<QPushButton>("btnConvert")->text();
    // Closing stores the settings that the next start reads.
    program->window.close();

    // Both are changed away from the stored values first; otherwise they would simply still be
    // there and the restart would prove nothing.
    languages::setLanguage(1);
    controls::useSkin(0);
    start();
    EXPECT_EQ(languages::language(), language);
    EXPECT_EQ(find<QPushButton>("btnConvert")->text(), button);
    EXPECT_EQ(QApplication::palette().color(QPalette::Window), ground);
    EXPECT_EQ(find<QLineEdit>("txtOutputPath")->text(), "/tmp/elsewhere");

    // The window has to start with such numbers too, and the next change of skin has to come to 0.
    // The default of -1 tells a missing value from a stored 0.
    DorvRegistry().WriteInteger("CurSkin", 10);
    DorvRegistry().WriteInteger("CurLang", 99);
    start();
    program->data.action("ChangeSkin")->trigger();
    EXPECT_EQ(DorvRegistry().ReadInteger("CurSkin", -1), 0);
}

TEST_F(MainWindowTest, PrintsChosenPagesToAFile) {
    const std::filesystem::path printed = folder.path() / "printed.pdf";
    drop({write("ten.pdf", pdf(10))});
    ASSERT_TRUE(waitForDocuments(1));
    // Asked before PrintToFile is set, as printing to a file needs no printer. On a machine with a
    // printer this part is left out.
    if (QPrinterInfo::availablePrinterNames().isEmpty()) {
        EXPECT_TRUE(says(answer("btnOK", [&] { press("btnPrint"); }), "There is no printer"));
    }

    DorvRegistry().WriteString("PrintToFile", QString::fromStdString(printed));
    // Chooses in the print dialog and accepts it. The answer has to exist before the click, which
    // returns only after the dialog is closed.
    auto print = [&](const std::function<void(QDialog&)>& choose) {
        const Answer dialog([&](QDialog& dialog) {
            EXPECT_EQ(dialog.objectName(), "siPrintDialog");
            choose(dialog);
            dialog.accept();
        });
        press("btnPrint");
    };
    auto waitForPrint = [&] {
        // Looks at the last document, the one that was dropped most recently and is on view.
        return waitFor([&] { return !documents().at(documents().count() - 1)->has(dsPrinting); });
    };
    print([](QDialog& dialog) {
        dialog.findChild<QAbstractButton*>("printRange")->click();
        dialog.findChild<QSpinBox*>("from")->setValue(3);
        dialog.findChild<QSpinBox*>("to")->setValue(5);
    });
    ASSERT_TRUE(waitForPrint());
    // Pages 3 to 5, both included, are three.
    EXPECT_EQ(outputOf("qpdf --show-npages '" + printed.string() + "'"), "3\n");

    // The drawing fills the page to its edges, so it reaches into the margins and the question
    // about fitting must come.
    drop({write("large.pdf", pdf(1, "842 1191", "0 0 842 1191 re f"))});
    ASSERT_TRUE(waitForDocuments(2));
    // Else the check below might read the file of the first print.
    std::filesystem::remove(printed);
    // The question comes after the print dialog, so its answer is made while that one is being
    // answered. It is kept out here because the inner function has ended by the time the question
    // appears.
    std::unique_ptr<Answer> question;
    print([&](QDialog&) {
        question = std::make_unique<Answer>([](QDialog& dialog) {
            EXPECT_TRUE(says(textOf(dialog), "Print out of Area. Fit to area?"));
            Answer::press(dialog, "btnYes");
        });
    });
    ASSERT_TRUE(waitForPrint());
    EXPECT_EQ(outputOf("qpdf --show-npages '" + printed.string() + "'"), "1\n");

    const std::string plain = write("plain.pdf", pdf(1)).string(), closed = (folder.path() / "closed.pdf").string();
    // The file can be opened but forbids printing. That is told once when it is dropped and again
    // when somebody tries to print it.
    outputOf("qpdf --allow-weak-crypto --encrypt '' owner 128 --use-aes=y --print=none -- '" + plain + "' '" + closed +
             "'");
    EXPECT_TRUE(says(answer("btnOK", [&] { drop({closed}); }), "printing"));
    ASSERT_TRUE(waitForDocuments(3));
    EXPECT_TRUE(says(answer("btnOK", [&] { press("btnPrint"); }), "doesn't allow printing"));
}

TEST_F(MainWindowTest, PrintsPagesOnSheetsThatLieAlike) {
    const std::filesystem::path printed = folder.path() / "printed.pdf";
    DorvRegistry().WriteString("PrintToFile", QString::fromStdString(printed));
    // The margins that a printer can't reach are empty, so nobody is asked.
    const std::string middle = "100 103 300 300 re f";
    std::string mixed = pdf(3, "595 842", middle);
    // Turns the second page only: "11 0 obj" occurs first where that page is defined, since the
    // page list says "11 0 R". Both sizes have 7 characters.
    mixed.replace(mixed.find("595 842", mixed.find("11 0 obj")), 7, "842 595");
    drop({write("mixed.pdf", mixed)});
    ASSERT_TRUE(waitForDocuments(1));
    {
        // In a block of its own, so that this answer is gone before the wait begins.
        const Answer dialog([](QDialog& dialog) { dialog.accept(); });
        press("btnPrint");
    }
    ASSERT_TRUE(waitFor([&] { return !documents().at(0)->has(dsPrinting); }));
    // Answers the sheet's size and the box around the drawing. At 7.2 dpi a pixel is 10 points, so
    // 595 x 842 gives 60x85 and the square of 300 gives 30x30. From the top it starts at 842 - 103
    // - 300 = 439 points, hence 44; on the turned page at 595 - 403 = 192, hence 19.
    const auto drawingOn = [&](const char* page) {
        return outputOf("mutool draw -q -r 7.2 -F png -o - '" + printed.string() + "' " + page +
                        " | convert - -threshold 50% -format '%wx%h %@' info:");
    };
    EXPECT_EQ(drawingOn("1"), "60x85 30x30+10+44");
    EXPECT_EQ(drawingOn("2"), "85x60 30x30+10+19");
    EXPECT_EQ(drawingOn("3"), drawingOn("1"));
}

TEST(CommandLine, NamesFilesAndTarget) {
    const TemporaryFolder folder{std::filesystem::path()};
    const std::string list = folder.path() / "list.xml", bare = folder.path() / "bare.xml";
    // The other element and the file without a name have to be passed over.
    writeFile(list, R"(<any GUID="1026"><file name="/1"/><other/><file/><file name="/2"/><file name="/3"/></any>)");
    writeFile(bare, R"(<any><file name="/1"/></any>)");
    struct Case {
        std::vector<const char*> arguments;
        OfficeFileType target;
        std::vector<std::filesystem::path> files;
    };
    // Of 10290000 the first five digits count, and "pdf" is no number, so the target stays 0. A
    // list brings its GUID as target, but a later -cfmt replaces it: 71 instead of 1026. The last
    // case has a list without a GUID, a missing list and a -f with nothing after it, and gives
    // neither target nor files.
    const Case cases[] = {
        {{"-cfmt:513", "a.docx", "b"}, 513, {"a.docx", "b"}},
        {{"-cfmt:10290000"}, 10290, {}},
        {{"-cfmt:pdf"}, 0, {}},
        {{"-cfmt:1026", "-f", list.c_str()}, 1026, {"/1", "/2", "/3"}},
        {{"-files", list.c_str(), "-cfmt:71"}, 71, {"/1", "/2", "/3"}},
        {{"-f", bare.c_str(), "-f", "/missing", "-f"}, 0, {}},
    };
    for (const Case& each : cases) {
        const CommandLine line = CommandLine::ReadCommandLine(each.arguments);
        EXPECT_EQ(line.target, each.target) << each.arguments[0];
        EXPECT_EQ(line.files, each.files) << each.arguments[0];
    }
}

TEST(Site, TellsOfANewerVersion) {
    struct Case {
        QByteArray answer;
        QString told;
    };
    // The tag is taken out of the first answer. An older version, an overlong answer and an empty
    // one are not told.
    const Case cases[] = {{"9.1.<b>0", "9.1.0"}, {"1.0", ""}, {QByteArray(50, '9'), ""}, {"", ""}};
    DorvRegistry settings;
    Site(settings).checkVersion([](const QString&) { FAIL(); });  // there is no site
    for (const auto& [answer, told] : cases) {
        QTcpServer server;
        // The system picks a free port, so the Site setting is written anew for each server.
        ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
        QByteArray request;
        bool isOver = false;
        QObject::connect(&server, &QTcpServer::newConnection, &server, [&, answer = answer] {
            QTcpSocket* socket = server.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::disconnected, &server, [&] { isOver = true; });
            QObject::connect(socket, &QTcpSocket::readyRead, &server, [&, socket, answer] {
                request += socket->readAll();
                // A request may come in pieces; the empty line ends it, and only then is it
                // answered.
                if (!request.endsWith("\r\n\r\n")) return;
                socket->write("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + answer);
                socket->disconnectFromHost();
            });
        });
        settings.WriteString("Site", "127.0.0.1:" + QString::number(server.serverPort()));
        Site site(settings);
        QString version;
        site.checkVersion([&](const QString& newer) { version = newer; });
        // A version that should be told is waited for. Where none should come there is nothing to
        // wait for but the end of the connection.
        EXPECT_TRUE(QTest::qWaitFor([&] { return isOver && (told.isEmpty() || !version.isEmpty()); }, 10000));
        // Time for a callback that should not come, so that it would be seen.
        QTest::qWait(20);
        EXPECT_EQ(version, told);
        EXPECT_TRUE(request.startsWith("GET /downloads/version/Vellumdesk.ver ")) << request.toStdString();
        EXPECT_TRUE(request.contains("User-Agent: Folioport/"));
    }
    // There is no fixture here to clean up the settings.
    settings.DeleteValue("Site");
}

TEST(Site, HasPagesInTheLanguageOfTheUser) {
    // With language 7 "/jp" is put after the host, but only for the site itself; other hosts stay
    // as they are, and language 1 adds nothing.
    languages::setLanguage(7);
    EXPECT_EQ(Site::LocalizeSiteUrl("http://site.example/help", "site.example"), "http://site.example/jp/help");
    EXPECT_EQ(Site::LocalizeSiteUrl("http://other.example/help", "site.example"), "http://other.example/help");
    languages::setLanguage(1);
    EXPECT_EQ(Site::LocalizeSiteUrl("http://site.example/help", "site.example"), "http://site.example/help");
}

}  // namespace folioport::window
