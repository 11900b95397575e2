/*
 * Makes a smaller font from the chosen glyphs and tells which number each has in it. SubsetFont
 * gives HarfBuzz the glyphs and flags, and a face that fetches its tables through
 * tableForSubsetter. A plan joins the two, and running it yields the new face, whose bytes are
 * copied out. If planning or running fails, there is no value; if the input can't be created,
 * bad_alloc is thrown.
 */
#include <algorithm>
#include <new>

#include <hb-subset.h>

#include "components/shaping/CKwTextShaper.h"
#include "graphics/fonts/files/CFontFileTrueType.h"

namespace folioport {
namespace {

// Tags have four characters, so the spaces count. There is no cmap, so the subset is addressed by
// glyph numbers.
constexpr std::string_view tablesOfCidFonts[] = {"CFF ", "cvt ", "fpgm", "glyf", "head",
                                                 "hhea", "hmtx", "loca", "maxp", "prep"};

template <class Object>
auto ownedUntil(void (*destroy)(Object*), Object* object) {
    // A null object is fine: unique_ptr doesn't call destroy for it, and callers can test for it.
    return std::unique_ptr<Object, decltype(destroy)>(object, destroy);
}

/// HarfBuzz is shown no other tables, so it neither reads nor keeps them.
hb_blob_t* tableForSubsetter(hb_face_t*, hb_tag_t number, void* file) {
    char letters[4];
    hb_tag_to_string(number, letters);
    // hb_tag_to_string writes no terminating null, hence the explicit length.
    const std::string_view tag(letters, sizeof letters);
    if (std::ranges::count(tablesOfCidFonts, tag) == 0) return nullptr;
    const std::string_view bytes = static_cast<const graphics::CFontFileTrueType*>(file)->tableBytes(tag);
    return hb_blob_create(bytes.data(), bytes.size(), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
}

}  // namespace

std::optional<IKwTextShaper::FontSubset> CKwTextShaper::SubsetFont(const graphics::CFontFileTrueType& file,
                                                                   std::span<const std::uint16_t> glyphs,
                                                                   bool keepsHints, bool showsGlyph0) const {
    const auto input = ownedUntil(hb_subset_input_destroy, hb_subset_input_create_or_fail());
    if (!input) throw std::bad_alloc();
    for (const std::uint16_t glyph : glyphs) hb_set_add(hb_subset_input_glyph_set(input.get()), glyph);
    // HarfBuzz keeps glyph 0 in any case, but without its outline unless the flag asks for it.
    hb_subset_input_set_flags(input.get(), (keepsHints ? 0 : HB_SUBSET_FLAGS_NO_HINTING) |
                                               (showsGlyph0 ? HB_SUBSET_FLAGS_NOTDEF_OUTLINE : 0) |
                                               HB_SUBSET_FLAGS_DESUBROUTINIZE);

    // The callback's data has to be a plain void pointer; tableForSubsetter makes it const again
    // and only reads.
    void* const tables = const_cast<graphics::CFontFileTrueType*>(&file);
    const auto source = ownedUntil(hb_face_destroy, hb_face_create_for_tables(tableForSubsetter, tables, nullptr));
    const auto plan = ownedUntil(hb_subset_plan_destroy, hb_subset_plan_create_or_fail(source.get(), input.get()));
    if (!plan) return std::nullopt;
    const auto result = ownedUntil(hb_face_destroy, hb_subset_plan_execute_or_fail(plan.get()));
    if (!result) return std::nullopt;

    const auto blob = ownedUntil(hb_blob_destroy, hb_face_reference_blob(result.get()));
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(blob.get(), &size);
    FontSubset subset{std::string(bytes, size), {}};
    // The map belongs to the plan, so it isn't released here and must be read while the plan
    // lives.
    const hb_map_t* numbers = hb_subset_plan_old_to_new_glyph_mapping(plan.get());
    // The numbers follow the order of glyphs. If neither is composed of others, 5 and 9 become 1
    // and 2, behind glyph 0.
    for (const std::uint16_t glyph : glyphs) subset.glyphs.push_back(hb_map_get(numbers, glyph));
    return subset;
}

}  // namespace folioport
