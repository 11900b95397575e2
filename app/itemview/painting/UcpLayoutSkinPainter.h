#pragma once

#include <QRect>
#include <QString>
#include <vector>

#include "app/itemview/painting/UcpSkinPainter.h"

namespace folioport::itemview {

/// A part of a layout that is put aside while a row or column is drawn.
struct UcpLayoutRectInfo {
    QRect Rect;
    bool IsColumn = false;
};

/// Draws one surface in pieces: rows and columns are cut from the descriptor's rectangle, and the name of each piece's
/// skin rectangle follows from its place ("Solid", "T", "B", "L", "CM" …), so that all join into one shape.
class UcpLayoutSkinPainter {
public:
    controls::Skin* SkinData() const { return painter_.SkinData(); }
    void SetSkinData(controls::Skin* skin) { painter_.SetSkinData(skin); }
    const QString& SkinDataName() const { return painter_.SkinDataName(); }
    void SetSkinDataName(const QString& name) { painter_.SetSkinDataName(name); }
    void ChangeSkinData() { painter_.ChangeSkinData(); }
    void SetRgbaModeEnabled(bool enabled) { painter_.SetRgbaModeEnabled(enabled); }
    void SetBlendAlphaFormat(quint8 format) { painter_.SetBlendAlphaFormat(format); }
    void SetBlendConstantAlpha(quint8 alpha) { painter_.SetBlendConstantAlpha(alpha); }

    /// Each answers whether it acted. The descriptor must live until EndLayout.
    bool BeginLayout(const QString& prefix, UcpDrawDescriptor& descriptor);
    /// Draws what is left.
    bool EndLayout();

    /// A row at the top (size > 0) or bottom (size < 0) of what is free; 0 takes all. The relative forms take a share
    /// of the whole surface.
    bool BeginRowAbs(int size);
    bool BeginRowRel(double share);
    bool EndRow();
    bool BeginColumnAbs(int size);
    bool BeginColumnRel(double share);
    bool EndColumn();
    /// Draws a piece of the current row from its left (size > 0) or right, of a column from its top or bottom.
    bool SplitAbs(int size);
    bool SplitRel(double share);
    /// Later pieces are named after another family.
    void ChangePrefix(const QString& prefix);

    bool InLayout() const { return descriptor_; }
    /// The last piece, and what its borders leave of it.
    const QRect& LastRect() const { return lastRect_; }
    const QRect& LastClientRect() const { return lastClientRect_; }
    /// Whether the skin had the last piece.
    bool LastDrawn() const { return lastDrawn_; }

private:
    bool begin(bool isColumn, int size);
    bool end(bool isColumn);
    void drawPiece(const QRect& rect);

    UcpSkinPainter painter_;
    UcpDrawDescriptor* descriptor_ = nullptr;
    QString prefix_;
    QRect whole_, freeRect_, lastRect_, lastClientRect_;
    bool lastDrawn_ = false;
    std::vector<UcpLayoutRectInfo> rectStack_;
};

}  // namespace folioport::itemview
