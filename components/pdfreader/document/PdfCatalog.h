#pragma once

#include <deque>
#include <map>
#include <unordered_map>
#include <unordered_set>

#include "components/pdfreader/annotations/forms/FieldMap.h"
#include "components/pdfreader/annotations/links/PdfOutline.h"
#include "components/pdfreader/document/PdfPage.h"
#include "platform/object/Lazy.h"

namespace folioport::pdfreader {

/// The root of a document: its pages, and the entries that hold for all of them. Any thread may use it.
class PdfCatalog {
public:
    /// Reads the page tree, and nothing else. The table must outlive it.
    explicit PdfCatalog(const XrefTable& xref);
    PdfCatalog(const PdfCatalog&) = delete;
    PdfCatalog& operator=(const PdfCatalog&) = delete;

    bool isOk() const { return !pages_.empty(); }
    int pageCount() const { return static_cast<int>(pages_.size()); }
    /// From 1 on; null for another number.
    const PdfPage* page(int number) const {
        return number >= 1 && number <= pageCount() ? &pages_[number - 1] : nullptr;
    }
    /// 0 for an object that is no page.
    int pageNumberOf(PdfRef ref) const;

    const PdfObject& catalogDict() const { return root_; }
    const PdfObject& outlines() const { return root_.dictGet("Outlines"); }
    const PdfObject& acroForm() const { return root_.dictGet("AcroForm"); }
    const PdfObject& structTreeRoot() const { return root_.dictGet("StructTreeRoot"); }
    /// Empty without one.
    std::string_view baseURI() const { return root_.dictGet("URI").dictGet("Base").asString(); }
    std::optional<std::string> loadMetadata() const;
    /// The array of the destination whose name has these bytes, or null.
    const PdfObject& destinationArray(std::string_view name) const;
    std::optional<LinkDestination> namedDestination(std::string_view name) const {
        return LinkDestination::fromArray(destinationArray(name));
    }
    /// These two are read at their first use.
    const PdfOutline& outline() const {
        return outline_.get([&] { return std::make_unique<PdfOutline>(outlines()); });
    }
    const FieldMap& fields() const {
        return fields_.get([&] { return std::make_unique<FieldMap>(acroForm()); });
    }

private:
    using Names = std::map<std::string_view, const PdfObject*>;
    using Visited = std::unordered_set<const void*>;

    class TreeWalk;

    void walkPageTree(const PdfObject& node, const PageAttributes* parent, int depth, TreeWalk& walk);
    static void readNameTree(const PdfObject& node, int depth, Visited& visited, Names& names);

    const XrefTable& xref_;
    const PdfObject& root_;
    std::deque<PageAttributes> innerNodes_;
    std::deque<PdfPage> pages_;
    Lazy<std::unordered_map<const void*, int>> pageNumbers_;  // by the identity of the dictionary
    Lazy<Names> destinations_;
    Lazy<PdfOutline> outline_;
    Lazy<FieldMap> fields_;
};

}  // namespace folioport::pdfreader
