#include "components/txt/chosenCodePage.h"

#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::txt {

std::optional<int> chosenCodePage(const common::Options& options) {
    const std::string text(trim(textOf(options.find("TXTOptions").child("Encoding"))));
    if (text.empty()) return std::nullopt;
    const std::optional<int> codePage = parseNumber<int>(text);
    if (!codePage || encodingOf(*codePage).empty())
        throw Failure(E_INVALIDARG, "the encoding \"" + text + "\" is not the number of a known code page");
    return codePage;
}

std::string encodingOf(int codePage) {
    if (codePage == utf8Page) return "UTF-8";
    if (codePage == utf16Page) return "UTF-16LE";
    if (codePage == bigEndianUtf16Page) return "UTF-16BE";
    const CodePage& page = CodePage::of(codePage);
    return page.number() == codePage ? page.name() : "";
}

}  // namespace folioport::txt
