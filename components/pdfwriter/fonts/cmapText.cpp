/*
 * Writes CMaps as PostScript text, from codes either to CIDs or to Unicode texts. Both kinds share
 * one frame and one loop over the codes, and hand in a function that appends the value of a code.
 */
#include "components/pdfwriter/fonts/cmapText.h"

#include <algorithm>

#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {
namespace {

// The format allows no more entries between a begin and its end.
constexpr int entriesPerCMapBlock = 100;
constexpr std::size_t longestMappedText = 256;  // in UTF-16 units, as the format has it

// The numbers are written into the CMap as its type, so they can't be changed freely.
enum CMapType { toCids = 1, toTexts = 2 };

// High byte first: 0x1234 in two bytes is shifted by 8, then by 0, and gives <1234>.
void appendCode(std::string& cmap, int code, int bytes) {
    cmap += '<';
    while (bytes-- > 0) appendHexByte(cmap, code >> 8 * bytes);
    cmap += '>';
}

/// The codes 1 to `lastCode`, each followed by what `appendValue` writes.
std::string wholeCMap(CMapType type, std::string_view name, int bytesPerCode, int lastCode, auto appendValue) {
    const std::string entryKind = type == toTexts ? "bfchar" : "cidchar";
    std::string cmap = "/CIDInit /ProcSet findresource begin\n12 dict begin\nbegincmap\n";
    cmap += "/CIDSystemInfo\n<< /Registry (Adobe)\n /Ordering (";
    cmap += type == toTexts ? "UCS" : "Identity";
    cmap += ")\n /Supplement 0\n >> def\n/CMapName ";
    appendName(cmap, name);
    cmap += " def\n/CMapType " + std::to_string(type) + " def\n1 begincodespacerange\n";
    cmap += bytesPerCode == 1 ? "<00> <FF>" : "<0000> <FFFF>";
    cmap += "\nendcodespacerange\n";
    // Up to code 250 this makes blocks of 100, 100 and 50. With a last code of 0 there is none.
    for (int first = 1; first <= lastCode; first += entriesPerCMapBlock) {
        const int count = std::min(entriesPerCMapBlock, lastCode + 1 - first);
        cmap += std::to_string(count) + " begin" + entryKind + '\n';
        for (int code = first; code < first + count; ++code) {
            appendCode(cmap, code, bytesPerCode);
            appendValue(cmap += ' ', code);
            cmap += '\n';
        }
        cmap += "end" + entryKind + '\n';
    }
    return cmap + "endcmap\nCMapName currentdict /CMap defineresource pop\nend\nend\n";
}

}  // namespace

CPdfDict cmapDictionary(const std::string& name, const CidSystemInfo& systemInfo, int writingMode) {
    CPdfDict dictionary{{"Type", Name{"CMap"}}};
    // An empty name or an incomplete collection leaves its key out.
    if (!name.empty()) dictionary.Add("CMapName", Name{name});
    if (systemInfo.isComplete()) dictionary.Add("CIDSystemInfo", systemInfo.dictionary());
    dictionary.Add("WMode", writingMode);
    return dictionary;
}

std::string toUnicodeCMapText(int bytesPerCode, std::uint16_t lastCode,
                              const std::function<std::u16string(std::uint16_t)>& textOf) {
    return wholeCMap(toTexts, "Adobe-Identity-UCS", bytesPerCode, lastCode, [&](std::string& cmap, int code) {
        cmap += '<';
        // UTF-16 with the high byte first: "A" becomes <0041>, and an empty text <>.
        for (const char16_t unit : textOf(code).substr(0, longestMappedText)) {
            appendHexByte(cmap, unit >> 8);
            appendHexByte(cmap, unit);
        }
        cmap += '>';
    });
}

std::string cidCMapText(std::string_view name, std::span<const std::uint16_t> cids) {
    // The first CID belongs to code 0, which gets no entry: four CIDs give the codes 1 to 3.
    return wholeCMap(toCids, name, 2, cids.size() - 1,
                     [&](std::string& cmap, int code) { appendInteger(cmap, cids[code]); });
}

}  // namespace folioport::pdfwriter
