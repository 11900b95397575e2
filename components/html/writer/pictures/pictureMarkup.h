#pragma once

#include <string>

#include "components/html/writer/Writing.h"
#include "document/model/seen/SeenStory.h"

namespace folioport::html::writer {

/// The `img` of a picture at its size and with its crop; the alternative text alone when its file can't be read.
std::string pictureMarkup(Writing& writing, const document::SeenPicture& picture);

}  // namespace folioport::html::writer
