#include "platform/text/CodePage.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <map>
#include <memory>
#include <optional>

#include <iconv.h>

#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

constexpr int symbolPage = 42;
constexpr int utf8Page = 65001;

/// One direction of iconv.
class Converter {
public:
    Converter(const char* to, const std::string& from) : handle_(iconv_open(to, from.c_str())) {}
    Converter(const Converter&) = delete;
    Converter& operator=(const Converter&) = delete;
    ~Converter() {
        if (*this) iconv_close(handle_);
    }

    explicit operator bool() const { return handle_ != reinterpret_cast<iconv_t>(-1); }

    /// Moves both views past what was converted; 0 or the errno value that ended it.
    int convert(std::string_view& input, char*& output, std::size_t& room) {
        char* in = const_cast<char*>(input.data());
        std::size_t left = input.size();
        const int error = iconv(handle_, &in, &left, &output, &room) == static_cast<std::size_t>(-1) ? errno : 0;
        input.remove_prefix(input.size() - left);
        return error;
    }

    /// Gives out what an encoding with combining characters has held back.
    void finish(char*& output, std::size_t& room) { iconv(handle_, nullptr, nullptr, &output, &room); }

    /// The character that exactly these bytes stand for, 0 for none; `isUnfinished` when more bytes could make it one.
    char16_t character(std::string_view bytes, bool* isUnfinished = nullptr) {
        char16_t units[4];
        char* out = reinterpret_cast<char*>(units);
        std::size_t room = sizeof units;
        const int error = convert(bytes, out, room);
        finish(out, room);
        if (isUnfinished) *isUnfinished = error == EINVAL;
        return error == 0 && room == sizeof units - sizeof(char16_t) ? units[0] : 0;
    }

private:
    iconv_t handle_;
};

constexpr auto fromBytes = "UTF-16LE";

CodePage::Utf8 utf8Of(char16_t character) {
    std::string text;
    appendUtf8(text, character);
    CodePage::Utf8 result{{}, static_cast<std::uint8_t>(text.size())};
    std::ranges::copy(text, result.bytes.begin());
    return result;
}

/// Nothing for an encoding in which a byte alone doesn't always say what it stands for.
std::optional<CodePage::ByteTable> byteTable(const std::string& name) {
    Converter converter(fromBytes, name);
    CodePage::ByteTable table;
    for (int value = 0; value < 256; ++value) {
        const char byte = static_cast<char>(value);
        bool isUnfinished = false;
        const char16_t character = converter.character({&byte, 1}, &isUnfinished);
        if (isUnfinished || (value > 0 && value < 0x80 && character != value)) return std::nullopt;
        table[value] = utf8Of(character || value == 0 ? character : replacementCharacter);
    }
    return table;
}

void appendByTable(const CodePage::ByteTable& table, std::string_view bytes, std::string& text) {
    constexpr std::size_t step = sizeof(std::uint64_t);
    constexpr std::size_t steps = 128;
    char block[3 * step * steps + 1];
    while (!bytes.empty()) {
        char* out = block;
        for (std::size_t count = 0; count < steps && !bytes.empty(); ++count) {
            const std::size_t length = std::min(step, bytes.size());
            std::uint64_t eight = 0;
            if (length == step) std::memcpy(&eight, bytes.data(), step);
            if (length < step || eight & 0x8080808080808080) {
                for (const char byte : bytes.substr(0, length)) {
                    const CodePage::Utf8& character = table[static_cast<unsigned char>(byte)];
                    std::memcpy(out, &character, sizeof character);
                    out += character.length;
                }
            } else {
                std::memcpy(out, &eight, step);
                out += length;
            }
            bytes.remove_prefix(length);
        }
        text.append(block, out - block);
    }
}

std::size_t sizeAsUtf8(std::string_view bytes) {
    return bytes.size() + 2 * std::ranges::count_if(bytes, [](signed char byte) { return byte < 0; });
}

/// Where the last character of the text begins when it isn't complete, else the end.
std::size_t completeLength(std::string_view text) {
    for (std::size_t back = 1; back <= std::min<std::size_t>(3, text.size()); ++back) {
        const auto byte = static_cast<unsigned char>(text[text.size() - back]);
        if ((byte & 0xC0) == 0x80) continue;
        const std::size_t length = byte >= 0xF0 ? 4 : byte >= 0xE0 ? 3 : byte >= 0xC0 ? 2 : 1;
        return length > back ? text.size() - back : text.size();
    }
    return text.size();
}

