#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "graphics/drawing/geometry.h"

namespace folioport::pdfwriter {

/// A name, without its "/" and unescaped.
struct Name {
    std::string text;
};

/// A string of any bytes.
struct String {
    std::string bytes;
};

/// An indirect object, known by its number; 0 is none.
struct Reference {
    std::uint32_t number = 0;

    explicit operator bool() const { return number != 0; }
    bool operator==(const Reference&) const = default;
};

class CPdfObject;
using CPdfArray = std::vector<CPdfObject>;

/// A dictionary, in the order in which its keys were first given: `CPdfDict{{"Type", Name{"Font"}}, {"DW", 500}}`.
class CPdfDict {
public:
    using Entry = std::pair<std::string, CPdfObject>;

    CPdfDict() = default;
    CPdfDict(std::initializer_list<Entry> entries);
    /// The keys differ from each other.
    explicit CPdfDict(std::vector<Entry> entries);

    /// Replaces the value of a key that is there already.
    void Add(std::string_view key, CPdfObject value);
    void Remove(std::string_view key);
    /// Null without the key.
    const CPdfObject* GetItem(std::string_view key) const;

    const std::vector<Entry>& entries() const { return entries_; }

private:
    std::vector<Entry> entries_;
};

/// Any value of a PDF file. What a file can't hold is refused at once, so that no save fails for it later: an empty
/// name (invalidName), one of 128 bytes or more (nameOutOfRange), a real that is huge or no number (realOutOfRange).
class CPdfObject {
public:
    using Value = std::variant<std::monostate, bool, std::int64_t, double, graphics::Matrix, Name, String, Reference,
                               CPdfArray, CPdfDict>;

    /// The null object.
    CPdfObject() = default;
    CPdfObject(std::same_as<bool> auto flag) : value_(flag) {}
    template <std::integral Number>
    requires(!std::same_as<Number, bool>) CPdfObject(Number number) : value_(static_cast<std::int64_t>(number)) {}
    CPdfObject(double real);
    /// An array of six numbers.
    CPdfObject(const graphics::Matrix& matrix);
    CPdfObject(Name name);
    CPdfObject(String string) : value_(std::move(string)) {}
    CPdfObject(Reference reference) : value_(reference) {}
    CPdfObject(CPdfArray array) : value_(std::move(array)) {}
    CPdfObject(CPdfDict dictionary) : value_(std::move(dictionary)) {}

    // Out of line: values nest, and their copies would fill every unit that makes one.
    CPdfObject(const CPdfObject& other);
    CPdfObject(CPdfObject&& other) noexcept;
    CPdfObject& operator=(CPdfObject other) noexcept;
    ~CPdfObject();

    const Value& value() const { return value_; }
    /// Null when the object is of another kind.
    template <class Kind>
    const Kind* as() const {
        return std::get_if<Kind>(&value_);
    }
    template <class Kind>
    Kind* as() {
        return std::get_if<Kind>(&value_);
    }

private:
    Value value_;
};

/// A text for people to read, such as a title: PDFDocEncoding where that has all its characters, else UTF-16BE.
String textString(std::string_view utf8);

}  // namespace folioport::pdfwriter
