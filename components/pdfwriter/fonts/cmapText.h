#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "components/pdfwriter/file/CPdfObject.h"

namespace folioport::pdfwriter {

/// Names a collection of characters, in which each has its CID.
struct CidSystemInfo {
    std::string registry;
    std::string ordering;
    int supplement = 0;

    /// The CIDs mean nothing outside of their font.
    static CidSystemInfo identity() { return {"Adobe", "Identity", 0}; }

    bool isComplete() const { return !registry.empty() && !ordering.empty(); }
    CPdfDict dictionary() const {
        return {{"Registry", String{registry}}, {"Ordering", String{ordering}}, {"Supplement", supplement}};
    }
};

/// Of the stream that has a CMap's text.
CPdfDict cmapDictionary(const std::string& name, const CidSystemInfo& systemInfo, int writingMode = 0);

/// A CMap from the codes 1 to `lastCode` to their texts.
std::string toUnicodeCMapText(int bytesPerCode, std::uint16_t lastCode,
                              const std::function<std::u16string(std::uint16_t)>& textOf);

/// A CMap from two-byte codes to CIDs of the identity collection; `cids` has that of each code, from 0 on.
std::string cidCMapText(std::string_view name, std::span<const std::uint16_t> cids);

}  // namespace folioport::pdfwriter
