/*
 * Cuts a face down to the glyphs that are asked for, and falls back to the whole face when that
 * fails. HarfBuzz fetches tables from the face's own file through a callback, a plan chooses and
 * renumbers the glyphs, and the result becomes a font file of its own. That file is parsed again
 * before it is accepted, and one with CFF outlines is reduced to the bare table. The list of
 * glyphs keeps its order on the way, so each place in the answer belongs to the same place in the
 * request.
 */
#include "components/pdfwriter/fonts/runs/subsetFace.h"

#include <algorithm>

#include <hb-subset.h>

#include "components/pdfwriter/fonts/definitions/TrueTypeFontDef.h"

namespace folioport::pdfwriter {
namespace {

constexpr std::string_view tablesOfCidFonts[] = {"CFF ", "cvt ", "fpgm", "glyf", "head",
                                                 "hhea", "hmtx", "loca", "maxp", "prep"};

template <class Object>
auto ownedUntil(void (*destroy)(Object*), Object* object) {
    return std::unique_ptr<Object, decltype(destroy)>(object, destroy);
}

/// HarfBuzz is shown no other tables, so it neither reads nor keeps them.
hb_blob_t* tableForSubsetter(hb_face_t*, hb_tag_t number, void* file) {
    char letters[4];
    hb_tag_to_string(number, letters);
    // HarfBuzz writes the four letters without a closing zero, so the length has to be given.
    const std::string_view tag(letters, sizeof letters);
    if (std::ranges::count(tablesOfCidFonts, tag) == 0) return nullptr;
    const std::string_view bytes = static_cast<const graphics::CFontFileTrueType*>(file)->tableBytes(tag);
    // The blob borrows the bytes and has no callback to free them, so the file must outlive the
    // HarfBuzz face that is made from it.
    return hb_blob_create(bytes.data(), bytes.size(), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
}

auto subsetInput(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs) {
    auto input = ownedUntil(hb_subset_input_destroy, hb_subset_input_create_or_fail());
    if (!input) throw std::bad_alloc();
    for (const std::uint16_t glyph : glyphs) hb_set_add(hb_subset_input_glyph_set(input.get()), glyph);

    // TrueType's hints weigh more than its outlines, and viewers do without them.
    const bool keepsHints = face.file().isOpenTypeCff() || face.face().needsHints();
    // The first entry is skipped because it only stands for code 0: {0, 5, 9} leaves glyph 0
    // empty, {0, 5, 0} keeps its outline. The list therefore needs at least one entry.
    const bool showsGlyph0 = std::ranges::count(glyphs.subspan(1), 0) > 0;
    hb_subset_input_set_flags(input.get(), (keepsHints ? 0 : HB_SUBSET_FLAGS_NO_HINTING) |
                                               (showsGlyph0 ? HB_SUBSET_FLAGS_NOTDEF_OUTLINE : 0));
    return input;
}

/// A whole font file, and the new numbers of the glyphs.
std::optional<FaceSubset> runSubsetter(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs) {
    // HarfBuzz passes user data as a plain void pointer; the callback makes it const again and
    // only reads.
    void* file = const_cast<graphics::CFontFileTrueType*>(&face.file());
    const auto source = ownedUntil(hb_face_destroy, hb_face_create_for_tables(tableForSubsetter, file, nullptr));
    const auto plan = ownedUntil(hb_subset_plan_destroy,
                                 hb_subset_plan_create_or_fail(source.get(), subsetInput(face, glyphs).get()));
    if (!plan) return std::nullopt;
    const auto result = ownedUntil(hb_face_destroy, hb_subset_plan_execute_or_fail(plan.get()));
    if (!result) return std::nullopt;

    const auto blob = ownedUntil(hb_blob_destroy, hb_face_reference_blob(result.get()));
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(blob.get(), &size);
    // The bytes belong to the blob, so they are copied before it goes out of scope.
    FaceSubset subset{std::string(std::string_view(bytes, size))};
    const hb_map_t* numbers = hb_subset_plan_old_to_new_glyph_mapping(plan.get());
    // Glyphs are renumbered without gaps: {0, 36, 68} becomes {0, 1, 2} unless a composite glyph
    // brings in parts of its own.
    for (const std::uint16_t glyph : glyphs) subset.glyphs.push_back(hb_map_get(numbers, glyph));
    return subset;
}

/// Leaves of a file with CFF outlines only their table, and names the glyphs by CID. False when the file isn't sound.
bool prepareForEmbedding(FaceSubset& subset) {
    const auto file = graphics::CFontFileTrueType::fromBuffer(subset.program);
    const auto inspector = FaceInspector::open(subset.program);
    if (!file || !inspector) return false;
    if (!file->isOpenTypeCff()) return true;
    // This takes the numbers within the subset, not those of the original face, so it must follow
    // the renumbering.
    for (std::uint16_t& glyph : subset.glyphs) glyph = inspector->cidOf(glyph);
    subset.program = std::string(file->tableBytes("CFF "));
    return true;
}

FaceSubset wholeFace(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs) {
    const graphics::CFontFileTrueType& file = face.file();
    FaceSubset whole{file.isOpenTypeCff() ? std::string(file.tableBytes("CFF ")) : file.writeSubset(), {}, true};
    for (const std::uint16_t glyph : glyphs) whole.glyphs.push_back(face.face().cidOf(glyph));
    return whole;
}

}  // namespace

FaceSubset subsetFace(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs) {
    std::optional<FaceSubset> subset = runSubsetter(face, glyphs);
    // A failed preparation may leave the subset half changed, but it is then discarded, and the
    // whole face starts again from the original glyphs.
    return subset && prepareForEmbedding(*subset) ? std::move(*subset) : wholeFace(face, glyphs);
}

}  // namespace folioport::pdfwriter
