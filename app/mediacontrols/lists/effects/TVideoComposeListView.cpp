/*
 * Lists the effects of a catalogue as items that preview a transition between two frames. Fill
 * copies names and IDs into effects_, then SetItemsCount adds as many rows without items; GetItem
 * makes an item when one is first asked for, and OwnerDataFetch fills it from the entry of the
 * same index. When an item's picture is needed, preview hands the frames, the time and an XML
 * command to transforms_. Without compose_ the queries answer zero or an empty string, and preview
 * gives a null picture.
 */
#include "app/mediacontrols/lists/effects/TVideoComposeListView.h"

#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/items/callHandler.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::mediacontrols {
namespace {

std::string composeCommand(int effect, const IImageCompose3& compose) {
    constexpr const char* step = "ImageCompose-Render";
    XmlStringWriter xml;
    xml.writeNodeBegin("transforms");
    xml.writeNodeBegin(step, true);
    xml.writeAttribute("effectid", effect);
    xml.writeAttribute("tileswidth", compose.TilesWidth());
    xml.writeAttribute("tilesheight", compose.TilesHeight());
    xml.writeNodeEnd(step, true, false);
    xml.writeNodeBegin("timeline", true);
    xml.writeAttribute("type", 1);
    xml.writeAttribute("begin", 0);
    xml.writeAttribute("end", 80);
    xml.writeAttribute("fadein", 60);
    xml.writeAttribute("fadeout", 0);
    xml.writeAttribute("completeness", "1.0");
    xml.writeNodeEnd("timeline", true);
    xml.writeNodeEnd(step);
    xml.writeNodeEnd("transforms");
    return xml.takeXmlString();
}

/// With every pixel opaque.
QImage opaque(const QImage& picture) {
    // ARGB32 first gives the colours without premultiplied alpha; RGB32 then keeps them and makes
    // the alpha full.
    return picture.convertToFormat(QImage::Format_ARGB32).convertToFormat(QImage::Format_RGB32);
}

}  // namespace

TVideoComposeListView::TVideoComposeListView(QWidget* parent, std::unique_ptr<IImageCompose3> compose,
                                             std::unique_ptr<IRarivAriderudaz> transforms)
    : TDynamicListView(parent), compose_(std::move(compose)), transforms_(std::move(transforms)) {
    if (compose_) compose_->SetParameter("EffectsType", 2);
}

int TVideoComposeListView::GetCategoriesCount() const { return compose_ ? compose_->GetCategoriesCount() : 0; }

QString TVideoComposeListView::GetCategoryName(int category) const {
    return compose_ ? compose_->GetCategoryName(category) : QString();
}

int TVideoComposeListView::GetEffectsCount(int category) const {
    return compose_ ? compose_->GetEffectsCount(category) : 0;
}

QString TVideoComposeListView::GetEffectName(int category, int effect) const {
    return compose_ ? compose_->GetEffectName(category, effect) : QString();
}

int TVideoComposeListView::GetEffectID(int category, int effect) const {
    return compose_ ? compose_->GetEffectAt(category, effect) : 0;
}

void TVideoComposeListView::Fill(int category) {
    // Any negative category is passed on as -1, so -5 asks for the same as -1.
    category = std::max(category, -1);
    BeginUpdate();
    Clear();
    const int count = GetEffectsCount(category);
    for (int effect = 0; effect < count; ++effect)
        AddItem(GetEffectName(category, effect), GetEffectID(category, effect));
    // The entries must be complete before the rows appear. An item fetched without an entry would
    // stay blank, since GetItem fetches an item only once.
    SetItemsCount(count);
    if (count > 0) setCurrentIndex(model()->index(0, 0));
    EndUpdate();
}

void TVideoComposeListView::AddItem(const QString& name, int id) { effects_.push_back({name, id}); }

void TVideoComposeListView::Clear() {
    // Entries and rows go together, or the next AddItem would append behind old entries and the
    // indexes would no longer match.
    effects_.clear();
    TDynamicListView::Clear();
}

std::shared_ptr<TStaticListItem> TVideoComposeListView::CreateListItem() {
    return std::make_shared<TVideoComposeListItem>(*this);
}

void TVideoComposeListView::OwnerDataFetch(TStaticListItem& item, int index) {
    // SetItemsCount is public, so there can be more rows than entries.
    if (index >= std::ssize(effects_)) return;
    auto& own = static_cast<TVideoComposeListItem&>(item);
    const ComposeItem& effect = effects_[static_cast<std::size_t>(index)];
    own.SetCaption(effect.name);
    own.SetEffectID(effect.effectID);
    // This also moves the item's present progress from 0.4 to the entry's 0.21, as a changed
    // default resets it.
    own.SetDefaultProgress(effect.defaultProgress);
    own.SetStartProgress(effect.startProgress);
    // Comes last, so the handler sees a filled item and what it sets there isn't overwritten.
    callHandler(OnData, this, &own);
}

void TVideoComposeListView::LargeImagesChange() {
    const ImageList* images = LargeImages();
    // Both are dropped first, so a list with fewer than two pictures leaves them null and preview
    // has nothing to render.
    firstFrame_ = secondFrame_ = {};
    if (images && images->Count() > 1) {
        firstFrame_ = opaque(images->GetImage(0));
        secondFrame_ = opaque(images->GetImage(1));
    }
    TDynamicListView::LargeImagesChange();
}

QImage TVideoComposeListView::preview(const TVideoComposeListItem& item) {
    if (!compose_ || !transforms_ || firstFrame_.isNull() || secondFrame_.isNull()) return {};
    // An item without an effect, such as one with the initial -1, shows the plain first frame.
    if (item.EffectID() <= 0) return firstFrame_;
    // The chain stops at the first step that fails, and the result is then a null picture. Time is
    // the progress in whole hundredths: 0.25 gives 25. Progress can be negative here, and floor
    // rounds it down too, so -0.095 gives -10.
    const bool isDone = transforms_->SetSource(0, firstFrame_) && transforms_->SetSource(1, firstFrame_) &&
                        transforms_->SetSource(2, secondFrame_) &&
                        transforms_->SetTime(std::floor(item.Progress() * 100)) &&
                        transforms_->SetXml(composeCommand(item.EffectID(), *compose_)) && transforms_->Transform();
    QImage picture = isDone ? transforms_->GetResult(0) : QImage();
    // Restores the scale, as DrawIcon centres by logical size: 200 pixels at a ratio of 2 count as
    // 100.
    picture.setDevicePixelRatio(firstFrame_.devicePixelRatio());
    return picture;
}

}  // namespace folioport::mediacontrols
