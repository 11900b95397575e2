#include "components/rtf/CRtfFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/Ref.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::rtf {
namespace {

const std::vector<std::string> seeds = {
    R"({\rtf1\ansi\ansicpg1252\deff0{\fonttbl{\f0\fcharset0 Arial;}{\f1\fcharset204 Arial;}{\f2\fcharset128 MS Mincho;}})"
    R"({\colortbl;\red255\green0\blue0;}\pard\b caf\'e9 {\f1\'d3\'e2}{\f2\'82\'a0}\u-10240?\u-8398?\par\cf1\ulw x\tab y})",
    R"({\rtf1\trowd\trgaph70\cellx1000\clvmgf\cellx2000\pard\intbl a\par b\cell\itap2 c\nestcell{\*\nesttableprops\trowd)"
    R"(\cellx800\nestrow}{\nonesttables\par}\pard\intbl d\cell\row\pard e\par\sect\sectd\cols2 f{\header g}{\footerf h}})",
    R"({\rtf1{\*\listtable{\list{\listlevel\levelnfc4{\leveltext\'02\'00.;}{\levelnumbers\'01;}\li360}\listid5}})"
    R"({\*\listoverridetable{\listoverride\listid5{\lfolevel\listoverridestartat\levelstartat5}\ls1}}{\listtext a.}\ls1 b)"
    R"(\par\pard{\pntext -}{\*\pn\pnlvlblt{\pntxtb -}}c{\footnote\chftn d}{\footnote\ftnalt e}{\*\bkmkstart m}f{\*\bkmkend m}})",
    R"({\rtf1 a{\field{\*\fldinst HYPERLINK "http://x/" \\l "m"}{\fldrslt b\par c}}d{\field{\*\fldinst PAGE}{\fldrslt 1}})"
    R"({\field{\*\fldinst SYMBOL 183 \\f "Symbol"}}{\mmath{\*\moMathPara{\moMath{\mf{\mnum{\mr e}}{\mden{\mr f}}}}}}})",
    R"({\rtf1{\shp{\*\shpinst\shpleft0\shptop0\shpright900\shpbottom90{\sp{\sn rotation}{\sv 5898240}}{\shptxt a\par b}}})"
    R"({\shpgrp{\*\shpinst{\shp{\*\shpinst{\shptxt c}}}}}{\pict\pngblip\picwgoal99\pichgoal99 89504e470d0a1a0a}{\object)"
    R"(\objemb\objw9\objh9{\*\objdata 010500000200000002000000410000000000000000000100000062}{\result d}}})"};

// The letters of the text, the notes included, without blanks. Those of symbol fonts have two numbers each.
std::string lettersOf(const std::filesystem::path& package) {
    std::string text;
    for (const char* part : {"word/document.xml", "word/footnotes.xml", "word/endnotes.xml"}) {
        if (!exists(package / part)) continue;
        const auto xml = XmlDocument::load(package / part);
        for (const pugi::xpath_node& run : xml->root().select_nodes("//w:t")) text += run.node().child_value();
    }
    std::string letters;
    for (std::string_view rest = text; !rest.empty();) {
        const char32_t letter = takeCharacter(rest);
        if (letter > ' ') appendUtf8(letters, letter >= 0xF020 && letter <= 0xF0FF ? letter - 0xF000 : letter);
    }
    return letters;
}

}  // namespace

TEST(RtfFuzz, WhatWasReadComesBackFromRtf) {
    const auto file = make<CRtfFile>();
    fuzz(seeds, 100, [&](std::string_view bytes) {
        const TemporaryFolder folder(std::filesystem::temp_directory_path());
        const std::filesystem::path source = folder.path() / "source.rtf", first = folder.path() / "first",
                                    target = folder.path() / "target.rtf", second = folder.path() / "second";
        std::filesystem::create_directory(first);
        std::filesystem::create_directory(second);
        writeFile(source, "{\\rtf" + std::string(bytes.substr(std::min<std::size_t>(bytes.size(), 5))));
        ASSERT_EQ(file->LoadFromFile(source, first, ""), S_OK) << file->LastError();
        ASSERT_EQ(file->SaveToFile(target, first, ""), S_OK) << file->LastError();
        ASSERT_EQ(file->LoadFromFile(target, second, ""), S_OK) << file->LastError();
        EXPECT_EQ(lettersOf(first), lettersOf(second));
    });
}

}  // namespace folioport::rtf
