#include "components/codec/CodecKeys.h"

#include "platform/object/Failure.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::codec {

CodecKeys CodecKeys::load(const std::filesystem::path& file) {
    const auto document = XmlDocument::load(file);
    const pugi::xml_node root = document->root();
    if (std::string_view(root.name()) != "CodecKeys") throw Failure(errorFileFormat, file.string() + " holds no keys");
    return {textOf(root.child("PublicKey")), textOf(root.child("PrivateKey")),
            parseNumber<std::uint32_t>(trim(textOf(root.child("StartingExponent")))).value_or(0)};
}

}  // namespace folioport::codec
