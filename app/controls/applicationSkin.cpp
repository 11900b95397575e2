/*
 * Holds the one skin of the program, created on first use, and passes a change of colours on to
 * the application's style and palette.
 */
#include "app/controls/applicationSkin.h"

#include <QApplication>

#include "app/controls/SkinStyle.h"

namespace folioport::controls {

Skin& applicationSkin() {
    static Skin skin;
    return skin;
}

void useSkin(int index) {
    if (index < 0 || index >= static_cast<int>(SkinColors::all().size())) return;
    if (!dynamic_cast<SkinStyle*>(QApplication::style())) QApplication::setStyle(new SkinStyle);
    // Must precede the palette, which is taken from the skin.
    applicationSkin().SetColors(SkinColors::all()[index]);
    QApplication::setPalette(applicationSkin().palette());
}

}  // namespace folioport::controls
