/*
 * Drives a timeline with seeded random gestures, scrolls and edits and checks after each step that
 * its structure and its picture still agree. step() does one action, and the handlers set in the
 * constructor may edit the timeline again from inside its own events. check() then lays everything
 * out, recomputes the order and tops of the items from simple rules, and compares the kept picture
 * with one drawn from scratch. The picks come from one generator, so adding or removing a call of
 * below() changes the rest of a run for the same seed.
 */
#include <random>

#include "tests/app/mediacontrols/timeline/lines/TimelineWindow.h"

namespace folioport::mediacontrols {

namespace {

/// Works a timeline at random, also from inside its events.
class RandomEdits : public TimelineWindow {
public:
    explicit RandomEdits(unsigned seed) : TimelineWindow(240), random_(seed) {
        timeline.resize(500, 240);
        timeline.SetSkinData(&skin_);
        timeline.SetHeadStyle(lhtAll);
        timeline.AlignInterval = 4;
        // A random right click may land on a bar, and with this policy Qt does not let the bar
        // handle a request for a context menu itself.
        for (QWidget* bar : {&timeline.VScrollBar(), &timeline.HScrollBar()})
            bar->setContextMenuPolicy(Qt::NoContextMenu);
        // The first edits run before the handlers are set, so that there is some content and no
        // event answers yet.
        for (int i = 0; i < 4; ++i) edit();
        timeline.OnSelectItem = [this](auto...) { meddle(); };
        timeline.OnStartSelDrag = [this](QWidget*, TDorvLine3*, TDorvSelection3*, bool& accept) {
            meddle();
            // Accepts seven drags of eight, after the timeline may already have been changed under
            // the drag.
            accept = below(8) > 0;
        };
        timeline.OnMoveSelDrag = [this](QWidget*, TDorvSelection3*, TDorvLine3*, double&, double&, bool&) { meddle(); };
        timeline.OnEndSelDrag = [this](auto...) { meddle(); };
        timeline.OnSelectionChange = [this](auto...) { meddle(); };
        timeline.OnSelectionChanging = [this](QWidget*, TDorvTLSelChanging, TDorvLine3*, TDorvSelection3*, double&,
                                              double&, double&, double&) { meddle(); };
        timeline.OnMoveLineDrag = [this](QWidget*, TDorvLine3*, TDorvLineGroup3*, int, int, int, bool&) { meddle(); };
        timeline.OnEndLineDrag = [this](auto...) { meddle(); };
        timeline.OnGroupExpand = [this](auto...) { meddle(); };
        timeline.OnAddEnvelopePoint = timeline.OnDeleteEnvelopePoint =
            timeline.OnChangeEnvelopePoint = [this](auto...) { meddle(); };
        timeline.OnTryChangeCursor = [this](QWidget*, void*, TDorvTLTryChangeCursor, bool& accept) {
            accept = below(20) > 0;
        };
    }

    void step() {
        // Six steps of ten are gestures, one sets the view, one scrolls and two edit. The two ends
        // of the view may come in the wrong order or be equal.
        const int kind = below(10);
        if (kind < 6)
            gesture();
        else if (kind < 7)
            scale.SetViewRange(below(900), below(900));
        else if (kind < 8)
            timeline.VScrollBar().SetPosition(below(timeline.VScrollBar().maximum() + 1));
        else
            edit();
    }

