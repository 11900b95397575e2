#pragma once

#include <cstddef>
#include <initializer_list>
#include <string>
#include <string_view>

// Names of encodings are those of decodeText().
namespace folioport::common {

/// The encoding that a byte-order mark at the beginning names; empty without a mark.
std::string_view markedEncoding(std::string_view bytes);

/// What the bytes beyond ASCII are when read as UTF-8.
struct Utf8Count {
    std::size_t letters = 0, errors = 0;

    void add(std::string_view bytes);
    bool isAscii() const { return letters + errors == 0; }
    /// A text that was cut or damaged, as many a log, is still UTF-8: others have hardly a letter that reads as such.
    bool isMostlyUtf8() const { return letters >= 4 * errors; }
};

/// Guesses the encoding of a text that has neither a mark nor zero bytes. The text may come in pieces, which end where
/// a line ends.
class EncodingGuess {
public:
    void add(std::string_view bytes);
    /// Whether the rest of a text will hardly change the answer.
    bool isSettled() const;

    /// Japanese in ASCII, as in mails, where the text switches to that; else UTF-8 where most letters are that; else
    /// one whose letters are as frequent, or stand, as its languages have them; else what ICU's detector is fairly sure
    /// of; else the code page of the user's language where it could be that; else code page 1252. In place of a Latin
    /// one comes that of DOS or of a Mac where its letters fit better.
    std::string encoding() const;

private:
    Utf8Count utf8_;
    bool switchesToJapanese_ = false;
    std::string foreign_;  // the piece that is least like UTF-8
    std::size_t mostErrors_ = 0;
};

/// The encoding of a text that names none: by its mark, else UTF-16 where the bytes are that, else by EncodingGuess.
std::string guessEncoding(std::string_view bytes);

/// The text as valid UTF-8, without its mark. The mark decides, then the first of the `declared` names (as a web page
/// or a message gives them) that is known and that the bytes don't belie, then guessEncoding().
std::string decodeGuessing(std::string_view bytes, std::initializer_list<std::string_view> declared = {});

}  // namespace folioport::common
