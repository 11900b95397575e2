#include "components/pdfreader/cmaps/CMapTable.h"

#include <algorithm>

#include "components/pdfreader/cmaps/CMapTokenizer.h"
#include "components/pdfreader/objects/PdfObject.h"
#include "components/pdfreader/settings/EngineSettings.h"
#include "components/pdfreader/streams/Stream.h"
#include "platform/object/Failure.h"
#include "platform/text/numbers.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t largestCMapStream = 16 << 20;
constexpr std::size_t largestCMapXml = 64 << 20;
constexpr std::size_t mostCodeSpaces = 100;  // PostScript's limit; each is looked at for each code

std::uint32_t codeOfBytes(std::string_view bytes) {
    std::uint32_t code = 0;
    for (const unsigned char byte : bytes) code = code << 8 | byte;
    return code;
}

// Some producers write the sections of a ToUnicode map, where a CID is a string.
std::optional<std::uint32_t> cidOfToken(std::string_view token) {
    if (const auto digits = HexToken::parseCode(token)) return digits->number();
    return parseNumber<std::uint32_t>(token);
}

}  // namespace

std::shared_ptr<const CMapTable> CMapTable::load(const PdfObject& encoding, std::string_view collection,
                                                 const EngineSettings& settings, int depth) {
    // Files count their depth anew: they are kept for all documents, so none may lose its parent to a chain of streams.
    if (encoding.isName()) return settings.cmapFor(collection, encoding.asName());
    if (!encoding.isStream() || depth > deepestUseCMap) return nullptr;
    const std::string text = encoding.openStream()->readAll(largestCMapStream);
    const auto cmap = parse(text, collection, encoding.dictGet("CMapName").asName(), settings);
    if (!cmap->parent_) cmap->use(load(encoding.dictGet("UseCMap"), collection, settings, depth + 1));
    if (encoding.dictGet("WMode").asInt() == 1) cmap->writingMode_ = 1;
    return cmap->parent_ || cmap->longestMappedCode() > 0 ? cmap : nullptr;
}

std::shared_ptr<CMapTable> CMapTable::parse(std::string_view text, std::string_view collection, std::string_view name,
                                            const EngineSettings& settings, int depth) {
    auto cmap = std::make_shared<CMapTable>();
    cmap->collection_ = collection;
    cmap->name_ = name;
    CMapTokenizer tokens(text);
    std::string_view parentName;
    for (std::string_view previous, token; !(token = tokens.nextToken()).empty(); previous = token) {
        if (token == "usecmap" && previous.starts_with('/')) parentName = previous.substr(1);
        if (previous == "/WMode") cmap->writingMode_ = leadingNumber(token) == 1;
        if (token == "begincodespacerange") cmap->readCodeSpaces(tokens);
        if (token == "begincidchar" || token == "beginbfchar") cmap->readCids(tokens, false);
        if (token == "begincidrange" || token == "beginbfrange") cmap->readCids(tokens, true);
    }
    if (!parentName.empty()) cmap->use(settings.cmapFor(collection, parentName, depth + 1));
    return cmap;
}

std::shared_ptr<const CMapTable> CMapTable::identity(std::string_view name) {
    if (name != "Identity" && name != "Identity-H" && name != "Identity-V") return nullptr;
    auto cmap = std::make_shared<CMapTable>();
    cmap->name_ = name;
    cmap->writingMode_ = name == "Identity-V";
    cmap->isIdentity_ = true;
    cmap->codeSpaces_ = {{0, 0xFFFF, 2}};
    cmap->cids_[1].assign(0, 0xFFFF, 0);
    return cmap;
}

void CMapTable::readCodeSpaces(CMapTokenizer& tokens) {
    for (std::string_view first; !(first = tokens.nextOperand()).empty();) {
        const auto low = HexToken::parseCode(first);
        const auto high = HexToken::parseCode(tokens.nextOperand());
        if (low && high && low->bytes() == high->bytes() && codeSpaces_.size() < mostCodeSpaces)
            codeSpaces_.push_back({low->number(), high->number(), low->bytes()});
    }
}

