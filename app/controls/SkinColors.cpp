#include "app/controls/SkinColors.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace folioport::controls {

namespace {

QColor mix(const QColor& from, const QColor& to, double share) {
    auto channel = [&](int a, int b) { return static_cast<int>(std::lround(a + (b - a) * share)); };
    return {channel(from.red(), to.red()), channel(from.green(), to.green()), channel(from.blue(), to.blue())};
}

double luminance(const QColor& color) {
    auto linear = [](double channel) {
        return channel <= 0.04045 ? channel / 12.92 : std::pow((channel + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

double contrast(const QColor& a, const QColor& b) {
    auto [darker, lighter] = std::minmax({luminance(a), luminance(b)});
    return (lighter + 0.05) / (darker + 0.05);
}

}  // namespace

SkinColors::SkinColors(QColor groundColor, QColor surfaceColor, QColor textColor, QColor accentColor, QColor errorColor)
    : ground(groundColor), surface(surfaceColor), text(textColor), accent(accentColor), error(errorColor) {
    border = mix(ground, text, 0.17);
    buttonFace = mix(surface, text, isDark() ? 0.09 : 0.06);
    hover = mix(surface, accent, isDark() ? 0.12 : 0.08);
    selection = mix(surface, accent, isDark() ? 0.26 : 0.18);
    band = accent;
    band.setAlphaF(0.14F);
    accentText = contrast(Qt::white, accent) >= 4.5 ? QColor(Qt::white) : mix(ground, Qt::black, 0.5);

    // Only what is enabled can be selected or under the pointer.
    disabledText = faintText(4.55, {ground, surface, buttonFace});
    quietText = faintText(5.5, {ground, surface, buttonFace, hover, selection});
}

// The faintest text that has a contrast on all grounds.
QColor SkinColors::faintText(double least, std::initializer_list<QColor> grounds) const {
    for (double share = 0.7; share > 0; share -= 0.01) {
        QColor faint = mix(text, surface, share);
        if (std::ranges::all_of(grounds, [&](const QColor& on) { return contrast(faint, on) >= least; })) return faint;
    }
    return text;
}

bool SkinColors::isDark() const { return luminance(surface) < luminance(text); }

std::span<const SkinColors> SkinColors::all() {
    static const std::array sets{
        SkinColors(0xF3F4F6, 0xFFFFFF, 0x1D2129, 0x2563C9, 0xB3261E),
        SkinColors(0x1E2025, 0x282B31, 0xE7E9EE, 0x7FB0FF, 0xFF8A80),
    };
    return sets;
}

}  // namespace folioport::controls
