#include "app/conversion/formats.h"

#include <algorithm>

namespace folioport::window {

using namespace fileType;

namespace {

//   format      label   extension presentations scans  PDF    settings
constexpr TargetFormat targets[] = {
    {pdf, "PDF", ".pdf", true, true, false, true},      {docx, "DOCX", ".docx", false, true, false, false},
    {rtf, "RTF", ".rtf", false, true, false, false},    {txt, "TXT", ".txt", false, false, false, true},
    {html, "HTML", ".html", false, true, false, false}, {mht, "MHT", ".mht", false, true, false, false},
    {doc, "DOC", ".doc", false, true, false, false},    {odt, "ODT", ".odt", false, true, false, false},
    {jpeg, "JPEG", ".jpg", true, false, true, true},    {png, "PNG", ".png", true, false, true, false},
    {tiff, "TIFF", ".tiff", true, false, true, true},   {gif, "GIF", ".gif", true, false, true, false},
};

constexpr SourceFormat sources[] = {
    {pdf, "PDF %1", "cFile", "*.pdf"},
    {doc, "MS Word 97-2003 %1", "cDocument", "*.doc"},
    {docx, "MS Word 2007 %1", "cDocument", "*.docx"},
    {odt, "OpenOffice %1", "cDocument", "*.odt"},
    {odp, "OpenOffice %1", "cPresentation", "*.odp"},
    {rtf, "RTF %1", "cDocument", "*.rtf"},
    {txt, "TXT %1", "cFile", "*.txt"},
    {html, "HTML %1", "cDocument", "*.html *.htm"},
    {mht, "MHT %1", "cDocument", "*.mht *.mhtml"},
    {ppt, "MS PowerPoint %1", "cPresentation", "*.ppt *.pps"},
    {pptx, "MS PowerPoint 2007 %1", "cPresentation", "*.pptx *.ppsx"},
    {tiff, "TIFF %1", "cFile", "*.tif *.tiff"},
};

bool isPlainText(OfficeFileType type) { return type >= docx && type <= mht; }

}  // namespace

std::span<const TargetFormat> targetFormats() { return targets; }
std::span<const SourceFormat> sourceFormats() { return sources; }

const TargetFormat* findTarget(OfficeFileType type) {
    const auto found = std::ranges::find(targets, type, &TargetFormat::type);
    return found == std::end(targets) ? nullptr : found;
}

bool canBeOpened(OfficeFileType type) {
    return std::ranges::find(sources, type, &SourceFormat::type) != std::end(sources);
}

bool acceptsSource(OfficeFileType target, OfficeFileType source) {
    const TargetFormat* format = findTarget(target);
    return format && (isPlainText(source) || (format->takesPresentations && isPresentation(source)) ||
                      (format->takesScans && source == tiff) || (format->takesPdf && source == pdf));
}

bool isForCommand(OfficeFileType target, OfficeFileType source) {
    return source != target && (source == pdf || (source == tiff && target != txt)) && !acceptsSource(target, source);
}

bool canHavePicturesExtracted(OfficeFileType source) {
    return (isPlainText(source) && source != txt && source != mht) || source == odp || source == pdf;
}

OfficeFileType availableTarget(OfficeFileType source) {
    if (source == pdf) return jpeg;
    const bool becomesPdf =
        source == docx || source == doc || source == rtf || isPresentation(source) || source == tiff;
    return becomesPdf ? pdf : unknown;
}

}  // namespace folioport::window
