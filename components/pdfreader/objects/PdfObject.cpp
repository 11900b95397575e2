/*
 * Turns the tagged values of a PDF into typed answers, mostly by handing the question to the
 * array, dictionary or stream that the object shares. Accessors of the wrong kind fall back on
 * static empty objects, so a chain of look-ups needs no checks in between. Looked-up references
 * are followed through the table of the container that holds them, while the raw variants and the
 * printing leave them as they are. Decoded bytes come from a filter chain built anew at each
 * opening.
 */
#include "components/pdfreader/objects/PdfObject.h"

#include <algorithm>
#include <limits>
#include <ostream>

#include "components/pdfreader/file/XrefTable.h"
#include "components/pdfreader/filters/applyFilters.h"
#include "components/pdfreader/objects/PdfArray.h"
#include "components/pdfreader/objects/PdfStream.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {
namespace {

class OwnedStream final : public PdfStream {
public:
    OwnedStream(PdfDict dictionary, std::string bytes) : PdfStream(std::move(dictionary)), bytes_(std::move(bytes)) {}

    std::unique_ptr<Stream> openEncoded() const override { return std::make_unique<MemoryStream>(bytes_); }

private:
    std::string bytes_;
};

}  // namespace

PdfObject::PdfObject(PdfArray array) : PdfObject(kindArray, std::make_shared<const PdfArray>(std::move(array))) {}

PdfObject::PdfObject(PdfDict dict) : PdfObject(kindDict, std::make_shared<const PdfDict>(std::move(dict))) {}

PdfObject PdfObject::stream(PdfDict dict, std::string bytes) {
    // The pointer becomes one to the PdfStream base before its type is erased, which is what
    // asStream() casts back to.
    return PdfObject(std::make_shared<const OwnedStream>(std::move(dict), std::move(bytes)));
}

const PdfObject& PdfObject::null() {
    static const PdfObject object;
    return object;
}

std::string_view PdfObject::kindName() const {
    // In the order of PdfObjectKind, whose values are the indexes here.
    constexpr std::string_view names[] = {"boolean",    "integer", "real", "string", "name",  "null", "array",
                                          "dictionary", "stream",  "ref",  "cmd",    "error", "eof",  "none"};
    return names[kind_];
}

bool PdfObject::isDictOfType(std::string_view type) const { return isDict() && asDict().isType(type); }

std::int64_t PdfObject::asInt64() const {
    // Integers skip the way through double, which would round those beyond 2^53.
    if (isInt()) return whole();
    using Limits = std::numeric_limits<std::int64_t>;
    const double number = asNumber();
    // As a double the upper limit rounds up to 2^63, which no longer fits, so equality must be
    // caught before the cast. NaN fails both comparisons and gives the lowest value.
    if (number >= static_cast<double>(Limits::max())) return Limits::max();
    return number > static_cast<double>(Limits::min()) ? static_cast<std::int64_t>(number) : Limits::min();
}

const PdfArray& PdfObject::asArray() const {
    // Static, since the answer is a reference that must outlive this call.
    static const PdfArray empty;
    return isArray() ? *static_cast<const PdfArray*>(identity()) : empty;
}

const PdfDict& PdfObject::asDict() const {
    static const PdfDict empty;
    if (isStream()) return asStream()->dictionary();
    return isDict() ? *static_cast<const PdfDict*>(identity()) : empty;
}

// One element that isn't a number, after following references, spoils the whole answer; an empty
// array gives an empty list.
std::optional<std::vector<double>> PdfObject::asNumbers() const {
    if (!isArray()) return std::nullopt;
    std::vector<double> numbers;
    numbers.reserve(arrayLength());
    for (const PdfObject& element : asArray().elements()) {
        if (!element.isNumber()) return std::nullopt;
        numbers.push_back(element.asNumber());
    }
    return numbers;
}

std::size_t PdfObject::arrayLength() const { return asArray().length(); }

const PdfObject& PdfObject::arrayElement(std::size_t index) const { return asArray().element(index); }

const PdfObject& PdfObject::arrayElementRaw(std::size_t index) const { return asArray().elementRaw(index); }

const PdfObject& PdfObject::dictGet(std::string_view key) const { return asDict().get(key); }

const PdfObject& PdfObject::dictGet(std::string_view key, std::string_view otherKey) const {
    return asDict().get(key, otherKey);
}

const PdfObject& PdfObject::dictGetRaw(std::string_view key) const { return asDict().getRaw(key); }

const PdfObject& PdfObject::resolve(const XrefTable* xref) const {
    constexpr int mostReferencesInARow = 8;
    if (!isRef() || !xref) return *this;
    const PdfObject* object = this;
    // The bound ends references that lead back to themselves. Eight in a row still reach their
    // object; if the eighth fetch gives yet another reference, the answer is null.
    for (int i = 0; i < mostReferencesInARow && object->isRef(); ++i) object = &xref->fetch(object->asRef());
    return object->isRef() ? null() : *object;
}

std::unique_ptr<Stream> PdfObject::openStream(std::stop_token stop) const {
    if (!isStream()) return std::make_unique<MemoryStream>("");
    std::unique_ptr<Stream> chain = applyFilters(asStream()->openEncoded(), asDict());
    chain->setStopToken(std::move(stop));
    return chain;
}

void PdfObject::print(std::ostream& out) const {
    switch (kind_) {
        case kindBool: out << (asBool() ? "true" : "false"); break;
        case kindInt: out << whole(); break;
        case kindReal: out << asNumber(); break;
        case kindString: out << '(' << text() << ')'; break;
        // Qualified, because inside the class the plain name means the method kindName().
        case pdfreader::kindName: out << '/' << text(); break;
        case kindNull: out << "null"; break;
        case kindArray:
            out << '[';
            // Raw elements, so a reference prints as "5 0 R" and objects that refer to each other
            // can't make this run forever.
            for (std::size_t i = 0; i < arrayLength(); ++i) arrayElementRaw(i).print(out << (i > 0 ? " " : ""));
            out << ']';
            break;
        case kindDict:
            out << "<<";
            for (std::size_t i = 0; i < asDict().length(); ++i) {
                asDict().valueAtRaw(i).print(out << " /" << asDict().keyAt(i) << ' ');
            }
            out << " >>";
            break;
        case kindStream: out << "<stream>"; break;
        case kindRef: out << asRef().num << ' ' << asRef().gen << " R"; break;
        case kindCommand: out << text(); break;
        case kindError: out << "<error>"; break;
        case kindEof: out << "<EOF>"; break;
        case kindNone: out << "<none>"; break;
    }
}

}  // namespace folioport::pdfreader
