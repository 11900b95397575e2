#pragma once

#include <cstdint>
#include <string>

#include "platform/text/NumberFormat.h"

namespace folioport {

/// A number from 1 on in words: "Twenty-One", "สิบเอ็ด". Empty for a format without words, and for a number beyond those
/// that are known: 9,999 in English, else 99.
std::string numberInWords(std::int64_t number, NumberFormat format);

}  // namespace folioport
