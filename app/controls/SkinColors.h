#pragma once

#include <QColor>
#include <initializer_list>
#include <span>

namespace folioport::controls {

/// The colours of a skin: five are chosen, all others follow from them. Every text colour can be read on every ground.
struct SkinColors {
    SkinColors(QColor ground, QColor surface, QColor text, QColor accent, QColor error);

    /// The skins of the program, by the number that the setting "CurSkin" has.
    static std::span<const SkinColors> all();
    static constexpr int usual = 4;
    static const SkinColors& light() { return all()[usual]; }
    static const SkinColors& dark() { return all()[usual + 1]; }

    bool isDark() const;

    QColor ground;   // of windows and panels
    QColor surface;  // of what holds content: lists, fields, menus
    QColor text, accent, error;

    QColor border;
    QColor buttonFace;
    QColor hover;      // of an item or button under the pointer
    QColor selection;  // of a selected item or text
    QColor quietText, disabledText;
    QColor accentText;  // on the accent itself
    QColor band;        // translucent, of a rubber band; its edge has the accent

private:
    QColor faintText(double least, std::initializer_list<QColor> grounds) const;
};

}  // namespace folioport::controls
