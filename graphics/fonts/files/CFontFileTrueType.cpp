/*
 * Opens one face of a TrueType or OpenType file, answers questions about its tables, glyphs and
 * codes, and writes it out again through rewriteTrueType or, with CFF outlines, as it stands. An
 * object reaches a caller only after parseTables has found no fault in it. From then on only the
 * glyph names change, which are read at the first question for one.
 */
#include "graphics/fonts/files/CFontFileTrueType.h"

#include <algorithm>

#include "graphics/fonts/files/CFontFileType1C.h"
#include "graphics/fonts/files/cmapFormats.h"
#include "graphics/fonts/files/readPostNames.h"
#include "graphics/fonts/files/rewriteTrueType.h"
#include "graphics/fonts/files/sfnt.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {

std::unique_ptr<CFontFileTrueType> CFontFileTrueType::fromBuffer(std::string_view bytes, int faceIndex) {
    return fromFontFile({bytes, nullptr, faceIndex});
}

std::unique_ptr<CFontFileTrueType> CFontFileTrueType::fromFontFile(const FontFile& file, Fault* fault) {
    // The constructor is private, so std::make_unique can't call it.
    std::unique_ptr<CFontFileTrueType> font(new CFontFileTrueType(file));
    const Fault found = font->parseTables(file.faceIndex);
    if (fault) *fault = found;
    return found == Fault::none ? std::move(font) : nullptr;
}

std::unique_ptr<CFontFileTrueType> CFontFileTrueType::loadFile(const std::filesystem::path& file, int faceIndex) {
    const auto bytes = loadWholeFile(file);
    // The string goes along as the owner too, since the object only keeps a view of it.
    return bytes ? fromFontFile({*bytes, bytes, faceIndex}) : nullptr;
}

// The order counts: readHeaders uses "head" and "maxp" without a test for null, and checkLoca
// needs the entry format and glyph count that readHeaders sets. A table missing from an unsound
// directory is put down to damage, as its record may have been dropped.
CFontFileTrueType::Fault CFontFileTrueType::parseTables(int faceIndex) {
    const auto start = directoryOffset(faceIndex);
    if (!start) return Fault::noSuchFace;
    if (!readDirectory(*start)) return Fault::damaged;
    if (!hasRequiredTables()) return hasSoundDirectory_ ? Fault::missingTable : Fault::damaged;
    return readCmaps() && readHeaders() && (isOpenTypeCff_ || checkLoca()) ? Fault::none : Fault::damaged;
}

// A plain file has one directory, at 0. A collection has its face count at 8 and then an offset of
// four bytes for each face: that of face 2 stands at 12 + 4 * 2 = 20.
std::optional<std::int64_t> CFontFileTrueType::directoryOffset(int faceIndex) const {
    if (!isCollection()) return faceIndex == 0 ? std::optional(0) : std::nullopt;
    bool ok = faceIndex >= 0;
    const std::int64_t faceCount = readUInt32(8, ok);
    const std::int64_t offset = readUInt32(12 + std::int64_t{4} * faceIndex, ok);
    return ok && faceIndex < faceCount ? std::optional(offset) : std::nullopt;
}

bool CFontFileTrueType::readDirectory(std::int64_t start) {
    bool ok = true;
    const int count = readUInt16(start + 4, ok);
    // The directory itself must lie wholly in the file, while a table that doesn't is only noted
    // in hasSoundDirectory_.
    if (!ok || !isRangeInFile(start, sfnt::headerSize + count * sfnt::tableRecordSize)) return false;
    isOpenTypeCff_ = bytes().substr(start).starts_with(sfnt::cffVersion);
    for (int index = 0; index < count; ++index) {
        const std::int64_t record = start + sfnt::headerSize + index * sfnt::tableRecordSize;
        const std::uint32_t offset = readUInt32(record + 8, ok), length = readUInt32(record + 12, ok);
        hasSoundDirectory_ &= isRangeInFile(offset, length);
        // In a file of 1000 bytes, a table at 900 with a length of 200 keeps 100 bytes, and one at
        // 1001 is dropped, because substr throws for a start behind the end.
        if (offset > bytes().size()) continue;
        const std::uint32_t lengthInFile = bytes().substr(offset, length).size();
        tables_.push_back({bytes().substr(record, 4), offset, lengthInFile});
    }
    return true;
}

