#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "document/model/Number.h"

namespace folioport::document {

/// A font program that a package brings along.
struct EmbeddedFont {
    bool Bold = false;
    bool Italic = false;
    std::string File;
    std::string Key;  // "{302EE813-EB4A-4642-A93A-89EF99B2457E}", when the file's beginning is obfuscated

    bool operator==(const EmbeddedFont&) const = default;
};

struct RtfFont {
    enum FamilyCode { Nil = 1, Roman, Swiss, Modern, Script, Decorative, Technical, Bidirectional };
    enum PitchCode { DefaultPitch = 0, Fixed, Variable };

    Number ThemeFont;  // 1 to 8
    Number FontNumber;
    Number Family = Nil;
    Number CharacterSet;
    Number Pitch = Variable;
    Number CodePage;
    std::string Panose;  // what the font looks like
    std::string Name;
    std::string AlternativeName;
    std::vector<EmbeddedFont> Embedded{};

    /// Files also hold other texts in the place of the twenty hexadecimal digits.
    bool hasValidPanose() const;
    bool operator==(const RtfFont&) const = default;
};

/// The fonts of a document in their order. Numbers and names may repeat: the first font wins.
class RtfFontTable {
public:
    /// Null when the table has no such font. The pointer holds until a font is added.
    const RtfFont* GetFont(Number fontNumber) const;
    const RtfFont* GetFontByName(std::string_view name) const;

    /// Adds a font whatever the table holds already, as RTF font tables do.
    const RtfFont& DirectAddItem(RtfFont font);
    /// Gives the number of the font with this name and adds one with a number of its own when there is none.
    Number AddItem(std::string_view name);
    /// The same with more than a name; the font's own number doesn't count.
    Number AddItem(RtfFont font);

    bool empty() const { return fonts_.empty(); }
    std::size_t size() const { return fonts_.size(); }
    auto begin() const { return fonts_.begin(); }
    auto end() const { return fonts_.end(); }

private:
    std::vector<RtfFont> fonts_;
    std::unordered_map<std::int64_t, std::size_t> byNumber_;
    std::unordered_map<std::string, std::size_t> byName_;
    std::int64_t highestNumber_ = 0;
};

}  // namespace folioport::document
