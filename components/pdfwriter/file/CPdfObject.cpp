/*
 * Holds the values that make up a PDF file and checks them as they are made. Reals, matrices and
 * names pass a check that throws before the object exists; the other kinds go into the variant as
 * they are. A dictionary is a plain vector searched from the front, and its entries are written in
 * the order they have there.
 */
#include "components/pdfwriter/file/CPdfObject.h"

#include <algorithm>

#include "components/common/pdf/pdfDocEncoding.h"
#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/tokens.h"
#include "platform/text/utf8.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::size_t longestName = 127;
constexpr std::string_view utf16Mark = "\xFE\xFF";

/// Readers take these beginnings for the mark of another encoding.
bool beginsWithMark(std::string_view bytes) {
    return bytes.starts_with(utf16Mark) || bytes.starts_with("\xFF\xFE") || bytes.starts_with("\xEF\xBB\xBF");
}

}  // namespace

CPdfDict::CPdfDict(std::initializer_list<Entry> entries) : entries_(entries) {}

CPdfDict::CPdfDict(std::vector<Entry> entries) : entries_(std::move(entries)) {}

void CPdfDict::Add(std::string_view key, CPdfObject value) {
    const auto entry = std::ranges::find(entries_, key, &Entry::first);
    if (entry == entries_.end()) {
        entries_.emplace_back(key, std::move(value));
    } else {
        // The key keeps its old place in the order.
        entry->second = std::move(value);
    }
}

void CPdfDict::Remove(std::string_view key) {
    std::erase_if(entries_, [&](const Entry& entry) { return entry.first == key; });
}

// The pointer holds until an Add of a new key or a Remove, since either can move the entries.
const CPdfObject* CPdfDict::GetItem(std::string_view key) const {
    const auto entry = std::ranges::find(entries_, key, &Entry::first);
    return entry == entries_.end() ? nullptr : &entry->second;
}

CPdfObject::CPdfObject(double real) : value_(real) { requireWritable(real); }

CPdfObject::CPdfObject(const graphics::Matrix& matrix) : value_(matrix) { requireWritable(matrix); }

CPdfObject::CPdfObject(Name name) {
    require(!name.text.empty(), CPdfError::invalidName);
    require(name.text.size() <= longestName, CPdfError::nameOutOfRange);
    value_ = std::move(name);
}

CPdfObject::CPdfObject(const CPdfObject& other) = default;

CPdfObject::CPdfObject(CPdfObject&& other) noexcept = default;

// `other` is complete before the old value goes, so an array can be assigned one of its own items.
CPdfObject& CPdfObject::operator=(CPdfObject other) noexcept {
    value_ = std::move(other.value_);
    return *this;
}

CPdfObject::~CPdfObject() = default;

String textString(std::string_view utf8) {
    // "þÿ" would encode as FE FF, which readers take for UTF-16, so it goes out as FE FF 00 FE 00
    // FF instead.
    if (auto bytes = pdf::toPdfDocEncoding(utf8); bytes && !beginsWithMark(*bytes)) return {std::move(*bytes)};
    std::string bytes(utf16Mark);
    for (const char16_t unit : toUtf16(utf8)) {
        // High byte first: U+03A9 gives 03 A9.
        bytes += static_cast<char>(unit >> 8);
        bytes += static_cast<char>(unit);
    }
    return {std::move(bytes)};
}

}  // namespace folioport::pdfwriter
