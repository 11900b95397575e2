#include <algorithm>
#include <array>

#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/head/head.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"
#include "components/rtf/words/levelText.h"
#include "platform/text/hexadecimal.h"

namespace folioport::rtf {
namespace {

// RTF knows a level by its place: a list has one level or all nine.

void appendByte(std::string& rtf, std::size_t value) {
    const char byte = static_cast<char>(std::min<std::size_t>(value, 255));
    rtf += "\\'";
    appendHexadecimal(rtf, {&byte, 1});
}

void appendLevelText(RtfOutput& output, const RtfListLevelProperty& level) {
    std::string& rtf = output.text;
    const LevelTextForm form = levelTextForRtf(level.LevelText);
    rtf += "{\\leveltext";
    appendByte(rtf, form.length);
    for (const LevelTextPiece& piece : form.pieces) {
        if (piece.level >= 0) {
            appendByte(rtf, piece.level);
        } else {
            EscapeRtfText(rtf, piece.text, output.document, &level.CharProperty);
        }
    }
    rtf += ";}{\\levelnumbers";
    for (const int position : form.positions) appendByte(rtf, position);
    rtf += ";}";
}

void appendLevel(RtfOutput& output, const RtfListLevelProperty& level) {
    std::string& rtf = output.text;
    rtf += "{\\listlevel";
    appendWords(rtf, level);
    // The same again for programs that know only these.
    if (level.Format.has_value()) appendWord(rtf, "levelnfcn", *level.Format);
    if (level.Alignment.has_value()) appendWord(rtf, "leveljcn", *level.Alignment);
    rtf += characterWords(level.CharProperty);
    appendLevelText(output, level);
    for (const RtfTab& tab : level.Tabs) {
        if (tab.Kind == RtfTab::Clear) continue;
        rtf += "\\jclisttab";
        appendWords(rtf, tab);
        appendWord(rtf, "tx", tab.Position.value_or(0));
    }
    rtf += '}';
}

int levelCountOf(const RtfListProperty& list) {
    return list.Simple.isOn() && list.Levels.size() <= 1 ? 1 : listLevelCount;
}

void appendList(RtfOutput& output, const RtfListProperty& list) {
    std::string& rtf = output.text;
    const int count = levelCountOf(list);
    rtf += "\n{\\list";
    if (list.TemplateId.has_value()) appendWord(rtf, "listtemplateid", *list.TemplateId);
    if (count == 1) {
        appendWord(rtf, "listsimple", 1);
    } else if (list.Hybrid.isOn()) {
        appendWord(rtf, "listhybrid");
    }
    for (int i = 0; i < count; ++i) {
        const RtfListLevelProperty* level = list.getLevel(i);
        appendLevel(output, level ? *level : RtfListLevelProperty());
    }
    rtf += "{\\listname ";
    EscapeRtfText(rtf, list.Name, output.document);
    rtf += ";}";
    if (list.ListId.has_value()) appendWord(rtf, "listid", *list.ListId);
    rtf += '}';
}

void appendOverrideLevel(RtfOutput& output, const RtfListOverrideProperty::Level& level) {
    std::string& rtf = output.text;
    rtf += "{\\lfolevel";
    if (level.Start.has_value()) rtf += "\\listoverridestartat";
    if (level.Property) {
        rtf += "\\listoverrideformat";
        RtfListLevelProperty property = *level.Property;
        if (level.Start.has_value()) property.Start = level.Start;
        appendLevel(output, property);
    } else if (level.Start.has_value()) {
        appendWord(rtf, "levelstartat", *level.Start);
    }
    rtf += '}';
}

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfListTable& lists) {
    if (lists.empty()) return;
    std::string& rtf = output.text;
    rtf += "\n{\\*\\listtable ";
    if (!lists.Pictures.empty()) {
        rtf += "{\\*\\listpicture";
        for (const RtfShape& bullet : lists.Pictures) {
            rtf += "{\\*\\shppict";  // an empty one keeps the numbers of the others
            if (bullet.Picture) appendPicture(output, *bullet.Picture, Crop::Written);
            rtf += '}';
        }
        rtf += '}';
    }
    for (const RtfListProperty& list : lists) appendList(output, list);
    rtf += '}';
}

void RenderToRtf(RtfOutput& output, const RtfListOverrideTable& overrides) {
    if (overrides.empty()) return;
    std::string& rtf = output.text;
    rtf += "\n{\\*\\listoverridetable";
    for (const RtfListOverrideProperty& listOverride : overrides) {
        if (!listOverride.ListId.has_value() || !listOverride.Index.has_value()) continue;
        std::array<RtfListOverrideProperty::Level, listLevelCount> levels;
        bool hasLevels = false;
        for (const RtfListOverrideProperty::Level& level : listOverride.Levels) {
            if (level.LevelIndex < 0 || level.LevelIndex >= listLevelCount) continue;
            levels[*level.LevelIndex] = level;
            hasLevels = true;
        }
        const RtfListProperty* list = output.document.Lists.GetList(listOverride.ListId);
        const int count = !hasLevels ? 0 : list ? levelCountOf(*list) : listLevelCount;
        rtf += "\n{\\listoverride";
        appendWord(rtf, "listid", *listOverride.ListId);
        appendWord(rtf, "listoverridecount", count);
        for (int i = 0; i < count; ++i) appendOverrideLevel(output, levels[i]);
        appendWord(rtf, "ls", *listOverride.Index);
        rtf += '}';
    }
    rtf += '}';
}

}  // namespace folioport::rtf
