#include <QPushButton>
#include <limits>

#include "tests/app/mediacontrols/timeline/lines/TimelineWindow.h"

namespace folioport::mediacontrols {

class TimelineLayout : public testing::Test, public TimelineWindow {
protected:
    /// Groups are letters in upper case.
    std::string order() const {
        // Groups and lines are read together in their global order, so a line in a group follows
        // the letter of its group.
        std::string names;
        for (int i = 0; i < timeline.GetItemCount(); ++i) names += timeline.GetItems(i)->Caption().toStdString();
        return names;
    }
    TDorvLine3* addLine(const char* name, TDorvLineGroup3* group = nullptr) {
        TDorvLine3* line = timeline.AddLine(group);
        line->SetCaption(name);
        return line;
    }
    TDorvLineGroup3* addGroup(const char* name) {
        TDorvLineGroup3* group = timeline.AddGroup();
        group->SetCaption(name);
        return group;
    }
};

TEST_F(TimelineLayout, AGroupThatClosesOrHidesTakesItsLinesAway) {
    TDorvLineGroup3* group = addGroup("G");
    for (int i = 0; i < 3; ++i) addLine("a", group);
    const TDorvLine3* next = addLine("b");
    // The place of the button is asked for at each click, because the height of the group changes
    // between the clicks.
    const auto clickButton = [&] { mouse->click(timeline.Container().pos() + group->ButtonRect().center()); };

    // The group takes 20 and its three lines take 60 each.
    EXPECT_EQ(top(next), 20 + 180);
    clickButton();
    EXPECT_EQ(top(next), 20);
    group->SetHeight(30);
    EXPECT_EQ(top(next), 30);
    clickButton();
    EXPECT_EQ(top(next), 30 + 180);
    // Hiding takes away the 30 pixels of the group itself and the 180 of its lines, so the next
    // line starts at 0.
    group->SetVisible(false);
    EXPECT_EQ(top(next), 0);
    EXPECT_FALSE(group->GetLine(0)->Visible());
    group->SetVisible(true);
    EXPECT_EQ(top(next), 30 + 180);
}

TEST_F(TimelineLayout, AHiddenGroupMayLeaveItsLines) {
    TDorvLineGroup3* group = addGroup("G");
    const TDorvLine3* line = addLine("a", group);
    group->SetHideLineIfHideGroup(false);
    group->ExpandCollapse(false);
    EXPECT_FALSE(line->isShown());
    EXPECT_EQ(line->XOffset(), timeline.Paragraph());
    group->SetVisible(false);
    // With the group hidden its collapsed state no longer holds the line back: the line is shown
    // at the top and without its indent.
    EXPECT_TRUE(line->isShown());
    EXPECT_EQ(top(line), 0);
    EXPECT_EQ(line->XOffset(), 0);
    group->SetVisible(true);
    // The collapsed state was kept while the group was hidden and counts again.
    EXPECT_FALSE(line->isShown());
}

TEST_F(TimelineLayout, MovesLinesAndGroups) {
    addLine("a");
    TDorvLineGroup3* first = addGroup("B");
    addLine("c", first);
    addLine("d", first);
    addLine("e");
    TDorvLineGroup3* second = addGroup("F");
    addLine("g", second);
    ASSERT_EQ(order(), "aBcdeFg");
    // Draw indexes skip the lines in groups: a, B, e and F are 0 to 3, and e is item 4 of the
    // global order.
    EXPECT_EQ(timeline.Container().DrawIndexToGlobalIndex(2), 4);
    EXPECT_EQ(timeline.Container().LineIndexToGlobalIndex(1), 2);
    EXPECT_EQ(timeline.GetLines(9), nullptr);

    timeline.MoveLine(timeline.GetLines(0), 1);  // behind the group
    EXPECT_EQ(order(), "BcdaeFg");
    // A null group takes the line out of its group and puts it among the free lines and groups.
    timeline.MoveLine(first->GetLine(0), nullptr, 0);
    EXPECT_EQ(order(), "cBdaeFg");
    EXPECT_EQ(timeline.GetLines(0)->Group(), nullptr);
    EXPECT_EQ(timeline.AddLineToGroup(0, 1), 0);
    EXPECT_EQ(order(), "BdaeFgc");
    EXPECT_EQ(second->GetLine(1)->GetIndexInGroup(), 1);
    // There are two groups, so number 2 is refused with -1.
    EXPECT_EQ(timeline.AddLineToGroup(0, 2), -1);
    // B, a, e and F stand at 0 to 3, so B goes behind F and takes its line d along.
    timeline.MoveGroup(first, 3);
    EXPECT_EQ(order(), "aeFgcBd");
    EXPECT_EQ(first->Index(), 1);
    timeline.MoveGroup(first, 99);
    EXPECT_EQ(order(), "aeFgcBd");
    // With false the lines g and c stay behind as free lines in the group's place. With true,
    // further down, d goes together with B.
    timeline.DeleteGroup(second, false);
    EXPECT_EQ(order(), "aegcBd");
    EXPECT_EQ(timeline.GetLines(3)->Group(), nullptr);
    timeline.DeleteGroup(first, true);
    EXPECT_EQ(order(), "aegc");
}

TEST_F(TimelineLayout, FixedLinesStayAndCutWhatScrollsUnderThem) {
    // Seven lines of 60 pixels need 420, so a height of 200 leaves enough to scroll.
    timeline.resize(981, 200);
    const TDorvLine3* fixed = addLine("a");
    TDorvLine3* line = addLine("b");
    for (int i = 0; i < 5; ++i) addLine("c");
    timeline.SetFixedLines(1);
    auto* button = new QPushButton;
    button->setGeometry(10, 10, 200, 40);
    line->AddControl(button);
    QApplication::processEvents();
    // The button starts 10 pixels into the head and is cut at the head's right edge: a head of 81
    // leaves 71 of its 200 pixels.
    const QSize whole(timeline.HeadWidth() - 10, 40);
    EXPECT_EQ(button->mask().boundingRect().size(), whole);

    // The second line moves to 30 and its button to 40 up to 80. The fixed line covers everything
    // above 60, so the upper 20 pixels are cut and the mask, in the button's own coordinates,
    // starts at 20.
    timeline.VScrollBar().SetPosition(30);
    EXPECT_EQ(top(fixed), 0);
    EXPECT_EQ(top(line), 30);
    EXPECT_EQ(button->mask().boundingRect(), QRect(0, 20, whole.width(), 20));
    // The button would now lie from -10 to 30, wholly under the fixed line, so it is hidden
    // instead of masked.
    timeline.VScrollBar().SetPosition(80);
    EXPECT_EQ(top(line), -20);
    EXPECT_TRUE(button->isHidden());
    // Both lines reach over this point, and the fixed one wins.
    EXPECT_EQ(timeline.GetObjectByCoordinate(300, timeline.Container().y() + 20), fixed);
    timeline.VScrollBar().SetPosition(0);
    EXPECT_EQ(top(line), 60);
    EXPECT_EQ(button->mask().boundingRect().size(), whole);
    // The head is now wider than the button's right edge at 210, so no mask is needed, and Qt
    // reports a missing mask as an empty region.
    timeline.SetHeadWidth(300);
    QApplication::processEvents();
    EXPECT_TRUE(button->mask().isEmpty()) << "nothing is cut";
    EXPECT_EQ(button->size(), QSize(200, 40));
}

TEST_F(TimelineLayout, TheBarsShowTheEndsExactly) {
    timeline.resize(981, 200);
    for (int i = 0; i < 5; ++i) addLine("a");
    controls::SkinScrollBar &vertical = timeline.VScrollBar(), &horizontal = timeline.HScrollBar();
    QApplication::processEvents();
    EXPECT_TRUE(vertical.isVisible());
    EXPECT_TRUE(horizontal.isHidden());
    // At its maximum the bar puts the bottom of the last line exactly on the lower edge of the
    // view, with no gap below.
    vertical.SetPosition(vertical.maximum());
    EXPECT_EQ(top(timeline.GetLines(4)) + 60, timeline.ClientHeight());
    timeline.GetLines(0)->MakeVisible();
    EXPECT_EQ(top(timeline.GetLines(0)), 0);
    timeline.GetLines(4)->MakeVisible();
    EXPECT_EQ(top(timeline.GetLines(4)) + 60, timeline.ClientHeight());

    // The end is raised before the start, since a start of 1000 would lie behind the old end of
    // 900.
    scale.SetMaxPos(9000);
    scale.SetMinPos(1000);
    scale.SetViewRange(1000, 1100);
    EXPECT_TRUE(horizontal.isVisible());
    EXPECT_EQ(horizontal.Position(), 0);
    horizontal.SetPosition(horizontal.maximum());
    EXPECT_EQ(Times(scale.StartView(), scale.EndView()), Times(8900, 9000));
    // The bar counts from the start of the range, so a view from 3000 stands at 3000 - 1000 =
    // 2000.
    scale.SetViewRange(3000, 3100);
    EXPECT_EQ(horizontal.Position(), 2000);

    timeline.Clear();
    timeline.ZoomFull();
    QApplication::processEvents();
    EXPECT_TRUE(vertical.isHidden() && horizontal.isHidden());
    // An empty timeline has nothing to scroll, so the bar that is forced to show has a maximum of
    // 0.
    timeline.SetShowVScroll(svAlways);
    EXPECT_TRUE(vertical.isVisible());
    EXPECT_EQ(vertical.maximum(), 0);
}

TEST_F(TimelineLayout, ButtonsFillTheHead) {
    const auto widths = [this] {
        std::vector<int> found;
        for (const QToolButton* button : timeline.findChildren<QToolButton*>())
            if (!button->isHidden()) found.push_back(button->width());
        return found;
    };
    EXPECT_EQ(widths(), std::vector({27, 27, 27}));
    timeline.SetHeadWidth(80);
    // 80 / 3 gives 26 for each button, and the last one takes the 2 pixels left over.
    EXPECT_EQ(widths(), std::vector({26, 26, 28}));
    // A negative count becomes 0, and one button still fills the whole head.
    timeline.SetButtonCount(-1);
    EXPECT_EQ(timeline.ButtonCount(), 0);
    EXPECT_EQ(widths(), std::vector({80}));
    timeline.SetButtonCount(3);
    {
        // The list dies at the end of this block while the timeline lives on, so later calls must
        // cope with a list that is gone.
        ImageList pictures;
        timeline.SetImageList(&pictures);
    }
    timeline.SetShowHint(true);  // looks for the pictures again

    scale.SetSelectPos(450);
    // The first button zooms in: the span of 900 is halved around the position, 450 - 225 to 450 +
    // 225.
    mouse->click({10, 10});
    EXPECT_EQ(Times(scale.StartView(), scale.EndView()), Times(225, 675));
    int clicked = -1;
    timeline.OnButtonClick = [&](QWidget*, int index) { clicked = index; };
    mouse->click({70, 10});
    EXPECT_EQ(clicked, 2);
    EXPECT_EQ(scale.StartView(), 225);
}

TEST(Timeline, BearsBadSizesAndNumbers) {
    // Turns whatever Qt reports, warnings included, into a failure of the test.
    const QtMessageHandler handler = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext&, const QString& text) { ADD_FAILURE() << text.toStdString(); });
    {
        // The block destroys the window before the old handler comes back, so messages from the
        // destructors count too.
        TimelineWindow window;
        TDorvTimeLine3& timeline = window.timeline;
        TDorvLine3* line = timeline.AddLine(timeline.AddGroup());
        TDorvSelection3* selection = window.addSelection(line, 100, 200);
        // More lines are fixed than the timeline has items.
        timeline.SetFixedLines(5);
        for (const QSize size : {QSize(0, 0), QSize(1, 1), QSize(90, 30), QSize(700, 10), QSize(981, 500)}) {
            timeline.resize(size);
            QApplication::processEvents();
            timeline.grab();
        }
        constexpr double nan = std::numeric_limits<double>::quiet_NaN();
        double start = nan, end = 10;
        EXPECT_FALSE(timeline.CheckDragSelection(start, end, line, 0));
        // Assigning 0 makes the start valid, which leaves the missing line as the reason for the
        // refusal.
        EXPECT_FALSE(timeline.CheckDragSelection(start = 0, end, nullptr, 0));
        TDorvDragDrop3 drop{300, 50, nan, line};
        timeline.CheckDragSelection(drop);
        EXPECT_EQ(drop.HitLine, nullptr);
        // A drop that is refused also loses the line it came with.
        EXPECT_EQ(drop.Line, nullptr);
        timeline.DrawDropRect(line, nan, 5);
        timeline.SetTransparentCrossSelection(-2);
        EXPECT_EQ(timeline.TransparentCrossSelection(), 1);
        timeline.MoveSelection(selection, nullptr, 0);
        timeline.MoveLine(nullptr, 3);
        timeline.DeleteLine(7);
        timeline.DeleteGroup(-1, true);
        // No BeginUpdate came before, so the count of updates must not fall below zero.
        timeline.EndUpdate();
        timeline.grab();
        EXPECT_EQ(TimelineWindow::times(selection), Times(100, 200));
    }
    qInstallMessageHandler(handler);
}

