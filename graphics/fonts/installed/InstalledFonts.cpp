#include "graphics/fonts/installed/InstalledFonts.h"

#include <algorithm>

#include <fontconfig/fontconfig.h>

#include "graphics/fonts/installed/standIns.h"

namespace folioport::graphics {
namespace {

enum StyleSlot { regularSlot, boldSlot, italicSlot, boldItalicSlot };

int slotOf(FaceStyle style) { return style.bold * boldSlot + style.italic * italicSlot; }

constexpr StyleSlot slotsToTry[4][4] = {{regularSlot, boldSlot, italicSlot, boldItalicSlot},
                                        {boldSlot, regularSlot, italicSlot, boldItalicSlot},
                                        {italicSlot, regularSlot, boldSlot, boldItalicSlot},
                                        {boldItalicSlot, boldSlot, italicSlot, regularSlot}};

/// As FcInitLoadConfigAndFonts(), which also parses the many templates of settings that nobody has switched on.
FcConfig* loadFonts() {
    FcConfig* const config = FcConfigCreate();
    constexpr const FcChar8* usualFile = nullptr;
    constexpr FcBool mustExist = FcTrue;
    if (config && FcConfigParseAndLoad(config, usualFile, mustExist) && FcConfigBuildFonts(config)) return config;
    if (config) FcConfigDestroy(config);
    return FcInitLoadConfigAndFonts();  // it knows what to do without settings
}

}  // namespace

void InstalledFamily::offer(const InstalledFace& face) {
    const InstalledFace*& best = faces_[slotOf(face.style())];
    if (!best || face.isBetterThan(*best)) best = &face;
}

const InstalledFace& InstalledFamily::faceFor(FaceStyle style) const {
    return *faces_[*std::ranges::find_if(slotsToTry[slotOf(style)], [&](StyleSlot slot) { return faces_[slot]; })];
}

const InstalledFonts& InstalledFonts::all() {
    static const InstalledFonts& fonts = *new InstalledFonts;  // outlives every thread
    return fonts;
}

InstalledFonts::InstalledFonts() {
    const std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)> config(loadFonts(), FcConfigDestroy);
    if (const FcFontSet* set = config ? FcConfigGetFonts(config.get(), FcSetSystem) : nullptr) {
        for (const FcPattern* pattern : std::span(set->fonts, set->nfont)) {
            if (InstalledFace::counts(pattern)) add(pattern);
        }
    }
    orders_ = {makeOrder(FontKind::sans), makeOrder(FontKind::serif), makeOrder(FontKind::mono)};
}

// A face may belong to several families: "DejaVu Sans" and "DejaVu Sans Condensed", or a name in two languages.
void InstalledFonts::add(const FcPattern* pattern) {
    const InstalledFace& face = faces_.emplace_back(pattern);
    FcChar8* text = nullptr;
    for (int i = 0; FcPatternGetString(pattern, FC_FAMILY, i, &text) == FcResultMatch; ++i) {
        const std::string_view name = reinterpret_cast<const char*>(text);
        families_.try_emplace(familyKey(name), name).first->second.offer(face);
    }
}

std::vector<const InstalledFamily*> InstalledFonts::makeOrder(FontKind kind) const {
    std::vector<const InstalledFamily*> order;
    const auto append = [&](const InstalledFamily* family) {
        if (family) order.push_back(family);
    };
    const auto standIns = standInKeys(kind);
    const auto standIn = std::ranges::find_if(standIns, [&](std::string_view key) { return find(key); });
    if (standIn != standIns.end()) append(find(*standIn));
    for (const std::string_view key : fallbackKeys()) append(find(key));
    for (const auto& [key, family] : families_) append(&family);
    return order;
}

const InstalledFamily* InstalledFonts::find(std::string_view key) const {
    const auto found = families_.find(key);
    return found == families_.end() ? nullptr : &found->second;
}

}  // namespace folioport::graphics
