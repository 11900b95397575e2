#pragma once

#include <map>
#include <tuple>
#include <unordered_map>

#include "components/layout/tree/Styles.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::layout {

/// How far something reaches from the base line.
struct Extent {
    Length ascent = 0, descent = 0;

    Length height() const { return ascent + descent; }
    void include(const Extent& other) { *this = {std::max(ascent, other.ascent), std::max(descent, other.descent)}; }
};

/// A font at a size, with all that decides how it is shaped. Runs that differ only in paint have the same.
class SizedFont {
public:
    SizedFont(graphics::Font font, Length size, graphics::ShapingOptions options)
        : font_(std::move(font)), size_(size), options_(options) {}

    const graphics::Font& font() const { return font_; }
    Length size() const { return size_; }

    std::vector<graphics::ShapedRun> shape(std::string_view text, graphics::Direction direction) const;
    /// Whether shaping costs so much that words are worth keeping.
    bool keepsWords() const { return options_.kerning || options_.ligatures; }
    /// From left to right; it holds until the next call.
    const std::vector<graphics::ShapedRun>& shapeWord(std::string_view word);

private:
    graphics::Font font_;
    Length size_;
    graphics::ShapingOptions options_;
    std::unordered_map<std::string, std::vector<graphics::ShapedRun>> words_;
};

/// What a text style means in fonts.
struct StyledFont {
    SizedFont* letters = nullptr;
    SizedFont* smallCapitals = nullptr;
    Extent extent;     // that it gives its line
    Length shift = 0;  // upwards from the line's base line
    bool eastAsian = false;
};

/// Finds the fonts of each style once.
class StyledFonts {
public:
    explicit StyledFonts(graphics::Ideographs ideographs) : ideographs_(ideographs) {}

    const StyledFont& of(const TextStyle& style);
    /// The extent of a piece that comes from this face, which may be another than the style's.
    Extent extentOf(const TextStyle& style, const std::shared_ptr<const FontFile>& face);

private:
    SizedFont& sized(const TextStyle& style, Length size);

    const graphics::Ideographs ideographs_;
    std::unordered_map<const TextStyle*, StyledFont> styles_;
    std::map<std::tuple<const FontFamily*, bool, bool, Length, bool, bool>, SizedFont> fonts_;
    std::unordered_map<std::shared_ptr<const FontFile>, graphics::Font> fallbacks_;
};

}  // namespace folioport::layout
