#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport {

/// How the fonts of a book are obfuscated; the numbers are those of the option.
enum class FontEncryption { none = 0, uuidKey = 1, sha1Key = 2 };

struct SystemFontFile {
    std::filesystem::path path;
    bool bold;
    bool italic;
};

/// Installed fonts for an EPUB book (class CKwBookFonts). It is a component, so that the libraries for fonts and
/// digests are loaded only for a book that embeds fonts.
class IKwBookFonts : public virtual IUnknown {
public:
    /// The face of an installed family that is nearest to the style. Nothing for a stand-in, and for what no reading
    /// program takes: a collection of fonts, or a Type 1 font.
    virtual HRESULT FindSystemFontFile(std::string_view family, bool bold, bool italic,
                                       std::optional<SystemFontFile>& face) = 0;
    /// Copies a font and ties it to the book with that identifier ("urn:uuid:…"), with which a reading program undoes
    /// it.
    virtual HRESULT ObfuscateFontFile(const std::filesystem::path& source, const std::filesystem::path& destination,
                                      std::string_view identifier, FontEncryption encryption) = 0;
};

}  // namespace folioport
