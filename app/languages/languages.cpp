/*
 * Looks up the texts of the window and translates reasons of failures, from tables read out of
 * embedded files. setLanguage replaces the tables in the shared State and, as its last step,
 * renames the `changes` object; that signal runs the functions given to keepTranslated, which then
 * find the new texts. Reasons are taken apart at ": " and translated part by part, first as whole
 * sentences, then by patterns with arguments.
 */
#include "app/languages/languages.h"

#include <QCoreApplication>
#include <QHash>
#include <QLibraryInfo>
#include <QLocale>
#include <QRegularExpression>
#include <QTranslator>
#include <algorithm>

#include "embedded/texts.h"

namespace folioport::languages {
namespace {

// The place in this array is the language's number, less one. English must stay first, because 1
// means English throughout this code, and new languages belong at the end, or saved numbers would
// change their meaning.
constexpr Language all[] = {
    {"", "English", "en"},   {"ru", "Русский", "ru"},  {"de", "Deutsch", "de"}, {"fr", "Français", "fr"},
    {"es", "Español", "es"}, {"it", "Italiano", "it"}, {"jp", "日本語", "ja"},
};

using Texts = QHash<QString, QString>;

Texts readTexts(const std::string& name) {
    const auto file = std::ranges::find(textsFiles, name + ".txt", &EmbeddedFile::path);
    // A missing file gives an empty table, so lookups go on to their fallbacks.
    if (file == std::end(textsFiles)) return {};
    Texts texts;
    for (const QString& line : QString::fromUtf8(file->content.data(), file->content.size()).split('\n')) {
        const qsizetype sign = line.indexOf(" = ");
        // The first " = " divides the line: "a = b = c" has the key "a" and the text "b = c".
        // Lines without a key are skipped, a repeated key takes the last text, and a written \n
        // becomes a line break.
        if (sign > 0 && !line.startsWith('#')) texts[line.left(sign)] = line.mid(sign + 3).replace("\\n", "\n");
    }
    return texts;
}

const Texts& english() {
    static const Texts texts = readTexts("en");
    return texts;
}

struct Pattern {
    QRegularExpression sentence;
    QString text;
};

struct State {
    int language = 1;
    Texts texts, reasons;           // empty for English
    std::vector<Pattern> patterns;  // of the reasons with arguments
    QObject changes;                // its name is the language: a signal that needs no class of its own
};

State& state() {
    static State state;
    return state;
}

int languageOfUser() {
    // The user's languages come in order of preference, and the first known one wins. Two letters
    // are compared, so "de-AT" finds "de".
    for (const QString& name : QLocale::system().uiLanguages()) {
        const auto found = std::ranges::find_if(all, [&](const Language& known) { return name.left(2) == known.file; });
        if (found != std::end(all)) return static_cast<int>(found - all) + 1;
    }
    return 1;
}

/// For Qt's own dialogs, which stay English where its translations aren't installed.
void translateQt(const char* language) {
    static QTranslator translator;
    // Removed before loading, so that a failed load leaves Qt's English and not the previous
    // language.
    QCoreApplication::removeTranslator(&translator);
    if (translator.load(QString("qtbase_") + language, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        QCoreApplication::installTranslator(&translator);
}

/// `text` with the arguments in their places.
QString filled(QString text, std::span<const Argument> arguments) {
    for (qsizetype at = text.indexOf('%'); at >= 0; at = text.indexOf('%', at)) {
        const auto place = static_cast<std::size_t>(text.mid(at + 1, 1).toInt()) - 1;  // huge for what is no digit
        if (place < arguments.size()) {
            const QString& argument = arguments[place].text();
            text.replace(at, 2, argument);
            // The search goes on behind the inserted argument, so a "%" inside it is not taken for
            // a place.
            at += argument.size();
        } else {
            ++at;
        }
    }
    return text;
}

/// The sentences with arguments, the longest first: "page %1 is too complex" before "page %1".
std::vector<Pattern> patternsOf(const Texts& reasons) {
    static const QRegularExpression place(R"(\\%\d)");  // as it is escaped
    QStringList sentences = reasons.keys().filter("%");
    std::ranges::sort(sentences, std::greater(), &QString::size);
    std::vector<Pattern> patterns;
    for (const QString& sentence : sentences) {
        const QString pattern = QRegularExpression::escape(sentence).replace(place, "(.+)");
        patterns.push_back({QRegularExpression(QRegularExpression::anchoredPattern(pattern)), reasons[sentence]});
    }
    return patterns;
}

QString translatedPart(const QString& told) {
    if (const QString text = state().reasons.value(told); !text.isEmpty()) return text;
    for (const auto& [sentence, text] : state().patterns) {
        // No match gives an empty list, and the next pattern is tried.
        const QStringList found = sentence.match(told).capturedTexts().mid(1);
        std::vector<Argument> arguments;
        // Arguments may be known sentences themselves. A key needs some text beside its places:
        // then the captures are shorter than `told`, which ends the recursion.
        std::ranges::transform(found, std::back_inserter(arguments), translatedPart);
        if (!arguments.empty()) return filled(text, arguments);
    }
    return told;
}

}  // namespace

std::span<const Language> languages() { return all; }

int language() { return state().language; }

void setLanguage(int number) {
    if (number < 1 || number > static_cast<int>(std::size(all))) number = languageOfUser();
    state().language = number;
    // English needs no table here, as `text` falls back to english().
    state().texts = number == 1 ? Texts() : readTexts(all[number - 1].file);
    state().reasons = readTexts(std::string("reasons/") + all[number - 1].file);
    state().patterns = patternsOf(state().reasons);
    translateQt(all[number - 1].file);
    // Must stay last, as the listeners read the new state. Qt emits the signal only if the name
    // differs, so choosing the same language again calls nobody.
    state().changes.setObjectName(QString::number(number));
}

void keepTranslated(QObject* context, const std::function<void()>& apply) {
    apply();
    QObject::connect(&state().changes, &QObject::objectNameChanged, context, apply);
}

QString text(const QString& key, std::initializer_list<Argument> arguments) {
    QString text = state().texts.value(key);
    // An empty translation counts as missing, then English is asked and at last the key itself.
    if (text.isEmpty()) text = english().value(key, key);
    return filled(std::move(text), arguments);
}

QString reason(const QString& told) {
    // A key in the files of reasons can't contain ": ", since no part holds it after the split.
    QStringList parts = told.split(": ");
    std::ranges::transform(parts, parts.begin(), translatedPart);
    return parts.join(": ");
}

}  // namespace folioport::languages
