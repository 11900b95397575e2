#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace folioport::document {

struct Package;
struct RtfCharStyle;
struct RtfParagraphStyle;
struct RtfStyle;
struct RtfTableStyle;

/// The font of text that names none.
inline constexpr std::string_view usualFont = "Times New Roman";

/// Gives styles their ids in the package and writes the styles part.
class Styles {
public:
    explicit Styles(Package& package) : package_(package) {}

    /// An element such as w:pStyle that names a resulting style; empty for the usual paragraph style, which needs none.
    std::string reference(std::string_view element, const RtfStyle& style);

    void write();

private:
    bool isUsual(const RtfStyle& resulting) const;
    const std::string& nameOf(const RtfStyle& style);
    template <class Kind>
    std::string definition(const Kind& style);
    std::string formatting(const RtfCharStyle& style, const RtfCharStyle* base);
    std::string formatting(const RtfParagraphStyle& style, const RtfParagraphStyle* base);
    std::string formatting(const RtfTableStyle& style, const RtfTableStyle* base);

    Package& package_;
    std::unordered_map<std::int64_t, std::string> names_;  // by number; a name is the id too
    std::unordered_set<std::string> takenNames_;           // in lower case
    std::unordered_set<std::int64_t> defined_;             // numbers
};

}  // namespace folioport::document
