#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "components/xps/markup/Dictionary.h"
#include "components/xps/markup/Workload.h"
#include "components/xps/package/PartCache.h"
#include "interfaces/drawing/FontFile.h"
#include "interfaces/drawing/Picture.h"
#include "platform/files/PackageFolder.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::xps {

/// An unpacked XPS file. What pages share is read once; it is null when its part is missing or damaged. Any thread may
/// use it.
class Package {
public:
    /// Takes over the folder, and joins the parts that lie in pieces.
    explicit Package(TemporaryFolder folder);

    /// The part that lists the documents.
    std::optional<std::string> sequence() const;
    /// The part that an address means, seen from the part `source`.
    std::optional<std::string> find(std::string_view source, std::string_view address) const;

    /// The start of a part's bytes.
    std::string start(const std::string& part, std::size_t size) const;
    /// As readMarkup(); a failure names the part.
    std::shared_ptr<XmlDocument> markup(const std::string& part) const;

    std::shared_ptr<const Dictionary> dictionary(const std::string& part);
    std::shared_ptr<const FontFile> font(const std::string& part, std::int32_t faceIndex);
    /// Pictures are let go of and made again, which counts as the work of the page that asks.
    std::shared_ptr<const Picture> picture(const std::string& part, Workload& load);
    /// The picture with the alphas of another as its mask.
    std::shared_ptr<const Picture> maskedPicture(const std::string& part, const std::string& maskPart, Workload& load);

private:
    /// For reading all of it; throws Failure when that would take too much memory.
    std::filesystem::path wholeFileOf(const std::string& part) const;

    TemporaryFolder folder_;
    PackageFolder parts_;
    PartCache<Dictionary> dictionaries_;
    PartCache<FontFile> fonts_;
    PartCache<Picture> pictures_;
};

}  // namespace folioport::xps
