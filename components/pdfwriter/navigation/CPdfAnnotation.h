#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "components/pdfwriter/navigation/CPdfDestination.h"
#include "graphics/drawing/DrawingState.h"

namespace folioport::pdfwriter {

/// A note or a link on a page.
class CPdfAnnotation {
public:
    static CPdfAnnotation CreateTextAnnot(PageAddress page, const PdfBox& area, std::string_view text);
    /// The destination counts as it is at the save.
    static CPdfAnnotation CreateLinkAnnot(PageAddress page, const PdfBox& area, const CPdfDestination& destination);
    /// Bytes outside ASCII are percent-encoded.
    static CPdfAnnotation CreateUriLinkAnnot(PageAddress page, const PdfBox& area, std::string_view url);

    /// A dash has no phase here, so none is taken.
    void SetArbBorderStyle(std::int32_t style, double width, std::uint16_t dashOn, std::uint16_t dashOff);
    void SetLinkBorderStyle(double width, std::uint16_t dashOn, std::uint16_t dashOff);
    /// Of the border.
    void SetColor(graphics::Rgba color);
    void SetPrinted();
    void SetLinkHighlightMode(std::int32_t mode);
    void SetTextIcon(std::int32_t icon);
    void SetTextOpened(bool opened);

    const PageAddress& page() const { return page_; }
    /// As the file has it; nothing when its page or that of its destination doesn't exist.
    std::optional<CPdfDict> resolve(const PageTree& pages) const;

private:
    enum class Subtype { text, link };

    CPdfAnnotation(Subtype subtype, PageAddress page, const PdfBox& area);
    void requireSubtype(Subtype subtype) const { require(subtype_ == subtype, CPdfError::invalidAnnotation); }

    Subtype subtype_;
    PageAddress page_;
    PdfBox area_;
    const CPdfDestination* destination_ = nullptr;
    CPdfDict entries_;
};

}  // namespace folioport::pdfwriter
