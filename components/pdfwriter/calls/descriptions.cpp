/*
 * Reads three kinds of XML text: an extended graphics state, a list of links, and a tree of
 * chapters. Each reader parses the text into a Description and checks the name of its root; a text
 * that fails to parse has an empty root, so it fails that check too and changes nothing. The first
 * reader only returns values, while the other two add annotations, destinations and outline items
 * to the open document as they walk the tree.
 */
#include "components/pdfwriter/calls/descriptions.h"

#include <algorithm>
#include <limits>

#include "platform/text/numbers.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::pdfwriter {

namespace {

constexpr int deepestChapter = 100;
constexpr std::int32_t unsetValue = -1;
constexpr std::int32_t unsetBlendMode = 12;

/// A parsed text; its root is empty when the text is no XML.
class Description {
public:
    explicit Description(const std::string& xml) {
        // A text that cannot be parsed leaves document_ null, which root() turns into an empty
        // node, so callers need no separate error path.
        try {
            // Nothing here follows the tree deeper than deepestChapter.
            document_ = XmlDocument::parse(xml, {.maximumDepth = std::numeric_limits<int>::max()});
        } catch (const Failure&) {
        }
    }

    pugi::xml_node root() const { return document_ ? document_->root() : pugi::xml_node(); }
    bool rootNameHas(std::string_view word) const { return std::string_view(root().name()).find(word) != word.npos; }

private:
    std::shared_ptr<XmlDocument> document_;
};

template <class Number>
std::optional<Number> settingOf(pugi::xml_node element, Number (*read)(std::string_view), std::int32_t unset) {
    const pugi::xml_attribute value = element.attribute("value");
    // A missing element has no attribute either, so it counts as not set, just like the unset
    // number. A blend mode of "12" or an alpha of "-1" gives nothing, while a blend mode of "5"
    // gives 5.
    if (!value || read(value.value()) == unset) return std::nullopt;
    return read(value.value());
}

double lengthOf(pugi::xml_node element, const char* name) { return leadingReal(element.attribute(name).value()); }

/// The page of a link's source or target; the current one when that element is missing.
PageAddress pageOfLinkEnd(OpenDocument& open, pugi::xml_node end) {
    // Negative page numbers become 0.
    return PageAddress(end ? std::max(0, leadingNumber(end.attribute("page").value()))
                           : open.document.pages().GetCurrentPageIndex());
}

CPdfAnnotation linkOf(OpenDocument& open, pugi::xml_node source, pugi::xml_node target) {
    const PageAddress page = pageOfLinkEnd(open, source);
    const double x = lengthOf(source, "x");
    const double y = lengthOf(source, "y");
    // With x 50, y 100, width 30 and height 20 the area is {50, 120, 80, 100}.
    const PdfBox area{x, y + lengthOf(source, "height"), x + lengthOf(source, "width"), y};
    // A URL takes precedence over a target page, and then no destination is made.
    if (const std::string_view url = target.attribute("url").value(); !url.empty()) {
        return CPdfAnnotation::CreateUriLinkAnnot(page, area, url);
    }
    CPdfDestination& destination = open.newDestination(pageOfLinkEnd(open, target));
    destination.aimAt({0, lengthOf(target, "y")});
    return CPdfAnnotation::CreateLinkAnnot(page, area, destination);
}

void addChapters(OpenDocument& open, pugi::xml_node element, CPdfOutline* parent, int level) {
    // Bounds the recursion, as the parser accepts any depth. Top chapters have level 1, so those
    // at level 100 are still added and their children are dropped.
    if (level > deepestChapter) return;
    for (const pugi::xml_node chapter : element.children("Chapter")) {
        // The item has to exist before its children are read, since they are added with it as
        // their parent.
        CPdfOutline& item = open.newOutline(parent, chapter.attribute("name").value());
        item.SetDest(open.newDestination(PageAddress(leadingNumber(chapter.attribute("page").value()))));
        item.SetOpened(false);
        addChapters(open, chapter, &item, level + 1);
    }
}

}  // namespace

std::optional<CPdfExtGState::Values> extGStateFromXml(const std::string& xml) {
    const Description description(xml);
    const pugi::xml_node root = description.root();
    if (std::string_view(root.name()) != "ExtGState") return std::nullopt;
    CPdfExtGState::Values values{settingOf(root.child("AlphaStroke"), leadingReal, unsetValue),
                                 settingOf(root.child("AlphaFill"), leadingReal, unsetValue),
                                 settingOf(root.child("BlendMode"), leadingNumber, unsetBlendMode)};
    // "0" turns the adjustment off and "1" turns it on; with "-1" or no value, strokeAdjustment
    // keeps its default.
    if (const auto adjustment = settingOf(root.child("StrokeAdjustment"), leadingNumber, unsetValue)) {
        values.strokeAdjustment = *adjustment != 0;
    }
    return values;
}

void addLinksFromXml(OpenDocument& open, const std::string& xml) {
    const Description description(xml);
    if (!description.rootNameHas("linker")) return;
    for (const pugi::xml_node link : description.root().children("link")) {
        open.add(linkOf(open, link.child("source"), link.child("target"))).SetLinkBorderStyle(0, 0, 0);
    }
}

void addChaptersFromXml(OpenDocument& open, const std::string& xml) {
    const Description description(xml);
    // The words may stand anywhere in the root's name, unlike "ExtGState", which must match
    // exactly.
    if (description.rootNameHas("PDF-Chapters") || description.rootNameHas("Outline")) {
        addChapters(open, description.root(), nullptr, 1);
    }
}

}  // namespace folioport::pdfwriter
