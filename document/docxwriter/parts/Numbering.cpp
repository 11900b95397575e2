/*
 * Gives paragraphs their list numbers and finally writes numbering.xml with the lists behind them.
 * numberOf hands out a number on the first call for an override or an old bullet and remembers it;
 * both kinds draw on one counter, so they can't clash. write() turns lists and bullets into
 * abstract definitions and adds the w:num entries that point to them. It must run after the text
 * is rendered, or bullets first met later would be missing.
 */
#include "document/docxwriter/parts/Numbering.h"

#include <set>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/package/partFiles.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/FieldTable.h"
#include "document/model/numberFormatNames.h"
#include "document/model/tables/listFields.h"
#include "platform/text/hexadecimal.h"

namespace folioport::document {
namespace {

// The order the schema wants in w:lvl; the functions below may set the children in another.
constexpr std::string_view levelSequence[] = {"w:start",   "w:numFmt",         "w:lvlRestart", "w:isLgl", "w:suff",
                                              "w:lvlText", "w:lvlPicBulletId", "w:lvlJc",      "w:pPr",   "w:rPr"};
static_assert(Children::covers(levelSequence, listLevelFields));

constexpr std::string_view indentSequence[] = {"w:tabs", "w:ind"};
constexpr std::string_view listSequence[] = {"w:multiLevelType", "w:tmpl", "w:name"};

std::string paragraphOf(const RtfTabs& tabs, Number left, Number firstLine) {
    Children children(indentSequence);
    addTabs(children, tabs);
    if (left.has_value()) children.set("w:ind", "w:left", *left);
    // The sign chooses the attribute: -360 gives w:hanging 360, and 360 gives w:firstLine 360. A
    // zero is still written, as w:firstLine.
    if (firstLine.has_value() && firstLine < 0) {
        children.set("w:ind", "w:hanging", -*firstLine);
    } else if (firstLine.has_value()) {
        children.set("w:ind", "w:firstLine", *firstLine);
    }
    return children.text();
}

std::string withIndex(std::int64_t index, const std::string& content) {
    std::string xml = "<w:lvl";
    appendAttribute(xml, "w:ilvl", index);
    return xml.append(">").append(content).append("</w:lvl>");
}

// An old bullet has a single level, so its index is 0. The text made here is also the key in
// bullets_, so equal bullets must give equal text.
std::string bulletLevel(const RtfDocument& document, const RtfOldList& bullet) {
    Children children(levelSequence);
    children.set("w:start", 1);
    children.set("w:numFmt", "bullet");
    children.set("w:lvlText", bullet.TextBefore.empty() ? "\uF0B7" : std::string_view(bullet.TextBefore));
    const std::string_view side = nameOf(oldListAlignments, bullet.Alignment);
    children.set("w:lvlJc", side.empty() ? "left" : side);
    children.add("w:pPr", paragraphOf({}, bullet.LeftIndent, bullet.FirstIndent));
    children.add("w:rPr", characterProperties(document, bullet.CharProperty));
    return withIndex(0, children.text());
}

// Leaves the element open; the caller writes the end tag.
void openNumbered(std::string& xml, std::string_view element, std::string_view attribute, std::int64_t number) {
    xml.append("<").append(element);
    appendAttribute(xml, attribute, number);
    xml += ">";
}

}  // namespace

Number Numbering::numberOf(Number listOverride) {
    if (!listOverride.has_value()) return {};
    if (const auto known = lists_.find(*listOverride); known != lists_.end()) return known->second;
    const RtfListOverrideProperty* found = package_.document.ListOverrides.GetList(listOverride);
    // Without an override, or with one whose list is missing, there is no number, and the
    // paragraph falls back on its old bullet or list text. Nothing is remembered in that case.
    if (!found || !package_.document.Lists.GetList(found->ListId)) return {};
    return lists_[*listOverride] = package_.ids.next(IdGenerator::List);
}

// The finished level is the key, so different records that give the same text share a number.
Number Numbering::numberOf(const Shared<RtfOldList>& bullet) {
    const std::string& level =
        bullet.written([this](const RtfOldList& record) { return bulletLevel(package_.document, record); });
    int& number = bullets_[level];
    // A new entry starts as 0, which the List counter never gives because it begins at 1.
    if (number == 0) number = package_.ids.next(IdGenerator::List);
    return number;
}

// Writes the picture bullets and keeps the positions of those that can be shown.
void Numbering::writePictures(Part& part) {
    const std::vector<RtfShape>& pictures = package_.document.Lists.Pictures;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const std::size_t start = part.xml.size();
        // The position is the id, so a picture that can't be shown leaves a gap and the others
        // keep the ids that levels refer to. Its start tag is taken back below.
        openNumbered(part.xml, "w:numPicBullet", "w:numPicBulletId", i);
        if (RenderToOOX(part, pictures[i], ShapePlace::Bullet)) {
            pictures_.insert(i);
            part.xml += "</w:numPicBullet>";
        } else {
            part.xml.resize(start);
        }
    }
}

