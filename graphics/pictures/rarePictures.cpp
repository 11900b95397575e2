/*
 * Creates a component by its class name and passes work on to it. rarePictures() throws rather
 * than return an empty reference, so callers such as encodeGif() use the result unchecked.
 */
#include "graphics/pictures/rarePictures.h"

#include "graphics/pictures/encodePicture.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"

namespace folioport::graphics {

Ref<IKwRarePictures> rarePictures() {
    constexpr std::string_view className = "CKwRarePictures";
    auto library = create<IKwRarePictures>(className);
    if (!library) throw Failure(errorUnexpected, whyNotCreated(className, "the component CKwRarePictures is missing"));
    return library;
}

std::string encodeGif(const Picture& picture, const std::stop_token& stop) {
    return rarePictures()->EncodeGif(picture, stop);
}

}  // namespace folioport::graphics
