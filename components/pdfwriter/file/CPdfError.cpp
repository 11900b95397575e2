/*
 * Gives the errors of the PDF writer their texts, and packs an error with its text into a Failure.
 * The table pairs enumerators with messages, messageOf() searches it by the numeric code that
 * codeOf() yields, and failure() builds on messageOf() and may add a detail. Nothing here changes
 * after compilation, so both functions can be called at any time, from any thread and also while
 * other static objects are still being set up.
 */
#include "components/pdfwriter/file/CPdfError.h"

#include <string>
#include <utility>

namespace folioport::pdfwriter {

namespace {

// The rows can stand in any order, since the search compares each one until it finds a match; if
// two had the same code, the first would win. The array takes its length from the rows, so a new
// error needs one more row here and no count to adjust. Without a row the error still compiles,
// but messageOf() then falls through to its last line. Some texts begin with the kind of object
// concerned, such as "Page:" or "Dictionary:", and failure() puts its own colon and detail behind
// the whole text.
constexpr std::pair<CPdfError, std::string_view> errorMessages[] = {
    {CPdfError::arrayCount, "Array: Count error"},
    {CPdfError::arrayItemNotFound, "Array: Item not found"},
    {CPdfError::arrayItemType, "Array: Item unexpected type"},
    {CPdfError::binaryLength, "Binary length error"},
    {CPdfError::noPalette, "Cannot get palette"},
    {CPdfError::dictionaryCount, "Dictionary: Count error"},
    {CPdfError::dictionaryItemNotFound, "Dictionary: Item not found"},
    {CPdfError::dictionaryItemType, "Dictionary: Item unexpected type"},
    {CPdfError::streamLengthNotFound, "Dictionary Stream: Length not found"},
    {CPdfError::encryptDictionaryNotFound, "Document: Encrypt Dictionary not found"},
    {CPdfError::invalidDocumentObject, "Document: Invalid object"},
    {CPdfError::duplicateRegistration, "Duplicate registration"},
    {CPdfError::codeLimit, "Exceed code number limit"},
    {CPdfError::invalidPassword, "Encrypt: Invalid password"},
    {CPdfError::unknownObjectClass, "Unknown object class"},
    {CPdfError::stateLimit, "Exceed GState limit"},
    {CPdfError::noMemory, "Failed to allocate memory"},
    {CPdfError::fileIo, "File IO error"},
    {CPdfError::fileOpen, "File open error"},
    {CPdfError::fileWrite, "File write error"},
    {CPdfError::fontExists, "Font already exist"},
    {CPdfError::invalidWidthsTable, "Invalid fonts Widths Table"},
    {CPdfError::invalidAfmHeader, "Invalid AFM header"},
    {CPdfError::invalidAnnotation, "Invalid annotation"},
    {CPdfError::invalidBitsPerComponent, "Invalid bits per component"},
    {CPdfError::invalidCharMetricsData, "Invalid char metrics data"},
    {CPdfError::invalidColorSpace, "Invalid color space"},
    {CPdfError::invalidCompressionMode, "Invalid compression mode"},
    {CPdfError::invalidDateTime, "Invalid date time"},
    {CPdfError::invalidDestination, "Invalid destination"},
    {CPdfError::invalidDocument, "Invalid document"},
    {CPdfError::invalidDocumentState, "Invalid document state"},
    {CPdfError::invalidEncoder, "Invalid encoder"},
    {CPdfError::invalidEncoderType, "Invalid encoder type"},
    {CPdfError::invalidEncoderName, "Invalid encoder name"},
    {CPdfError::invalidKeyLength, "Invalid encrypt key len"},
    {CPdfError::invalidFontDefinitionData, "Invalid fontdef data"},
    {CPdfError::invalidFontDefinitionType, "Invalid fontdef type"},
    {CPdfError::invalidFontName, "Invalid font name"},
    {CPdfError::invalidImage, "Invalid image"},
    {CPdfError::invalidJpegData, "Invalid jpeg data"},
    {CPdfError::invalidPostScriptName, "Invalid PostScripts name"},
    {CPdfError::invalidObject, "Invalid object"},
    {CPdfError::invalidObjectId, "Invalid object ID"},
    {CPdfError::invalidOperation, "Invalid operation"},
    {CPdfError::invalidOutline, "Invalid outline"},
    {CPdfError::invalidPage, "Invalid page"},
    {CPdfError::invalidPages, "Invalid pages"},
    {CPdfError::invalidParameter, "Invalid parameter"},
    {CPdfError::invalidPngImage, "Invalid png image"},
    {CPdfError::invalidStream, "Invalid stream"},
    {CPdfError::missingFileNameEntry, "Missing file name entry"},
    {CPdfError::invalidCollection, "Invalid True Type Collection file"},
    {CPdfError::invalidCollectionIndex, "Invalid True Type Collection index"},
    {CPdfError::invalidAfmWidths, "Invalid widths data in AFM file"},
    {CPdfError::itemNotFound, "Item not found"},
    {CPdfError::pngLibrary, "Libpng error"},
    {CPdfError::invalidName, "Name: Invalid value"},
    {CPdfError::nameOutOfRange, "Name: Out of range"},
    {CPdfError::invalidParameterCount, "Page: Invalid parameters count"},
    {CPdfError::missingKids, "Pages: Missing kids entry"},
    {CPdfError::pageObjectNotFound, "Page: Can't find object"},
    {CPdfError::noRootPages, "Page: Can't get root Pages"},
    {CPdfError::noStateToRestore, "Page: Can't restore GState"},
    {CPdfError::parentAlreadySet, "Page: Can't set parent"},
    {CPdfError::pageFontNotFound, "Page: Font not found"},
    {CPdfError::invalidPageFont, "Page: Invalid font"},
    {CPdfError::invalidFontSize, "Page: Invalid font size"},
    {CPdfError::invalidGraphicsMode, "Page: Invalid graphics mode"},
    {CPdfError::invalidIndex, "Page: Invalid index"},
    {CPdfError::invalidRotation, "Page: Invalid rotate value"},
    {CPdfError::invalidPageSize, "Page: Invalid size"},
    {CPdfError::invalidXObject, "Page: Invalid XObject"},
    {CPdfError::outOfRange, "Page: Out of Range"},
    {CPdfError::realOutOfRange, "Real: Out of Range"},
    {CPdfError::endOfStream, "Stream: EOF"},
    {CPdfError::lineContinues, "Stream: Read line continue"},
    {CPdfError::stringOutOfRange, "String: Out of Range"},
    {CPdfError::skipped, "This function was skipped"},
    {CPdfError::trueTypeNotEmbeddable, "True Type Font: Can't embedding font"},
    {CPdfError::trueTypeInvalidCMap, "True Type Font: Invalid CMap"},
    {CPdfError::trueTypeInvalidFormat, "True Type Font: Invalid format"},
    {CPdfError::trueTypeMissingTable, "True Type Font: Missing table"},
    {CPdfError::unsupportedFontType, "Unsupported font type"},
    {CPdfError::unsupportedFunction, "Unsupported function"},
    {CPdfError::unsupportedJpegFormat, "Unsupported jpeg format"},
    {CPdfError::unsupportedType1Font, "Unsupported Type1 font"},
    {CPdfError::xrefCount, "XRef: Count error"},
    {CPdfError::compression, "ZLIB: Error"},
    {CPdfError::invalidPageIndex, "Invalid page index"},
    {CPdfError::invalidUrl, "Invalid URL"},
    {CPdfError::pageLayoutOutOfRange, "Page Layout out of range"},
    {CPdfError::pageModeOutOfRange, "Page Mode out of range"},
    {CPdfError::numberStyleOutOfRange, "Page Num style out of range"},
    {CPdfError::invalidIcon, "Annotation: Invalid icon"},
    {CPdfError::invalidBorderStyle, "Annotation: Invalid border style"},
    {CPdfError::invalidDirection, "Page: Invalid direction"},
    {CPdfError::invalidFont, "Invalid font"},
    {CPdfError::insufficientSpace, "Page: Insufficient space"},
    {CPdfError::invalidDisplayTime, "Page: Invalid display time"},
    {CPdfError::invalidTransitionTime, "Page: Invalid transition time"},
    {CPdfError::invalidSlideShow, "Invalid slideshow type"},
    {CPdfError::extGStateOutOfRange, "ExtGState out of range"},
    {CPdfError::invalidExtGState, "Invalid ExtGState"},
    {CPdfError::extGStateReadOnly, "ExtGState type is read only"},
    {CPdfError::noCurrentDestination, "Current Destination not found"},
    {CPdfError::noCurrentExtGState, "Current ExtGState not found"},
    {CPdfError::noCurrentFont, "Current Font not found"},
    {CPdfError::noCurrentAnnotation, "Current Annotation not found"},
    {CPdfError::noCurrentOutline, "Current Outline not found"},
    {CPdfError::noCurrentImage, "Current Image not found"},
    {CPdfError::fontNotFound, "Font not found"},
    {CPdfError::wrongDrawPathType, "Wrong Draw Path type"},
    {CPdfError::badArray, "Bad Safe Array"},
};

}  // namespace

// Takes the plain HRESULT and not the enumerator, so it also accepts a code that has been passed
// on as a number or comes from somewhere else. The view it returns points to a string literal: it
// stays valid for the whole run of the program, and the caller has nothing to free or copy.
std::string_view messageOf(HRESULT code) {
    for (const auto& [error, message] : errorMessages) {
        // The enumerator is converted for the comparison, and not the code the other way round,
        // because an HRESULT need not belong to any enumerator.
        if (codeOf(error) == code) return message;
    }
    // The answer for each code that has no row, whether it means success or a failure unknown to
    // the table. The text alone therefore does not prove that a call succeeded; the code has to be
    // tested for that.
    return "No error";
}

// Only builds the Failure; to throw it or hand it on is left to the caller. The detail names the
// particular case: fontNotFound with "F1" reads "Font not found: F1". It is copied into the text,
// so it need not outlive the call.
Failure failure(CPdfError error, std::string_view detail) {
    // A string of its own is needed because the table's text is constant and the detail may have
    // to follow it.
    std::string text(messageOf(codeOf(error)));
    // An empty detail adds nothing, so no message ends in a lone colon.
    if (!detail.empty()) text.append(": ").append(detail);
    // The code travels beside the text, so a handler can tell errors apart without reading the
    // message, and messageOf() can find the general text again without the detail.
    return {codeOf(error), std::move(text)};
}

}  // namespace folioport::pdfwriter
