/*
 * Turns a font dictionary into XML, by one path for simple fonts and another for composite ones.
 * Each function writes one part of the dictionary and opens its element as a local object, whose
 * destructor writes the end tag; the variable looks unused but sets where the element closes.
 * Values are passed on without a check of their kind, as DescriptorWriter leaves out what doesn't
 * fit. The dictionary is expected to have passed hasSoundDictionary().
 */
#include "components/pdfreader/fontexport/descriptorText.h"

#include <algorithm>

#include "components/pdfreader/fontexport/DescriptorWriter.h"
#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/objects/PdfArray.h"

namespace folioport::pdfreader {
namespace {

// Simple fonts

int numberOfBaseEncoding(const PdfObject& name) {
    // The position in this list is the number that gets written, so the order must stay:
    // WinAnsiEncoding is 2.
    constexpr std::string_view names[] = {"MacRomanEncoding", "MacExpertEncoding", "WinAnsiEncoding"};
    const auto found = std::ranges::find(names, name.asName());
    return found == std::end(names) ? -1 : found - std::begin(names);
}

void describeDifferences(DescriptorWriter& xml, const PdfObject& differences) {
    const auto element = xml.open("Differences", {{"count", differences.arrayLength()}});
    // Each entry is offered as a number and as a name, and the writer drops the one that doesn't
    // fit. [65 /A /B] becomes Code 65, Name A, Name B, in that order, with a count of 3.
    for (const PdfObject& entry : differences.asArray().elements()) {
        xml.number("Code", "value", entry);
        xml.name("Name", "value", entry);
    }
}

void describeSimpleEncoding(DescriptorWriter& xml, const PdfObject& encoding) {
    const int base = numberOfBaseEncoding(encoding.isDict() ? encoding.dictGet("BaseEncoding") : encoding);
    // Type 1 stands for a dictionary, 0 for one of the three known names and -1 for anything else.
    // The name MacRomanEncoding gives type 0 and base 0; a dictionary whose BaseEncoding isn't
    // among the three gives type 1 and base -1.
    const auto element = xml.open("Encoding", {{"type", encoding.isDict() ? 1 : base < 0 ? -1 : 0}, {"base", base}});
    if (encoding.dictGet("Differences").isArray()) describeDifferences(xml, encoding.dictGet("Differences"));
}

void describeSimpleFace(DescriptorWriter& xml, const PdfObject& face) {
    const auto element = xml.open("FontDescriptor");
    for (const char* key : {"FontName", "FontFamily", "FontStretch"}) xml.name(key, "value", face.dictGet(key));
    for (const char* key : {"FontWeight", "Flags"}) xml.number(key, "value", face.dictGet(key));
    xml.numbers("FontBBox", 4, face.dictGet("FontBBox"));
    for (const char* key : {"ItalicAngle", "Ascent", "Leading", "CapHeight", "XHeight", "StemV", "StemH", "Descent",
                            "AvgWidth", "MaxWidth", "MissingWidth"}) {
        xml.number(key, "value", face.dictGet(key));
    }
}

// The order of the calls is the order of the elements in the file. Widths come last, so that the
// early return for a font without them skips nothing else.
void describeSimpleFont(DescriptorWriter& xml, const PdfObject& font, bool isEmbedded) {
    describeSimpleEncoding(xml, font.dictGet("Encoding"));
    xml.name("FontBase", "value", font.dictGet("BaseFont"));
    // Without a program no suffix tells it.
    if (const PdfObject& subtype = font.dictGet("Subtype"); !isEmbedded && subtype.isNameOf("TrueType")) {
        xml.name("Subtype", "value", subtype);
    }
    xml.stream("ToUnicode", font.dictGet("ToUnicode"));
    describeSimpleFace(xml, font.dictGet("FontDescriptor"));
    if (!font.dictGet("Widths").isArray()) return;
    // Both limits are known to be whole numbers in order here, since hasSoundWidths() refuses a
    // font with widths where they aren't.
    const auto element = xml.open(
        "Widths", {{"FirstChar", font.dictGet("FirstChar").asInt()}, {"LastChar", font.dictGet("LastChar").asInt()}});
    for (const PdfObject& width : font.dictGet("Widths").asArray().elements()) xml.number("Width", "value", width);
}

// Composite fonts

void describeCollection(DescriptorWriter& xml, const PdfObject& collection) {
    // Without this check a missing collection would leave an empty element.
    if (!collection.isDict()) return;
    const auto element = xml.open("CIDSystemInfo");
    for (const char* key : {"Registry", "Ordering"}) xml.string(key, collection.dictGet(key));
    xml.number("Supplement", "integer", collection.dictGet("Supplement"));
}

void describeCMap(DescriptorWriter& xml, const PdfObject& cmap, int writingMode) {
    // A predefined CMap is told by its name alone, as in "Identity-H"; what follows is for an
    // embedded one.
    if (cmap.isName()) return xml.name("Encoding", "name", cmap);
    const auto element = xml.open("Encoding");
    xml.name("CMapName", "name", cmap.dictGet("CMapName"));
    describeCollection(xml, cmap.dictGet("CIDSystemInfo"));
    // The writer doesn't read the stream, which may be alone in telling it.
    xml.number("WMode", "integer", writingMode != 0 ? PdfObject::integer(writingMode) : cmap.dictGet("WMode"));
    // The entry may be a name or a stream. Both calls are made, and the one of the wrong kind
    // writes nothing.
    xml.name("UseCMap", "name", cmap.dictGet("UseCMap"));
    xml.stream("UseCMap", cmap.dictGet("UseCMap"));
    // The CMap is itself the stream: the calls above read its dictionary, this one its bytes.
    xml.stream("Stream", cmap);
}

// The attributes are called "name", "number" and "integer" here, where describeSimpleFace() has
// "value" for all, so the two can't be merged without changing the format.
void describeCidFace(DescriptorWriter& xml, const PdfObject& face) {
    const auto element = xml.open("FontDescriptor");
    for (const char* key : {"FontName", "FontStretch"}) xml.name(key, "name", face.dictGet(key));
    xml.number("FontWeight", "number", face.dictGet("FontWeight"));
    xml.number("Flags", "integer", face.dictGet("Flags"));
    xml.numbers("FontBBox", 4, face.dictGet("FontBBox"));
    for (const char* key : {"ItalicAngle", "Ascent", "Descent", "Leading", "CapHeight", "XHeight", "StemV", "StemH",
                            "AvgWidth", "MaxWidth", "MissingWidth"}) {
        xml.number(key, "number", face.dictGet(key));
    }
}

// Calls itself for inner arrays and returns at once for numbers, while the writer's number() skips
// arrays; so every entry is written once. [1 [500 600] 10 20 700] becomes Int 1, an Array with Int
// 500 and Int 600, then Int 10, 20 and 700. isSoundMetricList() has allowed just numbers and lists
// of numbers, which keeps this to one level of nesting.
void describeCidMetrics(DescriptorWriter& xml, const char* key, const PdfObject& metrics) {
    if (!metrics.isArray()) return;
    const auto element = xml.open(key);
    for (const PdfObject& entry : metrics.asArray().elements()) {
        xml.number("Int", "value", entry);
        describeCidMetrics(xml, "Array", entry);
    }
}

void describeDescendant(DescriptorWriter& xml, const PdfObject& font) {
    const auto element = xml.open("DescendantFonts");
    for (const char* key : {"Subtype", "BaseFont"}) xml.name(key, "name", font.dictGet(key));
    describeCollection(xml, font.dictGet("CIDSystemInfo"));
    describeCidFace(xml, font.dictGet("FontDescriptor"));
    xml.number("DW", "integer", font.dictGet("DW"));
    describeCidMetrics(xml, "W", font.dictGet("W"));
    xml.numbers("DW2", 2, font.dictGet("DW2"));
    describeCidMetrics(xml, "W2", font.dictGet("W2"));
    // As with UseCMap, a name such as "Identity" and a stream exclude each other, so at most one
    // of the two elements appears.
    xml.name("CIDToGIDMap", "name", font.dictGet("CIDToGIDMap"));
    xml.stream("CIDToGIDMap", font.dictGet("CIDToGIDMap"));
}

void describeCompositeFont(DescriptorWriter& xml, const PdfObject& font, int writingMode) {
    const auto element = xml.openNamed("Type0", font.dictGet("BaseFont"));
    xml.stream("ToUnicode", font.dictGet("ToUnicode"));
    describeCMap(xml, font.dictGet("Encoding"), writingMode);
    // The first descendant is enough, as isSoundCompositeFont() demands exactly one.
    describeDescendant(xml, font.dictGet("DescendantFonts").arrayElement(0));
}

}  // namespace

std::string descriptorText(const GrFont& font, bool isEmbedded) {
    DescriptorWriter xml;
    // The root belongs to the whole if statement, including its else branch, and closes after it.
    // It must not live until take(), or the text would lack its end tag.
    if (const auto root = xml.open("PDF-resources"); font.isComposite()) {
        describeCompositeFont(xml, font.dictionary(), font.writingMode());
    } else {
        describeSimpleFont(xml, font.dictionary(), isEmbedded);
    }
    return xml.take();
}

}  // namespace folioport::pdfreader
