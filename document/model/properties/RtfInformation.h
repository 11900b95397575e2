#pragma once

#include <string>

#include "document/model/Number.h"

namespace folioport::document {

struct RtfTime {
    Number Year;
    Number Month;
    Number Day;
    Number Hour;
    Number Minute;
    Number Second;

    bool isSet() const { return *this != RtfTime(); }
    bool operator==(const RtfTime&) const = default;
};

/// What the document says about itself.
struct RtfInformation {
    std::string Title;
    std::string Subject;
    std::string Author;
    std::string Manager;
    std::string Company;
    std::string Operator;
    std::string Category;
    std::string Keywords;
    std::string Comment;
    std::string DocumentComment;
    std::string HyperlinkBase;
    std::string Language;           // of the whole document: a tag, as "de-AT"
    std::string EastAsianLanguage;  // of its East Asian text
    std::string ComplexLanguage;    // of its text in Arabic, Hebrew, Thai and the scripts of India

    RtfTime CreationTime;
    RtfTime RevisionTime;
    RtfTime PrintTime;
    RtfTime BackupTime;

    Number Version;
    Number InternalVersion;
    Number EditingMinutes;
    Number Pages;
    Number Words;
    Number Characters;
    Number CharactersWithSpaces;
    Number DocumentId;

    bool operator==(const RtfInformation&) const = default;
};

}  // namespace folioport::document
