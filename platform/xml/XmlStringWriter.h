#pragma once

#include <array>
#include <charconv>
#include <concepts>
#include <filesystem>
#include <string>
#include <string_view>

namespace folioport {

/// Appends `text` escaped for XML: the five special characters, and tab, line feed and carriage return as character
/// references. What XML forbids is dropped, broken UTF-8 becomes U+FFFD.
void appendXml(std::string& xml, std::string_view text);
std::string EscapeXml(std::string_view text);
/// Whether nothing is lost then: it is UTF-8 without control characters, but for those three.
bool fitsIntoXml(std::string_view text);

/// Appends " name="value"", the value escaped.
void appendAttribute(std::string& xml, std::string_view name, std::string_view value);
void appendAttribute(std::string& xml, std::string_view name, std::integral auto value) {
    std::array<char, 20> digits;
    const char* const end = std::to_chars(digits.data(), digits.data() + digits.size(), value).ptr;
    appendAttribute(xml, name, std::string_view(digits.data(), end - digits.data()));
}

/// Builds markup in one growing text. Names are written as given, values and text always escaped.
class XmlStringWriter {
public:
    /// Writes "<name>", or "<name" when attributes follow.
    void writeNodeBegin(std::string_view name, bool attributesFollow = false);
    /// Writes " name="value"".
    void writeAttribute(std::string_view name, std::string_view value) { appendAttribute(xml_, name, value); }
    void writeAttribute(std::string_view name, std::integral auto value) { appendAttribute(xml_, name, value); }
    /// For an element with attributes: closes its start tag, as " />" when that ends the element. Else writes
    /// "</name>".
    void writeNodeEnd(std::string_view name, bool emptyElement = false, bool endOfElement = true);

    void writeText(std::string_view text) { appendXml(xml_, text); }
    /// Markup that is well-formed already.
    void writeXml(std::string_view xml) { xml_ += xml; }

    const std::string& getXmlString() const { return xml_; }
    std::string takeXmlString() { return std::move(xml_); }
    /// In UTF-8. Throws Failure, and leaves an older file as it was then.
    void saveToFile(const std::filesystem::path& file) const;

private:
    std::string xml_;
};

}  // namespace folioport
