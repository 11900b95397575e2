#include "components/epub/writing/EpubOptions.h"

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

EpubOptions::EpubOptions(const common::Options& options) {
    fromPages = !options.find("LoadInCommandRenderer").empty();
    const pugi::xml_node book = options["EpubOptions"];
    chapterForEachPage = !equalIgnoringCase(book.child("OnePageHtml").attribute("val").value(), "false");
    savesCover = switchOf(book.child("SaveCover"), savesCover);
    embedsFonts = switchOf(book.child("FontEmbed"), embedsFonts);
    fontEncryption = fontEncryptionOf(book.child("FontEncryption"));
}

}  // namespace folioport::epub
