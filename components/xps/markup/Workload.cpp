/*
 * Adds up the elements and details of a page, and after each addition compares both sums with
 * their limits. sum() weighs the same two counters to estimate the time.
 */
#include "components/xps/markup/Workload.h"

#include <cstring>

#include "platform/object/Failure.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::xps {

void Workload::countElements(std::size_t count) {
    elements_ += count;
    check();
}

void Workload::countDetails(std::size_t count) {
    details_ += count;
    check();
}

void Workload::countMarkup(pugi::xml_node element) {
    constexpr std::size_t bytesPerDetail = 16;
    // A text of 40 bytes costs 1 + 40 / 16 = 3 details, and an empty one still costs 1.
    const auto detailsOf = [](const char* text) { return 1 + std::strlen(text) / bytesPerDetail; };
    int depth = 0;
    for (pugi::xml_node node = element; node; node = nextNode(node, element, depth)) {
        details_ += detailsOf(node.name());
        for (const pugi::xml_attribute attribute : node.attributes()) details_ += detailsOf(attribute.value());
    }
    check();
}

double Workload::sum() const {
    // 1000 elements with 10,000 details come to 3,500,000 ns, or 3.5 ms.
    constexpr double costOfElement = 3000, costOfDetail = 50;
    return costOfElement * elements_ + costOfDetail * details_;
}

void Workload::check() const {
    if (stop_.stop_requested()) throw Cancelled();
    if (elements_ > mostElements || details_ > mostDetails) throw Failure(errorFileFormat, "it has too many elements");
}

}  // namespace folioport::xps
