#pragma once

#include <string>
#include <string_view>

#include "platform/files/BufferedFileWriter.h"

namespace folioport::fb2 {

/// The relationships that a book adds to those of the template, whose numbers end at 7.
class DocumentRels {
public:
    /// `file` lies in "media". Both return the new relationship's id.
    std::string AddImageRelationship(std::string_view file);
    std::string AddHyperlinkRelationship(std::string_view address);

    void write(BufferedFileWriter& part) const { part.Write(xml_); }

private:
    std::string add(const std::string& type, std::string_view target, bool isExternal);

    int number_ = 8;
    std::string xml_;
};

}  // namespace folioport::fb2
