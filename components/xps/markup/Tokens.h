#pragma once

#include <optional>
#include <string_view>

#include "components/xps/markup/units.h"

namespace folioport::xps {

/// Reads numbers and letters from a text in which blanks and commas separate them. A call that answers nothing takes
/// nothing.
class Tokens {
public:
    explicit Tokens(std::string_view text) : rest_(text) {}

    std::optional<double> number();
    std::optional<Point> point();
    std::optional<char> letter();

private:
    void skipSeparators();

    std::string_view rest_;
};

}  // namespace folioport::xps
