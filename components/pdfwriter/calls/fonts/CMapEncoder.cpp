/*
 * Maps characters to codes, codes to CIDs, and writes the CMap for a font. The first two use
 * separate tables: codes_ is filled one character at a time, tree_ from an XML file, and neither
 * changes the other. Without a tree, decoding reads two bytes as one CID; with one, it lengthens
 * the code until an entry with a CID is found.
 */
#include "components/pdfwriter/calls/fonts/CMapEncoder.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/FileWriter.h"
#include "platform/files/bigEndian.h"
#include "platform/text/numbers.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::pdfwriter {
namespace {

constexpr std::size_t longestCMapCode = 4;

}  // namespace

std::string CMapEncoder::CodeForUnicode(char32_t character) const {
    const auto code = codes_.find(character);
    return code == codes_.end() ? std::string() : code->second;
}

void CMapEncoder::SetCodeForUnicode(char32_t character, std::string code) {
    require(code.size() <= longestCMapCode, CPdfError::invalidParameter);
    codes_[character] = std::move(code);
}

void CMapEncoder::LoadCMapXml(const std::filesystem::path& file) {
    const auto document = XmlDocument::load(file);
    const pugi::xml_node root = document->root();
    if (root.name() != std::string_view("PDF-CMap")) return;
    const std::string_view name = root.attribute("name").value();
    // Comes after the root check, so a foreign file keeps the codes loaded before. An identity
    // CMap stops right here, as having no tree already means two bytes for each CID.
    tree_.reset();
    if (name == "Identity" || name == "Identity-H" || name == "Identity-V") return;
    tree_.emplace();
    readVectors(root, {});
}

void CMapEncoder::readVectors(pugi::xml_node parent, const std::string& prefix) {
    if (prefix.size() == longestCMapCode) return;
    for (const pugi::xml_node vector : parent.children("Vector")) {
        const auto numberOf = [&](const char* name) { return leadingNumber(vector.attribute(name).value()); };
        const std::int32_t byte = numberOf("index");
        if (byte < 0 || byte > UINT8_MAX) continue;
        const std::string code = prefix + static_cast<char>(byte);
        // Bytes that only begin codes need an entry too, since DecodeCID stops at the first
        // beginning it does not find.
        if (numberOf("isvector") == 1) {
            (*tree_)[code] = std::nullopt;
            readVectors(vector, code);
        } else {
            (*tree_)[code] = numberOf("cid");
        }
    }
}

CMapEncoder::Decoded CMapEncoder::DecodeCID(std::string_view codes) const {
    if (!tree_)
        return codes.size() < 2 ? Decoded{0, codes.size()} : Decoded{std::uint16_t(bigEndianAt(codes, 0, 2)), 2};
    for (std::size_t length = 1; length <= codes.size(); ++length) {
        const auto entry = tree_->find(codes.substr(0, length));
        // An unknown beginning gives CID 0 and uses up the bytes tried so far. If 81 only begins
        // codes and 81 FF is not in the tree, the length is 2. Empty input gives length 0, so a
        // loop over codes must stop by itself at the end.
        if (entry == tree_->end()) return {0, length};
        if (entry->second) return {*entry->second, length};
    }
    return {0, codes.size()};
}

CPdfObject CMapEncoder::write(FileWriter& file) const {
    if (!program_) return Name{name()};
    CPdfDict cmap = cmapDictionary(info_.name, info_.systemInfo, info_.writingMode);
    // The name wins when both are set. Otherwise the base program becomes a stream of its own,
    // added before the one that refers to it.
    if (!info_.useCMapName.empty()) {
        cmap.Add("UseCMap", Name{info_.useCMapName});
    } else if (!info_.useCMapProgram.empty()) {
        cmap.Add("UseCMap", file.addStream({}, info_.useCMapProgram, Compression::flate));
    }
    return file.addStream(std::move(cmap), *program_, Compression::flate);
}

}  // namespace folioport::pdfwriter
