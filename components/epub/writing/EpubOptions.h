#pragma once

#include <string>

#include "interfaces/IKwBookFonts.h"

namespace folioport::epub {

/// What the options of a save say about the book. Text that isn't XML changes nothing.
struct EpubOptions {
    explicit EpubOptions(const std::string& xml);

    bool fromPages = false;
    bool chapterForEachPage = true;
    bool savesCover = true;
    bool embedsFonts = false;
    FontEncryption fontEncryption = FontEncryption::none;
};

}  // namespace folioport::epub
