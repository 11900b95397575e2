#include "graphics/fonts/installed/standIns.h"

#include <algorithm>
#include <unordered_map>

#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

constexpr std::string_view likeArial[] = {"liberationsans", "nimbussans", "arimo", "arial"};
constexpr std::string_view likeTimes[] = {"liberationserif", "nimbusroman", "tinos", "timesnewroman"};
constexpr std::string_view likeCourier[] = {"liberationmono", "nimbusmonops", "cousine", "couriernew"};
constexpr std::string_view likeArialNarrow[] = {"nimbussansnarrow", "liberationsansnarrow"};
constexpr std::string_view likeCalibri[] = {"carlito"};
constexpr std::string_view likeCambria[] = {"caladea"};
constexpr std::string_view likePalatino[] = {"p052"};
constexpr std::string_view likeBookman[] = {"urwbookman"};
constexpr std::string_view likeSchoolbook[] = {"c059"};
constexpr std::string_view likeAvantGarde[] = {"urwgothic"};
constexpr std::string_view likeChancery[] = {"z003"};
constexpr std::string_view likeVerdana[] = {"dejavusans"};
constexpr std::string_view likeTahoma[] = {"dejavusanscondensed", "dejavusans"};
constexpr std::string_view likeOpenSans[] = {"notosans"};
constexpr std::string_view likeSimSun[] = {"liberationmono"};  // for its letters of half an em
constexpr std::string_view likeSimHei[] = {"notosansmonocjksc"};
constexpr std::string_view likeMsGothic[] = {"notosansmonocjkjp"};
constexpr std::string_view likeSymbol[] = {"standardsymbolsps"};

constexpr StandIn standIns[] = {
    {"Arial", likeArial, true},
    {"Arial Black", likeArial, false},
    {"Helvetica", likeArial, true},
    {"Times New Roman", likeTimes, true},
    {"Times", likeTimes, true},
    {"Times Roman", likeTimes, true},
    {"Courier New", likeCourier, true},
    {"Courier", likeCourier, true},
    {"Arial Narrow", likeArialNarrow, true},
    {"Helvetica Narrow", likeArialNarrow, true},
    {"Calibri", likeCalibri, true},
    {"Calibri Light", likeCalibri, false},
    {"Aptos", likeCalibri, false},
    {"Aptos Display", likeCalibri, false},
    {"Cambria", likeCambria, false},
    {"Palatino", likePalatino, true},
    {"Book Antiqua", likePalatino, true},
    {"Palatino Linotype", likePalatino, false},
    {"Bookman", likeBookman, true},
    {"Bookman Old Style", likeBookman, true},
    {"Bookman Light", likeBookman, true},
    {"Bookman Demi", likeBookman, true},
    {"Century Schoolbook", likeSchoolbook, true},
    {"New Century Schoolbook", likeSchoolbook, true},
    {"New Century Schlbk", likeSchoolbook, true},
    {"Century", likeSchoolbook, false},
    {"Avant Garde", likeAvantGarde, true},
    {"Avant Garde Book", likeAvantGarde, true},
    {"Avant Garde Demi", likeAvantGarde, true},
    {"Century Gothic", likeAvantGarde, true},
    {"Zapf Chancery", likeChancery, true},
    {"Zapf Chancery Medium", likeChancery, true},
    {"Monotype Corsiva", likeChancery, true},
    {"Consolas", likeCourier, false},
    {"Lucida Console", likeCourier, false},
    {"Georgia", likePalatino, false},
    {"Verdana", likeVerdana, false},
    {"Lucida Grande", likeVerdana, false},
    {"Tahoma", likeTahoma, false},
    {"Open Sans", likeOpenSans, false},
    {"Segoe UI", likeOpenSans, false},
    {"Trebuchet MS", likeOpenSans, false},
    {"Comic Sans MS", likeOpenSans, false},
    {"Malgun Gothic", likeArial, false},
    {"맑은 고딕", likeArial, false},
    {"SimSun", likeSimSun, false},
    {"宋体", likeSimSun, false},
    {"FangSong", likeSimSun, false},
    {"仿宋", likeSimSun, false},
    {"KaiTi", likeSimSun, false},
    {"楷体", likeSimSun, false},
    {"SimHei", likeSimHei, false},
    {"黑体", likeSimHei, false},
    {"Microsoft YaHei", likeOpenSans, false},
    {"微软雅黑", likeOpenSans, false},
    {"MS Mincho", likeSimSun, false},
    {"ＭＳ 明朝", likeSimSun, false},
    {"MS Gothic", likeMsGothic, false},
    {"ＭＳ ゴシック", likeMsGothic, false},
    {"Symbol", likeSymbol, true},
    {"Wingdings", likeArial, false},
    {"Wingdings 2", likeArial, false},
    {"Wingdings 3", likeArial, false},
    {"Webdings", likeArial, false},
};

// The scripts in daily use are named, since the faces of rare ones have a few of their letters too.
constexpr std::string_view fallbacks[] = {
    "notonaskharabic", "dejavusans",       "notosanscjksc",    "notosans",        "notosansdevanagari",
    "notosansbengali", "notosansgujarati", "notosansgurmukhi", "notosanskannada", "notosansmalayalam",
    "notosansoriya",   "notosanssinhala",  "notosanstamil",    "notosanstelugu",  "notosansthai",
    "notosansarabic",  "notosanshebrew",   "notosanssymbols2", "symbola",         "notosanssymbols",
    "notosansmath",
};

constexpr std::string_view ideographKeys[][2] = {
    {"notosanscjksc", "notoserifcjksc"},
    {"notosanscjktc", "notoserifcjktc"},
    {"notosanscjkjp", "notoserifcjkjp"},
    {"notosanscjkkr", "notoserifcjkkr"},
};

