#pragma once

#include <functional>
#include <memory>
#include <pugixml.hpp>
#include <string_view>

namespace folioport::html {

/// The tree of UTF-8 text that means to be XML, with the named entities of HTML. Text that is not well-formed is read
/// as HTML, but `<x/>` stays an empty element.
std::shared_ptr<pugi::xml_document> parseXhtml(std::string_view text, const std::function<void()>& checkpoint);

}  // namespace folioport::html
