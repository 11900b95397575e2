#pragma once

#include <QImage>

#include "app/mediacontrols/lists/items/TStaticListItem.h"

namespace folioport::mediacontrols {

class TDynamicListView;

/// An item whose picture shows one moment of an animation: its progress. The picture is rendered when it is drawn.
class TDynamicListItem : public TStaticListItem {
public:
    explicit TDynamicListItem(TDynamicListView& view);

    double Progress() const { return progress_; }
    /// Where the animation begins.
    void SetStartProgress(double progress);
    /// What the item shows at rest.
    virtual void SetDefaultProgress(double progress);
    virtual void BeginProgress() { setProgress(startProgress_); }
    virtual void ResetProgress() { setProgress(defaultProgress_); }
    /// One step on.
    virtual void UpdateProgress() { stepProgress(0, 1); }

    /// Null when it can't be rendered.
    QImage Image();
    void DrawIcon(QPainter& painter, const QRect& rect) override;

protected:
    /// Renders the picture for the present progress.
    virtual QImage UpdateImage() { return {}; }
    /// The next drawing renders the picture anew.
    void invalidateImage();
    void setProgress(double progress);
    /// After `last` comes `first` again.
    void stepProgress(double first, double last);

private:
    TDynamicListView& view_;
    const quint64 id_;  // of its picture in the view's cache
    double progress_ = 0.4, startProgress_ = 0.4, defaultProgress_ = 0.4;
};

}  // namespace folioport::mediacontrols
