/*
 * Turns transparency, blending and stroke adjustment into graphics state objects of the PDF. A
 * state can be made directly and replaced until it is used, or be shared among callers that ask
 * for equal values. Both ways build the dictionary with the same function, which checks the ranges
 * and leaves out values that aren't set.
 */
#include "components/pdfwriter/page/CPdfExtGState.h"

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

CPdfExtGState::CPdfExtGState(CPdfXref& objects, const Values& values)
    : objects_(objects), values_(values), reference_(objects.Add(extGStateDictionary(values))) {
    objects.requireVersion(Version::pdf14);
}

void CPdfExtGState::replace(const Values& values) {
    require(!used_, CPdfError::extGStateReadOnly);
    // A value out of range throws before anything is assigned, so the old dictionary and values
    // stay together.
    objects_.dictionary(reference_) = extGStateDictionary(values);
    values_ = values;
}

CPdfExtGState& ExtGStates::FindOrCreateExtGState(const CPdfExtGState::Values& values) {
    // A state is built only when no equal one exists, so repeated requests add no further objects
    // to the file.
    CPdfExtGState& state = shared_.try_emplace(values, objects_, values).first->second;
    state.use();
    return state;
}

std::size_t ExtGStates::Hash::operator()(const CPdfExtGState::Values& values) const {
    const std::hash<std::optional<double>> hash;
    // Stroke adjustment isn't hashed, and an unset blend mode hashes like mode 0. Such states
    // share a hash, and the map's comparison has to tell them apart.
    return (hash(values.alphaStroke) * 31 + hash(values.alphaFill)) * 31 + values.blendMode.value_or(0);
}

}  // namespace folioport::pdfwriter
