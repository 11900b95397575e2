#include "components/html/css/StyleSheet.h"

namespace folioport::html {

namespace {

constexpr int deepestMedia = 8;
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

Statement takeStatement(std::string_view& css) {
    Statement statement;
    const char* head = nullptr;
    std::optional<Token> token = takeFirstToken(css, head);
    const bool isAtRule = token && token->kind == Token::Kind::atWord;
    if (isAtRule) {
        statement.atWord = lowerCase(token->text);
        head = css.data();
    }
    for (; token && !token->isBlock() && !(isAtRule && token->isSign(';')); token = takeToken(css))
        statement.head = {head, css.data()};
    if (token) statement.block = token->inside;
    return statement;
}

}  // namespace

StyleSheet::StyleSheet(std::string_view css, Origin origin) : origin_(origin) { readRules(css, 0); }

void StyleSheet::readRules(std::string_view css, int depth) {
    while (!css.empty()) {
        const auto [atWord, head, block] = takeStatement(css);
        if (atWord.empty()) {
            addRules(head, block);
        } else if (atWord == "page") {
            addPageRule(head, block);
        } else if (atWord == "media" && depth < deepestMedia && isForScreen(head)) {
            readRules(block, depth + 1);
        } else if (atWord == "import" && depth == 0 && rules_.empty()) {
            addImport(head);
        }
    }
}

void StyleSheet::addRules(std::string_view selectors, std::string_view block) {
    std::shared_ptr<const Declarations> declarations;
    while (!selectors.empty() && rules_.size() < mostRules) {
        std::optional<Selector> selector = Selector::parse(takeTokensUpTo(selectors, ','));
        if (!selector || !selector->mayMatch()) continue;
        if (!declarations) declarations = std::make_shared<Declarations>(block, origin_);
        rules_.push_back({std::move(*selector), declarations});
    }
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
    if (isForScreen(statement) && imports_.size() < mostImports) imports_.push_back(std::move(address->text));
}

bool isForScreen(std::string_view media) {
    if (trim(media).empty()) return true;
    while (!media.empty()) {
        const std::vector<Token> query = takeTokensUpTo(media, ',');
        const bool isPlain = query.size() == 1 || (query.size() == 2 && query[0].isWord("only"));
        if (isPlain && (query.back().isWord("all") || query.back().isWord("screen"))) return true;
    }
    return false;
}

}  // namespace folioport::html
