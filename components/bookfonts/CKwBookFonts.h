#pragma once

#include "components/common/ResultKeeper.h"
#include "interfaces/IKwBookFonts.h"

namespace folioport {

/// Finds the fonts that a book embeds, and obfuscates them.
class CKwBookFonts : public virtual IKwBookFonts, public common::ResultKeeper {
public:
    HRESULT FindSystemFontFile(std::string_view family, bool bold, bool italic,
                               std::optional<SystemFontFile>& face) override;
    HRESULT ObfuscateFontFile(const std::filesystem::path& source, const std::filesystem::path& destination,
                              std::string_view identifier, FontEncryption encryption) override;
};

}  // namespace folioport
