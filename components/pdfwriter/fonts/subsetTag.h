#pragma once

#include <cstdint>
#include <span>
#include <string>

// Six capital letters before a font's name keep viewers from taking one subset of a face for another.

namespace folioport::pdfwriter {

/// Made of the glyphs of a font's codes, so that it also differs between files that are merged later.
std::string subsetTagOf(std::span<const std::uint16_t> glyphs);

/// The tag after `tag`, which is empty at first: "BAAAAA", "CAAAAA" for fonts that are files of their own,
/// "QXAAAA", "QXAAAB" for faces of a collection.
std::string nextSubsetTag(std::string tag, bool forCollection);

}  // namespace folioport::pdfwriter
