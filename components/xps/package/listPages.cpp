/*
 * Goes from the sequence to its documents and on to their page references, makes a Page of each
 * reference, and measures the pages once all are listed. A missing document or an empty list ends
 * in a Failure, while a page that can't be found or measured stays in the list with a borrowed
 * size. All pages share one Anchors object, filled in the order of the documents. `checkpoint` is
 * called for each page in both passes, and what it throws ends the listing.
 */
#include "components/xps/package/listPages.h"

#include <map>
#include <set>

#include "components/xps/markup/units.h"
#include "components/xps/markup/values.h"
#include "platform/object/Failure.h"

namespace folioport::xps {
namespace {

constexpr PageSize letterPage{215.9, 279.4};

std::optional<PageSize> sizeOf(pugi::xml_node fixedPage) {
    const PageSize size{numberOf(fixedPage, "Width") * millimetresPerUnit,
                        numberOf(fixedPage, "Height") * millimetresPerUnit};
    // 816 by 1056 units are 8.5 by 11 inches, or 215.9 by 279.4 mm. A missing or unreadable length
    // is 0 and so gives no size.
    return size.width > 0 && size.height > 0 ? std::optional(size) : std::nullopt;
}

std::optional<PageSize> measurePage(const Package& package, const std::string& part) try {
    // The size stands in the root's tag, so the start of the file mostly saves parsing a whole
    // page.
    constexpr std::size_t enoughForTheRoot = 2048;
    const std::string start = package.start(part, enoughForTheRoot);
    // The parser keeps all that it has read before the text breaks off; with a child, the root's tag is complete.
    pugi::xml_document beginning;
    beginning.load_buffer(start.data(), start.size());
    const pugi::xml_node root = beginning.document_element();
    // No child means that the tag may have been cut off, or that the page is empty; then the whole
    // part is parsed.
    return root.first_child() ? sizeOf(root) : sizeOf(package.markup(part)->root());
} catch (const Failure&) {
    return std::nullopt;
}

/// Each once, however often the sequence names it.
std::vector<std::string> listDocuments(const Package& package) {
    const auto sequence = package.sequence();
    if (!sequence) throw Failure(errorFileFormat, "the package has no sequence of documents");
    std::vector<std::string> documents;
    std::set<std::string> seen;
    const auto markup = package.markup(*sequence);
    for (const pugi::xml_node reference : markup->root().children("DocumentReference")) {
        const std::string address = reference.attribute("Source").value();
        const auto document = package.find(*sequence, address);
        if (!document) throw Failure(errorFileFormat, "the package lacks its document " + address);
        if (seen.insert(*document).second) documents.push_back(*document);
    }
    return documents;
}

void measurePages(std::vector<Page>& pages, const Package& package, const std::function<void()>& checkpoint) {
    std::map<std::string, std::optional<PageSize>> sizes;  // by part
    // Carries over from page to page: after an A4 page, one without a size is A4 too. Letter
    // serves only until a first size is found.
    PageSize size = letterPage;
    for (Page& page : pages) {
        checkpoint();
        if (page.part) {
            // A failed measurement is stored as well, so a damaged part that several pages use is
            // read once.
            if (!sizes.contains(*page.part)) sizes[*page.part] = measurePage(package, *page.part);
            size = sizes[*page.part].value_or(size);
        }
        page.size = size;
    }
}

}  // namespace

std::vector<Page> listPages(const Package& package, const std::function<void()>& checkpoint) {
    std::vector<Page> pages;
    const auto anchors = std::make_shared<Anchors>();
    for (const std::string& document : listDocuments(package)) {
        const auto markup = package.markup(document);
        for (const pugi::xml_node content : markup->root().children("PageContent")) {
            checkpoint();
            const auto part = package.find(document, valueOf(content, "Source"));
            // A reference without a part still becomes a page, so the pages after it keep their
            // places.
            pages.push_back({part, document, anchors});
            if (!part) continue;
            // If the element for link targets is absent, child() gives an empty node and the loop
            // doesn't run.
            for (const pugi::xml_node target : content.child("PageContent.LinkTargets").children("LinkTarget"))
                anchors->add(document, *part, target.attribute("Name").value());
        }
    }
    if (pages.empty()) throw Failure(errorFileFormat, "the document has no pages");
    measurePages(pages, package, checkpoint);
    return pages;
}

}  // namespace folioport::xps
