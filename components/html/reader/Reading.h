#pragma once

#include <functional>

#include "components/html/css/Cascade.h"
#include "components/html/reader/content/Pictures.h"
#include "components/html/reader/flow/Links.h"
#include "components/html/reader/flow/Lists.h"
#include "components/html/reader/formats/ParagraphStyles.h"

namespace folioport::html {

/// What all stories of one document share while its pages are read.
struct Reading {
    Reading(document::RtfDocument& document, const std::filesystem::path& pivotFolder, Extent textArea);

    /// Null for an element that gives nothing, as a script or a hidden one.
    const ComputedStyle* styleIfSeen(pugi::xml_node element, const ComputedStyle& parent);
    /// Null for a picture that is missing, out of the page's reach, or of a kind that we can't read.
    const PictureFile* pictureAt(std::string_view address);

    const Extent textArea;
    Cascade cascade;
    Formats formats;
    ParagraphStyles styles;
    Lists lists;
    Links links;
    Pictures pictures;
    int spareCells = 100'000;          // see TableGrid
    std::function<void()> checkpoint;  // may throw to stop the work

    // Of the current page.
    const PageResources* resources = nullptr;
    std::function<void()> countElement;  // for the progress
};

}  // namespace folioport::html
