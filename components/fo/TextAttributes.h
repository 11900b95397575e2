#pragma once

#include <map>
#include <string>
#include <utility>

#include "document/model/RtfDocument.h"

namespace folioport::fo {

using CharFormat = document::Shared<document::RtfCharProperty>;

/// The attributes that say how characters look, made once for each pair of records.
class TextAttributes {
public:
    explicit TextAttributes(const document::RtfDocument& document) : document_(document) {}

    /// Those in which `format` differs from the text around it. The answer holds until the next call.
    const std::string& difference(const CharFormat& format, const CharFormat& around);
    /// Those of a block, in which it differs from the root.
    const std::string& ofBlock(const CharFormat& mark) { return difference(mark, {}); }
    /// Font and size of the document, which the root has.
    std::string ofRoot() const;

private:
    struct Known {
        CharFormat format, around;  // held, so that no other record gets their addresses
        std::string attributes;
    };

    const document::RtfDocument& document_;
    std::map<std::pair<const void*, const void*>, Known> known_;
};

}  // namespace folioport::fo
