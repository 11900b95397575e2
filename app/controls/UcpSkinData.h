#pragma once

#include <QHash>
#include <QImage>
#include <QString>
#include <memory>

#include "app/controls/SkinEntry.h"

namespace folioport::controls {

class Skin;
class SkinPicture;
struct SkinColors;

/// The named rectangles from which item views draw all their surfaces.
struct UcpSkinData : SkinEntry {
    struct Piece {
        QRect rect;
        QRect client;  // relative to the rectangle: what is left for content
        QRect centre;  // likewise: what is stretched
    };

    static std::unique_ptr<SkinEntry> make(const SkinColors& colors, SkinPicture& picture);

    /// "NAME.Client" gives the client rectangle of NAME, relative to it. Empty for an unknown name; case counts for
    /// nothing.
    QRect GetRect(const QString& name) const;
    /// The skin picture that holds the rectangles, for one ratio. Null without RgbaSupport or skin.
    QImage GetRgbaHdc(const Skin* skin, qreal ratio) const;

    /// Null for an unknown name.
    const Piece* find(const QString& name) const;
    void add(const QString& name, const Piece& piece);

    bool RgbaSupport = false;

private:
    QHash<QString, Piece> pieces_;
};

}  // namespace folioport::controls
