#include "components/html/writer/text/OpenLists.h"

#include "platform/xml/XmlStringWriter.h"

namespace folioport::html::writer {

void OpenLists::beginItem(const document::RtfParagraphProperty& property, ItemMarker marker, const TextLook& look,
                          BoxPlace& place) {
    List item{property.ListOverride,
              property.ListLevel.value_or(0),
              marker,
              itemIndentOf(property, marker.type != ItemMarker::off),
              property.RightToLeft.isOn(),
              &look};
    while (!lists_.empty() && isInside(lists_.back(), item)) closeInnermost();
    // XHTML 1.1 can't let a list start elsewhere.
    if (writing_.isChapter && marker.element == "ol" && marker.number != 1 && !goesOnWith(item))
        item.marker.type = ItemMarker::off;
    place.hasMarker = item.marker.type != ItemMarker::off;

    if (goesOnWith(item)) {
        lists_.back().marker = item.marker;
        writing_.body += "</li>\n";
    } else {
        item.indent = itemIndentOf(property, place.hasMarker);
        const bool isBesideLast =
            !lists_.empty() && lists_.back().level == item.level && !isInside(item, lists_.back());
        if (isBesideLast || lists_.size() >= document::listLevelCount) closeInnermost();
        open(item);
    }
    writing_.body += "<li>";
    place.listIndent = lists_.back().indent;
}

void OpenLists::continueItem(BoxPlace& place) const {
    place.hasMarker = true;
    if (areOpen()) place.listIndent = lists_.back().indent;
}

// Many documents have the levels of a list only in the indents.
bool OpenLists::isInside(const List& list, const List& outer) {
    constexpr std::int64_t leastStep = 140;  // twips; less is no level
    const bool haveMarkers = list.marker.type != ItemMarker::off && outer.marker.type != ItemMarker::off;
    return list.level > outer.level ||
           (list.level == outer.level && haveMarkers && list.indent >= outer.indent + leastStep);
}

bool OpenLists::goesOnWith(const List& item) const {
    if (lists_.empty()) return false;
    const List& list = lists_.back();
    const bool counts = item.marker.element == "ol" && item.marker.type != ItemMarker::off;
    return list.level == item.level && !isInside(item, list) && list.marker.element == item.marker.element &&
           list.marker.type == item.marker.type && list.isRightToLeft == item.isRightToLeft &&
           (counts ? item.marker.number == list.marker.number + 1 : list.identity == item.identity);
}

// A marker takes its font from the list, as paragraphs name their own. The usual colour they don't name, so that of the
// list would be theirs.
void OpenLists::open(const List& list) {
    constexpr std::int64_t usualIndent = 720;
    writing_.sheet.require("ol,ul{margin:0 0 0 36pt;padding:0}");
    const bool isNested = !lists_.empty();
    const std::int64_t indent = list.indent - (isNested ? lists_.back().indent : 0);

    Declarations declarations;
    const bool isUsualType = list.marker.type == "decimal" || (list.marker.type == "disc" && !isNested);
    if (!isUsualType) declarations.add("list-style-type", list.marker.type);
    if (list.isRightToLeft || indent != usualIndent)
        declarations.add("margin", list.isRightToLeft ? shortSides(0, indent, 0, 0) : shortSides(0, 0, 0, indent));
    const TextLook& usual = *writing_.sheet.usualStyle().text;
    list.look->declareFont(declarations, isNested ? *lists_.back().look : usual);

    std::string& body = writing_.body;
    body.append(isNested ? "\n<" : "<").append(list.marker.element);
    if (list.marker.element == "ol" && list.marker.type != ItemMarker::off && list.marker.number != 1)
        appendAttribute(body, "start", list.marker.number);
    if (list.isRightToLeft != isRightToLeft()) appendAttribute(body, "dir", list.isRightToLeft ? "rtl" : "ltr");
    if (list.marker.type != ItemMarker::off && list.look->color != usual.color)
        body += writing_.sheet.sharedClass(list.marker.element, Declarations().add("color", list.look->color),
                                           ">li::marker");
    body += declarations.attribute() + ">\n";
    lists_.push_back(list);
}

void OpenLists::closeInnermost() {
    writing_.body.append("</li>\n</").append(lists_.back().marker.element).append(">\n");
    lists_.pop_back();
}

void OpenLists::closeAll() {
    while (!lists_.empty()) closeInnermost();
}

}  // namespace folioport::html::writer
