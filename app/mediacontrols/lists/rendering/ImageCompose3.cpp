/*
 * Answers questions about the effects from the static table behind effectCategories(). Two
 * lookups, one for a category and one for an effect, check the ranges and give null outside them,
 * which the queries turn into an empty text or 0.
 */
#include "app/mediacontrols/lists/rendering/ImageCompose3.h"

#include "app/mediacontrols/lists/rendering/effects.h"

namespace folioport::mediacontrols {
namespace {

const EffectCategory* categoryAt(int index) {
    const auto all = effectCategories();
    return index >= 0 && index < std::ssize(all) ? &all[static_cast<std::size_t>(index)] : nullptr;
}

const Effect* effectAt(int category, int index) {
    if (index < 0) return nullptr;
    // With −1 the index runs on through the categories: index 3 passes the two fades, becomes 1
    // and finds "From the top".
    for (int at = category == -1 ? 0 : category; const EffectCategory* own = categoryAt(at); ++at) {
        if (index < std::ssize(own->effects)) return &own->effects[static_cast<std::size_t>(index)];
        if (category != -1) break;
        index -= static_cast<int>(own->effects.size());
    }
    return nullptr;
}

}  // namespace

int ImageCompose3::GetCategoriesCount() const { return static_cast<int>(effectCategories().size()); }

QString ImageCompose3::GetCategoryName(int category) const {
    const EffectCategory* own = categoryAt(category);
    return own ? own->name : QString();
}

int ImageCompose3::GetEffectsCount(int category) const {
    int count = 0;
    while (effectAt(category, count)) ++count;
    return count;
}

QString ImageCompose3::GetEffectName(int category, int effect) const {
    const Effect* own = effectAt(category, effect);
    return own ? own->name : QString();
}

int ImageCompose3::GetEffectAt(int category, int effect) const {
    const Effect* own = effectAt(category, effect);
    // 0 is also the id of "None", so it doesn't prove a failure.
    return own ? own->id : 0;
}

}  // namespace folioport::mediacontrols
