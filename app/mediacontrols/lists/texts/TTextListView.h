#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "app/mediacontrols/lists/items/TDynamicListView.h"
#include "app/mediacontrols/lists/rendering/RarivAriderudaz.h"
#include "app/mediacontrols/lists/texts/TTextListItem.h"
#include "app/mediacontrols/lists/texts/TextPreset.h"

namespace folioport::mediacontrols {

/// Presets of animated texts, in categories that come from a file. Each item shows the sample text on the first of
/// LargeImages.
class TTextListView : public TDynamicListView {
public:
    explicit TTextListView(QWidget* parent = nullptr,
                           std::unique_ptr<IRarivAriderudaz> transforms = std::make_unique<RarivAriderudaz>());

    /// Which settings are loaded, saved and shown.
    ViewType TextViewStyle() const { return textViewStyle_; }
    void SetTextViewStyle(ViewType style);
    const QString& LoadPresetPath() const { return loadPath_; }
    void SetLoadPresetPath(const QString& path) { loadPath_ = path; }
    const QString& SavePresetPath() const { return savePath_; }
    void SetSavePresetPath(const QString& path) { savePath_ = path; }
    const QString& ShowText() const { return showText_; }
    void SetShowText(const QString& text);
    /// Of the sample text, as a share of the picture's height.
    double ShowTextSize() const { return showTextSize_; }
    void SetShowTextSize(double size);
    /// The picture is scaled by this while the text is drawn.
    double ScaleSource() const { return scaleSource_; }
    void SetScaleSource(double scale);

    // A negative category stands for all of them; presets are counted through them then.
    int GetCategoriesCount() const { return static_cast<int>(categories_.size()); }
    QString GetCategoryName(int category) const;
    bool IsCustomCategory(int category) const;
    int GetEffectsCount(int category) const;
    QString GetEffectName(int category, int effect) const;
    Text::Settings GetEffectInfo(int category, int effect) const;

    /// For all categories it goes to the first custom one, which is made when there is none.
    bool AddPreset(int category, const TextListView::TextPreset& preset);
    bool DeletePreset(int category, int effect);
    /// The caption in the list stays until Fill.
    bool RenamePreset(int category, int effect, const QString& name);

    /// Empties the list; Fill shows what was read.
    bool Load();
    /// False also for a file that the last Load found damaged.
    bool Save();
    void Fill(int category);
    /// An item without a place in any category.
    TTextListItem* AddItem(const TextListView::TextPreset& preset);

protected:
    std::shared_ptr<TStaticListItem> CreateListItem() override;

private:
    friend class TTextListItem;

    struct Place {
        std::size_t category;
        int index;
    };
    std::optional<Place> find(int category, int effect) const;
    const std::shared_ptr<TextListView::TextPreset>& presetAt(const Place& place) const {
        return categories_[place.category].presets[static_cast<std::size_t>(place.index)];
    }
    int presetsBefore(int category) const;
    std::shared_ptr<TTextListItem> makeItem(const TextListView::TextPreset& preset, int category);
    /// Null when it can't be rendered.
    QImage preview(TTextListItem& item);

    std::unique_ptr<IRarivAriderudaz> transforms_;
    std::vector<TextListView::Category> categories_;
    int currentCategory_ = -1;
    ViewType textViewStyle_ = viewGeneral;
    QString loadPath_, savePath_, showText_ = "Text";
    double showTextSize_ = 0.35, scaleSource_ = 1;
    std::filesystem::path damagedFile_;
};

}  // namespace folioport::mediacontrols