std::string Numbering::levelText(std::int64_t index, const RtfListLevelProperty& level) const {
    Children children(levelSequence);
    forEachAttribute(level, [&](std::string_view child, std::string_view attribute, std::string_view value) {
        // A reference to a picture bullet that wasn't written would lead nowhere, so it is left
        // out.
        if (child != "w:lvlPicBulletId" || pictures_.contains(*level.Picture)) children.set(child, attribute, value);
    });
    // These are fallbacks behind the attributes set above, which relies on set keeping an earlier
    // value.
    children.set("w:start", 1);
    children.set("w:numFmt", GetFormatName(level.Format));
    // 0 means that the level never starts again after a higher one.
    if (level.NoRestart == 1) children.set("w:lvlRestart", 0);
    if (level.Legal == 1) children.set("w:isLgl", "true");
    children.set("w:lvlText", level.LevelText);
    // StartIndent goes before LeftIndent when both are set.
    const Number left = level.StartIndent.has_value() ? level.StartIndent : level.LeftIndent;
    children.add("w:pPr", paragraphOf(level.Tabs, left, level.FirstIndent));
    children.add("w:rPr", characterProperties(package_.document, level.CharProperty));
    return withIndex(index, children.text());
}

std::string Numbering::listText(const RtfListProperty& list) const {
    Children children(listSequence);
    // Relies on the first value staying, as the next line sets the same child.
    if (list.Hybrid == 1) children.set("w:multiLevelType", "hybridMultilevel");
    children.set("w:multiLevelType", list.Simple == 1 ? "singleLevel" : "multilevel");
    if (list.TemplateId.has_value())
        children.set("w:tmpl", hexadecimal(static_cast<std::uint32_t>(*list.TemplateId), 8, Letters::upperCase));
    if (!list.Name.empty()) children.set("w:name", list.Name);
    // The levels must come behind the other children; those the list doesn't have are skipped.
    std::string xml = children.text();
    for (int index = 0; index < listLevelCount; ++index)
        if (const RtfListLevelProperty* level = list.getLevel(index)) xml += levelText(index, *level);
    return xml;
}

// The levels that start or look otherwise than those of the list.
std::string Numbering::changesText(const RtfListOverrideProperty& listOverride) const {
    std::string xml;
    std::set<std::int64_t> written;
    for (const RtfListOverrideProperty::Level& change : listOverride.Levels) {
        // A missing index becomes -1 and is rejected below.
        const std::int64_t index = change.LevelIndex.value_or(-1);
        const bool changes = change.Start >= 0 || change.Property;
        // The insert comes last, so an entry that changes nothing doesn't claim the index from a
        // later one that does. Of two real changes to level 0 the first is written.
        if (index < 0 || index >= listLevelCount || !changes || !written.insert(index).second) continue;
        openNumbered(xml, "w:lvlOverride", "w:ilvl", index);
        if (change.Start >= 0) {
            xml += "<w:startOverride";
            appendAttribute(xml, "w:val", *change.Start);
            xml += "/>";
        }
        if (change.Property) xml += levelText(index, *change.Property);
        xml += "</w:lvlOverride>";
    }
    return xml;
}

void Numbering::write() {
    const RtfDocument& document = package_.document;
    // Returning here also avoids a content type and a relationship for a file that doesn't exist.
    if (document.Lists.empty() && bullets_.empty()) return;

    Part part(package_);
    part.xml.append("<w:numbering").append(textNamespaces).append(">");
    // Has to run before any level is written, since levelText looks in pictures_. The schema also
    // wants the picture bullets first.
    writePictures(part);

    std::string numbers;  // they stand behind all definitions
    int definition = 0;
    // Returns the id just used and moves on to the next.
    const auto define = [&](std::string_view text) {
        openNumbered(part.xml, "w:abstractNum", "w:abstractNumId", definition);
        part.xml.append(text).append("</w:abstractNum>");
        return definition++;
    };
    // `number` is what paragraphs refer to, `meant` the id of the abstract definition behind it.
    const auto addNumber = [&](std::int64_t number, int meant, std::string_view changes) {
        openNumbered(numbers, "w:num", "w:numId", number);
        numbers += "<w:abstractNumId";
        appendAttribute(numbers, "w:val", meant);
        numbers.append("/>").append(changes).append("</w:num>");
    };

    // Of several lists with one id, or overrides with one index, the first counts.
    std::unordered_map<std::int64_t, int> definitions;
    for (const RtfListProperty& list : document.Lists)
        if (document.Lists.GetList(list.ListId) == &list) definitions[*list.ListId] = define(listText(list));
    for (const RtfListOverrideProperty& entry : document.ListOverrides) {
        // This also numbers overrides that no paragraph used. Having a number means that the list
        // exists, so the lookup in definitions finds what the loop above stored.
        const Number number = numberOf(entry.Index);
        if (number.has_value() && document.ListOverrides.GetList(entry.Index) == &entry)
            addNumber(*number, definitions[*entry.ListId], changesText(entry));
    }
    // The key already holds the whole level, so only the list type has to go before it.
    for (const auto& [bullet, number] : bullets_)
        addNumber(number, define("<w:multiLevelType w:val=\"singleLevel\"/>" + bullet), {});
    part.xml.append(numbers).append("</w:numbering>");

    writePart(package_.word / "numbering.xml", part.xml);
    // Relationships added by the picture bullets belong to this part. The one to the file itself
    // goes to the main part, whose relationships must therefore be saved after write().
    part.relationships.Save(package_.word, "numbering.xml");
    package_.contentTypes.AddOverride("/word/numbering.xml", "wordprocessingml.numbering");
    package_.main.relationships.AddRelationship("numbering", "numbering.xml");
}

}  // namespace folioport::document
