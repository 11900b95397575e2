/*
 * Compares the language files with English, with the sources and with each other, then checks the
 * functions that look texts up. linesOf reads a file into a map from key to text, and signsOf
 * reduces a text to the marks that its translation must keep. Two tests search the .cpp files with
 * regular expressions, so a text that the code asks for and no file holds makes them fail. The
 * chosen language belongs to the whole process, so the tests set it back to 1.
 */
#include <QCoreApplication>
#include <QRegularExpression>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <ranges>
#include <set>

#include <gtest/gtest.h>

#include "app/languages/languages.h"
#include "platform/files/files.h"

namespace folioport::languages {
namespace {

using Lines = std::map<std::string, std::string>;

// Splits each line at the first " = ", so "a = b = c" gives the key "a" and the text "b = c". A
// key that occurs twice is reported, as emplace refuses the second. A file that can't be opened
// gives an empty map.
Lines linesOf(const std::string& language) {
    std::ifstream file(SOURCE_DIRECTORY "/app/languages/texts/" + language + ".txt");
    Lines lines;
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line[0] == '#') continue;
        const std::size_t sign = line.find(" = ");
        EXPECT_NE(sign, std::string::npos) << language << ": " << line;
        EXPECT_TRUE(lines.emplace(line.substr(0, sign), line.substr(sign + 3)).second) << language << ": " << line;
    }
    return lines;
}

/// What a translation must have as often as the English text: places for arguments, line breaks, a menu's letter.
std::multiset<std::string> signsOf(const std::string& text) {
    std::multiset<std::string> signs;
    // Stops one short of the end, so that at + 1 stays inside the text. "&Open %1 now" gives "&"
    // and "%1"; a multiset ignores their order, which a translation may change.
    for (std::size_t at = 0; at + 1 < text.size(); ++at) {
        if (text[at] == '%' && std::isdigit(text[at + 1])) signs.insert(text.substr(at, 2));
        if (text[at] == '\\' || text[at] == '&') signs.insert(text.substr(at, 1));
    }
    return signs;
}

TEST(Languages, haveEveryText) {
    const Lines english = linesOf("en");
    // An English file that wasn't found would be an empty map, and the loops below would pass
    // without comparing anything.
    ASSERT_GT(english.size(), 100u);
    for (const Language& language : languages()) {
        const Lines lines = linesOf(language.file);
        for (const auto& [key, text] : english) {
            const auto line = lines.find(key);
            if (line == lines.end()) {
                ADD_FAILURE() << language.file << " lacks " << key;
            } else {
                EXPECT_EQ(signsOf(line->second), signsOf(text)) << language.file << ": " << key;
            }
        }
        // The other direction: a key that English doesn't have is left over or misspelt.
        for (const auto& [key, text] : lines) EXPECT_TRUE(english.contains(key)) << language.file << ": " << key;
    }
}

TEST(Languages, haveTheTextsThatAreAskedFor) {
    const Lines english = linesOf("en");
    // Finds only calls with a literal key. The word boundary keeps out longer names that end in
    // "text".
    const QRegularExpression call("\\btext\\(\"(\\w+)\"");
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIRECTORY "/app")) {
        const std::string name = file.path().string();
        // The media controls have no texts of the window, but a function of that name.
        if (!name.ends_with(".cpp") || name.find("/mediacontrols/") != std::string::npos) continue;
        const QString source = QString::fromStdString(readFile(file.path()));
        for (const QRegularExpressionMatch& match : call.globalMatch(source)) {
            EXPECT_TRUE(english.contains(match.captured(1).toStdString()))
                << file.path() << ": " << match.captured(1).toStdString();
        }
    }
}

