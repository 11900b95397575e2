/*
 * Keeps links and anchors apart until the save, so that a link may come before the anchor it
 * names.
 */
#include "components/pdfwriter/navigation/Navigation.h"

#include "components/pdfwriter/file/FileWriter.h"

namespace folioport::pdfwriter {

CPdfAnnotation& Navigation::addLink(const CPdfPage& page, const PdfBox& area, std::string_view target) {
    // Looking up an unknown name makes an anchor without a page, which the link can already point
    // to. The map may grow later without moving it.
    CPdfAnnotation& link =
        add(target.starts_with('#')
                ? CPdfAnnotation::CreateLinkAnnot(page, area, anchors_[std::string(target.substr(1))].destination)
                : CPdfAnnotation::CreateUriLinkAnnot(page, area, target));
    link.SetLinkBorderStyle(0, 0, 0);
    return link;
}

void Navigation::addAnchor(const CPdfPage& page, const std::string& name, Point place) {
    CPdfDestination destination(page);
    destination.aimAt(place);
    // Assigns into the existing entry, so links that already point to it find the place.
    if (Anchor& anchor = anchors_[name]; !anchor.placed) anchor = {std::move(destination), true};
}

Navigation::AnnotationsByPage Navigation::writeAnnotations(FileWriter& file, const PageTree& pages) const {
    AnnotationsByPage written;
    for (const CPdfAnnotation& annotation : annotations_) {
        if (std::optional<CPdfDict> dictionary = annotation.resolve(pages)) {
            // This page can't be null, since resolve has just found it.
            written[annotation.page().find(pages)].push_back(file.add(std::move(*dictionary)));
        }
    }
    return written;
}

}  // namespace folioport::pdfwriter
