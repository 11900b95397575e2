#pragma once

#include <QRect>
#include <QString>

#include "app/controls/Skin.h"
#include "app/controls/UcpSkinData.h"

namespace folioport::itemview {

class UcpDrawDescriptor;

/// Draws one named rectangle of a skin over the rectangle of a descriptor.
class UcpSkinPainter {
public:
    controls::Skin* SkinData() const { return skinData_; }
    void SetSkinData(controls::Skin* skin);
    const QString& SkinDataName() const { return skinDataName_; }
    void SetSkinDataName(const QString& name);
    /// Looks the entry up again.
    void ChangeSkinData();

    const QString& RectName() const { return rectName_; }
    void SetRectName(const QString& name) { rectName_ = name; }
    /// Without it the client area keeps what is there.
    bool DrawClientEnabled() const { return drawClientEnabled_; }
    void SetDrawClientEnabled(bool enabled) { drawClientEnabled_ = enabled; }
    bool CachingEnabled() const { return cachingEnabled_; }
    void SetCachingEnabled(bool enabled) { cachingEnabled_ = enabled; }
    bool RgbaModeEnabled() const { return rgbaModeEnabled_; }
    void SetRgbaModeEnabled(bool enabled) { rgbaModeEnabled_ = enabled; }
    /// 1: the picture's own transparency counts; 0: only the constant one.
    quint8 BlendAlphaFormat() const { return blendAlphaFormat_; }
    void SetBlendAlphaFormat(quint8 format) { blendAlphaFormat_ = format; }
    quint8 BlendConstantAlpha() const { return blendConstantAlpha_; }
    void SetBlendConstantAlpha(quint8 alpha) { blendConstantAlpha_ = alpha; }

    QRect GetSkinRect() const;
    /// Relative to the skin rectangle.
    QRect GetClRect() const;
    QSize GetSkinRectBounds() const { return GetSkinRect().size(); }
    /// The rectangle to draw whose client area is `client`.
    QRect ClientToDrawRect(const QRect& client) const;

    /// False when nothing could be drawn. `client` gets the area that the borders leave.
    bool DrawSkinRect(UcpDrawDescriptor& descriptor, QRect* client = nullptr);

private:
    void drawPiece(QPainter& painter, const controls::UcpSkinData::Piece& piece, const QRect& rect,
                   const QRect& client);

    controls::Skin* skinData_ = nullptr;
    QString skinDataName_;
    const controls::UcpSkinData* itemSkinData_ = nullptr;
    QString rectName_;
    bool drawClientEnabled_ = true;
    bool cachingEnabled_ = true;
    bool rgbaModeEnabled_ = false;
    quint8 blendAlphaFormat_ = 1;
    quint8 blendConstantAlpha_ = 255;
};

}  // namespace folioport::itemview
