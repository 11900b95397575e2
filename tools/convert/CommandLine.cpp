#include "tools/convert/CommandLine.h"

#include <algorithm>

#include <errno.h>
#include <getopt.h>

#include "interfaces/OfficeFileType.h"
#include "platform/text/numbers.h"
#include "tools/convert/readPassword.h"

namespace folioport::tools {

namespace {

void requireKnown(const std::string& extension) {
    if (fileType::ofExtension(extension) == fileType::unknown) {
        throw WrongCall(extension.empty() ? "the target needs an extension that names its format"
                                          : "\"" + extension + "\" names no known format");
    }
}

/// "1,3-5" gives 0, 2, 3 and 4.
std::set<std::int32_t> pagesOf(std::string_view list) {
    constexpr std::int32_t highestPage = 100'000;
    std::set<std::int32_t> pages;
    for (std::size_t start = 0, end; start <= list.size(); start = end + 1) {
        end = std::min(list.find(',', start), list.size());
        const std::string_view range = list.substr(start, end - start);
        const std::size_t dash = range.find('-');
        const std::int32_t first = parseNumber<std::int32_t>(range.substr(0, dash)).value_or(0);
        const std::int32_t last =
            dash == range.npos ? first : parseNumber<std::int32_t>(range.substr(dash + 1)).value_or(0);
        if (first < 1 || last < first || last > highestPage)
            throw WrongCall("--pages takes a list such as 1,3-5, of numbers up to 100,000");
        for (std::int32_t page = first; page <= last; ++page) pages.insert(page - 1);
    }
    return pages;
}

/// Only its name: what stands before it, or after "=", may be a password.
std::string unknownOption(char** arguments) {
    if (optopt != 0) return {'-', static_cast<char>(optopt)};
    const std::string argument = arguments[optind - 1];
    return argument.substr(0, argument.find('='));
}

}  // namespace

std::string usage() {
    const std::string name = program_invocation_short_name;
    const std::string calls[] = {
        " SOURCE TARGET\n    one file; the target's extension decides the format\n",
        " --to EXT --out DIR SOURCE...\n    a batch into a folder, which is made when it is missing\n",
        " --task TASK.xml\n    a batch described in XML\n"};
    std::string text;
    for (const std::string& call : calls) text += name + call;
    return text +
           "\n"
           "--pages 1,3-5    only these pages of each source\n"
           "--password -     asks for the password of protected PDFs, or reads a line of the input\n"
           "--password TEXT  the same, but other users of this computer can see the arguments\n";
}

CommandLine CommandLine::parse(int count, char** arguments) {
    constexpr option options[] = {{"to", required_argument, nullptr, 't'},
                                  {"out", required_argument, nullptr, 'o'},
                                  {"task", required_argument, nullptr, 'x'},
                                  {"pages", required_argument, nullptr, 'p'},
                                  {"password", required_argument, nullptr, 'w'},
                                  {"help", no_argument, nullptr, 'h'},
                                  {}};
    CommandLine line;
    opterr = 0;
    for (int option; (option = getopt_long(count, arguments, ":h", options, nullptr)) != -1;) {
        switch (option) {
            case 't': line.extension = optarg; break;
            case 'o': line.folder = optarg; break;
            case 'x': line.task = optarg; break;
            case 'p': line.pages = pagesOf(optarg); break;
            case 'w': line.password = optarg; break;
            case 'h': line.asksForHelp = true; return line;
            case ':': throw WrongCall(std::string(arguments[optind - 1]) + " needs a value");
            default: throw WrongCall("unknown option " + unknownOption(arguments));
        }
    }
    line.sources.assign(arguments + optind, arguments + count);
    if (line.extension.starts_with('.')) line.extension.erase(0, 1);

    if (!line.task.empty()) {
        if (!line.sources.empty() || !line.extension.empty() || !line.folder.empty() || !line.pages.empty() ||
            line.password) {
            throw WrongCall("--task says everything; nothing else goes with it");
        }
    } else if (!line.extension.empty() || !line.folder.empty()) {
        if (line.extension.empty() || line.folder.empty()) throw WrongCall("--to and --out belong together");
        if (line.sources.empty()) throw WrongCall("no file to convert");
        requireKnown(line.extension);
    } else {
        if (line.sources.size() != 2) throw WrongCall("give a source and a target");
        line.target = std::move(line.sources.back());
        line.sources.pop_back();
        requireKnown(line.target.extension().string());
    }
    if (std::ranges::any_of(line.sources, [](const auto& source) { return source.empty(); })) {
        throw WrongCall("a file name is empty");
    }
    if (line.password == "-") line.password = readPassword();
    return line;
}

}  // namespace folioport::tools
