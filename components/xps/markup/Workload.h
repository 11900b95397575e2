#pragma once

#include <cstddef>
#include <pugixml.hpp>
#include <stop_token>
#include <utility>

namespace folioport::xps {

/// Counts the work for one page, which resources and tiles could multiply without end. Each count throws Failure when
/// it is too much, and Cancelled after a stop request.
class Workload {
public:
    static constexpr std::size_t mostElements = 2'000'000;
    static constexpr std::size_t mostDetails = 50'000'000;

    explicit Workload(std::stop_token stop) : stop_(std::move(stop)) {}

    void countElements(std::size_t count);
    /// Points, glyphs and stops.
    void countDetails(std::size_t count);
    /// An element that is read once more, with all that it holds; long texts are many details.
    void countMarkup(pugi::xml_node element);
    /// All so far, in nanoseconds.
    double sum() const;

private:
    void check() const;

    std::stop_token stop_;
    std::size_t elements_ = 0;
    std::size_t details_ = 0;
};

}  // namespace folioport::xps
