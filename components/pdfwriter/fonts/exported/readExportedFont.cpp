/*
 * Builds the PDF dictionaries of an exported font from the descriptor beside its file. The suffix
 * decides between a simple font and a composite one with a descendant; streams, descendant and
 * font descriptor are added to the document before the dictionary that refers to them. While the
 * dictionaries are filled, the same values are noted as metrics, and both leave together as an
 * ExportedFont.
 */
#include "components/pdfwriter/fonts/exported/readExportedFont.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/fonts/exported/ExportedKind.h"
#include "components/pdfwriter/fonts/exported/describedValues.h"
#include "platform/text/numbers.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::pdfwriter {
namespace {

// Gives the fallback when the attribute is missing or doesn't start with a number.
int describedInteger(pugi::xml_node element, const char* attribute, int otherwise = 0) {
    return leadingNumberIfAny(element.attribute(attribute).value()).value_or(otherwise);
}

/// Names whose codes lie outside a byte are left out.
CPdfArray describedDifferences(pugi::xml_node element) {
    CPdfArray differences;
    // No code equals an expected value of -1, so the first name gets its code written even when
    // that is 0.
    std::int64_t code = 0, expected = -1;
    for (const pugi::xml_node child : element.children()) {
        const std::string_view kind = child.name();
        if (kind == "Code") code = describedInteger(child, "value");
        if (kind != "Name") continue;
        if (code >= 0 && code <= UINT8_MAX) {
            const std::string name = describedBytes(child.attribute("value"));
            // A code is written only where the sequence breaks: names at 65 and 66 and then one at
            // 70 give [65 /A /B 70 /C].
            if (code != expected) differences.push_back(code);
            differences.push_back(Name{name.empty() ? ".notdef" : name});
            expected = code + 1;
        }
        // Names that were left out count too, so those after them keep their places.
        ++code;
    }
    return differences;
}

void addDescribedEncoding(CPdfDict& font, pugi::xml_node element) {
    constexpr const char* baseNames[] = {"MacRomanEncoding", "MacExpertEncoding", "WinAnsiEncoding"};
    constexpr int none = -1, dictionary = 1;
    const int type = describedInteger(element, "type", none), base = describedInteger(element, "base", none);
    // The base is an index into the names above; a missing one reads as -1 and is refused here.
    const bool hasBase = base >= 0 && base < std::ssize(baseNames);
    if (type == dictionary) {
        CPdfDict encoding{{"Type", Name{"Encoding"}}};
        if (hasBase) encoding.Add("BaseEncoding", Name{baseNames[base]});
        if (const pugi::xml_node list = element.child("Differences"))
            encoding.Add("Differences", describedDifferences(list));
        font.Add("Encoding", std::move(encoding));
    } else if (type != none && hasBase) {
        // Without a dictionary the encoding is just the name of its base. With no usable base, no
        // entry is added.
        font.Add("Encoding", Name{baseNames[base]});
    }
}

void addDescribedCollection(CPdfDict& owner, pugi::xml_node parent) {
    const pugi::xml_node element = parent.child("CIDSystemInfo");
    if (!element) return;
    CPdfDict collection;
    for (const char* key : {"Registry", "Ordering"}) {
        if (element.child(key)) collection.Add(key, String{describedBytes(element.child(key).attribute("string"))});
    }
    addDescribedNumbers(collection, element, {"Supplement"});
    owner.Add("CIDSystemInfo", std::move(collection));
}

/// Makes the dictionaries of one font, and notes its metrics on the way.
class ExportedFontReader {
public:
    // The reader keeps references to the path and the programs, so both must outlive it. It is
    // meant to be used as a temporary.
    ExportedFontReader(const std::filesystem::path& file, FontPrograms& programs)
        : file_(file), kind_(ExportedKind::of(file)), programs_(programs), objects_(programs.objects()) {}

