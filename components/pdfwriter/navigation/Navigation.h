#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>

#include "components/pdfwriter/navigation/CPdfAnnotation.h"
#include "components/pdfwriter/navigation/CPdfOutline.h"

namespace folioport::pdfwriter {

/// The destinations, annotations, anchors and outline of a document. Each stays at its address as long as the document.
class Navigation {
public:
    using AnnotationsByPage = std::unordered_map<const CPdfPage*, CPdfArray>;

    CPdfDestination& CreateNewDestination(PageAddress page) { return destinations_.emplace_back(page); }
    CPdfAnnotation& add(CPdfAnnotation annotation) { return annotations_.emplace_back(std::move(annotation)); }
    OutlineTree& outline() { return outline_; }

    /// A link without a border to a URL, or to "#" and the name of an anchor on any page. When that never comes, the
    /// link is dropped.
    CPdfAnnotation& addLink(const CPdfPage& page, const PdfBox& area, std::string_view target);
    /// The first of a name counts.
    void addAnchor(const CPdfPage& page, const std::string& name, Point place);

    AnnotationsByPage writeAnnotations(FileWriter& file, const PageTree& pages) const;

private:
    struct Anchor {
        CPdfDestination destination;
        bool placed = false;
    };

    std::deque<CPdfDestination> destinations_;
    std::deque<CPdfAnnotation> annotations_;
    std::unordered_map<std::string, Anchor> anchors_;
    OutlineTree outline_;
};

}  // namespace folioport::pdfwriter
