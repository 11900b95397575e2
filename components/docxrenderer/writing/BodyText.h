#pragma once

#include <map>

#include "components/docxrenderer/structure/Paragraph.h"
#include "document/model/RtfDocument.h"

namespace folioport::docxrenderer {

/// Knows what ordinary text looks like in the pages so far, and so what a heading is. It makes the document's defaults
/// and styles.
class BodyText {
public:
    explicit BodyText(document::RtfDocument& document);

    /// The most common font of the first page with text becomes the default.
    void learn(const DrawnPage& page);
    /// Gives the paragraph a heading's style, if it is one.
    void markHeading(const Paragraph& paragraph, document::RtfParagraphProperty& property);
    /// A style of tiny letters, so that a line with a picture is as high as the picture.
    void markFigure(document::RtfParagraph& paragraph);

private:
    document::RtfDocument& document_;
    std::map<double, std::size_t> glyphsBySize_;
    double size_ = 0;
};

}  // namespace folioport::docxrenderer
