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

constexpr Language all[] = {
    {"", "English", "en"},   {"ru", "Русский", "ru"},  {"de", "Deutsch", "de"}, {"fr", "Français", "fr"},
    {"es", "Español", "es"}, {"it", "Italiano", "it"}, {"jp", "日本語", "ja"},
};

using Texts = QHash<QString, QString>;

Texts readTexts(const std::string& name) {
    const auto file = std::ranges::find(textsFiles, name + ".txt", &EmbeddedFile::path);
    if (file == std::end(textsFiles)) return {};
    Texts texts;
    for (const QString& line : QString::fromUtf8(file->content.data(), file->content.size()).split('\n')) {
        const qsizetype sign = line.indexOf(" = ");
        if (sign > 0 && !line.startsWith('#')) texts[line.left(sign)] = line.mid(sign + 3).replace("\\n", "\n");
    }
    return texts;
}

const Texts& english() {
    static const Texts texts = readTexts("en");
    return texts;
}

struct State {
    int language = 1;
    Texts texts, reasons;  // empty for English
    QObject changes;       // its name is the language: a signal that needs no class of its own
};

State& state() {
    static State state;
    return state;
}

int languageOfUser() {
    for (const QString& name : QLocale::system().uiLanguages()) {
        const auto found = std::ranges::find_if(all, [&](const Language& known) { return name.left(2) == known.file; });
        if (found != std::end(all)) return static_cast<int>(found - all) + 1;
    }
    return 1;
}

/// For Qt's own dialogs, which stay English where its translations aren't installed.
void translateQt(const char* language) {
    static QTranslator translator;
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
            at += argument.size();
        } else {
            ++at;
        }
    }
    return text;
}

/// What stands in `told` for "%1" and so on; nothing when it is another sentence.
QStringList argumentsIn(const QString& told, const QString& sentence) {
    static const QRegularExpression place(R"(\\%\d)");  // as it is escaped
    const QString pattern = QRegularExpression::escape(sentence).replace(place, "(.+)");
    return QRegularExpression(QRegularExpression::anchoredPattern(pattern)).match(told).capturedTexts().mid(1);
}

QString translatedPart(const QString& told) {
    const Texts& reasons = state().reasons;
    if (const auto known = reasons.find(told); known != reasons.end()) return *known;
    QString longest;  // "page %1 is too complex" rather than "page %1"
    for (const QString& sentence : reasons.keys()) {
        if (sentence.contains('%') && sentence.size() > longest.size() && !argumentsIn(told, sentence).isEmpty())
            longest = sentence;
    }
    if (longest.isEmpty()) return told;
    const QStringList arguments = argumentsIn(told, longest);
    return filled(reasons[longest], std::vector<Argument>(arguments.begin(), arguments.end()));
}

}  // namespace

std::span<const Language> languages() { return all; }

int language() { return state().language; }

void setLanguage(int number) {
    if (number < 1 || number > static_cast<int>(std::size(all))) number = languageOfUser();
    state().language = number;
    state().texts = number == 1 ? Texts() : readTexts(all[number - 1].file);
    state().reasons = readTexts(std::string("reasons/") + all[number - 1].file);
    translateQt(all[number - 1].file);
    state().changes.setObjectName(QString::number(number));
}

void keepTranslated(QObject* context, const std::function<void()>& apply) {
    apply();
    QObject::connect(&state().changes, &QObject::objectNameChanged, context, apply);
}

QString text(const QString& key, std::initializer_list<Argument> arguments) {
    QString text = state().texts.value(key);
    if (text.isEmpty()) text = english().value(key, key);
    return filled(std::move(text), arguments);
}

QString reason(const QString& told) {
    QStringList parts = told.split(": ");
    std::ranges::transform(parts, parts.begin(), translatedPart);
    return parts.join(": ");
}

}  // namespace folioport::languages