    void check() {
        // Layout that is still pending would make the tops below out of date.
        timeline.Container().layoutAll();
        int y = 0, groups = 0;
        const TDorvLineGroup3* group = nullptr;
        // left counts the lines that still belong to the last group. It is set at each group and
        // goes below zero for free lines, which is why the check asks for more than 0.
        for (int i = 0, left = 0; i < timeline.GetItemCount(); ++i) {
            TDorvBaseLine3* item = timeline.GetItems(i);
            // Scrolling moves what follows the fixed lines, so its offset enters the sum once, at
            // the first item behind them.
            if (i == timeline.FixedLines() && y >= 0) y -= timeline.Container().ScrollPos();
            if (timeline.Container().ItemIsVisible(item)) {
                ASSERT_EQ(top(item), y) << i;
                y += item->Height();
            }
            ASSERT_EQ(item->GlobalIndex(), i);
            if (const TDorvLine3* line = asLine(item)) {
                ASSERT_EQ(line->Group(), left > 0 ? group : nullptr) << i;
                // Each group passed so far takes one place in the global order but none among the
                // lines.
                ASSERT_EQ(line->Index(), i - groups);
                --left;
                checkSelections(*line);
            } else {
                group = asGroup(item);
                left = group->LineCount();
                ASSERT_EQ(group->Index(), groups++);
            }
        }
        // The kept picture was built up step by step. If it differs from a full redraw, some
        // change was not painted, and both images are saved for comparison.
        const QImage kept = picture();
        timeline.FullRedrawLines(true);
        const QImage fresh = picture();
        if (kept != fresh) {
            kept.save("kept.png");
            fresh.save("fresh.png");
        }
        ASSERT_TRUE(kept == fresh);
    }

private:
    // Gives 0 to end - 1, or 0 if end is not positive. An empty list is therefore asked for its
    // item 0, and the callers have to reckon with null.
    int below(int end) { return end > 0 ? static_cast<int>(random_() % static_cast<unsigned>(end)) : 0; }

    // A failed ASSERT leaves just this function, so check() goes on and the test's loop stops at
    // HasFailure().
    static void checkSelections(const TDorvLine3& line) {
        for (int i = 0; i < line.GetSelectionCount(); ++i) {
            const TDorvSelection3* selection = line.GetSelection(i);
            ASSERT_EQ(selection->Index(), i);
            // The fades may meet but not overlap; 0.001 allows for rounding.
            ASSERT_GE(selection->length(), selection->FadeIn() + selection->FadeOut() - 0.001);
            for (int number = 0; number < selection->GetEnvelopeCount(); ++number) {
                const TDorvEnvelope3* envelope = selection->GetEnvelope(number);
                for (int point = 1; point < envelope->GetCountNew(); ++point)
                    ASSERT_LE(envelope->GetValueX(point - 1), envelope->GetValueX(point));
            }
        }
    }

    TDorvLine3* line() { return timeline.GetLines(below(timeline.GetLineCount())); }
    TDorvLineGroup3* group() { return timeline.GetGroup(below(timeline.GetGroupCount())); }
    TDorvSelection3* selection() {
        const TDorvLine3* found = line();
        return found ? found->GetSelection(below(found->GetSelectionCount())) : nullptr;
    }

    /// What handlers do.
    void meddle() {
        // One event in twelve edits. The flag stops the events of that edit from editing again,
        // which could otherwise nest without end.
        if (below(12) > 0 || isMeddling_) return;
        isMeddling_ = true;
        edit();
        isMeddling_ = false;
    }

    static QPoint inWindow(QPoint point) { return {std::clamp(point.x(), 0, 499), std::clamp(point.y(), 0, 239)}; }
    QPoint somewhere() {
        const TDorvSelection3* found = selection();
        const QPoint anywhere(below(500), below(240));
        // One point in four is arbitrary, the others aim at a clip, where drags and trims begin.
        if (!found || below(4) == 0) return anywhere;
        const QRect rect = found->GetItemRect();
        // One pixel inside the left edge, one inside the right edge, and the middle. A clip may
        // lie partly outside the view, hence inWindow().
        const int edges[] = {rect.x() + 1, rect.x() + rect.width() - 2, rect.center().x()};
        return inWindow({edges[below(3)], rect.y() + below(rect.height())});
    }