/// Files that name the first are mostly written in the second, which has the same characters and more.
constexpr std::pair<const char*, const char*> widerEncodings[] = {
    {"iso-8859-1", "CP1252"},   {"latin1", "CP1252"},     {"us-ascii", "CP1252"},      {"ascii", "CP1252"},
    {"iso-8859-8-i", "CP1255"}, {"iso-8859-9", "CP1254"}, {"ks_c_5601-1987", "CP949"}, {"x-sjis", "CP932"},
    {"gb2312", "GB18030"},      {"shift_jis", "CP932"},   {"euc-kr", "CP949"}};

struct KnownPage {
    int number;
    int page;  // itself, or the relative that stands for it
    const char* name;
};

constexpr KnownPage knownPages[] = {
    {0, 1252, nullptr},
    {1, 437, nullptr},
    {2, 10000, nullptr},
    {708, 708, "ASMO-708"},
    {709, 708, nullptr},
    {710, 708, nullptr},
    {711, 708, nullptr},
    {720, 1256, nullptr},
    {951, 950, nullptr},
    {10000, 10000, "MACINTOSH"},
    {10001, 932, nullptr},
    {10002, 950, nullptr},
    {10003, 949, nullptr},
    {10007, 10007, "MAC-CYRILLIC"},
    {10008, 936, nullptr},
    {10017, 10007, nullptr},
    {10029, 10029, "MAC-CENTRALEUROPE"},
    {20866, 20866, "KOI8-R"},
    {20932, 51932, nullptr},
    {20936, 936, nullptr},
    {21866, 21866, "KOI8-U"},
    {51932, 51932, "EUC-JP"},
    {51936, 936, nullptr},
    {51949, 949, nullptr},
    {52936, 936, nullptr},
    {54936, 936, nullptr},
};

/// The page's own number and its name for iconv; both pages without a name need none.
std::pair<int, std::string> resolve(int number) {
    if (number == symbolPage || number == utf8Page) return {number, {}};
    if (const auto known = std::ranges::find(knownPages, number, &KnownPage::number); known != std::end(knownPages)) {
        return known->name ? std::pair(number, std::string(known->name)) : resolve(known->page);
    }
    if (number >= 10000 && number < 10100) return resolve(10000);
    const std::string name = (number > 28590 && number < 28606 ? "ISO-8859-" + std::to_string(number - 28590)
                                                               : "CP" + std::to_string(number));
    if (number != 1252 &&
        (number < 0 || !Converter(fromBytes, name) || Converter(fromBytes, name).character("A") != 'A')) {
        return resolve(1252);
    }
    return {number, name};
}

}  // namespace

const CodePage& CodePage::of(int number) {
    struct Known {
        std::mutex mutex;
        std::map<int, std::unique_ptr<CodePage>> pages;
        std::map<int, const CodePage*> found;
    };
    // Never destroyed: threads may read text until the very end of the program.
    static Known& known = *new Known;
    std::lock_guard lock(known.mutex);
    const CodePage*& page = known.found[number];
    if (!page) {
        const auto [own, name] = resolve(number);
        auto& kept = known.pages[own];
        if (!kept) kept.reset(new CodePage(own, name));
        page = kept.get();
    }
    return *page;
}

CodePage::CodePage(int number, const std::string& name) : number_(number), name_(name) {
    for (char16_t value = 0; value < 0x80; ++value) characters_[value] = utf8Of(value);
    if (number == utf8Page) return;
    if (number == symbolPage) {
        for (char16_t value = 0x20; value < 0x100; ++value) characters_[value] = utf8Of(0xF000 + value);
        return;
    }
    Converter converter(fromBytes, name);
    if (!converter) throw Failure(errorUnexpected, "the C library lacks the encoding " + name);
    for (int lead = 0x80; lead < 0x100; ++lead) {
        char bytes[] = {static_cast<char>(lead), 0};
        const char16_t character = converter.character({bytes, 1}, &leads_[lead]);
        characters_[lead] = utf8Of(character ? character : replacementCharacter);
        if (!leads_[lead]) continue;
        pairs_.resize(0x10000);
        for (int second = 0x30; second < 0x100; ++second) {
            bytes[1] = static_cast<char>(second);
            pairs_[lead << 8 | second] = converter.character({bytes, 2});
        }
    }
}

