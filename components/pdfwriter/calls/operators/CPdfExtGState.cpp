/*
 * Turns graphics state values into a PDF dictionary held in the cross-reference table. A state
 * either starts empty and can be replaced while unused, or is made complete and is read-only from
 * the start. Both kinds raise the document to PDF 1.4.
 */
#include "components/pdfwriter/calls/operators/CPdfExtGState.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::string_view blendModeNames[] = {"Normal",    "Multiply",  "Screen",     "Overlay",
                                               "Darken",    "Lighten",   "ColorDodge", "ColorBurn",
                                               "HardLight", "SoftLight", "Difference", "Exclusion"};

double checkedAlpha(double alpha) {
    require(within(alpha, 0, 1), CPdfError::extGStateOutOfRange);
    return alpha;
}

// Unset values are left out, so the viewer keeps what is in force for them.
CPdfDict extGStateDictionary(const CPdfExtGState::Values& values) {
    CPdfDict dictionary{{"Type", Name{"ExtGState"}}};
    if (values.alphaStroke) dictionary.Add("CA", checkedAlpha(*values.alphaStroke));
    if (values.alphaFill) dictionary.Add("ca", checkedAlpha(*values.alphaFill));
    if (values.blendMode) {
        dictionary.Add("BM", chosenName(blendModeNames, *values.blendMode, CPdfError::extGStateOutOfRange));
    }
    if (values.strokeAdjustment) dictionary.Add("SA", *values.strokeAdjustment);
    return dictionary;
}

}  // namespace

CPdfExtGState::CPdfExtGState(CPdfXref& objects)
    : objects_(objects), reference_(objects.Add(extGStateDictionary({}))), used_(false) {
    objects.requireVersion(Version::pdf14);
}

// Equal dictionaries may share one object here, so used_ is set at once to keep replace() from
// altering it for others.
CPdfExtGState::CPdfExtGState(CPdfXref& objects, const Values& values)
    : objects_(objects), reference_(objects.findOrAdd(extGStateDictionary(values))), used_(true) {
    objects.requireVersion(Version::pdf14);
}

void CPdfExtGState::replace(const Values& values) {
    require(!used_, CPdfError::extGStateReadOnly);
    // Building comes first, so a value out of range throws before the stored object is touched.
    // The new dictionary takes the place of the whole old one: an alpha missing from `values` is
    // gone.
    CPdfDict dictionary = extGStateDictionary(values);
    objects_.change(reference_) = std::move(dictionary);
    values_ = values;
}

}  // namespace folioport::pdfwriter
