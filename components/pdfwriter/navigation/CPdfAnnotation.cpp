/*
 * Collects the entries of a note or a link while the document is made, and turns them into a PDF
 * dictionary at the save. The setters write straight into the stored entries, and those meant for
 * one kind of annotation refuse the other. The rectangle and the destination wait for resolve,
 * because they depend on pages that may not exist before. An annotation whose page or destination
 * can't be found then yields nothing, so the caller can leave it out.
 */
#include "components/pdfwriter/navigation/CPdfAnnotation.h"

#include <algorithm>

#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

/// Solid, dashed, beveled, inset, underline.
constexpr std::string_view borderStyleNames[] = {"S", "D", "B", "I", "U"};
constexpr std::int32_t dashedBorder = 1;
constexpr std::string_view iconNames[] = {"Comment", "Key", "Note", "Help", "NewParagraph", "Paragraph", "Insert"};

// Mode 1 has no name here: like unknown numbers, it takes the default branch.
enum HighlightMode { noHighlight = 0, outlineHighlight = 2, pushHighlight = 3 };

std::string percentEncoded(std::string_view url) {
    std::string encoded;
    // The byte must be unsigned: as a signed char, one from 0x80 up would be negative and pass for
    // ASCII. A percent sign is ASCII and stays, so a URL that is already encoded isn't encoded
    // twice.
    for (const unsigned char byte : url) {
        if (byte < 0x80) {
            encoded += byte;
        } else {
            encoded += '%';
            appendHexByte(encoded, byte);
        }
    }
    return encoded;
}

}  // namespace

CPdfAnnotation::CPdfAnnotation(Subtype subtype, PageAddress page, const PdfBox& area)
    : subtype_(subtype), page_(page), area_(area) {
    // Checked here, so that a bad edge fails at the call that gave it and not at the save.
    for (const double edge : {area.left, area.bottom, area.right, area.top}) requireWritable(edge);
}

CPdfAnnotation CPdfAnnotation::CreateTextAnnot(PageAddress page, const PdfBox& area, std::string_view text) {
    CPdfAnnotation note(Subtype::text, page, area);
    note.entries_.Add("Contents", textString(text));
    return note;
}

CPdfAnnotation CPdfAnnotation::CreateLinkAnnot(PageAddress page, const PdfBox& area,
                                               const CPdfDestination& destination) {
    CPdfAnnotation link(Subtype::link, page, area);
    // Only the address is kept, so the destination must stay in place until the annotation is
    // resolved.
    link.destination_ = &destination;
    return link;
}

CPdfAnnotation CPdfAnnotation::CreateUriLinkAnnot(PageAddress page, const PdfBox& area, std::string_view url) {
    require(!url.empty(), CPdfError::invalidUrl);
    CPdfAnnotation link(Subtype::link, page, area);
    link.entries_.Add("A",
                      CPdfDict{{"Type", Name{"Action"}}, {"S", Name{"URI"}}, {"URI", String{percentEncoded(url)}}});
    return link;
}

void CPdfAnnotation::SetArbBorderStyle(std::int32_t style, double width, std::uint16_t dashOn, std::uint16_t dashOff) {
    CPdfDict border{{"S", chosenName(borderStyleNames, style, CPdfError::invalidBorderStyle)}};
    if (style == dashedBorder) {
        border.Add("Type", Name{"Border"});
        border.Add("D", CPdfArray{dashOn, dashOff});
    }
    // A width of 1 is PDF's default and needs no entry.
    if (width != 1) border.Add("W", width);
    entries_.Add("BS", std::move(border));
}

void CPdfAnnotation::SetLinkBorderStyle(double width, std::uint16_t dashOn, std::uint16_t dashOff) {
    requireSubtype(Subtype::link);
    require(width >= 0, CPdfError::invalidParameter);
    CPdfArray border{0, 0, width};
    // When either length is 0 the dash is left out, and the border is a solid line.
    if (dashOn != 0 && dashOff != 0) border.push_back(CPdfArray{dashOn, dashOff});
    entries_.Add("Border", std::move(border));
}

void CPdfAnnotation::SetColor(graphics::Rgba color) {
    // PDF counts colors from 0 to 1, so 255 becomes 1. Alpha isn't written.
    entries_.Add("C", CPdfArray{color.red / 255.0, color.green / 255.0, color.blue / 255.0});
}

void CPdfAnnotation::SetPrinted() {
    // The third bit of an annotation's flags, which lets it appear on paper.
    constexpr std::int32_t printed = 4;
    entries_.Add("F", printed);
}

void CPdfAnnotation::SetLinkHighlightMode(std::int32_t mode) {
    requireSubtype(Subtype::link);
    switch (mode) {
        case noHighlight: return entries_.Add("H", Name{"N"});
        case outlineHighlight: return entries_.Add("H", Name{"O"});
        case pushHighlight: return entries_.Add("H", Name{"P"});
        // Removing the entry also takes back a mode that was set earlier.
        default: return entries_.Remove("H");  // viewers invert
    }
}

void CPdfAnnotation::SetTextIcon(std::int32_t icon) {
    requireSubtype(Subtype::text);
    entries_.Add("Name", chosenName(iconNames, icon, CPdfError::invalidIcon));
}

void CPdfAnnotation::SetTextOpened(bool opened) {
    requireSubtype(Subtype::text);
    entries_.Add("Open", opened);
}

std::optional<CPdfDict> CPdfAnnotation::resolve(const PageTree& pages) const {
    const CPdfPage* page = page_.find(pages);
    if (!page) return std::nullopt;
    // Works on a copy, so that what depends on the pages doesn't stay in the stored entries.
    CPdfDict dictionary = entries_;
    if (destination_) {
        std::optional<CPdfArray> destination = destination_->resolve(pages);
        if (!destination) return std::nullopt;
        dictionary.Add("Dest", std::move(*destination));
    }
    const double unit = page->userUnit();
    // On a page named by its index, edges count down from the top, which can swap their order. At
    // a height of 800, a bottom of 50 and a top of 100 become 750 and 700, and are sorted to 700
    // and 750.
    const auto [bottom, top] = std::minmax({page_.fromBottom(area_.bottom, *page), page_.fromBottom(area_.top, *page)});
    // The page's height comes in only now, so the constructor couldn't check this result. An
    // annotation out of range is dropped without failing the save.
    if (!isWritable(top / unit)) return std::nullopt;
    dictionary.Add("Type", Name{"Annot"});
    dictionary.Add("Subtype", Name{subtype_ == Subtype::text ? "Text" : "Link"});
    dictionary.Add("Rect", CPdfArray{area_.left / unit, bottom / unit, area_.right / unit, top / unit});
    return dictionary;
}

}  // namespace folioport::pdfwriter
