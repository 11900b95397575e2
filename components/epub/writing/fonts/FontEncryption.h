#pragma once

namespace folioport::epub {

/// How the fonts of a book are obfuscated; the numbers are those of the option.
enum class FontEncryption { none = 0, uuidKey = 1, sha1Key = 2 };

}  // namespace folioport::epub
