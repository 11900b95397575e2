"""Writes the tables that are made while building, as C++ arrays.

makeTables.py fonts OUTPUT GLYPH_LIST_FOLDER AFM_FOLDER
    glyph names, encodings and standard font metrics; the folders are those of the packages aglfn and fonts-urw-base35
makeTables.py cipher OUTPUT
    the initial words of the codec's block cipher
makeTables.py letters OUTPUT
    the letters with accents that Unicode also spells as two characters
"""

import re
import string
import sys
import unicodedata
from pathlib import Path

CODE_PAGES = ([f"ISO8859-{part}" for part in range(2, 17) if part != 12] +
              [f"CP{number}" for number in range(1250, 1259)] + ["KOI8-R"])

# Characters that fonts draw with the glyph of another one.
SHARED_GLYPHS = {0x00A0: "space", 0x00AD: "hyphen", 0x0394: "Delta", 0x03A9: "Omega", 0x03BC: "mu"}

# Name, the free font of the same widths, ascent, descent, x-height, height of capitals, box.
STANDARD_FONTS = [
    ("Courier", "NimbusMonoPS-Regular", 629, -157, 426, 562, (-23, -250, 715, 805)),
    ("Courier-Bold", "NimbusMonoPS-Bold", 629, -157, 439, 562, (-113, -250, 749, 801)),
    ("Courier-Oblique", "NimbusMonoPS-Italic", 629, -157, 426, 562, (-27, -250, 849, 805)),
    ("Courier-BoldOblique", "NimbusMonoPS-BoldItalic", 629, -157, 439, 562, (-57, -250, 869, 801)),
    ("Helvetica", "NimbusSans-Regular", 718, -207, 523, 718, (-166, -225, 1000, 931)),
    ("Helvetica-Bold", "NimbusSans-Bold", 718, -207, 532, 718, (-170, -228, 1003, 962)),
    ("Helvetica-Oblique", "NimbusSans-Italic", 718, -207, 532, 718, (-170, -225, 1116, 931)),
    ("Helvetica-BoldOblique", "NimbusSans-BoldItalic", 718, -207, 532, 718, (-174, -228, 1114, 962)),
    ("Times-Roman", "NimbusRoman-Regular", 683, -217, 450, 662, (-168, -218, 1000, 898)),
    ("Times-Bold", "NimbusRoman-Bold", 683, -217, 461, 676, (-168, -218, 1000, 935)),
    ("Times-Italic", "NimbusRoman-Italic", 683, -217, 441, 653, (-169, -217, 1010, 883)),
    ("Times-BoldItalic", "NimbusRoman-BoldItalic", 683, -217, 462, 669, (-200, -218, 996, 921)),
    ("Symbol", "StandardSymbolsPS", 0, 0, 0, 0, (-180, -293, 1090, 1010)),
    ("ZapfDingbats", "D050000L", 0, 0, 0, 0, (-1, -143, 981, 820)),
]

DIGITS = "zero one two three four five six seven eight nine".split()

# As in a "Differences" array: a number is the code of the next name.
MAC_EXPERT_ENCODING = f"""
    32 space exclamsmall Hungarumlautsmall centoldstyle dollaroldstyle dollarsuperior ampersandsmall Acutesmall
    parenleftsuperior parenrightsuperior twodotenleader onedotenleader comma hyphen period fraction
    {" ".join(digit + "oldstyle" for digit in DIGITS)} colon semicolon 61 threequartersemdash 63 questionsmall
    68 Ethsmall 71 onequarter onehalf threequarters oneeighth threeeighths fiveeighths seveneighths onethird twothirds
    86 ff fi fl ffi ffl parenleftinferior 93 parenrightinferior Circumflexsmall hypheninferior Gravesmall
    {" ".join(letter + "small" for letter in string.ascii_uppercase)} colonmonetary onefitted rupiah Tildesmall
    129 asuperior centsuperior 135 Aacutesmall Agravesmall Acircumflexsmall Adieresissmall Atildesmall Aringsmall
    Ccedillasmall Eacutesmall Egravesmall Ecircumflexsmall Edieresissmall Iacutesmall Igravesmall Icircumflexsmall
    Idieresissmall Ntildesmall Oacutesmall Ogravesmall Ocircumflexsmall Odieresissmall Otildesmall Uacutesmall
    Ugravesmall Ucircumflexsmall Udieresissmall 161 eightsuperior fourinferior threeinferior sixinferior eightinferior
    seveninferior Scaronsmall 169 centinferior twoinferior 172 Dieresissmall 174 Caronsmall osuperior fiveinferior
    178 commainferior periodinferior Yacutesmall 182 dollarinferior 185 Thornsmall 187 nineinferior zeroinferior
    Zcaronsmall AEsmall Oslashsmall questiondownsmall oneinferior Lslashsmall 201 Cedillasmall 207 OEsmall figuredash
    hyphensuperior 214 exclamdownsmall 216 Ydieresissmall 218 onesuperior twosuperior threesuperior foursuperior
    fivesuperior sixsuperior sevensuperior ninesuperior zerosuperior 228 esuperior rsuperior tsuperior 233 isuperior
    ssuperior dsuperior 241 lsuperior Ogoneksmall Brevesmall Macronsmall bsuperior nsuperior msuperior commasuperior
    periodsuperior Dotaccentsmall Ringsmall"""