    // Works on a temporary only, since it moves the metrics out and leaves nothing for a second
    // call.
    ExportedFont read() && {
        // The descriptor has the font file's name with another suffix: "f1.ttf" goes with
        // "f1.enc".
        const auto descriptor = XmlDocument::load(std::filesystem::path(file_).replace_extension(".enc"));
        const pugi::xml_node root = descriptor->root();
        require(root.name() == std::string_view("PDF-resources"), CPdfError::fontNotFound);
        CPdfDict font = kind_.isComposite() ? compositeFont(root.child("Type0")) : simpleFont(root);
        // The metrics are complete only once the font dictionary has been built, so they are moved
        // last.
        return {objects_.Add(std::move(font)), std::move(metrics_)};
    }

private:
    // Reads the font's data straight from the root element. The default width stays unset here, so
    // glyphs whose codes have no listed width go by their own advance.
    CPdfDict simpleFont(pugi::xml_node element) {
        CPdfDict font = fontOf(element);
        const std::string name = kind_.standardName.empty()
                                     ? describedBytes(element.child("FontBase").attribute("value"))
                                     : std::string(kind_.standardName);
        // A viewer can do without a name only if the program is embedded.
        require(!name.empty() || kind_.program, CPdfError::invalidFontName);
        if (!name.empty()) font.Add("BaseFont", Name{name});
        addDescribedEncoding(font, element.child("Encoding"));
        if (element.child("Widths")) addWidths(font, element);
        addNameOrStream(font, element, "ToUnicode");
        addDescriptor(font, element.child("FontDescriptor"));
        return font;
    }

    /// A list of the wrong length is cut, or filled with the missing width.
    void addWidths(CPdfDict& font, pugi::xml_node parent) {
        const pugi::xml_node element = parent.child("Widths");
        const int first = describedInteger(element, "FirstChar");
        // Simple fonts have codes of one byte. The limit also keeps a huge LastChar from making a
        // huge array below.
        const int last = std::min(describedInteger(element, "LastChar"), UINT8_MAX);
        require(first >= 0 && first <= last, CPdfError::invalidWidthsTable);
        CPdfArray widths;
        for (const pugi::xml_node each : element.children("Width"))
            widths.push_back(describedNumber(each.attribute("value")));
        // Codes 32 to 126 need 95 widths, one for each code from first to last.
        widths.resize(last - first + 1,
                      describedNumber(parent.child("FontDescriptor").child("MissingWidth").attribute("value")));
        // This has the "first [values]" form that MetricRanges reads, with codes in place of CIDs.
        // It must come before the widths are moved into the dictionary.
        metrics_.widths = MetricRanges({first, widths}, 1);
        font.Add("FirstChar", first);
        font.Add("LastChar", last);
        font.Add("Widths", std::move(widths));
    }

    // Builds the outer Type0 dictionary. The encoding sets the writing direction in the metrics,
    // and the descendant fills in the widths and the vertical values.
    CPdfDict compositeFont(pugi::xml_node element) {
        require(element.child("Encoding") && element.child("DescendantFonts"), CPdfError::fontNotFound);
        CPdfDict font{{"Type", Name{"Font"}}, {"Subtype", Name{"Type0"}}};
        const std::string name = describedBytes(element.attribute("value"));
        if (!name.empty()) font.Add("BaseFont", Name{name});
        font.Add("Encoding", cmap(element.child("Encoding")));
        addNameOrStream(font, element, "ToUnicode");
        font.Add("DescendantFonts", CPdfArray{objects_.Add(descendant(element.child("DescendantFonts")))});
        return font;
    }

    // An encoding with a name is passed on as that name; otherwise the CMap itself is embedded as
    // a stream. Either way this is where the font is found to be vertical.
    CPdfObject cmap(pugi::xml_node element) {
        if (std::string name = describedBytes(element.attribute("name")); !name.empty()) {
            // Predefined CMaps tell their direction by their names, so "Identity-V" is vertical
            // and "Identity-H" isn't. The test comes before the name is moved away.
            metrics_.isVertical = name == "V" || name.ends_with("-V");
            return Name{std::move(name)};
        }
        // An embedded CMap tells it by WMode, where 1 is vertical and a missing one counts as
        // horizontal.
        metrics_.isVertical = describedInteger(element.child("WMode"), "integer") == 1;
        CPdfDict cmap{{"Type", Name{"CMap"}}};
        addDescribedNames(cmap, element, {"CMapName"});
        addDescribedCollection(cmap, element);
        addDescribedNumbers(cmap, element, {"WMode"});
        // The CMap that this one builds on may itself be a name or a stream.
        addNameOrStream(cmap, element, "UseCMap");
        return objects_.addStream(std::move(cmap), describedData(element.child("Stream")), Compression::flate);
    }

