#pragma once

#include <vector>

#include "components/pdfreader/annotations/PdfAnnot.h"

namespace folioport::pdfreader {

class FieldMap;

/// The annotations of a page, in the order of drawing. It serves one reader and leaves the document as it is.
class PdfAnnotList {
public:
    /// From the page's "Annots".
    explicit PdfAnnotList(const PdfObject& annotations);

    /// Gives the widgets of the form's fields the appearances that they need; it looks at "NeedAppearances" itself.
    /// Without `fonts`, codes are WinAnsi and every character is half as wide as the font's size.
    void buildFieldAppearances(const FieldMap& fields, FieldFonts* fonts = nullptr);

    std::size_t count() const { return annotations_.size(); }
    const PdfAnnot& at(std::size_t index) const { return annotations_[index]; }
    auto begin() const { return annotations_.begin(); }
    auto end() const { return annotations_.end(); }

private:
    std::vector<PdfAnnot> annotations_;
};

}  // namespace folioport::pdfreader
