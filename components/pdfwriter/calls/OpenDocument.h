#pragma once

#include <string_view>
#include <utility>

#include "components/pdfwriter/calls/Selection.h"
#include "components/pdfwriter/document/CPdfDocument.h"

namespace folioport::pdfwriter {

/// A document with the current objects of IPDFWriter, which end with it.
struct OpenDocument {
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
    CPdfFont* font = nullptr;
    CPdfExtGState* extGState = nullptr;
    Selection<CPdfImage> images;
    std::unordered_map<const CPdfImage*, std::int32_t> imageIndexes;
    Selection<CPdfDestination> destinations;
    Selection<CPdfAnnotation> annotations;
    Selection<CPdfOutline> outlines;
};

}  // namespace folioport::pdfwriter
