/*
 * Decides what one annotation shows and whether it shows at all. The constructor picks the stored
 * appearance for the current state; buildFieldAppearance() may then replace it for widgets with
 * one generated from the field's value, and drawOn() paints whichever is in place. So generating
 * has to come before drawing. The replacement lives in this object, not in the annotation's
 * dictionary.
 */
#include "components/pdfreader/annotations/PdfAnnot.h"

#include "components/pdfreader/annotations/forms/FieldAppearance.h"
#include "components/pdfreader/content/forms/drawAnnotation.h"

namespace folioport::pdfreader {

namespace {

constexpr int annotationHidden = 0x2;
constexpr int annotationPrinted = 0x4;
constexpr int annotationNotViewed = 0x20;

PdfRect readAnnotRect(const PdfObject& array) {
    std::array<double, 4> corners;
    for (std::size_t i = 0; i < corners.size(); ++i) corners[i] = array.arrayElement(i).asNumber();
    return PdfRect::between(corners);
}

const PdfObject& normalAppearances(const PdfObject& annotation) { return annotation.dictGet("AP").dictGet("N"); }

// "N" is either the appearance itself or a dictionary of appearances by state, from which "AS"
// chooses.
const PdfObject& appearanceOfState(const PdfObject& annotation) {
    const PdfObject& normal = normalAppearances(annotation);
    return normal.isStream() ? normal : normal.dictGet(annotation.dictGet("AS").asName());
}

const PdfObject& storedAppearance(const PdfObject& annotation) {
    const PdfObject& ofState = appearanceOfState(annotation);
    // A state that is named but has no stream falls back to "Off". Without a name in "AS" there is
    // no fallback.
    if (ofState.isStream() || !annotation.dictGet("AS").isName()) return ofState;
    return normalAppearances(annotation).dictGet("Off");
}

}  // namespace

PdfAnnot::PdfAnnot(const PdfObject& dictionary)
    : dictionary_(dictionary),
      rect_(readAnnotRect(dictionary.dictGet("Rect"))),
      border_(dictionary),
      appearance_(storedAppearance(dictionary)) {}

bool PdfAnnot::isVisible(bool printing) const {
    const std::int64_t flags = dictionary_.dictGet("F").asInt64();
    if (flags & annotationHidden) return false;
    // The two media look at different flags: 0 shows on the screen only, 0x4 in both, and 0x24 in
    // print only.
    return printing ? flags & annotationPrinted : !(flags & annotationNotViewed);
}

// Answers 0 where nothing was generated. Otherwise the effort counts even if the result is thrown
// away, because the caller limits the work and not the outcome.
std::size_t PdfAnnot::buildFieldAppearance(const FormField& field, FieldFonts& fonts) {
    if (subtype() != "Widget") return 0;
    const bool isStored = appearance_.isStream();
    const bool isAskedFor = field.form().dictGet("NeedAppearances").asBool();
    // A state that the stored appearances leave out is meant to show nothing.
    const bool hasFrame = dictionary_.dictGet("MK").isDict() && normalAppearances(dictionary_).isNull();
    const bool isSeen = field.isFilledIn(dictionary_) || hasFrame;
    if (!isAskedFor && (isStored || !isSeen)) return 0;
    // Signatures and buttons may show pictures, which can't be made again.
    if (field.type() == FormField::Type::other && isStored) return 0;
    // Asks without the fallback to "Off": a button for whose state only "Off" was found may still
    // get a generated appearance when the form asks for one.
    if (field.isButton() && appearanceOfState(dictionary_).isStream()) return 0;

    const FieldAppearance generated(field, dictionary_, rect_, border_, fonts);
    // A stored appearance gives way only to a generated one that lacks no character; with nothing
    // stored, an incomplete one is better than none.
    if (generated.hasAllCharacters() || !isStored) appearance_ = generated.stream();
    return generated.effort();
}

void PdfAnnot::drawOn(GrInterpreter& interpreter, bool printing) const {
    // Who takes more than pixels gets the link itself, with its frame. That is also what its appearance shows.
    const AnnotBorderStyle* frame = linkBorder();
    const bool goesWithLink =
        frame && frame->width() > 0 && interpreter.device().snapshots() != OutputDev::Snapshots::none;
    if (isVisible(printing) && !goesWithLink) drawAnnotation(interpreter, appearance_, frame, rect_);
}

}  // namespace folioport::pdfreader
