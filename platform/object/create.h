#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "platform/object/Ref.h"

namespace folioport {

/// Makes an object by class name. The component libraries lie in "components" beside the program's own library folder;
/// each has a list "NAME.classes" of what it makes. Empty when no library has the class or the library can't be loaded.
Ref<IUnknown> createObject(std::string_view className);

template <class T>
Ref<T> create(std::string_view className) {
    return createObject(className).template as<T>();
}

/// Whether a library lists the class; it isn't loaded.
bool isInstalled(std::string_view className);

/// What to tell the user after create() gave nothing: the loader's own words when the class has a library that can't be
/// loaded, else `whenMissing`.
std::string whyNotCreated(std::string_view className, std::string whenMissing);

/// Adds a folder of component libraries that is searched before all others (for tests).
void addComponentFolder(const std::filesystem::path& folder);

}  // namespace folioport
