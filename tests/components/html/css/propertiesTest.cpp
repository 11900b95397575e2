/*
 * Checks how CSS declarations, element names and old HTML attributes become a computed style. A
 * case pairs some input with the text that describe gives for the element with id x; that text
 * names just what differs from the initial style, so an empty expectation means that nothing took
 * effect. Numbers are points unless marked with a percent sign. A failed case prints its input and
 * the loop goes on to the next one.
 */
#include <gtest/gtest.h>

#include "tests/components/html/css/stylesOf.h"

namespace folioport::html {
namespace {

using DeclarationCases = std::initializer_list<std::pair<std::string, std::string>>;

// The declarations land in a style attribute in single quotes, so a case may hold double quotes
// but no single ones. The doctype comes first because table cells inherit alignment differently
// without it.
void expectDeclarations(DeclarationCases cases) {
    for (const auto& [css, expected] : cases)
        EXPECT_EQ(describe("<!DOCTYPE html><div id=x style='" + css + "'>"), expected) << css;
}

// Takes whole pages instead of declarations. Each page needs an element with id x, or the lookup
// in describe throws.
void expectPages(DeclarationCases cases) {
    for (const auto& [page, expected] : cases) EXPECT_EQ(describe(page), expected) << page;
}

// Relative lengths wait for the final font size, wherever it is declared: 150% and -1em written
// around 20pt give 30 and -20. A font shorthand resets weight and line height, but one without a
// family is dropped whole, so the earlier bold stays. Sizes are held within limits: .1px would be
// 0.075pt and becomes 1pt.
TEST(Properties, FontsAndText) {
    expectDeclarations({
        {"font-family: Gill  Sans , serif", "'Gill Sans'"},
        {R"(font-family: "A;\3c /b\"", x)", "'A;</b\"'"},
        {"font-family: MONOSPACE", "'Courier New'"},
        {"font-family: \"monospace\"", "'monospace'"},
        {"font: italic small-caps 700 10pt/1.5 sans-serif", "'Arial' 10pt bold italic small-caps line*1.5"},
        {"font-weight: bold; line-height: 2; font: normal normal large Georgia", "'Georgia' 13.5pt"},
        {"font-weight: bold; font: italic 10pt; line-height: 2none", "bold"},
        {"line-height: 150%; font-size: 20pt; text-indent: -1em", "20pt indent=-20 line=30"},
        {"font-weight: 500; text-transform: uppercase; text-align: JUSTIFY", "upper justify"},
        {"text-decoration: line-through dotted underline red", "underline through"},
        {"white-space: pre-line; direction: rtl", "keep-lines rtl"},
        {"page-break-before: always; break-after: page", "break-before break-after"},
        {"list-style: inside upper-roman", "list=1"},
        {"font-size: .1px", "1pt"},
        {"font-size: 1e300em; margin-top: -1e300in", "1638pt margin=-1e+05,0,0,0"},
    });
}

// A shorthand with one bad value changes nothing, so margin stays at 1pt after four wrong
// attempts. Inline sides are mapped with the final direction, even if it is declared last: in a
// right-to-left box, padding-inline-start sets the right side. A border needs a style and a colour
// that isn't fully transparent to show; border-left: double alone brings back the medium width of
// 3px, which is 2.25pt.
TEST(Properties, Boxes) {
    expectDeclarations({
        {"margin: 1in", "margin=72,72,72,72"},
        {"margin: 2.54cm auto", "margin=72,auto,72,auto"},
        {"margin: 4px 10% .5pc", "margin=3,10%,6,10%"},
        {"padding: 25.4mm 0 +2ex 1e1pt; padding-right: 1rem", "padding=72,12,12,10"},
        {"margin: 1pt; margin: 2pt wrong; margin: 1pt 2pt 3pt 4pt 5pt; margin: 7; padding: -1pt", "margin=1,1,1,1"},
        {"border: red 1pt dashed; border-width: 0 0 thick; border-left: double", "B3.75/3#ff0000 L2.25/4"},
        {"border-top: 1pt red", ""},
        {"border: 1pt solid #0000; border-top-color: red", "T1/1#ff0000"},
        {"width: 50%; height: 96px", "width=50% height=72"},
        {"margin: 1pt; margin-inline: auto 2pt; margin-block-end: 3pt; margin-top: 4pt", "margin=4,2,3,auto"},
        {"padding-inline-end: 1pt; padding: 2pt 3pt; direction: rtl", "rtl padding=2,3,2,3"},
        {"padding: 2pt; padding-inline-start: 1pt; direction: rtl; border-inline-end: 1pt solid",
         "rtl padding=2,1,2,2 L1/1"},
        {"margin-left: 1pt !important; margin-inline: 2pt; inline-size: 9pt", "margin=0,2,0,1 width=9"},
        // The room for a picture that a browser lays over it.
        {"padding: 66% 30% 5%", "padding=0,30%,5%,30%"},
    });
}

// Viewport units and mixed percentages count on a width of 540pt: 1rem + 1vw is 12 + 5.4 = 17.4pt,
// and 100% - 54pt becomes 90%. Negative results for padding and width end as 0. A sum with wrong
// units, a division by zero or no space around the plus sign is dropped, and the earlier width=1
// stays.
TEST(Properties, AreCalculated) {
    expectDeclarations({
        {"width: calc(1pt + 2 * (3pt - 8pt / 4)); height: CALC(1em*2)", "width=3 height=24"},
        {"width: calc(100% - 54pt); margin: calc(-1 * 2pt) max(1pt, 1%)", "margin=-2,1%,-2,1% width=90%"},
        {"font-size: clamp(15pt, 1rem + 1vw, 3rem); line-height: calc(3 / 2)", "17.4pt line*1.5"},
        {"padding: calc(2pt - 1em) 1pt; width: calc(0pt - 1pt)", "padding=0,1,0,1 width=0"},
        {"font-size: clamp(15pt, 1vw, 3rem); width: min(1em, 2pt, 50%)", "15pt width=2"},
        {"width: calc(1pt / 1e-310)", "width=1e+05"},
        {"width: 1pt; width: calc(1pt * 1pt); width: calc(1pt + 1); width: calc(1pt / 0); width: calc(); width: min(,);"
         "width: min(1pt, 5); width: 1pt; width: calc(1pt 2pt); width: calc(1pt+2pt); width: calc(1none); width: "
         "sin(1pt)",
         "width=1"},
    });
}

// Translucent colours are blended with white, since the result has no alpha: black at 20% leaves
// 255 * 0.8 = 204, or cc. An inset shadow that fills the box replaces the background, so #0001
// gives ee even over red. Channels out of range are clamped, while unreadable colours leave the
// earlier one.
TEST(Properties, Colors) {
    expectDeclarations({
        {"color: #F80; background: url(a;b\".png) no-repeat DarkSlateGrey", "#ff8800 on#2f4f4f"},
        {"color: rgb(300, 50%, -1); background-color: rgb(0 0 0 / 20%)", "#ff8000 on#cccccc"},
        {"color: hsl(-240, 100%, 25%); background-color: #00000080", "#008000 on#7f7f7f"},
        {"color: oklch(62.3% .214 259.815); background: oklab(0.62796 0.22486 0.12585 / 50%)", "#2b7fff on#ff8080"},
        {"color: color-mix(in srgb, red 20%, #00f); background: color-mix(in oklab, transparent, black 10%)",
         "#3300cc on#e6e6e6"},
        {"background: red; box-shadow: inset 0 0 0 9999px #0001", "on#eeeeee"},
        {"background: red; box-shadow: 0 0 0 9999px #0001, inset 0 0 9px blue", "on#ff0000"},
        {"color: light-dark(navy, white); background: color-mix(in srgb, red)", "#000080"},
        {"background-color: currentColor; color: windowtext", "#000000 on#000000"},
        {"background: red; background: url(a.png)", ""},
        {"background: red; background-color: rgba(0,0,0,0)", ""},
        {"color: red; color: #12345; color: #ggg; color: rgb(1,2); color: mauve; color: var(--a)", "#ff0000"},
    });
}

TEST(Properties, KnowVariables) {
    // --a and --b refer to each other, and --b does so twice, so expanding them without a stop
    // would double the text at each round. The important value in .dark must win over .light,
    // although .light comes later.
    const std::string sheet =
        "<style>:root{--Ink:RED;--rgb:0,0,255;--line:1pt solid var(--Ink);--a:var(--b);--b:var(--a) var(--a);"
        "--none:initial} .dark{--Ink:white!important} "
        ".light{--Ink:blue}</style>";
    // A variable set to initial counts as missing, so the nested fallback gives blue. A
    // declaration whose variable can't be resolved leaves the earlier width of 1pt. In the last
    // page --w is used before it is declared in the same attribute and still works.
    const std::pair<const char*, const char*> cases[] = {
        {"<p><b id=x style='color:var(--Ink)'>", "bold #ff0000"},
        {"<p class='dark light'><i id=x style='color:var( --Ink )'>", "italic #ffffff"},
        {"<i id=x style='background:rgba(var(--rgb),1) no-repeat;border-top:var(--line)'>",
         "italic on#0000ff T1/1#ff0000"},
        {"<i id=x style='color:var(--lost,var(--none, blue));width:1pt;width:var(--lost)'>", "italic #0000ff width=1"},
        {"<i id=x style='color:var(--Ink);color:blue;width:var(--a);height:var(--w);--w:2pt'>",
         "italic #0000ff height=2"},
    };
    for (const auto& [page, expected] : cases) EXPECT_EQ(describe(sheet + page), expected) << page;
}

// A line height of 2em is inherited as the 40pt computed on the parent, not worked out again for
// the 10pt child. The unit rem looks at the root alone: 3rem is 30pt under a root of 10pt,
// whatever the div between them says.
TEST(Properties, AreInheritedOrNot) {
    expectPages({
        {"<div style='font-size:20pt;margin:1pt;background:red;line-height:2em'><span id=x style='font-size:50%'>",
         "10pt line=40"},
        {"<div style='margin:1pt;color:red;font-weight:bold'><b id=x "
         "style='margin:inherit;color:initial;font:unset'>",
         "bold margin=1,1,1,1"},
        {"<html style='font-size:62.5%'><b id=x style='font-size:clamp(2.4rem,5vw,4.2rem)'>", "27pt bold"},
        {"<html style='font-size:10pt'><div style='font-size:2rem'><span id=x style='font-size:3rem'>", "30pt"},
        {"<u><s id=x style='text-decoration:none'>", "underline"},
        {"<sup style='font-size:75%;vertical-align:baseline'><i id=x>", "italic super"},
        {"<span id=x style='font-size:8pt;vertical-align:-.2em'>", "8pt sub"},
    });
}

// Attributes rank below any sheet rule, so even the universal selector beats align=center. Without
// a doctype a table doesn't take over the text alignment around it; with one it does, but only
// from a style, not from an align attribute.
TEST(Properties, ComeFromElementsAndOldAttributes) {
    expectPages({
        {"<h2 id=x align=RIGHT>", "18pt bold right margin=14.94,0,14.94,0"},
        {"<ul dir=rtl><li><ul id=x>", "rtl circle padding=0,30,0,0"},
        {"<ul><li><div><ul id=x>", "circle padding=0,0,0,30"},
        {"<dl><dd><ol id=x>", "list=0 padding=0,0,0,30"},
        {"<ol type=A><li id=x>", "list=3"},
        {"<ol type=A><li id=x type=i>", "list=2"},
        {"<font id=x face='Comic Sans MS, Arial' size=+2 color=00ff00>", "'Comic Sans MS' 18pt #00ff00"},
        {"<body text=white bgcolor=navy id=x>", "#ffffff on#000080"},
        {"<img id=x width=100px height='20 ' align=right>", "width=75 height=15"},
        {"<center><table id=x align=center width=80% border=4>", "margin=0,auto,0,auto T3/1 R3/1 B3/1 L3/1 width=80%"},
        {"<table border><tr valign=top align=right><td id=x width=0>",
         "top right padding=0.75,0.75,0.75,0.75 T0.75/1 R0.75/1 B0.75/1 L0.75/1"},
        {"<table border=0><tr><th id=x>", "bold middle center padding=0.75,0.75,0.75,0.75"},
        {"<table style=text-align:right><tr><th id=x>", "bold middle right padding=0.75,0.75,0.75,0.75"},
        {"<!DOCTYPE html><div style=text-align:right><table><th id=x>",
         "bold middle right padding=0.75,0.75,0.75,0.75"},
        {"<!DOCTYPE html><div align=right><p><table><td id=x>", "middle padding=0.75,0.75,0.75,0.75"},
        {"<div style=text-align:right><table><td id=x>", "middle padding=0.75,0.75,0.75,0.75"},
        {"<style>* {text-align:left}</style><div id=x align=center>", "left"},
    });
}

}  // namespace
}  // namespace folioport::html
