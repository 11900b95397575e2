/*
 * Derives a full set of colours from five by mixing them and by measuring contrast from relative
 * luminance. The constructor goes in order: the grounds are mixed first, because the faint text
 * colours are then searched against them. The ready sets are built on first use and live until the
 * program ends, so references to them stay valid.
 */
#include "app/controls/SkinColors.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace folioport::controls {

namespace {

// Works on each channel alone: with share 0.17, red goes from 241 towards 28 as 241 - 36.21,
// rounded to 205.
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

// From 1 for equal luminance to 21 for black on white (1.05 / 0.05); the order of the arguments
// doesn't matter.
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
    // White where it reaches 4.5 on the accent, otherwise the ground with its channels halved.
    accentText = contrast(Qt::white, accent) >= 4.5 ? QColor(Qt::white) : mix(ground, Qt::black, 0.5);

    // Only what is enabled can be selected or under the pointer.
    disabledText = faintText(4.55, {ground, surface, buttonFace});
    // Needs hover and selection, so it has to come after both are mixed.
    quietText = faintText(5.5, {ground, surface, buttonFace, hover, selection});
}

// The faintest text that has a contrast on all grounds.
QColor SkinColors::faintText(double least, std::initializer_list<QColor> grounds) const {
    // Begins with 70 % surface and takes away one percent at a time, so the first colour that
    // passes is the faintest. If none does, the plain text colour is the answer, whatever its
    // contrast.
    for (double share = 0.7; share > 0; share -= 0.01) {
        QColor faint = mix(text, surface, share);
        if (std::ranges::all_of(grounds, [&](const QColor& on) { return contrast(faint, on) >= least; })) return faint;
    }
    return text;
}

bool SkinColors::isDark() const { return luminance(surface) < luminance(text); }

std::span<const SkinColors> SkinColors::all() {
    // The order is fixed by use: the position is the number in the setting, and light() and dark()
    // take 4 and 5.
    static const std::array sets{
        //         ground    surface   text      accent    error
        SkinColors(0xF1F5F1, 0xFFFFFF, 0x1C2620, 0x1C7347, 0xB3261E),  // meadow
        SkinColors(0x1E2025, 0x282B31, 0xE7E9EE, 0x7FB0FF, 0xFF8A80),  // night
        SkinColors(0xF5F0E8, 0xFFFDF9, 0x2C2620, 0x9A4A12, 0xB3261E),  // paper
        SkinColors(0x1A2124, 0x232C30, 0xE4ECEE, 0x62CFC4, 0xFF8F85),  // slate
        SkinColors(0xF3F5F8, 0xFFFFFF, 0x1A202B, 0x2F5BD7, 0xBE2A23),  // clear, the usual one
        SkinColors(0x171A21, 0x20242D, 0xE6E9F0, 0x8FAEFF, 0xFF8D84),  // evening
        SkinColors(0xF8F2F4, 0xFFFFFF, 0x2A1F24, 0xB02A5B, 0xA62B12),  // rose
        SkinColors(0x211C26, 0x2C2632, 0xEEE8F1, 0xD3A2F2, 0xFF9088),  // plum
        SkinColors(0xE6EAEE, 0xF6F8FA, 0x18222C, 0x0B6080, 0xAA241C),  // steel
        SkinColors(0x18201B, 0x212B25, 0xE6EDE8, 0x86D39A, 0xFF938A),  // forest
        SkinColors(0x060606, 0x141414, 0xFFFFFF, 0xFFD54A, 0xFF9A91),  // contrast
    };
    return sets;
}

}  // namespace folioport::controls
