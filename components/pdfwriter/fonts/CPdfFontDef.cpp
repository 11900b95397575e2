/*
 * Keeps a face's two names and its descriptor, and checks them as they come in. SetDescriptor()
 * replaces the whole descriptor, while SetStyle() changes the present one, so a style has to be
 * set after it.
 */
#include "components/pdfwriter/fonts/CPdfFontDef.h"

#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {

// faceName_ is cut from name_, not from the parameter, which has been moved from; name_ must
// therefore stay declared first.
CPdfFontDef::CPdfFontDef(std::string name) : name_(std::move(name)), faceName_(name_.substr(0, longestName)) {
    require(!name_.empty() && name_.find('\0') == std::string::npos, CPdfError::invalidFontName);
}

void CPdfFontDef::SetDescriptor(const FontDescriptor& descriptor) {
    const auto [left, bottom, right, top] = descriptor.box;
    // Checked before the assignment, so a refused box leaves the old descriptor in place.
    for (const double side : {left, bottom, right, top}) requireWritable(side);
    descriptor_ = descriptor;
}

void CPdfFontDef::SetStyle(bool bold, bool italic) {
    constexpr int usualSlant = 11;
    if (bold) {
        // Changes add up over calls: a stem of 80 becomes 160, then 320.
        descriptor_.stemV *= 2;
        descriptor_.flags |= FontDescriptor::forceBold;
    }
    if (italic) {
        // Angles count counterclockwise from the vertical, so a slant to the right is negative.
        descriptor_.italicAngle -= usualSlant;
        descriptor_.flags |= FontDescriptor::italic;
    }
}

}  // namespace folioport::pdfwriter
