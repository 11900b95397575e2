#pragma once

#include "components/common/formats/Options.h"
#include "interfaces/IKwBookFonts.h"

namespace folioport::epub {

/// What the options of a save say about the book.
struct EpubOptions {
    explicit EpubOptions(const common::Options& options);

    bool fromPages = false;
    bool chapterForEachPage = true;
    bool savesCover = true;
    bool embedsFonts = false;
    FontEncryption fontEncryption = FontEncryption::none;
};

}  // namespace folioport::epub
