#pragma once

#include <algorithm>
#include <array>
#include <compare>
#include <cstdint>
#include <cstring>
#include <iosfwd>
#include <limits>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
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

constexpr std::int32_t nearestInt32(std::int64_t number) {
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(number, Limits::min(), Limits::max()));
}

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
    PdfObject(std::shared_ptr<const PdfStream> stream) : PdfObject(kindStream, Shared(std::move(stream))) {}
    PdfObject(PdfRef ref) : PdfObject(kindRef, ref) {}

    static PdfObject boolean(bool value) { return {kindBool, std::int64_t{value}}; }
    static PdfObject integer(std::int64_t value) { return {kindInt, value}; }
    static PdfObject real(double value) { return {kindReal, value}; }
    static PdfObject string(std::string_view bytes) { return {kindString, bytes}; }
    /// Without the slash.
    static PdfObject name(std::string_view text) { return {pdfreader::kindName, text}; }
    static PdfObject command(std::string_view text) { return {kindCommand, text}; }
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
    bool isNameOf(std::string_view name) const { return isName() && hasText(name); }
    bool isCommandOf(std::string_view command) const { return isCommand() && hasText(command); }
    bool isDictOfType(std::string_view type) const;

    bool asBool() const { return isBool() && whole(); }
    /// A real is cut towards zero; what doesn't fit becomes the nearest limit.
    std::int64_t asInt64() const;
    std::int32_t asInt() const { return nearestInt32(asInt64()); }
    double asNumber(double otherwise = 0) const {
        return kind_ == kindReal ? scalar<double>() : isInt() ? static_cast<double>(whole()) : otherwise;
    }
    std::string_view asString() const { return isString() ? text() : std::string_view(); }
    std::string_view asName() const { return isName() ? text() : std::string_view(); }
    std::string_view asCommand() const { return isCommand() ? text() : std::string_view(); }
    PdfRef asRef() const { return isRef() ? scalar<PdfRef>() : PdfRef(); }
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
    const void* identity() const { return isArray() || isDict() || isStream() ? shared_.get() : nullptr; }

    void print(std::ostream& out) const;

private:
    using Shared = std::shared_ptr<const void>;

    PdfObject(PdfObjectKind kind, Shared shared) : shared_(std::move(shared)), kind_(kind) {}
    PdfObject(PdfObjectKind kind, std::int64_t value) : kind_(kind) { setScalar(value); }
    PdfObject(PdfObjectKind kind, double value) : kind_(kind) { setScalar(value); }
    PdfObject(PdfObjectKind kind, PdfRef value) : kind_(kind) { setScalar(value); }
    PdfObject(PdfObjectKind kind, std::string_view text) : kind_(kind) {
        if (text.size() <= inPlace_.size()) {
            textLength_ = text.copy(inPlace_.data(), text.size());
        } else {
            shared_ = std::make_shared<const std::string>(text);
        }
    }

    void setScalar(const auto& value) { std::memcpy(inPlace_.data(), &value, sizeof value); }
    template <class Scalar>
    Scalar scalar() const {
        Scalar value;
        std::memcpy(static_cast<void*>(&value), inPlace_.data(), sizeof value);
        return value;
    }
    std::int64_t whole() const { return scalar<std::int64_t>(); }
    std::string_view text() const {
        if (shared_) return *static_cast<const std::string*>(shared_.get());
        return {inPlace_.data(), textLength_};
    }
    // Unlike ==, this compares with a literal without a call.
    bool hasText(std::string_view other) const {
        return text().size() == other.size() && std::equal(other.begin(), other.end(), text().begin());
    }

    // Content is millions of numbers and short words, which cost nothing to make, copy or drop this way.
    Shared shared_;                   // an array, a dictionary, a stream or a long text
    std::array<char, 22> inPlace_{};  // a number, a reference or a short text
    std::uint8_t textLength_ = 0;
    PdfObjectKind kind_ = kindNull;
};

}  // namespace folioport::pdfreader
