#pragma once

#include <string>
#include <string_view>

namespace folioport::tools {

/// The header of a PNG file of that size, with `size` bytes in all.
std::string samplePicture(int width, int height, std::size_t size = 64);

/// 50 MB, nearly all of it the base64 of 100 pictures.
std::string bookOfPictures();

/// 5 MB of Russian text in windows-1251 with 2,000 headings and 5,000 links.
std::string bookOfText();

}  // namespace folioport::tools