MACINTOSH_GLYPH_NAMES = f"""
    .notdef .null nonmarkingreturn space exclam quotedbl numbersign dollar percent ampersand quotesingle parenleft
    parenright asterisk plus comma hyphen period slash {" ".join(DIGITS)} colon semicolon less equal greater question at
    {" ".join(string.ascii_uppercase)} bracketleft backslash bracketright asciicircum underscore grave
    {" ".join(string.ascii_lowercase)} braceleft bar braceright asciitilde Adieresis Aring Ccedilla Eacute Ntilde
    Odieresis Udieresis aacute agrave acircumflex adieresis atilde aring ccedilla eacute egrave ecircumflex edieresis
    iacute igrave icircumflex idieresis ntilde oacute ograve ocircumflex odieresis otilde uacute ugrave ucircumflex
    udieresis dagger degree cent sterling section bullet paragraph germandbls registered copyright trademark acute
    dieresis notequal AE Oslash infinity plusminus lessequal greaterequal yen mu partialdiff summation product pi
    integral ordfeminine ordmasculine Omega ae oslash questiondown exclamdown logicalnot radical florin approxequal
    Delta guillemotleft guillemotright ellipsis nonbreakingspace Agrave Atilde Otilde OE oe endash emdash quotedblleft
    quotedblright quoteleft quoteright divide lozenge ydieresis Ydieresis fraction currency guilsinglleft guilsinglright
    fi fl daggerdbl periodcentered quotesinglbase quotedblbase perthousand Acircumflex Ecircumflex Aacute Edieresis
    Egrave Iacute Icircumflex Idieresis Igrave Oacute Ocircumflex apple Ograve Uacute Ucircumflex Ugrave dotlessi
    circumflex tilde macron breve dotaccent ring cedilla hungarumlaut ogonek caron Lslash lslash Scaron scaron Zcaron
    zcaron brokenbar Eth eth Yacute yacute Thorn thorn minus multiply onesuperior twosuperior threesuperior onehalf
    onequarter threequarters franc Gbreve gbreve Idotaccent Scedilla scedilla Cacute cacute Ccaron ccaron dcroat""".split()


def records(file):
    return [line.split(";") for line in file.read_text().splitlines() if line and not line.startswith("#")]


def read_glyph_list(file):
    """Name to character; the few names that stand for several characters are left out."""
    return {name: int(value, 16) for name, value in records(file) if " " not in value}


def preferred_names(glyph_list, names_for_new_fonts):
    """Character to name."""
    names = {}
    for name in sorted(glyph_list, key=lambda name: (not name.startswith("afii"), name)):
        names.setdefault(glyph_list[name], name)
    names.update({int(value, 16): name for value, name, _ in records(names_for_new_fonts)})
    return {character: name for character, name in (names | SHARED_GLYPHS).items() if character >= 0x20}


def read_metrics(file, glyph_list):
    """The glyphs that stand for a character, as sorted (character, code or -1, width)."""
    metrics = {}
    for code, width, name in re.findall(r"^C (-?\d+) ; WX (\d+) ; N (\S+)", file.read_text(), re.MULTILINE):
        character = int(name[3:], 16) if re.fullmatch("uni[0-9A-F]{4}", name) else glyph_list.get(name)
        if character:
            metrics.setdefault(character, (character, int(code), int(width)))
    return sorted(metrics.values())


def encoding_of(characters):
    return [code if code < 32 else characters.get(code, 0) for code in range(256)]


def encoding_of_codec(codec):
    return encoding_of({code: ord(bytes([code]).decode(codec, "ignore") or "\0") for code in range(256)})


def encoding_of_metrics(metrics):
    return encoding_of({code: character for character, code, _ in metrics})


def encoding_of_names(text, glyph_list):
    characters, code = {}, 0
    for word in text.split():
        if word.isdigit():
            code = int(word)
        else:
            characters[code] = glyph_list[word]
            code += 1
    return encoding_of(characters)


