#pragma once

#include <cstddef>
#include <map>
#include <stop_token>

#include "components/xps/markup/Color.h"
#include "components/xps/package/listPages.h"
#include "platform/object/Failure.h"

namespace folioport::xps {

/// What all elements share while one page is drawn.
class PageWork {
public:
    static constexpr std::size_t mostElements = 10'000'000;
    static constexpr std::size_t detailsPerElement = 32;

    PageWork(const Page& page, Package& package, std::stop_token stop)
        : page(page), package(package), stop_(std::move(stop)) {}

    /// Throws Cancelled after a stop request, and Failure when the page has too many.
    void countElement() {
        if (stop_.stop_requested()) throw Cancelled();
        countDetails(detailsPerElement);
    }
    /// Points, glyphs and stops count too, or a long resource could be used without end.
    void countDetails(std::size_t count) {
        details_ += count;
        if (details_ > mostElements * detailsPerElement) throw Failure(errorFileFormat, "it has too many elements");
    }

    const Page& page;
    Package& package;
    std::map<pugi::xml_node, Color> meanColors;  // of tile brushes

private:
    std::stop_token stop_;
    std::size_t details_ = 0;
};

}  // namespace folioport::xps
