#pragma once

#include <QCache>
#include <QImage>

#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/painting/UcpLayoutSkinPainter.h"
#include "app/itemview/views/TAlignment.h"

namespace folioport::itemview {

/// What an item shows.
enum class UcpLayout { lThumb, lText, lThumbText, lColumns };

/// At which side the first piece of `lThumbText` is cut off. It holds the thumbnail at the left and top, else the
/// caption.
enum class UcpThumbAlignment { taThumbLeft, taThumbTop, taThumbRight, taThumbBottom };

enum class UcpTextLayout { tlCaption, tlSubItems, tlCaptionSubItems };

/// Draws a standard item: background, thumbnail and caption, or one row of a table.
class UcpStandardListItemView : public UcpItemView {
public:
    using UcpItemView::UcpItemView;

    UcpLayout Layout() const { return layout_; }
    void SetLayout(UcpLayout layout) { set(layout_, layout); }
    UcpThumbAlignment ThumbAlignment() const { return thumbAlignment_; }
    void SetThumbAlignment(UcpThumbAlignment alignment) { set(thumbAlignment_, alignment); }
    TAlignment CaptionAlignment() const { return captionAlignment_; }
    void SetCaptionAlignment(TAlignment alignment) { set(captionAlignment_, alignment); }
    UcpTextLayout TextLayout() const { return textLayout_; }
    void SetTextLayout(UcpTextLayout layout) { set(textLayout_, layout); }
    /// The size of the first piece in pixels or, from -1 to -99, as a percentage of the item's height or width.
    int ThumbSize() const { return thumbSize_; }
    void SetThumbSize(int size);
    /// Whether small pictures are enlarged too.
    bool StretchSmallThumb() const { return stretchSmallThumb_; }
    void SetStretchSmallThumb(bool stretch) { set(stretchSmallThumb_, stretch); }

    void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override;
    void SetSkinData(controls::Skin* skin) override;
    void SetSkinDataName(const QString& name) override;
    void ChangeSkinData() override;
    QString GetHintText(int x, int y) override;

protected:
    // Each draws a part of the item into the descriptor's rectangle. Texts take the painter's pen.
    virtual void DrawThumb(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state);
    virtual void DrawTextA(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state);
    virtual void DrawColumns(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state);
    virtual void DrawColumn(UcpItem* item, UcpDrawDescriptor* descriptor, int column, UcpItemStateFlags state);

    virtual QString BuildBackgroundRectNamePrefix(UcpItem* item, UcpDrawDescriptor* descriptor,
                                                  UcpItemStateFlags state) const;
    /// The place of the item's picture in `area`; empty without a picture.
    virtual QRect ComputeThumbRect(UcpItem* item, const QRect& area) const;

private:
    template <class Value>
    void set(Value& member, Value value) {
        if (member == value) return;
        member = value;
        Invalidate();
    }
    /// What ThumbSize makes of a length.
    int thumbPart(int length) const;
    /// What the skin leaves free in the piece drawn last.
    QRect clientArea() const;
    void finishBackground(UcpDrawDescriptor* descriptor, UcpItemStateFlags state, bool isDrawn);
    QImage scaled(const QImage& picture, QSize pixels, const QPainter& painter);

    UcpLayout layout_ = UcpLayout::lText;
    UcpThumbAlignment thumbAlignment_ = UcpThumbAlignment::taThumbLeft;
    TAlignment captionAlignment_ = TAlignment::taLeftJustify;
    UcpTextLayout textLayout_ = UcpTextLayout::tlCaption;
    int thumbSize_ = 30;
    bool stretchSmallThumb_ = false;
    UcpLayoutSkinPainter painter_;
    QCache<QPair<qint64, quint64>, QImage> scaledPictures_;  // by picture and size; its cost is pixels
};

}  // namespace folioport::itemview
