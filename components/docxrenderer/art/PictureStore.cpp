/*
 * Turns illustrations into picture frames that refer to files in a scratch folder. A picture that
 * is shown as stored keeps its whole file and is cropped to the box; anything else is painted anew
 * from the marks and glyphs of the page. Files of stored pictures are shared through a map, while
 * each painted one belongs to a single shape.
 */
#include "components/docxrenderer/art/PictureStore.h"

#include "components/docxrenderer/art/fileOfPicture.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/writing/twips.h"
#include "platform/files/BufferedFileWriter.h"

namespace folioport::docxrenderer {
namespace {

GlyphNumbers glyphsSeenIn(const DrawnPage& page, const graphics::Box& box) {
    GlyphNumbers glyphs;
    for (std::uint32_t number = 0; number < page.glyphs.size(); ++number) {
        const PageGlyph& glyph = page.glyphs[number];
        // The centre decides, so a glyph that merely overhangs the edge of the box is left out.
        if (page.looks[glyph.look].sight == Look::seen && page.textOf(glyph) != " " &&
            box.contains(boxOf(page, glyph).centre()))
            glyphs.push_back(number);
    }
    return glyphs;
}

std::vector<std::uint32_t> marksIn(const DrawnPage& page, const graphics::Box& box) {
    std::vector<std::uint32_t> marks;
    for (std::uint32_t number = 0; number < page.marks.size(); ++number) {
        if (page.marks[number].box.touches(box)) marks.push_back(number);
    }
    return marks;
}

}  // namespace

std::unique_ptr<document::RtfShape> PictureStore::shapeOf(const DrawnPage& page, const Illustration& illustration,
                                                          Labels labels) {
    const graphics::Box& box = illustration.box;
    const bool showsAll = labels == Labels::paintedIn || illustration.role == Illustration::cover;
    const GlyphNumbers text = showsAll ? glyphsSeenIn(page, box) : GlyphNumbers();
    // Text can only be shown over a picture by painting both, so the stored file serves just when
    // there is none.
    if (!illustration.isPiece && text.empty()) {
        const PlacedPicture& placed = page.pictures[page.marks[illustration.marks.front()].picture];
        if (placed.isAsStored()) {
            // The unit square, placed on the page, gives the box of the whole picture; what
            // exceeds the illustration's box is cropped.
            const std::optional<StoredFile>& file = storeOnce(placed.picture);
            return file ? frameOf(*file, false, placed.place.around({0, 0, 1, 1}), box) : nullptr;
        }
    }
    // With text painted in, whatever touches the box is painted, not only the illustration's own
    // marks.
    const auto painting = painter_.paintingOf(page, box, showsAll ? marksIn(page, box) : illustration.marks, text);
    return frameOf(store(*painting), true, box, box);
}

PictureStore::StoredFile PictureStore::store(const Picture& file) {
    const std::filesystem::path path = scratch_.newFile();
    writeFile(path, file.bytes);
    return {path, document::RtfPicture::GetPictureType(std::string_view(file.bytes)), file.width, file.height};
}

const std::optional<PictureStore::StoredFile>& PictureStore::storeOnce(const std::shared_ptr<const Picture>& picture) {
    // The entry is made before the file, so a picture that can't be read stays there as an empty
    // one and isn't tried again. The weak key doesn't keep the picture alive, and ordering by
    // owner keeps an expired key from matching a new picture at the same address.
    const auto [entry, isNew] = pictures_.try_emplace(picture);
    if (const auto file = isNew ? fileOfPicture(picture) : nullptr) entry->second = store(*file);
    return entry->second;
}

std::unique_ptr<document::RtfShape> PictureStore::frameOf(const StoredFile& file, bool isUsedOnce,
                                                          const graphics::Box& whole, const graphics::Box& shown) {
    constexpr double longest = 1e7;  // the whole of a cropped picture may be larger than any page
    // With 20 twips to a point, the bound of 1e7 points gives 2e8 twips, which fits in 32 bits.
    const auto twips = [&](double points) { return std::llround(std::min(points, longest) * twipsPerPoint); };
    auto shape = std::make_unique<document::RtfShape>();
    shape->ShapeType = document::RtfShape::PictureFrame;
    shape->InLine = 1;
    shape->Left = shape->Top = 0;
    // A hairline would round to 0, so each side is at least one twip.
    shape->Right = std::max(twips(shown.width), 1LL);
    shape->Bottom = std::max(twips(shown.height), 1LL);

    shape->Picture = std::make_unique<document::RtfPicture>();
    document::RtfPicture& picture = *shape->Picture;
    picture.Type = file.type;
    picture.File = document::DataFile(file.path, isUsedOnce);
    picture.Width = file.width;
    picture.Height = file.height;
    picture.GoalWidth = std::max(twips(whole.width), 1LL);
    picture.GoalHeight = std::max(twips(whole.height), 1LL);
    // A whole that begins at 10 and is shown from 12.5 is cropped by 2.5 points, or 50 twips.
    // Where the shown box reaches beyond the whole, the length is negative and there is no crop.
    const auto crop = [&](double length) { return twips(length) > 0 ? document::Number(twips(length)) : std::nullopt; };
    picture.CropLeft = crop(shown.x - whole.x);
    picture.CropTop = crop(shown.y - whole.y);
    picture.CropRight = crop(whole.right() - shown.right());
    picture.CropBottom = crop(whole.bottom() - shown.bottom());
    return shape;
}

}  // namespace folioport::docxrenderer
