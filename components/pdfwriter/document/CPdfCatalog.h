#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string_view>

#include "components/pdfwriter/navigation/CPdfDestination.h"

namespace folioport::pdfwriter {

/// How a viewer presents the document. Settings are numbered as IPDFWriter tells.
class CPdfCatalog {
public:
    void SetPDFPageLayout(std::int32_t layout);
    /// 4 when none was set.
    std::int32_t GetPDFPageLayout() const;
    void SetPDFPageMode(std::int32_t mode);
    std::int32_t GetPDFPageMode() const { return pageMode_; }
    void SetPDFViewerPreference(std::int32_t flags);
    std::int32_t GetPDFViewerPreference() const { return preferences_; }
    /// Null for none.
    void SetPDFOpenAction(const CPdfDestination* destination) { openAction_ = destination; }
    /// The labels of the pages from `pageIndex` on.
    void AddLabel(std::int32_t pageIndex, std::int32_t style, std::int32_t firstNumber, std::string_view prefix);

    /// The catalog, as yet without "Pages" and "Outlines".
    CPdfDict dictionary(const PageTree& pages) const;

private:
    CPdfDict settings_{{"Type", Name{"Catalog"}}};
    std::optional<std::int32_t> pageLayout_;
    std::int32_t pageMode_ = 0;
    std::int32_t preferences_ = 0;
    const CPdfDestination* openAction_ = nullptr;
    std::map<std::int32_t, CPdfDict> labels_;  // by the index of their first page
};

}  // namespace folioport::pdfwriter
