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

    /// The picture of a piece in one size (in device pixels), which `draw` makes unless it is still known.
    QImage drawnPiece(const QString& name, QSize size, qreal ratio, const std::function<QImage()>& draw);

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
    QCache<QString, QImage> drawnPieces_;
};

}  // namespace folioport::controls
