/*
 * Picks out of the XML of a load's options the few values kept in the struct; text that can't be
 * read leaves the defaults.
 */
#include "components/dispatch/loading/LoadOptions.h"

#include "components/common/formats/readOptions.h"
#include "platform/text/numbers.h"

namespace folioport::dispatch {

LoadOptions::LoadOptions(const std::string& xml) {
    const auto document = common::readOptions(xml);
    if (!document) return;
    const pugi::xml_node options = document->root();
    fileType = leadingNumber(textOf(options.child("FileType")));
    maximumPages = leadingNumber(textOf(options.child("MaxPageLoad")));
    display = common::hasElement(options, "Display");
    // The element's presence alone sets directTarget; without a destinationpath, its path is
    // empty.
    if (const pugi::xml_node target = options.child("NoStandartOpen")) {
        directTarget = {leadingNumber(target.attribute("destinationtype").value()),
                        target.attribute("destinationpath").value()};
    }
}

}  // namespace folioport::dispatch