bool CFontFileTrueType::hasRequiredTables() const {
    const bool hasOutlines = isOpenTypeCff_ ? findTable("CFF ") != nullptr : findTable("loca") && findTable("glyf");
    return hasOutlines && findTable("head") && findTable("hhea") && findTable("maxp") && findTable("hmtx");
}

bool CFontFileTrueType::readCmaps() {
    const TableEntry* table = findTable("cmap");
    // A font without codes can still be opened; its glyphs are then found by number or name.
    if (!table || table->length == 0) return true;
    bool ok = true;
    const std::int64_t start = table->offset;
    const int count = readUInt16(start + 2, ok);
    for (int index = 0; index < count && ok; ++index) {
        const std::int64_t record = start + 4 + 8 * index;
        // Subtable offsets count from the start of "cmap", but CmapEntry keeps them from the start
        // of the file.
        const std::int64_t offset = start + readUInt32(record + 4, ok);
        cmaps_.push_back({readUInt16(record, ok), readUInt16(record + 2, ok), offset, readUInt16(offset, ok),
                          cmapSubtableLength(*this, offset, ok)});
    }
    return ok;
}

bool CFontFileTrueType::readHeaders() {
    bool ok = true;
    const std::int64_t head = findTable("head")->offset;
    unitsPerEm_ = readUInt16(head + sfnt::headUnitsPerEm, ok);
    // The box is four signed numbers of two bytes in a row.
    for (int side = 0; side < std::ssize(fontBox_); ++side) {
        fontBox_[side] = readInt16(head + sfnt::headBox + 2 * side, ok);
    }
    hasLongLoca_ = readInt16(head + sfnt::headLocaFormat, ok) != 0;
    glyphCount_ = readUInt16(std::int64_t{findTable("maxp")->offset} + sfnt::maxpGlyphCount, ok);
    metricCount_ = bigEndianAt(tableBytes("hhea"), sfnt::hheaMetricCount, 2);
    metrics_ = tableBytes("hmtx");
    loca_ = tableBytes("loca");
    return ok;
}

bool CFontFileTrueType::checkLoca() {
    const int entrySize = hasLongLoca_ ? 4 : 2;
    // "loca" has one entry more than there are glyphs. With 20 bytes of short entries it serves 20
    // / 2 - 1 = 9 glyphs, even if "maxp" promises 12. An empty table gives -1, which skips the
    // loop and fails at the end.
    glyphCount_ = std::min<std::int64_t>(glyphCount_, std::ssize(loca_) / entrySize - 1);
    for (int glyph = 0; glyph <= glyphCount_; ++glyph) {
        if (bigEndianAt(loca_, glyph * entrySize, entrySize) > bytes().size()) return false;
    }
    return glyphCount_ >= 0;
}

// The bits are tested from the most generous down, so with several set the widest permission wins:
// 12, which is 8 and 4, gives editable. With none of the three the font is installable.
CFontFileTrueType::EmbeddingPermission CFontFileTrueType::embeddingPermission() const {
    constexpr int typeField = 8, editableBit = 8, previewBit = 4, restrictedBit = 2;
    const std::string_view table = tableBytes("OS/2");
    if (table.size() < typeField + 2) return EmbeddingPermission::unknown;
    const std::uint32_t type = bigEndianAt(table, typeField, 2);
    if (type & editableBit) return EmbeddingPermission::editable;
    if (type & previewBit) return EmbeddingPermission::printAndPreview;
    return type & restrictedBit ? EmbeddingPermission::restricted : EmbeddingPermission::installable;
}

const CFontFileTrueType::TableEntry* CFontFileTrueType::findTable(std::string_view tag) const {
    const auto table = std::ranges::find(tables_, tag, &TableEntry::tag);
    return table == tables_.end() ? nullptr : &*table;
}