    CPdfDict descendant(pugi::xml_node element) {
        CPdfDict font = fontOf(element);
        addDescribedNames(font, element, {"BaseFont"});
        addDescribedCollection(font, element);
        addCidMetrics(font, element);
        addNameOrStream(font, element, "CIDToGIDMap");
        addDescriptor(font, element.child("FontDescriptor"));
        return font;
    }

    void addCidMetrics(CPdfDict& font, pugi::xml_node element) {
        constexpr double usualWidth = 1000;
        // The dictionary and the metrics are made from the same array, so what viewers read and
        // what the glyphs are placed by can't differ. A missing key gives no entry and no ranges.
        const auto addRanges = [&](const char* key, std::size_t valuesOfEach) {
            const CPdfArray array = describedMetrics(element.child(key));
            if (element.child(key)) font.Add(key, array);
            return MetricRanges(array, valuesOfEach);
        };
        addDescribedNumbers(font, element, {"DW"});
        metrics_.isComposite = true;
        // PDF takes 1000 as the width when DW is missing, so the metrics do the same without
        // adding the key.
        metrics_.defaultWidth = font.GetItem("DW") ? numberIn(*font.GetItem("DW")) : usualWidth;
        metrics_.widths = addRanges("W", 1);
        metrics_.verticals = addRanges("W2", 3);
        // Without DW2 the defaults in Metrics stay as they are.
        if (!element.child("DW2")) return;
        const CPdfArray defaults = describedNumbers(element.child("DW2"), 2);
        // DW2 has the origin's y first and the advance second, unlike the entries of W2, which
        // start with the advance.
        metrics_.defaultOriginY = numberIn(defaults[0]);
        metrics_.defaultVerticalAdvance = numberIn(defaults[1]);
        font.Add("DW2", defaults);
    }

    CPdfDict fontOf(pugi::xml_node element) const {
        CPdfDict font{{"Type", Name{"Font"}}, {"Subtype", Name{std::string(kind_.subtype)}}};
        // With no program to go by, a subtype that the descriptor names is added after the one
        // from the suffix.
        if (!kind_.program) addDescribedNames(font, element, {"Subtype"});
        return font;
    }

    // Covers keys that hold either a name, taken from the child's first attribute, or a stream,
    // taken from its base64 text. Empty ones add nothing, and equal streams are shared between
    // fonts.
    void addNameOrStream(CPdfDict& owner, pugi::xml_node parent, const char* key) {
        addDescribedNames(owner, parent, {key});
        std::string data = describedData(parent.child(key));
        if (!data.empty()) owner.Add(key, objects_.findOrAddStream({}, data, Compression::flate));
    }

    void addDescriptor(CPdfDict& font, pugi::xml_node element) {
        // An embedded program hangs on the descriptor, so a font that has one gets a descriptor
        // even if the element is empty or missing.
        if (!element.first_child() && !kind_.program) return;
        CPdfDict descriptor{{"Type", Name{"FontDescriptor"}}};
        addDescribedNames(descriptor, element, {"FontName", "FontFamily", "FontStretch"});
        addDescribedNumbers(descriptor, element,
                            {"FontWeight", "Flags", "ItalicAngle", "Ascent", "Descent", "Leading", "CapHeight",
                             "XHeight", "StemV", "StemH", "AvgWidth", "MaxWidth", "MissingWidth"});
        if (element.child("FontBBox")) descriptor.Add("FontBBox", describedNumbers(element.child("FontBBox"), 4));
        if (kind_.program) {
            // The key depends on the program's format, so it comes with the stream. A program that
            // can't be used throws here and ends the reading of the font.
            const auto& [key, stream] = programs_.add(file_, *kind_.program);
            descriptor.Add(key, stream);
        }
        font.Add("FontDescriptor", objects_.Add(std::move(descriptor)));
    }

    const std::filesystem::path& file_;
    const ExportedKind& kind_;
    FontPrograms& programs_;
    CPdfXref& objects_;
    ExportedFont::Metrics metrics_;
};

}  // namespace

ExportedFont readExportedFont(const std::filesystem::path& file, FontPrograms& programs) {
    return ExportedFontReader(file, programs).read();
}

}  // namespace folioport::pdfwriter
