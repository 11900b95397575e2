#include "components/pdfreader/file/security/StandardSecurityHandler.h"

#include "components/common/pdf/pdfDocEncoding.h"
#include "components/pdfreader/objects/PdfDict.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

constexpr int cryptFilterRevision = 4;  // also the version that goes with it
constexpr std::size_t shortestFileKey = 5;
constexpr std::size_t longestFileKey = 16;
constexpr std::size_t passwordEntrySize = 32;

/// In bytes. Programs write it in bits or in bytes, wherever it stands.
std::size_t keyLengthIn(const PdfObject& length, std::size_t otherwise) {
    const auto number = static_cast<std::size_t>(length.asInt64());
    const std::size_t bytes = number >= shortestFileKey * 8 ? number / 8 : number;
    return bytes >= shortestFileKey && bytes <= longestFileKey ? bytes : otherwise;
}

std::size_t meaningfulUserEntrySize(int revision) { return revision == 2 ? passwordEntrySize : passwordEntrySize / 2; }

std::optional<std::string> inWesternCodePage(std::string_view utf8) {
    std::string bytes;
    while (!utf8.empty()) {
        if (!CodePage::of(1252).encode(takeCharacter(utf8), bytes)) return std::nullopt;
    }
    return bytes;
}

/// The bytes that programs make of a password.
std::vector<std::string> spellingsOf(const std::optional<std::string>& password) {
    std::vector<std::string> spellings;
    if (!password) return spellings;
    for (const auto& bytes : {pdf::toPdfDocEncoding(*password), inWesternCodePage(*password), password}) {
        if (bytes && std::ranges::find(spellings, *bytes) == spellings.end()) spellings.push_back(*bytes);
    }
    return spellings;
}

}  // namespace

StandardSecurityHandler::StandardSecurityHandler(const PdfObject& encrypt, std::string_view fileIdentifier)
    : ownerEntry_(encrypt.dictGet("O").asString()), userEntry_(encrypt.dictGet("U").asString()) {
    security_.revision = encrypt.dictGet("R").asInt();
    security_.identifier = fileIdentifier;
    security_.permissions = encryption_.permissionFlags = static_cast<std::int32_t>(encrypt.dictGet("P").asInt64());
    isOk_ = encrypt.dictGet("P").isInt() && ownerEntry_.size() >= passwordEntrySize &&
            userEntry_.size() >= meaningfulUserEntrySize(security_.revision) &&
            (security_.revision == cryptFilterRevision ? readCryptFilters(encrypt) : readPlainRc4(encrypt));
}

bool StandardSecurityHandler::readPlainRc4(const PdfObject& encrypt) {
    const int version = encrypt.dictGet("V").asInt();
    if (security_.revision > 2) security_.keyLength = keyLengthIn(encrypt.dictGet("Length"), shortestFileKey);
    encryption_.strings = encryption_.streams = encryption_.embeddedFiles = pdf::Cipher::rc4;
    return (version == 1 || version == 2) && (security_.revision == 2 || security_.revision == 3);
}

bool StandardSecurityHandler::readCryptFilters(const PdfObject& encrypt) {
    const PdfDict& filters = encrypt.dictGet("CF").asDict();
    encryption_.cryptFilters["Identity"] = encryption_.cryptFilters[""] = std::nullopt;
    security_.keyLength = keyLengthIn(encrypt.dictGet("Length"), longestFileKey);
    bool asksAtAttachments = false;
    for (std::size_t i = 0; i < filters.length(); ++i) {
        const PdfObject& filter = filters.valueAt(i);
        const std::string_view method = filter.dictGet("CFM").asName();
        const std::string name(filters.keyAt(i));
        if (method == "AESV2") {
            encryption_.cryptFilters.emplace(name, pdf::Cipher::aes);
        } else if (method == "V2") {
            encryption_.cryptFilters.emplace(name, pdf::Cipher::rc4);
            const PdfObject& length = filter.dictGet("Length");
            if (length.isInt()) security_.keyLength = keyLengthIn(length, longestFileKey);
        } else if (method == "None" || method.empty()) {
            encryption_.cryptFilters.emplace(name, std::nullopt);
        }
        asksAtAttachments |= filter.dictGet("AuthEvent").isNameOf("EFOpen");
    }

    const auto choose = [&](const PdfObject& name, Encryption::Method& method) {
        const auto found = encryption_.cryptFilters.find(name.asName());
        if (found != encryption_.cryptFilters.end()) method = found->second;
        if (method == pdf::Cipher::aes) security_.keyLength = longestFileKey;
        return found != encryption_.cryptFilters.end();
    };
    const bool knowsMethods =
        choose(encrypt.dictGet("StrF"), encryption_.strings) && choose(encrypt.dictGet("StmF"), encryption_.streams);
    choose(encrypt.dictGet("EFF", "StmF"), encryption_.embeddedFiles);
    guardsOnlyAttachments_ = asksAtAttachments && !encryption_.strings && !encryption_.streams;

    const PdfObject& metadata = encrypt.dictGet("EncryptMetadata");
    security_.encryptsMetadata = encryption_.encryptsMetadata = !metadata.isBool() || metadata.asBool();
    return knowsMethods && encrypt.dictGet("V").asInt() == cryptFilterRevision;
}

std::optional<Encryption> StandardSecurityHandler::tryPasswords(const Passwords& passwords) const {
    for (const std::string& owner : spellingsOf(passwords.owner)) {
        if (auto granted = grantAccess(pdf::userPasswordIn(security_, ownerEntry_, owner), true)) return granted;
    }
    for (const std::string& user : spellingsOf(passwords.user)) {
        if (auto granted = grantAccess(user, false)) return granted;
    }
    if (auto granted = grantAccess("", false)) return granted;
    return guardsOnlyAttachments_ ? std::optional(encryption_) : std::nullopt;
}

std::optional<Encryption> StandardSecurityHandler::grantAccess(std::string_view userPassword, bool isOwner) const {
    const std::string key = pdf::fileKey(security_, ownerEntry_, userPassword);
    if (!userEntry_.starts_with(
            pdf::userEntry(security_, key).substr(0, meaningfulUserEntrySize(security_.revision)))) {
        return std::nullopt;
    }
    Encryption granted = encryption_;
    granted.ownerPasswordOk = isOwner;
    granted.fileKey = key;
    if (security_.revision == cryptFilterRevision) granted.fileKey.resize(longestFileKey);
    return granted;
}

}  // namespace folioport::pdfreader
