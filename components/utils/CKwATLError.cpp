#include "components/utils/CKwATLError.h"

#include <algorithm>
#include <string_view>

namespace folioport::utils {

namespace {

struct Row {
    int number;
    std::uint32_t code;
    std::string_view message;
};

constexpr Row unexpectedError{CKwATLError::unexpected, 0x80040300, "Unexpected error."};

constexpr Row rows[] = {
    {CKwATLError::none, 0, ""},
    {1, 0x80040301, "Busy error."},
    {CKwATLError::memory, 0x80040302, "Memory error."},
    {3, 0x80040303, "File access error."},
    {CKwATLError::fileFormat, 0x80040304, "File format error."},
    {5, 0x80040305, "Video format unsupported."},
    {6, 0x80040306, "Audio format unsupported."},
    {7, 0x80040307, "Invalid operation."},
    {8, 0x80040308, "Invalid argument."},
    {9, 0x80040309, "Control not installed."},
    {10, 0x8004030A, "Index out of range."},
    {11, 0x80040401, "QuickTime container not correct."},
    {12, 0x80040402, "QuickTime video description not correct."},
    {13, 0x80040403, "QuickTime audio description not correct."},
    {14, 0x80040404, "QuickTime audio codec not installed."},
    {15, 0x80040405, "QuickTime video codec is not installed."},
    {16, 0x80040501, "AVI container not correct."},
    {17, 0x80040502, "ACM audio codec is not installed."},
    {18, 0x80040503, "ACM video codec is not installed."},
    {19, 0x80040601, "DVD content protected data."},
    {20, 0x80040701, "Output Driver error."},
    {21, 0x80040702, "Input Driver error."},
    {22, 0x80040703, "Mixer Driver error."},
    {23, 0x80040704, "Aspi Driver error."},
    {24, 0x80040705, "The stream is closed or unavailable."},
    {32, 0x80040602, "DVD region mismatch"},
    {33, 0x80040902, "BluRay region mismatch"},
    {34, 0x80040901, "BluRay content protected data."},
    {50, 0x8004030C, "File Format Not Identical"},
    {60, 0x8004030E, "File Open is cancelled"},
};

}  // namespace

Failure CKwATLError::Error(int number, const std::string& cause) {
    const auto found = std::ranges::find(rows, number, &Row::number);
    const Row& row = found == std::end(rows) ? unexpectedError : *found;
    std::string text(row.message);
    if (!cause.empty()) text += ' ' + cause;
    return {result(row.code), std::move(text)};
}

}  // namespace folioport::utils
