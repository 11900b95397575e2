#include "graphics/fonts/installed/missingFamilies.h"

#include <algorithm>

namespace folioport::graphics {
namespace {

constexpr AsciiAdvances advancesOf(std::initializer_list<std::pair<char, std::uint16_t>> known) {
    AsciiAdvances advances{};
    for (const auto& [character, advance] : known) advances[character] = advance;
    return advances;
}

constexpr AsciiAdvances halfWidths = [] {
    AsciiAdvances advances{};
    std::fill(advances.begin() + ' ', advances.end(), 500);
    return advances;
}();

// As far as they were measured in pages that were set with the real fonts.
// clang-format off
constexpr AsciiAdvances aptos = advancesOf({{' ', 203}, {'!', 293}, {'$', 534}, {'%', 826}, {'\'', 210}, {'(', 293},
    {')', 293}, {'+', 534}, {',', 286}, {'-', 340}, {'.', 286}, {'/', 339}, {'0', 534}, {'1', 534}, {'2', 534},
    {'3', 534}, {'4', 534}, {'5', 534}, {'6', 534}, {'7', 534}, {'8', 534}, {'9', 534}, {':', 286}, {'?', 603},
    {'A', 589}, {'B', 604}, {'C', 692}, {'D', 686}, {'E', 556}, {'F', 524}, {'G', 708}, {'H', 707}, {'I', 260},
    {'J', 331}, {'K', 568}, {'L', 500}, {'M', 790}, {'N', 706}, {'O', 732}, {'P', 577}, {'Q', 732}, {'R', 606},
    {'S', 566}, {'T', 479}, {'U', 681}, {'V', 585}, {'W', 892}, {'Y', 540}, {'a', 531}, {'b', 561}, {'c', 525},
    {'d', 561}, {'e', 527}, {'f', 301}, {'g', 484}, {'h', 551}, {'i', 239}, {'j', 239}, {'k', 487}, {'l', 260},
    {'m', 853}, {'n', 551}, {'o', 552}, {'p', 561}, {'q', 561}, {'r', 334}, {'s', 486}, {'t', 323}, {'u', 559},
    {'v', 452}, {'w', 721}, {'x', 442}, {'y', 452}, {'z', 438}});
constexpr AsciiAdvances aptosBold = advancesOf({{' ', 203}, {'&', 677}, {',', 300}, {':', 300}, {'B', 619},
    {'D', 707}, {'F', 537}, {'H', 729}, {'I', 294}, {'N', 723}, {'P', 605}, {'S', 598}, {'T', 505}, {'W', 940},
    {'a', 552}, {'c', 549}, {'d', 586}, {'e', 556}, {'f', 335}, {'g', 511}, {'h', 579}, {'i', 268}, {'l', 296},
    {'m', 889}, {'n', 579}, {'o', 573}, {'p', 586}, {'r', 369}, {'s', 516}, {'t', 355}, {'u', 582}});
constexpr AsciiAdvances aptosItalic = advancesOf({{' ', 203}, {'.', 287}, {'C', 697}, {'M', 790}, {'N', 706},
    {'S', 566}, {'T', 479}, {'a', 532}, {'b', 561}, {'c', 530}, {'d', 561}, {'e', 530}, {'f', 288}, {'g', 484},
    {'h', 551}, {'i', 231}, {'l', 260}, {'n', 551}, {'o', 552}, {'r', 333}, {'s', 485}, {'t', 313}, {'u', 551},
    {'v', 452}, {'y', 452}});
constexpr AsciiAdvances aptosDisplay = advancesOf({{' ', 193}});
constexpr AsciiAdvances cambria = advancesOf({{' ', 220}, {'\'', 237}, {'(', 382}, {')', 382}, {',', 205}, {'-', 332},
    {'.', 205}, {'/', 490}, {'0', 554}, {'1', 554}, {'2', 554}, {'3', 554}, {'4', 554}, {'5', 554}, {'6', 554},
    {'7', 554}, {'8', 554}, {'9', 554}, {':', 264}, {'A', 623}, {'B', 611}, {'C', 562}, {'D', 662}, {'E', 575},
    {'F', 537}, {'G', 611}, {'H', 687}, {'I', 324}, {'J', 307}, {'L', 537}, {'M', 815}, {'N', 681}, {'O', 653},
    {'P', 568}, {'Q', 653}, {'R', 621}, {'S', 496}, {'T', 593}, {'U', 648}, {'W', 921}, {'X', 571}, {'Y', 570},
    {'a', 488}, {'b', 547}, {'c', 441}, {'d', 555}, {'e', 488}, {'f', 303}, {'g', 494}, {'h', 552}, {'i', 278},
    {'j', 266}, {'k', 524}, {'l', 271}, {'m', 832}, {'n', 558}, {'o', 531}, {'p', 556}, {'q', 547}, {'r', 414},
    {'s', 430}, {'t', 338}, {'u', 552}, {'v', 504}, {'w', 774}, {'x', 483}, {'y', 504}, {'z', 455}, {'|', 316}});
constexpr AsciiAdvances cambriaBold = advancesOf({{' ', 220}, {'-', 337}, {'0', 592}, {'1', 592}, {'3', 592},
    {'4', 592}, {'5', 592}, {'6', 592}, {'7', 592}, {'8', 592}, {'9', 592}, {'B', 651}, {'C', 573}, {'D', 705},
    {'G', 646}, {'O', 695}, {'P', 614}, {'R', 662}, {'W', 961}, {'Y', 604}, {'a', 535}, {'b', 591}, {'c', 469},
    {'d', 597}, {'e', 531}, {'g', 520}, {'h', 597}, {'i', 314}, {'k', 592}, {'l', 308}, {'n', 604}, {'o', 569},
    {'p', 597}, {'r', 461}, {'s', 459}, {'t', 365}, {'u', 597}, {'w', 798}, {'y', 531}});
constexpr AsciiAdvances cambriaItalic = advancesOf({{' ', 220}, {'P', 555}, {'a', 526}, {'b', 521}, {'c', 433},
    {'e', 457}, {'g', 522}, {'i', 271}, {'l', 267}, {'t', 345}, {'u', 535}});
constexpr AsciiAdvances cambriaBoldItalic = advancesOf({{' ', 220}, {'a', 570}, {'b', 567}, {'c', 452}, {'d', 570},
    {'i', 302}, {'l', 297}, {'o', 540}, {'t', 364}});
constexpr AsciiAdvances malgun = advancesOf({{' ', 352}, {'%', 836}, {'(', 305}, {')', 305}, {',', 219}, {'-', 410},
    {'.', 219}, {'/', 396}, {'0', 551}, {'1', 551}, {'2', 551}, {'3', 551}, {'4', 551}, {'5', 551}, {'6', 551},
    {'7', 551}, {'8', 551}, {'9', 551}, {':', 219}, {'A', 658}, {'X', 601}, {'~', 701}});
constexpr AsciiAdvances malgunBold = advancesOf({{' ', 352}, {'%', 875}, {'(', 358}, {')', 358}, {'-', 414},
    {'.', 262}, {'0', 580}, {'1', 580}, {'2', 580}, {'3', 580}, {'4', 580}, {'5', 580}, {'6', 580}, {'7', 580},
    {'8', 580}, {'9', 580}, {':', 262}, {'~', 719}});
// clang-format on

constexpr MissingFamily malgunGothic{1.088, 0.242, true, 1.036, {{&malgun, &malgun}, {&malgunBold, &malgunBold}}};
constexpr MissingFamily squareCells{0.859, 0.141, true, 1, {{&halfWidths, &halfWidths}, {&halfWidths, &halfWidths}}};

constexpr std::pair<std::string_view, MissingFamily> missingFamilies[] = {
    {"cambria", {0.950, 0.222, false, 1.046, {{&cambria, &cambriaItalic}, {&cambriaBold, &cambriaBoldItalic}}}},
    {"aptos", {0.939, 0.282, false, 1.052, {{&aptos, &aptosItalic}, {&aptosBold, &aptosBold}}}},
    {"aptosdisplay", {0.939, 0.282, false, 1, {{&aptosDisplay}}}},
    {"symbol", {1.005, 0.220}},
    {"wingdings", {0.899, 0.211}},
    {"malgungothic", malgunGothic},
    {"맑은고딕", malgunGothic},
    {"simsun", squareCells},
    {"宋体", squareCells},
    {"msmincho", squareCells},
    {"ＭＳ明朝", squareCells},
    {"msgothic", squareCells},
    {"ＭＳゴシック", squareCells},
};

}  // namespace

const MissingFamily* findMissingFamily(std::string_view key) {
    const auto found = std::ranges::find(missingFamilies, key, [](const auto& row) { return row.first; });
    return found == std::end(missingFamilies) ? nullptr : &found->second;
}

}  // namespace folioport::graphics
