#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "interfaces/drawing/FontFile.h"
#include "platform/text/symbolFonts.h"

namespace folioport::graphics {

/// How far a face reaches from the base line, in em; descents are positive.
struct VerticalMetrics {
    double ascent = 0;
    double descent = 0;
    double lineGap = 0;
};

struct FontMetrics {
    VerticalMetrics horizontalHeader;  // of "hhea"
    VerticalMetrics typographic;       // of "OS/2"
    VerticalMetrics window;            // of "OS/2", without a line gap
    bool useTypographic = false;
    double xHeight = 0;
    double underlinePosition = 0;  // of the line's middle, below the base line
    double underlineThickness = 0;
};

class InstalledFace;
struct MissingFamily;

enum class FontKind { sans, serif, mono };

/// Each land writes some of the same ideographs in forms of its own.
enum class Ideographs : std::uint8_t { simplified, traditional, japanese, korean };

/// The face that stands for a family and a style.
struct Font {
    std::shared_ptr<const FontFile> file;  // the same face is always the same pointer
    bool embolden = false;                 // what the face lacks
    bool slant = false;
    bool known = false;       // the family is installed, or has a stand-in of its own
    std::string family;       // how a known family is spelled
    bool sameWidths = false;  // the face has the widths of the family that was asked for
    FontMetrics metrics;

    bool bold = false;  // these four choose the faces for characters that this one lacks
    bool italic = false;
    FontKind kind = FontKind::sans;
    std::optional<Ideographs> ideographs;  // of a family for East Asian text
    std::optional<SymbolFont> symbols;     // the text addresses signs by bytes

    const MissingFamily* missing = nullptr;  // of a family that isn't installed, but whose measures are known
};

/// Case, blanks, commas and hyphens in the name don't count, and it may end in a style ("Arial Bold"). An unknown
/// family gets the stand-in of its kind, which is guessed from the name unless it is given.
///
/// Any thread may call it. Throws Failure when no font is installed at all.
Font findFont(std::string_view name, bool bold, bool italic, std::optional<FontKind> kind = std::nullopt);

/// The same without stand-ins: null unless the family itself is installed.
const InstalledFace* findInstalledFace(std::string_view name, bool bold, bool italic);

/// What a line of the font takes in a word processor, with the gap in the ascent. A missing family keeps its own.
VerticalMetrics lineMetrics(const Font& font);
bool isEastAsian(const Font& font);
/// Nothing for the tag of another language than Chinese, Japanese and Korean.
std::optional<Ideographs> ideographsOfLanguage(std::string_view tag);

/// As findFont() for a face that a document brings along. Throws Failure (errorFileFormat) when it can't be read.
Font embeddedFont(std::shared_ptr<const FontFile> file, bool bold = false, bool italic = false);

/// The font of letters that another font lacks. Whichever face has the ideographs, they take the line that is usual.
Font fallbackFont(std::shared_ptr<const FontFile> file);

}  // namespace folioport::graphics
