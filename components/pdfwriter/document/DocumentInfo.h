#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "components/pdfwriter/file/CPdfObject.h"

namespace folioport::pdfwriter {

/// A moment as a clock and a calendar show it.
struct PdfDate {
    std::int32_t year, month, day, hour, minutes, seconds;
    std::int32_t zoneSign;  // '+', '-', 'Z', or ' ' when the zone is unknown
    std::int32_t zoneHours, zoneMinutes;
};

/// What a document tells about itself. Items are numbered as IPDFWriter tells: two dates, then six texts.
class DocumentInfo {
public:
    DocumentInfo();

    void SetInfoItem(std::int32_t item, std::string text);
    void SetInfoDateItem(std::int32_t item, const PdfDate& date);
    const std::optional<std::string>& GetInfoItem(std::int32_t item) const;

    CPdfDict dictionary() const;

private:
    std::array<std::optional<std::string>, 8> items_;
};

}  // namespace folioport::pdfwriter