def literal(value):
    if isinstance(value, (tuple, list)):
        return "{" + ", ".join(map(literal, value)) + "}"
    return str(value)


def array(item_type, name, items):
    return f"constexpr {item_type} {name}[] = {{\n" + "".join(f"    {literal(item)},\n" for item in items) + "};\n"


def glyph_name_tables(glyph_list, dingbats, names):
    """Rows point into one text by position, so that loading the library has no pointers to adjust."""
    text, places = "", {}
    for name in sorted({*glyph_list, *dingbats, *names.values()}):
        places[name] = (len(text), len(name))
        text += name
    yield f'constexpr char glyphNameText[] = "{text}";\n'
    for table, pairs in (("glyphsByName", sorted(glyph_list.items())), ("dingbatsByName", sorted(dingbats.items())),
                         ("glyphsByCharacter", [(name, character) for character, name in sorted(names.items())])):
        yield array("NamedGlyph", table, [(*places[name], character) for name, character in pairs])
    yield array("std::string_view", "macintoshGlyphNameRows", [f'"{name}"' for name in MACINTOSH_GLYPH_NAMES])


def encoding_tables(glyph_list, metrics):
    mac_roman = encoding_of_codec("mac_roman")
    mac_roman[0xDB] = glyph_list["currency"]
    for name, encoding in (("standard", encoding_of_metrics(metrics["Times-Roman"])),
                           ("winAnsi", encoding_of_codec("cp1252")),
                           ("macRoman", mac_roman),
                           ("macExpert", encoding_of_names(MAC_EXPERT_ENCODING, glyph_list)),
                           ("symbol", encoding_of_metrics(metrics["Symbol"])),
                           ("zapfDingbats", encoding_of_metrics(metrics["ZapfDingbats"]))):
        yield f"const Encoding {name}Encoding = {literal(encoding)};\n"
    yield array("NamedEncoding", "codePages", [(f'"{name}"', encoding_of_codec(name)) for name in sorted(CODE_PAGES)])


def standard_font_tables(metrics):
    rows = []
    for name, _, *numbers in sorted(STANDARD_FONTS):
        table = "metricsOf" + name.replace("-", "")
        yield array("CharacterMetric", table, metrics[name])
        rows.append((f'"{name}"', "true" if name in ("Symbol", "ZapfDingbats") else "false", *numbers, table))
    yield array("StandardFont", "standardFonts", rows)


def font_tables(glyph_list_folder, afm_folder):
    glyph_list = read_glyph_list(glyph_list_folder / "glyphlist.txt")
    dingbats = read_glyph_list(glyph_list_folder / "zapfdingbats.txt")
    names = preferred_names(glyph_list, glyph_list_folder / "aglfn.txt")
    metrics = {name: read_metrics(afm_folder / f"{file}.afm", glyph_list | dingbats) for name, file, *_ in STANDARD_FONTS}
    return [*glyph_name_tables(glyph_list, dingbats, names), *encoding_tables(glyph_list, metrics),
            *standard_font_tables(metrics)]


def arctangent_of_inverse(x, one):
    """The arc tangent of 1 / x as a multiple of 1 / one."""
    total, power, divisor = 0, one // x, 1
    while power:
        total += power // divisor if divisor % 4 == 1 else -(power // divisor)
        power //= x * x
        divisor += 2
    return total


def cipher_tables():
    """The fraction of pi in words of 32 bits, by Machin's formula. Two more words take up the rounding errors."""
    count = 18 + 4 * 256
    bits = 32 * (count + 2)
    pi = 16 * arctangent_of_inverse(5, 1 << bits) - 4 * arctangent_of_inverse(239, 1 << bits)
    return [array("std::uint32_t", "wordsOfPi", [hex(pi >> bits - 32 * (word + 1) & 0xFFFFFFFF) for word in range(count)])]


def letter_tables():
    """Korean syllables aren't among them, as they follow from their parts by a formula."""
    pairs = ((unicodedata.decomposition(chr(code)).split(), code) for code in range(0x110000))
    rows = sorted((int(parts[0], 16), int(parts[1], 16), code) for parts, code in pairs
                  if len(parts) == 2 and "<" not in parts[0] and unicodedata.is_normalized("NFC", chr(code)))
    return [array("ComposedLetter", "composedLetters", rows)]


if __name__ == "__main__":
    make_tables = {"fonts": font_tables, "cipher": cipher_tables, "letters": letter_tables}[sys.argv[1]]
    output, *folders = map(Path, sys.argv[2:])
    output.write_text("\n".join(make_tables(*folders)))
