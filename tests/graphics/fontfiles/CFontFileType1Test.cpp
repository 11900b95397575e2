/*
 * Checks how the Type 1 reader finds the font name and encoding in the clear text of a program,
 * and how it writes the program back with another encoding. The inputs are short PostScript
 * fragments laid out in awkward ways, along with one installed font. A fuzz run then sends altered
 * fragments through both reading and writing.
 */
#include <gtest/gtest.h>

#include "graphics/fonts/files/CFontFileType1.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::graphics {
namespace {

using namespace std::string_literals;

// Only codes 65 and 66 may come out. 8#101 is octal for 65; 300 is out of range, x is no number,
// and 67 comes after the def that ends the array. The name inside the Notice string must not be
// taken for the font's.
const std::string type1Header =
    "/Notice (a \\) (/FontName /Wrong)) def /FontName/Right def  /Encoding 256 array 0 1 255 {1 index exch /.notdef "
    "put} for dup 8#101/B put dup 300 /far put dup x /bad put dup 66 /A put readonly def dup 67 /late put";

TEST(Type1Parser, FindsNameAndEncodingHoweverTheyAreLaidOut) {
    std::string comments;
    // Each comment ends in a bare carriage return and holds an unclosed parenthesis, which would
    // swallow the real header if comments were read as code.
    for (int line = 0; line < 150; ++line) comments += "% /FontName /Comment (\r";
    // The second program starts with a binary segment header whose length bytes include "(", which
    // must not open a string.
    for (const std::string& program : {comments + type1Header, "\x80\1(\1\0\0"s + type1Header}) {
        const auto font = CFontFileType1::fromBuffer(program);
        EXPECT_EQ(font->postScriptName(), "Right");
        EncodingNames expected;
        expected[65] = "B";
        expected[66] = "A";
        EXPECT_EQ(*font->encodingNames(), expected);
    }
    const auto installed = CFontFileType1::loadFile("/usr/share/fonts/X11/Type1/C059-Italic.pfb");
    EXPECT_EQ(installed->postScriptName(), "C059-Italic");
    EXPECT_EQ(installed->encodingNames()->at(39), "quoteright");

    // What follows eexec is the encrypted part, so the name and encoding there do not count.
    const auto silent = CFontFileType1::fromBuffer("currentfile eexec /FontName /Late /Encoding StandardEncoding def");
    EXPECT_TRUE(silent->postScriptName().empty() && !silent->encodingNames());
    EXPECT_FALSE(CFontFileType1::loadFile("/nowhere"));
}

TEST(Type1Parser, ReplacesAllEncodingsByOne) {
    // Only "one" can be written as a PostScript name: the space and the slash would split the
    // others into further tokens, so their codes stay .notdef.
    const EncodingNames names{"", "one", "two words", "x/quit"};
    EXPECT_EQ(CFontFileType1("a\n/Encoding StandardEncoding def b /Encoding 256 array readonly def c")
                  .writeWithEncoding(names),
              "a\n/Encoding 256 array\n0 1 255 {1 index exch /.notdef put} for\ndup 1 /one put\nreadonly def\n b  c");
    // Without a complete encoding to replace, the program comes back unchanged.
    for (const char* kept : {"no encoding", "/Encoding 256 array without an end"}) {
        EXPECT_EQ(CFontFileType1(kept).writeWithEncoding(names), kept);
    }
}

TEST(Type1Parser, Fuzz) {
    fuzz({type1Header, "\x80\1(\1\0\0/Encoding StandardEncoding def eexec"s}, 5000, [](std::string_view bytes) {
        // Nothing is compared here; reading and writing only have to finish on damaged input.
        const CFontFileType1 font(bytes);
        font.writeWithEncoding(font.encodingNames() ? *font.encodingNames() : EncodingNames());
    });
}

}  // namespace
}  // namespace folioport::graphics