/// The sentences of components that blame a file or the system. Formats that the window doesn't open are left out.
std::set<QString> reasonsInSources() {
    // Takes a call from its name to the next semicolon, over several lines if need be, and gives
    // up at a brace. The lookahead passes over Failure( when one of the listed codes follows.
    const QRegularExpression failure(
        R"((?:Failure\((?!E_|errorUnexpected|errorNothingToSave|errorTaskXml)|refuse\(|fail\()[^;{]*;)");
    // An escaped quote doesn't end the literal, and an empty literal doesn't match.
    const QRegularExpression literal(R"re("((?:[^"\\]|\\.)+)")re");
    const QRegularExpression others("/(app|build|tests|tools|epub|fb2|xps|codec)/");
    std::set<QString> reasons;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIRECTORY)) {
        const QString name = QString::fromStdString(file.path());
        if (!name.endsWith(".cpp") || others.match(name).hasMatch()) continue;
        // A quote as a character literal would count as the start of a string and shift all pairs
        // after it.
        const QString source = QString::fromStdString(readFile(file.path())).remove("'\"'");
        for (const QRegularExpressionMatch& call : failure.globalMatch(source)) {
            for (const QRegularExpressionMatch& text : literal.globalMatch(call.captured())) {
                // Reasons are translated part by part, so they are collected that way too.
                // "picture: it is too large" leaves "it is too large", since a part without a
                // space is dropped.
                for (const QString& part : text.captured(1).replace("\\\"", "\"").split(": "))
                    if (part.contains(' ')) reasons.insert(part);
            }
        }
    }
    return reasons;
}

TEST(Languages, haveEachReasonOfAFailure) {
    const Lines german = linesOf("reasons/de");
    setLanguage(3);
    // A literal may be just a piece of a sentence that the code puts together around a value. Such
    // a piece has no translation of its own, so it is enough that a German key contains it.
    const auto isKnown = [&](const QString& part) {
        const auto holdsPart = [&](const std::string& sentence) {
            return sentence.find(part.toStdString()) != std::string::npos;
        };
        return reason(part) != part || std::ranges::any_of(std::views::keys(german), holdsPart);
    };
    const std::set<QString> told = reasonsInSources();
    // Guards against a pattern that no longer finds anything, which would let the loop below pass.
    EXPECT_GT(told.size(), 80u);
    for (const QString& part : told) EXPECT_TRUE(isKnown(part)) << part.toStdString();

    // Numbers count from 1 while the list counts from 0. Number 1 is English, the language of the
    // sentences themselves. Maps are sorted, so equal ranges of keys mean equal sets.
    for (int number = 2; number <= static_cast<int>(languages().size()); ++number) {
        const std::string language = languages()[number - 1].file;
        const Lines lines = linesOf("reasons/" + language);
        EXPECT_TRUE(std::ranges::equal(std::views::keys(lines), std::views::keys(german))) << language;
        setLanguage(number);
        for (const auto& [sentence, text] : lines) {
            EXPECT_EQ(signsOf(text), signsOf(sentence)) << language << ": " << sentence;
            EXPECT_EQ(reason(QString::fromStdString("a.txt: " + sentence)).toStdString(), "a.txt: " + text);
        }
    }
    setLanguage(1);
}

class Texts : public testing::Test {
protected:
    Texts() { setLanguage(1); }
    ~Texts() override { setLanguage(1); }
};

TEST_F(Texts, takeTheirArguments) {
    EXPECT_EQ(text("btnStartConvert"), "Convert Now!");
    EXPECT_EQ(text("capNoteStatus1", 3, 2), "Note: 3 file(s) opened, 2 file(s) available for conversion");
    // The file name contains "%2" itself. Filling in the arguments one after the other would put
    // the second one into the name.
    EXPECT_EQ(text("errOpenFile", QString("50%2 & %1.pdf"), "it is empty"),
              "50%2 & %1.pdf can't be opened: it is empty");
    EXPECT_EQ(text("stPreparing", 40), "The document is being prepared: 40 %");
    EXPECT_EQ(text("errModules").count('\n'), 1);
    EXPECT_EQ(text("noSuchKey"), "noSuchKey");
}

TEST_F(Texts, translateReasonsPartByPart) {
    const QString reason = "page 3: picture: it is too large";
    EXPECT_EQ(languages::reason(reason), reason);
    setLanguage(3);
    EXPECT_EQ(languages::reason(reason), "Seite 3: Bild: zu groß");
    EXPECT_EQ(languages::reason("page 3 is too complex"), "Seite 3 ist zu aufwendig");
    EXPECT_EQ(languages::reason("the code page 1252 lacks the character \"→\" (U+2192)"),
              "im Zeichensatz 1252 fehlt das Zeichen „→“ (U+2192)");
    EXPECT_EQ(languages::reason("File too large; the former file is now /a"),
              "die Datei ist zu groß; die frühere Datei ist jetzt /a");
    // Parts that nobody knows come back unchanged, with the "%1" of a path still in place.
    EXPECT_EQ(languages::reason("/a: b/c%1.pdf: nobody knows why"), "/a: b/c%1.pdf: nobody knows why");
}

TEST_F(Texts, changeWithTheLanguage) {
    QString cancel;
    int calls = 0;
    auto context = std::make_unique<QObject>();
    // The function runs at once, then after each real change: one call here and one for number 3.
    // Setting 3 again adds none, nor does a change after the context is gone.
    keepTranslated(context.get(), [&] {
        cancel = text("IDS_6");
        ++calls;
    });
    EXPECT_EQ(cancel, "Cancel");
    setLanguage(3);
    EXPECT_EQ(cancel, "Abbrechen");
    EXPECT_EQ(QCoreApplication::translate("QFileDialog", "&New Folder"), "&Neues Verzeichnis");
    setLanguage(3);
    EXPECT_EQ(calls, 2);
    EXPECT_STREQ(languages()[language() - 1].code, "de");
    context.reset();
    setLanguage(2);
    EXPECT_EQ(calls, 2);
}

TEST_F(Texts, followTheLocale) {
    // Sets all four variables, so that none from the machine running the test can decide the
    // language.
    for (const char* name : {"LANG", "LC_ALL", "LC_MESSAGES", "LANGUAGE"}) setenv(name, "fr_CA.UTF-8", 1);
    for (const int number : {0, 99}) {
        // Back to English first, else the second number could pass on the French that the first
        // one left.
        setLanguage(1);
        setLanguage(number);
        EXPECT_EQ(text("IDS_6"), "Annuler");
    }
}

}  // namespace
}  // namespace folioport::languages
