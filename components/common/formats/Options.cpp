#include "components/common/formats/Options.h"

#include <algorithm>

#include "platform/object/Failure.h"

namespace folioport::common {

Options::Options(OfficeFileType type) : document_(XmlDocument::parse("<Options/>")) {
    if (type != fileType::unknown) add("FileType").text() = type;
}

Options::Options(const std::string& xml) : Options() {
    try {
        // All blanks are kept: a password may begin with one.
        document_ = XmlDocument::parse(xml, {.keepAll = true, .maximumDepth = 1000});
    } catch (const Failure&) {
    }
}

pugi::xml_node Options::find(std::string_view name) const {
    return document_->document().find_node([&](pugi::xml_node node) { return node.name() == name; });
}

void Options::addAll(pugi::xml_node options, std::initializer_list<std::string_view> except) {
    for (const pugi::xml_node option : options.children()) {
        if (std::ranges::find(except, option.name()) == except.end()) root().append_copy(option);
    }
}

}  // namespace folioport::common
