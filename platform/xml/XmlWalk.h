#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/xml/UsualPrefixes.h"
#include "platform/xml/XmlDocument.h"
#include "platform/xml/XmlWindow.h"

namespace folioport {

/// Goes through a long XML document and keeps only the element that it has reached, which is then opened, taken as a
/// small tree, or passed over:
///
///     XmlWalk walk = XmlWalk::load(file);
///     for (walk.next(), walk.open(); walk.next();) read(walk.take());
///
/// What XmlDocument refuses is refused here too, with the same failure, but only when the walk comes to it.
class XmlWalk {
public:
    static XmlWalk load(const std::filesystem::path& file, const XmlOptions& options = {});
    /// Gives the memory of the text back on the way.
    static XmlWalk parse(std::string text, const XmlOptions& options = {});
    XmlWalk(XmlWindow window, const XmlOptions& options) : window_(std::move(window)), options_(options) {}

    /// Goes on to the next child of the innermost open element, first to the root. False behind the last one: that
    /// element is closed then, and the walk goes on behind it. Text between the children is passed over.
    bool next();
    /// The children of the reached element come next.
    void open();

    /// Of the reached element, until the walk goes on.
    std::string_view name();
    /// The element with its attributes but without content.
    pugi::xml_node tag();
    /// The element as it was written.
    std::string_view markup();
    /// The whole element. It stays until the next one is taken.
    pugi::xml_node take();

    /// How much of the text lies behind, from 0 to 1.
    double progress() const { return window_.progress(); }

private:
    struct Passed;

    bool isReached() const { return tagSize_ > 0; }
    bool close();
    std::string_view writtenName() const { return {window_.data() + 1, nameSize_}; }
    std::size_t passContent(bool isKept);
    std::size_t findMarkup(std::size_t place);
    template <class Pass>
    Passed pass(std::size_t place, Pass pass);
    void parse(std::string_view markup, std::string& text, pugi::xml_document& document);

    int depth() const { return static_cast<int>(open_.size()); }
    bool keepsPrefixes(std::string_view markup) const { return !options_.usualPrefixes || prefixes_.holdIn(markup); }
    void requireDepth(std::size_t depth) const;
    [[noreturn]] void fail(pugi::xml_parse_status status, std::size_t place) const;

    XmlWindow window_;  // begins with the reached element
    XmlOptions options_;
    UsualPrefixes prefixes_;
    std::vector<std::string> open_;  // the names of the open elements
    bool isOpenedEmpty_ = false;     // the last one of them has no content and no end tag
    bool hasRoot_ = false;

    std::size_t tagSize_ = 0;  // of the reached element; 0 for none
    std::size_t nameSize_ = 0;
    std::size_t size_ = 0;  // 0 while its end is unknown
    bool isEmpty_ = false;
    std::string names_;  // on the way to its end: of the elements that are open there, and where each begins
    std::vector<std::size_t> inside_;

    bool hasTag_ = false;
    std::string tagText_;  // its nodes point into it, as do those of the taken element
    pugi::xml_document tag_;
    std::string takenText_;
    pugi::xml_document taken_;
};

}  // namespace folioport
