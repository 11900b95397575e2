#pragma once

#include <QObject>
#include <QString>
#include <functional>
#include <initializer_list>
#include <span>
#include <string_view>

/// The texts of the window in seven languages. Each language is a file in `texts`, "key = text" line by line; English
/// stands for what another lacks. So it does for the reasons of failures, which components tell in English: the files
/// in `texts/reasons` have these sentences as keys. All calls belong to the GUI thread.
namespace folioport::languages {

struct Language {
    const char* code;  // as it stands in the addresses of web pages; empty for English
    const char* name;  // in the language itself
    const char* file;
};

/// The setting "CurLang" counts them from 1.
std::span<const Language> languages();

/// The language in use, from 1.
int language();
/// 0, or a number that there isn't, takes the language of the user's locale, else English. Then everybody hears of it.
void setLanguage(int number);

/// Calls `apply` at once and after every change of language, as long as `context` lives. So a widget sets all its
/// texts in one place.
void keepTranslated(QObject* context, const std::function<void()>& apply);

/// What may stand for "%1" and so on: a text as it is, or a number.
class Argument {
public:
    Argument(const QString& text) : text_(text) {}
    Argument(const char* text) : text_(text) {}
    Argument(std::string_view text) : text_(QString::fromUtf8(text.data(), text.size())) {}
    Argument(qint64 number) : text_(QString::number(number)) {}
    Argument(int number) : Argument(qint64{number}) {}

    const QString& text() const { return text_; }

private:
    QString text_;
};

/// The text of a key, such as the name of an action or a button, with the arguments for "%1" to "%9". A "%2" inside an
/// argument stays. An unknown key answers itself.
QString text(const QString& key, std::initializer_list<Argument> arguments);
template <class... Arguments>
QString text(const QString& key, const Arguments&... arguments) {
    return text(key, {Argument(arguments)...});
}

/// The reason of a failure, as a component told it, in the language in use. Its parts, such as "page 3: it is too
/// large", are sentences of their own.
QString reason(const QString& told);

}  // namespace folioport::languages
