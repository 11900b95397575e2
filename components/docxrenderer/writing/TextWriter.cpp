#include "components/docxrenderer/writing/TextWriter.h"

#include <algorithm>

#include "components/docxrenderer/page/onWhite.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"
#include "components/docxrenderer/writing/twips.h"
#include "document/model/fields/FieldInstruction.h"

namespace folioport::docxrenderer {

using namespace document;

namespace {

RtfParagraph& resultOf(ParagraphItem& link) {
    return std::get<RtfParagraph>(std::get<std::unique_ptr<RtfField>>(link)->Result.back());
}

/// Where the text so far ends: in the paragraph itself, or in its last link.
RtfParagraph& endOf(RtfParagraph& paragraph) {
    ParagraphItem& last = paragraph.Items.back();
    return std::holds_alternative<std::unique_ptr<RtfField>>(last) ? resultOf(last) : paragraph;
}

bool isLight(graphics::Rgba color) {
    return 0.3 * color.red + 0.59 * color.green + 0.11 * color.blue > threshold::lightTextShare * 255;
}

Number alignmentOf(const Paragraph& paragraph) {
    switch (paragraph.alignment) {
        case Alignment::centre: return RtfParagraphProperty::Centred;
        case Alignment::justified: return RtfParagraphProperty::Justified;
        case Alignment::end: return paragraph.rightToLeft ? RtfParagraphProperty::Left : RtfParagraphProperty::Right;
        case Alignment::start: break;
    }
    return {};
}

/// Of all lines but the first, as read.
double startOfBody(const Paragraph& paragraph) {
    if (paragraph.lines.size() > 1) return asRead(paragraph.lines[1], paragraph.rightToLeft).left;
    return paragraph.mark ? paragraph.mark->textStart : asRead(paragraph.lines[0], paragraph.rightToLeft).left;
}

void indent(RtfParagraphProperty& property, const Paragraph& paragraph, double areaStart) {
    const double body = startOfBody(paragraph), first = asRead(paragraph.lines[0], paragraph.rightToLeft).left;
    if (const auto twips = inTwips(body - areaStart); twips != 0) startIndentOf(property) = twips;
    if (const auto twips = inTwips(first - body); twips != 0) property.FirstIndent = twips;
    if (paragraph.mark && !isWithin(threshold::samePlace, paragraph.mark->textStart, body))
        property.Tabs.Add({inTwips(paragraph.mark->textStart - areaStart)});
}

}  // namespace

void TextWriter::beginPage(const DrawnPage& page) {
    page_ = &page;
    formats_.clear();
    body_.learn(page);
}

void TextWriter::addAnchor(const Anchor& anchor) {
    if (bookmarks_.mark(anchor.name)) waitingBookmarks_.push_back(bookmarks_.nameOf(anchor.name));
}

RtfParagraph TextWriter::paragraphOf(const Paragraph& paragraph, const Setting& setting) {
    RtfParagraph target{.Property = propertyOf(paragraph, setting)};
    const Line& last = paragraph.lines.back();
    target.CharProperty = formatOf({.look = last.segments.back().runs.back().format.look}, last, setting);
    if (target.CharProperty->Hidden.isOn()) target.CharProperty.edit().Hidden = {};  // the paragraph keeps its room
    addBookmarks(target);
    addText(target, paragraph, setting);
    return target;
}

void TextWriter::addBookmarks(RtfParagraph& paragraph) {
    for (const std::string& name : std::exchange(waitingBookmarks_, {})) {
        paragraph.AddItem(RtfBookmarkStart{name});
        paragraph.AddItem(RtfBookmarkEnd{name});
    }
}

Number TextWriter::colorOf(graphics::Rgba color) {
    color = onWhite(color);
    return document_.Colors.AddItem({color.red, color.green, color.blue});
}

const TextWriter::Format& TextWriter::formatOf(const RunFormat& run, const Line& line, const Setting& setting) {
    // A word processor makes scripts smaller itself.
    constexpr double scriptShare = 0.58;
    const double own = page_->looks[run.look].size;
    const double size = run.script == RunFormat::onLine ? own : std::min(line.size, own / scriptShare);
    const auto [entry, isNew] = formats_.try_emplace({run, size, setting.scaling, setting.isOnWhite, setting.isShaded});
    if (isNew) entry->second = makeFormat(run, size, setting);
    return entry->second;
}

RtfCharProperty TextWriter::makeFormat(const RunFormat& run, double size, const Setting& setting) {
    const Look& look = page_->looks[run.look];
    const auto flag = [](bool isOn) { return isOn ? Number(1) : Number(); };
    RtfCharProperty format;
    format.Font = document_.Fonts.AddItem(look.family);
    format.FontSize = inHalfPoints(size);
    format.Bold = flag(look.bold);
    format.Italic = flag(look.italic);
    format.Hidden = flag(look.sight == Look::invisible);
    format.Superscript = flag(run.script == RunFormat::superscript);
    format.Subscript = flag(run.script == RunFormat::subscript);
    format.Strike = flag(run.struckOut);
    format.RightToLeft = flag(run.rightToLeft);
    format.ComplexScript = flag(run.isComplexScript);
    if (run.underlined) format.UnderlineKind = RtfCharProperty::UnderlineSingle;
    if (inTwips(run.spacing) != 0) format.CharSpacing = inTwips(run.spacing);
    if (setting.scaling != 100) format.Scaling = setting.scaling;

    // The automatic colour is black, but not on a dark shading.
    const bool isAutomatic = look.color == graphics::Rgba() || (setting.isOnWhite && isLight(onWhite(look.color)));
    if (setting.isShaded || !isAutomatic) format.Color = colorOf(look.color);
    return format;
}

RtfParagraphProperty TextWriter::propertyOf(const Paragraph& paragraph, const Setting& setting) {
    const double areaStart = asRead(setting.area, paragraph.rightToLeft).left;
    RtfParagraphProperty property = document_.DefaultParagraphProperty;
    if (paragraph.rightToLeft) property.RightToLeft = 1;
    if (!paragraph.partsMixedLetters()) property.AutoSpaceLetters = property.AutoSpaceDigits = 0;
    if (!setting.isPlain) {
        const bool hasBullet = paragraph.mark && !paragraph.mark->isNumber();
        if (!setting.isAside && !hasBullet) body_.markHeading(paragraph, property);
        property.Alignment = alignmentOf(paragraph);
        if (paragraph.alignment == Alignment::start || paragraph.alignment == Alignment::justified)
            indent(property, paragraph, areaStart);
    }
    for (const TabStop& stop : paragraph.stops)
        property.Tabs.Add({inTwips(stop.place - areaStart), stop.hasLeader ? Number(RtfTab::Dots) : Number(),
                           stop.isAtEnd ? RtfTab::Right : RtfTab::Left});

    const Line& first = paragraph.lines.front();
    if (paragraph.mark) {
        Setting unscaled = setting;  // or items that are scaled differently couldn't share their list
        unscaled.scaling = Setting().scaling;
        lists_.makeItem(property, *paragraph.mark, first.size, areaStart,
                        *formatOf(paragraph.mark->format, first, unscaled));
    } else {
        lists_.interrupt(asRead(first, paragraph.rightToLeft).left - areaStart, first.size);
    }
    return property;
}

void TextWriter::addText(RtfParagraph& target, const Paragraph& paragraph, const Setting& setting) {
    std::int32_t link = PageGlyph::noLink;
    const auto add = [&](const Run& run, const Line& line) {
        const bool isLinked = run.format.link != PageGlyph::noLink;
        if (isLinked && run.format.link != link) target.AddItem(linkTo(page_->links[run.format.link].target));
        link = run.format.link;
        (isLinked ? endOf(target) : target).AddItem(RtfChar{run.text, formatOf(run.format, line, setting)});
    };
    for (const Line& line : paragraph.lines) {
        if (&line != &paragraph.lines.front())
            addJoint(target, joints_.between(textWithEnd(*(&line - 1)), textOf(line)));
        for (const Segment& segment : line.segments) {
            if (&segment != &line.segments.front()) add({"\t", {.look = segment.runs.front().format.look}}, line);
            for (const Run& run : segment.runs) add(run, line);
        }
    }
}

std::unique_ptr<RtfField> TextWriter::linkTo(std::string_view target) {
    const HyperlinkInstruction link = target.starts_with('#')
                                          ? HyperlinkInstruction{.anchor = bookmarks_.nameOf(target.substr(1))}
                                          : HyperlinkInstruction{std::string(target)};
    auto field = std::make_unique<RtfField>();
    std::get<RtfParagraph>(field->Instruction.emplace_back()).AddItem(RtfChar{link.code()});
    field->Result.emplace_back();
    return field;
}

void addJoint(RtfParagraph& paragraph, Joint joint) {
    RtfParagraph& end = endOf(paragraph);
    RtfChar& last = std::get<RtfChar>(end.Items.back());
    if (joint == Joint::blank) last.Text += ' ';
    if (joint != Joint::optionalHyphen) return;
    std::string_view text = last.Text;
    takeLastCharacter(text);
    last.Text.resize(text.size());
    end.AddItem(RtfCharSpecial{.Kind = RtfCharSpecial::OptionalHyphen, .Property = last.Property});
}

}  // namespace folioport::docxrenderer
