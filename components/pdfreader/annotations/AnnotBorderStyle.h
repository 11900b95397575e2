/*
 * Holds the frame of an annotation as plain values, all read by the constructor and not changed
 * afterwards. It keeps no reference to the dictionary it was read from.
 */
#pragma once

#include <array>
#include <vector>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// The frame of an annotation.
class AnnotBorderStyle {
public:
    enum class Type { solid, dashed, beveled, inset, underlined };

    explicit AnnotBorderStyle(const PdfObject& annotation);

    Type type() const { return type_; }
    double width() const { return width_; }
    // May be empty for a dashed frame and filled for another type, so look at type() as well.
    const std::vector<double>& dash() const { return dash_; }
    /// Red, green and blue.
    const std::array<double, 3>& color() const { return color_; }

private:
    void readStyle(const PdfObject& style);
    void readBorder(const PdfObject& border);
    void readDash(const PdfObject& lengths);

    Type type_ = Type::solid;
    // An annotation that says nothing of its frame gets a solid blue one of this width.
    double width_ = 1;
    std::vector<double> dash_;
    std::array<double, 3> color_{0, 0, 1};
};

}  // namespace folioport::pdfreader
