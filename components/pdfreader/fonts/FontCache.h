#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>

#include "components/pdfreader/fonts/GrFont.h"
#include "components/pdfreader/fonts/entries/CidMetrics.h"
#include "components/pdfreader/objects/ObjectCache.h"

namespace folioport::pdfreader {

class CMapTable;

/// The fonts of a document and what several of them may share, each made when it is first asked for. They live as long
/// as the cache. One thread uses it and its fonts at a time.
class FontCache {
public:
    /// The settings must outlive it.
    explicit FontCache(const EngineSettings& settings) : settings_(settings) {}
    FontCache(const FontCache&) = delete;
    FontCache& operator=(const FontCache&) = delete;

    /// Null for what is no dictionary, and for a new font when the cache is full. Throws as GrFont::createFromDict().
    /// The `neighbours` are the fonts of the same resources, and tell whether a Type 3 font is bold.
    const GrFont* find(const PdfObject& fontDictionary, const PdfObject& neighbours = PdfObject::null());
    /// For text without a font: Helvetica in WinAnsiEncoding.
    const GrFont& fallback();
    /// A font dictionary that is of no file, one object for each key: so its font is made once.
    const PdfObject& ownDictionary(const std::string& key, const std::function<PdfObject()>& make);
    /// Roughly what it holds.
    std::size_t bytes() const { return bytes_; }

    const EngineSettings& settings() const { return settings_; }
    /// These two answer null for what is no font program.
    const FontProgram* programIn(const PdfObject& stream);
    const FontProgram* programAt(const std::filesystem::path& file);
    std::shared_ptr<const ToUnicode> toUnicodeIn(const PdfObject& entry);
    /// As CMapTable::load().
    std::shared_ptr<const CMapTable> cmapIn(const PdfObject& encoding, std::string_view collection);
    CidMetrics::Lists& metricLists() { return metricLists_; }

private:
    bool isThickened(const GrFont& font, const PdfObject& neighbours);
    std::shared_ptr<const FontProgram> counted(std::shared_ptr<const FontProgram> program);

    const EngineSettings& settings_;
    ObjectCache<std::shared_ptr<const FontProgram>> embeddedPrograms_;
    std::map<std::filesystem::path, std::shared_ptr<const FontProgram>> locatedPrograms_;
    ObjectCache<std::shared_ptr<const ToUnicode>> toUnicodeMaps_;
    ObjectCache<std::shared_ptr<const CMapTable>> cmaps_;
    CidMetrics::Lists metricLists_;
    ObjectCache<std::shared_ptr<const GrFont>> fonts_;
    ObjectCache<std::shared_ptr<const std::set<std::string>>> embeddedFaces_;  // their names, by the fonts of resources
    std::shared_ptr<const GrFont> fallback_;
    std::map<std::string, PdfObject> ownDictionaries_;
    std::size_t bytes_ = 0;
};

}  // namespace folioport::pdfreader
