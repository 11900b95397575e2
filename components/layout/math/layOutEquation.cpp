/*
 * Sets a tree of equation parts as nested boxes and cuts the result into pieces between which a
 * line may break. setPart chooses a function by the kind of the part, and these call setPart again
 * for what is inside them. The setting carries style, script level and display downwards; measures
 * and roles come back up in the boxes. Rows pass through spacedRow, which puts the space between
 * neighbours into the width of the left one. Ascents and shifts count upwards from the baseline,
 * while the finished boxes have y growing downwards.
 */
#include "components/layout/math/layOutEquation.h"

#include <algorithm>

#include "components/layout/math/MathSetting.h"

namespace folioport::layout {
namespace {

using Constant = MathSetting::Constant;
using Role = MathBox::Role;

constexpr double thinSpace = 3.0 / 18, mediumSpace = 4.0 / 18, thickSpace = 5.0 / 18;  // in em

// Declared ahead, since the functions below and this one call each other.
MathBox setPart(const Equation& part, const MathSetting& setting);

// The order of the tests decides: a relation outranks a binary operator, and both outrank
// punctuation. In "a=b" both sides of the sign get 5/18 em, in a script nothing.
double spaceBetweenRoles(Role left, Role right, bool inScript) {
    const auto either = [&](Role role) { return left == role || right == role; };
    if (either(Role::relation)) return inScript || left == right || left == Role::opening ? 0 : thickSpace;
    if (either(Role::binary)) return inScript ? 0 : mediumSpace;
    if (left == Role::punctuation) return inScript ? 0 : thinSpace;
    // This space does not depend on the script level, so a large operator keeps it in scripts too.
    return left != Role::opening && right == Role::largeOperator ? thinSpace : 0;
}

// Nested rows are flattened into one list, so that spaces and operands are judged across their
// borders as if they were not there.
void collectRow(const Equation& part, const MathSetting& setting, std::vector<MathBox>& row) {
    if (part.kind == Equation::Kind::signs) return setting.addSigns(part, row);
    if (part.kind != Equation::Kind::row) return row.push_back(setPart(part, setting));
    for (const Equation& inner : part.parts) collectRow(inner, setting, row);
}

/// The members of a row, each with the space behind it. A sign without a left operand is no binary operator.
std::vector<MathBox> spacedRow(const Equation& part, const MathSetting& setting) {
    std::vector<MathBox> row;
    collectRow(part, setting, row);
    for (std::size_t i = 0; i < row.size(); ++i) {
        // The left neighbour already has its final role, because the loop settles roles from left
        // to right. In "a=−b" the minus follows a relation and becomes ordinary: it gets the thick
        // space of the relation before it and none behind it.
        const bool hasOperand = i > 0 && (row[i - 1].role == Role::ordinary || row[i - 1].role == Role::closing ||
                                          row[i - 1].role == Role::largeOperator);
        if (row[i].role == Role::binary && !hasOperand) row[i].role = Role::ordinary;
        // The left box takes the space and its own italic correction. The last member gets
        // neither, so its correction is still there for whoever uses the row.
        if (i > 0)
            row[i - 1].width += row[i - 1].italicCorrection +
                                setting.em(spaceBetweenRoles(row[i - 1].role, row[i].role, setting.level > 0));
    }
    return row;
}

MathBox setRow(const Equation& part, const MathSetting& setting) {
    std::vector<MathBox> members = spacedRow(part, setting);
    // A lone member is passed on as it is. Wrapped in a row, it would lose its role, its accent
    // place and the mark of being one sign, which scripts and accents around it need.
    if (members.size() == 1) return std::move(members.front());
    MathBox row;
    for (MathBox& member : members) row.append(std::move(member));
    return row;
}

MathBox setFraction(const Equation& fraction, const MathSetting& setting) {
    MathBox whole;
    if (fraction.fraction == Equation::Fraction::linear) {
        MathBox left = setPart(fraction.parts[0], setting), right = setPart(fraction.parts[1], setting);
        // The slash is as high as the higher operand, if the font has such a form; all three stand
        // in one line without a change of size.
        MathBox slash = setting.tallSign("/", std::max(left.height(), right.height()));
        for (MathBox* part : {&left, &slash, &right}) whole.append(std::move(*part));
        return whole;
    }
    MathBox above = setPart(fraction.parts[0], setting.forFraction()),
            below = setPart(fraction.parts[1], setting.forFraction());
    const auto choose = [&](Constant inLine, Constant inDisplay) {
        return setting[setting.display ? inDisplay : inLine];
    };
    const Length axis = setting[Constant::axisHeight], rule = setting[Constant::fractionRuleThickness];
    // The gap counts from the edge of the rule but the shifts from its middle, hence the half
    // rule.
    const Length clear = choose(Constant::fractionNumeratorGapMin, Constant::fractionNumDisplayStyleGapMin) + rule / 2;
    // The font's shift holds unless the numerator would come too close to the rule. With the axis
    // at 250, a clear distance of 70 and a descent of 200, the baseline must rise by at least 520.
    const Length up =
        std::max(choose(Constant::fractionNumeratorShiftUp, Constant::fractionNumeratorDisplayStyleShiftUp),
                 axis + clear + above.descent);
    // Counts downwards, so the axis height is subtracted: with the same 70 and 250 and an ascent
    // of 700, the denominator sinks by at least 520.
    const Length down =
        std::max(choose(Constant::fractionDenominatorShiftDown, Constant::fractionDenominatorDisplayStyleShiftDown),
                 clear + below.ascent - axis);

    const Length side = setting.em(0.1);
    // One side stays free at each end, and the rule juts out by half a side over the wider part.
    // With a width of 1000 and sides of 100, the whole is 1300 and the rule runs from 100 to 1200.
    whole.width = std::max(above.width, below.width) + 3 * side;
    whole.placeCentred(std::move(above), whole.width, up);
    if (fraction.fraction == Equation::Fraction::bar)
        whole.addRule(side, axis + rule / 2, whole.width - 2 * side, rule, setting.color());
    whole.placeCentred(std::move(below), whole.width, -down);
    return whole;
}

/// Both scripts of a base, beside each other's place; `shift` moves the upper one to the right.
MathBox setScriptPair(const MathBox& base, const Equation& element, Length shift, const MathSetting& setting) {
    MathBox below = setPart(element.parts[1], setting.forScripts()),
            above = setPart(element.parts[2], setting.forScripts());
    Length down = std::max(setting[Constant::subscriptShiftDown], below.ascent - setting[Constant::subscriptTopMax]);
    Length up =
        std::max(setting[Constant::superscriptShiftUp], above.descent + setting[Constant::superscriptBottomMin]);
    // For a single sign the font's shifts are enough. Any other base, such as a tall fraction,
    // moves the scripts along with its lower and upper edge.
    if (!base.isOneSign) {
        down = std::max(down, base.descent + setting[Constant::subscriptBaselineDropMin]);
        up = std::max(up, base.ascent - setting[Constant::superscriptBaselineDropMax]);
    }
    // The present gap is the bottom of the upper script less the top of the lower one. If these
    // are at 130 and 30 and the font wants 200, the lower script sinks by another 100; the upper
    // one stays.
    if (!element.parts[1].isEmpty() && !element.parts[2].isEmpty()) {
        down +=
            std::max<Length>(setting[Constant::subSuperscriptGapMin] - (up - above.descent) + (below.ascent - down), 0);
    }
    MathBox pair;
    pair.place(std::move(below), 0, -down);
    pair.place(std::move(above), shift, up);
    pair.width += setting[Constant::spaceAfterScript];
    return pair;
}

// The pair is always set after the base, whose measures it needs, even where it is placed before
// it. Behind a base, the upper script moves right by the italic correction and the lower one does
// not.
MathBox setScripts(const Equation& element, const MathSetting& setting) {
    MathBox base = setPart(element.parts[0], setting), whole{.role = base.role};
    const bool before = element.kind == Equation::Kind::scriptsBefore;
    MathBox pair = setScriptPair(base, element, before ? 0 : base.italicCorrection, setting);
    whole.append(std::move(before ? pair : base));
    whole.append(std::move(before ? base : pair));
    return whole;
}

// Both distances count from the edges of the base: the baseline of a limit keeps its least
// distance, and its ink the least gap. A caller with one limit passes an empty box for the other.
MathBox withLimits(MathBox base, MathBox below, MathBox above, const MathSetting& setting) {
    const Length down = base.descent + std::max(setting[Constant::lowerLimitBaselineDropMin],
                                                setting[Constant::lowerLimitGapMin] + below.ascent);
    const Length up = base.ascent + std::max(setting[Constant::upperLimitBaselineRiseMin],
                                             setting[Constant::upperLimitGapMin] + above.descent);
    // Widths and role are read here, before the boxes are moved away.
    MathBox whole{.width = std::max({base.width, below.width, above.width}), .role = base.role};
    whole.placeCentred(std::move(base), whole.width, 0);
    whole.placeCentred(std::move(below), whole.width, -down);
    whole.placeCentred(std::move(above), whole.width, up);
    return whole;
}

MathBox setLargeOperator(const Equation& element, const MathSetting& setting) {
    // The bytes of UTF-8 sort like the code points, so comparing the strings finds the range of
    // integral signs.
    const bool isIntegral = element.text >= "\u222B" && element.text <= "\u2233";
    // Outside display the wanted height is 0, which yields the smallest form.
    MathBox whole = setting.tallSign(element.text, setting.display ? setting[Constant::displayOperatorMinHeight] : 0);
    // Unless the equation says otherwise, integrals keep their limits beside them. Outside display
    // every operator does.
    if (setting.display && element.stackedLimits.value_or(!isIntegral)) {
        whole = withLimits(std::move(whole), setPart(element.parts[1], setting.forScripts()),
                           setPart(element.parts[2], setting.forScripts()), setting);
    } else {
        // The lower limit tucks in under the slant. With a width of 600 and a correction of 100,
        // it starts at 500 and the upper one at 600.
        whole.place(setScriptPair(whole, element, whole.italicCorrection, setting),
                    whole.width - whole.italicCorrection);
    }
    whole.width += setting.em(thinSpace);
    whole.append(setPart(element.parts[0], setting));
    whole.role = Role::largeOperator;
    // The correction belongs to the sign, but the box now ends with the operand; spacedRow would
    // add it there.
    whole.italicCorrection = 0;
    return whole;
}

MathBox setFunction(const Equation& element, const MathSetting& setting) {
    // This role brings a thin space before the function, and lets a minus behind it count as a
    // binary operator.
    MathBox whole{.role = Role::largeOperator}, argument = setPart(element.parts[1], setting);
    whole.append(setPart(element.parts[0], setting));
    whole.width += setting.em(thinSpace);
    whole.append(std::move(argument));
    return whole;
}

MathBox setRadical(const Equation& element, const MathSetting& setting) {
    // The degree has the smallest size, even if the root itself stands in no script.
    MathBox inside = setPart(element.parts[0], setting), degree = setPart(element.parts[1], {setting.style, 2});
    const Length rule = setting[Constant::radicalRuleThickness];
    const Length gap =
        setting[setting.display ? Constant::radicalDisplayStyleVerticalGap : Constant::radicalVerticalGap];
    MathBox sign = setting.tallSign("\u221A", inside.height() + gap + rule);
    // The top edge of the rule. The sign often comes higher than asked, and half of the surplus
    // goes above the content. For an ascent of 700, a height of 900, a gap of 50 and a rule of 40,
    // 990 is needed; a sign of 1190 has 200 to spare, so the top is at 890.
    const Length top =
        inside.ascent + gap + rule + std::max<Length>(sign.height() - inside.height() - gap - rule, 0) / 2;

    MathBox whole;
    if (!element.parts[1].isEmpty()) {
        constexpr double degreeHeight = 0.6;  // of the sign
        // The foot of the degree stands at 0.6 of the sign's height above the sign's foot. For a
        // sign of 1000 with its top at 800, that is 400 above the baseline.
        const Length raise = top - std::llround(sign.height() * (1 - degreeHeight)) + degree.descent;
        whole.place(std::move(degree), setting[Constant::radicalKernBeforeDegree], raise);
        // The kern may be negative and pull the sign under the degree, but not beyond the left
        // edge.
        whole.width = std::max<Length>(whole.width + setting[Constant::radicalKernAfterDegree], 0);
    }
    // Read before the sign is moved away. The raise brings the sign's top to that of the rule, so
    // the two join at x.
    const Length x = whole.width + sign.width, raise = top - sign.ascent;
    whole.append(std::move(sign), raise);
    whole.addRule(x, top, inside.width + inside.italicCorrection, rule, setting.color());
    whole.place(std::move(inside), x);
    whole.ascent += setting[Constant::radicalExtraAscender];
    return whole;
}

MathBox setAccent(const Equation& element, const MathSetting& setting) {
    MathBox whole = setPart(element.parts[0], setting);
    // Over one sign the accent keeps its smallest form; over a longer base it aims at four fifths
    // of the width.
    MathBox accent = setting.wideSign(element.text, whole.isOneSign ? 0 : whole.width * 4 / 5);
    const Length x = whole.accentPlace.value_or(whole.width / 2) - accent.width / 2, width = whole.width;
    // The first value lifts the accent by what the base exceeds the height it was drawn for, the
    // second keeps 0.05 em between the two inks. The descent of an accent drawn above its baseline
    // is negative, so at -480 with a base of 700 and 50 for the gap, the second gives 270.
    const Length raise =
        std::max(whole.ascent - setting[Constant::accentBaseHeight], whole.ascent + setting.em(0.05) + accent.descent);
    whole.place(std::move(accent), x, raise);
    // An accent that juts out does not push the neighbours away.
    whole.width = width;
    return whole;
}

/// A brace or a bar, above or below its base.
MathBox setMarked(const Equation& element, const MathSetting& setting) {
    MathBox base = setPart(element.parts[0], setting), mark;
    if (element.kind == Equation::Kind::bar) {
        mark.addRule(0, 0, base.width, setting[Constant::overbarRuleThickness], setting.color());
    } else {
        mark = setting.wideSign(element.text, base.width);
    }
    const Length gap = setting[Constant::overbarVerticalGap];
    // Below, the top of the mark keeps the gap to the base; above, its bottom does.
    const Length raise = element.below ? -base.descent - gap - mark.ascent : base.ascent + gap + mark.descent;
    // A stretched brace may come out wider or narrower than asked, so base and brace are both
    // centred in the wider width.
    MathBox whole{.width = std::max(base.width, mark.width)};
    whole.placeCentred(std::move(base), whole.width, 0);
    whole.placeCentred(std::move(mark), whole.width, raise);
    return whole;
}

MathBox setBorderBox(const Equation& element, const MathSetting& setting) {
    const Length pad = setting.em(0.25), rule = setting[Constant::overbarRuleThickness];
    MathBox whole;
    whole.place(setPart(element.parts[0], setting), pad);
    whole.width += pad;
    whole.ascent += pad;
    whole.descent += pad;
    // A side that is not shown gets an empty border, yet its padding stays.
    const auto line = [&](bool shown) { return shown ? Border{LineKind::single, rule, 0, setting.color()} : Border(); };
    const auto [top, right, bottom, left] = element.sides;
    // The rectangle starts at the top, which lies at minus the ascent.
    addBorders({0, -whole.ascent, whole.width, whole.height()}, {line(top), line(right), line(bottom), line(left)},
               whole.boxes);
    return whole;
}

// Ink and measures are independent: hidden content can keep its room, and visible content can take
// none and overlap what follows.
MathBox setPhantom(const Equation& element, const MathSetting& setting) {
    MathBox whole = setPart(element.parts[0], setting);
    if (!element.shown) whole.boxes.clear();
    if (!element.hasWidth) whole.width = 0;
    if (!element.hasAscent) whole.ascent = 0;
    if (!element.hasDescent) whole.descent = 0;
    return whole;
}

MathBox setBrackets(const Equation& element, const MathSetting& setting) {
    constexpr double covered = 0.9;  // of the content's height
    const Length axis = setting[Constant::axisHeight];
    std::vector<MathBox> parts;
    Length reach = 0;
    for (const Equation& part : element.parts) {
        const MathBox& box = parts.emplace_back(setPart(part, setting));
        // The farthest distance from the axis on either side, since tallSign centres the brackets
        // there. With the axis at 250, an ascent of 1250 and a descent of 500, it is 1000, and the
        // brackets ask for 0.9 of 2000.
        reach = std::max({reach, box.ascent - axis, box.descent + axis});
    }
    const Length height = std::llround(2 * reach * covered);
    MathBox whole;
    for (MathBox& part : parts) {
        whole.append(setting.tallSign(&part == &parts.front() ? element.opening : element.text, height));
        // The next separator or bracket must clear the slant of the content.
        part.width += part.italicCorrection;
        whole.append(std::move(part));
    }
    whole.append(setting.tallSign(element.closing, height));
    return whole;
}

/// The pieces of an array's line between its alignment points.
std::vector<MathBox> piecesOf(const Equation& line, const MathSetting& setting) {
    std::vector<MathBox> pieces(1);
    for (MathBox& member : spacedRow(line, setting)) {
        // The alignment sign opens the new piece and belongs to it. In "a&=b" it also carries the
        // space before the relation, so the first piece ends right at "a". A line without one
        // gives a single piece.
        if (member.aligns) pieces.emplace_back();
        pieces.back().append(std::move(member));
    }
    return pieces;
}

/// How much of the room that a cell of that column leaves stands at its left. Of the columns of an array, those before
/// an alignment point end there and those behind it begin there.
double shareAtLeft(const Equation& element, std::size_t column, bool hasOneColumn) {
    using enum ParagraphStyle::Alignment;
    if (element.kind == Equation::Kind::array) return hasOneColumn ? 0.5 : column % 2 == 0 ? 1 : 0;
    // A column without an alignment of its own is centred.
    const auto alignment = column < element.columns.size() ? element.columns[column] : centre;
    return alignment == start ? 0 : alignment == end ? 1 : 0.5;
}

/// The whole is centred on the axis. The columns of an array lie close together.
MathBox setMatrix(const Equation& element, MathSetting setting) {
    const bool isArray = element.kind == Equation::Kind::array;
    // Cells of a matrix are never set in display; the lines of an array keep it.
    setting.display = setting.display && isArray;
    std::vector<std::vector<MathBox>> lines;
    std::vector<Length> columns;
    for (const Equation& line : element.parts) {
        auto& cells = lines.emplace_back(isArray ? piecesOf(line, setting) : std::vector<MathBox>());
        if (!isArray)
            for (const Equation& cell : line.parts) cells.push_back(setPart(cell, setting));
        // Lines may have different numbers of cells. The longest sets the count, and a shorter one
        // leaves its last columns empty.
        columns.resize(std::max(columns.size(), cells.size()));
        for (std::size_t i = 0; i < cells.size(); ++i) columns[i] = std::max(columns[i], cells[i].width);
    }

    const Length columnGap = isArray || element.columnsTouch ? 0 : setting.em(1), lineGap = setting.em(0.3);
    MathBox stacked;
    for (auto& cells : lines) {
        // A line starts with this height, so that even one without cells takes up room.
        MathBox line{.ascent = setting.em(0.7), .descent = setting.em(0.2)};
        Length x = 0;
        for (std::size_t i = 0; i < cells.size(); x += columns[i++] + columnGap) {
            const double share = shareAtLeft(element, i, columns.size() == 1);
            const Length left = std::llround((columns[i] - cells[i].width) * share);
            line.place(std::move(cells[i]), x + left);
        }
        // The stack hangs from 0 downwards, and its descent is the depth reached so far. After a
        // first line of 700 and 200, the depth is 900; with a gap of 300 and another ascent of
        // 700, the next baseline lies at 1900.
        const Length down = stacked.descent + (&cells == &lines.front() ? 0 : lineGap) + line.ascent;
        stacked.place(std::move(line), 0, -down);
    }
    MathBox whole;
    // Half the depth brings the middle of the stack to the baseline, the rest to the axis.
    const Length raise = setting[Constant::axisHeight] + stacked.descent / 2;
    whole.append(std::move(stacked), raise);
    return whole;
}

MathBox setPart(const Equation& part, const MathSetting& setting) {
    using Kind = Equation::Kind;
    const auto limit = [&] { return setPart(part.parts[1], setting.forScripts()); };
    switch (part.kind) {
        case Kind::row:
        case Kind::signs: return setRow(part, setting);
        case Kind::fraction: return setFraction(part, setting);
        case Kind::scripts:
        case Kind::scriptsBefore: return setScripts(part, setting);
        case Kind::radical: return setRadical(part, setting);
        case Kind::largeOperator: return setLargeOperator(part, setting);
        // These limits are stacked outside display too, unlike those of a large operator.
        case Kind::limitBelow: return withLimits(setPart(part.parts[0], setting), limit(), {}, setting);
        case Kind::limitAbove: return withLimits(setPart(part.parts[0], setting), {}, limit(), setting);
        case Kind::function: return setFunction(part, setting);
        case Kind::accent: return setAccent(part, setting);
        case Kind::brace:
        case Kind::bar: return setMarked(part, setting);
        case Kind::borderBox: return setBorderBox(part, setting);
        case Kind::phantom: return setPhantom(part, setting);
        case Kind::brackets: return setBrackets(part, setting);
        case Kind::matrix:
        case Kind::array: return setMatrix(part, setting);
    }
    return {};
}

/// Bars and brackets have the size and the colour of the equation's first signs.
const TextStyle* firstStyleOf(const Equation& part) {
    // The parts are searched in depth and in order; the style of the part itself counts only if
    // none inside has one.
    for (const Equation& inner : part.parts) {
        if (const TextStyle* style = firstStyleOf(inner)) return style;
    }
    return part.style;
}

}  // namespace

SetEquation layOutEquation(const Equation& equation, const TextStyle& style) {
    const TextStyle* first = firstStyleOf(equation);
    // An equation is in display exactly if it has an alignment.
    const MathSetting setting{first ? first : &style, 0, equation.display.has_value()};
    std::vector<MathBox> pieces;
    for (MathBox& member : spacedRow(equation, setting)) {
        const bool isOperator = member.role == Role::binary || member.role == Role::relation;
        // An operator begins a piece, so a line breaks before it: "a=b+c" gives "a", "=b" and
        // "+c". A leading minus has become ordinary in spacedRow and starts none. The measures
        // given here are a start for low pieces.
        if (pieces.empty() || isOperator) pieces.push_back({.ascent = setting.em(0.85), .descent = setting.em(0.15)});
        pieces.back().append(std::move(member));
    }

    SetEquation set{.display = equation.display};
    const Length air = setting.em(0.1);
    for (MathBox& piece : pieces) {
        // The boxes lie around the baseline; this moves them down so that the group begins at its
        // upper edge, with air above and below.
        moveBoxes(piece.boxes, 0, piece.ascent + air);
        set.pieces.push_back(
            {groupBox({0, 0, piece.width, piece.height() + 2 * air}, std::move(piece.boxes)), piece.ascent + air});
    }
    return set;
}

}  // namespace folioport::layout
