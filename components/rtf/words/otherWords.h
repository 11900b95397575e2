#pragma once

#include <array>
#include <string_view>

namespace folioport::rtf {

/// Words that are no plain field: structure, destinations, and words that do more than set one number.
inline constexpr auto otherWords = std::to_array<std::string_view>(
    {// the file and its head
     "rtf", "fonttbl", "panose", "falt", "colortbl", "red", "green", "blue", "ctint", "cshade", "stylesheet",
     "listtable", "listoverridetable", "info", "mmathPr", "ftnsep", "ftnsepc", "aftnsep", "aftnsepc", "upr", "ud", "u",
     "uc", "bin", "background", "deflang", "deflangfe",
     // lists
     "list", "listpicture", "listname", "listlevel", "leveltext", "levelnumbers", "listoverride", "listoverridecount",
     "lfolevel", "listoverrideformat", "listoverridestartat", "listtext", "pn", "pntext", "pntxtb", "pntxta", "pnstart",
     "pnsp", "pnhang",
     // sections
     "sect", "sectd", "colno", "colsr", "colw", "header", "footer",
     // paragraphs and tables
     "par", "pard", "plain", "tx", "tb", "cell", "nestcell", "row", "nestrow", "trowd", "tcelld", "cellx",
     "nesttableprops", "nonesttables",
     // characters
     "expnd", "nosupersub", "nosectexpand", "lbr", "softlheight", "deleted", "mvf",
     // fields, bookmarks, notes, index entries
     "field", "fldinst", "fldrslt", "datafield", "flddirty", "fldedit", "fldlock", "fldpriv", "fldalt", "formfield",
     "ffres", "ffdefres", "ffl", "bkmkstart", "bkmkend", "bkmkcolf", "bkmkcoll", "footnote", "ftnalt", "xe", "tc",
     "tcn", "txe", "rxe",
     // pictures, objects, shapes, equations
     "pict", "shppict", "nonshppict", "picprop", "pngblip", "jpegblip", "emfblip", "wmetafile", "dibitmap", "wbitmap",
     "macpict", "pmmetafile", "picscalex", "picscaley", "object", "objclass", "objdata", "result", "shp", "shpinst",
     "shprslt", "shptxt", "shpgrp", "sp", "sn", "sv", "do", "dobxpage", "dobxmargin", "dobypage", "dobymargin",
     "dptxbxtext", "dpx", "dpy", "dpxsize", "dpysize", "mmath", "mmathPict"});

/// Words that mean the same as another.
struct WordAlias {
    std::string_view name;
    std::string_view meaning;
};

inline constexpr auto wordAliases = std::to_array<WordAlias>({
    {"brdrdashdotdot", "brdrdashdd"},
    {"posnegx", "posx"},
    {"posnegy", "posy"},
    {"tposnegx", "tposx"},
    {"tposnegy", "tposy"},
    {"trkeepfollow", "trkeep"},
    {"rtlrow", "taprtl"},
    {"levelnfcn", "levelnfc"},
    {"leveljcn", "leveljc"},
    // table styles
    {"tsnowrap", "clNoWrap"},
    {"tscellpaddl", "clpadt"},
    {"tscellpaddfl", "clpadft"},
    {"tscellpaddr", "clpadr"},
    {"tscellpaddfr", "clpadfr"},
    {"tscellpaddt", "clpadl"},
    {"tscellpaddft", "clpadfl"},
    {"tscellpaddb", "clpadb"},
    {"tscellpaddfb", "clpadfb"},
    {"tsvertalt", "clvertalt"},
    {"tsvertalc", "clvertalc"},
    {"tsvertalb", "clvertalb"},
    {"tsbrdrl", "trbrdrl"},
    {"tsbrdrt", "trbrdrt"},
    {"tsbrdrr", "trbrdrr"},
    {"tsbrdrb", "trbrdrb"},
    {"tsbrdrv", "trbrdrv"},
    {"tsbrdrh", "trbrdrh"},
    {"tsbrdrdgl", "cldglu"},
    {"tsbrdrdgr", "cldgll"},
    // old lists
    {"pnf", "f"},
    {"pnfs", "fs"},
    {"pnb", "b"},
    {"pni", "i"},
    {"pncaps", "caps"},
    {"pnstrike", "strike"},
    {"pnul", "ul"},
    {"pnuld", "uld"},
    {"pnuldash", "uldash"},
    {"pnuldashdd", "uldashdd"},
    {"pnuldb", "uldb"},
    {"pnulth", "ulth"},
    {"pnulwave", "ulwave"},
    {"pnulnone", "ulnone"},
});

}  // namespace folioport::rtf
