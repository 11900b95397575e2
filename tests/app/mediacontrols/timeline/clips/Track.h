/*
 * Gives a selection the surroundings it works in, without a whole timeline. The constructor ties
 * ruler, queries, events and a stub line together through one shared param, and add() hands that
 * param and the line to each selection it makes. Mouse events go to the selection at the front of
 * the list, while painting draws all of them in the order they were added. Selections hold raw
 * pointers to param and line, so they must be released before those go.
 */
#pragma once

#include <QMouseEvent>
#include <QPainter>
#include <QWidget>

#include "app/mediacontrols/timeline/clips/selection/SelectionLine.h"
#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/ruler/ScaleQueries.h"
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"

namespace folioport::mediacontrols {

/// The least that a selection needs around it: a line without a head that fills its window, under a ruler that isn't
/// shown. One pixel is one unit until the view changes.
class Track : public QWidget {
public:
    static constexpr int length = 1000, height = 110;

    explicit Track(controls::Skin* skin = nullptr) {
        resize(length, height);
        setMouseTracking(true);
        ruler.resize(length, 24);
        ruler.SetMaxPos(length);
        queries.setScale(&ruler);
        if (skin) addTimelineEntries(*skin);
        param.SkinData = skin;
        param.Owner = param.Sender = this;
        param.Events = &events;
        param.Parent = &queries;
        param.HeadWidth = 0;
        line.Param = &param;
        // Takes the size set by resize() above, so the line covers 1000 by 110 pixels.
        line.SetDrawRect(rect());
        param.OnRedraw = [this](TDorvDrawItem3*) { update(); };
        // Lets selection() be used right after construction, until clear() is called.
        add(200, 800);
    }
    // Members are destroyed in reverse order, so line would go before the selections that point to
    // it. Clearing here releases them while it still exists.
    ~Track() override { clear(); }

    TDorvSelection3& add(double start, double end) {
        auto added = std::make_unique<TDorvSelection3>();
        added->Param = &param;
        added->OwnerItem = &line;
        added->SetPos(start, end);
        selections.push_back(std::move(added));
        return *selections.back();
    }
    // The list is emptied before the first release, so code that runs during a release finds no
    // half-deleted selections in it.
    void clear() {
        for (auto& selection : std::exchange(selections, {})) TDorvDrawItem3::release(std::move(selection));
    }
    // Needs a list that isn't empty, which is why the mouse handlers check first.
    TDorvSelection3& selection() { return *selections.front(); }

    TimelineEvents events;
    TDorvScaleSlider3 ruler;
    ScaleQueries queries;
    TDorvTimeLineParam3 param;
    std::vector<std::unique_ptr<TDorvSelection3>> selections;

private:
    // Offsets of 5 above and below leave 100 of the line's 110 pixels between them.
    struct Line : SelectionLine {
        Line() : SelectionLine(lineItem, QStringLiteral("DorvLine")) {}

        TDorvLine3* self() override { return nullptr; }
        int TopSelectionOffset() const override { return 5; }
        int BottomSelectionOffset() const override { return 5; }
        void timesChanged(TDorvSelection3*) override {}
        bool Expanded() const override { return true; }
        void ExpandCollapse(bool) override {}
        int WidthHead() const override { return 0; }
        QRect GetRectForPaint() const override { return DrawRect(); }
        void DrawItem(QPainter&, const QRect&) override {}
    };
    Line line;

    void mousePressEvent(QMouseEvent* event) override {
        if (!selections.empty())
            selection().MouseDown(event->button(), event->modifiers(), event->pos().x(), event->pos().y());
    }
    void mouseMoveEvent(QMouseEvent* event) override {
        bool accept = true;
        if (!selections.empty()) selection().MouseMove(event->modifiers(), event->pos().x(), event->pos().y(), accept);
    }
    void mouseReleaseEvent(QMouseEvent* event) override {
        if (!selections.empty())
            selection().MouseUp(event->button(), event->modifiers(), event->pos().x(), event->pos().y());
    }
    void mouseDoubleClickEvent(QMouseEvent* event) override {
        if (!selections.empty()) selection().DblClick(event->pos());
    }
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        painter.fillRect(rect(), param.SkinData ? param.SkinData->colors().surface : palette().color(QPalette::Button));
        for (auto& each : selections) each->Draw(painter);
    }
};

}  // namespace folioport::mediacontrols
