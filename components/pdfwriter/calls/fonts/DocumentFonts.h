#pragma once

#include <filesystem>
#include <optional>
#include <vector>

#include "components/pdfwriter/calls/fonts/CPdfFont.h"
#include "components/pdfwriter/calls/fonts/DocumentEncoders.h"
#include "components/pdfwriter/calls/fonts/Type1FontDef.h"

namespace folioport::pdfwriter {

class TrueTypeFontDef;

/// The fonts that IPDFWriter has in a document, with their definitions and encoders. They live as long as it does, and
/// write themselves at each save. An empty name counts as none.
class DocumentFonts {
public:
    explicit DocumentFonts(CPdfXref& objects);
    DocumentFonts(const DocumentFonts&) = delete;

    DocumentEncoders& encoders() { return encoders_; }

    /// These three answer the name of the definition. It is known by its files and face: one that is loaded again
    /// answers as before, and another of the same name gets a name of its own. They throw fileOpen, or what the
    /// definition's class does for a damaged file, and add nothing then.
    std::string LoadT1FFromFile(const std::filesystem::path& afm, const std::optional<std::filesystem::path>& program,
                                Type1ProgramKind kind);
    std::string LoadTTFFromFile(const std::filesystem::path& file, bool embed);
    /// Throws fontExists for a face that is loaded already.
    std::string LoadTTCFromFile(const std::filesystem::path& file, int faceIndex, bool embed);

    CPdfFontDef* FindFontDef(std::string_view name) const { return definitions_.find(name); }
    /// Throws duplicateRegistration for a name that is taken.
    template <class Definition>
    Definition& AddFontDef(std::unique_ptr<Definition> definition) {
        return definitions_.add(std::move(definition));
    }

    CPdfFont* FindFont(std::string_view name, std::string_view encoderName, std::string_view toUnicodeName) const;
    /// The name is that of a definition, of a standard font, or else of an outside font, which needs an encoder's
    /// name. Throws invalidFontName, invalidEncoderName, invalidEncoderType, or unsupportedFontType for CID-keyed CFF
    /// outlines, which no simple font can show.
    CPdfFont& FindOrCreateFont(std::string_view name, std::string_view encoderName = {},
                               std::string_view toUnicodeName = {});
    /// All three belong to this document. Throws invalidFontDefinitionType unless the definition is a CidFontDef,
    /// invalidEncoderType unless the encoder is a CMapEncoder.
    CPdfFont& CreateType0(const CPdfFontDef& definition, const CPdfEncoder* encoder, const CPdfToUnicode* toUnicode);

private:
    CPdfFontDef* findLoaded(const std::string& source) const;
    CPdfFontDef& addLoaded(std::unique_ptr<CPdfFontDef> definition, const std::string& source);
    std::string loadTrueType(const std::filesystem::path& file, int faceIndex, bool embed, bool asCollection);
    std::unique_ptr<CPdfFont> makeSimpleFont(const CPdfFontDef& definition, const CPdfEncoder& encoder,
                                             const CPdfToUnicode* toUnicode);
    CPdfFont::Parts reserveFont(const CPdfEncoder* encoder, const CPdfToUnicode* toUnicode);
    CPdfFont& addFont(std::unique_ptr<CPdfFont> font);
    void write(FileWriter& file) const;

    CPdfXref& objects_;
    DocumentEncoders encoders_;
    Registry<CPdfFontDef> definitions_;
    std::unordered_map<std::string, CPdfFontDef*> definitionsBySource_;
    std::string subsetTag_;
    std::vector<std::unique_ptr<CPdfFont>> fonts_;
    std::unordered_map<std::string, CPdfFont*> fontsByNames_;
};

}  // namespace folioport::pdfwriter
