#pragma once

#include <optional>
#include <string_view>
#include <utility>

#include "components/html/css/ComputedStyle.h"
#include "components/html/css/syntax/GivenLength.h"
#include "components/html/css/syntax/Token.h"

namespace folioport::html {

template <class Value>
using Keyword = std::pair<std::string_view, Value>;

template <class Value, std::size_t count>
std::optional<Value> meaningOf(const Token& token, const Keyword<Value> (&keywords)[count]) {
    for (const auto& [word, value] : keywords) {
        if (token.isWord(word)) return value;
    }
    return std::nullopt;
}

namespace keywords {

inline constexpr Keyword<Display> display[] = {
    {"none", Display::none},
    {"block", Display::block},
    {"inline", Display::inlined},
    {"inline-block", Display::inlineBlock},
    {"inline-flex", Display::inlineBlock},
    {"inline-grid", Display::inlineBlock},
    {"contents", Display::inlined},
    {"flex", Display::flex},
    {"grid", Display::grid},
    {"flow-root", Display::flowRoot},
    {"list-item", Display::listItem},
    {"table", Display::table},
    {"inline-table", Display::table},
    {"table-caption", Display::block},
    {"table-header-group", Display::rowGroup},
    {"table-row-group", Display::rowGroup},
    {"table-footer-group", Display::rowGroup},
    {"table-row", Display::row},
    {"table-cell", Display::cell},
};

inline constexpr Keyword<ObjectFit> objectFit[] = {{"fill", ObjectFit::fill},
                                                   {"contain", ObjectFit::contain},
                                                   {"scale-down", ObjectFit::contain},
                                                   {"cover", ObjectFit::cover}};
inline constexpr Keyword<Float> floating[] = {{"none", Float::none},
                                              {"left", Float::left},
                                              {"right", Float::right},
                                              {"inline-start", Float::left},
                                              {"inline-end", Float::right}};
inline constexpr Keyword<Clear> clearing[] = {{"none", Clear::none},         {"left", Clear::left},
                                              {"right", Clear::right},       {"both", Clear::both},
                                              {"inline-start", Clear::left}, {"inline-end", Clear::right}};
inline constexpr Keyword<bool> inColumn[] = {
    {"row", false}, {"row-reverse", false}, {"column", true}, {"column-reverse", true}};
inline constexpr Keyword<bool> wrapping[] = {{"nowrap", false}, {"wrap", true}, {"wrap-reverse", true}};
inline constexpr Keyword<Spread> spread[] = {
    {"normal", Spread::toStart},      {"start", Spread::toStart},      {"flex-start", Spread::toStart},
    {"left", Spread::toStart},        {"stretch", Spread::toStart},    {"end", Spread::toEnd},
    {"flex-end", Spread::toEnd},      {"right", Spread::toEnd},        {"center", Spread::toCenter},
    {"space-between", Spread::apart}, {"space-around", Spread::apart}, {"space-evenly", Spread::apart},
};
inline constexpr Keyword<VerticalAlign> itemAlign[] = {
    {"normal", VerticalAlign::top},      {"stretch", VerticalAlign::top},  {"start", VerticalAlign::top},
    {"flex-start", VerticalAlign::top},  {"baseline", VerticalAlign::top}, {"center", VerticalAlign::middle},
    {"flex-end", VerticalAlign::bottom}, {"end", VerticalAlign::bottom},
};

inline constexpr Keyword<bool> rightToLeft[] = {{"ltr", false}, {"rtl", true}};
inline constexpr Keyword<Embedding> embedding[] = {
    {"normal", Embedding::none},
    {"embed", Embedding::isolate},
    {"isolate", Embedding::isolate},
    {"bidi-override", Embedding::override},
    {"isolate-override", Embedding::override},
    {"plaintext", Embedding::plaintext},
};
inline constexpr Keyword<bool> bold[] = {{"normal", false}, {"lighter", false}, {"bold", true}, {"bolder", true}};
inline constexpr Keyword<bool> italic[] = {{"normal", false}, {"italic", true}, {"oblique", true}};
inline constexpr Keyword<bool> smallCaps[] = {{"normal", false}, {"small-caps", true}};
inline constexpr Keyword<bool> hidden[] = {{"visible", false}, {"hidden", true}, {"collapse", true}};
inline constexpr Keyword<bool> imageOrientation[] = {{"from-image", true}, {"none", false}};
inline constexpr Keyword<bool> overflow[] = {
    {"visible", false}, {"hidden", true}, {"clip", true}, {"auto", true}, {"scroll", true}};
inline constexpr Keyword<Position> position[] = {{"static", Position::usual},
                                                 {"relative", Position::moved},
                                                 {"sticky", Position::usual},
                                                 {"absolute", Position::absolute},
                                                 {"fixed", Position::fixed}};
inline constexpr Keyword<bool> borderBox[] = {{"content-box", false}, {"border-box", true}};
inline constexpr Keyword<bool> upperCase[] = {
    {"none", false}, {"lowercase", false}, {"capitalize", false}, {"uppercase", true}};
inline constexpr Keyword<PageBreak> pageBreak[] = {
    {"auto", PageBreak::possible}, {"avoid", PageBreak::avoided}, {"avoid-page", PageBreak::avoided},
    {"always", PageBreak::always}, {"page", PageBreak::always},   {"left", PageBreak::always},
    {"right", PageBreak::always},
};

inline constexpr Keyword<FontKind> fontKind[] = {
    {"serif", FontKind::serif}, {"sans-serif", FontKind::sansSerif}, {"monospace", FontKind::monospace}};

inline constexpr Keyword<GivenLength> fontSize[] = {
    {"xx-small", {6.75}},
    {"x-small", {7.5}},
    {"small", {9.75}},
    {"medium", {12}},
    {"large", {13.5}},
    {"x-large", {18}},
    {"xx-large", {24}},
    {"xxx-large", {36}},
    {"smaller", {1 / 1.2f, GivenLength::fontSize}},
    {"larger", {1.2f, GivenLength::fontSize}},
};

inline constexpr Keyword<TextAlign> textAlign[] = {
    {"start", TextAlign::start}, {"end", TextAlign::end},       {"left", TextAlign::left},
    {"right", TextAlign::right}, {"center", TextAlign::center}, {"justify", TextAlign::justify},
};

inline constexpr Keyword<VerticalAlign> verticalAlign[] = {
    {"baseline", VerticalAlign::baseline}, {"sub", VerticalAlign::sub},
    {"super", VerticalAlign::super},       {"top", VerticalAlign::top},
    {"text-top", VerticalAlign::top},      {"middle", VerticalAlign::middle},
    {"bottom", VerticalAlign::bottom},     {"text-bottom", VerticalAlign::bottom},
};

inline constexpr Keyword<WhiteSpace> whiteSpace[] = {
    {"normal", WhiteSpace::collapse}, {"nowrap", WhiteSpace::unbroken},   {"pre", WhiteSpace::verbatim},
    {"pre-wrap", WhiteSpace::keep},   {"break-spaces", WhiteSpace::keep}, {"pre-line", WhiteSpace::keepLines},
};

inline constexpr Keyword<ListMarker> listMarker[] = {
    {"none", {NumberFormat::None}},
    {"disc", {}},
    {"circle", {NumberFormat::Bullet, Bullet::circle}},
    {"square", {NumberFormat::Bullet, Bullet::square}},
    {"decimal", {NumberFormat::Decimal}},
    {"decimal-leading-zero", {NumberFormat::DecimalZero}},
    {"lower-roman", {NumberFormat::LowerRoman}},
    {"upper-roman", {NumberFormat::UpperRoman}},
    {"lower-alpha", {NumberFormat::LowerLetter}},
    {"lower-latin", {NumberFormat::LowerLetter}},
    {"upper-alpha", {NumberFormat::UpperLetter}},
    {"upper-latin", {NumberFormat::UpperLetter}},
};

inline constexpr Keyword<bool> landscape[] = {{"portrait", false}, {"landscape", true}};
inline constexpr Keyword<PaperSize> paperSize[] = {
    {"a3", {841.9f, 1190.55f}},  {"a4", {595.3f, 841.9f}},  {"a5", {419.55f, 595.3f}},
    {"b4", {708.65f, 1000.65f}}, {"b5", {498.9f, 708.65f}}, {"letter", {612, 792}},
    {"legal", {612, 1008}},      {"ledger", {792, 1224}},   {"tabloid", {792, 1224}},
};

inline constexpr Keyword<BorderStyle> borderStyle[] = {
    {"none", BorderStyle::none},     {"hidden", BorderStyle::none},   {"solid", BorderStyle::solid},
    {"dotted", BorderStyle::dotted}, {"dashed", BorderStyle::dashed}, {"double", BorderStyle::doubled},
    {"groove", BorderStyle::groove}, {"ridge", BorderStyle::ridge},   {"inset", BorderStyle::inset},
    {"outset", BorderStyle::outset},
};

inline constexpr Keyword<GivenLength> borderWidth[] = {{"thin", {0.75}}, {"medium", {2.25}}, {"thick", {3.75}}};

}  // namespace keywords

}  // namespace folioport::html
