/*
 * Keeps the entries of the info dictionary as strings, each in the slot of its number. Dates are
 * checked and put into PDF's date form when they are set, so dictionary() can treat them like the
 * texts.
 */
#include "components/pdfwriter/document/DocumentInfo.h"

#include <chrono>
#include <cstdio>

#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

// The index is the item's number, so the dates have to stay ahead of the texts.
constexpr std::string_view infoKeys[] = {"CreationDate", "ModDate", "Author",  "Creator",
                                         "Producer",     "Title",   "Subject", "Keywords"};
constexpr std::int32_t firstTextItem = 2;
constexpr std::int32_t producerItem = 4;
constexpr std::int32_t lastInfoItem = std::size(infoKeys) - 1;

bool isTimeOfDay(std::int32_t hours, std::int32_t minutes) { return within(hours, 0, 23) && within(minutes, 0, 59); }

bool isValidDate(const PdfDate& date) {
    // The ranges come first, since chrono keeps month and day in a byte, where 257 could pass for
    // 1. The calendar then refuses days such as 31 April.
    return within(date.year, 0, 9999) && within(date.month, 1, 12) && within(date.day, 1, 31) &&
           (std::chrono::year(date.year) / date.month / date.day).ok() && isTimeOfDay(date.hour, date.minutes) &&
           within(date.seconds, 0, 59) &&
           std::u32string_view(U" +-Z").find(date.zoneSign) != std::u32string_view::npos &&
           isTimeOfDay(date.zoneHours, date.zoneMinutes);
}

std::string dateText(const PdfDate& date) {
    // The pattern's size includes the closing null, and the checked ranges keep each number within
    // its digits.
    char text[sizeof "D:YYYYMMDDHHmmSS+HH'mm'"];
    const int length = std::snprintf(text, sizeof text, "D:%04d%02d%02d%02d%02d%02d", date.year, date.month, date.day,
                                     date.hour, date.minutes, date.seconds);
    // 5 March 2024, 14:07:09 at +01:30 becomes D:20240305140709+01'30'; with an unknown zone the
    // text ends after the seconds.
    if (date.zoneSign != ' ') {
        std::snprintf(text + length, sizeof text - length, "%c%02d'%02d'", date.zoneSign, date.zoneHours,
                      date.zoneMinutes);
    }
    return text;
}

}  // namespace

DocumentInfo::DocumentInfo() { items_[producerItem] = "Folioport"; }

void DocumentInfo::SetInfoItem(std::int32_t item, std::string text) {
    require(within(item, firstTextItem, lastInfoItem), CPdfError::invalidParameter);
    items_[item] = std::move(text);
}

void DocumentInfo::SetInfoDateItem(std::int32_t item, const PdfDate& date) {
    require(within(item, 0, firstTextItem - 1), CPdfError::invalidParameter);
    require(isValidDate(date), CPdfError::invalidDateTime);
    items_[item] = dateText(date);
}

const std::optional<std::string>& DocumentInfo::GetInfoItem(std::int32_t item) const {
    require(within(item, 0, lastInfoItem), CPdfError::invalidParameter);
    return items_[item];
}

CPdfDict DocumentInfo::dictionary() const {
    CPdfDict dictionary;
    for (std::size_t item = 0; item < items_.size(); ++item) {
        // An item set to an empty text is still written; one that was never set is left out.
        if (items_[item]) dictionary.Add(infoKeys[item], textString(*items_[item]));
    }
    return dictionary;
}

}  // namespace folioport::pdfwriter