constexpr std::pair<std::string_view, Ideographs> ideographWords[] = {
    {"simsun", Ideographs::simplified},   {"宋体", Ideographs::simplified},     {"simhei", Ideographs::simplified},
    {"黑体", Ideographs::simplified},     {"yahei", Ideographs::simplified},    {"雅黑", Ideographs::simplified},
    {"dengxian", Ideographs::simplified}, {"等线", Ideographs::simplified},     {"kaiti", Ideographs::simplified},
    {"楷体", Ideographs::simplified},     {"fangsong", Ideographs::simplified}, {"仿宋", Ideographs::simplified},
    {"mingliu", Ideographs::traditional}, {"明體", Ideographs::traditional},    {"jhenghei", Ideographs::traditional},
    {"正黑體", Ideographs::traditional},  {"dfkai", Ideographs::traditional},   {"標楷體", Ideographs::traditional},
    {"mincho", Ideographs::japanese},     {"明朝", Ideographs::japanese},       {"msgothic", Ideographs::japanese},
    {"mspgothic", Ideographs::japanese},  {"yugothic", Ideographs::japanese},   {"ゴシック", Ideographs::japanese},
    {"meiryo", Ideographs::japanese},     {"メイリオ", Ideographs::japanese},   {"hiragino", Ideographs::japanese},
    {"ヒラギノ", Ideographs::japanese},   {"batang", Ideographs::korean},       {"바탕", Ideographs::korean},
    {"malgun", Ideographs::korean},       {"맑은", Ideographs::korean},         {"gulim", Ideographs::korean},
    {"굴림", Ideographs::korean},         {"dotum", Ideographs::korean},        {"돋움", Ideographs::korean},
};

struct KindWord {
    std::string_view word;
    FontKind kind;
};

// The first that a name contains decides.
constexpr KindWord kindWords[] = {
    {"mono", FontKind::mono},       {"courier", FontKind::mono},      {"consol", FontKind::mono},
    {"typewriter", FontKind::mono}, {"menlo", FontKind::mono},        {"monaco", FontKind::mono},
    {"fixed", FontKind::mono},      {"terminal", FontKind::mono},     {"cascadia", FontKind::mono},
    {"sourcecode", FontKind::mono}, {"firacode", FontKind::mono},     {"lettergothic", FontKind::mono},
    {"sans", FontKind::sans},       {"gothic", FontKind::sans},       {"helvetica", FontKind::sans},
    {"serif", FontKind::serif},     {"times", FontKind::serif},       {"roman", FontKind::serif},
    {"rmn", FontKind::serif},       {"cambria", FontKind::serif},     {"caladea", FontKind::serif},
    {"georgia", FontKind::serif},   {"garamond", FontKind::serif},    {"palatino", FontKind::serif},
    {"antiqua", FontKind::serif},   {"bookman", FontKind::serif},     {"century", FontKind::serif},
    {"minion", FontKind::serif},    {"baskerville", FontKind::serif}, {"bodoni", FontKind::serif},
    {"caslon", FontKind::serif},    {"constantia", FontKind::serif},  {"goudy", FontKind::serif},
    {"rockwell", FontKind::serif},  {"sylfaen", FontKind::serif},     {"libertine", FontKind::serif},
    {"mincho", FontKind::serif},    {"simsun", FontKind::serif},      {"song", FontKind::serif},
    {"mingliu", FontKind::serif},   {"batang", FontKind::serif},      {"明朝", FontKind::serif},
    {"宋", FontKind::serif},        {"楷", FontKind::serif},          {"kaiti", FontKind::serif},
    {"slab", FontKind::serif},      {"roboto", FontKind::sans},       {"avenir", FontKind::sans},
    {"montserrat", FontKind::sans}, {"arial", FontKind::sans},        {"univers", FontKind::sans},
    {"frutiger", FontKind::sans},   {"futura", FontKind::sans},       {"myriad", FontKind::sans},
    {"grotes", FontKind::sans},
};

}  // namespace

std::string familyKey(std::string_view name) {
    constexpr std::string_view vendor = "adobe";
    std::string key = lowerCase(name);
    std::erase_if(key, [](char c) { return c == ' ' || c == ',' || c == '-'; });
    if (key.starts_with(vendor)) key.erase(1, vendor.size() - 1);
    return key;
}

const StandIn* findStandIn(std::string_view key) {
    static const auto& byKey = *[] {  // outlives every thread
        auto* map = new std::unordered_map<std::string, const StandIn*>;
        for (const StandIn& standIn : standIns) map->emplace(familyKey(standIn.family), &standIn);
        return map;
    }();
    const auto found = byKey.find(std::string(key));
    return found == byKey.end() ? nullptr : found->second;
}

std::optional<FontKind> kindInName(std::string_view key) {
    constexpr std::string_view foundry = "monotype";
    if (key.starts_with(foundry)) key.remove_prefix(foundry.size());
    for (const auto& [word, kind] : kindWords) {
        if (key.find(word) != key.npos) return kind;
    }
    return std::nullopt;
}

std::span<const std::string_view> standInKeys(FontKind kind) {
    return kind == FontKind::serif ? likeTimes : kind == FontKind::mono ? likeCourier : likeArial;
}

std::optional<Ideographs> ideographsInName(std::string_view key) {
    for (const auto& [word, forms] : ideographWords) {
        if (key.find(word) != key.npos) return forms;
    }
    return std::nullopt;
}

std::string_view ideographsKey(Ideographs forms, FontKind kind) {
    return ideographKeys[static_cast<int>(forms)][kind == FontKind::serif];
}

std::span<const std::string_view> fallbackKeys() { return fallbacks; }

}  // namespace folioport::graphics