void CMapTable::readCids(CMapTokenizer& tokens, bool asRanges) {
    for (std::string_view first; !(first = tokens.nextOperand()).empty();) {
        const auto low = HexToken::parseCode(first);
        const auto high = asRanges ? HexToken::parseCode(tokens.nextOperand()) : low;
        const auto cid = cidOfToken(tokens.nextOperand());
        if (low && high && cid && low->bytes() == high->bytes())
            cids_[low->bytes() - 1].assign(low->number(), high->number(), *cid);
    }
}

void CMapTable::use(std::shared_ptr<const CMapTable> parent) {
    if (parent) codeSpaces_.insert(codeSpaces_.end(), parent->codeSpaces_.begin(), parent->codeSpaces_.end());
    parent_ = std::move(parent);
}

CidCode CMapTable::decodeCid(std::string_view bytes) const {
    const int length = codeLength(bytes);
    const std::uint32_t code = codeOfBytes(bytes.substr(0, length));
    if (length > std::ssize(bytes)) return {.code = code, .length = static_cast<int>(bytes.size()), .isCut = true};
    return {code, length, cidOf(code, length)};
}

int CMapTable::CodeSpace::matchingBytes(std::string_view bytes) const {
    int count = 0;
    for (const std::uint8_t byte : bytes.substr(0, length)) {
        const int shift = 8 * (length - 1 - count);
        if (byte < (low >> shift & 0xFF) || byte > (high >> shift & 0xFF)) break;
        ++count;
    }
    return count;
}

// That of the shortest among the code spaces into which the bytes lead furthest, also when they leave it again. So the
// answer may lie beyond them.
int CMapTable::codeLength(std::string_view bytes) const {
    if (codeSpaces_.empty()) return std::max(longestMappedCode(), 1);
    int length = 1, furthest = 1;
    for (const CodeSpace& space : codeSpaces_) {
        const int reach = std::min(space.matchingBytes(bytes) + 1, space.length);
        if (reach == furthest) length = std::min(length, space.length);
        if (reach > furthest) length = space.length;
        furthest = std::max(furthest, reach);
    }
    return length;
}

bool CMapTable::beginsLongerCode(std::string_view bytes) const {
    const auto holdsAll = [&](const CodeSpace& space) { return space.matchingBytes(bytes) == std::ssize(bytes); };
    return codeLength(bytes) > std::ssize(bytes) && (codeSpaces_.empty() || std::ranges::any_of(codeSpaces_, holdsAll));
}

std::uint32_t CMapTable::cidOf(std::uint32_t code, int length) const {
    if (const auto* range = cids_[length - 1].find(code)) return range->value + (code - range->origin);
    return parent_ ? parent_->cidOf(code, length) : 0;
}

int CMapTable::longestMappedCode() const {
    int length = longestCode;
    while (length > 0 && cids_[length - 1].empty()) --length;
    return length;
}

void CMapTable::writeXml(const std::filesystem::path& file) const {
    XmlStringWriter xml;
    xml.writeNodeBegin("PDF-CMap", true);
    xml.writeAttribute("collection", collection_);
    xml.writeAttribute("name", name_);
    xml.writeNodeEnd("PDF-CMap", true, false);
    if (!isIdentity_) writeVectors(xml, {});
    xml.writeNodeEnd("PDF-CMap");
    xml.saveToFile(file);
}

void CMapTable::writeVectors(XmlStringWriter& xml, const std::string& prefix) const {
    if (xml.getXmlString().size() > largestCMapXml) throw Failure(errorFileFormat, "the CMap has too many codes");
    for (int byte = 0; byte < 256; ++byte) {
        const std::string bytes = prefix + static_cast<char>(byte);
        const bool goesOn = beginsLongerCode(bytes);
        const std::uint32_t cid = decodeCid(bytes).cid;
        if (!goesOn && cid == 0) continue;
        xml.writeNodeBegin("Vector", true);
        xml.writeAttribute("index", byte);
        xml.writeAttribute("isvector", int{goesOn});
        xml.writeAttribute("cid", cid);
        xml.writeNodeEnd("Vector", true, !goesOn);
        if (!goesOn) continue;
        writeVectors(xml, bytes);
        xml.writeNodeEnd("Vector");
    }
}

}  // namespace folioport::pdfreader
