/*
 * Keeps passwords, permissions and key settings, and makes from them the encryption dictionary and
 * the key for one save. The password comes first, as the other setters but SetEncryptOff refuse to
 * work without it. Prepare works on a copy of the settings, so that the next save starts from the
 * same ones.
 */
#include "components/pdfwriter/document/CPdfEncryptDict.h"

#include "components/pdfwriter/file/choice.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::int32_t shortKeyRevision = 2;
constexpr std::int32_t longKeyRevision = 3;
constexpr std::int32_t shortestKey = 5;
constexpr std::int32_t longestKey = 16;
constexpr std::size_t identifierSize = 16;

}  // namespace

void CPdfEncryptDict::SetPDFPassword(std::string_view ownerPassword, std::string_view userPassword) {
    require(!ownerPassword.empty(), CPdfError::invalidPassword);
    ownerPassword_ = pdf::passwordBytes(ownerPassword);
    userPassword_ = pdf::passwordBytes(userPassword);
    on_ = true;
}

void CPdfEncryptDict::SetPDFPermission(std::int32_t permissions) {
    requirePassword();
    security_.permissions = permissions;
}

void CPdfEncryptDict::SetPDFEncryptionMode(std::int32_t mode, std::int32_t keyLength) {
    requirePassword();
    require(mode == shortKeyRevision || mode == longKeyRevision, CPdfError::invalidParameter);
    // Mode 2 overrides whatever length was given: (2, 16) yields 5 bytes. (3, 0) yields 16, and
    // (3, 4) throws invalidKeyLength.
    if (mode == shortKeyRevision) keyLength = shortestKey;
    if (keyLength == 0) keyLength = longestKey;
    require(within(keyLength, shortestKey, longestKey), CPdfError::invalidKeyLength);
    security_.revision = mode;
    security_.keyLength = keyLength;
    if (mode == longKeyRevision) objects_.requireVersion(Version::pdf14);
}

void CPdfEncryptDict::SetEncryptOn() {
    requirePassword();
    on_ = true;
}

std::optional<CPdfEncryptDict::Protection> CPdfEncryptDict::Prepare() const {
    if (!on_) return std::nullopt;
    pdf::Security security = security_;
    security.identifier = pdf::ciphers()->RandomBytes(identifierSize);
    // The order is fixed: the owner entry goes into the key, and the key into the user entry.
    const std::string ownerEntry = pdf::ownerEntry(security, ownerPassword_, userPassword_);
    const std::string key = pdf::fileKey(security, ownerEntry, userPassword_);

    // V is one below R here: 1 with 2, and 2 with 3.
    CPdfDict dictionary{{"Filter", Name{"Standard"}},
                        {"V", security.revision - 1},
                        {"R", security.revision},
                        {"O", String{ownerEntry}},
                        {"U", String{pdf::userEntry(security, key)}},
                        {"P", security.permissions}};
    // Counted in bits: 16 bytes give 128.
    if (security.revision == longKeyRevision) dictionary.Add("Length", security.keyLength * 8);
    return Protection{key, {security.identifier}, std::move(dictionary)};
}

void CPdfEncryptDict::requirePassword() const {
    // SetPDFPassword refuses an empty owner password, so an empty one means that none was set.
    require(!ownerPassword_.empty(), CPdfError::encryptDictionaryNotFound);
}

}  // namespace folioport::pdfwriter
