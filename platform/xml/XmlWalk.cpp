/*
 * Goes through XML text one element at a time, over a window that begins with the reached element
 * or where the search goes on. next() drops that element, passes text, comments and end tags and
 * stops at a start tag; open() drops just the tag, so that the children come next; tag() and
 * take() give pugixml a copy. The names in open_ check the end tags and give the depth. Places
 * count from the start of the window and so outlast readMore(), while pointers into it don't.
 */
#include "platform/xml/XmlWalk.h"

#include <cstring>
#include <utility>

#include "platform/xml/markup.h"
#include "platform/xml/xmlText.h"

namespace folioport {

struct XmlWalk::Passed {
    std::size_t size;
    bool isEmptyElement;
};

XmlWalk XmlWalk::load(const std::filesystem::path& file, const XmlOptions& options) {
    return XmlWalk(XmlWindow(file), options);
}

XmlWalk XmlWalk::parse(std::string text, const XmlOptions& options) {
    return XmlWalk(XmlWindow(std::move(text)), options);
}

bool XmlWalk::next() {
    if (isReached()) {
        passContent();
        window_.letGo(std::exchange(size_, 0));
        tagSize_ = 0;
        hasTag_ = false;
    }
    // An opened "<a/>" has no end tag to look for, so the first next() in it closes it and answers
    // false.
    if (std::exchange(isOpenedEmpty_, false)) return close();
    for (;;) {
        const std::size_t place = findMarkup(0);
        if (place == window_.size()) {
            if (!open_.empty()) fail(pugi::status_end_element_mismatch, place);
            if (!hasRoot_) fail(pugi::status_no_document_element, place);
            return false;
        }
        window_.letGo(place);
        const char kind = window_.data()[1];
        if (kind == '/') {
            if (open_.empty()) fail(pugi::status_end_element_mismatch, 0);
            window_.letGo(pass(0, [&](const char* at) { return passEndTag(at, open_.back().c_str()); }).size);
            return close();
        }
        if (kind != '!' && kind != '?') break;
        window_.letGo(pass(0, [&](const char* at) { return passOther(at, !open_.empty()); }).size);
    }
    const Passed tag = pass(0, passStartTag);
    // hasRoot_ is exchanged only outside all elements, so a second element there finds it already
    // true.
    if (open_.empty() && std::exchange(hasRoot_, true)) window_.fail("more than one root element");
    requireDepth(open_.size() + 1);
    tagSize_ = tag.size;
    isEmpty_ = tag.isEmptyElement;
    if (isEmpty_) size_ = tagSize_;
    return true;
}

void XmlWalk::open() {
    const std::string_view text(window_.data(), tagSize_);
    // Has to come before letGo(), as tag() still reads the start tag in the window. depth() is
    // taken before the name is added, and in close() after it is removed, so both give the same
    // number, 0 for the root.
    if (options_.usualPrefixes && text.find("xmlns") != text.npos) prefixes_.enter(tag(), depth());
    open_.emplace_back(writtenName());
    isOpenedEmpty_ = isEmpty_;
    window_.letGo(std::exchange(tagSize_, 0));
    size_ = 0;
    hasTag_ = false;
}

bool XmlWalk::close() {
    open_.pop_back();
    prefixes_.leave(depth());
    return false;
}

std::string_view XmlWalk::name() {
    return keepsPrefixes({window_.data(), tagSize_}) ? writtenName() : std::string_view(tag().name());
}

std::string_view XmlWalk::writtenName() const {
    const std::string_view text(window_.data() + 1, tagSize_ - 1);
    return text.substr(0, text.find_first_of(" \t\r\n/>"));
}

pugi::xml_node XmlWalk::tag() {
    if (!std::exchange(hasTag_, true)) {
        // The start tag becomes an element of its own: "<a>" loses one character and "<a/>" two,
        // and both end up as "<a/>".
        std::string text(window_.data(), tagSize_ - (isEmpty_ ? 2 : 1));
        parse(text.append("/>"), tagText_, tag_);
    }
    return tag_.document_element();
}

std::string_view XmlWalk::markup() {
    passContent();
    return {window_.data(), size_};
}

pugi::xml_node XmlWalk::take() {
    parse(markup(), takenText_, taken_);
    return taken_.document_element();
}

void XmlWalk::parse(std::string_view markup, std::string& text, pugi::xml_document& document) {
    // Parsing in place rewrites its text, so it gets a copy, and the prefixes are looked for in
    // the untouched markup.
    text = markup;
    mendReferences(text);
    const pugi::xml_parse_result result =
        document.load_buffer_inplace(text.data(), text.size() + 1, parserFlags(options_), pugi::encoding_utf8);
    if (!result) fail(result.status, result.offset);
    if (!keepsPrefixes(markup)) prefixes_.give(document.document_element(), depth());
}

/// Finds the end of the reached element.
void XmlWalk::passContent() {
    if (size_ > 0) return;
    // Holds where the start tags of the open elements begin, 0 for the reached one. The loop ends
    // when the end tag of that one takes it out.
    inside_.assign(1, 0);
    std::size_t place = tagSize_;
    while (!inside_.empty()) {
        place = findMarkup(place);
        if (place == window_.size()) fail(pugi::status_end_element_mismatch, place);
        const char kind = window_.data()[place + 1];
        if (kind == '/') {
            const auto passEnd = [&](const char* at) { return passEndTag(at, window_.data() + inside_.back() + 1); };
            place += pass(place, passEnd).size;
            inside_.pop_back();
        } else if (kind == '!' || kind == '?') {
            place += pass(place, [](const char* at) { return passOther(at, true); }).size;
        } else {
            const Passed tag = pass(place, passStartTag);
            // With the root open and its child reached, an element inside the child counts 1 + 1 +
            // 1 = 3.
            requireDepth(open_.size() + inside_.size() + 1);
            if (!tag.isEmptyElement) inside_.push_back(place);
            place += tag.size;
        }
    }
    size_ = place;
}

/// The next "<" from a place on, with what follows it; else the end of the text.
std::size_t XmlWalk::findMarkup(std::size_t place) {
    for (;;) {
        const char* const data = window_.data();
        const void* const found = std::memchr(data + place, '<', window_.size() - place);
        place = found ? static_cast<const char*>(found) - data : window_.size();
        if (place + 1 < window_.size() || !window_.readMore()) return place;
    }
}

template <class Pass>
XmlWalk::Passed XmlWalk::pass(std::size_t place, Pass pass) {
    for (;;) {
        const char* const at = window_.data() + place;
        const PassedMarkup passed = pass(at);
        const std::size_t size = passed.end - at;
        if (passed.status == pugi::status_ok) return {size, passed.isEmptyElement};
        // A stop at a character is an error that more text can't mend. A stop at the zero may only
        // be the edge of the window, so the markup is tried again from its beginning.
        if (*passed.end || !window_.readMore()) fail(passed.status, place + size);
    }
}

void XmlWalk::requireDepth(std::size_t depth) const {
    if (depth > static_cast<std::size_t>(options_.maximumDepth))
        window_.fail("elements nested more than " + std::to_string(options_.maximumDepth) + " deep");
}

void XmlWalk::fail(pugi::xml_parse_status status, std::size_t place) const {
    pugi::xml_parse_result result;
    result.status = status;
    window_.fail(result.description(), place);
}

}  // namespace folioport
