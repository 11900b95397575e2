#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace folioport::pdfreader {

/// The operators of a field's "DA", with the font and the text matrix among them open to change.
class DefaultAppearance {
public:
    explicit DefaultAppearance(std::string_view operators);

    /// The font's name among the form's resources; empty without one.
    std::string fontTag() const;
    void setFontTag(std::string_view tag) { tokens_[font_] = "/" + std::string(tag); }
    /// 0 asks for a size that fits.
    double fontSize() const;
    void setFontSize(double size);

    /// Appends the operator that sets the font, or another one in its size.
    void writeFont(std::string& content, std::string_view otherTag = {}) const;
    /// Appends the operators, for a text that starts at this point.
    void write(std::string& content, double x, double y) const;

private:
    std::optional<std::size_t> operandsOfLast(std::string_view name, std::size_t count) const;

    std::vector<std::string> tokens_;
    std::size_t font_;  // where the operands of "Tf" and "Tm" begin
    std::optional<std::size_t> matrix_;
};

}  // namespace folioport::pdfreader
