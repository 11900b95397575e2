#include "components/epub/writing/EpubOptions.h"

#include "components/common/formats/readOptions.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::epub {

namespace {

bool switchOf(pugi::xml_node option, bool usual) {
    const std::string text = lowerCase(trim(textOf(option)));
    return text.empty() ? usual : text != "false" && text != "0";
}

FontEncryption fontEncryptionOf(pugi::xml_node option) {
    const auto mode = static_cast<FontEncryption>(leadingNumber(textOf(option)));
    return mode == FontEncryption::uuidKey || mode == FontEncryption::sha1Key ? mode : FontEncryption::none;
}

}  // namespace

EpubOptions::EpubOptions(const std::string& xml) {
    const auto document = common::readOptions(xml);
    if (!document) return;
    fromPages = common::hasElement(document->root(), "LoadInCommandRenderer");
    const pugi::xml_node options = document->root().child("EpubOptions");
    chapterForEachPage = !equalIgnoringCase(options.child("OnePageHtml").attribute("val").value(), "false");
    savesCover = switchOf(options.child("SaveCover"), savesCover);
    embedsFonts = switchOf(options.child("FontEmbed"), embedsFonts);
    fontEncryption = fontEncryptionOf(options.child("FontEncryption"));
}

}  // namespace folioport::epub
