/*
 * Turns one set of colours into a palette and a picture and record for each kind of control, and
 * keeps these in step when the colours change. An entry and its picture share one index, which the
 * entry also carries as PictureIndex. Controls subscribe, and hear of new colours only after
 * everything has been rebuilt. Pieces drawn from the pictures are cached by entry, place, size and
 * ratio.
 */
#include "app/controls/Skin.h"

#include <QHashFunctions>

#include "app/controls/UcpSkinData.h"

namespace folioport::controls {

namespace {

constexpr int mostKilobytes = 32 * 1024;  // of drawn pieces

QPalette makePalette(const SkinColors& colors) {
    QPalette palette;
    auto set = [&](std::initializer_list<QPalette::ColorRole> roles, const QColor& color) {
        for (QPalette::ColorRole role : roles) palette.setColor(role, color);
    };
    set({QPalette::Window, QPalette::AlternateBase}, colors.ground);
    set({QPalette::Base, QPalette::Light, QPalette::ToolTipBase}, colors.surface);
    set({QPalette::WindowText, QPalette::Text, QPalette::ButtonText, QPalette::ToolTipText, QPalette::HighlightedText},
        colors.text);
    set({QPalette::Button}, colors.buttonFace);
    set({QPalette::Midlight}, colors.hover);
    set({QPalette::Mid, QPalette::Dark}, colors.border);
    set({QPalette::Shadow}, Qt::black);
    set({QPalette::Highlight}, colors.selection);
    set({QPalette::Link}, colors.accent);
    set({QPalette::LinkVisited}, colors.accentText);
    set({QPalette::BrightText}, colors.error);
    set({QPalette::PlaceholderText}, colors.quietText);
    // Must follow the calls above, since setColor without a group overwrites the disabled group
    // too.
    for (auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, QPalette::HighlightedText,
                      QPalette::PlaceholderText})
        palette.setColor(QPalette::Disabled, role, colors.disabledText);
    return palette;
}

}  // namespace

// The size of `rect` is left out: pieces that differ only there share a hash, and operator== still
// tells them apart.
std::size_t qHash(const Skin::DrawnPiece& piece, std::size_t seed) {
    return qHashMulti(seed, piece.entry, piece.rect.x(), piece.rect.y(), piece.size.width(), piece.size.height(),
                      piece.ratio);
}

Skin::Skin(const SkinColors& colors) : colors_(colors), palette_(makePalette(colors)), drawnPieces_(mostKilobytes) {
    AddControl("UcpItemView", &UcpSkinData::make);
}

Skin::~Skin() {
    controls_.notify([](SkinControl& control) { control.SetSkinData(nullptr); });
}

// Entries are replaced, so a pointer from GetControl is dead after this; a control has to fetch it
// again in ChangeSkinData.
void Skin::SetColors(const SkinColors& colors) {
    colors_ = colors;
    palette_ = makePalette(colors);
    for (std::size_t index = 0; index < entries_.size(); ++index) makeEntry(index);
    controls_.notify([](SkinControl& control) { control.ChangeSkinData(); });
}

void Skin::AddControl(const QString& name, MakeEntry make) {
    entries_.push_back({name, std::move(make), nullptr});
    pictures_.emplace_back();
    makeEntry(entries_.size() - 1);
}

void Skin::makeEntry(std::size_t index) {
    // The keys hold entry addresses, and a later entry may get the address of a freed one. Without
    // this, old drawings could be found for it.
    drawnPieces_.clear();
    pictures_[index] = {};
    entries_[index].entry = entries_[index].make(colors_, pictures_[index]);
    entries_[index].entry->PictureIndex = static_cast<int>(index);
}

int Skin::GetControlIndex(const QString& name) const {
    // Asked for each item of a view. Most other names have another length.
    auto found = std::ranges::find_if(entries_, [&](const Control& control) {
        return control.name.size() == name.size() &&
               (control.name == name || control.name.compare(name, Qt::CaseInsensitive) == 0);
    });
    return found == entries_.end() ? -1 : static_cast<int>(found - entries_.begin());
}

SkinEntry* Skin::GetControl(int index) const {
    return index >= 0 && index < std::ssize(entries_) ? entries_[static_cast<std::size_t>(index)].entry.get() : nullptr;
}

QImage Skin::drawnPiece(const DrawnPiece& piece, const std::function<QImage()>& draw) {
    if (const QImage* known = drawnPieces_.object(piece)) return *known;
    QImage image = draw();
    // The cost is in kilobytes, at least 1: 200 by 50 pixels of 4 bytes cost 1 + 39 = 40. QCache
    // owns the copy and deletes it at once if it exceeds the whole limit, so the local image is
    // returned.
    drawnPieces_.insert(piece, new QImage(image), 1 + image.sizeInBytes() / 1024);
    return image;
}

}  // namespace folioport::controls