std::string_view CFontFileTrueType::tableBytes(std::string_view tag) const {
    const TableEntry* table = findTable(tag);
    return table ? bytes().substr(table->offset, table->length) : std::string_view();
}

int CFontFileTrueType::advance(int glyph) const {
    // "hmtx" gives an advance only to the first metricCount_ glyphs, and the later ones share the
    // last. With 3 metrics, glyph 10 reads at 4 * 2 = 8.
    return metricCount_ == 0 || glyph < 0 ? 0 : bigEndianAt(metrics_, 4 * std::min(glyph, metricCount_ - 1), 2);
}

int CFontFileTrueType::leftSideBearing(int glyph) const {
    if (glyph < 0 || glyph >= glyphCount_) return 0;
    // Behind the pairs of advance and bearing stand bearings alone. With 3 metrics, glyph 5 has
    // its own at 4 * 3 + 2 * 2 = 16.
    const int position = glyph < metricCount_ ? 4 * glyph + 2 : 4 * metricCount_ + 2 * (glyph - metricCount_);
    return static_cast<std::int16_t>(bigEndianAt(metrics_, position, 2));
}

std::uint32_t CFontFileTrueType::glyphOffset(int glyph) const {
    // Short entries hold half the offset: 50 stands for 100.
    return hasLongLoca_ ? bigEndianAt(loca_, 4 * glyph) : 2 * bigEndianAt(loca_, 2 * glyph, 2);
}

int CFontFileTrueType::cmapIndexOf(int platform, int encoding) const {
    const auto cmap = std::ranges::find_if(
        cmaps_, [&](const CmapEntry& entry) { return entry.platform == platform && entry.encoding == encoding; });
    return cmap == cmaps_.end() ? -1 : cmap - cmaps_.begin();
}

// The -1 of cmapIndexOf may be passed straight in and gives glyph 0.
std::uint16_t CFontFileTrueType::glyphForCode(int cmapIndex, std::uint32_t code) const {
    return cmapIndex < 0 || cmapIndex >= cmapCount() ? 0 : glyphInCmap(*this, cmaps_[cmapIndex], code);
}

std::uint16_t CFontFileTrueType::glyphForName(std::string_view name) const {
    // Threads may ask for their first name at the same time; one reads the table and the others
    // wait for it.
    std::call_once(glyphNamesRead_, [&] { glyphNames_ = readPostNames(tableBytes("post"), glyphCount_); });
    const auto entry = glyphNames_.find(name);
    return entry == glyphNames_.end() ? 0 : entry->second;
}

std::unique_ptr<CFontFileType1C> CFontFileTrueType::cffOutlines() const {
    return isOpenTypeCff_ ? CFontFileType1C::fromBuffer(tableBytes("CFF ")) : nullptr;
}

std::vector<std::uint16_t> CFontFileTrueType::cffCidToGidMap() const {
    const auto outlines = cffOutlines();
    return outlines ? outlines->cidToGidMap() : std::vector<std::uint16_t>();
}

std::string CFontFileTrueType::writeRepaired(std::optional<std::string_view> fontName, const CodeMap* codeMap) const {
    return isOpenTypeCff_ ? std::string() : rewriteTrueType(*this, {.fontName = fontName, .codeMap = codeMap});
}

// With CFF outlines neither the codes nor the choice of glyphs has an effect.
std::string CFontFileTrueType::writeSubset(const CodeMap* codeMap,
                                           std::optional<std::span<const std::uint16_t>> glyphs) const {
    return isOpenTypeCff_ ? writeCffPassThrough() : rewriteTrueType(*this, {.codeMap = codeMap, .glyphs = glyphs});
}

std::string CFontFileTrueType::writeCffPassThrough() const {
    if (!isOpenTypeCff_) return {};
    // A face in a collection needs a directory of its own, as its offsets count from the start of
    // the collection. A single file is copied whole.
    return isCollection() ? sfnt::assemble(sfnt::cffVersion, copyOfTables(*this)) : std::string(bytes());
}

}  // namespace folioport::graphics
