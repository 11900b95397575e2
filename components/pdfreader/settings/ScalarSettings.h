#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace folioport::pdfreader {

enum class PsLevel { level1, level1Sep, level2, level2Sep, level3, level3Sep };
enum class LineEnd { lineFeed, carriageReturnAndLineFeed, carriageReturn };
enum class ScreenType { notSet, dispersed, clustered, stochasticClustered };

/// The settings that are one value each. Those for PostScript, text and the view are kept, and nothing uses them; the
/// two commands are never run.
struct ScalarSettings {
    std::optional<std::string> psFile;
    int psPaperSizeWidth = 595;  // points; -1 stands for the size of each page
    int psPaperSizeHeight = 842;
    std::array<int, 4> psImageableArea = {0, 0, 595, 842};  // left, bottom, right, top
    bool psCrop = true;
    bool psExpandSmaller = false;
    bool psShrinkLarger = true;
    bool psCenter = true;
    bool psDuplex = false;
    PsLevel psLevel = PsLevel::level2;
    bool psEmbedType1 = true;
    bool psEmbedTrueType = true;
    bool psEmbedCIDPostScript = true;
    bool psEmbedCIDTrueType = true;
    bool psPreload = false;
    bool psOPI = false;
    bool psASCIIHex = false;

    std::string textEncoding = "Latin1";
    LineEnd textEOL = LineEnd::carriageReturnAndLineFeed;
    bool textPageBreaks = true;
    bool textKeepTinyChars = false;

    std::string dataFolder;  // it has no key
    std::string initialZoom = "125";
    bool continuousView = false;
    std::optional<std::string> urlCommand;
    std::optional<std::string> movieCommand;

    bool enableGlyphLib = true;
    bool antialias = true;
    bool vectorAntialias = true;
    bool strokeAdjust = true;
    ScreenType screenType = ScreenType::notSet;
    int screenSize = -1;  // -1: not set
    int screenDotRadius = -1;
    double screenGamma = 1;
    double screenBlackThreshold = 0;
    double screenWhiteThreshold = 1;

    bool mapNumericCharNames = true;
    bool mapUnknownCharNames = false;
    bool printCommands = false;
    bool errQuiet = false;

    /// Takes one line of a configuration file. An unknown key, or values that don't fit it, change nothing.
    void set(std::string_view key, std::span<const std::string_view> values);
};

}  // namespace folioport::pdfreader
