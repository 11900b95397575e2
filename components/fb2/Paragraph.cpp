#include "components/fb2/Paragraph.h"

#include <algorithm>

namespace folioport::fb2 {

void Paragraph::clear() {
    text_.clear();
    runs_.clear();
    hasText_ = hasPicture_ = endsWithLayoutBlank_ = false;
}

void Paragraph::addText(std::string_view text, const RunFormat& format) {
    constexpr auto isBreak = [](char character) { return character == '\n' || character == '\t' || character == '\r'; };
    while (true) {
        const std::size_t place = std::ranges::find_if(text, isBreak) - text.begin();
        if (place == text.size()) break;
        // An all blank text before the break gives npos + 1, which is 0.
        append(text.substr(0, text.substr(0, place).find_last_not_of(' ') + 1), format);
        appendLayoutBlank(format);
        text.remove_prefix(std::min(text.find_first_not_of(" \t\n\r", place), text.size()));
    }
    append(text, format);
}

void Paragraph::addPicture(const Picture& picture, const RunFormat& format) {
    runs_.push_back({format, text_.size(), &picture});
    hasPicture_ = true;
    endsWithLayoutBlank_ = false;
}

void Paragraph::finish() { removeLayoutBlank(); }

std::string_view Paragraph::textOf(const Run& run) const {
    const std::size_t next = &run - runs_.data() + 1;
    const std::size_t end = next < runs_.size() ? runs_[next].begin : text_.size();
    return std::string_view(text_).substr(run.begin, end - run.begin);
}

void Paragraph::append(std::string_view text, const RunFormat& format) {
    if (text.empty()) return;
    if (text.front() == ' ') removeLayoutBlank();
    endsWithLayoutBlank_ = false;
    if (runs_.empty() || runs_.back().picture || runs_.back().format != format) {
        runs_.push_back({format, text_.size()});
    }
    text_ += text;
    hasText_ = hasText_ || text.find_first_not_of(' ') != std::string_view::npos;
}

void Paragraph::appendLayoutBlank(const RunFormat& format) {
    if (runs_.empty() || (!runs_.back().picture && text_.ends_with(' '))) return;
    append(" ", format);
    endsWithLayoutBlank_ = true;
}

void Paragraph::removeLayoutBlank() {
    if (!endsWithLayoutBlank_) return;
    text_.pop_back();
    endsWithLayoutBlank_ = false;
}

}  // namespace folioport::fb2
