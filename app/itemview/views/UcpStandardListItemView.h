#pragma once

#include <QCache>
#include <QImage>

#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/painting/UcpLayoutSkinPainter.h"
#include "app/itemview/views/TAlignment.h"

namespace folioport::itemview {

class UcpStackView;
class UcpStandardListItem;

/// What an item shows.
enum class UcpLayout { lThumb, lText, lThumbText, lColumns };

/// Where the first piece of `lThumbText` is cut off.
enum class UcpThumbAlignment { taThumbLeft, taThumbTop, taThumbRight, taThumbBottom };

enum class UcpTextLayout { tlCaption, tlSubItems, tlCaptionSubItems };

/// Draws a standard item: background, thumbnail and caption, or one row of a table.
class UcpStandardListItemView : public UcpItemView {
public:
    explicit UcpStandardListItemView(QObject* parent = nullptr);

    UcpLayout Layout() const { return layout_; }
    void SetLayout(UcpLayout layout);
    UcpThumbAlignment ThumbAlignment() const { return thumbAlignment_; }
    void SetThumbAlignment(UcpThumbAlignment alignment);
    TAlignment CaptionAlignment() const { return captionAlignment_; }
    void SetCaptionAlignment(TAlignment alignment);
    UcpTextLayout TextLayout() const { return textLayout_; }
    void SetTextLayout(UcpTextLayout layout);
    /// Pixels, or with -1 to -99 a percentage of the item's height or width.
    int ThumbSize() const { return thumbSize_; }
    void SetThumbSize(int size);
    bool StretchSmallThumb() const { return stretchSmallThumb_; }
    void SetStretchSmallThumb(bool stretch);

    void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override;
    void SetSkinData(controls::Skin* skin) override;
    void SetSkinDataName(const QString& name) override;
    void ChangeSkinData() override;
    QString GetHintText(int x, int y) override;

protected:
    virtual void DrawThumb(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state);
    virtual void DrawTextA(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state);
    virtual void DrawColumns(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state);
    virtual void DrawColumn(UcpItem* item, UcpDrawDescriptor* descriptor, int column, UcpItemStateFlags state);
    virtual QString BuildBackgroundRectNamePrefix(UcpItem* item, UcpDrawDescriptor* descriptor,
                                                  UcpItemStateFlags state) const;
    /// The place of the item's picture inside `area`; empty without a picture.
    virtual QRect ComputeThumbRect(UcpItem* item, const QRect& area) const;
    /// What the skin leaves free in the piece drawn last.
    QRect GetClientArea() const;

private:
    UcpLayout layout_ = UcpLayout::lText;
    UcpThumbAlignment thumbAlignment_ = UcpThumbAlignment::taThumbLeft;
    TAlignment captionAlignment_ = TAlignment::taLeftJustify;
    UcpTextLayout textLayout_ = UcpTextLayout::tlCaption;
    int thumbSize_ = 30;
    bool stretchSmallThumb_ = false;
    UcpLayoutSkinPainter painter_;
};

}  // namespace folioport::itemview
