#include "components/html/css/builtInRules.h"

namespace folioport::html {

namespace {

// Pages hide their body until a script has run, or from printers, or move it up while a dialog is open. It has no
// margin, as the paper has one. Many sheets raise "sup" by a position, which doesn't count here.
constexpr std::string_view builtInSheet = R"(
[hidden], head, title, script, style, template, datalist, iframe, noembed, noframes,
rp, video, audio, canvas { display: none !important }
html, body { display: block !important; visibility: visible !important }
html, body { position: static !important; overflow: visible !important }

html, body, address, article, aside, blockquote, caption, center, dd, details, dialog, dir, div, dl, dt, fieldset,
figcaption, figure, footer, form, h1, h2, h3, h4, h5, h6, header, hgroup, hr, legend, listing, main, menu, nav, ol, p,
plaintext, pre, section, summary, ul, xmp { display: block }
dialog:not([open]), [popover] { display: none }
p, dl, dir, menu, ol, ul, pre, listing, plaintext, xmp { margin: 1em 0 }
blockquote, figure { margin: 1em 40px }
dd { margin-inline-start: 40px }
hr { margin: 0.5em 0 }
center { text-align: center -internal-blocks }
caption { text-align: center }
th { text-align: -internal-heading }
caption { page-break-after: avoid }
pre, listing, plaintext, xmp { white-space: pre }
textarea { white-space: pre-wrap }

h1, h2, h3, h4, h5, h6, b, strong, th { font-weight: bold }
h1 { font-size: 2em; margin: 0.67em 0 }
h2 { font-size: 1.5em; margin: 0.83em 0 }
h3 { font-size: 1.17em; margin: 1em 0 }
h4 { margin: 1.33em 0 }
h5 { font-size: 0.83em; margin: 1.67em 0 }
h6 { font-size: 0.67em; margin: 2.33em 0 }

i, em, cite, dfn, var, address { font-style: italic }
code, kbd, samp, tt, pre, listing, plaintext, xmp { font-family: monospace; font-size: 0.8333em }
pre code, pre kbd, pre samp, pre tt, code code, kbd kbd { font-size: 1em }
u, ins { text-decoration: underline }
s, strike, del { text-decoration: line-through }
big { font-size: larger }
small { font-size: smaller }
q::before { content: open-quote }
q::after { content: close-quote }
math { font-family: Cambria Math, serif }
sub { vertical-align: sub !important }
sup { vertical-align: super !important }
mark { background-color: yellow; color: black }
a[href] { color: #0000ee; text-decoration: underline }
a[href^="javascript:" i] { color: inherit; text-decoration: none }

li { display: list-item }
dir, menu, ol, ul { padding-inline-start: 40px; list-style-type: disc }
ol { list-style-type: decimal }
ul ul, ul ol, ul dl, ol ul, ol ol, ol dl, dl ul, dl ol, dl dl { margin-top: 0; margin-bottom: 0 }
li ul, ul > ul, ol > ul { list-style-type: circle }
li li ul, ul > ul > ul { list-style-type: square }

table { display: table; text-indent: 0; text-align: -internal-table }
thead, tbody, tfoot { display: table-row-group; vertical-align: middle }
tr { display: table-row; vertical-align: inherit }
table > tr { vertical-align: middle }
td, th { display: table-cell; vertical-align: inherit; padding: 1px }
)";

}  // namespace

const RuleIndex& builtInRules(Part part) {
    static const StyleSheet sheet(builtInSheet, Origin::builtIn);
    static const std::array sheets{&sheet};
    static const RuleIndex rules[]{RuleIndex(sheets), RuleIndex(sheets, Part::before), RuleIndex(sheets, Part::after)};
    return rules[static_cast<int>(part)];
}

}  // namespace folioport::html
