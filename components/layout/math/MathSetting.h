#pragma once

#include "components/layout/math/MathBox.h"
#include "components/layout/math/MathFont.h"
#include "components/layout/tree/Equation.h"

namespace folioport::layout {

/// How a part of an equation is set: its size, its colour, and the font's measures at that size.
struct MathSetting {
    using Constant = MathFont::Constant;

    const TextStyle* style = nullptr;
    int level = 0;  // 1 in scripts, 2 in theirs
    bool display = false;

    MathSetting forScripts() const { return {style, std::min(level + 1, 2), false}; }
    MathSetting forFraction() const { return display ? MathSetting{style, level} : forScripts(); }

    Length size() const { return std::llround(style->size * MathFont::standard().scriptShare(level)); }
    Length em(double count) const { return std::llround(count * size()); }
    Length operator[](Constant constant) const { return em(MathFont::standard()[constant]); }
    Color color() const { return style->color.value_or(0); }

    /// One box for each character. Its text is the ordinary letter, whatever the alphabet.
    void addSigns(const Equation& signs, std::vector<MathBox>& row) const;
    /// A sign that is at least so high, centred on the axis; nothing for an empty text.
    MathBox tallSign(std::string_view sign, Length height) const;
    /// One that is at least so wide; the box is that of its ink.
    MathBox wideSign(std::string_view sign, Length width) const;
};

}  // namespace folioport::layout
