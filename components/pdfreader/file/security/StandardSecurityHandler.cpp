/*
 * Reads the encryption dictionary and tests passwords against its "U" entry. The constructor fills
 * two members side by side: security_, from which keys are computed, and encryption_, which
 * grantAccess copies and completes with the key. An owner password isn't tested itself: it yields
 * a user password out of "O", which then takes the same test. When no password fits, a file that
 * guards only its attachments still opens, but without a key.
 */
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
    // 128 is taken for bits and gives 16 bytes, 16 is taken for bytes, and 40 gives 5. From 17 to
    // 39 a number fits neither way and gives `otherwise`, as does a negative one, which turns huge
    // here.
    const auto number = static_cast<std::size_t>(length.asInt64());
    const std::size_t bytes = number >= shortestFileKey * 8 ? number / 8 : number;
    return bytes >= shortestFileKey && bytes <= longestFileKey ? bytes : otherwise;
}

// From revision 3 on, just the first 16 of the 32 bytes are computed from the key; the rest is
// filling.
std::size_t meaningfulUserEntrySize(int revision) { return revision == 2 ? passwordEntrySize : passwordEntrySize / 2; }

std::optional<std::string> inWesternCodePage(std::string_view utf8) {
    std::string bytes;
    while (!utf8.empty()) {
        // One character outside the code page rules out this whole spelling.
        if (!CodePage::of(1252).encode(takeCharacter(utf8), bytes)) return std::nullopt;
    }
    return bytes;
}

/// The bytes that programs make of a password.
std::vector<std::string> spellingsOf(const std::optional<std::string>& password) {
    std::vector<std::string> spellings;
    if (!password) return spellings;
    // "abc" is the same in all three and is tried once; "é" is one byte in the first two and two
    // bytes in UTF-8, which makes two spellings.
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
    // Some programs write the flags unsigned: 4294967292 becomes -4, with the same bits.
    security_.permissions = encryption_.permissionFlags = static_cast<std::int32_t>(encrypt.dictGet("P").asInt64());
    const bool isSupported =
        encrypt.dictGet("V").asInt() >= cryptFilterRevision ? readCryptFilters(encrypt) : readPlainRc4(encrypt);
    // Without this, tryPasswords tests nothing and can at most open a file that guards only
    // attachments.
    checksPasswords_ = isSupported && encrypt.dictGet("P").isInt() && ownerEntry_.size() >= passwordEntrySize &&
                       userEntry_.size() >= meaningfulUserEntrySize(security_.revision);
}

bool StandardSecurityHandler::readPlainRc4(const PdfObject& encrypt) {
    const int version = encrypt.dictGet("V").asInt();
    if (security_.revision > 2) security_.keyLength = keyLengthIn(encrypt.dictGet("Length"), shortestFileKey);
    encryption_.strings = encryption_.streams = encryption_.embeddedFiles = pdf::Cipher::rc4;
    return (version == 1 || version == 2) && (security_.revision == 2 || security_.revision == 3);
}

bool StandardSecurityHandler::readCryptFilters(const PdfObject& encrypt) {
    const PdfDict& filters = encrypt.dictGet("CF").asDict();
    // A starting value, which the filters below may replace.
    security_.keyLength = keyLengthIn(encrypt.dictGet("Length"), longestFileKey);
    for (std::size_t i = 0; i < filters.length(); ++i) {
        encryption_.cryptFilters.emplace(filters.keyAt(i), useFilter(filters, filters.keyAt(i)));
        guardsOnlyAttachments_ |= filters.valueAt(i).dictGet("AuthEvent").isNameOf("EFOpen");
    }
    // The filters in use come after the loop over those listed, as each RC4 filter with a length
    // sets keyLength. The one for streams comes last and so prevails, unless AES then demands 16
    // bytes.
    encryption_.embeddedFiles = useFilter(filters, encrypt.dictGet("EFF", "StmF").asName());
    encryption_.strings = useFilter(filters, encrypt.dictGet("StrF").asName());
    encryption_.streams = useFilter(filters, encrypt.dictGet("StmF").asName());
    for (const auto& method : {encryption_.embeddedFiles, encryption_.strings, encryption_.streams}) {
        if (method == pdf::Cipher::aes) security_.keyLength = longestFileKey;
    }
    // "EFOpen" counts only when strings and streams are in the clear; otherwise the document can't
    // be read without a password.
    guardsOnlyAttachments_ &= !encryption_.strings && !encryption_.streams;

    const PdfObject& metadata = encrypt.dictGet("EncryptMetadata");
    // Metadata count as encrypted unless the entry is plainly false.
    security_.encryptsMetadata = encryption_.encryptsMetadata = !metadata.isBool() || metadata.asBool();
    return knowsAllCiphers_ && encrypt.dictGet("V").asInt() == cryptFilterRevision &&
           security_.revision == cryptFilterRevision;
}

Encryption::Method StandardSecurityHandler::useFilter(const PdfDict& filters, std::string_view name) {
    if (name.empty() || name == "Identity") return std::nullopt;
    const PdfObject& filter = filters.get(name);
    const std::string_view method = filter.dictGet("CFM").asName();
    // A filter that names no method leaves the data in the clear. A name without a dictionary goes
    // on and counts as an unknown cipher.
    if (filter.isDict() && (method.empty() || method == "None")) return std::nullopt;
    knowsAllCiphers_ &= method == "V2" || method == "AESV2";
    // Unknown methods end up here too, but they have cleared knowsAllCiphers_, so passwords aren't
    // checked.
    if (method != "V2") return pdf::Cipher::aes;
    const PdfObject& length = filter.dictGet("Length");
    if (length.isInt()) security_.keyLength = keyLengthIn(length, longestFileKey);
    return pdf::Cipher::rc4;
}

std::optional<Encryption> StandardSecurityHandler::tryPasswords(const Passwords& passwords) const {
    if (auto granted = checksPasswords_ ? checkPasswords(passwords) : std::nullopt) return granted;
    return guardsOnlyAttachments_ ? std::optional(encryption_) : std::nullopt;
}

std::optional<Encryption> StandardSecurityHandler::checkPasswords(const Passwords& passwords) const {
    // The owner comes first, so that a password given as both gets the owner's rights if it can. A
    // wrong one yields a useless user password, which grantAccess turns down.
    for (const std::string& owner : spellingsOf(passwords.owner)) {
        if (auto granted = grantAccess(pdf::userPasswordIn(security_, ownerEntry_, owner), true)) return granted;
    }
    for (const std::string& user : spellingsOf(passwords.user)) {
        if (auto granted = grantAccess(user, false)) return granted;
    }
    // Many files have an empty user password and open without asking for one.
    return grantAccess("", false);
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
    // The test above needs the key at its computed length; for decryption a key of 5 bytes is
    // filled up with 11 zero bytes.
    if (security_.revision == cryptFilterRevision) granted.fileKey.resize(longestFileKey);
    return granted;
}

}  // namespace folioport::pdfreader