std::size_t CodePage::decode(std::string_view bytes, std::string& text) const {
    if (isDoubleByte()) return decodePairs(bytes, text);
    if (number_ == symbolPage) {
        for (const char byte : bytes) {
            const Utf8& character = characters_[static_cast<unsigned char>(byte)];
            text.append(character.bytes.data(), character.length);
        }
        return bytes.size();
    }
    if (number_ != utf8Page) {
        appendByTable(characters_, bytes, text);
        return bytes.size();
    }
    bytes = bytes.substr(0, completeLength(bytes));
    if (isUtf8(bytes)) {
        text += bytes;
    } else {
        text += validUtf8(bytes);
    }
    return bytes.size();
}

std::size_t CodePage::decodePairs(std::string_view bytes, std::string& text) const {
    std::size_t position = 0;
    while (position < bytes.size()) {
        const auto byte = static_cast<unsigned char>(bytes[position]);
        if (byte < 0x80) {
            const std::size_t length = asciiLength(bytes.substr(position));
            text += bytes.substr(position, length);
            position += length;
        } else if (!leads_[byte]) {
            text.append(characters_[byte].bytes.data(), characters_[byte].length);
            ++position;
        } else if (position + 1 == bytes.size()) {
            break;
        } else {
            const auto second = static_cast<unsigned char>(bytes[position + 1]);
            const char16_t character = pairs_[byte << 8 | second];
            appendUtf8(text, character ? character : replacementCharacter);
            // A broken pair doesn't swallow the ASCII character behind it.
            position += character || second >= 0x80 ? 2 : 1;
        }
    }
    return position;
}

void CodePage::decodeLast(std::string_view bytes, std::string& text) const {
    if (decode(bytes, text) < bytes.size()) appendUtf8(text, replacementCharacter);
}

bool CodePage::encode(char32_t character, std::string& bytes) const {
    if (number_ == utf8Page) {
        if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) return false;
        appendUtf8(bytes, character);
        return true;
    }
    if (character > 0xFFFF || character == replacementCharacter) return false;
    std::call_once(codesMade_, [&] {
        codes_.resize(0x10000);
        for (std::size_t pair = 0; pair < pairs_.size(); ++pair) {
            if (pairs_[pair] && !codes_[pairs_[pair]]) codes_[pairs_[pair]] = static_cast<std::uint16_t>(pair);
        }
        for (int byte = 0; byte < 0x100; ++byte) {
            std::string_view text(characters_[byte].bytes.data(), characters_[byte].length);
            if (!text.empty() && !leads_[byte]) codes_[takeCharacter(text)] = static_cast<std::uint16_t>(byte);
        }
    });
    const std::uint16_t code = codes_[character];
    if (code == 0 && character != 0) return false;
    if (code > 0xFF) bytes += static_cast<char>(code >> 8);
    bytes += static_cast<char>(code);
    return true;
}

std::string decodeText(std::string_view bytes, std::string_view name) {
    if (equalIgnoringCase(name, "UTF-8") && isUtf8(bytes)) return std::string(bytes);
    std::string encoding(name);
    const bool isName = !encoding.empty() && std::ranges::all_of(encoding, [](char letter) {
        return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
               (letter >= '0' && letter <= '9') || letter == '-' || letter == '_';
    });
    for (const auto& [narrow, wide] : widerEncodings) {
        if (equalIgnoringCase(encoding, narrow)) encoding = wide;
    }
    std::optional<Converter> converter;
    if (isName) converter.emplace("UTF-8", encoding);
    if (!converter || !*converter) throw Failure(errorFileFormat, "unknown encoding \"" + encoding + "\"");

    std::string text;
    text.reserve(sizeAsUtf8(bytes));
    if (const auto table = byteTable(encoding)) {
        appendByTable(*table, bytes, text);
        return text;
    }
    const std::size_t unit = encoding.starts_with("UTF-16") ? 2 : encoding.starts_with("UTF-32") ? 4 : 1;
    char block[16 * 1024];
    while (true) {
        char* out = block;
        std::size_t room = sizeof block;
        const bool isDone = bytes.empty();
        const int error = isDone ? 0 : converter->convert(bytes, out, room);
        if (isDone) converter->finish(out, room);
        text.append(block, out - block);
        if (isDone) return text;
        if (error == EILSEQ || error == EINVAL) {
            appendUtf8(text, replacementCharacter);
            bytes.remove_prefix(error == EINVAL ? bytes.size() : std::min(unit, bytes.size()));
        }
    }
}

}  // namespace folioport
