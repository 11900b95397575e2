/*
 * Collects the settings of a face with CIDs and writes them as a chain of objects. writeType0()
 * calls writeDescendant(), which calls writeDescriptor(), which writes the program; each inner one
 * returns the reference that the outer dictionary needs, so the innermost objects are added first.
 * Only the Type0 font goes to a reference that the caller chose. Setters check numbers before they
 * store them, and writing changes nothing in the definition.
 */
#include "components/pdfwriter/fonts/CidFontDef.h"

#include "components/pdfwriter/file/FileWriter.h"
#include "components/pdfwriter/file/readSourceFile.h"
#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {
namespace {

FontProgram::Format formatOfCidProgram(CidProgramKind kind) {
    switch (kind) {
        case CidProgramKind::type0: return FontProgram::Format::type1;
        case CidProgramKind::bareCff: return FontProgram::Format::cidType0C;
        case CidProgramKind::trueType: return FontProgram::Format::trueType;
        // Both OpenType kinds share this format; writeDescendant() tells them apart by kind_.
        default: return FontProgram::Format::openType;
    }
}

/// "W" or "W2": a range stands as "first last values", single CIDs that follow each other as "first [values …]".
template <class Range>
CPdfArray cidMetricsArray(const std::vector<Range>& ranges, auto appendValues) {
    // CIDs 1 and 2 of widths 500 and 600, then 5 to 9 of width 700, give "1 [500 600] 5 9 700".
    CPdfArray array;
    // No CID is -1, so the next single CID opens a new list.
    int nextSingle = -1;
    for (const Range& range : ranges) {
        if (range.first != range.last) {
            array.insert(array.end(), {range.first, range.last});
            appendValues(array, range);
            // The last element is now no list. Without this reset, the singles 4 and 5 with a
            // range between them would make 5 look for its list in that element.
            nextSingle = -1;
            continue;
        }
        if (range.first != nextSingle) array.insert(array.end(), {range.first, CPdfArray()});
        appendValues(*array.back().as<CPdfArray>(), range);
        // An int, so that CID 65535 is followed by 65536 and not by 0.
        nextSingle = range.first + 1;
    }
    return array;
}

void appendCidWidth(CPdfArray& array, const CidFontDef::Width& range) { array.push_back(range.width); }

void appendVerticalMetric(CPdfArray& array, const CidFontDef::VerticalMetric& range) {
    // The order that "W2" asks for. "DW2" has the origin first and then the advance, as in
    // verticalDefaults_.
    array.insert(array.end(), {range.advance, range.originX, range.originY});
}

}  // namespace

CidFontDef::CidFontDef(std::string name) : CPdfFontDef(std::move(name)) {
    // The flags drop the usual nonsymbolic. The 500 is what the inherited UnicodeWidth() returns;
    // CIDWidth() falls back to defaultWidth_ instead.
    descriptor_ = {.flags = 0, .missingWidth = 500};
}

void CidFontDef::SetCIDFontProgram(const std::optional<std::filesystem::path>& file, CidProgramKind kind) {
    // When reading throws, neither the program nor the kind has changed.
    if (file) setProgram(readSourceFile(*file), kind);
    kind_ = kind;
}

void CidFontDef::setProgram(std::string bytes, CidProgramKind kind) {
    // Taken before the bytes are moved away. The whole program counts as its head, so "Length1"
    // covers all of it.
    const std::size_t size = bytes.size();
    program_ = FontProgram{formatOfCidProgram(kind), std::move(bytes), size};
    kind_ = kind;
}

void CidFontDef::SetCIDToGIDMapName(std::string name) {
    // Name and data share one variant: the later call replaces the earlier, and an empty argument
    // changes nothing.
    if (!name.empty()) cidToGidMap_ = Name{std::move(name)};
}

void CidFontDef::SetCIDToGIDMapData(std::string data) {
    if (!data.empty()) cidToGidMap_ = std::move(data);
}

void CidFontDef::SetDefaultWidth(double width) {
    requireWritable(width);
    defaultWidth_ = width;
}

void CidFontDef::AddWidth(Width range) {
    requireWritable(range.width);
    widths_.push_back(range);
}

void CidFontDef::AddVerticalMetric(VerticalMetric range) {
    for (const double length : {range.advance, range.originX, range.originY}) requireWritable(length);
    verticalMetrics_.push_back(range);
}

double CidFontDef::CIDWidth(std::uint16_t cid) const {
    // Ranges are tried in the order they were added. If 1 to 10 has 500 and a later range gives 5
    // the width 600, CID 5 still has 500.
    for (const Width& range : widths_) {
        if (range.first <= cid && cid <= range.last) return range.width;
    }
    return defaultWidth_;
}

void CidFontDef::writeType0(FileWriter& file, Reference font, const Codes& codes,
                            Compression programCompression) const {
    // Building this dictionary already writes the descendant. "BaseFont" here and below is
    // faceName(), which rename() leaves alone.
    CPdfDict dictionary{{"Type", Name{"Font"}},
                        {"Subtype", Name{"Type0"}},
                        {"BaseFont", Name{faceName()}},
                        {"Encoding", codes.encoding},
                        {"DescendantFonts", CPdfArray{writeDescendant(file, programCompression)}}};
    // This stream is deflated in any case; programCompression is for the font program alone.
    if (codes.toUnicode) dictionary.Add("ToUnicode", file.addStream({}, *codes.toUnicode, Compression::flate));
    file.write(font, dictionary);
}

Reference CidFontDef::writeDescendant(FileWriter& file, Compression programCompression) const {
    // Depends on the outlines, not on the container: OpenType with TrueType outlines is a
    // CIDFontType2 too.
    const bool isTrueType = kind_ == CidProgramKind::trueType || kind_ == CidProgramKind::openTypeTrueType;
    // A system info that isn't complete is replaced as a whole by the identity one, not filled up.
    CPdfDict font{{"Type", Name{"Font"}},
                  {"Subtype", Name{isTrueType ? "CIDFontType2" : "CIDFontType0"}},
                  {"BaseFont", Name{faceName()}},
                  {"CIDSystemInfo", (systemInfo_.isComplete() ? systemInfo_ : CidSystemInfo::identity()).dictionary()},
                  {"FontDescriptor", writeDescriptor(file, programCompression)},
                  {"DW", defaultWidth_},
                  {"DW2", verticalDefaults_}};
    if (!widths_.empty()) font.Add("W", cidMetricsArray(widths_, appendCidWidth));
    if (!verticalMetrics_.empty()) font.Add("W2", cidMetricsArray(verticalMetrics_, appendVerticalMetric));
    // A variant that was never set matches neither test, and the entry is left out.
    if (const auto* name = std::get_if<Name>(&cidToGidMap_)) font.Add("CIDToGIDMap", *name);
    if (const auto* data = std::get_if<std::string>(&cidToGidMap_)) {
        font.Add("CIDToGIDMap", file.addStream({}, *data, Compression::flate));
    }
    return file.add(font);
}

Reference CidFontDef::writeDescriptor(FileWriter& file, Compression programCompression) const {
    CPdfDict descriptor = descriptor_.dictionary(faceName());
    // Adds the program's key to the descriptor, so it must run before the descriptor itself is
    // added to the file.
    if (program_) program_->write(file, descriptor, programCompression);
    return file.add(descriptor);
}

}  // namespace folioport::pdfwriter
