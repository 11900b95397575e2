#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace folioport::graphics {

/// The cipher of Type 1 fonts, and its keys for a font's private part and for each glyph.
std::string encipherType1(std::string_view plain, std::uint16_t key);
inline constexpr std::uint16_t eexecKey = 55665, charStringKey = 4330;

/// The program of a Type 1 glyph that is being written. All places are relative to the one before.
class Type1CharString {
public:
    enum Stem { horizontal = 1, vertical = 3 };

    void width(double width);
    void stem(Stem kind, double position, double thickness);
    void move(double x, double y);
    void line(double x, double y);
    void curve(double x1, double y1, double x2, double y2, double x3, double y3);
    void end();
    /// Ends it as two glyphs of the standard encoding.
    void endAsAccented(double accentX, double accentY, double baseCode, double accentCode);

    std::size_t size() const { return bytes_.size(); }
    std::string enciphered() const { return encipherType1(bytes_, charStringKey); }

private:
    void closePath();
    void write(std::initializer_list<double> operands, int operation);
    void writeNumber(double number);
    void writeInteger(std::int32_t number);

    std::string bytes_ = "\x49\x3A\x93\x86";  // the cipher wants four bytes that mean nothing
    bool isPathOpen_ = false;
};

}  // namespace folioport::graphics
