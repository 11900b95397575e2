/*
 * Answers which formats can be opened, which can be produced and which pairs go together. Two
 * constant tables hold the facts, and the lookups search them from the front. The rules about
 * pairs combine the flags in the target's row with the class of the source.
 */
#include "app/conversion/formats.h"

#include <QStringList>
#include <algorithm>

namespace folioport::window {

using namespace fileType;

namespace {

//              format  presentations scans  PDF    settings
constexpr TargetFormat targets[] = {
    {formatOf(pdf), true, true, false, true},    {formatOf(docx), false, true, false, false},
    {formatOf(rtf), false, true, false, false},  {formatOf(txt), false, false, false, true},
    {formatOf(html), false, true, false, false}, {formatOf(mht), false, true, false, false},
    {formatOf(doc), false, true, false, false},  {formatOf(odt), false, true, false, false},
    {formatOf(jpeg), true, false, true, true},   {formatOf(png), true, false, true, false},
    {formatOf(tiff), true, false, true, true},   {formatOf(gif), true, false, true, false},
};

// The two tables overlap only in part: odp, ppt and pptx can be opened but are no targets, while
// jpeg, png and gif are targets that can't be opened.
constexpr SourceFormat sources[] = {
    {formatOf(pdf), "PDF %1", "cFile"},
    {formatOf(doc), "MS Word 97-2003 %1", "cDocument"},
    {formatOf(docx), "MS Word 2007 %1", "cDocument"},
    {formatOf(odt), "OpenOffice %1", "cDocument"},
    {formatOf(odp), "OpenOffice %1", "cPresentation"},
    {formatOf(rtf), "RTF %1", "cDocument"},
    {formatOf(txt), "TXT %1", "cFile"},
    {formatOf(html), "HTML %1", "cDocument"},
    {formatOf(mht), "MHT %1", "cDocument"},
    {formatOf(ppt), "MS PowerPoint %1", "cPresentation"},
    {formatOf(pptx), "MS PowerPoint 2007 %1", "cPresentation"},
    {formatOf(tiff), "TIFF %1", "cFile"},
};

}  // namespace

QString SourceFormat::patterns() const {
    QStringList patterns;
    for (const std::string_view extension : extensions)
        if (!extension.empty()) patterns += "*." + QString::fromUtf8(extension);
    if (type == ppt) patterns += "*.pps";  // presentations that begin by themselves
    if (type == pptx) patterns += "*.ppsx";
    return patterns.join(' ');
}

std::span<const TargetFormat> targetFormats() { return targets; }
std::span<const SourceFormat> sourceFormats() { return sources; }

const TargetFormat* findTarget(OfficeFileType type) {
    const auto found = std::ranges::find(targets, type, &TargetFormat::type);
    return found == std::end(targets) ? nullptr : found;
}

bool canBeOpened(OfficeFileType type) {
    return std::ranges::find(sources, type, &SourceFormat::type) != std::end(sources);
}

// Texts pass whatever the row's flags say, even to their own format, and a target without a row
// accepts nothing. A tiff goes to docx because takesScans is set there.
bool acceptsSource(OfficeFileType target, OfficeFileType source) {
    const TargetFormat* format = findTarget(target);
    return format && (isText(source) || (format->takesPresentations && isPresentation(source)) ||
                      (format->takesScans && source == tiff) || (format->takesPdf && source == pdf));
}

// From tiff to txt the answer is false although txt takes no scans, and it is false too when both
// formats are the same.
bool isForCommand(OfficeFileType target, OfficeFileType source) {
    return source != target && (source == pdf || (source == tiff && target != txt)) && !acceptsSource(target, source);
}

bool canHavePicturesExtracted(OfficeFileType source) {
    return (isText(source) && source != txt && source != mht) || source == odp || source == pdf;
}

// The answers fit the table: the jpeg row takes PDF, and the pdf row takes presentations and
// scans. A txt source gives unknown.
OfficeFileType availableTarget(OfficeFileType source) {
    if (source == pdf) return jpeg;
    const bool becomesPdf =
        source == docx || source == doc || source == rtf || isPresentation(source) || source == tiff;
    return becomesPdf ? pdf : unknown;
}

}  // namespace folioport::window
