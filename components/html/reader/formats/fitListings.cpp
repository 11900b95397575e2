#include "components/html/reader/formats/fitListings.h"

#include <algorithm>
#include <unordered_set>

#include "components/html/reader/Reading.h"
#include "components/html/reader/tables/measureContent.h"

namespace folioport::html {

namespace {

bool isListing(pugi::xml_node node) { return node.name() == std::string_view("pre"); }

/// Compares the lines of listings with the room that they will have.
class ListingMeter {
public:
    ListingMeter(pugi::xml_node root, Reading& reading) : reading_(reading) {
        root.find_node([this](pugi::xml_node node) {
            if (!isListing(node)) return false;
            while (node && ways_.insert(node.internal_object()).second) node = node.parent();
            return false;
        });
    }

    /// The share of their size with which all listings inside fit.
    double scaleFor(pugi::xml_node element, const ComputedStyle& parent, const Box& outer) {
        const bool isOnWay = ways_.contains(element.internal_object());
        const ComputedStyle* style = isOnWay ? reading_.styleIfSeen(element, parent) : nullptr;
        if (!style) return 1;
        const Box box = reading_.boxInBody(element, *style, outer);
        if (isListing(element)) return scaleFor({style, lineOf(element, *style)}, 0, box);
        if (style->display == Display::table) {
            const double line = lineOf(element, *style);
            const Listing longest = longestListingIn(element);
            return scaleFor(longest, line - longest.line, box);
        }
        double scale = 1;
        for (const pugi::xml_node child : element.children()) scale = std::min(scale, scaleFor(child, *style, box));
        return scale;
    }

private:
    struct Listing {
        const ComputedStyle* style = nullptr;
        double line = 0;  // the longest, in twips
    };

    /// `beside` is the width of what stands in the same line, as the numbers of a listing's lines do in a table.
    double scaleFor(const Listing& listing, double beside, const Box& box) const {
        constexpr double reserve = 0.99;  // fonts of one kind differ by some thousandths
        if (listing.line == 0 || listing.style->whiteSpace != WhiteSpace::verbatim) return 1;
        const double scale = (reserve * box.width() - beside) / listing.line;
        const bool staysLegible = scale * reading_.formats.fontSizeOf(*listing.style) >= Formats::smallestListingSize;
        return staysLegible ? std::min(scale, 1.0) : 1;
    }

    /// Among those in a table that has been measured, so that their styles are known.
    Listing longestListingIn(pugi::xml_node element) {
        Listing longest;
        for (const pugi::xml_node child : element.children()) {
            const auto known = reading_.knownStyles.find(child.internal_object());
            if (!ways_.contains(child.internal_object()) || known == reading_.knownStyles.end()) continue;
            const ComputedStyle* style = known->second;
            const Listing inside = isListing(child) ? Listing{style, lineOf(child, *style)} : longestListingIn(child);
            if (inside.line > longest.line) longest = inside;
        }
        return longest;
    }

    double lineOf(pugi::xml_node element, const ComputedStyle& style) {
        const bool mustReadFont = isListing(element) && style.fontFamily.kind != FontKind::monospace;
        const auto precision = mustReadFont ? LetterWidths::Precision::exactly : LetterWidths::Precision::roughly;
        return measureContent(element, style, {precision, false}, reading_).line;
    }

    Reading& reading_;
    std::unordered_set<const void*> ways_;  // to the listings, and these
};

}  // namespace

void fitListings(pugi::xml_node root, Reading& reading) {
    const ComputedStyle& initial = reading.cascade.initialStyle();
    const Box paper{.style = &initial, .areaWidth = static_cast<int>(reading.textArea.width)};
    reading.formats.setListingScale(ListingMeter(root, reading).scaleFor(root, initial, paper));
}

}  // namespace folioport::html
