#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "graphics/drawing/Path.h"
#include "graphics/fonts/faces/NumberMemo.h"
#include "graphics/fonts/findFont.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace folioport::graphics {

class Shaper;

struct FaceStyle {
    bool bold = false;
    bool italic = false;
};

/// A font file as FreeType reads it; it lives as long as the file. Any thread may use it: glyphs and advances that were
/// asked for once take no lock. A face that isn't usable has no glyphs.
class Face : public FontFile::Opened {
public:
    static const Face& of(const FontFile& file) {
        return static_cast<const Face&>(file.opened.get([&] { return std::make_unique<Face>(file); }));
    }

    explicit Face(const FontFile& file);
    ~Face() override;

    bool isUsable() const { return face_ != nullptr; }
    /// No other face of this process ever has the same, unlike its address.
    std::uint64_t serialNumber() const { return serialNumber_; }
    const std::string& family() const { return family_; }
    FaceStyle style() const { return style_; }
    const FontMetrics& metrics() const { return metrics_; }
    double unitsPerEm() const { return unitsPerEm_; }
    /// It knows no Unicode: its glyphs go by bytes, or by U+F000 plus the byte.
    bool isSymbolic() const { return isSymbolic_; }

    /// These two answer 0 for what the face lacks.
    std::uint32_t glyphOf(char32_t character) const {
        return glyphs_.get(character, [&] { return readGlyphOf(character); });
    }
    std::uint32_t glyphNamed(std::string_view name) const;
    /// The lowest character that has this glyph; 0 when there is none, or the face knows no Unicode.
    char32_t characterOf(std::uint32_t glyph) const;

    /// In the face's units.
    std::uint32_t advance(std::uint32_t glyph) const {
        return advances_.get(glyph, [&] { return readAdvance(glyph); });
    }
    /// As glyphOutline() tells; nothing for a glyph that FreeType refuses.
    std::optional<Path> outline(std::uint32_t glyph) const;

    /// What else FreeType knows of a usable face. Other threads wait meanwhile.
    template <class Question>
    auto ask(Question&& question) const {
        const std::lock_guard lock(mutex_);
        return question(face_);
    }

    /// Null for a face that has nothing but its glyphs and advances to go by.
    const Shaper* shaper() const { return shaper_.get(); }

private:
    void chooseCharacterMap();
    std::uint32_t readGlyphOf(char32_t character) const;
    std::vector<char32_t> readCharacters() const;
    std::uint32_t readAdvance(std::uint32_t glyph) const;

    mutable std::mutex mutex_;  // for these two
    std::unique_ptr<FT_LibraryRec_, int (*)(FT_LibraryRec_*)> library_;
    FT_FaceRec_* face_ = nullptr;  // ends with its library

    std::uint64_t serialNumber_;
    std::string family_;
    FaceStyle style_;
    FontMetrics metrics_;
    double unitsPerEm_ = 1;
    bool isSymbolic_ = false;
    NumberMemo glyphs_;
    NumberMemo advances_;
    Lazy<std::vector<char32_t>> characters_;  // by glyph
    std::unique_ptr<const Shaper> shaper_;
};

}  // namespace folioport::graphics
