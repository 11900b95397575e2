#pragma once

#include <functional>
#include <map>

#include "components/html/css/Cascade.h"
#include "components/html/reader/content/AddedTexts.h"
#include "components/html/reader/content/Pictures.h"
#include "components/html/reader/flow/Links.h"
#include "components/html/reader/flow/Lists.h"
#include "components/html/reader/formats/MainText.h"
#include "components/html/reader/formats/ParagraphStyles.h"
#include "components/html/reader/tables/LetterWidths.h"

namespace folioport::html {

/// What a style was changed for.
enum StyleVariant {
    lineOfItems,
    rowOfFloats,
    columnInLine,
    cellOfFloat,
    cellOfItem,  // and the next 31, for each set of edges at which the cell lies, and for text at its end
};

/// What all stories of one document share while its pages are read.
struct Reading {
    Reading(document::RtfDocument& document, const std::filesystem::path& pivotFolder)
        : formats(document), styles(document, cascade, formats), lists(document), pictures(pivotFolder) {}

    /// The cascade's, found once: most elements are looked at or measured before they are read.
    const ComputedStyle& styleOf(pugi::xml_node element, const ComputedStyle& parent);
    /// Null for an element that gives nothing, as a script or a hidden one.
    const ComputedStyle* styleIfSeen(pugi::xml_node element, const ComputedStyle& parent);
    /// A changed copy of a style, the same for all elements that have it. `variant` begins with a StyleVariant.
    const ComputedStyle& variantOf(const ComputedStyle& style, int variant,
                                   const std::function<void(ComputedStyle&)>& change);
    /// The box of a block that stands in no table.
    Box boxInBody(pugi::xml_node block, const ComputedStyle& style, const Box& outer);
    /// Null for a picture that is missing, out of the page's reach, or of a kind that we can't read.
    const PictureFile* pictureAt(std::string_view address, const ComputedStyle& style);
    /// That of an `img`, also when it waits for a script.
    const PictureFile* pictureOf(pugi::xml_node image, const ComputedStyle& style);

    Extent textArea;            // of the paper
    bool mayTurnPaper = false;  // for a table that is too wide
    Cascade cascade;
    Formats formats;
    ParagraphStyles styles;
    Lists lists;
    AddedTexts addedTexts;
    Links links;
    Pictures pictures;
    LetterWidths letterWidths;
    Effort looks{5'000'000};   // at nodes, to find what stands side by side; then all stands one below the other
    int spareCells = 100'000;  // see TableGrid
    std::function<void()> checkpoint;  // may throw to stop the work

    std::map<std::pair<const ComputedStyle*, int>, ComputedStyle> styleVariants;

    // Of the current page.
    std::unordered_map<const void*, const ComputedStyle*> knownStyles;  // by the address of the element
    bool showsNoScript = false;                                         // as little else is seen
    bool showsWhatIsOutOfSight = false;                                 // as nothing else is seen
    const PageResources* resources = nullptr;
    MainText mainText;                                          // none in a book
    std::size_t textLength = 0;                                 // in bytes; 0 until a table asks for it
    std::size_t wideTablesLength = 0;                           // of the text in those that need turned paper
    std::function<void()> countElement;                         // for the progress
    std::function<void(const std::string& pageName)> usePaper;  // empty in a book, as the next
    std::function<void()> turnPaperForTable;                    // the next item of the body
};

}  // namespace folioport::html
