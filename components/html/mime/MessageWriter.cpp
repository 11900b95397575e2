#include "components/html/mime/MessageWriter.h"

#include <algorithm>
#include <string>

#include "components/html/mime/quotedPrintable.h"
#include "components/html/tree/resources/absoluteAddress.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/text/base64.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

// Neither quoted-printable nor base64 ever has "=_".
const std::string writtenBoundary = "----=_NextPart";

bool isVisibleAscii(char byte) { return byte > ' ' && byte <= '~'; }

/// Encoded words, one a line: so no title can end its header.
std::string encodedSubject(std::string_view subject) {
    constexpr std::size_t longestPlain = 68;
    constexpr std::size_t bytesInWord = 36;
    const auto isPlain = [](char byte) { return byte == ' ' || (isVisibleAscii(byte) && byte != '='); };
    if (subject.size() <= longestPlain && std::ranges::all_of(subject, isPlain)) return std::string(subject);
    std::string words;
    while (!subject.empty()) {
        std::string piece;
        while (!subject.empty() && piece.size() < bytesInWord) appendUtf8(piece, takeCharacter(subject));
        words += "=?utf-8?B?" + encodeBase64(piece) + (subject.empty() ? "?=" : "?=\r\n ");
    }
    return words;
}

std::string encodedLocation(std::string_view address) {
    std::string location;
    for (const char byte : absoluteAddress(address, MessageWriter::baseAddress))
        location += isVisibleAscii(byte) ? std::string(1, byte) : percentEncoded(byte);
    return location;
}

void writeBase64Lines(BufferedFileWriter& file, std::string_view bytes) {
    constexpr std::size_t bytesInLine = 57;
    for (std::size_t start = 0; start < bytes.size(); start += bytesInLine) {
        file.Write(encodeBase64(bytes.substr(start, bytesInLine)));
        file.Write("\r\n");
    }
}

}  // namespace

MessageWriter::MessageWriter(BufferedFileWriter& file, std::string_view subject) : file_(file) {
    file_.Write("MIME-Version: 1.0\r\n");
    if (!subject.empty()) file_.Write("Subject: " + encodedSubject(subject) + "\r\n");
    file_.Write("Content-Type: multipart/related; type=\"text/html\"; boundary=\"" + writtenBoundary + "\"\r\n");
}

void MessageWriter::addPart(std::string_view address, std::string_view mediaType, std::string_view bytes) {
    const bool isText = mediaType.starts_with("text/");
    file_.Write("\r\n--" + writtenBoundary + "\r\nContent-Type: " + std::string(mediaType) +
                "\r\nContent-Transfer-Encoding: " + (isText ? "quoted-printable" : "base64") +
                "\r\nContent-Location: " + encodedLocation(address) + "\r\n\r\n");
    if (isText) {
        file_.Write(encodeQuotedPrintable(bytes));
    } else {
        writeBase64Lines(file_, bytes);
    }
}

void MessageWriter::finish() { file_.Write("\r\n--" + writtenBoundary + "--\r\n"); }

}  // namespace folioport::html
