#pragma once

#include <initializer_list>
#include <pugixml.hpp>
#include <string>

#include "components/pdfwriter/file/CPdfObject.h"

// The elements of a font's descriptor file as PDF values. All throw Failure for one that no PDF can hold.

namespace folioport::pdfwriter {

/// What isn't a number is 0.
CPdfObject describedNumber(pugi::xml_attribute attribute);
/// With each "#xx" as its byte.
std::string describedBytes(pugi::xml_attribute attribute);
/// The bytes of an element that holds base64.
std::string describedData(pugi::xml_node element);
/// "value0", "value1" and so on.
CPdfArray describedNumbers(pugi::xml_node element, int count);
/// The "Int" children of "W" or "W2", and those of its "Array" children.
CPdfArray describedMetrics(pugi::xml_node element);

/// These two add an entry for each of the keys that is a child of `parent`, from that child's first attribute. An
/// empty name is left out.
void addDescribedNames(CPdfDict& dictionary, pugi::xml_node parent, std::initializer_list<const char*> keys);
void addDescribedNumbers(CPdfDict& dictionary, pugi::xml_node parent, std::initializer_list<const char*> keys);

}  // namespace folioport::pdfwriter
