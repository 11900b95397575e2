#pragma once

#include <QCache>
#include <QPalette>
#include <QString>
#include <functional>
#include <memory>
#include <vector>

#include "app/controls/SkinColors.h"
#include "app/controls/SkinControl.h"
#include "app/controls/SkinEntry.h"
#include "app/controls/SkinPicture.h"
#include "platform/object/Listeners.h"

namespace folioport::controls {

/// All that is drawn in one look: a palette, and an entry for each kind of control. It has "UcpItemView" from the
/// start.
class Skin {
public:
    /// Makes an entry: puts its drawings into the picture and fills the record with their places.
    using MakeEntry = std::function<std::unique_ptr<SkinEntry>(const SkinColors&, SkinPicture&)>;

    explicit Skin(const SkinColors& colors = SkinColors::light());
    ~Skin();
    Skin(const Skin&) = delete;
    Skin& operator=(const Skin&) = delete;

    const SkinColors& colors() const { return colors_; }
    /// Makes all entries anew and tells every control that has this skin.
    void SetColors(const SkinColors& colors);
    const QPalette& palette() const { return palette_; }

    void AddControl(const QString& name, MakeEntry make);
    /// −1 when the skin has no such entry. Case counts for nothing.
    int GetControlIndex(const QString& name) const;
    SkinEntry* GetControl(int index) const;
    const std::vector<SkinPicture>& ActivePictures() const { return pictures_; }

    /// The control gets ChangeSkinData at every change for as long as it keeps the subscription.
    [[nodiscard]] Subscription subscribe(SkinControl& control) { return controls_.add(control); }

    /// A piece of an entry's picture as it was drawn in one size.
    struct DrawnPiece {
        const SkinEntry* entry;
        QRect rect;  // in the skin's picture
        QSize size;  // in device pixels
        qreal ratio;

        bool operator==(const DrawnPiece&) const = default;
    };
    /// What `draw` has made for this piece, now or the last time. Pieces that weren't drawn for long are forgotten.
    QImage drawnPiece(const DrawnPiece& piece, const std::function<QImage()>& draw);

private:
    struct Control {
        QString name;
        MakeEntry make;
        std::unique_ptr<SkinEntry> entry;
    };
    void makeEntry(std::size_t index);

    SkinColors colors_;
    QPalette palette_;
    std::vector<Control> entries_;
    std::vector<SkinPicture> pictures_;
    Listeners<SkinControl> controls_;
    QCache<DrawnPiece, QImage> drawnPieces_;
};

std::size_t qHash(const Skin::DrawnPiece& piece, std::size_t seed = 0);

}  // namespace folioport::controls
