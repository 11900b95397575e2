#pragma once

#include <optional>

#include "graphics/fonts/files/CFontFileBase.h"
#include "graphics/fonts/files/EncodingNames.h"

namespace folioport::graphics {

/// What the clear text of a Type 1 font program tells: its name and its encoding. One thread uses it at a time.
class CFontFileType1 : public CFontFileBase {
public:
    using CFontFileBase::CFontFileBase;

    /// Never null. The bytes must outlive the object, and all names point into them.
    static std::unique_ptr<CFontFileType1> fromBuffer(std::string_view bytes);
    /// Null when the file can't be read.
    static std::unique_ptr<CFontFileType1> loadFile(const std::filesystem::path& file);

    /// Empty when the font has none.
    std::string_view postScriptName() const { return header().name; }
    /// Null when the font declares none.
    const EncodingNames* encodingNames() const { return header().encoding ? &*header().encoding : nullptr; }

    /// The program with this encoding in place of its own; unchanged when it has none.
    std::string writeWithEncoding(const EncodingNames& names) const;

private:
    struct Header {
        std::string_view name;
        std::optional<EncodingNames> encoding;
    };

    const Header& header() const;
    Header scanHeader() const;

    mutable std::optional<Header> header_;
};

}  // namespace folioport::graphics
