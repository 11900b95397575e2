#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

#include "interfaces/IKwBookFonts.h"

namespace folioport::epub {

/// The CSS that gives a family its installed faces; nothing for one that isn't installed. `embed` takes the file of a
/// face into the book and answers its address.
std::string fontFaceRules(IKwBookFonts& fonts, std::string_view family,
                          const std::function<std::string(const std::filesystem::path&)>& embed);

}  // namespace folioport::epub
