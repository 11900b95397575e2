#pragma once

#include <pugixml.hpp>

namespace folioport::html {

/// The `img` in the `noscript` beside `image`, which waits for a script to load the same picture; empty without one.
pugi::xml_node imageWithoutScript(pugi::xml_node image);

/// Whether a `noscript` holds a picture that stands nowhere else. All other text there is for browsers without scripts,
/// so whoever saved the page has not seen it.
bool holdsOwnPicture(pugi::xml_node noScript);

/// Whether a page has most of its text only there, for a script to write it elsewhere.
bool isMostlyInNoScript(pugi::xml_node body);

}  // namespace folioport::html
