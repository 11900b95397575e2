#pragma once

#include <string>
#include <string_view>

#include "components/epub/writing/PackageContents.h"
#include "components/epub/writing/RenderCoverPicture.h"
#include "interfaces/IKwBookFonts.h"
#include "interfaces/IOfficeHtmlFile.h"

// The names and the texts of the files that make a book of its chapters.

namespace folioport::epub {

inline constexpr char contentFolderName[] = "OPS";
inline constexpr char packageName[] = "content.opf";
inline constexpr char tocName[] = "toc.ncx";
inline constexpr char titlePageName[] = "titlepage.xhtml";
inline constexpr char coverName[] = "cover.jpeg";
inline constexpr char chapterMediaType[] = "application/xhtml+xml";

std::string containerXml();
std::string titlePageXhtml(const Cover& cover);
std::string tocNcx(std::string_view identifier, const BookDetails& details, const PackageContents& contents);
std::string contentOpf(std::string_view identifier, const BookDetails& details, const PackageContents& contents,
                       bool hasCover);
std::string encryptionXml(FontEncryption encryption, const PackageContents& contents);

}  // namespace folioport::epub
