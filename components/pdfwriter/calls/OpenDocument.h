/*
 * Keeps a document together with its fonts, its loaded images and the current object of each kind.
 * The helpers make an object in the document first and then enter it in the matching selection,
 * through which the calls find it by index.
 */
#pragma once

#include <optional>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "components/pdfwriter/calls/CPdfImage.h"
#include "components/pdfwriter/calls/Selection.h"
#include "components/pdfwriter/calls/fonts/DocumentFonts.h"
#include "components/pdfwriter/calls/operators/CPdfExtGState.h"
#include "components/pdfwriter/document/CPdfDocument.h"

namespace folioport::pdfwriter {

/// A document with what only IPDFWriter makes in it, and its current objects.
struct OpenDocument {
    // Pairs an image with its index in `images`, so that loading it again can select it.
    struct LoadedImage {
        CPdfImage image;
        std::int32_t index;
    };

    CPdfDestination& newDestination(PageAddress page) {
        return destinations.add(document.navigation().CreateNewDestination(page));
    }
    CPdfAnnotation& add(CPdfAnnotation annotation) {
        return annotations.add(document.navigation().add(std::move(annotation)));
    }
    CPdfOutline& newOutline(CPdfOutline* parent, std::string_view title) {
        return outlines.add(document.navigation().outline().CreateNewOutline(parent, title));
    }

    CPdfDocument document;
    // Built from document.objects(), so `document` has to stay declared above: members are
    // initialised in this order and destroyed in reverse.
    DocumentFonts fonts{document.objects()};
    // Null until SetCurrentFont chooses a font.
    CPdfFont* font = nullptr;
    std::optional<CPdfExtGState> extGState;
    Selection<CPdfImage> images;
    std::unordered_map<std::uint32_t, LoadedImage> loadedImages;  // by the number of their object
    Selection<CPdfDestination> destinations;
    Selection<CPdfAnnotation> annotations;
    Selection<CPdfOutline> outlines;
};

}  // namespace folioport::pdfwriter
