/*
 * Loads font definitions, combines them with encoders into fonts, and has those fonts written at
 * each save. Loading files a definition by its name and by a source key, so a file that comes
 * again is recognized before it is read. A simple font is looked up by the names of its
 * definition, encoder and ToUnicode object and is made only when that fails, while CreateType0()
 * adds a font without looking.
 */
#include "components/pdfwriter/calls/fonts/DocumentFonts.h"

#include "components/pdfwriter/calls/fonts/SingleByteEncoder.h"
#include "components/pdfwriter/calls/fonts/TrueTypeFont.h"
#include "components/pdfwriter/calls/fonts/Type0Font.h"
#include "components/pdfwriter/calls/fonts/Type1Font.h"
#include "components/pdfwriter/file/readSourceFile.h"
#include "components/pdfwriter/fonts/subsetTag.h"

namespace folioport::pdfwriter {
namespace {

// The null behind each piece keeps the borders apart: "ab", "c" and "a", "bc" would otherwise give
// the same key.
std::string joinedKey(std::initializer_list<std::string_view> pieces) {
    std::string key;
    for (const std::string_view piece : pieces) key.append(piece).push_back('\0');
    return key;
}

std::string canonicalFontPath(const std::filesystem::path& file) {
    // A path that can't be resolved is kept as it was given, so a missing file is reported by the
    // reading that follows and not here.
    std::error_code error;
    const std::filesystem::path canonical = std::filesystem::canonical(file, error);
    return error ? file : canonical;
}

std::string_view defaultEncoderName(const CPdfFontDef& definition) {
    if (dynamic_cast<const TrueTypeFontDef*>(&definition)) return SingleByteEncoder::fontSpecific;
    const auto* type1 = dynamic_cast<const Type1FontDef*>(&definition);
    // A definition that is neither TrueType nor Type 1, such as that of an outside font, has no
    // default, so its caller must name an encoder.
    require(type1, CPdfError::invalidEncoderName);
    return type1->isFontSpecific() ? SingleByteEncoder::fontSpecific : SingleByteEncoder::winAnsi;
}

std::unique_ptr<CPdfFontDef> standardOrOutsideDefinition(std::string_view name) {
    if (auto standard = Type1FontDef::CreateStandard(name)) return standard;
    return std::make_unique<CPdfFontDef>(std::string(name));
}

}  // namespace

DocumentFonts::DocumentFonts(CPdfXref& objects) : objects_(objects) {
    // The callback keeps `this`, so the object has to stay at its address for as long as the
    // document may be saved.
    objects.atSave([this](FileWriter& file) { write(file); });
}

std::string DocumentFonts::LoadT1FFromFile(const std::filesystem::path& afm,
                                           const std::optional<std::filesystem::path>& program, Type1ProgramKind kind) {
    const std::string source = joinedKey({canonicalFontPath(afm), program ? canonicalFontPath(*program) : ""});
    if (const CPdfFontDef* known = findLoaded(source)) return known->name();
    // Both files are read and parsed before anything is registered, so a failure leaves the
    // document's definitions as they were.
    const std::string metrics = readSourceFile(afm);
    auto definition =
        Type1FontDef::LoadType1(metrics, program ? std::optional(readSourceFile(*program)) : std::nullopt, kind);
    if (program && kind == Type1ProgramKind::openType) objects_.requireVersion(Version::pdf16);
    return addLoaded(std::move(definition), source).name();
}

std::string DocumentFonts::LoadTTFFromFile(const std::filesystem::path& file, bool embed) {
    return loadTrueType(file, 0, embed, false);
}

std::string DocumentFonts::LoadTTCFromFile(const std::filesystem::path& file, int faceIndex, bool embed) {
    return loadTrueType(file, faceIndex, embed, true);
}

std::string DocumentFonts::loadTrueType(const std::filesystem::path& file, int faceIndex, bool embed,
                                        bool asCollection) {
    // A plain TrueType file counts as face 0, so LoadTTCFromFile() also refuses face 0 of a file
    // that LoadTTFFromFile() has loaded.
    const std::string source = canonicalFontPath(file) + '\0' + std::to_string(faceIndex);
    CPdfFontDef* definition = findLoaded(source);
    require(!definition || !asCollection, CPdfError::fontExists);
    if (!definition) {
        const auto bytes = std::make_shared<const std::string>(readSourceFile(file));
        const auto face = std::make_shared<const FontFile>(FontFile{*bytes, bytes, faceIndex});
        definition = &addLoaded(TrueTypeFontDef::load(face, file.stem()), source);
    }
    // The cast relies on the keys: those made here end in a digit, those of Type 1 fonts in a
    // null, so a definition found by such a key came from this method.
    auto& trueType = static_cast<TrueTypeFontDef&>(*definition);
    // A definition that was first loaded without embedding gets its tag when a later call asks for
    // it; one that is embedded already keeps the tag it has.
    if (embed && !trueType.isEmbedded()) {
        trueType.ApplySubsetTag(subsetTag_ = nextSubsetTag(subsetTag_, asCollection));
        if (trueType.file().isOpenTypeCff()) objects_.requireVersion(Version::pdf16);
    }
    return trueType.name();
}

CPdfFontDef* DocumentFonts::findLoaded(const std::string& source) const {
    const auto entry = definitionsBySource_.find(source);
    return entry == definitionsBySource_.end() ? nullptr : entry->second;
}

CPdfFontDef& DocumentFonts::addLoaded(std::unique_ptr<CPdfFontDef> definition, const std::string& source) {
    // The new name must be set before the definition is added, since the registry refuses a taken
    // name and uses the name's own characters as its key. When "Sans" is taken, the next ones
    // become "Sans-2" and "Sans-3".
    if (FindFontDef(definition->name())) definition->rename(definitions_.freeName(definition->name() + "-", 2));
    return *(definitionsBySource_[source] = &AddFontDef(std::move(definition)));
}

CPdfFont* DocumentFonts::FindFont(std::string_view name, std::string_view encoderName,
                                  std::string_view toUnicodeName) const {
    const auto entry = fontsByNames_.find(joinedKey({name, encoderName, toUnicodeName}));
    return entry == fontsByNames_.end() ? nullptr : entry->second;
}

CPdfFont& DocumentFonts::FindOrCreateFont(std::string_view name, std::string_view encoderName,
                                          std::string_view toUnicodeName) {
    // A new definition stays local until the font is made, so a refused encoder doesn't leave it
    // behind in the registry.
    std::unique_ptr<CPdfFontDef> newDefinition = FindFontDef(name) ? nullptr : standardOrOutsideDefinition(name);
    const CPdfFontDef& definition = newDefinition ? *newDefinition : *FindFontDef(name);
    const CPdfToUnicode* toUnicode = encoders_.FindToUnicode(toUnicodeName);
    // An unknown ToUnicode name counts as none, and the key must say so too, because addFont()
    // files such a font under an empty name.
    if (!toUnicode) toUnicodeName = {};
    // This lookup must come before the default is chosen: a Type0 font without an encoder is filed
    // under an empty encoder name, and defaultEncoderName() throws for definitions without a
    // default.
    if (CPdfFont* known = FindFont(name, encoderName, toUnicodeName)) return *known;
    if (encoderName.empty()) encoderName = defaultEncoderName(definition);
    if (CPdfFont* known = FindFont(name, encoderName, toUnicodeName)) return *known;

    auto font = makeSimpleFont(definition, encoders_.FindOrCreateEncoder(encoderName), toUnicode);
    // Moving the pointer leaves the definition at its address, so the reference that the font
    // holds stays valid.
    if (newDefinition) AddFontDef(std::move(newDefinition));
    return addFont(std::move(font));
}

std::unique_ptr<CPdfFont> DocumentFonts::makeSimpleFont(const CPdfFontDef& definition, const CPdfEncoder& encoder,
                                                        const CPdfToUnicode* toUnicode) {
    require(!dynamic_cast<const CidFontDef*>(&definition), CPdfError::invalidEncoderType);
    const auto* type1 = dynamic_cast<const Type1FontDef*>(&definition);
    const auto* trueType = dynamic_cast<const TrueTypeFontDef*>(&definition);
    // A definition of neither class is an outside font; it accepts a CMap encoder, which the two
    // kinds below refuse.
    if (!type1 && !trueType) return std::make_unique<SimpleFont>(definition, reserveFont(&encoder, toUnicode));

    require(encoder.GetType() != EncoderType::cmap, CPdfError::invalidEncoderType);
    // reserveFont() is called only behind the checks, so a refused font takes no object number.
    if (type1) return std::make_unique<Type1Font>(*type1, reserveFont(&encoder, toUnicode));
    require(!trueType->file().isOpenTypeCff() || trueType->face().hasGlyphNames(), CPdfError::unsupportedFontType);
    return std::make_unique<TrueTypeFont>(*trueType, reserveFont(&encoder, toUnicode));
}

CPdfFont& DocumentFonts::CreateType0(const CPdfFontDef& definition, const CPdfEncoder* encoder,
                                     const CPdfToUnicode* toUnicode) {
    require(!encoder || encoder->GetType() == EncoderType::cmap, CPdfError::invalidEncoderType);
    const auto* descendant = dynamic_cast<const CidFontDef*>(&definition);
    require(descendant, CPdfError::invalidFontDefinitionType);
    if (descendant->hasOpenTypeProgram()) objects_.requireVersion(Version::pdf16);
    return addFont(std::make_unique<Type0Font>(*descendant, reserveFont(encoder, toUnicode)));
}

CPdfFont::Parts DocumentFonts::reserveFont(const CPdfEncoder* encoder, const CPdfToUnicode* toUnicode) {
    return {objects_.reserve(), encoder, toUnicode, objects_.compressionOf(StreamKind::font)};
}

CPdfFont& DocumentFonts::addFont(std::unique_ptr<CPdfFont> font) {
    CPdfFont& added = *fonts_.emplace_back(std::move(font));
    // emplace() doesn't replace an entry: if a second font has the same three names, both are
    // written, but FindFont() goes on answering the first.
    fontsByNames_.emplace(joinedKey({added.BaseFontName(), added.EncoderName(), added.ToUnicodeName()}), &added);
    return added;
}

void DocumentFonts::write(FileWriter& file) const {
    // The map lives for one save only, so each save writes the descriptors anew and shares them
    // among its own fonts.
    CPdfFont::SharedDescriptors descriptors;
    for (const auto& font : fonts_) font->write(file, descriptors);
}

}  // namespace folioport::pdfwriter
