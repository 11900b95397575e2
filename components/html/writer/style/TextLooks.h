#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "components/html/writer/style/TextLook.h"

namespace folioport::html::writer {

/// The elements round a run.
struct RunTags {
    std::string start, end;
};

/// Makes the look of a record once. Equal looks are one object, which lives as long as this does.
class TextLooks {
public:
    TextLooks(const document::RtfDocument& document, bool isInBook) : document_(document), isInBook_(isInBook) {}

    TextLook make(const document::RtfCharProperty& property, Ink ink) const {
        return TextLook::of(document_, property, ink, isInBook_);
    }

    const TextLook& of(const document::Shared<document::RtfCharProperty>& property, Ink ink);
    const TextLook& unified(const TextLook& look) { return *looks_.insert(look).first; }

    /// For text with one look in a block with another.
    const RunTags& tagsOf(const TextLook& run, const TextLook& block);
    /// Of all runs that have been given tags, each once.
    const std::vector<std::string>& fontNames() const { return fontNames_; }

private:
    struct Known {
        document::Shared<document::RtfCharProperty> property;  // keeps its address from being used again
        const TextLook* look;
    };

    const document::RtfDocument& document_;
    bool isInBook_;
    std::set<TextLook> looks_;
    std::map<std::pair<const void*, Ink>, Known> known_;
    std::map<std::pair<const TextLook*, const TextLook*>, RunTags> tags_;
    std::set<std::string_view> namedFonts_;
    std::vector<std::string> fontNames_;
};

}  // namespace folioport::html::writer
