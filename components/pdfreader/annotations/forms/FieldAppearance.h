#pragma once

#include "components/pdfreader/annotations/AnnotBorderStyle.h"
#include "components/pdfreader/annotations/forms/FieldTextWriter.h"
#include "components/pdfreader/annotations/forms/FormField.h"
#include "components/pdfreader/document/PdfRect.h"

namespace folioport::pdfreader {

/// The generated appearance of a widget: its background, its border, and the value of its field.
class FieldAppearance {
public:
    FieldAppearance(const FormField& field, const PdfObject& widget, const PdfRect& rect,
                    const AnnotBorderStyle& border, FieldFonts& fonts);

    /// Where no font has a character, a question mark stands for it.
    bool hasAllCharacters() const { return hasAllCharacters_; }
    /// About how many bytes were read and written for it.
    std::size_t effort() const;
    /// A form that owns its bytes.
    PdfObject stream() const;

private:
    void chooseFont();
    void writeFrame(const AnnotBorderStyle& border);
    void writeValue(const PdfObject& widget);
    void writeMark();
    void writeText();
    void writeList();
    FieldTextWriter textWriter();
    FieldText encode(std::string_view utf8);
    bool isRound() const;
    const PdfObject& caption() const { return look_.dictGet("CA"); }
    PdfObject resources() const;

    const FormField& field_;
    const FormField::Type type_;
    const PdfObject& look_;  // the widget's "MK"
    FieldFonts& fonts_;
    const int quarterTurns_;
    WidgetBox box_;
    DefaultAppearance operators_;
    PdfObject font_;
    bool isFontAdded_ = false;
    bool hasAllCharacters_ = true;
    StandInWidths standInWidths_;
    std::size_t characters_ = 0;
    std::string content_;
};

}  // namespace folioport::pdfreader
