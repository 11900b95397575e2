#pragma once

#include <map>
#include <string>
#include <string_view>

#include "components/html/css/Cascade.h"
#include "components/html/reader/formats/Formats.h"

namespace folioport::html {

/// Enters paragraph styles in the document when they are first used: those that elements stand for, and those that a
/// page defines by a class.
class ParagraphStyles {
public:
    ParagraphStyles(document::RtfDocument& document, Cascade& cascade, Formats& formats)
        : document_(document), cascade_(cascade), formats_(formats) {}

    /// That of the paper, in twips.
    void setTextWidth(int width) { textWidth_ = width; }

    /// Unset for a block that has the style of the block around it.
    document::Number numberOf(std::string_view elementName, const ComputedStyle& style);
    /// Defines the usual style after the paragraphs of the current page, unless an earlier page has done so.
    void defineUsual() { ofElement("Normal", "p"); }

private:
    int ofElement(const std::string& name, std::string_view elementName);
    int ofHeading(int level);
    int ofClass(const ParagraphStyle& style);
    int define(const std::string& key, const std::string& name, const ComputedStyle& style, int headingLevel,
               document::Number base);

    document::RtfDocument& document_;
    Cascade& cascade_;
    Formats& formats_;
    int textWidth_ = 0;
    std::map<std::string, int> numbers_;  // by the name in lower case
};

}  // namespace folioport::html
