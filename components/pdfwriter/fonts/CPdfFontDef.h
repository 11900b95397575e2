#pragma once

#include <string>

#include "components/pdfwriter/fonts/FontDescriptor.h"

namespace folioport::pdfwriter {

/// What is known of one face. By itself it is an outside definition: a name, and the values that it was given.
class CPdfFontDef {
public:
    /// Of the face; a longer one is cut, so that it still fits a PDF name with a subset's tag before it.
    static constexpr std::size_t longestName = 120;

    /// Throws invalidFontName for an empty name.
    explicit CPdfFontDef(std::string name);
    virtual ~CPdfFontDef() = default;

    /// By this its document finds it.
    const std::string& name() const { return name_; }
    /// By this viewers know the face, whatever rename() has done.
    const std::string& faceName() const { return faceName_; }
    /// For a definition that isn't in a document yet, when another one there has its name.
    void rename(std::string name) { name_ = std::move(name); }

    const FontDescriptor& descriptor() const { return descriptor_; }
    /// Throws realOutOfRange for a box that no file can hold.
    void SetDescriptor(const FontDescriptor& descriptor);
    /// Asks viewers to embolden or to slant the face.
    void SetStyle(bool bold, bool italic);

    /// In thousandths of the font's size.
    virtual int UnicodeWidth(char32_t) const { return descriptor_.missingWidth; }

protected:
    FontDescriptor descriptor_;

private:
    std::string name_;
    std::string faceName_;
};

}  // namespace folioport::pdfwriter
