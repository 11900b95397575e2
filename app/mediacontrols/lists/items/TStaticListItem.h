#pragma once

#include <QPainter>
#include <QRect>
#include <QString>

namespace folioport::mediacontrols {

class TStaticListView;

/// A picture with a caption in a list, which owns it.
class TStaticListItem {
public:
    explicit TStaticListItem(TStaticListView& view) : view_(view) {}
    virtual ~TStaticListItem() = default;
    TStaticListItem(const TStaticListItem&) = delete;
    TStaticListItem& operator=(const TStaticListItem&) = delete;

    TStaticListView& ListView() const { return view_; }
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& caption);
    /// Its picture among the view's LargeImages or SmallImages; a number that isn't there shows nothing.
    int ImageIndex() const { return imageIndex_; }
    void SetImageIndex(int index);

    virtual void DrawIcon(QPainter& painter, const QRect& rect);

private:
    TStaticListView& view_;
    QString caption_;
    int imageIndex_ = 0;
};

}  // namespace folioport::mediacontrols
