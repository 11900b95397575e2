#include "components/html/css/syntax/parseGridColumns.h"

#include <algorithm>

#include "components/html/css/syntax/GivenLength.h"

namespace folioport::html {

namespace {

constexpr std::size_t mostColumns = 24;

bool isFunction(const Token& token, std::string_view name) { return token.is(Token::Kind::function, name); }

std::optional<GridColumn> columnOf(const Token& token) {
    constexpr float usualSize = 12;  // points, for the rare widths in letters
    if (token.is(Token::Kind::number, "fr")) return GridColumn{.share = boundedSize(token.number)};
    if (const auto given = GivenLength::parse(token)) {
        const float share = given->count(GivenLength::percent);
        if (share > 0) return GridColumn{{share, Length::Unit::percent}};
        return GridColumn{{given->points(usualSize, usualSize), Length::Unit::points}};
    }
    if (isFunction(token, "minmax")) {
        std::string_view inside = token.inside;
        const std::vector<Token> least = takeTokensUpTo(inside, ','), most = takeTokensUpTo(inside, ',');
        if (least.size() != 1 || most.size() != 1) return std::nullopt;
        const std::optional<GridColumn> narrow = columnOf(least[0]);
        std::optional<GridColumn> wide = columnOf(most[0]);
        if (narrow && wide && wide->share > 0) wide->width = narrow->width;
        return wide;
    }
    const bool isAsContent = token.isWord("auto") || token.isWord("max-content") || token.isWord("min-content") ||
                             isFunction(token, "fit-content");
    return isAsContent ? std::optional(GridColumn{}) : std::nullopt;
}

/// False for a value that can't be read.
bool addColumns(Tokens value, std::vector<GridColumn>& columns) {
    for (const Token& token : value) {
        if (token.is(Token::Kind::brackets, "[")) continue;  // a name for a line
        const std::optional<GridColumn> column = columnOf(token);
        if (!column || columns.size() >= mostColumns) return false;
        columns.push_back(*column);
    }
    return true;
}

/// "repeat(3, 1fr)", or "repeat(auto-fill, …)", which has as many as there is room for.
bool addRepeated(std::string_view inside, std::vector<GridColumn>& columns) {
    const std::vector<Token> count = takeTokensUpTo(inside, ',');
    std::vector<GridColumn> repeated;
    if (count.size() != 1 || !addColumns(takeTokensUpTo(inside, ';'), repeated) || repeated.empty()) return false;
    if (!count[0].is(Token::Kind::number, "")) {
        if (repeated.size() > 1 || !columns.empty()) return false;
        repeated[0].isRepeated = true;
        columns = repeated;
        return true;
    }
    for (double time = 0; time < count[0].number; ++time) {
        if (columns.size() + repeated.size() > mostColumns) return false;
        columns.insert(columns.end(), repeated.begin(), repeated.end());
    }
    return true;
}

}  // namespace

SharedList<GridColumn> parseGridColumns(Tokens value) {
    std::vector<GridColumn> columns;
    for (const Token& token : value) {
        const bool isKnown =
            isFunction(token, "repeat") ? addRepeated(token.inside, columns) : addColumns({&token, 1}, columns);
        if (!isKnown) return nullptr;
    }
    return columns.empty() ? nullptr : std::make_shared<const std::vector<GridColumn>>(std::move(columns));
}

}  // namespace folioport::html
