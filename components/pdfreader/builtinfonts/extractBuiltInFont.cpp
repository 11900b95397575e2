#include "components/pdfreader/builtinfonts/extractBuiltInFont.h"

#include "components/codec/ResourceContainer.h"

namespace folioport::pdfreader {

bool extractBuiltInFont(std::string_view container, const codec::CodecKeys& keys, const std::filesystem::path& file) {
    const auto parts = codec::ResourceContainer::split(container);
    return parts && parts->save(keys, file);
}

}  // namespace folioport::pdfreader
