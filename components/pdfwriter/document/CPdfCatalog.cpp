/*
 * Gathers what a document tells its viewer: page layout and mode, window preferences, page labels
 * and the destination to open at. The first three are kept as finished entries as soon as they are
 * set. Labels and the open action are held apart until dictionary() joins them to a copy of those
 * entries, since the action needs the page tree to be resolved.
 */
#include "components/pdfwriter/document/CPdfCatalog.h"

#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::string_view pageLayoutNames[] = {"SinglePage", "OneColumn", "TwoColumnLeft", "TwoColumnRight"};
constexpr std::string_view pageModeNames[] = {"UseNone", "UseOutlines", "UseThumbs", "FullScreen"};
/// By the number of their bit.
constexpr std::string_view preferenceNames[] = {"HideToolbar", "HideMenubar", "HideWindowUI", "FitWindow",
                                                "CenterWindow"};
/// Decimal, Roman in capitals and in small letters, capitals, small letters.
constexpr std::string_view numberStyleNames[] = {"D", "R", "r", "A", "a"};

// Takes the labels by value, so it can add one and move the others out while the catalog keeps its
// own for another call.
CPdfDict pageLabels(std::map<std::int32_t, CPdfDict> labels) {
    // The format demands a label for the first page.
    labels.try_emplace(0, CPdfDict{{"S", Name{"D"}}});
    CPdfArray numbers;
    // The map runs in ascending order of page index, which a number tree requires. A single label
    // for page 4 gives 0, the decimal label, 4 and that label.
    for (auto& [pageIndex, label] : labels) {
        numbers.push_back(pageIndex);
        numbers.push_back(std::move(label));
    }
    return {{"Nums", std::move(numbers)}};
}

}  // namespace

void CPdfCatalog::SetPDFPageLayout(std::int32_t layout) {
    settings_.Add("PageLayout", chosenName(pageLayoutNames, layout, CPdfError::pageLayoutOutOfRange));
    // Reached only if the name was found, so a refused number keeps the earlier layout.
    pageLayout_ = layout;
}

// Until a layout is set, the answer is 4, one past the last valid number.
std::int32_t CPdfCatalog::GetPDFPageLayout() const { return pageLayout_.value_or(std::size(pageLayoutNames)); }

void CPdfCatalog::SetPDFPageMode(std::int32_t mode) {
    settings_.Add("PageMode", chosenName(pageModeNames, mode, CPdfError::pageModeOutOfRange));
    pageMode_ = mode;
}

void CPdfCatalog::SetPDFViewerPreference(std::int32_t flags) {
    // Keeps the five lowest bits: 37 becomes 5, which stands for HideToolbar and HideWindowUI.
    preferences_ = flags & ((1 << std::size(preferenceNames)) - 1);
    // Clearing the flags also takes away an entry written earlier.
    if (preferences_ == 0) return settings_.Remove("ViewerPreferences");
    CPdfDict preferences;
    for (std::size_t bit = 0; bit < std::size(preferenceNames); ++bit) {
        if (flags >> bit & 1) preferences.Add(preferenceNames[bit], true);
    }
    settings_.Add("ViewerPreferences", std::move(preferences));
}

void CPdfCatalog::AddLabel(std::int32_t pageIndex, std::int32_t style, std::int32_t firstNumber,
                           std::string_view prefix) {
    CPdfDict label{{"S", chosenName(numberStyleNames, style, CPdfError::numberStyleOutOfRange)}};
    require(pageIndex >= 0 && firstNumber >= 0, CPdfError::invalidParameter);
    if (!prefix.empty()) label.Add("P", textString(prefix));
    // Left out for 0, and a viewer then counts from 1, the default in PDF.
    if (firstNumber != 0) label.Add("St", firstNumber);
    // Replaces an earlier label of the same page, and only once the new one is complete.
    labels_[pageIndex] = std::move(label);
}

CPdfDict CPdfCatalog::dictionary(const PageTree& pages) const {
    CPdfDict dictionary = settings_;
    if (openAction_) {
        // An action that resolves to no destination is left out, and the document is still
        // written.
        if (auto destination = openAction_->resolve(pages)) dictionary.Add("OpenAction", std::move(*destination));
    }
    if (!labels_.empty()) dictionary.Add("PageLabels", pageLabels(labels_));
    return dictionary;
}

}  // namespace folioport::pdfwriter
