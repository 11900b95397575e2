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
    static std::unique_ptr<SkinEntry> make(const SkinColors& colors, SkinPicture& picture);

    /// "NAME.Client" gives the client rectangle of NAME, relative to it. Empty for an unknown name; case counts for
    /// nothing.
    QRect GetRect(const QString& name) const;
    /// The skin picture that holds the rectangles, for one ratio. Null without RgbaSupport or skin.
    QImage GetRgbaHdc(const Skin* skin, qreal ratio) const;

    void addRect(const QString& name, const QRect& rect, const QRect& client);

    bool RgbaSupport = false;

private:
    QHash<QString, QRect> rects_;
};

}  // namespace folioport::controls