    void gesture() {
        const Qt::KeyboardModifiers modifiers[] = {{}, {}, {}, Qt::ControlModifier, Qt::AltModifier};
        const auto modifier = modifiers[below(5)];
        const QPoint start = somewhere();
        mouse->press(start, modifier, below(10) ? Qt::LeftButton : Qt::RightButton);
        for (int moves = below(5); moves > 0; --moves) {
            // Half of the moves stay within 4 pixels of the start, near the limit between a click
            // and a drag.
            mouse->move(below(2) ? somewhere() : inWindow(start + QPoint(below(9) - 4, below(9) - 4)), modifier);
            // Edits in the middle of a gesture can delete what is being dragged.
            if (below(20) == 0) edit();
        }
        mouse->release(somewhere(), modifier);
        // The press may have used the right button, so its release is sent in either case and no
        // button stays down for the next step.
        mouse->release(start, modifier, Qt::RightButton);
    }

    void edit() {
        // Any of the three may be null. Calls on the timeline get them as they are, calls on the
        // object itself are guarded.
        TDorvLine3* found = line();
        TDorvSelection3* clip = selection();
        TDorvLineGroup3* header = group();
        switch (below(16)) {
            case 0: timeline.DeleteLine(found); break;
            case 1: timeline.DeleteGroup(header, below(2)); break;
            case 2:
                if (found) found->DeleteSelection(below(found->GetSelectionCount()));
                break;
            case 3: timeline.AddGroup(); break;
            case 4: timeline.MoveLine(found, below(2) ? header : nullptr, below(5)); break;
            case 5: timeline.MoveGroup(header, below(5)); break;
            case 6: timeline.MoveSelection(clip, found, below(3)); break;
            case 7:
                if (header) header->ExpandCollapse(!header->Expanded());
                break;
            case 8:
                if (TDorvBaseLine3* item = timeline.GetItems(below(timeline.GetItemCount())))
                    item->SetVisible(below(2));
                break;
            case 9:
                if (found) found->SetHeight(20 + below(80));
                break;
            case 10: timeline.SetSuperposition(static_cast<TDorvTLSuperposition>(below(4))); break;
            case 11:
                timeline.SetDrawMoveRectIfSelectChange(below(2));
                timeline.SetReindexSelection(below(2));
                break;
            case 12:
                if (clip) clip->SetPos(below(800), 800 + below(100));
                // The start is below 800 and the end at least 800, so the pair is in order.
                break;
            case 13:
                if (clip) clip->SetFadeIn(below(40));
                break;
            // Takes in 14 and 15, so two edits of sixteen add a line.
            default: addLine(header);
        }
    }

    void addLine(TDorvLineGroup3* header) {
        // Stops at nine lines, which keeps the steps quick.
        if (timeline.GetLineCount() > 8) return;
        TDorvLine3* added = timeline.AddLine(below(2) ? header : nullptr);
        for (int i = 0; i < 4; ++i) {
            // Starts lie at 0 to 49 and ends at 60 to 159 of each 200, so new clips do not
            // overlap. The shortest is 11 long, less than the largest fade of 19, so the fade may
            // have to be cut.
            TDorvSelection3* clip = addSelection(added, i * 200 + below(50), i * 200 + 60 + below(100));
            clip->SetFadeOut(below(20));
            clip->AddEnvelope(static_cast<TDorvTLEnvelopeType>(i), 0.2, 0.7)->AddPoint(30, 0.9);
        }
    }

    controls::Skin skin_;
    std::mt19937 random_;
    bool isMeddling_ = false;
};

}  // namespace

// Other edits come with --gtest_random_seed.
TEST(Timeline, StaysWholeWhateverHappens) {
    const QtMessageHandler handler = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext&, const QString& text) { ADD_FAILURE() << text.toStdString(); });
    // The flag is 0 unless it is given, and the seeds are then 1, 2 and 3.
    const int first = std::max(GTEST_FLAG_GET(random_seed), 1);
    for (int seed = first; seed < first + 3 && !HasFailure(); ++seed) {
        RandomEdits edits(seed);
        for (int step = 0; step < 150 && !HasFailure(); ++step) {
            // Names the seed and the step in each failure, which is what is needed to run it
            // again.
            SCOPED_TRACE(testing::Message() << "seed " << seed << ", step " << step);
            edits.step();
            edits.check();
        }
    }
    qInstallMessageHandler(handler);
}

}  // namespace folioport::mediacontrols