TEST_F(TimelineLayout, WhatWasSwitchedOffStaysSo) {
    TDorvLine3 *on = timeline.AddLine(), *off = timeline.AddLine();
    off->SetEnabled(false);
    timeline.setEnabled(false);
    EXPECT_FALSE(on->Enabled());
    // This line is added and switched off while the whole timeline is off. Its own state must
    // still be remembered apart from that of the timeline.
    TDorvLine3* later = timeline.AddLine();
    later->SetEnabled(false);
    timeline.setEnabled(true);
    EXPECT_TRUE(on->Enabled());
    EXPECT_FALSE(off->Enabled());
    EXPECT_FALSE(later->Enabled());
}

TEST(Timeline, NeedsARulerAndGivesItBack) {
    QWidget window;
    // The ruler is a plain pointer because its owner changes: first the timeline, then the window,
    // and at the end the test deletes it.
    auto* scale = new TDorvScaleSlider3;
    {
        TDorvTimeLine3 timeline(&window);
        EXPECT_EQ(timeline.AddLine(), nullptr);
        EXPECT_FALSE(timeline.Container().isEnabled());
        EXPECT_EQ(timeline.AddLineToGroup(0, 0), -1);
        timeline.SetScale(scale);
        EXPECT_TRUE(timeline.AddLine());
        EXPECT_EQ(scale->parent(), &timeline);
    }
    // The dying timeline hands the ruler to its own parent instead of deleting it with its
    // children.
    EXPECT_EQ(scale->parent(), &window);
    EXPECT_FALSE(scale->OnChangeArea);
    // The ruler's callback was cleared, so this change must not reach the timeline that is gone.
    scale->SetViewRange(10, 20);

    TDorvTimeLine3 timeline;
    timeline.SetScale(scale);
    TDorvLine3* line = timeline.AddLine();
    // The timeline outlives its ruler here: its lines are switched off, but it can still be
    // painted.
    delete scale;
    EXPECT_FALSE(line->Enabled());
    EXPECT_FALSE(timeline.grab().isNull());
}

}  // namespace folioport::mediacontrols
