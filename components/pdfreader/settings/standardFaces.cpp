/*
 * Maps the name of a standard PDF font to an installed family and asks findFont for it in the
 * right style. The exact name is checked first, and only then taken apart into family, bold and
 * italic.
 */
#include "components/pdfreader/settings/standardFaces.h"

#include <algorithm>

#include "components/pdfreader/settings/cleanFontName.h"
#include "graphics/fonts/tables/StandardFont.h"

namespace folioport::pdfreader {
namespace {

struct StandardFamily {
    std::string_view name;
    std::string_view installed;
    graphics::FontKind kind;
};

// The names must be spelled as cleanFontName leaves them: "Times-Roman" arrives as "Times".
constexpr StandardFamily standardFamilies[] = {{"Courier", "Nimbus Mono PS", graphics::FontKind::mono},
                                               {"Helvetica", "Nimbus Sans", graphics::FontKind::sans},
                                               {"Times", "Nimbus Roman", graphics::FontKind::serif},
                                               {"Symbol", "Standard Symbols PS", graphics::FontKind::serif},
                                               {"ZapfDingbats", "D050000L", graphics::FontKind::sans}};

}  // namespace

std::optional<graphics::Font> findStandardFace(std::string_view name) {
    if (!graphics::findStandardFont(name)) return std::nullopt;
    const auto [family, bold, italic] = cleanFontName(name);
    // The result is used without a test for the end, so each name that findStandardFont accepts
    // must reduce to a family in the table. "Helvetica-BoldOblique" becomes "Helvetica", bold and
    // italic.
    const StandardFamily& standard = *std::ranges::find(standardFamilies, family, &StandardFamily::name);
    return graphics::findFont(standard.installed, bold, italic, standard.kind);
}

}  // namespace folioport::pdfreader
