#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string_view>
#include <tuple>

#include "components/common/formats/ScratchFolder.h"
#include "components/rtf/modelNames.h"
#include "document/model/drawings/RtfShape.h"
#include "graphics/pictures/decodePicture.h"

namespace folioport::rtf {

/// Gives pictures and objects the form that RTF embeds. A picture that is shown many times is converted once.
class EmbeddedFiles {
public:
    explicit EmbeddedFiles(common::ScratchFolder& scratch) : scratch_(scratch) {}

    struct Picture {
        std::filesystem::path file;
        std::uint64_t start = 0;  // where its data begins
        std::string_view word;    // of its kind
    };
    /// The picture itself when RTF knows its kind, else as PNG. Nothing for a picture that is missing or damaged.
    /// Throws Failure behind many that must be decoded and take long for their few bytes.
    std::optional<Picture> find(const RtfPicture& picture);
    /// The picture as a metafile for programs that know no other kind, in the size at which it is shown or smaller.
    /// Nothing for a picture that can't be decoded, and behind many that take long for their few bytes.
    std::optional<Picture> findMetafile(const RtfPicture& picture);

    /// What a program gets back that once embedded the object.
    std::filesystem::path findObject(const RtfOle& object);

private:
    using Key = std::tuple<std::string, std::int32_t, std::int32_t>;  // file, width and height in pixels

    /// RTF has no compressed metafiles.
    std::filesystem::path unpacked(const RtfPicture& metafile);
    /// False when all pictures together take too long for their bytes.
    bool payFor(std::string_view file, bool isMetafile);
    std::optional<Picture> convert(const RtfPicture& picture, graphics::WantedSize size, bool isMetafile);

    common::ScratchFolder& scratch_;
    std::map<Key, std::optional<Picture>> converted_;
    double timeLeft_ = 5e9;  // in nanoseconds, for decoding
    std::map<std::filesystem::path, std::filesystem::path> unpacked_;
};

}  // namespace folioport::rtf
