/*
 * Loads a script line by line, carrying out its commands, and writes every line, commands
 * included, to a pivot folder; saving turns the paragraphs back into lines. The public methods log
 * the call and pass it on to FormatComponent, while load and save do the work of the format.
 */
#include "tests/fakes/COfficeTxtFile.h"

#include <charconv>
#include <chrono>
#include <thread>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/text/numbers.h"
#include "tests/fakes/CCallLog.h"
#include "tests/fakes/pivot.h"

namespace folioport {

namespace {

// Cuts the first line off text and returns it without its line break. If no break is left, the
// whole rest is the line, and std::min keeps remove_prefix within the text. "a\nb\n" gives "a" and
// "b", with no empty line after them.
std::string_view takeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    return line;
}

}  // namespace

HRESULT COfficeTxtFile::LoadFromFile(const std::filesystem::path& sourceFile,
                                     const std::filesystem::path& destinationFolder, const std::string& xmlOptions,
                                     std::stop_token stop) {
    // Logged before the work starts, so a load that fails shows up too.
    CCallLog::add(className_ + ".LoadFromFile " + sourceFile.filename().string() + " " + xmlOptions);
    return FormatComponent::LoadFromFile(sourceFile, destinationFolder, xmlOptions, std::move(stop));
}

HRESULT COfficeTxtFile::SaveToFile(const std::filesystem::path& destinationFile,
                                   const std::filesystem::path& sourceFolder, const std::string& xmlOptions,
                                   std::stop_token stop) {
    CCallLog::add(className_ + ".SaveToFile " + destinationFile.filename().string() + " " + xmlOptions);
    return FormatComponent::SaveToFile(destinationFile, sourceFolder, xmlOptions, std::move(stop));
}

void COfficeTxtFile::load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                          const common::Options&) {
    const std::string script = readFile(sourceFile);
    std::vector<std::string> lines;
    for (std::string_view rest = script; !rest.empty();) {
        lines.emplace_back(takeLine(rest));
        // A "fail" or a cancelled "hold" throws here, before any pivot is written.
        carryOut(lines.back());
    }
    writePivot(destinationFolder, lines);
}

void COfficeTxtFile::save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                          const common::Options&) {
    const std::vector<std::string> lines = readPivot(sourceFolder);
    TargetFile target(destinationFile);
    BufferedFileWriter writer(target.path());
    for (const std::string& line : lines) writer.Write(line + "\n");
    writer.close();
    // Reached only if all lines were written and the writer closed; an exception before it leaves
    // the target uncommitted.
    target.commit();
}

void COfficeTxtFile::carryOut(std::string_view line) {
    const std::string_view command = line.substr(0, line.find(' '));
    // "wait 5" splits into "wait" and "5"; without a blank the value is empty. A line with no
    // known command is plain text and does nothing.
    const std::string_view value = line.substr(std::min(line.size(), command.size() + 1));
    if (command == "progress") {
        report(leadingNumber(value));
    } else if (command == "wait") {
        std::this_thread::sleep_for(std::chrono::milliseconds(leadingNumber(value)));
    } else if (command == "fail") {
        std::uint32_t code = 0;
        // Read as hexadecimal and unsigned, since a code such as 80040304 has its top bit set. A
        // value without a hex digit leaves 0.
        std::from_chars(value.data(), value.data() + value.size(), code, 16);
        throw Failure(result(code), "the script ends in a failure");
    } else if (command == "hold") {
        for (;; std::this_thread::sleep_for(std::chrono::milliseconds(1))) checkCancelled();
    }
}

}  // namespace folioport
