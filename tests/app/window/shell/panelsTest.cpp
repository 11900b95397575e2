/*
 * Checks that the side panels, the hints and the layouts cope with little room and awkward text.
 * Panels are opened and rolled up by their buttons, and the tests poll for the outcome because the
 * layout may settle later. The last test goes through the languages and measures each visible
 * layout against its widget.
 */
#include <QCheckBox>
#include <QHelpEvent>
#include <QLayout>
#include <QToolTip>

#include "app/languages/languages.h"
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {

TEST_F(MainWindowTest, RollsPanelsUpThatLeaveNoRoom) {
    program->window.resize(program->window.minimumSize());
    // Unlike isVisible, this is false for a widget that is shown but wholly clipped by its
    // parents.
    auto isInSight = [&](const char* name) { return !find(name)->visibleRegion().isEmpty(); };
    find<QCheckBox>("chkProtect")->click();  // with its details the settings are high
    ASSERT_TRUE(waitFor([&] { return isInSight("chkCopy"); }));
    press("btnRollPanelRename");
    EXPECT_TRUE(waitFor([&] { return isInSight("rbtNumbered") && !find("FrameAdditional")->isVisible(); }));
    press("btnRollPanelSettings");
    EXPECT_TRUE(waitFor([&] { return isInSight("chkCopy") && !find("FrameRename")->isVisible(); }));

    // A double click is as good as one.
    press("btnRollPanelSettings");
    // The settings are open before these clicks, and the press above rolls them up. If the double
    // click counted as a second click, they would be open again.
    QTest::mouseDClick(find("btnRollPanelSettings"), Qt::LeftButton);
    QTest::mouseRelease(find("btnRollPanelSettings"), Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return !find("FrameAdditional")->isVisible(); }));
}

TEST_F(MainWindowTest, TellsInAHintWhereADocumentLies) {
    // The hint is rich text, so the characters &, < and > in a name must arrive escaped.
    drop({write("a folder/R&D <b>.txt")});
    ASSERT_TRUE(waitForDocuments(1));
    const QPoint place = tabs()->tabRect(0).center();
    QHelpEvent help(QEvent::ToolTip, place, tabs()->mapToGlobal(place));
    QApplication::sendEvent(tabs(), &help);
    const std::string hint = QToolTip::text().toStdString();
    EXPECT_TRUE(says(hint, "Document: R&amp;D &lt;b&gt;.txt"));
    EXPECT_TRUE(says(hint, "Path: " + (folder.path() / "a folder").string()));
}

TEST_F(MainWindowTest, HasRoomForEveryLanguageInTheSmallestWindow) {
    drop({write("a.txt")});
    ASSERT_TRUE(waitForDocuments(1));
    press("chkProtect");
    program->window.resize(950, 720);
    // Languages are numbered from 1, hence the inclusive end.
    for (std::size_t language = 1; language <= languages::languages().size(); ++language) {
        languages::setLanguage(static_cast<int>(language));
        // Lets the pending layout requests run; otherwise the old sizes would be measured.
        QApplication::processEvents();
        for (const auto* widget : program->window.findChildren<QWidget*>()) {
            if (!widget->isVisible() || !widget->layout()) continue;
            // A layout that needs more width than its widget has would cut off or overlap its
            // contents.
            EXPECT_LE(widget->layout()->minimumSize().width(), widget->width())
                << language << ' ' << widget->objectName().toStdString() << ' ' << widget->metaObject()->className();
        }
    }
    languages::setLanguage(1);
}

}  // namespace folioport::window
