#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <iosfwd>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace folioport::pdfreader {

class PdfArray;
class PdfDict;
class PdfStream;
class Stream;
class XrefTable;

enum PdfObjectKind : std::uint8_t {
    kindBool,
    kindInt,
    kindReal,
    kindString,
    kindName,
    kindNull,
    kindArray,
    kindDict,
    kindStream,
    kindRef,
    kindCommand,
    kindError,
    kindEof,
    kindNone
};

struct PdfRef {
    std::int32_t num = 0;
    std::int32_t gen = 0;

    auto operator<=>(const PdfRef&) const = default;
};

/// A value of a PDF file, or a token of the lexer. Arrays, dictionaries and streams are immutable and shared, so any
/// thread may read them. No object outlives its document.
///
/// An accessor of the wrong kind answers zero, empty or null, so look-ups chain: `page.dictGet("Group").dictGet("CS")`.
/// What is answered by reference lives as long as the object that was asked.
class PdfObject {
public:
    /// The null object.
    PdfObject() = default;
    PdfObject(PdfArray array);
    PdfObject(PdfDict dict);
    PdfObject(std::shared_ptr<const PdfStream> stream) : kind_(kindStream), value_(Shared(std::move(stream))) {}
    PdfObject(PdfRef ref) : kind_(kindRef), value_(ref) {}

    static PdfObject boolean(bool value) { return {kindBool, std::int64_t{value}}; }
    static PdfObject integer(std::int64_t value) { return {kindInt, value}; }
    static PdfObject real(double value) { return {kindReal, value}; }
    static PdfObject string(std::string bytes) { return {kindString, std::move(bytes)}; }
    /// Without the slash.
    static PdfObject name(std::string_view text) { return {pdfreader::kindName, std::string(text)}; }
    static PdfObject command(std::string_view text) { return {kindCommand, std::string(text)}; }
    /// A stream that owns its bytes, which are coded as the dictionary says.
    static PdfObject stream(PdfDict dict, std::string bytes);
    static PdfObject error() { return {kindError, std::int64_t{}}; }
    static PdfObject eof() { return {kindEof, std::int64_t{}}; }
    static PdfObject none() { return {kindNone, std::int64_t{}}; }
    /// What a failed look-up refers to.
    static const PdfObject& null();

    PdfObjectKind kind() const { return kind_; }
    std::string_view kindName() const;
    bool isBool() const { return kind_ == kindBool; }
    bool isInt() const { return kind_ == kindInt; }
    bool isNumber() const { return kind_ == kindInt || kind_ == kindReal; }
    /// An integer, or a real like 2.0.
    bool isWholeNumber() const { return isNumber() && asNumber() == static_cast<double>(asInt64()); }
    bool isString() const { return kind_ == kindString; }
    bool isName() const { return kind_ == pdfreader::kindName; }
    bool isNull() const { return kind_ == kindNull; }
    bool isArray() const { return kind_ == kindArray; }
    bool isDict() const { return kind_ == kindDict; }
    bool isStream() const { return kind_ == kindStream; }
    bool isRef() const { return kind_ == kindRef; }
    bool isCommand() const { return kind_ == kindCommand; }
    bool isError() const { return kind_ == kindError; }
    bool isEof() const { return kind_ == kindEof; }
    bool isNone() const { return kind_ == kindNone; }
    bool isNameOf(std::string_view name) const { return isName() && text() == name; }
    bool isCommandOf(std::string_view command) const { return isCommand() && text() == command; }
    bool isDictOfType(std::string_view type) const;

    bool asBool() const { return isBool() && whole(); }
    /// A real is cut towards zero; what doesn't fit becomes the nearest limit.
    std::int64_t asInt64() const;
    std::int32_t asInt() const;
    double asNumber(double otherwise = 0) const {
        return kind_ == kindReal ? *std::get_if<double>(&value_) : isInt() ? static_cast<double>(whole()) : otherwise;
    }
    std::string_view asString() const { return isString() ? text() : std::string_view(); }
    std::string_view asName() const { return isName() ? text() : std::string_view(); }
    std::string_view asCommand() const { return isCommand() ? text() : std::string_view(); }
    PdfRef asRef() const { return isRef() ? *std::get_if<PdfRef>(&value_) : PdfRef(); }
    const PdfArray& asArray() const;
    /// Of a stream, its dictionary.
    const PdfDict& asDict() const;
    const PdfStream* asStream() const { return isStream() ? static_cast<const PdfStream*>(identity()) : nullptr; }

    /// The elements of an array that holds nothing but numbers.
    std::optional<std::vector<double>> asNumbers() const;
    /// The first elements of an array, when they are numbers: a box or a matrix.
    template <std::size_t count>
    std::optional<std::array<double, count>> firstNumbers() const {
        std::array<double, count> numbers;
        for (std::size_t i = 0; i < count; ++i) {
            if (!arrayElement(i).isNumber()) return std::nullopt;
            numbers[i] = arrayElement(i).asNumber();
        }
        return numbers;
    }

    /// These follow references; the raw ones don't.
    std::size_t arrayLength() const;
    const PdfObject& arrayElement(std::size_t index) const;
    const PdfObject& arrayElementRaw(std::size_t index) const;
    const PdfObject& dictGet(std::string_view key) const;
    /// For keys that have a short form.
    const PdfObject& dictGet(std::string_view key, std::string_view otherKey) const;
    const PdfObject& dictGetRaw(std::string_view key) const;
    /// The object that a reference names; itself when it is none, or without a table.
    const PdfObject& resolve(const XrefTable* xref) const;

    /// A new chain that gives the decoded bytes of a stream; for another kind, no bytes.
    std::unique_ptr<Stream> openStream(std::stop_token stop = {}) const;

    /// Tells one array, dictionary or stream from all others while a copy of it lives; null for the other kinds.
    const void* identity() const {
        const Shared* shared = std::get_if<Shared>(&value_);
        return shared ? shared->get() : nullptr;
    }

    void print(std::ostream& out) const;

private:
    using Shared = std::shared_ptr<const void>;
    using Value = std::variant<std::int64_t, double, PdfRef, std::string, Shared>;

    PdfObject(PdfObjectKind kind, Value value) : kind_(kind), value_(std::move(value)) {}
    std::int64_t whole() const { return *std::get_if<std::int64_t>(&value_); }
    std::string_view text() const { return *std::get_if<std::string>(&value_); }

    PdfObjectKind kind_ = kindNull;
    Value value_;
};

}  // namespace folioport::pdfreader
