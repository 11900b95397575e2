#pragma once

#include "components/pdfreader/annotations/AnnotBorderStyle.h"
#include "components/pdfreader/document/PdfRect.h"

namespace folioport::pdfreader {

class FieldFonts;
class FormField;
class GrInterpreter;

/// What it takes to draw one annotation.
class PdfAnnot {
public:
    explicit PdfAnnot(const PdfObject& dictionary);

    /// Without a rectangle it isn't.
    bool isOk() const { return dictionary_.dictGet("Rect").arrayLength() == 4; }
    const PdfObject& dictionary() const { return dictionary_; }
    std::string_view subtype() const { return dictionary_.dictGet("Subtype").asName(); }
    const PdfRect& rect() const { return rect_; }
    bool isVisible(bool printing) const;
    /// A form; no stream when there is none.
    const PdfObject& appearance() const { return appearance_; }
    /// Null for all but links: the others have their frames in their appearances.
    const AnnotBorderStyle* linkBorder() const { return subtype() == "Link" ? &border_ : nullptr; }

    /// Shows the field's value in a widget, where the form asks for it or the file has no appearance. Answers
    /// the effort, as FieldAppearance counts it.
    std::size_t buildFieldAppearance(const FormField& field, FieldFonts& fonts);
    /// Where it is visible. User space is the page's.
    void drawOn(GrInterpreter& interpreter, bool printing) const;

private:
    PdfObject dictionary_;
    PdfRect rect_;
    AnnotBorderStyle border_;
    PdfObject appearance_;
};

}  // namespace folioport::pdfreader
