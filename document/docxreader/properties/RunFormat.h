#pragma once

#include <string_view>

#include "document/model/Shared.h"
#include "document/model/properties/RtfCharProperty.h"

namespace folioport::document {

/// The formatting of a run, which depends on the script of each character: fonts, and for complex scripts size, bold
/// and italic too. The records of scripts that make no difference are one.
class RunFormat {
public:
    explicit RunFormat(const Shared<RtfCharProperty>& property);

    const Shared<RtfCharProperty>& latin() const { return latin_; }

    /// Calls `piece(text, property)` for each stretch of characters that are formatted alike.
    template <class Piece>
    void split(std::string_view text, Piece&& piece) const {
        while (!text.empty()) {
            const Shared<RtfCharProperty>* property = &latin_;
            const std::size_t length = next(text, property);
            piece(text.substr(0, length), *property);
            text.remove_prefix(length);
        }
    }

private:
    std::size_t next(std::string_view text, const Shared<RtfCharProperty>*& property) const;

    Shared<RtfCharProperty> latin_;
    Shared<RtfCharProperty> eastAsian_;
    Shared<RtfCharProperty> complex_;
    bool isMixed_ = false;
    bool hasEastAsianSigns_;
};

}  // namespace folioport::document
