/*
 * Ties each stored setting to its attribute name, in one table for each part. forEachField walks a
 * table and hands the name and a reference to the field to a visitor, so reading and writing share
 * one list. The visitor sees the field's real type and can choose the conversion by it.
 */
#pragma once

#include <tuple>
#include <utility>

#include "app/mediacontrols/lists/texts/TextPreset.h"

// The settings of a text by the names that preset files and commands give them.

namespace folioport::mediacontrols {

// The names are stored in preset files: after renaming one, older files no longer match and the
// field keeps its default.
inline constexpr std::tuple fontFields{
    std::pair("name", &Text::Font::name),
    std::pair("size", &Text::Font::size),
    std::pair("bold", &Text::Font::isBold),
    std::pair("italic", &Text::Font::isItalic),
    std::pair("underline", &Text::Font::isUnderlined),
    std::pair("strikeout", &Text::Font::isStruckOut),
    std::pair("aligned-vertical", &Text::Font::verticalAlignment),
    std::pair("aligned-horizontal", &Text::Font::horizontalAlignment),
};
inline constexpr std::tuple brushFields{
    std::pair("type", &Text::Brush::type),
    std::pair("color1", &Text::Brush::color1),
    std::pair("color2", &Text::Brush::color2),
    std::pair("alpha1", &Text::Brush::alpha1),
    std::pair("alpha2", &Text::Brush::alpha2),
    std::pair("texturepath", &Text::Brush::texturePath),
    std::pair("texturealpha", &Text::Brush::textureAlpha),
    std::pair("texturemode", &Text::Brush::textureMode),
};
inline constexpr std::tuple shadowFields{
    std::pair("visible", &Text::Shadow::isVisible),   std::pair("distancex", &Text::Shadow::distanceX),
    std::pair("distancey", &Text::Shadow::distanceY), std::pair("color", &Text::Shadow::color),
    std::pair("blursize", &Text::Shadow::blurSize),   std::pair("alpha", &Text::Shadow::alpha),
};
// Here name and member differ: distance is stored as "dist".
inline constexpr std::tuple edgeFields{
    std::pair("visible", &Text::Edge::isVisible),
    std::pair("dist", &Text::Edge::distance),
    std::pair("color", &Text::Edge::color),
    std::pair("alpha", &Text::Edge::alpha),
};
inline constexpr std::tuple animationFields{
    std::pair("startid", &Text::Animation::startId),
    std::pair("endid", &Text::Animation::endId),
    std::pair("fadein", &Text::Animation::fadeIn),
    std::pair("fadeout", &Text::Animation::fadeOut),
};

/// Calls `visit(name, field)` for each field of a part.
template <class Part, class... Fields, class Visit>
void forEachField(Part& part, const std::tuple<Fields...>& fields, Visit visit) {
    // The comma fold visits the fields in the order of the table, which is thus the order of
    // written attributes. For a const part the visitor gets const references, so one function
    // serves both reading and writing.
    std::apply([&](const auto&... field) { (visit(field.first, part.*field.second), ...); }, fields);
}

}  // namespace folioport::mediacontrols
