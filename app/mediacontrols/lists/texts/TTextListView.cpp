/*
 * Keeps presets by category and shows one category, or all, as items whose pictures it renders.
 * Load reads the categories but leaves the list empty; Fill makes the items and remembers what is
 * shown, which AddPreset needs to place a new one. An item made for a preset in a category keeps
 * its address, so list and categories have to change together. One renderer serves all items, so
 * preview sets time, command and background anew for each picture.
 */
#include "app/mediacontrols/lists/texts/TTextListView.h"

#include <algorithm>
#include <cmath>
#include <system_error>
#include <utility>

#include "app/mediacontrols/lists/texts/presetFile.h"
#include "app/mediacontrols/lists/texts/textCommand.h"

namespace folioport::mediacontrols {

using TextListView::TextPreset;

TTextListView::TTextListView(QWidget* parent, std::unique_ptr<IRarivAriderudaz> transforms)
    : TDynamicListView(parent), transforms_(std::move(transforms)) {}

void TTextListView::SetTextViewStyle(ViewType style) {
    if (std::exchange(textViewStyle_, style) != style) invalidateImages();
}

void TTextListView::SetShowText(const QString& text) {
    if (std::exchange(showText_, text) != text) invalidateImages();
}

void TTextListView::SetShowTextSize(double size) {
    // NaN is refused: it differs even from itself and would invalidate the pictures each time.
    if (std::isfinite(size) && std::exchange(showTextSize_, size) != size) invalidateImages();
}

void TTextListView::SetScaleSource(double scale) {
    if (std::isfinite(scale) && std::exchange(scaleSource_, scale) != scale) invalidateImages();
}

QString TTextListView::GetCategoryName(int category) const {
    if (category < 0) return "All";
    return category < GetCategoriesCount() ? categories_[static_cast<std::size_t>(category)].name : QString();
}

bool TTextListView::IsCustomCategory(int category) const {
    if (category < 0) return true;
    return category < GetCategoriesCount() && categories_[static_cast<std::size_t>(category)].isCustom != 0;
}

int TTextListView::GetEffectsCount(int category) const {
    if (category < 0) return presetsBefore(GetCategoriesCount());
    // −1 tells a category that doesn't exist from an empty one, which gives 0.
    if (category >= GetCategoriesCount()) return -1;
    return static_cast<int>(categories_[static_cast<std::size_t>(category)].presets.size());
}

int TTextListView::presetsBefore(int category) const {
    int count = 0;
    for (int at = 0; at < category; ++at) count += GetEffectsCount(at);
    return count;
}

std::optional<TTextListView::Place> TTextListView::find(int category, int effect) const {
    if (effect < 0) return {};
    for (int at = std::max(category, 0); at < GetCategoriesCount(); ++at) {
        const int count = GetEffectsCount(at);
        if (effect < count) return Place{static_cast<std::size_t>(at), effect};
        if (category >= 0) break;
        // With categories of 3 and 2 presets, effect 4 of all becomes 4 − 3 = 1, the second preset
        // of the second category.
        effect -= count;
    }
    return {};
}

QString TTextListView::GetEffectName(int category, int effect) const {
    const auto place = find(category, effect);
    return place ? presetAt(*place)->name : QString();
}

Text::Settings TTextListView::GetEffectInfo(int category, int effect) const {
    const auto place = find(category, effect);
    return place ? presetAt(*place)->settings : Text::Settings();
}

bool TTextListView::AddPreset(int category, const TextPreset& preset) {
    if (category < 0) {
        const auto custom = std::ranges::find_if(categories_, &TextListView::Category::isCustom);
        // With no custom category this is the old size, which is the index of the one appended
        // next.
        category = static_cast<int>(custom - categories_.begin());
        if (custom == categories_.end()) categories_.emplace_back().isCustom = 1;
    }
    if (category >= GetCategoriesCount()) return false;
    auto& presets = categories_[static_cast<std::size_t>(category)].presets;
    // Held by pointer, so that a growing vector doesn't move the preset whose address an item
    // keeps.
    presets.push_back(std::make_shared<TextPreset>(preset));
    if (currentCategory_ >= 0 && currentCategory_ != category) return true;

    const int earlier = currentCategory_ < 0 ? presetsBefore(category) : 0;
    // Showing all, with 3 and 2 presets, one added to the second category goes to 3 + 3 − 1 = 5.
    // The list may be shorter, as after Load without Fill; then the item is appended.
    const int index = std::min(earlier + static_cast<int>(presets.size()) - 1, GetCount());
    insertItems(index, {makeItem(*presets.back(), category)});
    setCurrentIndex(model()->index(index, 0));
    scrollTo(currentIndex());
    return true;
}

bool TTextListView::DeletePreset(int category, int effect) {
    const auto place = find(category, effect);
    if (!place) return false;
    auto& presets = categories_[place->category].presets;
    const auto deleted = presets.begin() + place->index;
    // Looked up by address, because items from AddItem can make rows differ from preset numbers.
    // This has to come before the erase, which lets go of the preset.
    const auto item = std::ranges::find(items(), deleted->get(), [](const auto& candidate) {
        return static_cast<const TTextListItem&>(*candidate).preset_;
    });
    const int index = static_cast<int>(item - items().begin());
    presets.erase(deleted);
    DeleteItem(index);
    return true;
}

bool TTextListView::RenamePreset(int category, int effect, const QString& name) {
    const auto place = find(category, effect);
    if (name.isEmpty() || !place) return false;
    presetAt(*place)->name = name;
    return true;
}

bool TTextListView::Load() {
    if (loadPath_.isEmpty()) return false;
    // The items go first, because they point to presets that loading may replace.
    Clear();
    const std::filesystem::path file = loadPath_.toStdString();
    const bool isRead = loadPresets(file, textViewStyle_, categories_);
    damagedFile_ = isRead ? std::filesystem::path() : file;
    return isRead;
}

bool TTextListView::Save() {
    const std::filesystem::path file = savePath_.toStdString();
    std::error_code error;  // of a file that doesn't exist
    // Keeps a file that couldn't be read from being overwritten, also under another spelling of
    // its path. A missing file is equivalent to none, so a failed Load doesn't prevent its
    // creation.
    if (std::filesystem::equivalent(file, damagedFile_, error)) return false;
    return savePresets(file, textViewStyle_, categories_);
}

void TTextListView::Fill(int category) {
    currentCategory_ = category;
    TStaticListModel::Items filled;
    for (int at = std::max(category, 0); at < GetCategoriesCount(); ++at) {
        for (const auto& preset : categories_[static_cast<std::size_t>(at)].presets)
            filled.push_back(makeItem(*preset, at));
        if (category >= 0) break;
    }
    BeginUpdate();
    Clear();
    insertItems(0, std::move(filled));
    EndUpdate();
}

TTextListItem* TTextListView::AddItem(const TextPreset& preset) {
    const auto item = makeItem(preset, -1);
    insertItems(GetCount(), {item});
    return item.get();
}

std::shared_ptr<TTextListItem> TTextListView::makeItem(const TextPreset& preset, int category) {
    auto item = std::make_shared<TTextListItem>(*this);
    item->SetCaption(preset.name);
    item->SetSettings(preset.settings);
    item->category_ = category;
    // `preset` has to be the one held in categories_ here. For AddItem no address is kept, as the
    // caller's preset may not live as long as the item.
    if (category >= 0) item->preset_ = &preset;
    item->UpdateProgress();
    return item;
}

// Items made through this hook have to be of this type too, for the unchecked casts in
// DeletePreset and TTextListItem::UpdateImage.
std::shared_ptr<TStaticListItem> TTextListView::CreateListItem() { return std::make_shared<TTextListItem>(*this); }

QImage TTextListView::preview(TTextListItem& item) {
    const QImage background = LargeImages() ? LargeImages()->GetImage(0) : QImage();
    if (!transforms_ || background.isNull()) return {};
    // In the draw-only view the moment is fixed at 0.4, which is time 40, so the pictures stand
    // still.
    const double progress = textViewStyle_ == viewDrawOnly ? 0.4 : item.Progress();
    const bool isDone =
        transforms_->SetTime(progress * 100) &&
        transforms_->SetXml(textCommand(item.Settings(), showText_, showTextSize_, background.size(), scaleSource_)) &&
        transforms_->SetSource(0, background) && transforms_->Transform();
    QImage picture = isDone ? transforms_->GetResult(0) : QImage();
    // RarivAriderudaz works with a ratio of 1; the background's is put back, or the preview would
    // show at another size.
    picture.setDevicePixelRatio(background.devicePixelRatio());
    return picture;
}

}  // namespace folioport::mediacontrols
