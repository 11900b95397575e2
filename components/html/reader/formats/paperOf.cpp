#include "components/html/reader/formats/paperOf.h"

#include <algorithm>

#include "components/html/reader/formats/units.h"
#include "document/model/properties/bookSection.h"

namespace folioport::html {

using namespace document;

namespace {

// Twips: five millimetres, which a printer needs, and the paper that a word processor takes.
constexpr int thinnestMargin = 283;
constexpr int smallestPaper = 2000, largestPaper = 31'680;

void setSize(RtfSectionProperty& paper, const ComputedStyle& page, bool isTurned) {
    const auto& [width, height, isUsualTurned] = page.paperSize;
    const bool isGiven = width > 0 && height > 0;
    if (isGiven) {
        paper.PageWidth = std::clamp(toTwips(width), smallestPaper, largestPaper);
        paper.PageHeight = std::clamp(toTwips(height), smallestPaper, largestPaper);
    }
    const bool isWanted = isGiven ? page.isPaperWide : page.isPaperWide || isUsualTurned || isTurned;
    if (isWanted && *paper.PageWidth < *paper.PageHeight) std::swap(paper.PageWidth, paper.PageHeight);
    if (*paper.PageWidth > *paper.PageHeight) paper.Landscape = 1;
}

/// Pages without a margin leave it to their body, whose own is meant for a window too.
void setMargin(Number& margin, const Length& given, std::int64_t usualExtent, std::int64_t extent) {
    const int twips = toTwips(given, static_cast<int>(extent));
    margin = twips >= thinnestMargin ? twips : *margin * std::min(extent, usualExtent) / usualExtent;
    margin = std::min(*margin, extent / 3);
}

}  // namespace

RtfSectionProperty paperOf(const ComputedStyle& page, bool isTurned) {
    RtfSectionProperty usual = bookSection();
    if (isTurned) usual.MarginLeft = usual.MarginRight;  // it is for a wide table
    RtfSectionProperty paper = usual;
    setSize(paper, page, isTurned);
    setMargin(paper.MarginLeft, page.margin[leftSide], *usual.PageWidth, *paper.PageWidth);
    setMargin(paper.MarginRight, page.margin[rightSide], *usual.PageWidth, *paper.PageWidth);
    setMargin(paper.MarginTop, page.margin[topSide], *usual.PageHeight, *paper.PageHeight);
    setMargin(paper.MarginBottom, page.margin[bottomSide], *usual.PageHeight, *paper.PageHeight);
    return paper;
}

}  // namespace folioport::html
