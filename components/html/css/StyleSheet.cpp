#include "components/html/css/StyleSheet.h"

#include <algorithm>

#include "components/html/css/conditions.h"
#include "components/html/tree/names.h"

namespace folioport::html {

namespace {

constexpr int deepestBlock = 8;
constexpr std::size_t mostGrowth = 10;  // of a sheet whose rules stand inside others, when each has its whole selector
constexpr std::size_t mostLayers = 256;
constexpr std::size_t mostImports = 256;
constexpr std::size_t mostPageRules = 256;

/// A rule or an at-rule.
struct Statement {
    std::string atWord;  // in lower case; empty for a rule
    std::string_view head;
    std::string_view block;
};

/// Old pages hide their sheets in an HTML comment.
std::optional<Token> takeFirstToken(std::string_view& css, const char*& start) {
    for (;;) {
        start = css.data();
        std::optional<Token> token = takeToken(css);
        if (token && token->isSign('<') && css.starts_with("!--")) {
            css.remove_prefix(3);
        } else if (token && token->isWord("--") && css.starts_with('>')) {
            css.remove_prefix(1);
        } else {
            return token;
        }
    }
}

/// In the block of a rule, a declaration is a statement too, which has no block of its own.
Statement takeStatement(std::string_view& css, bool isInRule = false) {
    Statement statement;
    const char* head = nullptr;
    std::optional<Token> token = takeFirstToken(css, head);
    const bool isAtRule = token && token->kind == Token::Kind::atWord;
    if (isAtRule) {
        statement.atWord = lowerCase(token->text);
        head = css.data();
    }
    for (; token && !token->isBlock() && !((isAtRule || isInRule) && token->isSign(';')); token = takeToken(css))
        statement.head = {head, css.data()};
    if (token) statement.block = token->inside;
    return statement;
}

/// The declarations in a block that count in a medium other than the screen.
std::string declarationsFor(Medium medium, std::string_view block) {
    std::string found;
    while (!block.empty()) {
        const char* begin = block.data();
        const std::vector<Token> tokens = takeTokensUpTo(block, ';');
        const bool counts = medium == Medium::print
                                ? !tokens.empty() && tokens[0].isWord("display")
                                : tokens.size() > 2 && tokens[0].isWord("visibility") && tokens[2].isWord("visible");
        if (counts) found.append(begin, block.data()).append(";");
    }
    return found;
}

/// For which medium the block of such a rule counts inside one for `around`; nothing where it doesn't.
std::optional<Medium> mediumInside(const std::string& atWord, std::string_view condition, Medium around) {
    if (atWord == "supports" && isSupported(condition)) return around;
    const std::optional<Medium> own = atWord == "media" ? mediumOf(condition) : std::nullopt;
    return own && around != Medium::screen ? around : own;
}

/// Those of a rule inside another, in which "&" is whatever the outer one is for. Without it they begin there. None
/// when they are longer than `room`, which they take a part of.
std::string nestedSelectors(std::string_view outer, std::string_view inner, std::size_t& room) {
    const std::string parent = ":is(" + std::string(outer) + ')';
    std::string selectors;
    while (!inner.empty()) {
        const char* begin = inner.data();
        takeTokensUpTo(inner, ',');
        const std::string_view selector(begin, inner.data());
        if (selector.find('&') == std::string_view::npos) selectors.append(parent) += ' ';
        for (const char byte : selector) {
            if (selectors.size() > room) return {};
            byte == '&' ? selectors += parent : selectors += byte;
        }
    }
    room -= std::min(room, selectors.size());
    return selectors;
}

}  // namespace

StyleSheet::StyleSheet(std::string_view css, Origin origin, Medium medium)
    : origin_(origin), roomForNested_(mostGrowth * css.size()) {
    rules_.reserve(std::min<std::size_t>(std::ranges::count(css, '{'), mostRules));
    readRules(css, {medium}, 0);
}

void StyleSheet::readRules(std::string_view css, Scope scope, int depth) {
    while (!css.empty()) {
        const auto [atWord, head, block] = takeStatement(css);
        const bool mayOpen = depth < deepestBlock;
        const std::optional<Medium> medium = mediumInside(atWord, head, scope.medium);
        if (atWord.empty()) {
            readRule(head, block, scope, depth);
        } else if (atWord == "page") {
            if (scope.medium == Medium::screen) addPageRule(head, block);
        } else if (mayOpen && medium) {
            readRules(block, {*medium, scope.layer}, depth + 1);
        } else if (mayOpen && atWord == "layer") {
            readRules(block, {scope.medium, scope.layer ? scope.layer : layerNamed(head)}, depth + 1);
        } else if (atWord == "import" && depth == 0 && rules_.empty()) {
            addImport(head);
        }
    }
}

/// Adds a rule, and then those that stand in its block.
void StyleSheet::readRule(std::string_view selectors, std::string_view block, Scope scope, int depth) {
    if (block.find('{') == std::string_view::npos) return addRules(selectors, block, scope);
    std::string declarations;
    std::vector<Statement> inner;
    while (!block.empty()) {
        const Statement statement = takeStatement(block, true);
        if (statement.block.data()) {
            inner.push_back(statement);
        } else {
            declarations.append(statement.head) += ';';
        }
    }
    addRules(selectors, declarations, scope);
    if (depth == deepestBlock) return;
    for (const auto& [atWord, head, inside] : inner) {
        if (atWord.empty()) {
            readRule(nestedSelectors(selectors, head, roomForNested_), inside, scope, depth + 1);
        } else if (const auto medium = mediumInside(atWord, head, scope.medium)) {
            readRule(selectors, inside, {*medium, scope.layer}, depth + 1);
        }
    }
}

void StyleSheet::addRules(std::string_view selectors, std::string_view block, Scope scope) {
    const std::string counting = scope.medium == Medium::screen ? "" : declarationsFor(scope.medium, block);
    if (scope.medium != Medium::screen) {
        if (counting.empty()) return;
        block = counting;
    }
    std::shared_ptr<const Declarations> declarations;
    while (!selectors.empty() && rules_.size() < mostRules) {
        std::optional<Selector> selector = Selector::parse(takeTokensUpTo(selectors, ','));
        if (!selector || !selector->mayMatch()) continue;
        if (!declarations) declarations = std::make_shared<Declarations>(block, origin_);
        const bool mayNameStyle = selector->steps.size() == 1 && !selector->steps[0].type.empty();  // "p.note"
        if (declarations->empty() && !mayNameStyle) return;
        rules_.push_back({std::move(*selector), declarations, scope.layer, scope.medium});
    }
}

/// That of the last name in a list, all of which are known from here on. A layer inside another is a part of that.
StyleSheet::Layer StyleSheet::layerNamed(std::string_view names) {
    Layer layer;
    do {
        const std::vector<Token> words = takeTokensUpTo(names, ',');
        const std::string name = words.empty() ? "" : words[0].text;
        layer = std::ranges::find(layers_, name) - layers_.begin();
        if (*layer == layers_.size() && *layer < mostLayers) layers_.push_back(name);
    } while (!names.empty());
    return std::min(*layer, layers_.size() - 1);
}

/// Those for the first page, or for left ones, don't count. Nor do those that stand in "@media print": frameworks ask
/// there for paper as large as a screen.
void StyleSheet::addPageRule(std::string_view page, std::string_view block) {
    const std::vector<Token> name = takeTokensUpTo(page, '{');
    const bool isNamed = name.size() == 1 && name[0].kind == Token::Kind::word;
    if ((isNamed || name.empty()) && pageRules_.size() < mostPageRules)
        pageRules_.push_back({isNamed ? name[0].text : "", std::make_shared<Declarations>(block, origin_)});
}

void StyleSheet::addImport(std::string_view statement) {
    std::optional<Token> address = takeToken(statement);
    if (!address || (address->kind != Token::Kind::address && address->kind != Token::Kind::string)) return;
    for (std::string_view rest = statement; const std::optional<Token> word = takeToken(rest); statement = rest) {
        if (!isOneOf(lowerCase(word->text), {"layer", "supports"})) break;
    }
    if (mediumOf(statement) == Medium::screen && imports_.size() < mostImports)
        imports_.push_back(std::move(address->text));
}

}  // namespace folioport::html
