#pragma once

#include <string_view>

// The fixed names of the container that every EPUB book is.

namespace folioport::epub::ocf {

inline constexpr std::string_view mediaTypeFile = "mimetype";
inline constexpr std::string_view containerFile = "META-INF/container.xml";
inline constexpr std::string_view encryptionFile = "META-INF/encryption.xml";

inline constexpr std::string_view bookMediaType = "application/epub+zip";
inline constexpr std::string_view packageMediaType = "application/oebps-package+xml";

}  // namespace folioport::epub::ocf
